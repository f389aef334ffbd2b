#include "engine/classes.h"
#include "engine/resources.h"
#include "props/home/door.h"
#include "props/home/safe_box.h"
#include "roleplay/authoring/pictures.h"
#include "roleplay/model/constants.h"
#include "tween/tween_components.h"

namespace Kestrane::Fablion {

enum class Hinge { Left, Right, Top, Bottom }; // the edge that stays where it is
static std::span<const char* const> NamesOf(Hinge) {
	static const char* const names[] = {"Left", "Right", "Top", "Bottom"};
	return names;
}

struct LeafRecord : PictureRecord {
	std::string name = "Door";
	Vector2 at; // the middle of the shut leaf's picture
	Hinge hinge = Hinge::Left;
	bool isOpen = false; // at first
	// Open, this picture takes over, or the one with "-open" after the shut one's name; without any the leaf turns, or
	// is seen from the side.
	std::string openPicture;
	float openAngle = 0, openWidth = 0.35f;
	Vector2 openAt; // moves that other picture

	Vector2 HingeSide() const {
		constexpr Vector2 sides[] = {{-1, 0}, {1, 0}, {0, 1}, {0, -1}};
		return sides[int(hinge)];
	}
	Vector2 SeenFromSide(float width) const { return HingeSide().x != 0 ? Vector2{width, 1} : Vector2{1, width}; }
	void List(Fields& f) {
		PictureRecord::List(f), f("name", name), f("at", at), f("hinge", hinge), f("isOpen", isOpen);
		f("openPicture", openPicture);
		f("openAngle", openAngle), f("openWidth", openWidth), f("openAt", openAt);
	}
};

// Its middle, or that of one of its edges.
static Vector2 PointOf(const Rect& box, Vector2 side = {}) {
	return {box.x + box.width * (1 + side.x) / 2, box.y + box.height * (1 + side.y) / 2};
}

static SceneObject& AddLeaf(
	SceneObject& door, const std::string& name, const SpritePtr& picture, Vector2 hinge, Vector2 middle) {
	SceneObject& leaf = AddChild(door, name, hinge, Constants::LayerUserInput);
	AddPicture(leaf, "Picture", picture, middle - hinge, 1);
	auto& box = leaf.Add<BoxCollider2D>();
	box.size = {picture->visible.width, picture->visible.height};
	box.offset = middle - hinge + PointOf(picture->visible);
	leaf.Add<FblTapArea>();
	return leaf;
}

static void AddScaling(SceneObject& leaf, const char* id, std::vector<ScaleData> way) {
	auto& tween = leaf.Add<TweenScale>();
	tween.m_tweenData.m_id = id;
	tween.m_scaleData = std::move(way);
}

static void AddTurn(SceneObject& leaf, const char* id, RotationData to) {
	auto& tween = leaf.Add<TweenRotation>();
	tween.m_tweenData.m_id = id;
	tween.m_rotationData = {to};
}

// ---- How a leaf moves

static constexpr float HalfWay = 0.12f; // seconds

// One leaf narrows until it can't be seen, then the other one unfolds.
static void Swap(SceneObject& shut, SceneObject& open, const LeafRecord& record) {
	ScaleData gone(record.SeenFromSide(0), HalfWay), whole({1, 1}, HalfWay);
	AddScaling(shut, "tw_open", {gone});
	AddScaling(open, "tw_open", {gone, whole});
	AddScaling(open, "tw_close", {gone});
	AddScaling(shut, "tw_close", {gone, whole});
}

static void Swing(SceneObject& leaf, const LeafRecord& record) {
	constexpr float time = 2 * HalfWay;
	if (record.openAngle != 0) {
		AddTurn(leaf, "tw_open", {record.openAngle, time});
		AddTurn(leaf, "tw_close", {0, time});
	} else {
		AddScaling(leaf, "tw_open", {{record.SeenFromSide(record.openWidth), time}});
		AddScaling(leaf, "tw_close", {{{1, 1}, time}});
	}
}

// ---- What is built

// A picture with the view box of the shut leaf's lies where that does, another one beyond the hinge.
static SceneObject& AddOpenLeaf(
	SceneObject& door, const LeafRecord& record, const SpritePtr& picture, Vector2 shutSize, Vector2 hinge) {
	bool isOfOneViewBox = picture->size == shutSize;
	Vector2 middle = isOfOneViewBox ? Vector2() : hinge - PointOf(picture->visible, -record.HingeSide());
	return AddLeaf(door, "Open", picture, hinge, middle + record.openAt);
}

static DoorData BuildDoor(SceneObject& object, const LeafRecord& record, const SpritePtr& picture) {
	SceneObject& door = AddChild(object, record.name, record.at);
	Vector2 hinge = PointOf(picture->visible, record.HingeSide());
	SceneObject& shut = AddLeaf(door, "Shut", picture, hinge, {});
	SpritePtr openPicture = record.openPicture.empty() ? LoadSprite(record.picture + "-open", Missing::IsFine)
													   : LoadSprite(record.openPicture);
	SceneObject& open = openPicture ? AddOpenLeaf(door, record, openPicture, picture->size, hinge) : shut;
	if (openPicture) Swap(shut, open, record);
	else Swing(shut, record);

	DoorData data;
	data.m_doorObject = {&door};
	data.m_isOpen = record.isOpen;
	data.m_doorOpenTapAreas = {shut.Get<FblTapArea>()};
	data.m_doorCloseTapAreas = {open.Get<FblTapArea>()};
	for (auto* behind : object.GetAll<FblUnmoveCollider>()) data.m_coveredArea.push_back(behind);
	return data;
}

// Doors on their hinges, from their pictures. What was written before them, "Places" or "Surfaces", is behind them.
//
//	"Doors": { "openSound": "open_wooden_door", "parts": [{ "picture": "Sprites/Barn/flap", "hinge": "Top" }] }
class Doors : public Builder {
	std::vector<LeafRecord> m_parts;
	std::string m_openSound, m_closeSound;
	bool m_hides = false; // all that is behind them, also what is taller; not for glass

public:
	void Authored(Fields& f) override {
		f("parts", m_parts), f("openSound", m_openSound), f("closeSound", m_closeSound), f("hides", m_hides);
	}

