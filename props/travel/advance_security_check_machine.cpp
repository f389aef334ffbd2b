#include "engine/classes.h"
#include "props/travel/forbidden_object.h"
#include "roleplay/interaction/gravityable.h"
#include "roleplay/scene/constants.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

// The screen of a scanner. Whatever lies on its object's surfaces is copied there, picture by picture, in one flat
// colour. The copies follow their originals and are seen only within the window.
class FblAdvanceSecurityCheckMachine : public FblComponentActive,
									   public IUpdateableComponent,
									   public ISurfaceColliderTrigger,
									   public ISurfaceColliderRemoved {
	// One picture.
	struct ScanData {
		Ref<FblObject> m_originalFblObject;
		Ref<SceneObject> m_sampleTransform, m_relatedTransform; // the original's and its own
		SpritePtr m_originalSprite;                             // none: it keeps a picture of its own
		Ref<SpriteRenderer> m_originalSpriteRenderer, m_relatedSpriteRenderer;
		bool IsLanding = false; // only then it counts

		void Follow();
		bool IsSampleShown() const;
		bool CheckInScanParent(const std::vector<Ref<SceneObject>>& ignored);
		float GetForbiddenRange() const { return std::fabs(m_relatedTransform->LocalPosition().x); }
	};
	using Pictures = std::vector<ScanData>;

	static constexpr float m_rim = 1.1f; // a picture counts a little beyond the window, too
	Ref<SpriteMask> m_mask;
	Ref<SceneObject> m_scanParent, m_forbiddenScanParent;
	std::vector<Ref<SceneObject>> m_ignoreScan; // what lies in there isn't seen
	std::string m_tweenScan, m_tweenUnscan, m_tweenForbidden, m_tweenLegal;

	Pictures m_fblClone, m_forbiddenClone;
	float m_scanDistance = 0; // half the width of the window
	bool m_isOn = false;      // the alarm
	int m_lastScan = 0;       // pictures in the window, a step ago

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_mask", m_mask), f("m_scanParent", m_scanParent), f("m_forbiddenScanParent", m_forbiddenScanParent);
		f("m_ignoreScan", m_ignoreScan), f("m_tweenScan", m_tweenScan), f("m_tweenUnscan", m_tweenUnscan);
		f("m_tweenForbidden", m_tweenForbidden), f("m_tweenLegal", m_tweenLegal);
	}
	void InitComponent() override {
		if (m_mask && m_mask->sprite) m_scanDistance = BoundsOf(m_mask->Object(), m_mask->sprite->visible).size.x / 2;
	}
	void AfterInitComponent() override {
		Owner()->Parenting().Loop([this](FblObject& held) {
			if (held.GetFblComponent<FblMoveCollider>()) CloneObject(held);
		});
		for (Pictures* pictures : {&m_fblClone, &m_forbiddenClone})
			for (ScanData& picture : *pictures) picture.IsLanding = true;
	}

	void OnSelectedSurface(IGravityable& falling) override {
		if (falling.Owner()) CloneObject(*falling.Owner());
	}
	void OnObjectLanded(IGravityable& landed) override {
		for (Pictures* pictures : {&m_fblClone, &m_forbiddenClone})
			for (ScanData& picture : *pictures)
				if (picture.m_originalFblObject && picture.m_originalFblObject->Object().IsBelow(landed.Trans()))
					picture.IsLanding = true;
	}
	void OnObjectRemoved(IGravityable* removed) override {
		if (removed && removed->Owner()) RemoveObject(*removed->Owner());
	}

	void UpdateComponent(float) override {
		int forbidden = CountScanned(m_forbiddenClone), scanned = CountScanned(m_fblClone) + forbidden;
		if ((scanned > 0) != (m_lastScan > 0)) Change(scanned > 0, m_tweenScan, m_tweenUnscan);
		m_lastScan = scanned;
		if ((forbidden > 0) != m_isOn) SetAlarm(forbidden > 0);
		for (FblObject* gone : FindGone())
			if (gone) RemoveObject(*gone);
	}

