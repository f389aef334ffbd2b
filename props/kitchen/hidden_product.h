#pragma once

#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// Takes something in, works, and puts out its product. That is there, hidden, from the start: whoever leaves meanwhile
// finds it in its place tomorrow.
class MakesHiddenProduct : public FblComponentActive,
						   public IPlaceColliderTrigger,
						   public IObjStickIntoPlaceColChecker {
public:
	void Authored(Fields& f) override { f("m_hiddenSurface", m_hiddenSurface); }
	void OnStartGame() override {
		Owner()->Parenting().Loop([this](FblObject& held) {
			if (m_hiddenSurface && held.RootTransform().GetParent() == &m_hiddenSurface->Object()) PutOut(held);
		});
	}
	bool IsValidStickingObj(FblObject&) override { return !m_product; }

protected:
	virtual Routine Work() = 0; // ends without a product in the machine
	virtual FblSurfacePart* Exit() const = 0;

	bool TakeIn(const ColliderTriggerData& data, const std::string& productPath) {
		auto* mouth = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!mouth || !m_hiddenSurface || !GameController()) return false;
		m_product =
			GameController()->m_runtimeObjectCreator->CloneFblObject(productPath, m_hiddenSurface, {}, false, false);
		if (!m_product) return false;
		PlaySound("garbage", true);
		GameController()->GetDestructionController().StickAndDestroy(
			*data.collidedPart1, *mouth,
			[machine = Ref(this)] {
				if (machine) machine->Start(machine->Work());
			},
			"halo");
		return true;
	}
	void PutOut(FblObject& product) {
		FblSurfacePart* surface = Exit();
		if (!surface) return;
		GameController()->GetGravityController().ForceAddToSurface(product, *surface);
		MakeRoomFor(product, *Counter()); // in a bucket there they heap up
	}
	void PutOutWithPuff() {
		if (!m_product) return;
		PutOut(*m_product);
		PuffAt(*m_product);
	}

	FblSurfacePart* Counter() const { // its own
		for (auto* part : Owner()->ComponentSystem().UnmoveColliderPart())
			if (auto* surface = dynamic_cast<FblSurfacePart*>(part); surface && part->Object().IsSelfActive())
				return surface;
		return nullptr;
	}

	Ref<FblObject> m_product;

private:
	Ref<FblPlaceColliderPart> m_hiddenSurface;
};

} // namespace Kestrane::Fablion
