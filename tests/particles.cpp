#include "engine/particles.h"
#include "engine/random.h"
#include "engine/world.h"
#include <doctest/doctest.h>

namespace ParticlesTest {

struct EndNoter : Component {
	int ends = 0;
	bool removesObject = false;
	void ParticlesEnded() override {
		ends++;
		if (removesObject) Object().Destroy();
	}
};

ParticleSystem& Burst(SceneObject& object, int count, float life = 0.5f) {
	auto& particles = object.Add<ParticleSystem>();
	particles.burst = count;
	particles.duration = 0.1f;
	particles.lifetime = {life, life};
	return particles;
}

} // namespace ParticlesTest
using namespace ParticlesTest;

TEST_CASE("a burst lives, dies, and says so once") {
	World world;
	auto& object = CreateObject("puff");
	auto& noter = object.Add<EndNoter>();
	auto& particles = Burst(object, 7);
	auto& below = Burst(CreateObject("spark", &object), 2, 1);
	world.Run(0.2f);
	CHECK(particles.Count() == 0);
	CHECK(noter.ends == 0);

	particles.Play();
	world.Step();
	CHECK(particles.Count() == 7);
	CHECK(below.Count() == 2);
	world.Run(0.2f);
	CHECK(!particles.IsPlaying());
	CHECK(particles.IsAlive());
	particles.Play(); // again before the first ones are gone
	world.Step();
	CHECK(particles.Count() == 14);
	world.Run(0.6f);
	CHECK(!particles.IsAlive(false));
	CHECK(particles.IsAlive()); // the system below it
	CHECK(noter.ends == 0);
	world.Run(2);
	CHECK(noter.ends == 1);

	noter.removesObject = true;
	Ref<SceneObject> ref = &object;
	particles.Play();
	world.Run(2);
	CHECK(!ref);
}

TEST_CASE("a stream keeps its rate and its limit until it's stopped") {
	World world;
	auto& object = CreateObject("tap");
	auto& particles = object.Add<ParticleSystem>();
	particles.rate = 50;
	particles.loops = particles.playsAtStart = true;
	particles.duration = 0.35f;
	world.Run(0.9f);
	CHECK(particles.Count() >= 44);
	CHECK(particles.Count() <= 46);
	particles.maximum = 10;
	world.Run(2);
	CHECK(particles.Count() == 10);
	object.SetActive(false);
	CHECK(particles.Count() == 0);
	object.SetActive(true);
	world.Run(0.1f);
	CHECK(particles.Count() == 5);
	particles.Stop();
	world.Run(0.5f);
	CHECK(particles.Count() == 5);
	world.Run(0.6f);
	CHECK(!particles.IsAlive());
}

TEST_CASE("particles fall down, wherever their object turns or goes") {
	World world;
	for (bool inWorld : {false, true}) {
		auto& object = CreateObject("can");
		object.SetPosition({10, 5});
		object.SetAngle(90);
		object.SetLocalScale({2, 2, 1});
		auto& particles = Burst(object, 1, 10);
		particles.inWorld = inWorld;
		particles.startSpeed = {0, 0};
		particles.gravity = {0, -10};
		particles.Play();
		world.Run(0.5f);
		object.SetPosition({20, 5});
		auto& particle = particles.Particles().at(0);
		Vector2 at = particles.Space().Apply(particle.position);
		CHECK(at.x == doctest::Approx(inWorld ? 10 : 20));
		CHECK(at.y < 5);
		Matrix space = particles.Space();
		CHECK(particle.size * std::hypot(space.xx, space.xy) == doctest::Approx(0.6));
	}
}

TEST_CASE("colours start on the gradient and fade out") {
	World world;
	auto& particles = Burst(CreateObject("confetti"), 50, 1);
	particles.startColor = {{0, {1, 0, 0, 1}}, {1, {0, 0, 1, 1}}};
	particles.Play();
	world.Step();
	float least = 1, most = 0;
	for (auto& p : particles.Particles()) {
		CHECK(p.color.r + p.color.b == doctest::Approx(1));
		least = std::min(least, p.color.r), most = std::max(most, p.color.r);
	}
	CHECK(least < 0.3f);
	CHECK(most > 0.7f);
	CHECK(particles.Particles().front().color.a == 1);
	world.Run(0.9f);
	CHECK(particles.Particles().front().color.a < 0.5f);
}
