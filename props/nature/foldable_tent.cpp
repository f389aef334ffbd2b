#include "engine/classes.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// A tap pitches it, the next one folds it up, as long as nobody and nothing is in there. Folded, it can be carried;
// pitched, it has room.
class FblFoldableTent : public FblUserInputTapWithDisabler, public IUnmoveColliderDisabler {
	bool m_isOpen = false;
	Ref<SpriteRenderer> m_mainRenderer, m_backSprite; // who is inside comes between them
	SpritePtr m_openSpriteMain, m_openSpriteBack, m_closeSpriteMain;
	Ref<FblTapArea> m_tapArea;
	Vector2 m_openTapAreaSize, m_closeTapAreaSize;
	Ref<BoxCollider2D> m_openBottomData; // what the pitched one stands on
	std::string m_openSfx = "tent", m_closeSfx = "tent";
	static constexpr const char *m_tweenOpen = "tw_pitch", *m_tweenClose = "tw_fold"; // what else changes

public:
	void Authored(Fields& f) override {
		f("m_isOpen", m_isOpen), f("m_mainRenderer", m_mainRenderer), f("m_backSprite", m_backSprite);
		f("m_openSpriteMain", m_openSpriteMain), f("m_openSpriteBack", m_openSpriteBack);
		f("m_closeSpriteMain", m_closeSpriteMain), f("m_tapArea", m_tapArea);
		f("m_openTapAreaSize", m_openTapAreaSize), f("m_closeTapAreaSize", m_closeTapAreaSize);
		f("m_openBottomData", m_openBottomData), f("m_openSfx", m_openSfx), f("m_closeSfx", m_closeSfx);
	}
	void Saved(Fields& f) override { f.Flag("m_isOpen", m_isOpen); }
	void OnStartGame() override {
		SetOpen(m_isOpen);
		Owner()->Tweener().ShowEnd(m_isOpen ? m_tweenOpen : m_tweenClose);
	}

	void OnTap(Collider2D& pressed) override {
		if (!IsAccessible() || !IsOf(pressed, m_tapArea) || !CheckIfTentIsEmpty() || IsGravityMoving() ||
			Owner()->IsInCharPanel)
			return;
		Vector2 foot = Owner()->WorldBottomPos();
		SetOpen(!m_isOpen);
		Owner()->RootTransform().SetPos(Owner()->RootTransform().Pos() + foot - Owner()->WorldBottomPos());
		Owner()->Tweener().PlayTween(m_isOpen ? m_tweenOpen : m_tweenClose);
		PlaySound(m_isOpen ? m_openSfx : m_closeSfx);
		PuffAt(*Owner());
		LetFall(*Owner()); // finds its place anew in its new shape
	}

private:
	// What falls towards it counts, too.
	bool CheckIfTentIsEmpty() const { return Owner()->Parenting().Childs().empty(); }
	bool IsGravityMoving() const {
		auto* gravityable = Owner()->GetFblComponent<FblGravityable>();
		return gravityable && (gravityable->IsMoving() || gravityable->IsJumpReleasing);
	}

	void SetOpen(bool isOpen) {
		m_isOpen = isOpen;
		if (m_mainRenderer) m_mainRenderer->sprite = isOpen ? m_openSpriteMain : m_closeSpriteMain;
		if (m_backSprite) m_backSprite->sprite = isOpen ? m_openSpriteBack : nullptr;
		if (auto* area = dynamic_cast<BoxCollider2D*>(Owner()->Parts().TapArea()))
			area->size = isOpen ? m_openTapAreaSize : m_closeTapAreaSize;
		SetColliderActive(isOpen);
		if (auto* draggable = Owner()->GetFblComponent<FblDraggable>()) draggable->SetIsActive(!isOpen);
		if (isOpen) Owner()->RootTransform().SetRotation(0);
		AdjustBottomCollider();
	}

	void SetColliderActive(bool isOpen) {
		for (FblUnmoveCollider* collider : Owner()->ComponentSystem().UnmoveCollider()) {
			if (!collider) continue;
			if (isOpen) collider->ClearAllDisabler();
			else collider->AddDisabler(*this, false);
		}
	}

	void AdjustBottomCollider() {
		Owner()->Parts().ReInit();
		BoxCollider2D* bottom = Owner()->Bottom() ? Owner()->Bottom()->Box2D() : nullptr;
		PartData* seen = Owner()->Parts().Data();
		if (!bottom || !seen) return;
		bottom->offset = {};
		if (m_isOpen && m_openBottomData) {
			bottom->Object().SetLocalPosition(m_openBottomData->Object().LocalPosition());
			bottom->size = m_openBottomData->size;
		} else {
			float height = Constants::BottomGHeight;
			bottom->Object().SetLocalPosition(Vector2{0, height / 2 - seen->m_halfSize.y} - seen->m_partMidToObjectGap);
			bottom->size = {seen->m_size.x, height};
		}
		Owner()->Bottom()->ReInit();
	}
};

COMPONENT(FblFoldableTent)

} // namespace Kestrane::Fablion
