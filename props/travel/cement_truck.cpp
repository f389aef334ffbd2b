#include "engine/classes.h"
#include "props/behaviours/spawner_pool.h"
#include "props/travel/cement.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

void FblCement::Trashing() { GameController()->GetDestructionController().ToTrash(*Owner()); }

// A tap turns its drum and pours out a heap, as long as there are any.
class FblCementTruck : public FblComponentActive, public IUserInputTap {
	Ref<FblTapArea> m_tapArea;
	Ref<SpriteRenderer> m_image; // what runs down the chute
	SpawnerPool m_pool;
	Ref<FblSurfacePart> m_spawnPlace;
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_tapArea", m_tapArea), f("m_image", m_image), f("m_pool", m_pool.m_gameObjectPool);
		f("m_spawnPlace", m_spawnPlace);
	}
	void AfterInitComponent() override {
		m_pool.Initialize();
		if (m_image) m_image->color.a = 0;
	}

	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_tapArea) && !m_isBusy && m_pool.HasMore()) Start(Pour());
	}

private:
	Routine Pour() {
		m_isBusy = true;
		PlaySound("button");
		PlaySound("washing_machine", true);
		co_await Owner()->Tweener().Played("tw_mixing");
		StopSound("washing_machine", true);
		PlaySound("garbage", true);
		co_await Owner()->Tweener().Played("tw_pour");
		if (m_image) m_image->color.a = 0;
		m_pool.ServeNext(m_spawnPlace);
		co_await Owner()->Tweener().Played("tw_reset");
		m_isBusy = false;
	}
};

COMPONENT(FblCement)
COMPONENT(FblCementTruck)

} // namespace Kestrane::Fablion
