#pragma once

#include "roleplay/model/components_controller.h"
#include "roleplay/model/object_pieces.h"
#include "roleplay/model/object_tweener.h"

namespace Kestrane::Fablion {

// Every prop and every character carries one on its root. It does nothing by itself: the scene controller registers it,
// initialises it in three passes, updates it and hands it events.
class FblObject : public Component {
public:
	// The three passes, and the start of the game; objects made while playing get no OnStartGame.
	void Setup(); // may run again later: builds new pieces
	void InitObject(ISceneStarter& sceneStarter, FblSceneController& controller);
	void AfterInit(FblSceneController& controller);
	void OnStartGame();

	void UpdateObject(float dt);
	void LateUpdateObject(float dt);
	void OnReceiveEvent(BaseSenderEv& ev, EventScope scope);
	bool IsSibling(const FblObject& other) const; // for the scope of an event that other sends

	const std::string& ObjectId() const { return m_objectId; } // unique within a location
	FblObjectTransform& RootTransform() const { return *m_rootTransform; }
	FblObjectParts& Parts() const { return *m_parts; }
	FblObjectBottom* Bottom() const { return m_bottomPiece.get(); } // none without a bottom box
	FblObjectParenting& Parenting() const { return *m_parenting; }
	FblTween& Tweener() const { return *m_tweener; }
	FblObjectMotion& Motion() const { return *m_motion; }
	FblObjectComponentsController& ComponentSystem() const { return *m_componentSystem; }
	template <class T> T* GetFblComponent() const { return m_componentSystem->GetComponent<T>(); }
	FblSceneController* SceneController() const { return m_sceneController; }
	FblGameController* GameController() const { return m_gameController; } // none outside locations
	SortingGroup* GetSortingGroup() const { return m_sortingGroup; }
	int LayerSortingOrder() const { return m_sortingGroup ? m_sortingGroup->order : 0; }
	void SetLayerSortingOrder(int order);
	bool IsSetUp() const { return m_componentSystem != nullptr; }
	bool IsInitialised() const { return m_isInitialised; } // has been through all passes

	// The lower edge of the bottom box: the root's own place without one.
	Vector2 WorldBottomPos() const;

	std::string OriginalScene; // home location; empty: this one
	bool IsInAction = false;   // dragged, being stuck, thrown away: others leave it alone
	bool Trashed = false;
	bool IsInTrash() const;                      // or in something that is: it hears no events,
	bool IsSilent() const { return m_isSilent; } // and is silent from the next step on
	bool IsInCharPanel = false;
	std::vector<std::string> PuffInto; // ids of the objects it turned into

	void Authored(Fields& f) override;
	Ref<BoxCollider2D> m_bottom; // authored

private:
	void Gather(SceneObject& at);
	void GatherBelow(SceneObject& at);

	std::string m_objectId;
	std::unique_ptr<FblObjectTransform> m_rootTransform;
	std::unique_ptr<FblObjectParts> m_parts;
	std::unique_ptr<FblObjectBottom> m_bottomPiece;
	std::unique_ptr<FblObjectParenting> m_parenting;
	std::unique_ptr<FblTween> m_tweener;
	std::unique_ptr<FblObjectMotion> m_motion;
	std::unique_ptr<FblObjectComponentsController> m_componentSystem;
	Ref<SortingGroup> m_sortingGroup;
	Ref<FblSceneController> m_sceneController;
	Ref<FblGameController> m_gameController;
	std::vector<Ref<IUpdateableComponent>> m_updateableComps, m_lateUpdateableComps;
	bool m_isInitialised = false;
	bool m_isSilent = false;
};

} // namespace Kestrane::Fablion
