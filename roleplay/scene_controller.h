#pragma once

#include "framework/game_persisters.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

class FblPersister;
class FblGamePersister;
class FblCharacterPersister;

// The base of every role-play scene: the registry of its objects, their three passes, the walk of each step, and the
// delivery of events.
class FblSceneController : public Component, public ISceneController {
public:
	void InitSceneController(ISceneStarter& sceneStarter) override;
	void StartSceneController(ISceneStarter& sceneStarter) override;
	void UpdateSceneController(float dt) override;
	void LateUpdateSceneController(float) override {}
	void DestroySceneController() override {}
	virtual void RetainComponent(IComponent&) {}
	virtual void AfterRetainedComponent(IComponent&) {}

	void FblObjSetup(FblObject& obj);
	void BroadcastEvent(FblObject& senderOwner, BaseSenderEv& ev);
	FblObject* GetObjectById(const std::string& id) const;
	static inline std::function<void(const BaseSenderEv& ev)> onEvent; // for the developers' overlay

	GamePersisters* GamePersister() const { return m_gamePersisters; }
	Fablion::FblPersister* FblPersister() const { return m_fblPersister; }
	Fablion::FblGamePersister* FblGamePersister() const { return m_fblGamePersister; }
	FblCharacterPersister* CharacterPersister() const { return m_characterPersister; }
	ISceneStarter* SceneStarter() const { return m_sceneStarter; }
	const std::string& GameSceneName() const { return m_gameSceneName; } // the current location id

	void Authored(Fields& f) override;
	Ref<SceneObject> m_gameContent; // the root of the scene's play content

protected:
	virtual void AddObjOutsideGameContent(std::vector<Ref<FblObject>>&) {}
	virtual void InitObjectControllers() {}
	virtual void OnUpdateDone() {}
	virtual void InitObjects(const std::vector<Ref<FblObject>>& objs, ISceneStarter& sceneStarter);

	// Walks the registered objects up to those that were there at the start: what a handler creates joins the next
	// walk.
	template <class F> void ForEachObject(const F& call) {
		for (size_t i = 0, count = m_objects.size(); i < count; i++)
			if (FblObject* object = m_objects[i]) call(*object);
	}

	std::vector<Ref<FblObject>> m_objects; // in the order they came; nothing is ever removed
	std::unordered_map<std::string, Ref<FblObject>> m_objectsById;
	std::vector<IComponentController*> m_controllers; // owned by the derived controller, for as long as it lives
	std::string m_gameSceneName;

private:
	static constexpr int m_mostEventsInEvents = 100;
	int m_eventsInEvents = 0;   // an answer may be an event, whose answer ...
	bool m_isEventsEnd = false; // they went round in circles: all that are under way end
	Ref<GamePersisters> m_gamePersisters;
	Ref<Fablion::FblPersister> m_fblPersister;
	Ref<Fablion::FblGamePersister> m_fblGamePersister;
	Ref<FblCharacterPersister> m_characterPersister;
	Ref<ISceneStarter> m_sceneStarter;
};

} // namespace Kestrane::Fablion
