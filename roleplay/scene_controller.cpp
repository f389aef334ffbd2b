#include "roleplay/scene_controller.h"
#include "engine/log.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/persister.h"

namespace Kestrane::Fablion {

void FblSceneController::Authored(Fields& f) { f("m_gameContent", m_gameContent); }

void FblSceneController::InitSceneController(ISceneStarter& sceneStarter) {
	m_sceneStarter = &sceneStarter;
	m_gamePersisters = sceneStarter.Engine() ? sceneStarter.Engine()->GetSystem<GamePersisters>() : nullptr;
	if (!m_gamePersisters) return;
	m_fblPersister = m_gamePersisters->GetPersister<Fablion::FblPersister>();
	m_fblGamePersister = m_gamePersisters->GetPersister<Fablion::FblGamePersister>();
	m_characterPersister = m_gamePersisters->GetPersister<FblCharacterPersister>();
}

void FblSceneController::StartSceneController(ISceneStarter& sceneStarter) {
	InitObjectControllers();
	std::vector<Ref<FblObject>> objects;
	if (m_gameContent)
		for (FblObject* object : m_gameContent->GetAllBelow<FblObject>()) objects.push_back(object);
	AddObjOutsideGameContent(objects);
	InitObjects(objects, sceneStarter);
}

void FblSceneController::InitObjects(const std::vector<Ref<FblObject>>& objs, ISceneStarter& sceneStarter) {
	for (FblObject* object : objs)
		if (object) FblObjSetup(*object);
	// What a component creates in these walks has its own passes at once.
	ForEachObject([&](FblObject& object) { object.InitObject(sceneStarter, *this); });
	ForEachObject([&](FblObject& object) {
		if (!object.IsInitialised()) object.AfterInit(*this);
	});
}

void FblSceneController::FblObjSetup(FblObject& obj) {
	obj.Setup();
	auto [entry, isNew] = m_objectsById.try_emplace(obj.ObjectId(), &obj);
	if (!isNew && !entry->second) entry->second = &obj, isNew = true; // the earlier one is gone
	if (isNew) m_objects.push_back(&obj);
	else if (entry->second != &obj)
		LogError("fbl object with game object name = " + obj.Object().name + " already exists");
}

void FblSceneController::UpdateSceneController(float dt) {
	for (IComponentController* controller : m_controllers) controller->UpdateController(dt);
	ForEachObject([&](FblObject& object) { object.UpdateObject(dt); });
	OnUpdateDone();
}

void FblSceneController::BroadcastEvent(FblObject& senderOwner, BaseSenderEv& ev) {
	if (!ev.IsSendable() || m_isEventsEnd) return;
	if (m_eventsInEvents == m_mostEventsInEvents) {
		m_isEventsEnd = true;
		return ReportProblem("\"" + ev.m_eventId + "\" leads to itself, without end", &senderOwner.Object());
	}
	if (onEvent) onEvent(ev);
	m_eventsInEvents++;
	Ref<FblObject> sender = &senderOwner; // an answer may destroy it
	ForEachObject([&](FblObject& object) {
		if (!sender || object.IsInTrash()) return;
		EventScope scope = &object == sender ? EventScope::Internal
			: object.IsSibling(*sender)      ? EventScope::Sibling
											 : EventScope::Global;
		object.OnReceiveEvent(ev, scope);
	});
	if (--m_eventsInEvents == 0) m_isEventsEnd = false;
}

FblObject* FblSceneController::GetObjectById(const std::string& id) const {
	auto found = m_objectsById.find(id);
	return found == m_objectsById.end() ? nullptr : found->second.Get();
}

} // namespace Kestrane::Fablion
