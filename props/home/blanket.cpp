#include "engine/classes.h"
#include "engine/routines.h"
#include "roleplay/characters/character.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/places/collision_controller.h"
#include "tween/glide.h"

namespace Kestrane::Fablion {

// Covers whoever sleeps in a bed: over a grown-up it reaches higher, and over who lies behind another one higher still.
// What they held lies on it.
class FblBlanket : public FblComponentActive, public IPlaceColliderTrigger {
	Ref<SceneObject> m_cover;         // its origin stays where it is
	Ref<FblPlaceColliderPart> m_back; // where the second one lies, if there is room for two
	float m_heightOverAdult = 1.35f, m_heightOverBack = 1.5f;
	RoutineHandle m_rise;

public:
	void Authored(Fields& f) override {
		f("m_cover", m_cover), f("m_back", m_back);
		f("m_heightOverAdult", m_heightOverAdult), f("m_heightOverBack", m_heightOverBack);
	}

	void OnStartGame() override {
		SetHeight(HeightOverAll());
		Owner()->Parenting().Loop([&](FblObject& sleeper) { Start(TakeFrom(&sleeper)); });
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		Cover(std::max(HeightOverAll(), HeightOver(data.mover, data.collidedPart2)));
		Start(TakeFrom(&data.mover));
	}
	void OnRemoveItem(const ColliderTriggerData&) override { Cover(HeightOverAll()); }

private:
	// Once they lie there: before, nobody knows where their faces will be.
	Routine TakeFrom(Ref<FblObject> sleeper) {
		do co_await NextStep();
		while (sleeper && sleeper->IsInAction);
		if (!sleeper || sleeper->Parenting().Parent() != Owner()) co_return;
		for (FblUnmoveColliderPart* part : sleeper->ComponentSystem().UnmoveColliderPart())
			if (IsHand(part->Object().name))
				for (FblObject* held : part->Held()) LetFall(*held, Top());
	}
	FblSurfacePart* Top() const {
		for (FblUnmoveColliderPart* part : Owner()->ComponentSystem().UnmoveColliderPart())
			if (auto* surface = dynamic_cast<FblSurfacePart*>(part)) return surface;
		return nullptr;
	}
	void SetHeight(float height) {
		if (m_cover) m_cover->SetLocalScale({1, height, 1});
	}
	void Cover(float height) { // as quickly as they lie down
		if (m_cover)
			Restart(m_rise, Glide(m_cover->LocalScale().y, height, 0.2f, [this](float now) { SetHeight(now); }));
	}
	float HeightOver(const FblObject& sleeper, const FblUnmoveColliderPart* place) const {
		auto* person = sleeper.GetFblComponent<FblCharacter>();
		if (!person) return 1;
		return place == m_back ? m_heightOverBack : person->m_isAdult ? m_heightOverAdult : 1;
	}
	float HeightOverAll() const {
		float height = 1;
		Owner()->Parenting().Loop([&](FblObject& sleeper) {
			height = std::max(height, HeightOver(sleeper, sleeper.Parenting().GetUnmoveColliderPart()));
		});
		return height;
	}
};

COMPONENT(FblBlanket)

} // namespace Kestrane::Fablion
