#include "engine/animator.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "roleplay/authoring/pictures.h"
#include "roleplay/characters/character.h"
#include "roleplay/ground/surface.h"
#include "roleplay/model/constants.h"

namespace Kestrane::Fablion {

static constexpr const char* CharacterTag = "Character";
static constexpr const char* ColliderPlaceBodyName = "Body";

// A monster's own hair, which shows while there is no hairdo.
class MonsterHairUnit : public CharacterComponentUnit {
public:
	void SetSprite(CharacterComponent&, int) override {}
	void Show() override { Object().SetActive(false); }
	void Hide(bool) override { Object().SetActive(true); }
	void SetColor(CharacterComponent&, Color32, bool) override {}
};

// A person, put together from the pictures of data/Sprites/Characters/adult or .../child:
//
//	{ "name": "Adult", "Figure": { "body": "adult" } }
//
// All pictures of a body share one view box and lie straight over each other; here each is hung on the joint that it
// turns about. The order in which they are added is the order in which they are drawn, back to front. How somebody
// looks is no matter of this file: see data/JSON/Characters/.
class Figure : public Builder {
	std::string m_body = "adult";

	struct Joint {
		const char* name;
		Vector2 adult, child; // pixels of the view box, from its upper left corner
	};
	static constexpr Joint m_joints[] = {
		{"ArmRightGroup", {141, 122}, {111, 98}},
		{"HandRight", {163, 178}, {122, 124}},
		{"ArmLeftGroup", {82, 122}, {71, 98}},
		{"HandLeft", {60, 178}, {60, 124}},
		{"LegRight", {127, 186}, {102, 136}},
		{"FootRight", {126, 234}, {103, 164}},
		{"LegLeft", {96, 186}, {80, 136}},
		{"FootLeft", {96, 234}, {80, 164}},
		{"Body", {111, 186}, {91, 136}},
		{"Head", {111, 104}, {91, 90}},
		{"HairBack1", {111, 104}, {91, 90}},
		{"BrowLeft", {102, 45}, {83, 49}},
		{"BrowRight", {134.5f, 42}, {111, 47}},
		// Where things are held and worn.
		{Constants::ColliderRightHandName, {167, 184}, {127, 132}},
		{Constants::ColliderLeftHandName, {56, 184}, {55, 132}},
		{Constants::ColliderPlaceMouthName, {119, 80}, {99, 77}},
		{Constants::ColliderPlaceMouthEatName, {119, 80}, {99, 77}},
		{"ShavingCreamPart", {110, 93}, {94, 86}},
		{Constants::HatPlace, {111, 15}, {91, 17}},
		{Constants::ColliderEyeGlassPlace, {118, 58}, {97, 62}},
		{Constants::ColliderMaskFace, {118, 58}, {97, 62}},
		{"ScarfPlace", {111, 106}, {91, 91}},
		{"BagPlace", {134, 116}, {110, 94}},
		{"ShinPlace", {106, 218}, {88, 158}},
		{Constants::ColliderOuterBodyName, {111, 167}, {91, 131}},
		{"HulaHoopPlacePart", {111, 176}, {91, 128}},
		{"HulaHoopFront", {111, 176}, {91, 128}},
	};

	SceneObject* m_root = nullptr;
	FblCharacterView* m_view = nullptr;
	CharacterSkinController* m_skin = nullptr;
	FblPlaceCollider* m_places = nullptr;
	std::vector<CharacterComponent*> m_slots;

public:
	void Authored(Fields& f) override { f("body", m_body); }

