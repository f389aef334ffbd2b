#include "engine/classes.h"
#include "engine/draw.h"
#include "props/garage/cleaning.h"
#include "props/travel/simple_task.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

void Stain::Authored(Fields& f) {
	RubbedByStrokes::Authored(f);
	f("m_sfxData", m_sfxData);
}

void Stain::InitComponent() {
	RubbedByStrokes::InitComponent();
	for (SpriteRenderer* sprite : Object().GetAllBelow<SpriteRenderer>())
		if (sprite->Object().IsActive()) m_sprites.push_back(sprite);
}

void Stain::Clean() {
	if (m_sprites.empty() || !TakeStroke([this] { Vanish(); })) return;
	PlaySounds({m_sfxData});
	if (!StrokeParticle().empty()) GameController()->m_particlePool->PlayParticle(StrokeParticle(), Owner());
}

// Whichever tool took it away: what two of them can clean is two stains in one.
void Stain::Vanish() {
	for (auto* stain : Owner()->ComponentSystem().GetComponents<Stain>()) {
		stain->IsClean = true;
		if (stain->OnDoneClean) stain->OnDoneClean();
	}
	OnCleaned();
	GameController()->GetDestructionController().ToTrash(*Owner());
}

void Stain::Reset() {
	IsClean = false;
	for (SpriteRenderer* sprite : m_sprites)
		if (sprite) sprite->color.a = 1;
	StartAnew();
}

void Stain::Show(float progress) {
	for (SpriteRenderer* sprite : m_sprites)
		if (sprite) sprite->color.a = std::min(sprite->color.a, 1 - progress); // another tool may have been at it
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
	void Authored(Fields& f) override { f("m_dirts", m_dirts); }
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
