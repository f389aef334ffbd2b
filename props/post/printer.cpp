#include "engine/classes.h"
#include "props/behaviours/display.h"
#include "props/post/printed_paper.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/model/needs.h"
#include "roleplay/places/destruction.h"
#include "roleplay/places/stickable.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderPrinterPaper = "PrinterPaperPlace";

// A blank sheet. In the printer's tray it stands, anywhere else it lies.
class FblPrintablePaper : public FblComponentActive,
						  public IHasNeeds,
						  public IStickedDoneListener,
						  public IStartDragListener {
	Ref<SpriteRenderer> m_flatSprite, m_standSprite;
	bool m_isPrinting = false;

public:
	void Authored(Fields& f) override { f("m_flatSprite", m_flatSprite), f("m_standSprite", m_standSprite); }
	bool HasAllItNeeds() const override {
		return m_flatSprite && m_standSprite && Owner()->GetFblComponent<FblDraggable>();
	}
	void InitComponent() override { CheckAngle(Object().Parent()); }
	void Saved(Fields& f) override { f.Flag("m_isPrinting", m_isPrinting); }
	void OnStartGame() override {
		if (m_isPrinting) GameController()->GetDestructionController().ToTrash(*Owner()); // what it became is here
	}
	void OnSticked(FblPlaceColliderPart& place) override { CheckAngle(&place.Object()); }
	void OnStartDrag() override { ShowFlat(); }

	void Print() {
		m_isPrinting = true;
		Owner()->GetFblComponent<FblDraggable>()->SetIsActive(false);
		Owner()->Tweener().PlayOnly({CTweenMove("tw_print", Object(), {0, -1}, 2)},
			[this] { GameController()->GetDestructionController().ToTrash(*Owner()); });
	}

private:
	void CheckAngle(const SceneObject* place) {
		if (!place || place->name != ColliderPrinterPaper) return ShowFlat();
		ShowStand();
		Owner()->RootTransform().SetAsLastSibling();
	}
	void ShowFlat() { m_flatSprite->Object().SetActive(true), m_standSprite->Object().SetActive(false); }
	void ShowStand() { m_flatSprite->Object().SetActive(false), m_standSprite->Object().SetActive(true); }
};

// Prints what its computer shows, on the last sheet in its tray.
class FblPrinter : public FblComponentActive, public IUserInputTap, public IObjStickIntoPlaceColChecker {
	Ref<FblDisplay> m_computerDisplay;
	Ref<FblTapArea> m_tapButton;
	Ref<FblUnmoveColliderPart> m_printPlace; // where the sheet comes out
	std::string m_printedPaperPrefabPath;    // below "Prefabs/Objects/"
	SfxData m_buttonSound{"printer_button", ""}, m_printerSound{"printer", ""};
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_computerDisplay", m_computerDisplay), f("m_tapButton", m_tapButton), f("m_printPlace", m_printPlace);
		f("m_printedPaperPrefabPath", m_printedPaperPrefabPath);
		f("m_buttonSound", m_buttonSound), f("m_printerSound", m_printerSound);
	}
	bool IsValidStickingObj(FblObject& thing) override { return thing.GetFblComponent<FblPrintablePaper>(); }

	void OnTap(Collider2D& pressed) override {
		if (m_isBusy || !IsOf(pressed, m_tapButton)) return;
		if (auto* blank = LastSheet()) StartPrint(*blank);
	}

private:
	FblPrintablePaper* LastSheet() const {
		FblPrintablePaper* last = nullptr;
		Owner()->Parenting().TraverseChilds([&](FblObject& held) {
			if (auto* sheet = held.GetFblComponent<FblPrintablePaper>()) last = sheet;
		});
		return last;
	}

	void StartPrint(FblPrintablePaper& blank) {
		PlaySounds({m_buttonSound});
		Owner()->Tweener().PlayTween("tw_tap");
		FblObject* made = GameController()->m_runtimeObjectCreator->CloneFblObject(
			m_printedPaperPrefabPath, m_printPlace, {0, 1}, false, false);
		auto* printed = made ? made->GetFblComponent<FblPrintedPaper>() : nullptr;
		if (!printed) return;
		m_isBusy = true;
		blank.Owner()->PuffInto.push_back(made->ObjectId());
		PlaySounds({m_printerSound});
		blank.Print();
		printed->Print(m_computerDisplay ? m_computerDisplay->m_imageNum : -1, [this, made] {
			m_isBusy = false;
			if (m_printPlace) MakeRoomFor(*made, *m_printPlace); // nobody has taken the last one yet
		});
	}
};

COMPONENT(FblPrintablePaper)
COMPONENT(FblPrinter)

} // namespace Kestrane::Fablion
