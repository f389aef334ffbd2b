#pragma once

#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

class ITrashTrigger : public virtual IComponent {
public:
	virtual void OnItemTrashed(FblObject& item) = 0; // any object
};

class IRespawnable : public virtual IComponent {
public:
	virtual bool HasRespawned() const = 0;
	virtual void SetHasRespawned(bool flag) = 0;
	virtual bool Respawn(float dt) = 0; // true while it is coming back
};

// Flies into the place that destroys it, and vanishes.
class FblDestroyable : public FblComponentBase, public IRespawnable, public IUpdateableComponent {
public:
	void UpdateComponent(float dt) override;
	void StartAnim(std::function<void()> onDestroyDone);
	bool HasRespawned() const override { return m_hasRespawned; }
	void SetHasRespawned(bool flag) override { m_hasRespawned = flag; }
	bool Respawn(float) override { return false; }

private:
	std::shared_ptr<BazierMovement> m_bazierMovement;
	TweenRef m_destroyTweenScaleDown;
	bool m_hasRespawned = false;
};

// Takes objects out of the location: into the trashed pool, from where they can come back.
class FblDestructionController : public IComponentController {
public:
	explicit FblDestructionController(FblGameController& gc);
	void RetainComponent(IComponent& comp) override;

	void ToTrash(FblObject& trashed, std::function<void()> onDestroyDone = {});
	// It flies into a machine, tells so with the event, and shrinks away there. What the machine then does with it is
	// its own matter.
	void StickAndSwallow(FblMoveColliderPart& swallowed, FblPlaceColliderPart& mouth, std::function<void()> whenIn,
		const std::string& event = "ev_destroy");
	void StickAndDestroy(FblMoveColliderPart& destroyed, FblPlaceColliderPart& destroyer,
		std::function<void()> onDestroyDone = {}, const std::string& event = "ev_destroy");
	void ToTrashParentOnly(FblObject& toTrash); // what it holds falls out first
	void AddTrashProgressing(FblObject& obj);
	void RemoveTrashProgressing(FblObject& obj);
	void TrashAllProgressing();
	std::vector<FblObject*> ThrownAway() const; // in the pool or on their way, and what they hold

private:
	struct DestroyStick {
		Ref<FblDestroyable> m_destroyable;
		Ref<IStickable> m_stickable;
	};
	Ref<FblGameController> m_gameController;
	Ref<FblObject> m_trashedPool;
	std::vector<Ref<FblObject>> m_trashingObject; // on their way
	OrderedMap<Ref<FblObject>, DestroyStick> m_stickableMapping;
	std::vector<Ref<ITrashTrigger>> m_trashTrigger;
};

} // namespace Kestrane::Fablion
