#pragma once

#include "engine/draw.h"
#include "engine/particles.h"
#include "framework/observable.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

class FblArcadeController;

// Lets notes slide down their lanes. A tap on a lane's button takes its oldest note away.
class FblArcadeMover : public Component {
public:
	struct TuneProp {          // a lane
		Ref<SceneObject> tune; // what its notes look like, where they begin
		Ref<FblTapArea> area;  // its button
		Ref<ParticleSystem> particle;
		Ref<SpriteRenderer> highlight;
		void List(Fields& f) { f("tune", tune), f("area", area), f("particle", particle), f("highlight", highlight); }
	};
	struct TuneData { // a note on its way
		Ref<SceneObject> tune;
		int lane = 0;  // in its group
		float ctr = 0; // how much of the way it has behind it
		bool obsolate = false;
	};
	struct RingGroup { // lanes that get one note at a time, and give away the oldest first
		std::vector<TuneProp> tunes;
		std::vector<TuneData> moving;
		void List(Fields& f) { f("tunes", tunes); }
	};

	void Authored(Fields& f) override;
	virtual void Init(FblArcadeController& controller);
	void Simulate(float dt);
	void DisableSimulate(float dt);
	void OnTap(FblTapArea& area);

protected:
	virtual void ClearAllTune() {} // once they have faded out
	void DestroyTune(RingGroup& ring, size_t index);

	std::vector<RingGroup> m_rings;
	float m_maxHighlightAlpha = 0.5f;

private:
	void SpawnSimulate(float dt);
	void SpawnTune(RingGroup& ring);
	void TuneMovement(float dt);
	void HighlightSimulate(float dt);
	void UpdateTuneAlpha();

	float m_speed = 2, m_range = 1; // units per second; a lane's length
	Vector2 m_direction{0, -1};
	FloatRange m_spawnDelay{0.1f, 1};
	int m_maxTuneAtOnce = 2;
	float m_recoverHighlightTime = 0.5f;
	float m_ctr = 0;       // until the next notes
	float m_turnOnCtr = 0; // how far the notes are faded in
	Ref<FblArcadeController> m_controller;
};

// The lanes' buttons.
class FblArcadeTapper : public FblComponentActive, public IUserInputTap {
	struct TapRegion {
		Ref<FblTapArea> area;
		Ref<SpriteRenderer> highlighted;
		void List(Fields& f) { f("area", area), f("highlighted", highlighted); }
	};
	static constexpr float m_alphaInterval = 0.5f;
	std::vector<TapRegion> m_region;

public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnTap(Collider2D& pressed) override;
	void FadeLights(float dt);

	Event<FblTapArea&> OnTapAction;
};

// The note cabinet.
class FblArcadeController : public FblComponentActive, public IUpdateableComponent {
	Ref<FblArcadeMover> m_mover;
	bool m_enabled = true;
	float m_toggleTime = 0.5f, m_recoverTime = 0.5f;
	Ref<FblArcadeTapper> m_tapper;

public:
	void Authored(Fields& f) override;
	void AfterInitComponent() override;
	void UpdateComponent(float dt) override;
	bool IsEnabled() const { return m_enabled; }
	float ToggleTime() const { return m_toggleTime; }
	float RecoverTime() const { return m_recoverTime; }
	void PlayCorrectSfx() { PlaySound("arcade_correct"); }
	using FblComponentActive::GameController;
};

} // namespace Kestrane::Fablion
