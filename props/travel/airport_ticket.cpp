#include "engine/classes.h"
#include "engine/draw.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/interaction/destruction.h"
#include "roleplay/interaction/gravityable.h"
#include "roleplay/model/utils.h"
#include "roleplay/scene/constants.h"
#include "roleplay/scene/game_controller.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "tween/interpolation.h"

namespace Kestrane::Fablion {

// Where boarding tickets are checked, one at a time. The ticket moves by itself; the masks hide what is inside.
class FblAirportTicketMachine : public FblComponentActive, public IObjStickIntoPlaceColChecker {
	Ref<SpriteRenderer> m_text;       // the sign
	Ref<SpriteMask> m_mask1, m_mask2; // of the way in, and out
	SpritePtr m_checking, m_ok;
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_text", m_text), f("m_mask1", m_mask1), f("m_mask2", m_mask2), f("m_checking", m_checking), f("m_ok", m_ok);
	}
	void InitComponent() override { SetMasks(false, false); }
	bool IsValidStickingObj(FblObject&) override { return !m_isBusy; }

	void OnTicketStartEnter() {
		m_isBusy = true;
		PlaySound("machine_ticket_in", true);
		SetMasks(true, false);
		ShowSign(m_checking);
	}
	void OnTicketEnterDone() {
		PlaySound("cling", true);
		SetMasks(false, true);
	}
	void OnStartOut() { ShowSign(m_ok); }
	void OnTicketOutDone() {
		m_isBusy = false;
		SetMasks(false, false);
		ShowSign(nullptr);
	}

private:
	void SetMasks(bool in, bool out) {
		if (m_mask1) m_mask1->SetEnabled(in);
		if (m_mask2) m_mask2->SetEnabled(out);
	}
	void ShowSign(const SpritePtr& sign) {
		if (m_text) m_text->sprite = sign;
	}
};

// The mouth at the gate: swallows checked tickets, and drops what is left of them.
class FblAirportTicketCutterMachine : public FblComponentActive {
	Ref<SpriteMask> m_mask1;
	Ref<SceneObject> m_halfTicket; // a template
	Ref<FblPlaceColliderPart> m_placeColiderPart;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_mask1", m_mask1), f("m_halfTicket", m_halfTicket), f("m_placeColiderPart", m_placeColiderPart);
	}
	void InitComponent() override { SetMask(false); }

	void OnTicketStartEnter() {
		SetMask(true);
		PlaySound("machine_ticket_in", true);
		Owner()->Tweener().PlayTween("tw_bite");
	}
	// stub: of the ticket's own colour; none: the machine's
	void OnTicketEnterDone(FblObject& toTrash, SceneObject* stub) {
		SetMask(false);
		GameController()->GetDestructionController().ToTrash(toTrash);
		GameController()->m_runtimeObjectCreator->CreatePendingFblObject(
			stub ? stub : m_halfTicket.Get(), m_placeColiderPart, {}, "", true, true);
	}

private:
	void SetMask(bool isOn) {
		if (m_mask1) m_mask1->SetEnabled(isOn);
	}
};

// The reader takes it in and gives it back with a stamp; only then does the gate let it through.
class FblAirportTicket : public FblComponentActive,
						 public IUpdateableComponent,
						 public IStickedDoneListener,
						 public IMoveColliderChecker {
	static constexpr Vector2 m_inSlot{0, -0.13f}, m_outside{0, -0.55f}; // seen from the reader's place
	Ref<SpriteRenderer> m_sprite;
	SpritePtr m_checkedSprite;
	Ref<SceneObject> m_halfTicket; // a template
	bool m_checked = false, m_isAnimating = false;
	std::shared_ptr<InterpolationVec2> m_mover;
	Ref<FblAirportTicketMachine> m_airportTicketMachine;
	Ref<FblAirportTicketCutterMachine> m_airportTicketCutterMachine;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_sprite", m_sprite), f("m_checkedSprite", m_checkedSprite), f("m_halfTicket", m_halfTicket);
	}

	bool IsValidToCollide(FblPlaceColliderPart& place) override { return m_checked || !IsCutter(place); }
	void OnSticked(FblPlaceColliderPart& place) override {
		if (place.Object().name.starts_with(Constants::AirportTicketPlace)) EnterReader(place);
		if (IsCutter(place)) EnterCutter(*place.OwnerObject());
	}
	void UpdateComponent(float dt) override {
		if (auto mover = m_mover) mover->Run(dt); // its end may start the next one
	}

	void Saved(Fields& f) override { f.Flag("m_checked", m_checked); }
	void OnLoaded() override { ShowStamp(); }
	void Settle() override {
		if (!m_isAnimating) return;
		Owner()->RootTransform().SetLocalPos(m_outside);
		Owner()->Parts().Trans()->SetLocalAngle(0);
	}

