#include "engine/classes.h"
#include "engine/particles.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// One of its treatments, and the ending of its three tweens' names.
struct SpaMachineData {
	Ref<FblTapArea> m_tapButton;
	Ref<ParticleSystem> m_onDoneShowParticle; // none is fine
	SfxData m_machineSfx;
	std::string m_tweenSuffix;

	void List(Fields& f) {
		f("m_tapButton", m_tapButton), f("m_onDoneShowParticle", m_onDoneShowParticle);
		f("m_machineSfx", m_machineSfx), f("m_tweenSuffix", m_tweenSuffix);
	}
};

// Steam, massage or light: a button for each. At most one goes on; the same button ends it.
class SpaMachine : public FblComponentActive, public IUserInputTap {
	std::vector<SpaMachineData> m_spaMachineData;
	std::string m_tweenShowPrefix = "tw_show_", m_tweenAfterShowPrefix = "tw_aftershow_";
	std::string m_tweenHidePrefix = "tw_hide_";
	SfxData m_buttonSfx{"button", ""};

	int m_currentSelectedIndex = -1; // none
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_spaMachineData", m_spaMachineData), f("m_tweenShowPrefix", m_tweenShowPrefix);
		f("m_tweenAfterShowPrefix", m_tweenAfterShowPrefix), f("m_tweenHidePrefix", m_tweenHidePrefix);
		f("m_buttonSfx", m_buttonSfx), f("m_currentSelectedIndex", m_currentSelectedIndex); // on the first visit
	}
	void Saved(Fields& f) override { f("m_spaMachineDataIndex", m_currentSelectedIndex); }

	void OnStartGame() override {
		for (auto& option : m_spaMachineData) Hide(option, true);
		bool isThere = m_currentSelectedIndex >= 0 && m_currentSelectedIndex < int(m_spaMachineData.size());
		if (isThere) ShowAtOnce(m_spaMachineData[m_currentSelectedIndex]);
		else m_currentSelectedIndex = -1; // a save may know more options than there are
	}

	void OnTap(Collider2D& pressed) override {
		int tapped = Find(pressed);
		if (m_isBusy || tapped < 0) return;
		PlaySounds({m_buttonSfx});
		int last = std::exchange(m_currentSelectedIndex, tapped == m_currentSelectedIndex ? -1 : tapped);
		if (last >= 0) Hide(m_spaMachineData[last], false);
		if (m_currentSelectedIndex >= 0) Show(m_spaMachineData[m_currentSelectedIndex]);
	}

private:
	int Find(const Collider2D& pressed) const {
		auto option = std::ranges::find_if(
			m_spaMachineData, [&](auto& candidate) { return IsOf(pressed, candidate.m_tapButton); });
		return option == m_spaMachineData.end() ? -1 : int(option - m_spaMachineData.begin());
	}

	void Show(const SpaMachineData& option) {
		m_isBusy = true;
		Owner()->Tweener().StopTween(m_tweenHidePrefix + option.m_tweenSuffix); // on its way out a moment ago
		Owner()->Tweener().PlayOrGoOn(m_tweenShowPrefix + option.m_tweenSuffix, [this, &option] {
			GoOn(option);
			PlaySounds({option.m_machineSfx}, true);
			m_isBusy = false;
		});
	}

	void GoOn(const SpaMachineData& option) {
		SetPlaying({option.m_onDoneShowParticle}, true);
		Owner()->Tweener().PlayTween(m_tweenAfterShowPrefix + option.m_tweenSuffix);
	}

	void ShowAtOnce(const SpaMachineData& option) {
		Owner()->Tweener().ShowEnd(m_tweenShowPrefix + option.m_tweenSuffix);
		Owner()->Tweener().ShowEnd(m_tweenAfterShowPrefix + option.m_tweenSuffix);
		GoOn(option);
		if (option.m_machineSfx.m_loopCount < 0) PlaySounds({option.m_machineSfx}, true);
	}

	void Hide(const SpaMachineData& option, bool isAtOnce) {
		SetPlaying({option.m_onDoneShowParticle}, false);
		for (auto* prefix : {&m_tweenShowPrefix, &m_tweenAfterShowPrefix})
			Owner()->Tweener().StopTween(*prefix + option.m_tweenSuffix);
		if (isAtOnce) Owner()->Tweener().ShowEnd(m_tweenHidePrefix + option.m_tweenSuffix);
		else Owner()->Tweener().PlayTween(m_tweenHidePrefix + option.m_tweenSuffix);
		StopSound(option.m_machineSfx.m_sfxName, true);
	}
};

COMPONENT(SpaMachine)

} // namespace Kestrane::Fablion