	void Build(SceneObject& object) override {
		m_root = &object;
		SceneObject& parts = AddChild(object, "Parts");
		AddCarrying(object, parts);
		AddMind(object);
		AddLookSlots(object);

		AddCostume(parts, "back");
		AddArm(parts, "right", "ArmRightGroup", "HandRight");
		AddLeg(parts, "right", "LegRight", "FootRight");
		AddLeg(parts, "left", "LegLeft", "FootLeft");
		AddPlace(parts, "HulaHoopPlacePart", "hula", "", {1.6f, 0.8f}); // the hoop's back half is behind the body
		AddBody(parts);
		AddHead(parts);
		AddArm(parts, "left", "ArmLeftGroup", "HandLeft");
		float size = IsAdult() ? 1 : 0.75f; // of what hangs at the neck, over both sleeves
		AddPlace(parts, "ScarfPlace", "scarf", "Wardrobe/Scarf", Vector2{1.6f, 1.8f} / size, 0.5f / size)
			.SetLocalScale({size, size, 1});
		AddPlace(parts, Constants::ColliderOuterBodyName, "outerbody", "", {1.6f, IsAdult() ? 3.4f : 2.6f}, 0.5f);
		AddMonsters();
	}

private:
	bool IsAdult() const { return m_body == "adult"; }
	Vector2 ViewBox() const { return IsAdult() ? Vector2{220, 252} : Vector2{180, 184}; }

	// ---- Where everything goes

	// A point of the view box, seen from the root: that lies in its middle.
	Vector2 At(Vector2 pixel) const { return {(pixel.x - ViewBox().x / 2) / 60, (ViewBox().y / 2 - pixel.y) / 60}; }

	static Vector2 Origin(const SceneObject& node) {
		Vector2 at;
		for (const SceneObject* above = &node; above; above = above->Parent()) at += above->LocalPosition().XY();
		return at;
	}

	Vector2 Crown() const { return At(IsAdult() ? Vector2{111, 40} : Vector2{91, 42}); }

	SceneObject& AddJoint(SceneObject& parent, const std::string& name, const char* layer = nullptr) {
		auto joint = std::ranges::find(m_joints, name, &Joint::name);
		Vector2 at = At(IsAdult() ? joint->adult : joint->child);
		return AddChild(parent, name, at - (Origin(parent) - Origin(*m_root)), layer);
	}

	// Over all other pictures of this body, wherever its parent is. Hoods and hats are 40 pixels higher than the
	// figure.
	SpriteRenderer& AddLayer(SceneObject& parent, const std::string& name, const SpritePtr& sprite = nullptr) {
		float higher = name.starts_with("hood") || name == "hat" ? 20.0f / 60 : 0;
		SpriteRenderer& layer =
			AddPicture(parent, name, sprite, Vector2{0, higher} - (Origin(parent) - Origin(*m_root)));
		layer.Object().tag = Constants::NonPartTag; // the view box is wider than anybody
		return layer;
	}

	// ---- Kinds of pictures

	std::string Folder() const { return std::string(Constants::BaseCharacterFolder) + "/" + m_body + "/"; }

	void AddSkin(SceneObject& parent, const std::string& picture) {
		m_skin->m_skinSpritesByColor.push_back(&AddLayer(parent, picture, LoadSprite(Folder() + picture)));
	}

	SpriteRenderer& AddUnit(
		SceneObject& parent, const std::string& slotId, const std::string& suffix, bool takesColor = true) {
		SpriteRenderer& renderer = AddLayer(parent, slotId + (suffix.empty() ? "" : "-" + suffix));
		auto slot = std::ranges::find(m_slots, slotId, &CharacterComponent::m_saveId);
		auto& unit = renderer.Object().Add<CharacterComponentUnit>();
		unit.m_filenameSuffix = suffix;
		unit.m_canChangeColor = takesColor && (*slot)->m_canChangeColor;
		(*slot)->m_units.push_back(&unit);
		return renderer;
	}

	void AddSkinUnit(SceneObject& parent, const std::string& slotId) {
		m_skin->m_skinSpritesByColor.push_back(&AddUnit(parent, slotId, ""));
	}

