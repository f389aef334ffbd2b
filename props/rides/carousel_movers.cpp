#include "engine/classes.h"
#include "engine/random.h"
#include "props/rides/carousel.h"

namespace Kestrane::Fablion {

enum class MovementType { Aligned, Alternate, Random }; // all alike, every second one the other way, each as it likes
static std::span<const char* const> NamesOf(MovementType) {
	static const char* const names[] = {"Aligned", "Alternate", "Random"};
	return names;
}

struct MovementRange {
	float min, max;
	void List(Fields& f) { f("min", min), f("max", max); }
	float GetLerp(float ctr) const { return std::lerp(min, max, std::clamp(ctr, 0.0f, 1.0f)); }
};

// Parts that go to and fro between two ends, as fast as the carousel turns.
class FblCarouselWave : public FblCarouselMovingObject {
public:
	void Authored(Fields& f) override {
		f("m_movingPart", m_movingPart), f("m_movementType", m_movementType), f("m_period", m_period);
		f("m_maxModiferRPM", m_maxModiferRPM);
	}
	void Init(FblCarousel& controller) override {
		FblCarouselMovingObject::Init(controller);
		std::erase_if(m_movingPart, [](SceneObject* part) { return !part; });
		m_movingRad = RandomFloat(0, 2 * Pi);
		for (int i = 0; i < int(m_movingPart.size()); i++) m_radMod.push_back(Offset(i));
	}

protected:
	// 1 from m_maxModiferRPM on.
	float Speed() const {
		if (!m_controller || m_maxModiferRPM == 0) return 1;
		return std::min(std::abs(m_controller->RPM() / m_maxModiferRPM), 1.0f);
	}
	void Advance(float dt) {
		if (m_period > 0) m_movingRad += Speed() * dt * 2 * Pi / m_period;
	}
	float Progress(int part) const { return (std::sin(m_movingRad + m_radMod[part]) + 1) / 2; } // 0 to 1

	std::vector<Ref<SceneObject>> m_movingPart;

private:
	float Offset(int part) const {
		if (m_movementType == MovementType::Random) return RandomFloat(0, 2 * Pi);
		return m_movementType == MovementType::Alternate && part % 2 ? Pi : 0;
	}

	MovementType m_movementType = MovementType::Aligned;
	float m_period = 1, m_maxModiferRPM = 1;
	float m_movingRad = 0;
	std::vector<float> m_radMod;
};

// Horses that go up and down.
class FblCarouselMoverUpDown : public FblCarouselWave {
	MovementRange m_movementDiff{0, 1}; // heights

public:
	void Authored(Fields& f) override {
		FblCarouselWave::Authored(f);
		f("m_movementDiff", m_movementDiff);
	}
	void Init(FblCarousel& controller) override {
		FblCarouselWave::Init(controller);
		UpdateMovingPartPosition();
	}
	void Simulate(float dt) override {
		Advance(dt);
		UpdateMovingPartPosition();
	}

private:
	void UpdateMovingPartPosition() {
		for (int i = 0; i < int(m_movingPart.size()); i++)
			if (SceneObject* part = m_movingPart[i])
				part->SetLocalPosition(
					{part->LocalPosition().x, m_movementDiff.GetLerp(Progress(i)), part->LocalPosition().z});
	}
};

// Seats that rock, and come to rest with the carousel.
class FblCarouselMoverRotation : public FblCarouselWave {
	MovementRange m_movementAngle{-10, 10};
	bool m_returnToOriginal = true;
	float m_returnTime = 1.5f;
	float m_movingAngleMod = 0; // how much of the rocking shows
	std::vector<float> m_originalAngle;

public:
	void Authored(Fields& f) override {
		FblCarouselWave::Authored(f);
		f("m_movementAngle", m_movementAngle), f("m_returnToOriginal", m_returnToOriginal);
		f("m_returnTime", m_returnTime);
	}
	void Init(FblCarousel& controller) override {
		FblCarouselWave::Init(controller);
		for (SceneObject* part : m_movingPart) m_originalAngle.push_back(part->LocalAngle());
		UpdateMovingPartPosition();
	}
	void Simulate(float dt) override {
		bool isAtRest = m_controller && m_controller->RPM() == 0;
		float change = m_returnTime > 0 ? dt / m_returnTime : 1;
		m_movingAngleMod = std::clamp(m_movingAngleMod + (isAtRest ? -change : change), 0.0f, 1.0f);
		Advance(dt);
		UpdateMovingPartPosition();
	}

private:
	void UpdateMovingPartPosition() {
		for (int i = 0; i < int(m_movingPart.size()); i++) {
			float angle = m_movementAngle.GetLerp(Progress(i));
			if (m_returnToOriginal) angle = std::lerp(m_originalAngle[i], angle, m_movingAngleMod);
			if (m_movingPart[i]) m_movingPart[i]->SetLocalAngle(angle);
		}
	}
};

// Several at once.
class FblCarouselMoverCombine : public FblCarouselMovingObject {
	std::vector<Ref<FblCarouselMovingObject>> m_movers;

public:
	void Authored(Fields& f) override { f("m_movers", m_movers); }
	void Init(FblCarousel& controller) override {
		FblCarouselMovingObject::Init(controller);
		std::erase_if(
			m_movers, [](auto& mover) { return !mover || dynamic_cast<FblCarouselMoverCombine*>(mover.Get()); });
		for (auto& mover : m_movers) mover->Init(controller);
	}
	void Simulate(float dt) override {
		for (auto& mover : m_movers) mover->Simulate(dt);
	}
	void SetWeight(int seat, float weight) override {
		for (auto& mover : m_movers) mover->SetWeight(seat, weight);
	}
	void SetRadian(int seat, float rad) override {
		for (auto& mover : m_movers) mover->SetRadian(seat, rad);
	}
};

COMPONENT(FblCarouselMoverUpDown)
COMPONENT(FblCarouselMoverRotation)
COMPONENT(FblCarouselMoverCombine)

} // namespace Kestrane::Fablion
