/*
 * Collects the audio managers below its object, hands them the mixer, and passes updates and scene
 * changes on to them. Group volumes come in as shares from 0 to 1 and reach the mixer as decibels.
 * The share is remembered once the mixer has taken it, so a later read gives back the same number.
 */
#include "framework/audio_system.h"
#include "engine/classes.h"

namespace Kestrane {

void AudioSystem::Authored(Fields& f) {
	f("m_audioMixer", m_audioMixer);
	f("m_mixerID", m_mixerID);
}

void AudioSystem::InitSystem() {
	for (auto* manager : Object().GetAllBelow<IAudioManager>()) m_audioManagers.push_back(manager);
	for (auto& manager : m_audioManagers) manager->InitAudioManager(m_audioMixer);
}

void AudioSystem::UpdateSystem(float dt) {
	for (auto& manager : m_audioManagers) manager->UpdateAudio(dt);
}

void AudioSystem::OnChangeScene(int index) {
	for (auto& manager : m_audioManagers) manager->OnChangeScene(index);
}

void AudioSystem::SetGroupVolume(float value, const std::string& mixerTag) {
	// The floor keeps the logarithm finite: 0 becomes -80 dB, 0.5 about -6 dB and 1 gives 0 dB.
	float decibels = 20 * std::log10(std::clamp(value, 0.0001f, 1.0f));
	if (m_audioMixer && m_audioMixer->SetParameter(mixerTag, decibels)) m_volumeList[mixerTag] = value;
}

float AudioSystem::GetGroupVolume(const std::string& mixerTag) {
	if (!m_audioMixer) return 1;
	if (auto known = m_volumeList.find(mixerTag); known != m_volumeList.end()) return known->second;
	float decibels = 0;
	if (!m_audioMixer->GetParameter(mixerTag, decibels)) return 1;
	return m_volumeList[mixerTag] = std::pow(10.0f, decibels / 20);
}

COMPONENT(AudioSystem)

} // namespace Kestrane
