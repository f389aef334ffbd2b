// The rules of docs/locations.md, tested on all that people make for the game: templates, locations and scenes.

#include "engine/classes.h"
#include "engine/files.h"
#include "engine/json.h"
#include "engine/layers.h"
#include "engine/log.h"
#include "engine/play_script.h"
#include "engine/resources.h"
#include "engine/scenefile.h"
#include "engine/world.h"
#include "framework/bgm_manager.h"
#include "framework/kes_engine.h"
#include "game.h"
#include "props/constants.h"
#include "props/magic/witchcraft_material.h"
#include "props/nature/plant.h"
#include "props/post/paper.h"
#include "roleplay/characters/character.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/own_tree.h"
#include "roleplay/model/prefab_path.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/locations.h"
#include "roleplay/scene/persister.h"
#include <doctest/doctest.h>
#include <filesystem>
#include <fstream>
#include <set>
#include <unistd.h>

namespace ContentTest {
using namespace Kestrane;
using namespace Kestrane::Fablion;

// A rule looks at one thing and says what is wrong with it, or nothing.
using Complaint = std::string;

Complaint Amount(const char* before, float amount, const char* after) {
	char number[32];
	std::snprintf(number, sizeof number, "%.2f", amount);
	return before + std::string(number) + after;
}

Complaint Amount(const char* before, float amount, const char* ifMore, const char* ifLess) {
	return Amount(before, std::fabs(amount), amount > 0 ? ifMore : ifLess);
}

template <class T> std::vector<T*> Own(FblObject& object) {
	std::vector<T*> own;
	FblUtils::GetComponentsInTransform(object, object.Object(), own);
	return own;
}

std::filesystem::path Data() {
	static const auto folder = std::filesystem::canonical(GameFolder() + "data"); // beside the code
	return folder;
}

std::set<std::string> FilesIn(const std::string& folder, const char* ending = ".json") {
	std::set<std::string> files; // as resources are named
	if (std::filesystem::exists(Data() / folder))
		for (auto& entry : std::filesystem::recursive_directory_iterator(Data() / folder))
			if (entry.path().extension() == ending && entry.path().stem() != "scenes")
				files.insert(entry.path().lexically_relative(Data()).replace_extension().generic_string());
	return files;
}

// As its author wrote it. An unreadable one is a problem already.
std::unique_ptr<SceneObject> Read(const std::string& file) {
	auto tree = ReadObjectFile(*LoadText(file), file);
	return tree ? std::move(tree) : std::make_unique<SceneObject>();
}

// Where things can be put, in all locations; and where a prop of the place's object takes care of them.
struct PlaceNames {
	std::set<std::string> all, answering;
	std::vector<CollisionData> rules; // shared ones, those of single things, and what props add in code

	bool IsTaken(const std::string& place) const {
		return std::ranges::any_of(rules, [&](auto& rule) { return rule.Matches(rule.m_colliderId, place); });
	}

	void LearnShared() {
		auto common = FromJson<CommonObjectCollisionData>(*LoadText("JSON/CommonObjectCollisions"));
		for (auto& type : common->m_commonObjectColsData)
			for (auto& shared : type.m_collideWith) {
				CollisionData& rule = rules.emplace_back();
				rule.m_otherColliderId = shared.m_colliderID;
				rule.m_comparisonOther = shared.m_comparisonType;
			}
	}

