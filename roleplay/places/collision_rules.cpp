#include "roleplay/places/collision_rules.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/colliders.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

std::span<const char* const> NamesOf(ObjectType) {
	static const char* const names[] = {"NonCommon", "Holdable", "Trashable", "Food", "Drink", "EyeGlass", "Puffable",
		"Surface", "Hangable", "Cookware", "Character", "Hat", "Beard", "Bag", "CharacterKid", "Toothbrush",
		"DrinkPitcher", "Fish", "Roller", "Fruit", "BathSponge", "Camera", "WaterCans", "Seed", "Knife", "Plate",
		"PaintSpray", "FaceMask", "AnimalHat", "Topping", "CameraFilm", "FilmLiquid", "PaintBucket", "PaintRoller",
		"CleaningTool", "Detergent", "CandleLiquid", "Paper", "AirportTicket", "DrawingTool", "PrintableCloth",
		"Battery", "StickerPaper", "Lipstick", "WearableClothAdult", "WearableClothKid", "SpecialWearableClothAdult",
		"CottonCandyStick", "CottonCandyJar", "Key", "WindInstrument", "Chair", "SleepingBag", "Scluptor", "Cement",
		"WallTool", "Poultry", "MilkKettle", "LableableBottle", "Juicer", "Corn", "CleaningToolSubmitable", "Skewer",
		"SkewableFood", "SandShovel", "SandBucket", "Hook", "WafflePitcher", "WaffleSyrup", "Toy", "FruitFaceMask",
		"SauceKetchup", "BedSheet", "MonsterToy", "FlaskMixing", "Stamp", "MaskerBrush", "SmallStamp"};
	return names;
}

std::span<const char* const> NamesOf(StickMode) {
	static const char* const names[] = {"Free", "ObjectCenterToParent", "ColliderCenterToParent",
		"BottomCenterToParent", "TransformToTransform", "FreeForceIn"};
	return names;
}

// ---- CollisionData

CollisionData::CollisionData(std::string colliderId, std::string otherId, std::string senderEv,
	ComparisonType comparisonOther, std::string needSubPartCol, float usingBottomDistance, bool isTrigger)
	: m_colliderId(std::move(colliderId)), m_otherColliderId(std::move(otherId)), m_comparisonOther(comparisonOther),
	  m_isTrigger(isTrigger), m_needSubPartCol(std::move(needSubPartCol)), m_usingBottomDistance(usingBottomDistance),
	  m_senderEv(std::move(senderEv)) {}

bool CollisionData::Matches(const OnCollideData& data) const {
	return data.m_colliderData && data.m_otherColliderData &&
		Matches(data.m_colliderData->ID, data.m_otherColliderData->ID);
}

bool CollisionData::Matches(const std::string& colliderId, const std::string& otherId) const {
	return StringExt::Matches(colliderId, m_colliderId, m_comparisonCollider) &&
		StringExt::Matches(otherId, m_otherColliderId, m_comparisonOther);
}

void CollisionData::List(Fields& f) {
	f("m_colliderId", m_colliderId), f("m_comparisonCollider", m_comparisonCollider);
	f("m_otherColliderId", m_otherColliderId), f("m_comparisonOther", m_comparisonOther);
	f("m_isTrigger", m_isTrigger), f("m_needSubPartCol", m_needSubPartCol);
	f("m_usingBottomDistance", m_usingBottomDistance), f("m_senderEv", m_senderEv);
}

void CommonObjectCollideWith::List(Fields& f) {
	f("m_colliderID", m_colliderID), f("m_comparisonType", m_comparisonType), f("m_isTrigger", m_isTrigger);
	f("m_handleOwnStick", m_handleOwnStick), f("m_stickMode", m_stickMode);
	f("m_lockPosAndRotationWhenSticking", m_lockPosAndRotationWhenSticking);
	f("m_moveTransform", m_moveTransform), f("m_placeTransform", m_placeTransform);
	f("m_stickOffset", m_stickOffset), f("m_stickRotation", m_stickRotation);
	f("m_needSubPartCol", m_needSubPartCol), f("m_usingBottomDistance", m_usingBottomDistance);
}

void CommonObjectCol::List(Fields& f) {
	f("m_type", m_type), f("m_inheritedFrom", m_inheritedFrom), f("m_collideWith", m_collideWith);
}

// ---- FblCommonObjectCollisionDataChecker

