#pragma once

#include "engine/particles.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Removes an effect when its particles have gone.
class FblParticleStopper : public Component {
public:
	std::function<void(SceneObject&)> OnStopTrigger;
	void ParticlesEnded() override {
		if (OnStopTrigger) OnStopTrigger(Object());
	}
};

// Tints an effect.
class FblParticleColor : public Component {
public:
	void ChangeColor(Color color) { ChangeColor(Gradient{{0, color}}); }
	void ChangeColor(const std::string& colorCode); // "#ff0000" or "#ff0000,#0000ff"
	void ChangeColor(const std::vector<Color>& colors);
	void ChangeColor(const Gradient& gradient);
};

enum class ResizeMode { ByDefault, ByWidth, ByHeight, ChooseHigher, ChooseLower };
inline std::span<const char* const> NamesOf(ResizeMode) {
	static const char* const names[] = {"ByDefault", "ByWidth", "ByHeight", "ChooseHigher", "ChooseLower"};
	return names;
}

// Fits an effect to the size of what it plays at.
class FblParticleResize : public Component {
public:
	void Authored(Fields& f) override { f("m_resizeMode", m_resizeMode); }
	void InitParticle(FblSceneController&) { m_particle = Object().Get<ParticleSystem>(); }
	void PlayParticle();
	void ResizeByVector(Vector2 size);
	void ResizeByValue(float value) { ResizeByVector({value, value}); }
	void ResizeByCollider(Collider2D& collider);
	void ResizeBySpriteRenderer(SpriteRenderer& renderer);
	float ChooseSize(float width, float height) const;

private:
	ResizeMode m_resizeMode = ResizeMode::ChooseHigher;
	Ref<ParticleSystem> m_particle;
};

struct ParticleData {
	std::string m_id;
	Ref<ParticleSystem> m_particle; // of the template
	void List(Fields& f) { f("m_id", m_id), f("m_particle", m_particle); }
};

// The short effects of a location, by name: cloned where they are wanted, played with their sound, and gone.
class FblGeneralParticlePool : public Component {
public:
	void Authored(Fields& f) override { f("m_availableParticles", m_availableParticles); }
	void InitParticle(ISceneStarter& sceneStarter, FblSceneController& sceneController);

	ParticleSystem* CreateParticle(const std::string& id, Vector2 position, SceneObject* parent, int siblingIndex = -1);
	ParticleSystem* PlayParticle(
		const std::string& id, Vector2 position, SceneObject* parent, bool playSfx, int siblingIndex = -1);
	ParticleSystem* PlayParticle(
		const std::string& id, Vector2 position, Color color, SceneObject* parent, bool playSfx);
	ParticleSystem* PlayParticle(const std::string& id, FblObject* target, bool playSfx = true, int siblingIndex = -1);
	ParticleSystem* PlayParticle(const std::string& id, Color color, FblObject* target);
	void SetStopTrigger(ParticleSystem& particle);
	void DestroyParticle(SceneObject& object);
	void PlaySfx(const std::string& id);

private:
	void PlayAndRemove(ParticleSystem& particle, const std::string& id, bool playSfx);

	std::vector<ParticleData> m_availableParticles;
	Ref<FblGameController> m_controller;
	Ref<SfxManager> m_sfxManager;
};

// Smoke, then sparkles, with their sounds: for what appears or turns into something else.
void PuffAt(FblObject& object);

} // namespace Kestrane::Fablion
