#include "engine/classes.h"
#include "framework/string_ext.h"
#include "props/behaviours/spawner_pool.h"
#include "props/constants.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"
#include <charconv>

namespace Kestrane::Fablion {

struct DrinkData {
	Ref<SceneObject> m_light; // shown while there is a drink left
	SpawnerPool m_objs;
	void List(Fields& f) { f("m_light", m_light), f("m_drinkPlacement", m_objs.m_gameObjectPool); }
	void ShowStock() {
		if (m_light) m_light->SetActive(m_objs.HasMore());
	}
};

// Drinks behind buttons: switched on, it gives one of them, and is off again.
class FblVendingMachine : public FblComponentActive, public IUserInputTap {
	static constexpr float m_angleOn = -90, m_blinkInterval = 0.6f;
	std::vector<DrinkData> m_drinks; // the first one's button is "TapAreaDrink1"
	Ref<SceneObject> m_lights, m_switch;
	Ref<FblSurfacePart> m_vendingMachineSurface;
	float m_switchAngle = 0;
	RoutineHandle m_turning, m_blinking;

public:
	void Authored(Fields& f) override {
		f("m_drinks", m_drinks), f("m_lights", m_lights), f("m_switch", m_switch);
		f("m_vendingMachineSurface", m_vendingMachineSurface);
	}
	void OnStartGame() override {
		for (DrinkData& row : m_drinks) row.m_objs.Initialize(), row.ShowStock();
	}

	void OnTap(Collider2D& pressed) override {
		static constexpr std::string_view drinkButton = "TapAreaDrink";
		const std::string& button = pressed.Object().name;
		if (!IsActive()) return;
		if (button == "TapAreaOn" && !m_isOn) {
			PlaySound("button");
			SetOn(true);
		} else if (button.starts_with(drinkButton) && m_isOn) {
			SetOn(false);
			Order(button.substr(drinkButton.size()));
		}
	}

protected:
	void SetOn(bool isOn) {
		m_isOn = isOn;
		Restart(m_turning, Glide(m_switchAngle, isOn ? m_angleOn : 0, isOn ? 0.2f : 0.1f, [this](float angle) {
			m_switchAngle = angle;
			if (m_switch) m_switch->SetLocalAngle(angle);
		}));
		m_blinking.Stop();
		if (m_lights) m_lights->SetActive(isOn);
		if (isOn && m_lights) m_blinking = Start(Blink());
	}

	bool m_isOn = false;

private:
	Routine Blink() {
		for (;; m_lights->SetActive(!m_lights->IsSelfActive())) co_await Seconds(m_blinkInterval);
	}
	void Order(const std::string& number) {
		size_t row = 0;
		auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), row);
		if (error != std::errc() || *end || row < 1 || row > m_drinks.size()) return;
		if (!m_drinks[row - 1].m_objs.HasMore()) return;
		PlaySound("drink_machine");
		Start(GiveDrink(m_drinks[row - 1]));
	}
	Routine GiveDrink(DrinkData& row) {
		co_await Seconds(0.1f);
		FblObject* drink = m_vendingMachineSurface ? row.m_objs.Take() : nullptr;
		row.ShowStock();
		if (drink) Serve(*drink, *m_vendingMachineSurface);
	}
};

// A coin switches it on, too.
class FblVendingMachinceWithCoin : public FblVendingMachine,
								   public IPlaceColliderTrigger,
								   public IObjStickIntoPlaceColChecker {
	SfxData m_coinSound, m_indicatorSound;

public:
	void Authored(Fields& f) override {
		FblVendingMachine::Authored(f);
		f("m_coinSound", m_coinSound), f("m_indicatorSound", m_indicatorSound);
	}
	bool IsValidStickingObj(FblObject& coin) override { return !m_isOn && IsCoin(coin); }
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* slot = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!slot || data.place != Constants::ColliderGachaCoin || !IsCoin(data.mover)) return;
		SetOn(true);
		PlaySounds({m_coinSound});
		PlaySounds({m_indicatorSound}, true);
		GameController()->GetDestructionController().StickAndDestroy(*data.collidedPart1, *slot);
	}

	void Saved(Fields& f) override { f.Flag("m_isOn", m_isOn); }
	void OnLoaded() override { SetOn(m_isOn); }

private:
	static bool IsCoin(const FblObject& thing) { return StringExt::Contains(thing.Object().name, "coin"); }
};

COMPONENT(FblVendingMachine)
COMPONENT(FblVendingMachinceWithCoin)

} // namespace Kestrane::Fablion
