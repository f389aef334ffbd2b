#include "engine/classes.h"
#include "props/travel/forbidden_object.h"
#include "roleplay/interaction/gravityable.h"
#include "roleplay/scene/constants.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

// A simple scanner: it shows what has landed as it looked then, and only pictures that are marked set off its lamp.
class FblSecurityCheckMachine : public FblComponentActive,
								public IUpdateableComponent,
								public ISurfaceColliderTrigger,
								public ISurfaceColliderRemoved {
	// One picture.
	struct ScanData {
		Ref<FblObject> m_originalFblObject;
		Ref<SceneObject> m_sampleTransform, m_relatedTransform; // the original's and its own

		void Follow() {
			m_relatedTransform->SetPosition(m_sampleTransform->Position());
			m_relatedTransform->SetAngle(m_sampleTransform->Angle());
			m_relatedTransform->SetLocalScale(m_sampleTransform->Scale());
		}
		float GetForbiddenRange() const { return std::fabs(m_relatedTransform->LocalPosition().x); }
	};
	using Pictures = std::vector<ScanData>;

	static constexpr float m_rim = 1.1f;                  // a picture counts a little beyond the window, too
	static constexpr float m_fadeSpeed = 2;               // of the lamp, each second
	static constexpr float m_dimmest = 0.6f;              // while it pulses
	Ref<SceneObject> m_scanParent, m_forbiddenScanParent; // the second one carries the window's mask
	Ref<SpriteRenderer> m_light;

	Pictures m_fblClone, m_forbiddenClone;
	float m_scanDistance = 0; // half the width of the window
	bool m_isOn = false;      // the alarm
	bool m_isTurning = false; // the lamp is coming up
	float m_rad = 0;          // of its pulse

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_scanParent", m_scanParent), f("m_forbiddenScanParent", m_forbiddenScanParent), f("m_light", m_light);
	}
	void InitComponent() override {
		auto* mask = m_forbiddenScanParent ? m_forbiddenScanParent->Get<SpriteMask>() : nullptr;
		if (mask && mask->sprite) m_scanDistance = BoundsOf(mask->Object(), mask->sprite->visible).size.x / 2;
		if (m_light) m_light->color.a = 0;
	}
	void AfterInitComponent() override {
		SceneObject* parts = Owner()->Parts().Trans();
		if (!parts) return;
		for (auto* held : parts->GetAllBelow<FblObject>(Search::ActiveOnly))
			if (held->Object().Get<FblMoveCollider>() && held->Object().Parent()->GetAbove<FblObject>() == Owner())
				CloneObject(*held);
	}

	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		if (landed.Owner()) CloneObject(*landed.Owner());
	}
	void OnObjectRemoved(IGravityable* removed) override {
		if (removed && removed->Owner()) RemoveObject(*removed->Owner());
	}

	void UpdateComponent(float dt) override {
		Follow(m_fblClone), Follow(m_forbiddenClone);
		bool isForbidden = std::ranges::any_of(
			m_forbiddenClone, [this](auto& picture) { return picture.GetForbiddenRange() <= m_rim * m_scanDistance; });
		if (isForbidden != m_isOn) SetAlarm(isForbidden);
		if (m_light) m_light->color.a = m_isOn && !m_isTurning ? Pulse(dt) : Fade(dt);
	}

private:
	void SetAlarm(bool isOn) {
		m_isOn = m_isTurning = isOn;
		if (isOn) PlaySounds({SfxData("alarm", -1, "")}, true);
		else StopSound("alarm", true);
	}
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
			else if (picture.m_relatedTransform) picture.m_relatedTransform->Destroy();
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
		auto* item = sprite.Object().GetAbove<FblObject>();
		SceneObject& picture = CreateObject("scaned_" + item->Object().name + "_" + sprite.Object().name,
			marked ? m_forbiddenScanParent : m_scanParent);
		picture.tag = Constants::UnsaveableTag;
		auto& renderer = picture.Add<SpriteRenderer>();
		renderer.mask = MaskInteraction::VisibleInside;
		renderer.sprite = marked ? marked->m_forbiddenReplacement : sprite.sprite;
		if (!marked) renderer.material = SilhouetteMaterial(), renderer.color = ScanColor;
		(marked ? m_forbiddenClone : m_fblClone).push_back({item, &sprite.Object(), &picture});
	}
	void RemoveObject(FblObject& item) {
		for (Pictures* pictures : {&m_fblClone, &m_forbiddenClone})
			std::erase_if(*pictures, [&](ScanData& picture) {
				bool isOfItem =
					picture.m_originalFblObject && picture.m_originalFblObject->Object().IsBelow(item.Object());
				if (isOfItem && picture.m_relatedTransform) picture.m_relatedTransform->Destroy();
				return isOfItem;
			});
	}
};

COMPONENT(FblSecurityCheckMachine)

} // namespace Kestrane::Fablion
