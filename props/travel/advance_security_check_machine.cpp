#include "engine/classes.h"
#include "props/travel/xray_screen.h"

namespace Kestrane::Fablion {

// The screen of a scanner. Whatever lies on its object's surfaces is copied there, picture by picture, in one flat
// colour. The copies follow their originals.
class FblAdvanceSecurityCheckMachine : public XrayScreen {
	Ref<SpriteMask> m_mask;
	std::vector<Ref<SceneObject>> m_ignoreScan; // what lies in there isn't seen
	std::string m_tweenScan, m_tweenUnscan, m_tweenForbidden, m_tweenLegal;
	int m_lastScan = 0; // pictures in the window, a step ago

public:
	void Authored(Fields& f) override {
		XrayScreen::Authored(f);
		f("m_mask", m_mask), f("m_ignoreScan", m_ignoreScan), f("m_tweenScan", m_tweenScan);
		f("m_tweenUnscan", m_tweenUnscan), f("m_tweenForbidden", m_tweenForbidden), f("m_tweenLegal", m_tweenLegal);
	}
	void InitComponent() override { MeasureWindow(m_mask); }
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

	void UpdateComponent(float) override {
		int forbidden = CountScanned(m_forbiddenClone), scanned = CountScanned(m_fblClone) + forbidden;
		if ((scanned > 0) != (m_lastScan > 0)) Change(scanned > 0, m_tweenScan, m_tweenUnscan);
		m_lastScan = scanned;
		if ((forbidden > 0) != m_isOn) {
			SetAlarm(forbidden > 0);
			Change(m_isOn, m_tweenForbidden, m_tweenLegal);
		}
		for (FblObject* gone : FindGone())
			if (gone) RemoveObject(*gone);
	}

private:
	void Change(bool isOn, const std::string& onTween, const std::string& offTween) {
		Owner()->Tweener().StopTween(isOn ? offTween : onTween);
		Owner()->Tweener().PlayTween(isOn ? onTween : offTween);
	}

	int CountScanned(Pictures& pictures) {
		std::erase_if(pictures, [](ScanData& picture) {
			bool isGone = !picture.m_sampleTransform || !picture.m_relatedTransform;
			if (isGone) picture.Remove();
			return isGone;
		});
		int count = 0;
		for (ScanData& picture : pictures) {
			picture.Follow();
			FollowSprite(picture);
			bool isSeen = IsSampleShown(picture) && !IsIgnored(picture);
			picture.m_relatedTransform->SetActive(isSeen);
			count += isSeen && picture.IsLanding && IsInWindow(picture);
		}
		return count;
	}
	// The original may look different by now. What stands for it doesn't.
	static void FollowSprite(ScanData& picture) {
		if (!picture.m_sampleTransform->Get<FblXrayForbidden>())
			picture.m_relatedSpriteRenderer->sprite = picture.m_originalSpriteRenderer->sprite;
	}
	// In a shut case nothing is active: what counts is whether its owner shows it.
	static bool IsSampleShown(const ScanData& picture) {
		const SpriteRenderer& original = *picture.m_originalSpriteRenderer;
		if (!original.IsEnabled() || original.color.a < 0.5f) return false;
		for (SceneObject* at = picture.m_sampleTransform; at && at != &picture.m_originalFblObject->Object();
			 at = at->Parent())
			if (!at->IsSelfActive()) return false;
		return true;
	}
	bool IsIgnored(const ScanData& picture) const {
		return std::ranges::any_of(
			m_ignoreScan, [&](SceneObject* zone) { return zone && picture.m_sampleTransform->IsBelow(*zone); });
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
		bool isThere = std::ranges::any_of(isForbidden ? m_forbiddenClone : m_fblClone,
			[&](auto& picture) { return picture.m_originalSpriteRenderer == &sprite; });
		if (!isThere)
			AddPicture(item, sprite, marked, isForbidden, seeThrough ? seeThrough->GetSeeThroughColor() : ScanColor);
	}
};

COMPONENT(FblAdvanceSecurityCheckMachine)

} // namespace Kestrane::Fablion
