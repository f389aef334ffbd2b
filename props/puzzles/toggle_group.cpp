#include "engine/classes.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// Buttons of which one at most is chosen. Others hear of it by events.
class FblToggleGroup : public FblComponentActive, public IUserInputTap {
	struct ToggleGroupProperty {
		Ref<FblTapArea> m_tapButton;
		std::vector<SfxData> m_toggleSfx;
		std::string m_tweenSuffix; // its name in tweens and events
		void List(Fields& f) {
			f("m_tapButton", m_tapButton), f("m_toggleSfx", m_toggleSfx), f("m_tweenSuffix", m_tweenSuffix);
		}
	};
	int m_initialIndex = 0;
	std::vector<ToggleGroupProperty> m_toggleGroupData;
	std::vector<SfxData> m_toggleSfx{{"button", ""}};
	std::string m_tweenShowPrefix = "tw_show_", m_tweenHidePrefix = "tw_hide_";
	bool m_allowDeactive = false; // a tap on the chosen one leaves none
	std::string m_eventId = "ev_onChange";
	int m_lastSelected = -1;

public:
	void Authored(Fields& f) override {
		f("m_initialIndex", m_initialIndex), f("m_toggleGroupData", m_toggleGroupData), f("m_toggleSfx", m_toggleSfx);
		f("m_tweenShowPrefix", m_tweenShowPrefix), f("m_tweenHidePrefix", m_tweenHidePrefix);
		f("m_allowDeactive", m_allowDeactive), f("m_eventId", m_eventId);
	}
	void InitComponent() override { m_lastSelected = m_initialIndex; }
	void Saved(Fields& f) override { f("m_lastSelected", m_lastSelected); }
	void OnLoaded() override {
		if (m_lastSelected < -1 || m_lastSelected >= int(m_toggleGroupData.size())) m_lastSelected = m_initialIndex;
	}
	void OnStartGame() override {
		if (!m_allowDeactive) m_lastSelected = std::max(m_lastSelected, 0);
		for (int i = 0; i < int(m_toggleGroupData.size()); i++)
			Owner()->Tweener().ShowEnd(Tween(i, i == m_lastSelected));
		if (IsEntry(m_lastSelected)) Tell("_initialize_" + m_toggleGroupData[m_lastSelected].m_tweenSuffix);
	}

	void OnTap(Collider2D& pressed) override {
		auto tapped = std::ranges::find_if(
			m_toggleGroupData, [&](ToggleGroupProperty& entry) { return IsOf(pressed, entry.m_tapButton); });
		int index = int(tapped - m_toggleGroupData.begin());
		if (!IsEntry(index) || (index == m_lastSelected && !m_allowDeactive)) return;
		bool isNone = index == m_lastSelected;
		Select(isNone ? -1 : index);
		Tell(isNone ? "_reset" : "_change_" + tapped->m_tweenSuffix);
	}

private:
	bool IsEntry(int index) const { return index >= 0 && index < int(m_toggleGroupData.size()); }
	std::string Tween(int index, bool isShown) const {
		return (isShown ? m_tweenShowPrefix : m_tweenHidePrefix) + m_toggleGroupData[index].m_tweenSuffix;
	}
	void Select(int index) {
		PlaySounds(m_toggleSfx);
		if (IsEntry(m_lastSelected)) Show(m_lastSelected, false);
		m_lastSelected = index;
		if (!IsEntry(index)) return;
		Show(index, true);
		PlaySounds(m_toggleGroupData[index].m_toggleSfx);
	}
	void Show(int index, bool isShown) {
		Owner()->Tweener().StopTween(Tween(index, !isShown)); // quick fingers: it may still go the other way
		Owner()->Tweener().PlayTween(Tween(index, isShown));
	}
	void Tell(const std::string& what) { BroadcastEvent(BaseSenderEv(m_eventId + what)); }
};

COMPONENT(FblToggleGroup)

} // namespace Kestrane::Fablion
