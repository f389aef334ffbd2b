#include "engine/classes.h"
#include "engine/draw.h"
#include "roleplay/characters/character.h"
#include "roleplay/interaction/collision_controller.h"
#include "roleplay/interaction/destruction.h"
#include "roleplay/interaction/drag_listeners.h"
#include "roleplay/interaction/gravity_controller.h"
#include "roleplay/interaction/gravityable.h"
#include "roleplay/interaction/user_input.h"
#include "roleplay/scene/constants.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

// A tap blows out the candles, each further one cuts off a piece. Brought to a mouth, it is bitten into. It looks as
// large as what is left of it.
class FblCake : public FblComponentActive,
				public IUserInputTap,
				public IStartDragListener,
				public IMoveColliderTrigger {
	Ref<SceneObject> m_pieces; // inactive: they wait below it
	Ref<SpriteRenderer> m_picture, m_flames;
	std::vector<SpritePtr> m_sprites; // with no piece left, with one, two ...
	bool m_isLit = true;
	bool m_isBitten = false; // since it was picked up: one bite at a time

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_pieces", m_pieces), f("m_picture", m_picture), f("m_flames", m_flames), f("m_sprites", m_sprites);
	}
	void Saved(Fields& f) override { f.Flag("m_isLit", m_isLit); }
	void OnStartGame() override { Show(); }

	void OnTap(Collider2D&) override {
		if (IsWhole() && std::exchange(m_isLit, false)) {
			PlaySound("puffsmoke");
			Show();
		} else if (FblObject* piece = CutOff()) {
			PutBeside(*piece);
			Show();
		}
	}

	void OnStartDrag() override { m_isBitten = false; }
	void OnDragged(const ColliderTriggerData& data) override {
		auto* eater = data.placeOwner.GetFblComponent<FblCharacter>();
		auto* mouth = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!eater || !mouth || data.place != Constants::ColliderPlaceMouthEatName) return;
		FblObject* piece = std::exchange(m_isBitten, true) ? nullptr : CutOff();
		auto* mover = piece ? piece->GetFblComponent<FblMoveCollider>() : nullptr;
		if (!mover) return;
		GameController()->GetDestructionController().StickAndDestroy(
			*mover->m_moveCollideableData.m_moveColliderPart, *mouth, [view = Ref(eater->View())] {
				if (view) view->Eating();
			});
		Show();
	}

private:
	std::vector<FblObject*> Pieces() const {
		return m_pieces ? m_pieces->GetAllBelow<FblObject>() : std::vector<FblObject*>();
	}
	bool IsWhole() const { return Pieces().size() + 1 >= m_sprites.size(); }

	FblObject* CutOff() {
		auto pieces = Pieces();
		if (pieces.empty()) return nullptr;
		if (pieces.size() == 1) m_isLit = true; // the next cake has burning candles again
		PlaySound("pop");
		return pieces.back();
	}

	// By itself it would miss a low table: the floor reaches up behind that.
	void PutBeside(FblObject& piece) {
		FblSurfacePart* table = GameController()->GetGravityController().GetSurfacePart(*Owner());
		if (table) LetFall(piece, table);
		else LetGo(piece);
	}

	void Show() {
		if (m_sprites.empty() || !m_picture) return;
		m_picture->sprite = m_sprites[std::min(Pieces().size(), m_sprites.size() - 1)];
		if (m_flames) m_flames->color.a = m_isLit && IsWhole() ? 1 : 0;
	}
};

COMPONENT(FblCake)

} // namespace Kestrane::Fablion
