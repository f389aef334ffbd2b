#pragma once

#include "props/constants.h"
#include "props/home/door.h"

namespace Kestrane::Fablion {

// The airliner at its gate. Trucks open its tank and its hold, the tower sends it off, and it comes back by itself.
class FblAirplane : public FblComponentActive {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void AfterInitComponent() override;
	void Saved(Fields& f) override;
	void OnLoaded() override { InitComponent(); }
	void OnStartGame() override;

	void ChangeColor(Color color, Vector2 rollerPosition, SceneObject& parent);
	void OpenFuelLatch(bool isOpen);
	Wait OpenCarousel(bool isOpen);
	Routine TakingOff(); // and come back

	Ref<SceneObject> m_carousel; // the hold

private:
	void SetDoorBusy(bool isBusy);

	Vector2 m_startPos; // at the gate; (0, 0): where it is authored
	Color m_planeColor;
	bool m_isLoading = false;
	std::vector<Ref<SpriteRenderer>> m_changeAbleSpriteColor;
	Ref<FblDoor> m_planeDoor, m_holdDoor;
	Ref<SpriteRenderer> m_fuelLatch; // open
	SfxData m_fuelLatchOpen{Constants::DefaultMetalDoorOpenSound, ""},
		m_fuelLatchClose{Constants::DefaultMetalDoorCloseSound, ""};
	SfxData m_carouselOpen{Constants::DefaultMetalDoorOpenSound, ""},
		m_carouselClose{Constants::DefaultMetalDoorCloseSound, ""};
	SfxData m_planeEngineSfx{"plane_start", ""}, m_planeTakeOffSfx{"plane", ""}, m_planeLanding{"plane_landing", ""};
};

} // namespace Kestrane::Fablion