	void AddCostume(SceneObject& parent, const std::string& suffix) {
		SpriteRenderer& renderer = AddLayer(parent, suffix);
		renderer.Object().name = "costume-" + suffix;
		renderer.color.a = 0;
		renderer.Object().Add<CharacterComponentSpecialCostumeUnit>().m_filenameSuffix = suffix;
	}

	SceneObject& AddMonsterPart(SceneObject& parent, const std::string& part) {
		return AddLayer(parent, "monster-" + part).Object();
	}
	void AddMonsterHair(SceneObject& parent, const std::string& part) {
		auto hair = std::ranges::find(m_slots, "hair", &CharacterComponent::m_saveId);
		(*hair)->m_units.push_back(&AddMonsterPart(parent, part).Add<MonsterHairUnit>());
	}

	// A place that holds one thing, and remembers it with the person. What is carried rides above the finger: so does
	// the box that takes it.
	SceneObject& AddPlace(SceneObject& parent, const char* name, const char* saveId, const char* templates,
		Vector2 size, float above = 0) {
		SceneObject& place = AddJoint(parent, name, Constants::LayerCollider);
		place.Add<BoxCollider2D>().size = size;
		place.Get<BoxCollider2D>()->offset = {0, above};
		place.Get<BoxCollider2D>()->SetEnabled(false);
		place.Add<SortingGroup>();
		int most = *templates ? 2 : 1; // clothes make room for each other
		UnmoveCollideableData data(most, place.Add<FblPlaceColliderPart>());
		m_places->m_unmoveCollideableData.push_back(data);
		if (!*saveId) return place;
		auto& slot = place.Add<CharacterComponentObject>();
		slot.m_saveId = saveId;
		std::string path = templates;
		size_t slash = path.find('/');
		if (slash == std::string::npos) return place;
		slot.m_loadFolderPath = path.substr(0, slash), slot.m_loadFilePrefix = path.substr(slash + 1);
		slot.m_changeComponentEvent = {Hears(std::string("ev_") + saveId + "_", ComparisonType::StartsWith)};
		slot.m_removeComponentEvent = {Hears(std::string("ev_remove_") + saveId)};
		return place;
	}

	static BaseReceiverEv Hears(const std::string& event, ComparisonType comparison = ComparisonType::Match) {
		return {EventScope::Global, "", ComparisonType::StartsWith, event, comparison};
	}

	// ---- What makes it somebody

	void AddCarrying(SceneObject& object, SceneObject& parts) {
		Vector2 size = IsAdult() ? Vector2{1.9f, 4.1f} : Vector2{1.5f, 3.0f};
		float floor = At({0, ViewBox().y - 4}).y, legs = IsAdult() ? 1.03f : 0.73f;
		AddPicture(parts, "Outline", PictureRecord{"", size, {}}.LoadFor(object), {0, floor + size.y / 2}).color.a = 0;
		SceneObject& tapArea =
			AddChild(parts, Constants::UserTapAreaName, {0, floor + size.y / 2}, Constants::LayerUserInput);
		tapArea.Add<BoxCollider2D>().size = size;
		tapArea.Add<FblTapArea>();
		AddShade(object, size.x * 0.9f, floor - 0.05f);

		SceneObject& colPart = AddChild(object, "ColPart", {0, floor + size.y / 2}, Constants::LayerCollider);
		colPart.Add<BoxCollider2D>().size = {size.x * 0.6f, size.y};
		colPart.Get<BoxCollider2D>()->SetEnabled(false); // on only while it is dragged
		auto& movePart = colPart.Add<FblMoveColliderPart>();
		// From the hips down: whoever hovers over a seat sits.
		SceneObject& feet = AddChild(colPart, "FootColArea", {0, -size.y / 2 + legs / 2}, Constants::LayerCollider);
		feet.Add<BoxCollider2D>().size = {size.x * 0.6f, legs};
		feet.Get<BoxCollider2D>()->SetEnabled(false);
		movePart.m_moveColliderSubPart.push_back(&feet.Add<FblMoveColliderSubPart>());
		SceneObject& bottom =
			AddChild(object, "Bottom", {0, floor + Constants::BottomGHeight / 2}, Constants::LayerIgnoreRaycast);
		bottom.Add<BoxCollider2D>().size = {size.x * 0.6f, Constants::BottomGHeight};

		object.tag = CharacterTag;
		object.Add<FblObject>().m_bottom = bottom.Get<BoxCollider2D>();
		object.Add<SortingGroup>();
		object.Add<FblDraggable>().m_endDragSfx = "puff";
		auto& mover = object.Add<FblMoveCollider>();
		mover.m_moveCollideableData.m_moveColliderPart = &movePart;
		mover.m_moveCollideableData.m_objectType = {IsAdult() ? ObjectType::Character : ObjectType::CharacterKid};
		object.Add<FblStickable>();
		object.Add<FblGravityable>();
		m_places = &object.Add<FblPlaceCollider>();
	}

