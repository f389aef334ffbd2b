#include "roleplay/model/component.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/game_data_model.h"

namespace Kestrane::Fablion {

void FblComponentBase::SetOwner(FblObject* owner) { m_owner = owner; }

void FblComponentActive::AllAuthored(Fields& f) {
	f("m_isInactive", m_isInactive), f("m_activateEvs", m_activateEvs);
	Authored(f);
}

void FblComponentActive::PrepareComponent(ISceneStarter& sceneStarter, FblSceneController& sceneController) {
	m_sceneController = &sceneController;
	m_gameController = dynamic_cast<FblGameController*>(&sceneController);
	m_sfxManager = AudioSystem::ManagerOf<SfxManager>(sceneStarter.Engine());
	m_isActive = !m_isInactive;
}

void FblComponentActive::SwitchBy(const BaseSenderEv& ev, EventScope scope) {
	if (ActivatorEv* filter = FirstMatch(m_activateEvs, ev, scope)) m_isActive = filter->m_flag;
}

KesEngine* FblComponentActive::Engine() const {
	return m_sceneController ? m_sceneController->SceneStarter()->Engine() : nullptr;
}

void FblComponentActive::BroadcastEvent(BaseSenderEv& ev) {
	if (!ev.IsSendable() || !m_sceneController || !Owner()) return;
	ev.SetSenderID(Owner()->Object().name);
	m_sceneController->BroadcastEvent(*Owner(), ev);
}

void FblComponentActive::ComponentLoad(const GameDataModel::ComponentData& data) {
	m_isActive = data.m_active != 0;
	m_isInactive = !m_isActive;
	GamePersisters* persisters = m_sceneController ? m_sceneController->GamePersister() : nullptr;
	if (persisters) ComponentJsonRead(data.m_jsonStringData, persisters->Serializer());
}

struct SavedList {
	FblComponentActive& component;
	void List(Fields& f) { component.Saved(f); }
};

std::string FblComponentActive::ComponentSave(IDataSerializer&, GameDataModel::ObjectData&, bool isEditorSave) {
	if (isEditorSave) return ""; // begins as it was authored
	std::string text = ToJson(SavedList{*this});
	return text == "{}" ? "" : text;
}

void FblComponentActive::ComponentJsonRead(const std::string& json, IDataSerializer&) {
	JsonReader saved(json);
	if (!saved.IsReadable()) return;
	std::string before = ToJson(SavedList{*this});
	Saved(saved.List());
	if (saved.IsReadable()) return OnLoaded();
	Saved(JsonReader(before).List()); // a value of another type: this isn't our text
}

void FblComponentActive::PlaySound(const std::string& name, bool atOwner) { PlaySounds({SfxData(name, "")}, atOwner); }

void FblComponentActive::PlaySounds(const std::vector<SfxData>& sounds, bool atOwner) {
	if (!m_sfxManager || !Owner() || Owner()->IsSilent()) return;
	SceneObject& player = Owner()->Object();
	for (auto& data : sounds)
		if (CSound* sound = m_sfxManager->PlaySound(data, atOwner ? &player : nullptr)) sound->SetPlayer(&player);
}

void FblComponentActive::StopSound(const std::string& name, bool atOwner, float fade) {
	if (!m_sfxManager) return;
	if (atOwner && Owner()) m_sfxManager->StopAudioAt(Owner()->Object(), name, fade > 0, fade);
	else m_sfxManager->StopAudioByName(name, nullptr, fade > 0, fade);
}

} // namespace Kestrane::Fablion