private:
	static bool IsCutter(FblPlaceColliderPart& place) {
		return StringExt::ToLower(place.Object().name)
			.starts_with(StringExt::ToLower(Constants::AirportTicketCutterPlace));
	}
	void ShowStamp() {
		if (m_checked && m_sprite && m_checkedSprite) m_sprite->sprite = m_checkedSprite;
	}

	// ---- The reader

	void EnterReader(FblPlaceColliderPart& place) {
		auto* reader = place.OwnerObject()->GetFblComponent<FblAirportTicketMachine>();
		if (!reader) return;
		if (!reader->IsValidStickingObj(*Owner())) return LetFall(*Owner()); // another was quicker
		m_airportTicketMachine = reader;
		MakeRoomFor(*Owner(), place); // nobody has taken the last one yet
		Owner()->IsInAction = m_isAnimating = true;
		m_checked = true; // whoever leaves now finds it stamped and outside
		m_airportTicketMachine->OnTicketStartEnter();
		FblUtils::SetMasked(*Owner(), true);
		Move(Above(4), 1.5f, [this] { TurnRound(); });
	}
	void TurnRound() {
		Owner()->Parts().Trans()->SetAngle(0);
		Owner()->RootTransform().SetLocalPos(m_inSlot);
		if (m_airportTicketMachine) m_airportTicketMachine->OnTicketEnterDone();
		Out();
	}
	void Out() {
		if (m_airportTicketMachine) m_airportTicketMachine->OnStartOut();
		ShowStamp();
		Move(m_outside, 0.6f, [this] { LeaveReader(); });
	}
	void LeaveReader() {
		FblUtils::SetMasked(*Owner(), false);
		Owner()->IsInAction = m_isAnimating = false;
		if (m_airportTicketMachine) m_airportTicketMachine->OnTicketOutDone();
		m_airportTicketMachine = nullptr;
	}

	// ---- The gate

	void EnterCutter(FblObject& cutter) {
		m_airportTicketCutterMachine = cutter.GetFblComponent<FblAirportTicketCutterMachine>();
		if (!m_airportTicketCutterMachine) return;
		Owner()->IsInAction = true; // nobody pulls it out again
		GameController()->GetDestructionController().AddTrashProgressing(*Owner());
		m_airportTicketCutterMachine->OnTicketStartEnter();
		FblUtils::SetMasked(*Owner(), true);
		Move(Above(1), 1, [this] { EndInCutter(); });
	}
	void EndInCutter() {
		FblUtils::SetMasked(*Owner(), false);
		Owner()->IsInAction = false;
		GameController()->GetDestructionController().RemoveTrashProgressing(*Owner());
		auto cutter = std::exchange(m_airportTicketCutterMachine, nullptr);
		if (cutter) cutter->OnTicketEnterDone(*Owner(), m_halfTicket);
	}

	// ---- How it moves

	Vector2 Above(float further) const {
		return Owner()->RootTransform().LocalPos() + Vector2{0, Owner()->Parts().Size().x + further};
	}
	void Move(Vector2 to, float seconds, std::function<void()> then) {
		m_mover = std::make_shared<InterpolationVec2>(Owner()->RootTransform().LocalPos(), to, seconds);
		m_mover->OnLerp([this, then = std::move(then)](Vector2 at) {
			Owner()->RootTransform().SetLocalPos(at);
			if (m_mover && m_mover->IsRunning()) return;
			m_mover = nullptr;
			then();
		});
	}
};

COMPONENT(FblAirportTicketMachine)
COMPONENT(FblAirportTicketCutterMachine)
COMPONENT(FblAirportTicket)

} // namespace Kestrane::Fablion
