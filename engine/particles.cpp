#include "engine/particles.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "engine/world.h"

float FloatRange::Pick() const { return RandomFloat(min, max); }

static Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

static Color ColorAt(const Gradient& gradient, float time) {
	if (gradient.empty()) return {};
	auto next = std::ranges::find_if(gradient, [&](auto& key) { return key.time > time; });
	if (next == gradient.begin()) return next->color;
	auto last = std::prev(next);
	if (next == gradient.end()) return last->color;
	float share = (time - last->time) / (next->time - last->time);
	auto between = [&](float a, float b) { return a + (b - a) * share; };
	Color a = last->color, b = next->color;
	return {between(a.r, b.r), between(a.g, b.g), between(a.b, b.b), between(a.a, b.a)};
}

// ---- Its life

void ParticleSystem::Started() {
	if (playsAtStart) Play();
}

void ParticleSystem::SwitchedOn() {
	Renderer::SwitchedOn();
	World::Current().particles.push_back(this);
}

void ParticleSystem::SwitchedOff() {
	Renderer::SwitchedOff();
	std::ranges::replace(World::Current().particles, this, nullptr); // the list may be walked at this moment
	Clear();
}

void ParticleSystem::Play() {
	Begin(); // also when it's inactive: it goes off as soon as it's shown
	for (auto* system : Object().GetAllBelow<ParticleSystem>(Search::ActiveOnly)) system->Begin();
}

void ParticleSystem::Begin() {
	if (!m_isPlaying || !loops) m_time = m_toEmit = 0;
	m_isPlaying = true;
	m_isReported = false;
}

void ParticleSystem::Stop() {
	for (auto* system : Object().GetAllBelow<ParticleSystem>()) system->m_isPlaying = false;
}

void ParticleSystem::Clear() { m_particles.clear(); }

bool ParticleSystem::IsAlive(bool withChildren) const {
	if (m_isPlaying || !m_particles.empty()) return true;
	if (!withChildren) return false;
	return std::ranges::any_of(
		Object().GetAllBelow<ParticleSystem>(Search::ActiveOnly), [](auto* below) { return below->IsAlive(false); });
}

void ParticleSystem::Advance(float dt) {
	Move(dt);
	if (m_isPlaying) Emit(dt);
	if (!m_isReported && !IsAlive()) ReportEnd();
}

void ParticleSystem::ReportEnd() {
	m_isReported = true;
	for (auto& component : Object().ComponentsNow())
		if (component) component->ParticlesEnded(); // the first may remove the whole object
}

// ---- The particles

// The object's place, with its size or without.
Matrix ParticleSystem::Emitter() const {
	Matrix place = Object().ToWorld();
	if (scalesWithObject) return place;
	float x = std::hypot(place.xx, place.xy), y = std::hypot(place.yx, place.yy);
	if (x > 0) place.xx /= x, place.xy /= x;
	if (y > 0) place.yx /= y, place.yy /= y;
	return place;
}

Matrix ParticleSystem::Space() const { return inWorld ? Matrix() : Emitter(); }

void ParticleSystem::Emit(float dt) {
	int count = m_time == 0 ? burst : 0;
	m_toEmit += rate * dt;
	count += int(m_toEmit);
	m_toEmit -= std::floor(m_toEmit);
	for (; count > 0 && Count() < maximum; count--) Show(m_particles.emplace_back(NewParticle()));

	m_time += dt;
	if (m_time < duration) return;
	m_time = 0;
	m_isPlaying = loops;
}