	void AddMind(SceneObject& object) {
		object.Add<FblCharacter>().m_isAdult = IsAdult();
		m_view = &object.Add<FblCharacterView>();
		m_skin = &object.Add<CharacterSkinController>();
		m_view->m_charSkinController = m_skin;
		m_view->m_animationBehaviour = &object.Add<CharacterAnimationBehaviour>();
		m_view->m_monsterificationHandler = &object.Add<CharacterMonsterification>();
		auto& costume = object.Add<CharacterComponentSpecialCostume>();
		m_view->m_specialCostumeHandler = &costume;
		costume.m_folderPath = m_body + "/costume";
		costume.m_hideThisIDWhenUseSpecialCostume = {"shirt", "skirt", "pants", "shoes", "coat", "cloth"};
		for (int hooded : {1, 2, 6}) costume.m_alsoHidden.push_back({hooded, {"hair", "beard", "ear"}});
	}

	struct Slot {
		const char *saveId, *folder;
		bool isFile, takesColor;
		int tintedTypes;
	};

	void AddLookSlots(SceneObject& object) {
		static constexpr int all = 1000;
		static constexpr Slot slots[] = {{"hair", "hair", false, true, all}, {"eyes", "eyes", false, true, all},
			{"brows", "brows", false, true, all}, {"mouth", "mouth", false, true, all},
			{"nose", "nose", true, false, 0}, {"ear", "ear", true, false, 0}, {"marks", "marks", true, false, 0},
			{"cheeks", "cheeks", true, false, 0}, {"beard", "beard", true, true, all},
			{"shirt", "shirt", false, true, 8}, {"skirt", "dress", false, true, 5},
			{"pants", "trousers", false, true, 4}, {"shoes", "shoes", false, true, 4}, {"coat", "coat", false, true, 3},
			{"cloth", "outfit", false, false, 0}};
		SceneObject& holder = AddChild(object, "Look");
		for (auto& record : slots) {
			auto& slot = AddChild(holder, record.saveId).Add<CharacterComponent>();
			slot.m_saveId = record.saveId;
			slot.m_folderPath = m_body + "/" + record.folder;
			slot.m_loadByFile = record.isFile;
			slot.m_canChangeColor = record.takesColor;
			slot.m_tintedTypes = record.tintedTypes;
			std::string id = record.saveId;
			slot.m_changeComponentEvent = {Hears("ev_" + id + "_", ComparisonType::StartsWith)};
			slot.m_removeComponentEvent = {Hears("ev_remove_" + id)};
			slot.m_hideComponentEvent = {Hears("ev_hide_" + id)};
			m_slots.push_back(&slot);
		}
		auto find = [&](const char* id) { return *std::ranges::find(m_slots, id, &CharacterComponent::m_saveId); };
		find("hair")->Object().SetLocalPosition(Crown());       // where it puffs when it changes
		for (const char* other : {"shirt", "skirt", "pants"}) { // a child's outfit is top and bottom in one
			find("cloth")->m_hideComponentIfThisComponentIsShowing.push_back(find(other));
			find(other)->m_hideComponentIfThisComponentIsShowing.push_back(find("cloth"));
		}
		find("cloth")->m_hidden = {{{"shirt", "skirt", "pants"}, {}}};
		find("skirt")->m_hidden = {{{"pants"}, {}}, {{"shirt"}, {1, 2, 6, 7, 9}}}; // dresses; the rest is worn over one
		find("skirt")->m_wornInsteadOf = find("shirt");
		// Beside an apron sleeves and trousers are seen, below a cardigan or a doctor's coat everything.
		find("coat")->m_hidden = {{{"shirt", "pants"}, {1, 4}}, {{"skirt", "cloth"}, {1, 3, 4, 6, 7}}};
	}