	void Learn(const SceneObject& tree) {
		for (auto* mover : tree.GetAllBelow<FblMoveCollider>())
			rules.insert(rules.end(), mover->m_collisionTriggers.begin(), mover->m_collisionTriggers.end());
		for (auto* place : tree.GetAllBelow<FblPlaceColliderPart>()) {
			all.insert(place->Object().name);
			auto* owner = place->Object().GetAbove<FblObject>();
			if (owner && !Own<IPlaceColliderTrigger>(*owner).empty()) answering.insert(place->Object().name);
		}
	}
};
const PlaceNames& Places();

bool IsNearly(float a, float b) { return std::fabs(a - b) < 0.011f; }
bool IsMovable(FblObject& object) { return !Own<FblDraggable>(object).empty(); }

// ---- What can be carried about

Complaint StandsStraight(FblObject& object) {
	SceneObject& root = object.Object();
	if (root.LocalAngle() != 0) return "is turned: every drop straightens it. Turn its parts instead";
	if (root.LocalScale().XY() != Vector2{1, 1}) return "isn't at scale 1: every drop returns it there";
	return {};
}

Complaint HasParts(FblObject& object) {
	SceneObject* parts = object.Object().FindChild("Parts");
	if (!parts || parts->SiblingIndex() != 0) return "has no first child \"Parts\"";
	if (parts->LocalPosition().XY() != Vector2{}) return "has its \"Parts\" away from (0, 0)";
	SceneObject* area = parts->FindChild("TapArea");
	if (!area || !area->Get<Collider2D>() || !area->Get<FblTapArea>()) return "has no \"Parts/TapArea\" for the finger";
	for (FblMoveCollider* mover : Own<FblMoveCollider>(object))
		if (!mover->Part()) return "has no move part that slides over places";
	return {};
}

Complaint IsSomething(FblObject& object) {
	for (SpriteRenderer* picture : Own<SpriteRenderer>(object))
		if (picture->sprite && !picture->sprite->path.empty()) return {};
	for (FblMoveCollider* mover : Own<FblMoveCollider>(object))
		if (mover->m_moveCollideableData.m_objectType.empty())
			return "has neither a picture nor a type: a board that no place takes";
	return {};
}

Complaint StandsOnItsBottom(FblObject& object) {
	BoxCollider2D* bottom = object.m_bottom;
	SceneObject& root = object.Object();
	if (!bottom) return "has no bottom box to stand on";
	if (bottom->Object().Parent() != &root) return "has a bottom box that isn't the root's own child";
	if (bottom->offset != Vector2{}) return "has a bottom box with an offset: falls are measured from its object";
	if (!IsNearly(bottom->size.y, Constants::BottomGHeight))
		return Amount("has a bottom box ", bottom->size.y, " high, not 0.1");

	SceneObject* parts = root.FindChild("Parts");
	std::vector<SpriteRenderer*> sprites;
	if (parts) FblUtils::GetSpritesInTransform(*parts, sprites, "sample");
	PartData picture(root, parts, sprites);
	if (picture.m_size == Vector2{}) return "has no picture in its \"Parts\"";
	Vector2 at = bottom->Object().LocalPosition().XY();
	if (root.Get<FblCharacter>()) return ""; // pictures of people share one large view box
	float wider = bottom->size.x - picture.m_size.x;
	float above = at.y - bottom->size.y / 2 - (-picture.m_partMidToObjectGap.y - picture.m_halfSize.y);
	if (!IsNearly(at.x, 0)) return Amount("has its bottom box ", at.x, " right of its root", " left of its root");
	if (!IsNearly(wider, 0)) return Amount("has a bottom box ", wider, " wider than its picture", " narrower than it");
	if (!IsNearly(above, 0))
		return Amount("has its bottom box ", above, " above its picture's lower edge", " below it");
	if (std::fabs(picture.m_partMidToObjectGap.y) > picture.m_halfSize.y + 0.01f)
		return "has its root outside its picture, and would float there";
	return {};
}

Complaint IsGrabbedNearItsBottom(FblObject& object) {
	SceneObject* area = object.Object().Find("Parts/TapArea");
	auto* collider = area ? area->Get<Collider2D>() : nullptr;
	if (!collider || !object.m_bottom) return {};
	float below = object.m_bottom->WorldBounds().Min().y - collider->WorldBounds().Min().y;
	if (below < -0.65f)
		return Amount("has a tap area ", -below, " above its bottom: it is grabbed by its upper part alone");
	return below > 0.5f ? Amount("has a tap area ", below, " below its bottom: grabbed there, it slides away") : "";
}

const FblCommonObjectCollisionDataChecker& CommonRules() {
	static const FblCommonObjectCollisionDataChecker rules(
		*FromJson<CommonObjectCollisionData>(*LoadText("JSON/CommonObjectCollisions")));
	return rules;
}

Complaint CanBeThrownAway(FblObject& object) {
	for (FblMoveCollider* mover : Own<FblMoveCollider>(object))
		if (CommonRules().CheckInheritance(mover->m_moveCollideableData.m_objectType, ObjectType::Holdable) &&
			Own<IIgnoreTrash>(object).empty() &&
			(Own<FblDestroyable>(object).empty() || Own<FblStickableCore>(object).empty()))
			return "is Holdable, so the bin takes it: it needs an FblDestroyable and an FblStickable";
	return {};
}

Complaint IsEatenAsPaper(FblObject& object) {
	for (FblMoveCollider* mover : Own<FblMoveCollider>(object))
		if (CommonRules().CheckInheritance(mover->m_moveCollideableData.m_objectType, ObjectType::Paper) &&
			Own<FblPaper>(object).empty())
			return "is Paper, so a shredder takes it: without an FblPaper it stays in its throat";
	return {};
}

Complaint GetsIntoTheCauldron(FblObject& object) {
	if (Own<FblWitchcraftMaterial>(object).empty()) return {};
	for (FblMoveCollider* mover : Own<FblMoveCollider>(object))
		for (ObjectType type : {ObjectType::Toy, ObjectType::Food})
			if (CommonRules().CheckInheritance(mover->m_moveCollideableData.m_objectType, type)) return {};
	return "is an ingredient, but neither a Toy nor Food: no \"MaterialPlace\" takes it";
}

// ---- Everything

Complaint LiesOnItsLayers(FblObject& object) {
	auto wrong = [](Component& part, const char* layer) {
		bool isWrong = part.Object().layer != LayerOf(layer);
		return isWrong ? "has \"" + part.Object().name + "\" on another layer than \"" + layer + "\"" : Complaint();
	};
	Complaint found;
	if (object.m_bottom) found += wrong(*object.m_bottom, "Ignore Raycast");
	for (auto* part : Own<FblSurfacePart>(object)) found += wrong(*part, "Surface");
	for (auto* part : Own<FblPlaceColliderPart>(object)) found += wrong(*part, "Collider");
	for (auto* part : Own<FblMoveColliderPart>(object)) found += wrong(*part, "Collider");
	if (Own<FblMainCameraMover>(object).empty())
		for (auto* area : Own<FblTapArea>(object)) found += wrong(*area, "UserInput");
	return found;
}

// A rule is shared, or belongs to one kind of thing. Fruit grows in its place.
Complaint HasPlacesThatTakeThings(FblObject& object) {
	if (object.Object().Get<FblPlant>()) return {};
	for (auto* place : Own<FblPlaceColliderPart>(object))
		if (const std::string& name = place->Object().name; place->Object().IsSelfActive() && !Places().IsTaken(name))
			return "has a place \"" + name + "\" that no rule in CommonObjectCollisions.json names: nothing goes there";
	return {};
}

// A second stick or cone would hide the one that the machine looks after.
Complaint HoldsOneThing(FblObject& object) {
	static const char* const forOne[] = {"CottonCandyStickPlace", "CandyPlace", "IceFruitPlace", "IcePlace",
		"ScoopPoint", "AddToppingPlace", "SodaGlassPlaceColliderPart"};
	for (auto* collider : Own<FblPlaceCollider>(object))
		for (auto& place : collider->m_unmoveCollideableData)
			for (std::string name : forOne)
				if (place.m_unmoveColliderPart && place.m_unmoveColliderPart->Object().name.starts_with(name) &&
					place.m_maxFblObjectChild != 1)
					return "has a place \"" + name + "\" for one thing, without m_maxFblObjectChild 1";
	return {};
}

// A save names places by their paths.
Complaint TellsItsPlacesApart(FblObject& object) {
	std::set<std::string> paths;
	for (auto* part : Own<FblUnmoveColliderPart>(object))
		if (!paths.insert(part->Object().Path()).second)
			return "has two places \"" + part->Object().name + "\": what lies in one comes back in the other";
	return {};
}

Complaint ShowsWhatItHolds(FblObject& object) {
	for (auto* part : Own<FblUnmoveColliderPart>(object)) {
		const std::string& name = part->Object().name;
		if (!part->Object().Get<SortingGroup>())
			return "has \"" + name + "\" without a sorting group: what it holds mixes with the things around";
		auto* place = dynamic_cast<FblPlaceColliderPart*>(part);
		if (place && name.ends_with(Constants::SurfaceColliderName) && !place->m_surfacePart)
			return "has \"" + name + "\" without its m_surfacePart, where things land";
	}
	return {};
}

Complaint KeepsItsSize(FblObject& object) {
	for (auto* stickable : Own<FblStickableCore>(object))
		for (auto& stick : stickable->m_stickEvs)
			if (stick.m_scaleTo == Vector2{})
				return "has a stick entry \"" + stick.m_eventId + "\" without m_scaleTo [1, 1]";
	return {};
}

// A rule that is more than a trigger takes the object out of the hand: somebody must bring it to rest.
Complaint ComesToRest(FblObject& object) {
	for (FblMoveCollider* mover : Own<FblMoveCollider>(object))
		for (CollisionData& rule : mover->m_collisionTriggers) {
			BaseSenderEv submit(rule.m_senderEv.m_eventId + "_submit");
			bool isAnswered = rule.m_isTrigger || rule.m_otherColliderId.ends_with(Constants::SurfaceColliderName) ||
				!Own<IMoveColliderTrigger>(object).empty();
			for (auto* stickable : Own<FblStickableCore>(object))
				isAnswered |= FirstMatch(stickable->m_stickEvs, submit, EventScope::Internal) != nullptr;
			for (auto& place : Places().answering) isAnswered |= rule.Matches(rule.m_colliderId, place);
			if (!isAnswered)
				return "would hang in the air over \"" + rule.m_otherColliderId + "\": no stick entry, no prop answers";
		}
	return {};
}

// ---- Names that authors write

// The texts in a component's fields, with the names of the fields; and the templates that they point to.
class Names : public Fields {
public:
	std::set<std::pair<std::string, std::string>> texts;
	std::vector<const SceneObject*> templates;

