#include "engine/classes.h"
#include "engine/draw.h"
#include "roleplay/model/needs.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// A glass slide, and what the microscope shows of it.
class FblMicroscopeObject : public FblComponentActive {
public:
	std::string m_targetMicroscopeID; // the one that it belongs to
	SpritePtr m_displaySprite;

	void Authored(Fields& f) override {
		f("m_targetMicroscopeID", m_targetMicroscopeID), f("m_displaySprite", m_displaySprite);
	}
};

class FblMicroscopeDisplay : public FblComponentActive,
							 public IHasNeeds,
							 public IPlaceColliderTrigger,
							 public IObjStickIntoPlaceColChecker {
	std::string m_microscopeID;
	Ref<SpriteRenderer> m_display;
	Ref<SceneObject> m_light; // under the slide
	std::string m_tweenShow = "tw_show_display";
	SfxData m_sfxShow;
	Ref<FblMicroscopeObject> m_slide; // on the stage

public:
	void Authored(Fields& f) override {
		f("m_microscopeID", m_microscopeID), f("m_display", m_display), f("m_light", m_light);
		f("m_tweenShow", m_tweenShow), f("m_sfxShow", m_sfxShow);
	}
	bool HasAllItNeeds() const override { return m_display; }
	void OnStartGame() override {
		if (auto* slide = Object().GetBelow<FblMicroscopeObject>()) Show(*slide, 1);
		else Hide();
	}
	bool IsValidStickingObj(FblObject& thing) override {
		auto* slide = thing.GetFblComponent<FblMicroscopeObject>();
		return slide && slide->m_targetMicroscopeID == m_microscopeID;
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* slide = data.mover.GetFblComponent<FblMicroscopeObject>();
		if (!slide) return;
		Show(*slide, 0);
		Owner()->Tweener().PlayTween(m_tweenShow);
		PlaySounds({m_sfxShow}, true);
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (data.mover.GetFblComponent<FblMicroscopeObject>() == m_slide) Hide(); // others are only carried past
	}

private:
	void Show(FblMicroscopeObject& slide, float alpha) {
		m_slide = &slide;
		m_display->sprite = slide.m_displaySprite;
		m_display->color.a = alpha;
		if (m_light) m_light->SetActive(true);
	}
	void Hide() {
		m_slide = nullptr;
		Owner()->Tweener().StopTween(m_tweenShow);
		m_display->sprite = nullptr;
		m_display->color.a = 0;
		if (m_light) m_light->SetActive(false);
	}
};

COMPONENT(FblMicroscopeObject)
COMPONENT(FblMicroscopeDisplay)

} // namespace Kestrane::Fablion
