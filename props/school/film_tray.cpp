#include "engine/classes.h"
#include "props/school/paper_photo.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/surface.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderFilmTray = "FilmTrayColliderPart";

class FblFilmLiquid : public FblComponentActive {
public:
	std::string m_colorName;
	void Authored(Fields& f) override { f("m_colorName", m_colorName); }
};

struct TrayLiquidColor {
	std::string m_color;
	Ref<SpriteRenderer> m_colorSprite;
	void List(Fields& f) { f("m_color", m_color), f("m_colorSprite", m_colorSprite); }
};

class FblFilmLiquidTray;

// Where photos lie in a tray.
class FblFilmLiquidTraySurface : public FblComponentBase, public ISurfaceColliderTrigger {
	Ref<FblFilmLiquidTray> m_liquidTray;

public:
	void InitComponent() override { m_liquidTray = Object().GetAbove<FblFilmLiquidTray>(); }
	void OnStartGame() override { // the child left before they lay there, or before the bath was ready
		Owner()->Parenting().TraverseChilds([this](FblObject& thing) {
			auto* photo = thing.GetFblComponent<FblPaperPhoto>();
			if (photo && photo->Stage == FblPaperPhoto::Exposed) Develop(thing);
		});
	}
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override { Develop(*landed.Owner()); }
	void AddAllPhotoStage() {
		Owner()->Parenting().TraverseChilds([this](FblObject& thing) { Develop(thing); });
	}

private:
	void Develop(FblObject& thing);
};

// Two different liquids poured into it make a bath that brings out the pictures of photos.
class FblFilmLiquidTray : public FblComponentActive, public IPlaceColliderTrigger {
	std::vector<TrayLiquidColor> m_allowedColor;
	TrayLiquidColor m_finalResult;
	std::string m_currentColorID; // the liquid in it; empty: none
	Ref<FblFilmLiquidTraySurface> m_traySurface;
	RoutineHandle m_filling;

public:
	int m_trayId = 1; // a photo gets on by one step in each tray; 0 would be none
	bool IsFinish = false;

	void Authored(Fields& f) override {
		f("m_trayId", m_trayId), f("m_allowedColor", m_allowedColor), f("m_finalResult", m_finalResult);
	}
	void Saved(Fields& f) override {
		f("m_currentColorID", m_currentColorID);
		f.Flag("m_isFinish", IsFinish);
	}
	void OnLoaded() override {
		if (IsFinish) SetAlpha(m_finalResult, 1);
		else if (auto* liquid = Find(m_currentColorID)) SetAlpha(*liquid, 1);
	}

	void InitComponent() override { m_traySurface = Object().GetBelow<FblFilmLiquidTraySurface>(); }

	void OnItemDragged(const ColliderTriggerData& data) override {
		auto* bottle = data.mover.GetFblComponent<FblFilmLiquid>();
		auto* liquid = bottle && data.place == ColliderFilmTray ? Find(bottle->m_colorName) : nullptr;
		if (liquid) ShowOnTray(*liquid);
	}

private:
	TrayLiquidColor* Find(const std::string& color) {
		auto found = std::ranges::find(m_allowedColor, color, &TrayLiquidColor::m_color);
		return found == m_allowedColor.end() ? nullptr : &*found;
	}
	static void SetAlpha(const TrayLiquidColor& liquid, float alpha) { liquid.m_colorSprite->color.a = alpha; }

	void ShowOnTray(TrayLiquidColor& liquid) {
		if (m_filling.IsRunning() || IsFinish || liquid.m_color == m_currentColorID) return;
		PlaySounds({SfxData("pour", true, 0, "")});
		TrayLiquidColor* before = Find(m_currentColorID);
		IsFinish = before;
		m_currentColorID = before ? m_finalResult.m_color : liquid.m_color;
		m_filling = Start(AnimateLiquid(before ? m_finalResult : liquid, before));
	}
	Routine AnimateLiquid(TrayLiquidColor& now, TrayLiquidColor* before) {
		auto show = [&now, before](float alpha) {
			SetAlpha(now, alpha);
			if (before) SetAlpha(*before, 1 - alpha);
		};
		co_await Glide(0, 1, 2, show);
		if (m_traySurface) m_traySurface->AddAllPhotoStage(); // of those that lay there already
	}
};

void FblFilmLiquidTraySurface::Develop(FblObject& thing) {
	auto* photo = thing.GetFblComponent<FblPaperPhoto>();
	if (photo && m_liquidTray && m_liquidTray->IsFinish) photo->ProcessImage(m_liquidTray->m_trayId);
}

COMPONENT(FblFilmLiquid)
COMPONENT(FblFilmLiquidTraySurface)
COMPONENT(FblFilmLiquidTray)

} // namespace Kestrane::Fablion