	// ---- The body, back to front

	void AddArm(SceneObject& parts, const std::string& side, const char* armName, const char* handName) {
		SceneObject& arm = AddJoint(parts, armName);
		arm.Add<FblMotion>();
		const std::string picture = "arm-" + side;
		AddSkin(arm, picture);
		AddMonsterPart(arm, picture);
		SceneObject& hand = AddJoint(arm, handName);
		bool isLeft = side == "left";
		SceneObject& palm = AddPlace(hand, isLeft ? Constants::ColliderLeftHandName : Constants::ColliderRightHandName,
			isLeft ? "handleft" : "handright", "", {1, IsAdult() ? 2.6f : 1.9f}, IsAdult() ? 0.85f : 0.4f);
		// A child's hands are near each other: farther out, each is the one that a finger beside it means.
		if (!IsAdult()) palm.Get<BoxCollider2D>()->offset.x = isLeft ? -0.15f : 0.15f;
		SceneObject& fist = AddChild(hand, "Fist", palm.LocalPosition().XY(), Constants::LayerUserInput);
		fist.Add<BoxCollider2D>().size = {0.5f, 0.5f};
		fist.Add<FblTapArea>(); // a stretched arm reaches out of the figure's own
		AddSkin(hand, "hand-" + side);
		for (const char* slot : {"shirt", "cloth", "skirt", "coat"}) AddUnit(arm, slot, picture);
		AddCostume(arm, picture);
	}

	void AddLeg(SceneObject& parts, const std::string& side, const char* legName, const char* footName) {
		SceneObject& leg = AddJoint(parts, legName);
		leg.Add<FblMotion>();
		const std::string picture = "leg-" + side, footPicture = "foot-" + side;
		AddSkin(leg, picture);
		AddLayer(leg, "Shorts", LoadSprite(Folder() + "shorts-" + side));
		AddMonsterPart(leg, picture);
		AddUnit(leg, "pants", picture), AddUnit(leg, "cloth", picture);
		AddCostume(leg, picture);
		SceneObject& foot = AddJoint(leg, footName);
		AddSkin(foot, footPicture);
		AddUnit(foot, "shoes", footPicture);
		AddCostume(foot, footPicture);
		if (side == "left") AddPlace(foot, "ShinPlace", "shin", "", {1.2f, 1.6f}, 0.1f); // for plaster, pad or skate
	}

