#pragma once

#include "props/travel/forbidden_object.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/model/constants.h"

namespace Kestrane::Fablion {

// What the scanners' screens share: a copy of each picture of what lies in them, seen only within the window.
class XrayScreen : public FblComponentActive,
				   public IUpdateableComponent,
				   public ISurfaceColliderTrigger,
				   public ISurfaceColliderRemoved {
public:
	void Authored(Fields& f) override {
		f("m_scanParent", m_scanParent), f("m_forbiddenScanParent", m_forbiddenScanParent);
	}
	void OnObjectRemoved(IGravityable* removed) override {
		if (removed && removed->Owner()) RemoveObject(*removed->Owner());
	}

protected:
	// One picture.
	struct ScanData {
		Ref<FblObject> m_originalFblObject;
		Ref<SpriteRenderer> m_originalSpriteRenderer, m_relatedSpriteRenderer; // the original's and its own
		Ref<SceneObject> m_sampleTransform, m_relatedTransform;                // theirs
		bool IsLanding = false;                                                // only then it counts

		void Follow() {
			m_relatedTransform->SetPosition(m_sampleTransform->Position());
			m_relatedTransform->SetAngle(m_sampleTransform->Angle());
			m_relatedTransform->SetLocalScale(m_sampleTransform->Scale());
		}
		void Remove() {
			if (m_relatedTransform) m_relatedTransform->Destroy();
		}
	};
	using Pictures = std::vector<ScanData>;

	void MeasureWindow(const SpriteMask* mask) {
		if (mask && mask->sprite) m_scanDistance = BoundsOf(mask->Object(), mask->sprite->visible).size.x / 2;
	}
	// A little beyond the window counts, too.
	bool IsInWindow(const ScanData& picture) const {
		return std::fabs(picture.m_relatedTransform->LocalPosition().x) <= 1.1f * m_scanDistance;
	}

	// What is marked keeps the colours of the picture that stands for it.
	void AddPicture(FblObject& item, SpriteRenderer& sprite, const FblXrayForbidden* marked, bool isForbidden,
		const Color& color = ScanColor) {
		SceneObject* parent = isForbidden && m_forbiddenScanParent ? m_forbiddenScanParent : m_scanParent;
		SceneObject& picture = CreateObject("scaned_" + item.Object().name + "_" + sprite.Object().name, parent);
		picture.tag = Constants::UnsaveableTag;
		auto& renderer = picture.Add<SpriteRenderer>();
		renderer.mask = MaskInteraction::VisibleInside;
		renderer.sprite = marked ? marked->m_forbiddenReplacement : sprite.sprite;
		if (!marked) renderer.material = SilhouetteMaterial(), renderer.color = color;
		(isForbidden ? m_forbiddenClone : m_fblClone)
			.push_back({&item, &sprite, &renderer, &sprite.Object(), &picture});
	}
	void RemoveObject(FblObject& item) {
		for (Pictures* pictures : {&m_fblClone, &m_forbiddenClone})
			std::erase_if(*pictures, [&](ScanData& picture) {
				bool isOfItem =
					picture.m_originalFblObject && picture.m_originalFblObject->Object().IsBelow(item.Object());
				if (isOfItem) picture.Remove();
				return isOfItem;
			});
	}
	void SetAlarm(bool isOn) {
		m_isOn = isOn;
		if (isOn) PlaySounds({SfxData("alarm", -1, "")}, true);
		else StopSound("alarm", true);
	}

	Ref<SceneObject> m_scanParent, m_forbiddenScanParent;
	Pictures m_fblClone, m_forbiddenClone;
	bool m_isOn = false; // the alarm

private:
	float m_scanDistance = 0; // half the width of the window
};

} // namespace Kestrane::Fablion
