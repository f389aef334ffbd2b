#include "props/games/arcade_controller.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "framework/list_ext.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/runtime_object_creator.h"
#include <set>

namespace Kestrane::Fablion {

// ---- The cabinet

void FblArcadeController::Authored(Fields& f) {
	f("m_mover", m_mover), f("m_enabled", m_enabled), f("m_toggleTime", m_toggleTime);
	f("m_recoverTime", m_recoverTime);
}

void FblArcadeController::AfterInitComponent() {
	if (m_mover) m_mover->Init(*this);
	m_tapper = Object().Get<FblArcadeTapper>();
	if (!m_tapper) return;
	m_tapper->OnTapAction.Subscribe([this](FblTapArea& area) {
		if (m_mover && m_enabled) m_mover->OnTap(area);
	});
}

void FblArcadeController::UpdateComponent(float dt) {
	if (m_mover && m_enabled) m_mover->Simulate(dt);
	else if (m_mover) m_mover->DisableSimulate(dt);
	if (m_tapper) m_tapper->FadeLights(dt);
}

// ---- Its buttons

static void Fade(SpriteRenderer* light, float by) {
	if (light) light->color.a = std::max(light->color.a - by, 0.0f);
}

void FblArcadeTapper::Authored(Fields& f) { f("m_region", m_region); }

void FblArcadeTapper::InitComponent() { FadeLights(m_alphaInterval); }

void FblArcadeTapper::OnTap(Collider2D& pressed) {
	auto tapped = std::ranges::find_if(m_region, [&](TapRegion& region) { return IsOf(pressed, region.area); });
	if (tapped == m_region.end()) return;
	if (tapped->highlighted) tapped->highlighted->color.a = 1;
	OnTapAction.Tell(*tapped->area);
}

void FblArcadeTapper::FadeLights(float dt) {
	for (TapRegion& region : m_region) Fade(region.highlighted, dt / m_alphaInterval);
}

// ---- Its notes

void FblArcadeMover::Authored(Fields& f) {
	f("m_speed", m_speed), f("m_range", m_range), f("m_direction", m_direction), f("m_spawnDelay", m_spawnDelay);
	f("m_maxTuneAtOnce", m_maxTuneAtOnce), f("m_maxHighlightAlpha", m_maxHighlightAlpha);
	f("m_recoverHighlightTime", m_recoverHighlightTime);
}

void FblArcadeMover::Init(FblArcadeController& controller) {
	m_controller = &controller;
	m_turnOnCtr = controller.IsEnabled() ? 1 : 0;
	m_ctr = m_spawnDelay.Pick();
	for (RingGroup& ring : m_rings) std::erase_if(ring.tunes, [](TuneProp& lane) { return !lane.tune; });
	HighlightSimulate(m_recoverHighlightTime);
}

void FblArcadeMover::Simulate(float dt) {
	if (m_turnOnCtr >= 1) SpawnSimulate(dt);
	m_turnOnCtr = std::min(m_turnOnCtr + dt / m_controller->ToggleTime(), 1.0f);
	UpdateTuneAlpha();
	TuneMovement(dt);
	HighlightSimulate(dt);
}

void FblArcadeMover::DisableSimulate(float dt) {
	m_turnOnCtr = std::max(m_turnOnCtr - dt / m_controller->ToggleTime(), 0.0f);
	UpdateTuneAlpha();
	TuneMovement(dt);
	HighlightSimulate(dt);
	if (m_turnOnCtr == 0) ClearAllTune();
}

void FblArcadeMover::SpawnSimulate(float dt) {
	if ((m_ctr -= dt) > 0) return;
	m_ctr = m_spawnDelay.Pick();
	std::vector<int> rings(m_rings.size());
	for (int i = 0; i < int(rings.size()); i++) rings[i] = i;
	for (int ring : ListExt::PickRandoms(rings, 1 + RandomInt(0, m_maxTuneAtOnce))) SpawnTune(m_rings[ring]);
}

void FblArcadeMover::SpawnTune(RingGroup& ring) {
	if (ring.tunes.empty()) return;
	int lane = RandomInt(0, int(ring.tunes.size()));
	SceneObject& first = *ring.tunes[lane].tune;
	SceneObject& made = m_controller->GameController()->m_runtimeObjectCreator->CloneObject(
		first, first.Parent(), first.name + "_clone", 0, true);
	made.SetLocalPosition(first.LocalPosition());
	made.SetActive(true);
	ring.moving.push_back({&made, lane});
}

void FblArcadeMover::DestroyTune(RingGroup& ring, size_t index) {
	if (SceneObject* note = ring.moving[index].tune)
		m_controller->GameController()->m_runtimeObjectCreator->DestroyObject(*note, true);
	ring.moving.erase(ring.moving.begin() + long(index));
}

void FblArcadeMover::TuneMovement(float dt) {
	float seconds = m_turnOnCtr > 0 ? m_range / (m_speed * m_turnOnCtr) : 0; // for the whole lane
	for (RingGroup& ring : m_rings) {
		for (TuneData& note : ring.moving) {
			if (note.ctr >= 1) note.obsolate = true;
			if (seconds > 0) note.ctr = std::min(note.ctr + dt / seconds, 1.0f);
			Vector2 start = ring.tunes[note.lane].tune->LocalPosition().XY();
			if (note.tune) note.tune->SetLocalPosition(start + m_direction * (m_range * note.ctr));
		}
		while (!ring.moving.empty() && ring.moving.front().obsolate) DestroyTune(ring, 0);
	}
}

void FblArcadeMover::HighlightSimulate(float dt) {
	std::set<SpriteRenderer*> highlights; // lanes may share one
	for (RingGroup& ring : m_rings)
		for (TuneProp& lane : ring.tunes) highlights.insert(lane.highlight);
	for (SpriteRenderer* light : highlights) Fade(light, dt / m_recoverHighlightTime * m_maxHighlightAlpha);
}

void FblArcadeMover::UpdateTuneAlpha() {
	for (RingGroup& ring : m_rings)
		for (TuneData& note : ring.moving)
			if (auto* picture = note.tune ? note.tune->Get<SpriteRenderer>() : nullptr) picture->color.a = m_turnOnCtr;
}

void FblArcadeMover::OnTap(FblTapArea& area) {
	for (RingGroup& ring : m_rings) {
		auto lane = std::ranges::find(ring.tunes, &area, [](TuneProp& lane) { return lane.area.Get(); });
		if (lane == ring.tunes.end()) continue;
		if (lane->highlight) lane->highlight->color.a = m_maxHighlightAlpha;
		if (ring.moving.empty() || ring.tunes[ring.moving.front().lane].area != &area) return;
		SceneObject* note = ring.moving.front().tune;
		Vector3 at = note ? note->Position() : Vector3();
		DestroyTune(ring, 0);
		if (!lane->particle) return;
		m_controller->PlayCorrectSfx();
		lane->particle->Object().SetPosition(at);
		lane->particle->Play();
		return;
	}
}

// ---- The two kinds of cabinets

// Each lane for itself.
class FblArcadeMoverTunes : public FblArcadeMover {
	std::vector<TuneProp> m_tunes;

public:
	void Authored(Fields& f) override {
		FblArcadeMover::Authored(f);
		f("m_tunes", m_tunes);
	}
	void Init(FblArcadeController& controller) override {
		for (TuneProp& lane : m_tunes) m_rings.push_back({{lane}, {}});
		FblArcadeMover::Init(controller);
	}

protected:
	void ClearAllTune() override {
		for (RingGroup& ring : m_rings)
			while (!ring.moving.empty()) DestroyTune(ring, 0);
	}
};

// Lanes in rings: a note comes on one lane of its ring.
class FblArcadeMoverRing : public FblArcadeMover {
public:
	FblArcadeMoverRing() { m_maxHighlightAlpha = 1; }
	void Authored(Fields& f) override {
		FblArcadeMover::Authored(f);
		f("m_rings", m_rings);
	}
};

COMPONENT(FblArcadeController)
COMPONENT(FblArcadeTapper)
COMPONENT(FblArcadeMoverTunes)
COMPONENT(FblArcadeMoverRing)

} // namespace Kestrane::Fablion