	void AddBody(SceneObject& parts) {
		SceneObject& body = AddJoint(parts, "Body");
		AddChild(parts, "Hips", body.LocalPosition().XY());        // come to lie on a seat's place
		AddChild(parts, "LyingCrown", {Crown().y, -Crown().x});    // where the crown is with the head to the right
		AddChild(parts, "LyingMiddle", {IsAdult() ? 0 : 0.6f, 0}); // a child's head, too, comes to lie on the pillow
		AddSkin(body, "body");
		AddLayer(body, "Vest", LoadSprite(Folder() + "vest"));
		AddMonsterPart(body, "body");
		AddUnit(body, "pants", "hip"), AddUnit(body, "cloth", "hip");
		AddUnit(body, "shirt", "body"), AddUnit(body, "cloth", "body");
		AddUnit(body, "pants", "bib"), AddUnit(body, "cloth", "bib");
		SceneObject& skirt = AddChild(body, "Skirt");
		AddUnit(skirt, "skirt", "body"), AddUnit(skirt, "cloth", "skirt");
		AddUnit(body, "coat", "body");
		AddCostume(body, "body");
		SceneObject& torso =
			AddChild(body, ColliderPlaceBodyName, {0, IsAdult() ? 0.6f : 0.4f}, Constants::LayerCollider);
		torso.Add<BoxCollider2D>().size = IsAdult() ? Vector2{1.6f, 3} : Vector2{1.3f, 2.4f};
		torso.Get<BoxCollider2D>()->offset = {0, 0.5f};
		torso.Get<BoxCollider2D>()->SetEnabled(false);
		torso.Add<SortingGroup>();
		m_places->m_unmoveCollideableData.emplace_back(0, torso.Add<FblPlaceColliderPart>());
		auto& hoop = AddPicture(AddJoint(body, "HulaHoopFront"), "Picture", nullptr);
		hoop.color.a = 0;
		m_root->Get<FblCharacter>()->m_hulaHoopFrontMask = &hoop;
		SceneObject& bag = AddPlace(body, "BagPlace", "bag", "Wardrobe/Bag", {1.6f, 1.6f}, 0.4f);
		if (!IsAdult()) bag.SetLocalScale({0.78f, 0.78f, 1});
	}

	void AddHead(SceneObject& parts) {
		SceneObject& head = AddJoint(parts, "Head");
		SceneObject& hairBack = AddJoint(head, "HairBack1");
		AddMonsterPart(hairBack, "back"), AddMonsterHair(hairBack, "fur-back");
		AddCostume(hairBack, "hood-back");
		AddUnit(hairBack, "hair", "back");

		AddSkinUnit(head, "ear");
		AddSkin(head, "head");
		AddSkinUnit(head, "marks");
		AddUnit(head, "beard", "");
		SceneObject& chin = AddPlace(head, "ShavingCreamPart", "", "", {1.4f, 0.8f});
		AddPicture(chin, "Foam", LoadSprite(Folder() + "foam")).color.a = 0; // until somebody is shaved
		AddSkinUnit(head, "nose");
		AddUnit(head, "cheeks", "");
		SceneObject& hairFront = AddChild(head, "HairFront");
		AddUnit(hairFront, "hair", "front"), AddUnit(hairFront, "hair", "top", false);
		AddMonsterHair(head, "fur"), AddMonsterPart(head, "front");
		AddFace(head);
		AddCostume(head, "hood"), AddCostume(head, "hat");
		SceneObject& mouth = AddPlace(head, Constants::ColliderPlaceMouthEatName, "", "", {1.3f, 1.6f}, 0.4f);
		mouth.Get<SortingGroup>()->order = 1; // glasses don't hide the bite
		AddPlace(head, Constants::ColliderMaskFace, "mask", "Wardrobe/Mask", {1.6f, 1.6f}, 0.5f);
		AddPlace(head, Constants::ColliderEyeGlassPlace, "glass", "Wardrobe/Glasses", {1.6f, 1.6f}, 0.5f);
		SceneObject& crown = AddPlace(head, Constants::HatPlace, "hat", "Wardrobe/Hat", {1.6f, 1.6f}, 0.45f);
		AddChild(crown, Constants::HatBrim, {0, -0.45f}); // hats come down to here; all else lies on top
	}