FblCommonObjectCollisionDataChecker::FblCommonObjectCollisionDataChecker(CommonObjectCollisionData commonObjectColData)
	: m_commonObjectColData(std::move(commonObjectColData)) {
	for (auto& entry : m_commonObjectColData.m_commonObjectColsData) {
		auto& types = m_inheritanceData[entry.m_type];
		auto& entries = m_colWith[entry.m_type];
		if (entry.m_inheritedFrom != ObjectType::NonCommon) RecursiveCheck(entry.m_inheritedFrom, types, entries);
		types.push_back(entry.m_type);
		entries.insert(entries.end(), entry.m_collideWith.begin(), entry.m_collideWith.end());
	}
}

const CommonObjectCol* FblCommonObjectCollisionDataChecker::EntryOf(ObjectType type) const {
	auto& all = m_commonObjectColData.m_commonObjectColsData;
	auto found = std::ranges::find(all, type, &CommonObjectCol::m_type);
	return found == all.end() ? nullptr : &*found;
}

void FblCommonObjectCollisionDataChecker::RecursiveCheck(
	ObjectType toCheck, std::vector<ObjectType>& list, std::vector<CommonObjectCollideWith>& listColWith) {
	const CommonObjectCol* entry = EntryOf(toCheck);
	if (!entry) return;
	if (entry->m_inheritedFrom != ObjectType::NonCommon) RecursiveCheck(entry->m_inheritedFrom, list, listColWith);
	list.push_back(toCheck);
	listColWith.insert(listColWith.end(), entry->m_collideWith.begin(), entry->m_collideWith.end());
}

bool FblCommonObjectCollisionDataChecker::CheckInheritance(ObjectType checkedObj, ObjectType targetToCheck) const {
	auto* types = checkedObj == ObjectType::NonCommon ? nullptr : m_inheritanceData.Find(checkedObj);
	return types && std::ranges::find(*types, targetToCheck) != types->end();
}

bool FblCommonObjectCollisionDataChecker::CheckInheritance(
	const std::vector<ObjectType>& checkedObj, ObjectType target) const {
	return std::ranges::any_of(checkedObj, [&](ObjectType type) { return CheckInheritance(type, target); });
}

bool FblCommonObjectCollisionDataChecker::CheckType(
	const std::vector<ObjectType>& checkedObj, ObjectType target) const {
	return std::ranges::find(checkedObj, target) != checkedObj.end();
}

const std::vector<CommonObjectCollideWith>* FblCommonObjectCollisionDataChecker::GetCollideWithData(
	ObjectType type) const {
	const CommonObjectCol* entry = EntryOf(type);
	return entry ? &entry->m_collideWith : nullptr;
}

// ---- FblColliderRuntimeColAdder

// A rule that is there already, authored or of an earlier type, wins over later ones for the same place.
FblColliderRuntimeColAdder::FblColliderRuntimeColAdder(
	FblMoveCollider& fblCollider, FblObject& owner, FblCommonObjectCollisionDataChecker& checker) {
	FblMoveColliderPart* part = fblCollider.Part();
	if (!part) return;
	for (ObjectType type : fblCollider.m_moveCollideableData.m_objectType) {
		auto* entries = type == ObjectType::NonCommon ? nullptr : checker.ColWith().Find(type);
		if (!entries) continue;
		for (auto& entry : *entries) {
			auto isKnown = [&](const CollisionData& rule) { return rule.m_otherColliderId == entry.m_colliderID; };
			if (std::ranges::none_of(fblCollider.m_collisionTriggers, isKnown))
				Add(part->Object().name, entry.m_colliderID, owner, fblCollider, entry);
		}
	}
}

void FblColliderRuntimeColAdder::Add(const std::string& col1, const std::string& col2, FblObject& owner,
	FblMoveCollider& fblCollider, const CommonObjectCollideWith& data) {
	std::string id = ContactEvent(col1, col2);
	fblCollider.m_collisionTriggers.emplace_back(
		col1, col2, id, data.m_comparisonType, data.m_needSubPartCol, data.m_usingBottomDistance, data.m_isTrigger);
	if (data.m_isTrigger || data.m_handleOwnStick || data.m_colliderID.ends_with(Constants::SurfaceColliderName))
		return;

	auto* stickable = owner.GetFblComponent<FblStickableCore>();
	if (!stickable) return;
	StickableEv stick(SubmitEvent(id), "ev_sticked_" + col1 + "_" + col2, data.m_stickOffset, data.m_stickRotation,
		data.m_stickMode, data.m_lockPosAndRotationWhenSticking);
	if (data.m_stickMode == StickMode::TransformToTransform) {
		SceneObject* parts = owner.Parts().Trans();
		if (parts && !data.m_moveTransform.empty()) stick.m_moveTransform = parts->Find(data.m_moveTransform);
		stick.m_placeTransform = data.m_placeTransform;
	}
	stickable->m_stickEvs.push_back(std::move(stick));
	stickable->m_stickSound = Constants::DefaultStickedSound;
}

} // namespace Kestrane::Fablion
