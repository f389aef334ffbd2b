#include "roleplay/scene/particle_pool.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "framework/color_ext.h"
#include "framework/renderer_ext.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/object.h"
#include "roleplay/scene/runtime_object_creator.h"
#include <sstream>

namespace Kestrane::Fablion {

// ---- FblGeneralParticlePool

void FblGeneralParticlePool::InitParticle(ISceneStarter& sceneStarter, FblSceneController& sceneController) {
	m_controller = dynamic_cast<FblGameController*>(&sceneController);
	m_sfxManager = AudioSystem::ManagerOf<SfxManager>(sceneStarter.Engine());
}

ParticleSystem* FblGeneralParticlePool::CreateParticle(
	const std::string& id, Vector2 position, SceneObject* parent, int siblingIndex) {
	auto hasId = [&](const ParticleData& data) { return StringExt::ToLower(data.m_id) == StringExt::ToLower(id); };
	auto data = std::ranges::find_if(m_availableParticles, hasId);
	if (data == m_availableParticles.end() || !data->m_particle || !m_controller) {
		ReportProblem("no effect \"" + id + "\"", &Object());
		return nullptr;
	}
	SceneObject& clone = m_controller->m_runtimeObjectCreator->CloneObject(
		data->m_particle->Object(), parent, "Particle", siblingIndex, siblingIndex == -1);
	clone.SetLocalPosition(position);
	return clone.Get<ParticleSystem>();
}

void FblGeneralParticlePool::PlayAndRemove(ParticleSystem& particle, const std::string& id, bool playSfx) {
	particle.Play();
	if (playSfx) PlaySfx(id);
	SetStopTrigger(particle);
}

ParticleSystem* FblGeneralParticlePool::PlayParticle(
	const std::string& id, Vector2 position, SceneObject* parent, bool playSfx, int siblingIndex) {
	ParticleSystem* particle = CreateParticle(id, position, parent, siblingIndex);
	if (particle) PlayAndRemove(*particle, id, playSfx);
	return particle;
}

static ParticleSystem* Tinted(ParticleSystem* particle, Color color) {
	if (auto* tint = particle ? particle->Object().Get<FblParticleColor>() : nullptr) tint->ChangeColor(color);
	return particle;
}

ParticleSystem* FblGeneralParticlePool::PlayParticle(
	const std::string& id, Vector2 position, Color color, SceneObject* parent, bool playSfx) {
	return Tinted(PlayParticle(id, position, parent, playSfx), color);
}

// A sibling of the target, not its child: it stays where it was made when the target moves on.
ParticleSystem* FblGeneralParticlePool::PlayParticle(
	const std::string& id, FblObject* target, bool playSfx, int siblingIndex) {
	Vector2 position = target ? target->RootTransform().LocalPos() : Vector2();
	ParticleSystem* particle =
		CreateParticle(id, position, target ? target->RootTransform().GetParent() : nullptr, siblingIndex);
	if (!particle) return nullptr;
	auto* resize = particle->Object().Get<FblParticleResize>();
	if (resize && target && target->Parts().Data()) {
		resize->InitParticle(*m_controller);
		resize->ResizeByVector(target->Parts().Size());
	}
	PlayAndRemove(*particle, id, playSfx);
	return particle;
}

ParticleSystem* FblGeneralParticlePool::PlayParticle(const std::string& id, Color color, FblObject* target) {
	return Tinted(PlayParticle(id, target), color);
}

void PuffAt(FblObject& object) {
	FblGeneralParticlePool* pool = object.GameController() ? object.GameController()->m_particlePool.Get() : nullptr;
	if (!pool) return;
	pool->PlayParticle("smokePop", &object);
	pool->PlayParticle("Sparkle", &object);
}

void FblGeneralParticlePool::SetStopTrigger(ParticleSystem& particle) {
	auto* stopper = particle.Object().Get<FblParticleStopper>();
	if (!stopper) stopper = &particle.Object().Add<FblParticleStopper>();
	stopper->OnStopTrigger = [pool = Ref(this)](SceneObject& object) {
		if (pool) pool->DestroyParticle(object);
	};
}

void FblGeneralParticlePool::DestroyParticle(SceneObject& object) {
	if (m_controller) m_controller->m_runtimeObjectCreator->DestroyObject(object, false);
}

void FblGeneralParticlePool::PlaySfx(const std::string& id) {
	if (!m_sfxManager) return;
	std::string name = StringExt::ToLower(id);
	auto play = [&](const char* sound, float interval, float delay = 0) {
		m_sfxManager->PlaySound(sound, nullptr, 1, delay, false, interval);
	};
	if (name == "smokepop") play("puffsmoke", 0.2f);
	if (name == "sparkle") play("puff", 0.2f);
	if (name == "heartblink" || name == "whiteblink") play("cling", 0);
	if (name == "spray" || name == "spraymed" || name == "spraybig")
		play("puffpaint", 0.2f), play("puffspray", 0.2f, 0.1f);
}

// ---- FblParticleColor

void FblParticleColor::ChangeColor(const Gradient& gradient) {
	if (auto* particle = Object().Get<ParticleSystem>()) particle->startColor = gradient;
}

void FblParticleColor::ChangeColor(const std::vector<Color>& colors) {
	if (colors.empty()) return;
	if (colors.size() == 1) return ChangeColor(colors[0]);
	Gradient gradient;
	for (size_t i = 0; i < colors.size(); i++) {
		Color color = colors[i];
		color.a = 1;
		gradient.push_back({float(i) / float(colors.size() - 1), color});
	}
	ChangeColor(gradient);
}

void FblParticleColor::ChangeColor(const std::string& colorCode) {
	std::vector<Color> colors;
	std::istringstream pieces(colorCode);
	for (std::string piece; std::getline(pieces, piece, ',');)
		if (auto color = ColorExt::ParseColor(piece)) colors.push_back(*color);
	ChangeColor(colors);
}

// ---- FblParticleResize

void FblParticleResize::PlayParticle() {
	if (m_particle) m_particle->Play();
}

float FblParticleResize::ChooseSize(float width, float height) const {
	switch (m_resizeMode) {
	case ResizeMode::ByWidth: return width;
	case ResizeMode::ByHeight: return height;
	case ResizeMode::ChooseHigher: return std::max(width, height);
	case ResizeMode::ChooseLower: return std::min(width, height);
	default: return 1;
	}
}

void FblParticleResize::ResizeByVector(Vector2 size) {
	if (m_resizeMode != ResizeMode::ByDefault) size.x = size.y = ChooseSize(size.x, size.y);
	Object().SetLocalScale({size.x, size.y, 1});
}
void FblParticleResize::ResizeByCollider(Collider2D& collider) { ResizeByVector(collider.WorldBounds().size.XY()); }
void FblParticleResize::ResizeBySpriteRenderer(SpriteRenderer& renderer) {
	ResizeByVector(renderer.WorldBounds().size.XY());
}

COMPONENT(FblGeneralParticlePool)
COMPONENT(FblParticleStopper)
COMPONENT(FblParticleColor)
COMPONENT(FblParticleResize)

} // namespace Kestrane::Fablion