	// Each look of the eyes and of the mouth is there; the animator shows one of them.
	void AddFace(SceneObject& head) {
		SceneObject& eyes = AddChild(head, "Eyes");
		for (const char* look : {"open", "wide", "squeezed"}) {
			SceneObject& shown = AddChild(eyes, look);
			AddUnit(shown, "eyes", look, false);
			if (look == std::string("open")) AddUnit(shown, "eyes", "iris");
			shown.SetActive(look == std::string("open"));
		}
		SceneObject& closed = AddChild(eyes, "closed");
		AddSkin(closed, "lids");
		AddUnit(closed, "eyes", "closed", false);
		closed.SetActive(false);
		for (auto& [joint, side] : {std::pair{"BrowLeft", "left"}, std::pair{"BrowRight", "right"}})
			AddUnit(AddChild(AddJoint(head, joint), "Lift"), "brows", side);

		SceneObject& mouth = AddPlace(head, Constants::ColliderPlaceMouthName, "", "", {1.4f, 0.5f}); // for make-up
		for (const char* look : {"default", "angry", "confused", "happy", "sad", "scared", "surprised", "open",
				 "chew-1", "chew-2", "asleep"}) {
			SceneObject& shown = AddChild(mouth, look);
			AddUnit(shown, "mouth", std::string(look) + "-lips");
			AddUnit(shown, "mouth", look, false);
			shown.SetActive(look == std::string("default"));
		}
		auto& animator = head.Add<Animator>();
		animator.controller = "Animations/Face";
		animator.advancesByStep = false;
		auto& animation = m_root->Add<FblAnimationBase>();
		animation.m_animator = &animator;
		CharacterAnimationBehaviour& face = *m_view->m_animationBehaviour;
		face.m_animationBase = &animation, face.m_animator = &animator, face.m_eyeClosed = &closed;
		face.m_testEmotion = Hears("ev_emotion_", ComparisonType::StartsWith);
		face.m_testSleep = Hears("ev_fall_asleep"), face.m_testAwake = Hears("ev_wake_up");
		face.m_testMouthEat = Hears("ev_open_mouth"), face.m_testEat = Hears("ev_chew");
		face.m_testRunning = Hears("ev_run"), face.m_testStopRunning = Hears("ev_stop_running");
	}

	// ---- Monsters wear their own parts over the body. The second and third need no clothes.

	void AddMonsters() {
		struct Look {
			Color32 skin;
			int ear;
			bool isNaked;
		};
		static constexpr Look looks[] = {
			{{152, 224, 140}, 1, false}, {{181, 144, 252}, 3, true}, {{168, 223, 190}, 1, true}};
		static constexpr Color32 white{255, 255, 255, 255}, hidden{255, 255, 255, 0};
		CharacterMonsterification& monsters = *m_view->m_monsterificationHandler;
		auto renderers = m_root->GetAllBelow<SpriteRenderer>();
		for (int number = 1; number <= 3; number++) {
			const Look& look = looks[number - 1];
			auto& monster = monsters.m_monsterData.emplace_back();
			monster.m_skinColor = look.skin;
			monster.m_typeChange = {{"hair", 0}, {"beard", 0}, {"ear", look.ear}};
			if (look.isNaked)
				for (const char* slot : {"shirt", "skirt", "pants", "coat", "shoes", "cloth"})
					monster.m_typeChange.push_back({slot, 0});
			for (SpriteRenderer* renderer : renderers) {
				const std::string& name = renderer->Object().name;
				if (name == "Vest" || name == "Shorts")
					monster.m_anatomyChange.push_back({renderer, false, true, {}, look.isNaked ? hidden : white});
				if (!name.starts_with("monster-")) continue;
				std::string part = name.substr(8);
				bool isTinted = number == 2 && part != "back" && part != "front";
				SpritePtr sprite =
					LoadSprite(Folder() + "monster/" + std::to_string(number) + "/" + part, Missing::IsFine);
				monster.m_anatomyChange.push_back({renderer, true, true, sprite, isTinted ? look.skin : white});
			}
		}
		for (auto& change : monsters.m_monsterData[0].m_anatomyChange)
			monsters.m_normalizeAnatomi.push_back({change.m_spriteRenderer, change.m_isSpriteChange, true, {}, white});
	}
};

COMPONENT(MonsterHairUnit)
BUILDER(Figure)

} // namespace Kestrane::Fablion
