#pragma once

// Small pictures that are thrown out, live for a moment and go.

#include "engine/collide.h"
#include "engine/draw.h"

struct GradientKey {
	float time = 0; // 0 to 1
	Color color;
	void List(Fields& f) { f("time", time), f("color", color); }
};
using Gradient = std::vector<GradientKey>; // one key: one colour

enum class EmitterShape { Point, Circle, Box, Cone };
inline std::span<const char* const> NamesOf(EmitterShape) {
	static const char* const names[] = {"Point", "Circle", "Box", "Cone"};
	return names;
}

struct FloatRange {
	float min = 0, max = 0;
	void List(Fields& f) { f("min", min), f("max", max); }
	float Pick() const;
};

class ParticleSystem : public Renderer {
public:
	// Authored
	std::vector<SpritePtr> sprites; // one is picked for each particle
	Gradient startColor{{0, {}}};   // a random point of it
	Gradient colorOverLife;         // multiplies; empty: stays, and fades out over the last quarter
	FloatRange startSize{0.3f, 0.3f}, startSpeed{1, 1}, lifetime{1, 1}, startAngle, spin; // units, seconds, degrees
	float endSize = 1;  // size at the end of life, as a share of the start
	float duration = 1; // of emitting
	bool loops = false, playsAtStart = false;
	float rate = 0; // particles a second
	int burst = 0;  // particles at the start of each round
	int maximum = 100;
	EmitterShape shape = EmitterShape::Point; // Point and Circle throw outwards, Box and Cone up
	Vector2 shapeSize{1, 1};                  // x is the radius of a Circle, the opening angle of a Cone in degrees
	Vector2 gravity;                          // units per second squared, in the world's directions
	float drag = 0;                           // share of the speed lost in a second
	bool inWorld = false;                     // particles stay behind when the object moves
	bool scalesWithObject = true;

	Ref<BoxCollider2D> onlyIn; // bubbles burst where the water ends; none: they go anywhere
	Vector2 emitterVelocity;   // what leaves a moving object goes along with it; only for those that stay behind

	void Play(); // starts a round, and those of the particle systems below it; one that loops just goes on
	void Stop(); // living particles finish
	void Clear();
	bool IsPlaying() const { return m_isPlaying; }
	int Count() const { return int(m_particles.size()); }
	bool IsAlive(bool withChildren = true) const; // still emitting or with living particles
	void Advance(float dt); // calls ParticlesEnded on this object's components when no more IsAlive

	Bounds WorldBounds() const override;
	void Authored(Fields& f) override;
	void Started() override;
	void SwitchedOn() override;
	void SwitchedOff() override; // what is in the air goes

	// As it is at this moment: ready to be drawn.
	struct Particle {
		Vector2 position, velocity; // in the particles' space
		float angle, spin, age, life;
		float size; // of the picture's longer side
		Color color;
		int sprite;

		float startSize;
		Color startColor;
	};
	const std::vector<Particle>& Particles() const { return m_particles; }
	Matrix Space() const; // turns the particles' space into the world

private:
	Matrix Emitter() const;
	void Begin();
	void Emit(float dt);
	Particle NewParticle() const;
	void Move(float dt);
	void Show(Particle& p) const; // as old as it is
	void ReportEnd();
	std::vector<Particle> m_particles;
	float m_time = 0, m_toEmit = 0;
	bool m_isPlaying = false, m_isReported = true;
};

void SetPlaying(const std::vector<Ref<ParticleSystem>>& systems, bool isPlaying);