	void Build(SceneObject& object) override {
		auto& doors = object.Add<FblDoor>();
		doors.m_openSfx = m_openSound, doors.m_closeSfx = m_closeSound;
		doors.m_hideCoverAreaWhenClose = m_hides;
		for (auto& record : m_parts) {
			SpritePtr picture = record.LoadFor(object);
			if (picture) doors.m_doorDatas.push_back(BuildDoor(object, record, picture));
		}
	}
};

// The lid of a chest, or the one door of a safe: a tap anywhere on the box opens and shuts it. Shut, it hides the
// places or surfaces of the box, with all that is there.
//
//	"Lid": { "picture": "Sprites/Barn/chest-lid", "hinge": "Bottom", "openSound": "open_wooden_door" }
class Lid : public Builder {
	LeafRecord m_leaf;
	std::string m_openSound, m_closeSound;

public:
	void Authored(Fields& f) override {
		m_leaf.name = "Lid";
		m_leaf.List(f), f("openSound", m_openSound), f("closeSound", m_closeSound);
	}

	void Build(SceneObject& object) override {
		SpritePtr picture = m_leaf.LoadFor(object);
		if (!picture) return;
		DoorData leaf = BuildDoor(object, m_leaf, picture);
		auto& box = object.Add<FblSafeBox>();
		box.m_isOpen = leaf.m_isOpen;
		box.m_tapOpen = &AddArea(object, Constants::UserTapAreaName, *leaf.m_doorOpenTapAreas[0]);
		box.m_tapClose = &AddArea(object, "TapAreaOpen", *leaf.m_doorCloseTapAreas[0]);
		box.m_openSfx = m_openSound, box.m_closeSfx = m_closeSound;
		box.m_hideCoverAreaWhenClose = true;
	}

	void Finish(SceneObject& object) override {
		if (auto* box = object.Get<FblSafeBox>(); box && !box->m_coverArea)
			box->m_coverArea = object.Get<FblUnmoveCollider>();
	}

private:
	// As large as the leaf and the box together.
	static FblTapArea& AddArea(SceneObject& object, const char* name, FblTapArea& leaf) {
		auto& leafBox = *leaf.Object().Get<BoxCollider2D>();
		leafBox.SetEnabled(false);
		Vector2 middle = object.PointToLocal(leaf.Object().PointToWorld(leafBox.offset));
		Vector2 low = middle - leafBox.size / 2, high = middle + leafBox.size / 2;
		if (SceneObject* picture = object.Find("Parts/Picture")) {
			Rect body = picture->Get<SpriteRenderer>()->sprite->visible;
			low = {std::min(low.x, body.x), std::min(low.y, body.y)};
			high = {std::max(high.x, body.x + body.width), std::max(high.y, body.y + body.height)};
		}
		SceneObject& area = AddChild(*object.FindChild("Parts"), name, (low + high) / 2, Constants::LayerUserInput);
		area.Add<BoxCollider2D>().size = high - low;
		return area.Add<FblTapArea>();
	}
};

BUILDER(Doors)
BUILDER(Lid)

} // namespace Kestrane::Fablion