ParticleSystem::Particle ParticleSystem::NewParticle() const {
	auto towards = [](float degrees) { return Vector2{std::cos(ToRadians(degrees)), std::sin(ToRadians(degrees))}; };
	Vector2 place, direction = towards(RandomFloat(0, 360));
	if (shape == EmitterShape::Circle) place = direction * shapeSize.x * std::sqrt(RandomFloat(0, 1)); // evenly spread
	if (shape == EmitterShape::Box) {
		place = {shapeSize.x * RandomFloat(-0.5f, 0.5f), shapeSize.y * RandomFloat(-0.5f, 0.5f)};
		direction = {0, 1};
	}
	if (shape == EmitterShape::Cone) direction = towards(90 + shapeSize.x * RandomFloat(-0.5f, 0.5f));

	Particle p{};
	p.position = place;
	p.velocity = direction * startSpeed.Pick();
	p.angle = startAngle.Pick();
	p.spin = spin.Pick();
	p.life = std::max(lifetime.Pick(), 0.01f);
	p.startSize = startSize.Pick();
	p.startColor = ColorAt(startColor, RandomFloat(0, 1));
	p.sprite = RandomInt(0, int(sprites.size()));
	if (!inWorld) return p;

	Matrix emitter = Emitter();
	p.position = emitter.Apply(place);
	p.velocity = emitter.Apply(place + p.velocity) - p.position + emitterVelocity;
	p.angle += Object().Angle();
	p.startSize *= std::hypot(emitter.xx, emitter.xy);
	return p;
}

void ParticleSystem::Move(float dt) {
	if (m_particles.empty()) return;
	// Things fall down, however the object is turned.
	Matrix space = Space();
	Vector2 pull = space.ApplyInverse(space.origin + gravity);
	if (pull.Length() > 0) pull = pull * (gravity.Length() / pull.Length());
	float kept = std::pow(std::clamp(1 - drag, 0.0f, 1.0f), dt);

	for (auto& p : m_particles) {
		p.age += dt;
		p.velocity = (p.velocity + pull * dt) * kept;
		p.position += p.velocity * dt;
		p.angle += p.spin * dt;
		Show(p);
	}
	std::erase_if(m_particles,
		[&](auto& p) { return p.age >= p.life || (onlyIn && !onlyIn->Contains(space.Apply(p.position))); });
}

void ParticleSystem::Show(Particle& p) const {
	float share = std::min(p.age / p.life, 1.0f);
	p.size = p.startSize * (1 + (endSize - 1) * share);
	p.color = p.startColor * ColorAt(colorOverLife, share);
	if (colorOverLife.empty()) p.color.a *= std::min(1.0f, 4 * (1 - share));
}

Bounds ParticleSystem::WorldBounds() const {
	Matrix space = Space();
	float scale = std::max(std::hypot(space.xx, space.xy), std::hypot(space.yx, space.yy));
	Vector2 min = Object().Position().XY(), max = min;
	for (auto& p : m_particles) {
		Vector2 at = space.Apply(p.position);
		float reach = p.size * scale * 0.71f; // to a corner
		min = {std::min(min.x, at.x - reach), std::min(min.y, at.y - reach)};
		max = {std::max(max.x, at.x + reach), std::max(max.y, at.y + reach)};
	}
	return Bounds::FromMinMax(min, max);
}

void ParticleSystem::Authored(Fields& f) {
	Renderer::Authored(f);
	f("sprites", sprites), f("startColor", startColor), f("colorOverLife", colorOverLife);
	f("startSize", startSize), f("startSpeed", startSpeed), f("lifetime", lifetime);
	f("startAngle", startAngle), f("spin", spin), f("endSize", endSize);
	f("duration", duration), f("loops", loops), f("playsAtStart", playsAtStart);
	f("rate", rate), f("burst", burst), f("maximum", maximum);
	f("shape", shape), f("shapeSize", shapeSize);
	f("gravity", gravity), f("drag", drag), f("inWorld", inWorld), f("scalesWithObject", scalesWithObject);
}

void SetPlaying(const std::vector<Ref<ParticleSystem>>& systems, bool isPlaying) {
	for (ParticleSystem* system : systems) {
		if (system && isPlaying) system->Play();
		else if (system) system->Stop();
	}
}

COMPONENT(ParticleSystem)
