#include "engine/classes.h"
#include "engine/draw.h"
#include "props/garage/cleaning.h"
#include "props/travel/simple_task.h"
#include "roleplay/interaction/destruction.h"
#include "roleplay/model/particle_pool.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

void Stain::Authored(Fields& f) {
	FblComponentActive::Authored(f);
	f("m_numberOfCollides", m_numberOfCollides), f("m_sfxData", m_sfxData);
}

void Stain::InitComponent() {
	m_collideTimes = m_numberOfCollides;
	for (SpriteRenderer* sprite : Object().GetAllBelow<SpriteRenderer>())
		if (sprite->Object().IsActive()) m_sprites.push_back(sprite);
}

void Stain::UpdateComponent(float dt) {
	if (auto fade = m_fade) fade->Run(dt); // its end drops it
}

void Stain::Clean() {
	if (m_collideTimes <= 0 || m_fade || m_sprites.empty()) return;
	PlaySounds({m_sfxData});
	m_collideTimes--;
	if (!StrokeParticle().empty()) GameController()->m_particlePool->PlayParticle(StrokeParticle(), Owner());
	Fade();
}

void Stain::Reset() {
	IsClean = false;
	m_collideTimes = m_numberOfCollides;
	SetAlpha(1);
}

void Stain::Fade() {
	float from = m_sprites[0] ? m_sprites[0]->color.a : 1, to = float(m_collideTimes) / float(m_numberOfCollides);
	m_fade = std::make_shared<InterpolationFloat>(from, to, 0.3f);
	m_fade->OnLerp([this](float alpha) { SetAlpha(alpha); });
	m_fade->OnDone([this] {
		m_fade = nullptr;
		IsClean = m_collideTimes == 0;
		if (!IsClean) return;
		if (OnDoneClean) OnDoneClean();
		OnCleaned();
		GameController()->GetDestructionController().ToTrash(*Owner());
	});
}

void Stain::SetAlpha(float alpha) {
	for (SpriteRenderer* sprite : m_sprites)
		if (sprite) sprite->color.a = alpha;
}

void FblCleanable::Authored(Fields& f) {
	Stain::Authored(f);
	f("m_stainType", m_stainType), f("m_generalCleanParticleName", m_generalCleanParticleName);
}

void FblCleanable::OnCleaned() {
	PlaySound("cling");
	GameController()->m_particlePool->PlayParticle("CleanSparkle", Owner());
}

// Done when the last of its spots is swept away.
class FblCleaningTask : public FblSimpleTask {
	std::vector<Ref<FblDirt>> m_dirts;

public:
	void Authored(Fields& f) override {
		FblSimpleTask::Authored(f);
		f("m_dirts", m_dirts);
	}
	void InitComponent() override {
		for (FblDirt* dirt : m_dirts)
			if (dirt)
				dirt->OnDoneClean = [task = Ref(this)] {
					if (task) task->CheckAllClean();
				};
	}

private:
	void CheckAllClean() {
		for (FblDirt* dirt : m_dirts)
			if (dirt && !dirt->IsClean) return;
		OnDoneTask();
		if (TaskController) TaskController->OnTaskDoneCheck(*this);
	}
};

COMPONENT(FblCleanable)
COMPONENT(FblDirt)
COMPONENT(FblCarDirt)
COMPONENT(FblCleaningTask)

} // namespace Kestrane::Fablion
