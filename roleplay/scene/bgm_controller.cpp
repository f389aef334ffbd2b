#include "roleplay/scene/bgm_controller.h"
#include "framework/bgm_manager.h"

namespace Kestrane::Fablion {

FblBGMController::FblBGMController(BgmManager* bgmManager) : m_bgmManager(bgmManager) {}
FblBGMController::~FblBGMController() = default;

void FblBGMController::RetainComponent(IComponent& comp) {
	if (auto* radio = dynamic_cast<IRadio*>(&comp)) m_radio.push_back(radio);
}

void FblBGMController::OnStartGame() {
	if (m_bgmManager) m_currentBGM = m_bgmManager->CurrentBGMIndex();
}

bool FblBGMController::IsMusicOn() const {
	return Transition() || (m_bgmManager && !m_bgmManager->CurrentBGM().empty());
}

bool FblBGMController::OnTap() {
	if (!m_bgmManager) return false;
	bool wasOff = m_currentBGM++ < 0;
	if (m_currentBGM >= int(m_bgmManager->AllBGM().size())) {
		m_currentBGM = -1;
		m_bgmManager->Stop(-1);
		for (auto& radio : m_radio)
			if (radio) radio->SetOff();
		return true;
	}
	std::string next = m_bgmManager->AllBGM()[size_t(m_currentBGM)];
	if (wasOff) {
		m_bgmManager->Play(next, 1);
		for (auto& radio : m_radio)
			if (radio) radio->SetOn();
		return false;
	}
	*m_transition = true;
	m_bgmManager->Stop(5, [manager = m_bgmManager, transition = std::weak_ptr(m_transition), next] {
		auto isHere = transition.lock();
		if (!isHere) return; // the child has left, and the next scene brings its own music
		*isHere = false;
		if (manager) manager->Play(next, 1);
	});
	return false;
}

} // namespace Kestrane::Fablion