	using Fields::Value;
	void Value(std::string& v) override { texts.insert({m_fields.back(), v}); }
	void Value(RefField&& v) override {
		auto* object = dynamic_cast<const SceneObject*>(v.Get());
		if (object && !TemplatePath(*object).empty()) templates.push_back(object);
	}
	void Value(bool&) override {}
	void Value(int&) override {}
	void Value(float&) override {}
	void Value(double&) override {}
	void Value(Vector2&) override {}
	void Value(Vector3&) override {}
	void Value(Color&) override {}
	void Value(Color32&) override {}
	void Value(SpritePtr&) override {}
	void Value(MaterialPtr&) override {}
	void Value(AudioClipPtr&) override {}
	void Named(int&, std::span<const char* const>) override {}
	bool Enter(const char* name) override { return m_fields.push_back(name), true; }
	void Leave() override { m_fields.pop_back(); }
	size_t BeginList(size_t size) override { return size; }
	void Entry(size_t) override { m_fields.push_back(m_fields.back()); }

private:
	std::vector<std::string> m_fields;
};

Complaint IsTween(FblObject& object, const std::string& id) {
	bool isThere = std::ranges::any_of(Own<ITween>(object), [&](ITween* tween) {
		return StringExt::IsEqual(tween->TweenId(), id) || tween->TweenId() == "tw_press" + id; // of several buttons
	});
	return isThere ? "" : "names a tween \"" + id + "\" that it doesn't have";
}

Complaint IsSound(FblObject&, const std::string& name) {
	return LoadClip("Sfx/" + name, Missing::IsFine) ? "" : "names a sound \"" + name + "\" that isn't there";
}

// A door to a place that is still to come says so; with a wrong id it would say so for ever.
Complaint IsLocation(FblObject&, const std::string& id) {
	bool isKnown = std::ranges::count(Constants::Scenes(), StringExt::ToLower(id), &Constants::SceneData::m_name) ||
		!ResourceFile("Scenes/" + id, ".json").empty();
	return isKnown ? "" : "leads to \"" + id + "\", which is no location";
}

Complaint IsSubPart(FblObject& object, const std::string& name) {
	for (auto* part : Own<FblMoveColliderSubPart>(object))
		if (part->Object().name == name) return {};
	return "names a smaller box \"" + name + "\" that it doesn't have";
}

Complaint IsPlace(FblObject&, const std::string& name) {
	auto fits = [&](const std::string& place) {
		return StringExt::ToLower(place).find(StringExt::ToLower(name)) != std::string::npos;
	};
	return std::ranges::any_of(Places().all, fits) ? "" : "names a place \"" + name + "\" that is nowhere";
}

// What is made while playing is made again on the next visit, from the path that it carries.
Complaint IsMadeAgain(const SceneObject* original, const std::string& path) {
	if (!original) return "names a template \"" + path + "\" that isn't there";
	auto* own = original->Get<PrefabPath>();
	return own && (own->IsEmpty() || own->ResourcePath() == path)
		? ""
		: "makes \"" + path + "\", which lacks a PrefabPath: it would be gone on the next visit";
}
Complaint IsTemplate(FblObject&, const std::string& path) {
	return IsMadeAgain(
		LoadTemplate(Constants::ResourceObjects + path, Missing::IsFine), Constants::ResourceObjects + path);
}
// One template, or the first of those that end with a letter.
Complaint IsOneOrSeveralTemplates(FblObject& object, const std::string& path) {
	bool isOne = LoadTemplate(Constants::ResourceObjects + path, Missing::IsFine);
	return IsTemplate(object, isOne ? path : path + "A");
}

const struct {
	const char* field; // a part of its name, in lower case
	Complaint (*check)(FblObject&, const std::string&);
} namesToCheck[] = {{"tween", IsTween}, {"sfx", IsSound}, {"sound", IsSound}, {"sceneid", IsLocation},
	{"needsubpart", IsSubPart}, {"placepartname", IsPlace}, {"othercolliderid", IsPlace}, {"changeinto", IsTemplate},
	{"piepath", IsTemplate}, {"result", IsTemplate}, {"prefabpath", IsOneOrSeveralTemplates}};

// A class's own default may be missing.
Complaint NamesWhatIsThere(FblObject& object) {
	for (Component* component : Own<Component>(object)) {
		const ClassInfo* info = FindClass(ClassName(*component));
		if (!info) continue;
		Names names, defaults;
		component->Authored(names);
		info->make()->Authored(defaults);
		for (auto& entry : names.texts)
			for (auto& [field, check] : namesToCheck) {
				if (entry.second.empty() || defaults.texts.contains(entry)) continue;
				std::string name = StringExt::ToLower(entry.first);
				if (name.find(field) == std::string::npos) continue;
				if (name.ends_with("prefix") || name.ends_with("suffix")) continue; // a piece of a name
				Complaint complaint = check(object, entry.second);
				if (!complaint.empty()) return complaint;
			}
		for (const SceneObject* original : names.templates)
			if (Complaint complaint = IsMadeAgain(original, TemplatePath(*original)); !complaint.empty())
				return complaint;
	}
	return {};
}

using ObjectRule = Complaint (*)(FblObject&);
const ObjectRule movableRules[] = {StandsStraight, HasParts, IsSomething, StandsOnItsBottom, IsGrabbedNearItsBottom,
	CanBeThrownAway, IsEatenAsPaper, GetsIntoTheCauldron};
const ObjectRule objectRules[] = {HoldsOneThing, TellsItsPlacesApart, LiesOnItsLayers, HasPlacesThatTakeThings,
	ShowsWhatItHolds, KeepsItsSize, ComesToRest, NamesWhatIsThere};

void CheckObjects(SceneObject& tree) {
	auto check = [](ObjectRule rule, FblObject& object) {
		if (Complaint complaint = rule(object); !complaint.empty()) ReportProblem(complaint, &object.Object());
	};
	std::set<std::string> names;
	for (FblObject* object : tree.GetAllBelow<FblObject>()) {
		const std::string& name = object->Object().name;
		if (!names.insert(name).second)
			ReportProblem("has a name that another thing has, too: it stays dead", &object->Object());
		if (IsMovable(*object))
			for (ObjectRule rule : movableRules) check(rule, *object);
		for (ObjectRule rule : objectRules) check(rule, *object);
	}
}

// ---- The frame of a location, as it runs

struct Frame {
	SceneObject& top;
	SceneObject& content;
	SceneObject* Group(const char* name) const { return content.FindChild(name); }
};

Complaint HasItsGroups(const Frame& frame) {
	if (frame.content.Get<FblObject>())
		return "\"GameContent\" is a scene object: all props would be siblings for events";
	auto* sorting = frame.content.Get<SortingGroup>();
	if (!sorting) return "\"GameContent\" has no sorting group: the hundredth prop would cover the dragged one";
	int last = INT_MIN;
	for (const char* name : {"GameplayGroup", "FrontGroup", "NavigationGroup"}) {
		SceneObject* group = frame.Group(name);
		auto* order = group ? group->Get<SortingGroup>() : nullptr;
		if (!order || order->order <= last)
			return "\"" + std::string(name) + "\" isn't drawn in front of the group before it";
		last = order->order;
		bool isObject = group->Get<FblObject>();
		if (isObject != (group->name == "FrontGroup"))
			return "only \"FrontGroup\" is a scene object, not \"" + group->name + "\"";
	}
	return {};
}

Complaint KeepsWhatItHolds(const Frame& frame) {
	SceneObject* ways = frame.Group("NavigationGroup");
	return ways && ways->GetBelow<FblUnmoveColliderPart>()
		? "\"NavigationGroup\" has places for things, but only what is in \"GameplayGroup\" is saved"
		: "";
}

Complaint HasItsLayers(const Frame& frame) {
	for (const char* name : {"DragLayer", "TrashedPool"}) {
		SceneObject* layer = frame.top.FindChild(name);
		if (!layer || !layer->Get<FblObject>())
			return "there is no scene object \"" + std::string(name) + "\" beside the content";
		if (layer->Position().XY() != Vector2{} || layer->Scale().XY() != Vector2{1, 1} || layer->Angle() != 0)
			return "\"" + layer->name + "\" isn't at the origin, unturned, at scale 1";
	}
	return frame.top.FindChild("TrashedPool")->IsActive() ? "\"TrashedPool\" is active" : "";
}

struct Floor {
	FblSurfacePart* part;
	Bounds bounds;
	bool isBorder, isWater;
};

// The surfaces that stay where they are.
std::vector<Floor> FloorsOf(const Frame& frame) {
	std::vector<Floor> floors;
	for (FblSurface* surface : frame.content.GetAllBelow<FblSurface>())
		for (auto& data : surface->m_unmoveCollideableData) {
			auto* part = dynamic_cast<FblSurfacePart*>(data.m_unmoveColliderPart.Get());
			auto* box = part ? part->Object().Get<BoxCollider2D>() : nullptr;
			if (box && part->Object().IsActive() && !part->Object().GetAbove<FblDraggable>())
				floors.push_back({part, box->WorldBounds(), data.m_isBottomScreenBorder, data.m_isWaterSurface});
		}
	return floors;
}

Complaint HasOneArea(const Frame& frame) {
	auto movers = frame.content.GetAllBelow<FblMainCameraMover>();
	auto* box = movers.size() == 1 ? movers[0]->Object().Get<BoxCollider2D>() : nullptr;
	if (!box) return "there must be one camera mover, whose box outlines the area";
	Bounds area = box->WorldBounds();
	if (!IsNearly(area.center.x, 0) || !IsNearly(area.center.y, 0))
		return "the camera mover's box isn't centred on (0, 0)";

	int grounds = 0;
	for (Floor& floor : FloorsOf(frame)) {
		if (!floor.isBorder || floor.isWater || std::fabs(floor.bounds.center.x) > 1) continue;
		grounds++;
		if (floor.bounds.size.x < area.size.x - 0.02f)
			return Amount(
				"the ground is ", area.size.x - floor.bounds.size.x, " narrower than the area: things fall beside it");
	}
	return grounds == 1 ? ""
						: "there must be one dry ground (m_isBottomScreenBorder) in the middle: it catches every fall";
}

// Things are put down anywhere on a floor, so what lies in it is never reached, unless a place leads there.
Complaint HasReachableSurfaces(const Frame& frame) {
	auto floors = FloorsOf(frame);
	for (auto* place : frame.content.GetAllBelow<FblPlaceColliderPart>())
		std::erase_if(floors, [&](Floor& floor) { return place->m_surfacePart == floor.part; });
	for (Floor& floor : floors)
		for (Floor& other : floors) {
			Vector3 min = other.bounds.Min(), max = other.bounds.Max();
			if (!floor.isBorder || other.isBorder || max.x < floor.bounds.Min().x || min.x > floor.bounds.Max().x)
				continue;
			if (max.y > floor.bounds.Min().y && max.y <= floor.bounds.Max().y)
				return "nothing ever lands on \"" + other.part->Object().Path() +
					"\": its upper edge lies in the floor";
		}
	return {};
}

Complaint TakesBackWhatItGives(const Frame& frame) {
	for (auto* draggable : frame.content.GetAllBelow<FblDraggable>(Search::ActiveOnly)) {
		const FblObject& thing = *draggable->Owner();
		const SceneObject& place = *thing.Object().Parent();
		if (std::isdigit(thing.Object().name[0])) continue; // made while playing: a fruit that grew there
		auto* mover = thing.GetFblComponent<FblMoveCollider>();
		bool fits = mover && std::ranges::any_of(mover->m_collisionTriggers, [&](const CollisionData& rule) {
			return StringExt::Matches(place.name, rule.m_otherColliderId, rule.m_comparisonOther);
		});
		if (place.Get<FblPlaceColliderPart>() && !fits)
			return "\"" + thing.Object().name + "\" can't be put back into \"" + place.Path() + "\"";
		auto* board = place.Get<FblSurfacePart>();
		if (!board || !thing.Bottom()) continue;
		const BoxCollider2D& top = *board->GetCollider2D();
		if (thing.Bottom()->Box2D()->size.x > top.size.x)
			return "\"" + thing.Object().name + "\" is wider than \"" + place.Path() + "\": it can't be put back there";
		if (std::fabs(thing.RootTransform().LocalPos().x - top.offset.x) > top.size.x / 2)
			return "\"" + thing.Object().name + "\" lies past the end of \"" + place.Path() + "\"";
	}
	return {};
}

Complaint HasMusic(const std::string& location) {
	auto* music = KesEngine::Instance()->GetSystem<AudioSystem>()->GetManager<BgmManager>();
	return location.empty() || !music->CurrentBGM().empty() ? "" : "has no music in Prefabs/Systems/Audio.json";
}

void CheckFrame(SceneObject& top, const std::string& location) {
	if (Complaint complaint = HasMusic(location); !complaint.empty()) ReportProblem(complaint);
	SceneObject* content = top.FindChild("GameContent");
	if (!content) return ReportProblem("there is no \"GameContent\"");
	for (auto rule :
		{HasItsGroups, KeepsWhatItHolds, HasItsLayers, HasOneArea, HasReachableSurfaces, TakesBackWhatItGives})
		if (Complaint complaint = rule({top, *content}); !complaint.empty()) ReportProblem(complaint);
}

// Somebody sits on each chair in turn: a finger must find a spot of them, or nobody gets them off again.
void CheckSeats(World& world) {
	auto* game = world.Top().GetBelow<FblGameController>();
	if (!game || game->AllCharactersInScene().empty()) return;
	SceneObject &person = game->AllCharactersInScene().front()->Object(), &camera = game->m_mainCamera->Object();
	person.SetActive(true);
	person.Get<FblObject>()->IsInCharPanel = false;
	for (auto* seat : game->ObjectsRoot()->GetAllBelow<FblPlaceColliderPart>(Search::ActiveOnly)) {
		SceneObject& place = seat->Object();
		FblUnmoveCollider* collider = seat->GetFblUnmoveCollider();
		if (!IsSeat(place.name) || !collider || !collider->IsAccessible()) continue;
		person.SetParent(&place);
		person.SetLocalScale({1, 1, 1});
		person.SetLocalPosition(Vector2{0, 1});
		camera.SetPosition({person.Position().x, camera.Position().y, camera.Position().z});
		try {
			PlayScript(world).WhereIs(person.name);
		} catch (const PlayError& error) {
			ReportProblem(std::string("whoever sits there stays there: ") + error.what(), &place);
		}
	}
}

// Whose seat is gone waits in the panel, and the place greets nobody with them.
void CheckInhabitants(World& world, const std::string& location) {
	auto people = FromJson<FblCharacterDefaultSceneData>(*LoadText("JSON/Characters/DefaultCharacterScene"));
	auto* here = people->GetScene(location);
	if (!here) return;
	for (auto& person : here->m_defaultCharList) {
		SceneObject* body = world.Find(person.m_characterID);
		auto* character = body ? body->Get<FblCharacter>() : nullptr;
		if (!character || character->CurrentScene != location)
			ReportProblem(person.m_characterID + " isn't there on the first day");
	}
}

// ---- Pictures

// All that stands between quotes, in the data and in the code. Paths of pictures may begin below "Sprites/".
std::set<std::string> Texts() {
	const std::string sprites = Constants::ResourcesSprite;
	std::set<std::string> texts, endings{".json", ".cpp", ".h"};
	for (const char* folder : {"app", "data", "engine", "framework", "outreach", "props", "roleplay"})
		for (auto& entry : std::filesystem::recursive_directory_iterator(Data().parent_path() / folder)) {
			if (!endings.contains(entry.path().extension())) continue;
			std::ifstream file(entry.path());
			for (std::string text; std::getline(file, text, '"');)
				texts.insert(text.starts_with(sprites) ? text : sprites + text);
		}
	return texts;
}

// By its path, or by how the paths of several begin: "Street/paint-bucket-". Some short forms look for more pictures.
bool IsNamed(const std::string& picture, const std::set<std::string>& texts) {
	static const std::set<std::string> more{"-open", "-front", "-mouth-open", "-eyes-closed", "-1", "-2"};
	size_t folder = picture.find('/', picture.find('/') + 1); // "Sprites/Street/"
	for (size_t end = picture.size(); end > folder; end--) {
		std::string begin = picture.substr(0, end), rest = picture.substr(end);
		bool isWhole = rest.find_first_not_of("0123456789") == rest.npos; // up to its number, if it has one
		if ((isWhole || more.contains(rest) || begin.ends_with('-') || begin.ends_with('/')) && texts.contains(begin))
			return true;
	}
	return false;
}

// ---- The tests

void Open(World& world, const std::string& scene, const std::string& location) {
	world.LoadScene("Menu");
	KesEngine::Instance()->GetSystem<AudioSystem>()->GetManager<BgmManager>()->Stop(-1);
	KesEngine::Instance()->GetSystem<GamePersisters>()->GetPersister<FblPersister>()->GameSceneName = location;
	world.LoadScene(scene);
}

// Each place to play in, started once: what can be done there, and what is wrong with it.
struct Started {
	PlaceNames places;
	std::map<std::string, std::vector<std::string>> problems; // by file

