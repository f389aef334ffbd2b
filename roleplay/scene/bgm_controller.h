#pragma once

#include "roleplay/model/component.h"

namespace Kestrane {
class BgmManager;
}

namespace Kestrane::Fablion {

class IRadio : public virtual IComponent {
public:
	virtual void SetOn() = 0; // there is music now, wherever it was switched on
	virtual void SetOff() = 0;
};

// The radios of a location go through the music together: off, the first piece, the second ... and off again.
class FblBGMController : public IComponentController {
public:
	explicit FblBGMController(BgmManager* bgmManager);
	~FblBGMController() override;
	void RetainComponent(IComponent& comp) override;
	void OnStartGame() override;
	bool OnTap(); // true: the music is off now
	bool IsMusicOn() const;
	bool Transition() const { return *m_transition; }

private:
	Ref<BgmManager> m_bgmManager;
	std::vector<Ref<IRadio>> m_radio;
	int m_currentBGM = -1; // in the manager's list
	std::shared_ptr<bool> m_transition =
		std::make_shared<bool>(false); // the old piece fades; it may outlive the location
};

} // namespace Kestrane::Fablion
