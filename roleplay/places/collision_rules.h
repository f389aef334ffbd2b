#pragma once

// Which moving parts may meet which places, and under which event.

#include "engine/ordered.h"
#include "roleplay/model/events.h"

namespace Kestrane::Fablion {

class FblCollideable;
class FblMoveCollider;
class FblObject;
struct MoveCollideableData;
struct UnmoveCollideableData;

// What an object is; types inherit from one another in the shared collision asset. The numbers are stored.
enum class ObjectType {
	NonCommon,
	Holdable,
	Trashable,
	Food,
	Drink,
	EyeGlass,
	Puffable,
	Surface,
	Hangable,
	Cookware,
	Character,
	Hat,
	Beard,
	Bag,
	CharacterKid,
	Toothbrush,
	DrinkPitcher,
	Fish,
	Roller,
	Fruit,
	BathSponge,
	Camera,
	WaterCans,
	Seed,
	Knife,
	Plate,
	PaintSpray,
	FaceMask,
	AnimalHat,
	Topping,
	CameraFilm,
	FilmLiquid,
	PaintBucket,
	PaintRoller,
	CleaningTool,
	Detergent,
	CandleLiquid,
	Paper,
	AirportTicket,
	DrawingTool,
	PrintableCloth,
	Battery,
	StickerPaper,
	Lipstick,
	WearableClothAdult,
	WearableClothKid,
	SpecialWearableClothAdult,
	CottonCandyStick,
	CottonCandyJar,
	Key,
	WindInstrument,
	Chair,
	SleepingBag,
	Scluptor,
	Cement,
	WallTool,
	Poultry,
	MilkKettle,
	LableableBottle,
	Juicer,
	Corn,
	CleaningToolSubmitable,
	Skewer,
	SkewableFood,
	SandShovel,
	SandBucket,
	Hook,
	WafflePitcher,
	WaffleSyrup,
	Toy,
	FruitFaceMask,
	SauceKetchup,
	BedSheet,
	MonsterToy,
	FlaskMixing,
	Stamp,
	MaskerBrush,
	SmallStamp
};
std::span<const char* const> NamesOf(ObjectType);

// Where a stuck object ends.
enum class StickMode {
	Free,
	ObjectCenterToParent,
	ColliderCenterToParent,
	BottomCenterToParent,
	TransformToTransform,
	FreeForceIn
};
std::span<const char* const> NamesOf(StickMode);

// What a contact is called when its rule doesn't say, and what is heard when the thing is let go there.
inline std::string ContactEvent(const std::string& part, const std::string& place) {
	return "ev_col_" + part + "_" + place;
}
inline std::string SubmitEvent(const std::string& contact) { return contact + "_submit"; }

// The two sides of a contact.
struct OnCollideData {
	Ref<FblCollideable> m_collider;
	MoveCollideableData* m_colliderData = nullptr; // inside m_collider
	Ref<FblCollideable> m_otherCollider;
	UnmoveCollideableData* m_otherColliderData = nullptr; // inside m_otherCollider
};

struct CollisionData {
	std::string m_colliderId; // the moving part's name
	ComparisonType m_comparisonCollider = ComparisonType::Match;
	std::string m_otherColliderId; // the place part's
	ComparisonType m_comparisonOther = ComparisonType::Match;
	bool m_isTrigger = false;        // announced, never submitted
	std::string m_needSubPartCol;    // this smaller box must touch the place, too
	float m_usingBottomDistance = 0; // above 0: only with the bottom this near
	BaseSenderEv m_senderEv;

	CollisionData() = default;
	CollisionData(std::string colliderId, std::string otherId, std::string senderEv, ComparisonType comparisonOther,
		std::string needSubPartCol, float usingBottomDistance, bool isTrigger);
	bool Matches(const OnCollideData& collideData) const;
	bool Matches(const std::string& colliderId, const std::string& otherId) const;
	void List(Fields& f);
};

// ---- The shared collision asset: what common objects do at common places

struct CommonObjectCollideWith {
	std::string m_colliderID;
	ComparisonType m_comparisonType = ComparisonType::Match;
	bool m_isTrigger = false;
	bool m_handleOwnStick = false; // the object's or the place's own props stick it
	StickMode m_stickMode = StickMode::Free;
	bool m_lockPosAndRotationWhenSticking = false;
	std::string m_moveTransform, m_placeTransform; // for TransformToTransform
	Vector2 m_stickOffset;
	float m_stickRotation = 0;
	std::string m_needSubPartCol;
	float m_usingBottomDistance = 0;
	void List(Fields& f);
};

struct CommonObjectCol {
	ObjectType m_type = ObjectType::NonCommon;
	ObjectType m_inheritedFrom = ObjectType::NonCommon;
	std::vector<CommonObjectCollideWith> m_collideWith;
	void List(Fields& f);
};

struct CommonObjectCollisionData {
	std::vector<CommonObjectCol> m_commonObjectColsData;
	void List(Fields& f) { f("m_commonObjectColsData", m_commonObjectColsData); }
};

class FblCommonObjectCollisionDataChecker {
public:
	explicit FblCommonObjectCollisionDataChecker(CommonObjectCollisionData commonObjectColData);
	bool CheckInheritance(const std::vector<ObjectType>& checkedObj, ObjectType targetToCheck) const;
	bool CheckInheritance(ObjectType checkedObj, ObjectType targetToCheck) const;
	bool CheckType(const std::vector<ObjectType>& checkedObj, ObjectType targetToCheck) const;
	bool CheckType(ObjectType checkedObj, ObjectType targetToCheck) const { return checkedObj == targetToCheck; }
	const std::vector<CommonObjectCollideWith>* GetCollideWithData(ObjectType type) const;

	// Of each type, what it inherits from: the root first, itself last.
	OrderedMap<ObjectType, std::vector<ObjectType>>& InheritanceData() { return m_inheritanceData; }
	OrderedMap<ObjectType, std::vector<CommonObjectCollideWith>>& ColWith() { return m_colWith; }

private:
	const CommonObjectCol* EntryOf(ObjectType type) const;
	void RecursiveCheck(
		ObjectType toCheck, std::vector<ObjectType>& list, std::vector<CommonObjectCollideWith>& listColWith);

	CommonObjectCollisionData m_commonObjectColData;
	OrderedMap<ObjectType, std::vector<ObjectType>> m_inheritanceData;
	OrderedMap<ObjectType, std::vector<CommonObjectCollideWith>> m_colWith;
};

// Gives a move collider the rules of its types, and its object's sticking component the sticks that answer them.
class FblColliderRuntimeColAdder {
public:
	FblColliderRuntimeColAdder(
		FblMoveCollider& fblCollider, FblObject& owner, FblCommonObjectCollisionDataChecker& checker);

private:
	void Add(const std::string& col1, const std::string& col2, FblObject& owner, FblMoveCollider& fblCollider,
		const CommonObjectCollideWith& colData);
};

} // namespace Kestrane::Fablion
