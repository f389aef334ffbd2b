#include "engine/classes.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "props/home/safe_box.h"
#include "roleplay/authoring/pictures.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/surface.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/needs.h"
#include "tween/tween_components.h"

namespace Kestrane::Fablion {

// Any tap on the case is meant for its lid.
class FblLuggage : public FblSafeBox, public IHasNeeds, public ILandedListener {
public:
	bool HasAllItNeeds() const override { return m_tapOpen && m_tapClose; }
	void OnTap(Collider2D& pressed) override {
		FblObject* holder = Owner()->Parenting().Parent();
		auto* bag = holder ? holder->GetFblComponent<FblLuggage>() : nullptr;
		if (bag && !m_isOpen) return bag->OnTap(pressed); // a book would stick out of it on both sides
		FblSafeBox::OnTap(*(m_isOpen ? m_tapClose : m_tapOpen)->GetCollider2D());
		auto* board = dynamic_cast<FblSurfacePart*>(Owner()->Parenting().GetUnmoveColliderPart());
		if (board) OnLanded(*board);
	}
	// Two pages are wider than one: on a shelf, neighbours stay in front of them. In water it keeps its wave.
	void OnLanded(FblSurfacePart& board) override {
		bool isWater = board.GetUnmoveCollideableData()->m_isWaterSurface;
		if (!m_isOpen || m_coverArea || isWater || board.IsFloor()) return;
		GameController()->GetLayerController().SetFirstSibling(*Owner());
	}
};

// A case to carry about. A tap opens it, another one shuts it over all that lies on its "Surfaces" or in its "Places".
// A picture with "-front" after the open one's name covers the lower half of what is in there.
//
//	"Movable": { "picture": "Sprites/Airport/hat-box", "type": ["Holdable"] },
//	"Luggage": { "open": "Sprites/Airport/hat-box-open" }
class Luggage : public Builder {
	std::string m_open;
	bool m_isOpen = false; // at first

protected:
	std::string m_openSound = "sleepingbag_open", m_closeSound = "sleepingbag_close";
	bool m_isEmpty = false; // and stays so

public:
	void Authored(Fields& f) override {
		f("open", m_open), f("openSound", m_openSound), f("closeSound", m_closeSound), f("isOpen", m_isOpen);
	}

	void Build(SceneObject& object) override {
		SceneObject *parts = object.FindChild("Parts"), *movable = object.FindChild("ColPart");
		if (!movable) return ReportProblem("\"Luggage\" wants a \"Movable\" before it", &object);
		SpritePtr open = PictureRecord{m_open, {}, {}}.LoadFor(object);
		if (!open) return;
		SceneObject &picture = *parts->FindChild("Picture"), &shut = *parts->FindChild(Constants::UserTapAreaName);
		Vector2 shutSize = picture.Get<SpriteRenderer>()->sprite->size;
		float foot = picture.LocalPosition().y - shutSize.y / 2;
		picture.SetParent(&shut); // what the finger can't find isn't seen either
		if (m_isEmpty) HoldFartherOut(*parts, (open->size.x - shutSize.x) / 2);

		auto& box = object.Add<FblLuggage>();
		box.m_isOpen = m_isOpen, box.m_hideCoverAreaWhenClose = true;
		box.m_openSfx = m_openSound, box.m_closeSfx = m_closeSound;
		box.m_tapOpen = shut.Get<FblTapArea>();
		box.m_tapClose = &AddOpen(object, open, foot + open->size.y / 2);
		AddBounce(*parts);

		SceneObject& lid = AddChild(*parts, "TapAreaLid", {0, foot + open->size.y / 2}, Constants::LayerUserInput);
		AddArea(lid, open->visible);
		lid.SetSiblingIndex(0);
	}

	void Finish(SceneObject& object) override {
		SceneObject* open = object.FindChild("Open");
		if (!open) return;
		auto& box = *object.Get<FblLuggage>();
		if (!m_isEmpty) box.m_coverArea = object.Get<FblUnmoveCollider>();
		box.ShowLid(); // on somebody's back in the studio, where nothing plays, it stays as it is now
		open->SetSiblingIndex(
			int(object.ChildCount())); // the finger, too, finds its front first, not what lies in there
	}

private:
	// Open it is wider, and would hide the face of who holds it.
	static void HoldFartherOut(SceneObject& parts, float by) {
		SceneObject &left = *parts.FindChild("GripLeft"), &right = *parts.FindChild("GripRight");
		left.SetLocalPosition(left.LocalPosition().XY() + Vector2{by, 0});
		right.SetLocalPosition(right.LocalPosition().XY() - Vector2{by, 0});
	}
	FblTapArea& AddOpen(SceneObject& object, const SpritePtr& back, float middle) const {
		SceneObject& open = AddChild(object, "Open", {0, middle}, Constants::LayerUserInput);
		SpritePtr front = LoadSprite(m_open + "-front", Missing::IsFine);
		AddPicture(open, "Back", back);
		AddPicture(open, "Front", front, {}, 2);
		AddBounce(open);
		return AddArea(open, front ? front->visible : Rect());
	}
	static FblTapArea& AddArea(SceneObject& area, Rect seen) {
		auto& box = area.Add<BoxCollider2D>();
		box.size = {seen.width, seen.height};
		box.offset = {seen.x + seen.width / 2, seen.y + seen.height / 2};
		return area.Add<FblTapArea>();
	}

	static void AddBounce(SceneObject& part) {
		for (const char* id : {"tw_open", "tw_close"}) {
			auto& tween = part.Add<TweenScale>();
			tween.m_tweenData.m_id = id;
			tween.m_scaleData = {{{1.08f, 0.9f}, 0.08f}, {{1, 1}, 0.14f}};
		}
	}
};

// A book or letter opens in the same way. Nothing is put into it: its places are outside.
//
//	"Movable": { "picture": "Sprites/Home/album", "type": ["Toy"] }, "Pages": { "open": "Sprites/Home/album-open" }
class Pages : public Luggage {
public:
	Pages() { m_openSound = "book_open", m_closeSound = "book_close", m_isEmpty = true; }
};

COMPONENT(FblLuggage)
BUILDER(Luggage)
BUILDER(Pages)

} // namespace Kestrane::Fablion