	Started() {
		places.LearnShared();
		for (auto& file : FilesIn("Prefabs/Objects")) places.Learn(*Read(file));
		const char* only = std::getenv("PLACE"); // of all others it's enough to know what they consist of
		for (auto& file : FilesIn("Locations")) {
			std::string name = file.substr(file.find('/') + 1);
			if (only && name != only) places.Learn(*Read(file));
			else Start(file, "Gameplay", name);
		}
		for (auto& file : only ? std::set<std::string>() : FilesIn("Scenes")) {
			std::string name = file.substr(file.find('/') + 1);
			if (name != "Gameplay" && Read(file)->GetBelow<FblGameController>()) Start(file, name, "");
		}
	}

	void Start(const std::string& file, const std::string& scene, const std::string& location) {
		ForgetProblems();
		World world;
		Open(world, scene, location);
		world.Run(1);
		CheckFrame(world.Top(), location);
		places.Learn(world.Top());
		CheckInhabitants(world, location);
		CheckSeats(world);
		problems[file] = Problems();
	}
};
const Started& AllStarted() {
	static const Started started;
	return started;
}
const PlaceNames& Places() { return AllStarted().places; }

struct Game {
	std::string folder = std::filesystem::temp_directory_path() / ("content-" + std::to_string(getpid()));

