#pragma once

#include "engine/particles.h"
#include "roleplay/model/object.h"

// What a fishing rod works with.

namespace Kestrane::Fablion {

// Where a rod is cast, and what may bite there.
class FblFishingPond : public FblComponentActive {
	static constexpr const char* m_splash = "water_splash";
	std::vector<std::string> m_possibleCaught; // templates
	Ref<ParticleSystem> m_caughtParticle;

public:
	void Authored(Fields& f) override;
	std::string GetRandomCaught() const; // empty: nothing lives there
	void Caught(FblObject& source);      // it comes out of the water
};

// How a thing hangs on the line.
class FblCaughtOrientation : public FblComponentActive {
	Vector2 m_range;         // from the hook to its middle, before the line turns it
	float m_caughtAngle = 0; // degrees
	bool m_flipAffectAngle = true;

public:
	void Authored(Fields& f) override;
	float GetOrientation() const;
	Vector2 GetRange() const;
	bool m_canFlip = true;
};

class FblFishingHook : public FblComponentActive {
public:
	void Deattach(); // makes room for another one
};

} // namespace Kestrane::Fablion