private:
	void Change(bool isOn, const std::string& onTween, const std::string& offTween) {
		Owner()->Tweener().StopTween(isOn ? offTween : onTween);
		Owner()->Tweener().PlayTween(isOn ? onTween : offTween);
	}
	void SetAlarm(bool isOn) {
		m_isOn = isOn;
		if (isOn) PlaySounds({SfxData("alarm", -1, "")}, true);
		else StopSound("alarm", true);
		Change(isOn, m_tweenForbidden, m_tweenLegal);
	}

	int CountScanned(Pictures& pictures) {
		std::erase_if(pictures, [](ScanData& picture) {
			bool isGone = !picture.m_sampleTransform || !picture.m_relatedTransform;
			if (isGone && picture.m_relatedTransform) picture.m_relatedTransform->Destroy();
			return isGone;
		});
		int count = 0;
		for (ScanData& picture : pictures) {
			picture.Follow();
			bool isSeen = picture.CheckInScanParent(m_ignoreScan) && picture.IsLanding;
			count += isSeen && picture.GetForbiddenRange() <= m_rim * m_scanDistance;
		}
		return count;
	}
	std::vector<Ref<FblObject>> FindGone() const {
		std::vector<Ref<FblObject>> gone;
		for (auto* pictures : {&m_fblClone, &m_forbiddenClone})
			for (auto& picture : *pictures)
				if (!picture.m_originalFblObject->Object().IsBelow(Owner()->Object()))
					gone.push_back(picture.m_originalFblObject);
		return gone;
	}

	void CloneObject(FblObject& item) {
		if (!m_scanParent) return;
		auto* seeThrough = item.GetFblComponent<ISeeThroughObject>();
		auto& sprites = item.Parts().Sprites();
		for (SpriteRenderer* sprite : sprites)
			if (sprite && (sprite->mask == MaskInteraction::None || sprites.size() == 1)) ClonePicture(item, *sprite);
		item.Parenting().Loop([&](FblObject& held) {
			if ((seeThrough && seeThrough->CanSeeThrough()) || held.Object().IsActive()) CloneObject(held);
		});
	}
	void ClonePicture(FblObject& item, SpriteRenderer& sprite) {
		auto* seeThrough = item.GetFblComponent<ISeeThroughObject>();
		auto* marked = sprite.Object().Get<FblXrayForbidden>();
		bool isForbidden = marked || dynamic_cast<FblForbiddenObject*>(seeThrough);
		Pictures& pictures = isForbidden ? m_forbiddenClone : m_fblClone;
		if (std::ranges::find(pictures, &sprite,
				[](auto& picture) { return picture.m_originalSpriteRenderer.Get(); }) != pictures.end())
			return;

		SceneObject* parent = isForbidden && m_forbiddenScanParent ? m_forbiddenScanParent : m_scanParent;
		SceneObject& picture = CreateObject("scaned_" + item.Object().name + "_" + sprite.Object().name, parent);
		picture.tag = Constants::UnsaveableTag;
		auto& renderer = picture.Add<SpriteRenderer>();
		renderer.mask = MaskInteraction::VisibleInside;
		renderer.sprite = marked ? marked->m_forbiddenReplacement : sprite.sprite;
		if (!marked) {
			renderer.material = SilhouetteMaterial();
			renderer.color = seeThrough ? seeThrough->GetSeeThroughColor() : ScanColor;
		}
		pictures.push_back({&item, &sprite.Object(), &picture, marked ? nullptr : sprite.sprite, &sprite, &renderer});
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

void FblAdvanceSecurityCheckMachine::ScanData::Follow() {
	m_relatedTransform->SetPosition(m_sampleTransform->Position());
	m_relatedTransform->SetAngle(m_sampleTransform->Angle());
	m_relatedTransform->SetLocalScale(m_sampleTransform->Scale());
	if (!m_originalSprite || m_originalSpriteRenderer->sprite == m_originalSprite) return;
	m_relatedSpriteRenderer->sprite = m_originalSprite = m_originalSpriteRenderer->sprite;
}

// In a shut case nothing is active: what counts is whether its owner shows it.
bool FblAdvanceSecurityCheckMachine::ScanData::IsSampleShown() const {
	if (!m_originalSpriteRenderer->IsEnabled() || m_originalSpriteRenderer->color.a < 0.5f) return false;
	for (SceneObject* at = m_sampleTransform; at && at != &m_originalFblObject->Object(); at = at->Parent())
		if (!at->IsSelfActive()) return false;
	return true;
}

bool FblAdvanceSecurityCheckMachine::ScanData::CheckInScanParent(const std::vector<Ref<SceneObject>>& ignored) {
	bool isSeen = IsSampleShown() &&
		std::ranges::none_of(ignored, [this](SceneObject* zone) { return zone && m_sampleTransform->IsBelow(*zone); });
	m_relatedTransform->SetActive(isSeen);
	return isSeen;
}

COMPONENT(FblAdvanceSecurityCheckMachine)

} // namespace Kestrane::Fablion
