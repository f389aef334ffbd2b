#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/resources.h"
#include "props/rides/far_ride.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderBalloonRepairPlace = "Scratch";

class FblHotAirBalloonController : public FblFarRideController {};

struct FblHotAirBalloonImageData {
	Ref<SpriteRenderer> m_sprite;
	std::string m_spriteName;
	void List(Fields& f) { f("m_sprite", m_sprite), f("m_spriteName", m_spriteName); }
};

// Torn and empty at the start of each visit. A patch for each scratch, a gas bottle, a tap on the flame: then it flies
// with whoever sits in the basket. What can't be done yet shows what is missing.
class FblHotAirBalloon : public FblFarRide {
	int m_selectedBalloon = 1, m_totalBalloonType = 5;
	int m_repairCount = 3;
	std::string m_balloonAssetPath; // the type's number follows
	std::vector<FblHotAirBalloonImageData> m_balloonImages;
	Ref<FblTapArea> m_tapChangeBalloon, m_tapGas, m_tapFly;
	Ref<FblTapArea> m_tapBlocker; // in front of everything while it flies
	Ref<FblUnmoveColliderPart> m_gasTankPlace;
	SfxData m_flySfx{"machine_press", ""};

	bool m_isReady = false;
	int m_repairLeft = 0;

public:
	void Authored(Fields& f) override {
		f("m_selectedBalloon", m_selectedBalloon), f("m_totalBalloonType", m_totalBalloonType);
		f("m_repairCount", m_repairCount), f("m_balloonAssetPath", m_balloonAssetPath);
		f("m_balloonImages", m_balloonImages), f("m_tapChangeBalloon", m_tapChangeBalloon), f("m_tapGas", m_tapGas);
		f("m_tapFly", m_tapFly), f("m_tapBlocker", m_tapBlocker), f("m_gasTankPlace", m_gasTankPlace);
		f("m_flySfx", m_flySfx);
	}
	void Saved(Fields& f) override {
		ComesHome::Saved(f);
		f("m_selectedBalloon", m_selectedBalloon);
	}
	void OnLoaded() override { m_selectedBalloon = std::clamp(m_selectedBalloon, 1, m_totalBalloonType); }
	void OnStartGame() override {
		ApplyImageAsSelected();
		m_repairLeft = m_repairCount;
		FblFarRide::OnStartGame();
	}

	void OnTap(Collider2D& pressed) override {
		PlaySound("button");
		Owner()->Tweener().PlayTween("tw_press_" + pressed.Object().name);
		if (m_isBusy) return;
		if (IsOf(pressed, m_tapChangeBalloon)) ChangeBalloonType();
		else if (IsOf(pressed, m_tapGas)) FillBalloon();
		else if (IsOf(pressed, m_tapFly)) SetOff();
		else ShowNextStep();
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (data.place.starts_with(ColliderBalloonRepairPlace)) RepairBalloon(data);
		else FblFarRide::OnSubmitItem(data);
	}

protected:
	FblFarRideController* FindPlaces(SceneObject& location) const override {
		return location.GetBelow<FblHotAirBalloonController>();
	}
	void SetOff() override {
		if (m_isBusy) return;
		if (!m_isReady || Riders().empty()) return ShowNextStep();
		PlaySounds({m_flySfx});
		SetBlocked(true);
		Travel("tw_flyFront", "tw_flyBack");
	}
	void OnReturned() override { SetBlocked(false); }

private:
	void ChangeBalloonType() {
		m_selectedBalloon = m_selectedBalloon % m_totalBalloonType + 1;
		ApplyImageAsSelected();
	}
	void ApplyImageAsSelected() {
		auto sprites = LoadSprites(m_balloonAssetPath + std::to_string(m_selectedBalloon));
		for (auto& image : m_balloonImages) {
			auto found = std::ranges::find(sprites, image.m_spriteName, [](auto& sprite) { return sprite->name; });
			if (image.m_sprite) image.m_sprite->sprite = found == sprites.end() ? nullptr : *found;
		}
	}

	// The patch that was chosen stays on.
	void RepairBalloon(const ColliderTriggerData& data) {
		SceneObject& scratch = data.collidedPart2->Object();
		SceneObject *chosen = data.mover.Object().Find("Parts/Picture"), *patch = scratch.FindChild("Patch");
		if (chosen && patch) patch->Get<SpriteRenderer>()->sprite = chosen->Get<SpriteRenderer>()->sprite;
		data.collidedPart2->GetCollider2D()->offset = {0, 1000}; // out of reach
		GameController()->GetDestructionController().ToTrash(data.mover);
		PlaySounds({{Constants::DefaultStickedSound, false, 0, ""}, {"scissors", false, 0.1f, ""},
			{"scissors", false, 0.5f, ""}});
		Owner()->Tweener().PlayOrGoOn("tw_repair_" + StringExt::ToLower(scratch.name), [this] {
			if (--m_repairLeft == 0) ShowNextStep();
		});
	}

	void FillBalloon() {
		if (m_isReady) return;
		if (m_repairLeft > 0 || !IsGasTankReady()) return ShowNextStep();
		m_isBusy = true;
		PlaySounds({{"spray", true, 0.1f, ""}, {"spray", true, 1.1f, ""}, {"spray", true, 2.2f, ""},
			{"toy_sound_magical", true, 3.3f, ""}});
		Owner()->Tweener().PlayOrGoOn("tw_ready", [this] {
			m_isBusy = false;
			m_isReady = true;
			if (auto* effects = GameController()->m_particlePool.Get()) effects->PlayParticle("Sparkle", Owner());
			ShowNextStep();
		});
	}
	bool IsGasTankReady() const { return m_gasTankPlace && m_gasTankPlace->FblObjectCount() > 0; }

	void ShowNextStep() { Owner()->Tweener().PlayTween(TweenOfNextStep()); }
	const char* TweenOfNextStep() const {
		if (m_repairLeft > 0) return "tw_ask_patch";
		if (!m_isReady) return IsGasTankReady() ? "tw_ask_flame" : "tw_ask_gas";
		return Riders().empty() ? "tw_ask_rider" : "tw_ask_start";
	}
	void SetBlocked(bool isBlocked) {
		if (m_tapBlocker) m_tapBlocker->Object().SetActive(isBlocked);
	}
};

COMPONENT(FblHotAirBalloonController)
COMPONENT(FblHotAirBalloon)

} // namespace Kestrane::Fablion
