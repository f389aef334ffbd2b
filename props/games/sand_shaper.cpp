#include "engine/classes.h"
#include "engine/draw.h"
#include "props/games/sand_castle.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// A mould: takes a heap of sand that is put into it or that it's pressed onto, and a tap turns it out as a flower, a
// turtle ...
class FblSandShaper : public FblComponentActive,
					  public IMoveColliderTrigger,
					  public IPlaceColliderTrigger,
					  public IObjStickIntoPlaceColChecker,
					  public IUserInputTap {
	Ref<SpriteRenderer> m_sandSprite;
	Ref<SceneObject> m_shapeSand; // a template
	bool m_hasMaterial = false;

public:
	void Authored(Fields& f) override { f("m_sandSprite", m_sandSprite), f("m_shapeSand", m_shapeSand); }
	void Saved(Fields& f) override { f.Flag("m_hasMaterial", m_hasMaterial); }

	void InitComponent() override { Fill(m_hasMaterial); }
	void OnLoaded() override { Fill(m_hasMaterial); }
	// Sand that was on its way is in it by now.
	void OnStartGame() override {
		for (FblObject* sand : Owner()->Parenting().Childs()) Swallow(sand);
	}

	void OnDragged(const ColliderTriggerData& contact) override {
		if (m_hasMaterial || !TakeSand(contact)) return;
		Fill(true);
		PuffAt(*Owner());
	}

	bool IsValidStickingObj(FblObject&) override { return !m_hasMaterial; }
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* mouth = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!mouth) return;
		GameController()->GetDestructionController().StickAndSwallow(
			*data.collidedPart1, *mouth,
			[mould = Ref(this), sand = Ref(&data.mover)] {
				if (mould) mould->Swallow(sand);
			},
			"sandenter");
	}

	void OnTap(Collider2D&) override {
		if (!m_hasMaterial || !m_shapeSand) return;
		Fill(false);
		Vector2 beside = Owner()->RootTransform().LocalPos() + Vector2{Owner()->Parts().Size().x, 0};
		FblUnmoveColliderPart* at = Owner()->Parenting().GetUnmoveColliderPart();
		auto* ground = dynamic_cast<FblSurfacePart*>(at);
		FblObject* shape =
			GameController()->m_runtimeObjectCreator->CloneFblObject(m_shapeSand, at, beside, "", true, !ground);
		if (shape && ground) LetFall(*shape, ground);
	}

private:
	void Swallow(FblObject* sand) {
		if (sand) GameController()->GetDestructionController().ToTrash(*sand);
		Fill(true);
	}
	void Fill(bool isFull) {
		m_hasMaterial = isFull;
		if (m_sandSprite) m_sandSprite->color.a = isFull ? 1 : 0;
	}
};

COMPONENT(FblSandShaper)

} // namespace Kestrane::Fablion
