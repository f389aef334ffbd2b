#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/random.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

struct TVData {
	std::vector<SpritePtr> m_displayAnimation;
	float m_interval = 0.2f; // seconds for each picture
	void List(Fields& f) { f("m_displayAnimation", m_displayAnimation), f("m_interval", m_interval); }
};

// A television, or a computer with a keyboard. Each tap brings the next channel; after the last one it's off.
class FblTV : public FblComponentActive, public IUpdateableComponent, public IUserInputTap, public IOnEnterCharPanel {
	std::vector<TVData> m_tvData;
	Ref<SpriteRenderer> m_display;
	int m_activeByDefault = -1;
	std::vector<BaseReceiverEv> m_remoteEvs; // do the same as a tap

	int m_channel = -1; // off
	size_t m_indexAnimation = 0;
	std::optional<Timer> m_timer;

public:
	void Authored(Fields& f) override {
		f("m_tvData", m_tvData), f("m_display", m_display), f("m_activeByDefault", m_activeByDefault);
		f("m_remoteEvs", m_remoteEvs);
	}
	void InitComponent() override { m_channel = m_activeByDefault; }
	void AfterInitComponent() override { ShowChannel(); }

	void OnTap(Collider2D& pressed) override {
		if (!IsActive()) return;
		if (pressed.Object().name == "TapAreaKeyboard") PlaySound("keyboard" + std::to_string(RandomInt(1, 6)));
		else NextChannel();
	}
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!IsActive() || !FirstMatch(m_remoteEvs, ev, scope)) return false;
		NextChannel();
		return true;
	}

	void OnEnterCharPanel() override { m_channel = -1, ShowChannel(); } // or it would be heard wherever the child goes

	void UpdateComponent(float dt) override {
		if (!m_timer || m_timer->UpdateTimer(dt)) return;
		m_timer->Reset();
		ShowPicture(m_indexAnimation + 1);
	}

	void Saved(Fields& f) override { f("m_channel", m_channel); }
	void OnLoaded() override {
		if (m_channel < -1 || m_channel >= int(m_tvData.size())) m_channel = m_activeByDefault; // there were more once
		ShowChannel();
	}

private:
	void NextChannel() {
		if (++m_channel < int(m_tvData.size())) PlaySound("tap_tv");
		ShowChannel();
	}

	void ShowChannel() {
		if (Sfx()) Sfx()->StopAudioByTag(Owner()->Object().name, &Owner()->Object());
		if (m_channel >= int(m_tvData.size())) m_channel = -1;
		bool isOn = m_channel >= 0;
		if (m_display) m_display->Object().SetActive(isOn);
		m_timer.reset();
		if (!isOn) return;
		PlayChannelSound();
		m_timer.emplace(m_tvData[m_channel].m_interval);
		ShowPicture(0);
	}

	void PlayChannelSound() {
		const std::string& name = Owner()->Object().name;
		if (!StringExt::Contains(name, "tv")) return; // a computer only shows its pictures
		PlaySounds({SfxData("tv" + std::to_string(m_channel % 3 + 1), -1, name)}, true);
	}

	void ShowPicture(size_t index) {
		auto& pictures = m_tvData[m_channel].m_displayAnimation;
		if (pictures.empty() || !m_display) return;
		m_indexAnimation = index % pictures.size();
		m_display->sprite = pictures[m_indexAnimation];
	}
};

COMPONENT(FblTV)

} // namespace Kestrane::Fablion