	Game() {
		static const bool isRegistered = (RegisterGame(), true);
		(void)isRegistered;
		std::filesystem::remove_all(folder); // nobody has been there yet
		SetDataFolder(folder);
		AllStarted();
		ForgetTemplates();
		ForgetProblems();
	}
	~Game() { WaitForFileWork(), std::filesystem::remove_all(folder); }

	// What was noted since, and what the game itself notes, is what fails.
	void ExpectNoProblems(const std::string& file) {
		for (auto& problem : Problems()) FAIL_CHECK((problem.starts_with(file) ? "" : file + ": "), problem);
		ForgetProblems();
	}
};

TEST_CASE("templates keep the authoring rules") {
	if (std::getenv("PLACE")) return; // its file has its templates in it; those of others want what their places tell
	Game game;
	for (auto& file : FilesIn("Prefabs/Objects")) {
		CheckObjects(*Read(file));
		game.ExpectNoProblems(file);
	}
	for (const char* folder : {"Prefabs/Particles", "Prefabs/NonFblObjects"})
		for (auto& file : FilesIn(folder)) {
			if (!Read(file)->Get<SortingGroup>()) ReportProblem("an effect needs a sorting group on its root");
			game.ExpectNoProblems(file);
		}
}

TEST_CASE("every picture is named somewhere, or nobody ever sees it") {
	const auto texts = Texts();
	CHECK(texts.contains("Sprites/Playroom/gift"));
	for (auto& picture : FilesIn("Sprites", ".svg")) {
		bool isFolderNamed = std::ranges::any_of(std::array{"Characters/", "Photos/", "SetAnimal/"},
			[&](const char* folder) { return picture.starts_with(Constants::ResourcesSprite + std::string(folder)); });
		if (!isFolderNamed && !IsNamed(picture, texts)) FAIL_CHECK(picture);
	}
}

TEST_CASE("food fits on a plate, unless it has a dish of its own") {
	Game game;
	const std::set<std::string> inDishes{"BananaSplit", "BeefSpaggethi", "Cake", "Pie", "PumpkinPie",
		"SausageSpaggethi", "SeafoodSpaggethi", "Spaggethi", "Spaghetti"};
	float plate = Read("Prefabs/Objects/Kitchen/Plate")->FindChild("Top")->Get<BoxCollider2D>()->size.x;
	for (auto& file : FilesIn("Prefabs/Objects/Foods")) {
		auto food = Read(file);
		if (!inDishes.contains(food->name) && food->Get<FblObject>()->m_bottom->size.x > plate) FAIL_CHECK(file);
	}
}

TEST_CASE("what sticks or destroys things itself isn't helped by the shared rules") {
	Game game;
	auto rules = FromJson<CommonObjectCollisionData>(*LoadText("JSON/CommonObjectCollisions"));
	for (auto& type : rules->m_commonObjectColsData)
		for (auto& entry : type.m_collideWith)
			if (entry.m_colliderID == Constants::ColliderGarbage || entry.m_colliderID == Constants::ColliderCharPanel)
				CHECK_MESSAGE(entry.m_handleOwnStick, entry.m_colliderID);
}

TEST_CASE("locations, and scenes to play in, keep the authoring rules and run") {
	Game game;
	for (auto& [file, problems] : AllStarted().problems) {
		CheckObjects(*Read(file));
		for (auto& problem : problems) ReportProblem(problem);
		game.ExpectNoProblems(file);
	}
}

// Finds its place by itself.
class Magnet : public FblComponentActive {
	void InitComponent() override {
		Owner()->GetFblComponent<FblMoveCollider>()->m_collisionTriggers.emplace_back().m_otherColliderId = "IronPlace";
	}
};
COMPONENT(Magnet)

TEST_CASE("a started location tells what props do in code, and that it is silent") {
	Game game;
	AddTextResource("Locations/halloween5", R"({ "children": [{ "name": "GameplayGroup", "children": [
		{ "name": "Magnet", "Movable": {}, "Magnet": {} } ] }] })");
	World world;
	Open(world, "Gameplay", "halloween5");
	PlaceNames places;
	places.Learn(world.Top());
	CHECK(places.IsTaken("IronPlace"));
	CHECK(HasMusic("halloween5") != "");
}

