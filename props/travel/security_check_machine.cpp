#include "engine/classes.h"
#include "props/travel/xray_screen.h"

namespace Kestrane::Fablion {

// A simple scanner: it shows what has landed as it looked then, and only pictures that are marked set off its lamp.
class FblSecurityCheckMachine : public XrayScreen {
	static constexpr float m_fadeSpeed = 2;  // of the lamp, each second
	static constexpr float m_dimmest = 0.6f; // while it pulses
	Ref<SpriteRenderer> m_light;
	bool m_isTurning = false; // the lamp is coming up
	float m_rad = 0;          // of its pulse

public:
	void Authored(Fields& f) override {
		XrayScreen::Authored(f);
		f("m_light", m_light);
	}
	void InitComponent() override {
		if (m_forbiddenScanParent) MeasureWindow(m_forbiddenScanParent->Get<SpriteMask>());
		if (m_light) m_light->color.a = 0;
	}
	void AfterInitComponent() override {
		for (auto* held : Owner()->Object().GetAllBelow<FblObject>(Search::ActiveOnly))
			if (held->Object().Get<FblMoveCollider>() && held->Object().Parent()->GetAbove<FblObject>() == Owner())
				CloneObject(*held);
	}

	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		if (landed.Owner()) CloneObject(*landed.Owner());
	}

	void UpdateComponent(float dt) override {
		Follow(m_fblClone), Follow(m_forbiddenClone);
		bool isForbidden = std::ranges::any_of(m_forbiddenClone, [this](auto& picture) { return IsInWindow(picture); });
		if (isForbidden != m_isOn) SetAlarm(isForbidden), m_isTurning = isForbidden;
		if (m_light) m_light->color.a = m_isOn && !m_isTurning ? Pulse(dt) : Fade(dt);
	}

private:
	float Fade(float dt) {
		float alpha = std::clamp(m_light->color.a + (m_isOn ? m_fadeSpeed : -m_fadeSpeed) * dt, 0.0f, 1.0f);
		if (alpha == 1) m_isTurning = false, m_rad = 0;
		return alpha;
	}
	float Pulse(float dt) {
		m_rad = std::fmod(m_rad + 2 * Pi * dt, 2 * Pi);
		return m_dimmest + (1 - m_dimmest) * (std::cos(m_rad) + 1) / 2;
	}

	// What went elsewhere without a word takes its pictures along.
	void Follow(Pictures& pictures) {
		std::erase_if(pictures, [this](ScanData& picture) {
			bool isHere = picture.m_sampleTransform && picture.m_sampleTransform->IsBelow(Owner()->Object());
			if (isHere) picture.Follow();
			else picture.Remove();
			return !isHere;
		});
	}
	void CloneObject(FblObject& item) {
		if (!m_scanParent) return;
		for (auto* sprite : item.Object().GetAllBelow<SpriteRenderer>(Search::ActiveOnly))
			if (sprite->mask == MaskInteraction::None && sprite->Object().tag != Constants::NonPartTag)
				ClonePicture(*sprite);
	}
	void ClonePicture(SpriteRenderer& sprite) {
		auto* marked = m_forbiddenScanParent ? sprite.Object().Get<FblXrayForbidden>() : nullptr;
		AddPicture(*sprite.Object().GetAbove<FblObject>(), sprite, marked, marked);
	}
};

COMPONENT(FblSecurityCheckMachine)

} // namespace Kestrane::Fablion
