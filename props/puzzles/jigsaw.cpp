#include "engine/classes.h"
#include "props/home/door.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderPuzzlePlaceJigsaw = "PuzzlePlaceJigsaw";

class FblJigsawPiece : public FblComponentActive, public IUserInputTap {
public:
	void Authored(Fields& f) override { f("m_jigsawID", m_jigsawID); }
	void InitComponent() override { FitInto(*Owner(), ColliderPuzzlePlaceJigsaw, "ev_jigsaw", "ev_jigsaw_sticked"); }
	void OnTap(Collider2D&) override; // the whole picture opens its door
	int m_jigsawID = 0;
};

// On a place of the board.
class FblJigsawPlace : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_correctID", m_correctID); }
	void OnStartGame() override { m_attachedPiece = Object().GetBelow<FblJigsawPiece>(); }
	bool CheckTrue() const { return m_attachedPiece && m_attachedPiece->m_jigsawID == m_correctID; }
	void SetPiece(FblJigsawPiece* piece) { m_attachedPiece = piece; }

private:
	int m_correctID = 0;
	Ref<FblJigsawPiece> m_attachedPiece;
};

// The door behind the board. Until the picture is whole, a cover takes its taps.
class FblJigsawDoor : public FblComponentActive {
	Ref<FblTapArea> m_tapOpenDoor, m_tapBlocker;
	float m_delay = 0;

public:
	void Authored(Fields& f) override {
		f("m_door", m_door), f("m_tapOpenDoor", m_tapOpenDoor), f("m_tapBlocker", m_tapBlocker);
		f("m_delay", m_delay);
	}
	void OnPuzzleSolved(std::function<void()> onOpen) { Start(DelayOpen(std::move(onOpen))); }
	void OnPieceMoved() { StopRoutines(); } // who takes a piece out again keeps the door shut
	void UnlockTapOpen(bool isUnlocked) {
		if (m_tapOpenDoor) m_tapOpenDoor->Object().SetActive(isUnlocked);
		if (m_tapBlocker) m_tapBlocker->Object().SetActive(!isUnlocked);
	}
	void ToggleOpen(bool isOpen) {
		if (m_door && isOpen) m_door->OpenDoor(0);
		else if (m_door) m_door->CloseDoor(0);
	}
	bool IsOpen() const { return m_door && !m_door->m_doorDatas.empty() && m_door->m_doorDatas.front().m_isOpen; }

private:
	Routine DelayOpen(std::function<void()> onOpen) {
		if (m_delay > 0) co_await Seconds(m_delay);
		ToggleOpen(true);
		UnlockTapOpen(true);
		onOpen();
	}
	Ref<FblDoor> m_door;
};

// The jigsaw on a door: when each piece is where it belongs, the door opens and the board goes.
class FblJigsawCombination : public FblComponentActive, public IPlaceColliderTrigger, public IUserInputTap {
	Ref<FblJigsawDoor> m_jigsawDoor;
	std::vector<Ref<FblJigsawPlace>> m_jigsawPlaces;
	Ref<FblTapArea> m_onCloseDoor, m_onOpenDoor;
	bool m_isCorrect = false;

public:
	void Authored(Fields& f) override {
		f("m_jigsawDoor", m_jigsawDoor), f("m_jigsawPlaces", m_jigsawPlaces), f("m_onCloseDoor", m_onCloseDoor);
		f("m_onOpenDoor", m_onOpenDoor);
	}
	void Saved(Fields& f) override { f.Flag("m_isCorrect", m_isCorrect); }
	void OnStartGame() override {
		if (!m_jigsawDoor) return;
		m_jigsawDoor->UnlockTapOpen(m_isCorrect);
		ShowBoard(!m_jigsawDoor->IsOpen());
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		SetPiece(data, data.mover.GetFblComponent<FblJigsawPiece>());
	}
	void OnRemoveItem(const ColliderTriggerData& data) override { SetPiece(data, nullptr); }
	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_onOpenDoor)) ToggleOpen(true);
		if (IsOf(pressed, m_onCloseDoor)) ToggleOpen(false);
	}
	void ToggleOpen(bool isOpen) {
		if (!m_isCorrect || !m_jigsawDoor) return;
		ShowBoard(!isOpen);
		m_jigsawDoor->ToggleOpen(isOpen);
	}

private:
	void SetPiece(const ColliderTriggerData& data, FblJigsawPiece* piece) {
		auto* place = data.collidedPart2 ? data.collidedPart2->Object().Get<FblJigsawPlace>() : nullptr;
		if (!place || !data.place.starts_with(ColliderPuzzlePlaceJigsaw)) return;
		place->SetPiece(piece);
		m_isCorrect =
			std::ranges::all_of(m_jigsawPlaces, [](FblJigsawPlace* listed) { return listed && listed->CheckTrue(); });
		if (!m_jigsawDoor) return;
		m_jigsawDoor->OnPieceMoved();
		if (m_isCorrect) m_jigsawDoor->OnPuzzleSolved([this] { ShowBoard(false); });
	}
	void ShowBoard(bool isShown) { Object().SetActive(isShown); }
};

void FblJigsawPiece::OnTap(Collider2D&) {
	if (auto* board = Object().GetAbove<FblJigsawCombination>()) board->ToggleOpen(true);
}

COMPONENT(FblJigsawPiece)
COMPONENT(FblJigsawPlace)
COMPONENT(FblJigsawDoor)
COMPONENT(FblJigsawCombination)

} // namespace Kestrane::Fablion
