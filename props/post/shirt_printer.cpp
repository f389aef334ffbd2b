#include "engine/classes.h"
#include "props/post/printed_paper.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/model/needs.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/places/stickable.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderPrinterShirtPlace = "PrinterMachineShirtPlace";

struct StickerImage {
	Ref<SpriteRenderer> m_stickerImg;
	std::string m_imagePath; // below "Sprites/"; the number of the design follows
	void List(Fields& f) { f("m_stickerImg", m_stickerImg), f("m_imagePath", m_imagePath); }
};

// A shirt that can have a picture. In the press it lies flat.
class FblPrintableShirt : public FblComponentActive,
						  public IHasNeeds,
						  public IStickedDoneListener,
						  public IStartDragListener {
	Ref<SceneObject> m_standImage, m_flatImage;
	std::vector<StickerImage> m_stickerImages;

public:
	int m_designNum = 0;

	void Authored(Fields& f) override {
		f("m_designNum", m_designNum), f("m_stickerImages", m_stickerImages);
		f("m_standImage", m_standImage), f("m_flatImage", m_flatImage);
	}
	bool HasAllItNeeds() const override {
		bool hasImages = std::ranges::all_of(m_stickerImages, [](auto& image) { return image.m_stickerImg; });
		return m_standImage && m_flatImage && hasImages && Owner()->GetFblComponent<FblDraggable>();
	}
	void InitComponent() override { LoadImage(), CheckAngle(Object().Parent()); }
	void Saved(Fields& f) override { f("m_designNum", m_designNum); }
	void OnLoaded() override { LoadImage(), CheckAngle(Object().Parent()); }
	void OnSticked(FblPlaceColliderPart& place) override { CheckAngle(&place.Object()); }
	void OnStartDrag() override { ShowStand(); }

	void EnableDrag(bool isOn) { Owner()->GetFblComponent<FblDraggable>()->SetIsActive(isOn); }
	void Print() {
		LoadImage();
		PuffAt(*Owner());
	}
	void ShowStand() { m_standImage->SetActive(true), m_flatImage->SetActive(false); }
	void ShowFlat() { m_standImage->SetActive(false), m_flatImage->SetActive(true); }

private:
	void CheckAngle(const SceneObject* place) {
		if (place && place->name == ColliderPrinterShirtPlace) ShowFlat();
		else ShowStand();
	}
	void LoadImage() {
		for (auto& image : m_stickerImages) image.m_stickerImg->sprite = LoadDesign(image.m_imagePath, m_designNum);
	}
};

// Irons the picture of a printed sheet onto a shirt. It works while there is a battery in each slot.
class FblPrinterShirt : public FblComponentActive, public IUserInputTap, public IPlaceColliderTrigger {
	std::vector<Ref<FblUnmoveColliderPart>> m_batterySlot;
	Ref<FblTapArea> m_pressPrint, m_lamp; // its green lamp looks like a button, and is one
	SfxData m_presserSound;
	bool m_isBusy = false, m_isOn = false;
	Ref<FblPrintedPaper> m_stickerPaper;
	Ref<FblPrintableShirt> m_printableShirt;

public:
	void Authored(Fields& f) override {
		f("m_batterySlot", m_batterySlot), f("m_pressPrint", m_pressPrint), f("m_lamp", m_lamp);
		f("m_presserSound", m_presserSound);
	}
	void OnStartGame() override {
		CheckPower(false);
		m_stickerPaper = Object().GetBelow<FblPrintedPaper>();
		m_printableShirt = Object().GetBelow<FblPrintableShirt>();
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (auto* paper = data.mover.GetFblComponent<FblPrintedPaper>()) m_stickerPaper = paper;
		if (auto* shirt = data.mover.GetFblComponent<FblPrintableShirt>()) m_printableShirt = shirt;
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (m_stickerPaper && m_stickerPaper->Owner() == &data.mover) m_stickerPaper = nullptr;
		if (auto* shirt = data.mover.GetFblComponent<FblPrintableShirt>()) shirt->ShowStand();
		if (m_printableShirt && m_printableShirt->Owner() == &data.mover) m_printableShirt = nullptr;
		CheckPower(true);
	}

	void CheckPower(bool playSfx) {
		bool wasOn = m_isOn;
		m_isOn = std::ranges::all_of(m_batterySlot, [](auto& slot) { return slot && slot->FblObjectCount() > 0; });
		if (m_isOn && !wasOn && playSfx) PlaySound("machine_on");
		Owner()->Tweener().StopTween(m_isOn ? "tw_off" : "tw_on");
		Owner()->Tweener().PlayTween(m_isOn ? "tw_on" : "tw_off");
	}

	void OnTap(Collider2D& pressed) override {
		if (!IsOf(pressed, m_pressPrint) && !IsOf(pressed, m_lamp)) return;
		if (!m_isBusy && m_isOn && m_stickerPaper && m_printableShirt) Start(StartPrint());
	}

private:
	Routine StartPrint() {
		m_isBusy = true;
		PlaySounds({m_presserSound});
		m_printableShirt->EnableDrag(false), m_stickerPaper->EnableDrag(false);
		auto& destruction = GameController()->GetDestructionController();
		// Also if the child leaves now, the shirt has the picture tomorrow, and the sheet is used up.
		m_printableShirt->m_designNum = m_stickerPaper->DesignNum();
		destruction.AddTrashProgressing(*m_stickerPaper->Owner());
		co_await Owner()->Tweener().Played("tw_press");
		if (m_printableShirt) m_printableShirt->Print();
		if (m_stickerPaper) {
			destruction.RemoveTrashProgressing(*m_stickerPaper->Owner());
			destruction.ToTrash(*m_stickerPaper->Owner());
		}
		m_stickerPaper = nullptr;
		co_await Owner()->Tweener().Played("tw_unpress");
		if (m_printableShirt) m_printableShirt->EnableDrag(true);
		m_isBusy = false;
	}
};

class FblBattery : public FblComponentActive, public IStickedDoneListener {
public:
	void OnSticked(FblPlaceColliderPart& place) override {
		if (auto* press = place.OwnerObject()->GetFblComponent<FblPrinterShirt>()) press->CheckPower(true);
	}
};

COMPONENT(FblPrintableShirt)
COMPONENT(FblPrinterShirt)
COMPONENT(FblBattery)

} // namespace Kestrane::Fablion