TEST_CASE("a thing in a location may differ from its template") {
	Game game;
	AddTextResource("Prefabs/Objects/Egg", R"({ "Movable": {}, "PrefabPath": { "m_path": "Egg" } })");
	AddTextResource("Locations/halloween6", R"({ "children": [{ "name": "GameplayGroup", "children": [
		{ "name": "GoldenEgg", "like": "Prefabs/Objects/Egg", "tag": "golden" } ] }] })");
	World world;
	Open(world, "Gameplay", "halloween6");
	auto* egg = world.Top().GetBelow<FblDraggable>();
	REQUIRE(egg);
	CHECK(egg->Object().tag == "golden");
}

TEST_CASE("broken content is found") {
	if (std::getenv("PLACE")) return; // what is wrong there would stand among all this
	Game game;
	struct {
		const char *thing, *complaint; // none: there is nothing to say
	} cases[] = {
		{R"("Movable": { "type": ["Toy"] })", nullptr},
		{R"("Movable": { "type": ["Paper"] })", "stays in its throat"},
		{R"("Movable": {})", "neither a picture nor a type"},
		{R"("Movable": {}, "angle": 10)", "is turned"},
		{R"("Movable": {}, "children": [{ "name": "Bottom", "at": [0, -0.32] }])",
			"0.13 above its picture's lower edge"},
		{R"("Movable": {}, "children": [{ "name": "Bottom", "layer": "Surface" }])",
			"on another layer than \"Ignore Raycast\""},
		{R"("Movable": {}, "children": [{ "name": "Parts", "children": [{ "name": "TapArea", "at": [0, -0.7] }] }])",
			"has a tap area 0.70 below its bottom"},
		{R"("Movable": {}, "children": [{ "name": "Parts", "children": [{ "name": "TapArea", "at": [0, 0.7] }] }])",
			"has a tap area 0.70 above its bottom"},
		{R"("FblObject": {}, "FblDraggable": {})", "has no first child \"Parts\""},
		{R"("Movable": {}, "FblMoveCollider": { "m_collisionTriggers": [{ "m_otherColliderId": "PegPlace" }] })",
			"would hang in the air over \"PegPlace\""},
		{R"("Movable": {}, "FblStickable": { "m_stickEvs": [{ "m_eventId": "ev_peg_submit" }] })", "without m_scaleTo"},
		{R"("Fixture": {}, "Places": { "parts": [{ "name": "ShelfSurfaceCol" }] })", "without its m_surfacePart"},
		{R"("Fixture": {}, "Places": { "parts": [{ "name": "PegPlace" }, { "name": "PegPlace" }] })",
			"has two places \"PegPlace\""},
		{R"("Fixture": {}, "FblTapToggleTween": { "m_tweenTrue": "tw_nowhere" })", "a tween \"tw_nowhere\""},
		{R"("Fixture": {}, "FblTapToPlaySfx": { "m_sfxList": ["silence"] })", "a sound \"silence\""},
		{R"("Fixture": {}, "FblGameNavigation": { "m_sceneID": "gardn" })", "leads to \"gardn\""},
		{R"("Fixture": {}, "children": [{ "Fixture": {} }])", "has no name"},
		{R"("Fixture": {}, "Places": { "parts": [{ "name": "NowherePlace" }] })", "no rule in CommonObjectCollisions"},
		{R"("Fixture": {}, "FblTapPuff": { "m_changeInto": "Nobody" })", "a template \"Prefabs/Objects/Nobody\""},
		{R"("Fixture": {}, "FblNobody": {})", "there is no class \"FblNobody\""},
	};
	for (auto& [thing, complaint] : cases) {
		INFO(std::string(thing));
		CheckObjects(*ReadObjectFile("{ " + std::string(thing) + " }", "Broken"));
		if (!complaint) CHECK(Problems().empty());
		else
			CHECK(std::ranges::any_of(
				Problems(), [&](auto& problem) { return problem.find(complaint) != std::string::npos; }));
		ForgetProblems();
	}
}

} // namespace ContentTest
