#include "props/travel/airplane.h"
#include "engine/classes.h"
#include "framework/color_ext.h"
#include "props/crafts/sprayable.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

void FblAirplane::Authored(Fields& f) {
	f("m_planeColor", m_planeColor), f("m_changeAbleSpriteColor", m_changeAbleSpriteColor);
	f("m_planeDoor", m_planeDoor), f("m_holdDoor", m_holdDoor), f("m_fuelLatch", m_fuelLatch),
		f("m_carousel", m_carousel);
	f("m_fuelLatchOpen", m_fuelLatchOpen), f("m_fuelLatchClose", m_fuelLatchClose);
	f("m_carouselOpen", m_carouselOpen), f("m_carouselClose", m_carouselClose);
	f("m_planeEngineSfx", m_planeEngineSfx), f("m_planeTakeOffSfx", m_planeTakeOffSfx);
	f("m_planeLanding", m_planeLanding), f("m_startPos", m_startPos);
}

void FblAirplane::InitComponent() {
	if (m_startPos != Vector2()) Owner()->RootTransform().SetLocalPos(m_startPos);
	for (auto& sprite : m_changeAbleSpriteColor)
		if (sprite) sprite->color = m_planeColor;
	if (m_fuelLatch) m_fuelLatch->SetEnabled(false);
}

void FblAirplane::AfterInitComponent() { SetDoorBusy(false); }

void FblAirplane::Saved(Fields& f) {
	std::string color = ColorExt::ColorToHex(m_planeColor);
	f("m_colorHex", color), f.Flag("m_isLoading", m_isLoading);
	m_planeColor = ColorExt::ParseColor(color).value_or(m_planeColor);
}

// No truck is there, so none has left the hold open.
void FblAirplane::OnStartGame() {
	Owner()->Tweener().ShowEnd("tw_closeCarousel");
	if (!std::exchange(m_isLoading, false) || !m_holdDoor) return;
	for (DoorData& hatch : m_holdDoor->m_doorDatas) hatch.m_isOpen = false;
	m_holdDoor->OnLoaded();
}

// ---- Painting

void FblAirplane::ChangeColor(Color color, Vector2 rollerPosition, SceneObject& parent) {
	m_planeColor = color;
	for (auto& sprite : m_changeAbleSpriteColor)
		if (sprite) sprite->color = color;
	PlaySound("puff");

	ParticleSystem* spray = GameController()->m_particlePool->PlayParticle("SprayBig", rollerPosition, &parent, true);
	if (spray) TintSpray(*spray, color);
}

// ---- What the trucks want

void FblAirplane::OpenFuelLatch(bool isOpen) {
	if (m_fuelLatch) m_fuelLatch->SetEnabled(isOpen);
	PlaySounds({isOpen ? m_fuelLatchOpen : m_fuelLatchClose});
}

Wait FblAirplane::OpenCarousel(bool isOpen) {
	m_isLoading = isOpen;
	PlaySounds({isOpen ? m_carouselOpen : m_carouselClose});
	if (m_holdDoor) isOpen ? m_holdDoor->OpenDoor(0) : m_holdDoor->CloseDoor(0);
	return Owner()->Tweener().Played(isOpen ? "tw_openCarousel" : "tw_closeCarousel");
}

// ---- The flight

Routine FblAirplane::TakingOff() {
	SetDoorBusy(true);
	for (FblDoor* door : {m_planeDoor.Get(), m_holdDoor.Get()})
		if (door) door->CloseDoor(0);
	PlaySounds({m_planeEngineSfx});
	co_await Owner()->Tweener().Played("tw_startengine");
	PlaySounds({m_planeTakeOffSfx});
	co_await Owner()->Tweener().Played("tw_takeoff");
	PlaySounds({m_planeLanding});
	co_await Owner()->Tweener().Played("tw_landing");
	SetDoorBusy(false);
}

void FblAirplane::SetDoorBusy(bool isBusy) {
	if (m_planeDoor) m_planeDoor->SetBusy(isBusy);
}

COMPONENT(FblAirplane)

} // namespace Kestrane::Fablion
