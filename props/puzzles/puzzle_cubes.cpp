#include "engine/classes.h"
#include "props/home/game_navigation.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

class FblPuzzleCubeNavigationUnit : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_value", m_value); }
	void InitComponent() override { FitInto(*Owner(), "CubePlace", "ev_cube", "ev_cube_sticked"); }
	std::string m_value;
};

// When each place holds the cube that belongs there, a way opens to another place.
class FblPuzzleCubeNavigation : public FblComponentActive, public IPlaceColliderTrigger {
	struct PuzzleCubePlaceData {
		Ref<FblUnmoveColliderPart> m_place;
		std::string m_correctAnswer;
		Ref<FblPuzzleCubeNavigationUnit> m_attachedUnit;
		void List(Fields& f) { f("m_place", m_place), f("m_correctAnswer", m_correctAnswer); }
	};
	std::vector<PuzzleCubePlaceData> m_puzzleSequence;
	std::string m_onPuzzleSolved = "tw_solve", m_onPuzzleUnsolved = "tw_unsolve", m_onPuzzleDone = "tw_done";
	SfxData m_onPuzzleSolvedSfx, m_onPuzzleUnsolvedSfx;
	Ref<FblGameNavigation> m_navigation;

public:
	void Authored(Fields& f) override {
		f("m_puzzleSequence", m_puzzleSequence), f("m_onPuzzleSolved", m_onPuzzleSolved);
		f("m_onPuzzleUnsolved", m_onPuzzleUnsolved), f("m_onPuzzleDone", m_onPuzzleDone);
		f("m_onPuzzleSolvedSfx", m_onPuzzleSolvedSfx), f("m_onPuzzleUnsolvedSfx", m_onPuzzleUnsolvedSfx);
		f("m_navigation", m_navigation);
	}
	void OnStartGame() override {
		for (auto& place : m_puzzleSequence)
			if (place.m_place) place.m_attachedUnit = place.m_place->Object().GetBelow<FblPuzzleCubeNavigationUnit>();
		if (m_navigation) m_navigation->SetActive(CheckPuzzle());
		if (CheckPuzzle()) Owner()->Tweener().PlayTween(m_onPuzzleDone);
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (Attach(data, true) && CheckPuzzle()) Answer(true);
	}
	void OnItemDragged(const ColliderTriggerData& data) override {
		if (Attach(data, false)) Answer(false);
	}
	void OnRemoveItem(const ColliderTriggerData& data) override { // flicked away, it's never dragged over its place
		if (CheckPuzzle() && Attach(data, false)) Answer(false);
	}

private:
	bool Attach(const ColliderTriggerData& data, bool isAttached) {
		auto* cube = data.mover.GetFblComponent<FblPuzzleCubeNavigationUnit>();
		for (auto& place : m_puzzleSequence) {
			if (!cube || !place.m_place || place.m_place != data.collidedPart2) continue;
			place.m_attachedUnit = isAttached ? cube : nullptr;
			return true;
		}
		return false;
	}
	bool CheckPuzzle() const {
		return std::ranges::all_of(m_puzzleSequence,
			[](auto& place) { return place.m_attachedUnit && place.m_attachedUnit->m_value == place.m_correctAnswer; });
	}
	void Answer(bool isSolved) {
		PlaySounds({isSolved ? m_onPuzzleSolvedSfx : m_onPuzzleUnsolvedSfx});
		Owner()->Tweener().PlayTween(isSolved ? m_onPuzzleSolved : m_onPuzzleUnsolved);
		if (m_navigation) m_navigation->SetActive(isSolved);
	}
};

COMPONENT(FblPuzzleCubeNavigationUnit)
COMPONENT(FblPuzzleCubeNavigation)

} // namespace Kestrane::Fablion
