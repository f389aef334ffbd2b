#include "engine/classes.h"
#include "engine/draw.h"
#include "props/behaviours/spawner_pool.h"
#include "props/constants.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/model/own_tree.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

static constexpr const char* AirportTicketPlace = "AirportTicketMachinePlace";

// Where boarding tickets are checked, one at a time. The ticket moves by itself; the masks hide what is inside.
class FblAirportTicketMachine : public FblComponentActive, public IObjStickIntoPlaceColChecker {
	Ref<SpriteRenderer> m_text;       // the sign
	Ref<SpriteMask> m_mask1, m_mask2; // of the way in, and out
	SpritePtr m_checking, m_ok;
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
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
class FblAirportTicket : public FblComponentActive, public IStickedDoneListener, public IMoveColliderChecker {
	static constexpr Vector2 m_inSlot{0, -0.13f}, m_outside{0, -0.55f}; // seen from the reader's place
	Ref<SpriteRenderer> m_sprite;
	SpritePtr m_checkedSprite;
	Ref<SceneObject> m_halfTicket; // a template
	bool m_checked = false, m_isAnimating = false;

public:
	void Authored(Fields& f) override {
		f("m_sprite", m_sprite), f("m_checkedSprite", m_checkedSprite), f("m_halfTicket", m_halfTicket);
		f("m_checked", m_checked);
	}

	bool IsValidToCollide(FblPlaceColliderPart& place) override { return m_checked || !IsCutter(place); }
	void OnSticked(FblPlaceColliderPart& place) override {
		FblObject* machine = place.OwnerObject();
		if (!machine) return;
		auto* reader = machine->GetFblComponent<FblAirportTicketMachine>();
		auto* cutter = machine->GetFblComponent<FblAirportTicketCutterMachine>();
		if (place.Object().name.starts_with(AirportTicketPlace) && reader) {
			if (!reader->IsValidStickingObj(*Owner())) return LetFall(*Owner()); // another was quicker
			MakeRoomFor(*Owner(), place);                                        // nobody has taken the last one yet
			Start(BeChecked(reader));
		}
		if (IsCutter(place) && cutter) Start(BeCut(cutter));
	}

	void Saved(Fields& f) override { f.Flag("m_checked", m_checked); }
	void OnLoaded() override { ShowStamp(); }    // perhaps in the hand of somebody who comes later
	void OnStartGame() override { ShowStamp(); } // the location may begin with a stamped one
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

	void SetInMachine(bool isInside) {
		Owner()->IsInAction = isInside; // nobody pulls it out again
		FblUtils::SetMasked(*Owner(), isInside);
	}

	Routine BeChecked(Ref<FblAirportTicketMachine> reader) {
		m_isAnimating = m_checked = true; // whoever leaves now finds it stamped and outside
		SetInMachine(true);
		reader->OnTicketStartEnter();
		co_await Move(Above(4), 1.5f);

		Owner()->Parts().Trans()->SetAngle(0); // out comes its other end
		Owner()->RootTransform().SetLocalPos(m_inSlot);
		if (reader) reader->OnTicketEnterDone(), reader->OnStartOut();
		ShowStamp();
		co_await Move(m_outside, 0.6f);

		m_isAnimating = false;
		SetInMachine(false);
		if (reader) reader->OnTicketOutDone();
	}

	Routine BeCut(Ref<FblAirportTicketCutterMachine> cutter) {
		SetInMachine(true);
		GameController()->GetDestructionController().AddTrashProgressing(*Owner());
		cutter->OnTicketStartEnter();
		co_await Move(Above(1), 1);
		SetInMachine(false);
		GameController()->GetDestructionController().RemoveTrashProgressing(*Owner());
		if (cutter) cutter->OnTicketEnterDone(*Owner(), m_halfTicket);
	}

	Vector2 Above(float further) const {
		return Owner()->RootTransform().LocalPos() + Vector2{0, Owner()->Parts().Size().x + further};
	}
	Wait Move(Vector2 to, float seconds) {
		FblObjectTransform& root = Owner()->RootTransform();
		return Glide(root.LocalPos(), to, seconds, [&root](Vector2 at) { root.SetLocalPos(at); });
	}
};

COMPONENT(FblAirportTicketMachine)
COMPONENT(FblAirportTicketCutterMachine)
COMPONENT(FblAirportTicket)

} // namespace Kestrane::Fablion
