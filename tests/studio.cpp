// The studio, where people get a new look: what is saved there and what isn't, played through touches.

#include "app/studio/people_page.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/play_script.h"
#include "engine/resources.h"
#include "framework/game_persisters.h"
#include "game.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/model/prefab_path.h"
#include "roleplay/scene/persister.h"
#include <doctest/doctest.h>
#include <filesystem>

using namespace Kestrane;
using namespace Kestrane::Fablion;

namespace {

struct Studio {
	std::string folder = std::filesystem::temp_directory_path() / ("studio-" + std::to_string(getpid()));
	World world;
	PlayScript child{world};

	Studio() {
		static const bool isRegistered = (RegisterGame(), true);
		(void)isRegistered;
		std::filesystem::remove_all(folder);
		SetDataFolder(folder);
		ForgetProblems();
		Enter("CharacterCustomization");
	}
	~Studio() { WaitForFileWork(), std::filesystem::remove_all(folder); }

	void Enter(const std::string& scene) {
		world.LoadScene(scene);
		world.Run(0.5f);
	}
	void Tap(std::initializer_list<const char*> things) {
		for (const char* thing : things) child.Tap(thing), world.Run(0.2f);
	}
	template <class T> T& Persister() { return *KesEngine::Instance()->GetSystem<GamePersisters>()->GetPersister<T>(); }
	FblCharacter& Person(const char* name) { return *world.Find(name)->Get<FblCharacter>(); }

	// "hair 3, shirt 8 #ff745e ..., hat Wardrobe/Hat4"
	std::string Look(FblCharacter& person) {
		std::string look;
		for (const char* id : {"hair", "shirt"}) {
			CharacterComponent& slot = *person.View()->FindCharacterComponentBySaveID(id);
			look += id + std::string(" ") + std::to_string(slot.IsShowing() ? slot.TypeIndex() : 0) + ", ";
		}
		auto* hat = person.View()->FindWornSlot("hat")->Object().GetBelow<PrefabPath>();
		return look + (hat ? hat->m_path : "no hat");
	}
	Color32 ColorOf(FblCharacter& person, const char* id) {
		return person.View()->FindCharacterComponentBySaveID(id)->GetComponentData().m_componentColor.ToColor();
	}
	std::string File(const char* name) { return ReadFile(name).value_or(""); }
};

} // namespace

TEST_CASE("who was dressed in the studio is found so in the playroom") {
	Studio studio;
	studio.Tap({"adult3"}); // chooses her
	studio.Tap({"adult3"}); // and leads her to the mirror
	FblCharacter& model = studio.Person("AdultModel");
	CHECK(model.m_charId == "adult3");
	CHECK(studio.Look(model) == "hair 13, shirt 7, no hat");

	studio.Tap({"AdultWardrobe tab hair", "AdultWardrobe hair 6", "AdultWardrobe tab shirt", "AdultWardrobe shirt 8"});
	CHECK(studio.ColorOf(model, "shirt") == Color32{102, 186, 242}); // as it was shown
	studio.Tap({"AdultWardrobe/Colors/Cloth"});
	Color32 picked = studio.ColorOf(model, "shirt");
	CHECK(picked != Color32{102, 186, 242});
	studio.Tap({"AdultWardrobe tab hat", "AdultWardrobe hat 4"});
	CHECK(studio.Look(model) == "hair 6, shirt 8, Wardrobe/Hat4");
	studio.Tap({"TickButton"});
	CHECK(studio.Look(studio.Person("adult3")) == "hair 6, shirt 8, Wardrobe/Hat4");
	int nextNumber = studio.Persister<FblPersister>().RuntimeObjectCount();
	CHECK(
		studio.File("fbldata.txt").find("\"m_runtimeObjectCount\":" + std::to_string(nextNumber)) != std::string::npos);

	studio.Persister<FblPersister>().GameSceneName = "preschool1";
	studio.Enter("Gameplay");
	CHECK(studio.Look(studio.Person("adult3")) == "hair 6, shirt 8, Wardrobe/Hat4");
	CHECK(studio.ColorOf(studio.Person("adult3"), "shirt") == picked);
	CHECK(Problems().empty());
}

TEST_CASE("what is new is seen, and what is taken off for it uncovers what was worn before") {
	Studio studio;
	const char* model = "AdultModel";
	auto slot = [&](const char* id) -> CharacterComponent& {
		return *studio.Person(model).View()->FindCharacterComponentBySaveID(id);
	};
	auto isWorn = [&](const char* id) { return slot(id).IsShowing(); };
	SUBCASE("trousers, and no dress") {
		studio.Tap({"adult3", "adult3", "AdultWardrobe tab dress", "AdultWardrobe dress 1"});
		CHECK(isWorn("skirt"));
		CHECK(!isWorn("shirt"));
		studio.Tap({"TickButton", "adult1", "adult1", "ToPeopleButton", "adult3", "adult3"}); // he has another shirt
		studio.Tap({"AdultWardrobe tab trousers", "AdultWardrobe trousers 2"});
		CHECK(!isWorn("skirt"));
		CHECK(isWorn("shirt"));
		CHECK(isWorn("pants"));
		for (CharacterComponentUnit* part : slot("shirt").m_units)
			CHECK(part->GetSpriteRenderer()->sprite == slot("shirt").LoadSprite(part->m_filenameSuffix, 7));
		for (const char* next : {"AdultWardrobe dress 0", "AdultWardrobe dress 4"}) {
			studio.Tap({"AdultWardrobe tab dress", "AdultWardrobe dress 1", next});
			CHECK(isWorn("shirt"));
		}
		studio.Tap({"AdultWardrobe dress 1"});
		slot("pants").HideComponent(true); // as who puts on the dress of a wardrobe
		studio.Tap({"AdultWardrobe tab shirt", "AdultWardrobe shirt 8"});
		CHECK(isWorn("pants"));
	}
	SUBCASE("trousers, and a shirt for who had nothing but a dress") {
		studio.Tap({"adult2", "adult2", "AdultWardrobe tab trousers", "AdultWardrobe trousers 2"});
		CHECK(isWorn("shirt"));
		studio.Tap(
			{"AdultWardrobe tab shirt", "AdultWardrobe shirt 0", "AdultWardrobe tab coat", "AdultWardrobe coat 2"});
		CHECK(!isWorn("shirt")); // as was wished
	}
	SUBCASE("a shirt, and no closed coat; a skirt, and no apron") {
		studio.Tap({"adult10", "adult10"});
		CHECK(isWorn("coat"));
		studio.Tap({"AdultWardrobe tab shirt", "AdultWardrobe shirt 8"});
		CHECK(!isWorn("coat"));
		for (const char* apron : {"AdultWardrobe coat 3", "AdultWardrobe coat 6", "AdultWardrobe coat 7"}) {
			CAPTURE(apron);
			studio.Tap({"AdultWardrobe tab coat", apron});
			studio.Tap({"AdultWardrobe tab shirt", "AdultWardrobe shirt 8"}); // its sleeves are seen
			studio.Tap({"AdultWardrobe tab trousers", "AdultWardrobe trousers 1"});
			CHECK(isWorn("coat"));
			studio.Tap({"AdultWardrobe tab dress", "AdultWardrobe dress 4"});
			CHECK(!isWorn("coat"));
		}
	}
	SUBCASE("a shirt, and no dungarees") {
		model = "KidModel";
		studio.Tap({"kid2", "kid2"});
		slot("cloth").ChangeType(2, true);
		CHECK(!isWorn("pants"));
		studio.Tap({"KidWardrobe tab shirt", "KidWardrobe shirt 8"});
		CHECK(!isWorn("cloth"));
		CHECK(isWorn("pants"));
	}
}

TEST_CASE("new eyes are open") {
	Studio studio;
	studio.Tap({"adult3", "adult3", "AdultWardrobe tab eyes", "AdultWardrobe eyes 3"});
	CHECK(studio.Person("AdultModel").Object().Find("Parts/Head/Eyes/open")->IsActive());
}

TEST_CASE("a look can be tried out in a scene of its own") {
	Studio studio;
	AddTextResource("Scenes/TemporaryScene", R"({ "children": [ { "name": "Catwalk" } ] })");
	AddTextResource(
		"Scenes/TrialStudio", R"({ "like": "Scenes/CharacterCustomization", "children": [ { "name": "Content",
		"children": [ { "name": "Mirror", "children": [ { "name": "ResetButton",
			"FblUIButton": { "m_onSelectedEventTrigger": { "m_eventId": "ev_try" } },
			"TemporaryCharacterUISaveCustomization": {
				"m_onSaveEvent": { "m_eventId": "ev_try" }, "m_targetSaveCharacter": ["Stage/Adult/AdultModel", "Stage/Kid/KidModel"]
			} } ] } ] } ] })");
	studio.Enter("TrialStudio");
	studio.Tap({"kid1", "kid1", "KidWardrobe tab hair", "KidWardrobe hair 6", "ResetButton"});
	CHECK(studio.world.Find("Catwalk"));
	CHECK(studio.Persister<FblCharacterPersister>().GetUnitDataByID("kid1")->m_componentData[0].m_componentType == 6);
	CHECK(Problems().empty());
}

TEST_CASE("nothing of a new look stays when it's undone or left") {
	Studio studio;
	studio.Tap({"kid1"});
	studio.Tap({"kid1"});
	FblCharacter& model = studio.Person("KidModel");
	std::string before = studio.Look(model);
	auto change = [&] {
		studio.Tap({"KidWardrobe tab shirt", "KidWardrobe shirt 0", "KidWardrobe tab hat", "KidWardrobe hat 1"});
		CHECK(studio.Look(model) != before);
	};
	change();
	studio.Tap({"ResetButton"});
	CHECK(studio.Look(model) == before);
	change();
	studio.Tap({"ToPeopleButton"});
	CHECK(studio.Look(studio.Person("kid1")) == before);
	studio.Tap({"kid1"});
	CHECK(studio.Look(model) == before);
	CHECK(studio.Persister<FblCharacterPersister>().GetActiveCharID() == "kid1");
	CHECK(Problems().empty());
}

TEST_CASE("a thing with a home goes there only when it was taken off for good") {
	Studio studio;
	auto& people = studio.Persister<FblCharacterPersister>();
	CharacterUnitData farmer = *people.GetUnitDataByID("adult5");
	for (auto& worn : farmer.m_objectsOnChar)
		for (auto& thing : worn.m_objectData) thing.m_originalScene = "preschool1";
	people.SaveCharacterData("adult5", farmer);
	auto isThrownAway = [&] { return studio.File("trashlist.json").find("adult5Hat") != std::string::npos; };
	auto takeOff = [&] { studio.Tap({"AdultWardrobe tab hat", "AdultWardrobe hat 0"}); };

	studio.Tap({"adult5", "adult5"});
	takeOff();
	studio.Tap({"ResetButton", "TickButton"});
	CHECK_FALSE(isThrownAway());
	studio.Tap({"adult5"});
	takeOff();
	studio.Tap({"ToPeopleButton", "adult2", "adult2", "TickButton"});
	CHECK_FALSE(isThrownAway());
	studio.Tap({"adult5", "adult5"});
	takeOff();
	studio.Tap({"TickButton"});
	CHECK(isThrownAway());
}

TEST_CASE("a backpack is shut in the studio, too") {
	Studio studio;
	auto& people = studio.Persister<FblCharacterPersister>();
	CharacterUnitData traveller = *people.GetUnitDataByID("adult4");
	GameDataModel::ObjectData backpack;
	backpack.m_objectName = "Backpack", backpack.m_prefabPath = "Airport/BackpackSun";
	traveller.m_objectsOnChar.push_back({{backpack}, "bag"});
	people.SaveCharacterData("adult4", traveller);
	studio.Tap({"adult4", "adult4"});
	SceneObject& worn = *studio.world.Find("AdultModel")->Find("Parts/Body/BagPlace/Backpack");
	CHECK_FALSE(worn.FindChild("Open")->IsActive());
	CHECK_FALSE(worn.FindChild("Inside")->IsActive()); // with the sandwich
}

TEST_CASE("nothing of a monster stays on whoever comes to the mirror after it") {
	Studio studio;
	auto& people = studio.Persister<FblCharacterPersister>();
	CharacterUnitData monster = *people.GetUnitDataByID("adult1");
	monster.m_monsterificationIndex = 2;
	people.SaveCharacterData("adult1", monster);
	studio.Tap({"adult1"});
	SpriteRenderer& fur = *studio.world.Find("AdultModel")->Find("Parts/Head/monster-fur")->Get<SpriteRenderer>();
	CHECK(fur.sprite);
	studio.Tap({"ToPeopleButton", "adult2", "adult2"});
	CHECK_FALSE(fur.sprite);
}

TEST_CASE("a finger reaches everything on any screen") {
	for (Vector2 screen : {Vector2{1024, 768}, {1280, 800}, {1560, 720}, {1800, 720}}) {
		CAPTURE(screen.x);
		SetScreenSize(screen);
		Studio studio;
		studio.child.pictureSize = screen;
		studio.child.Run("drag 500,700 to 500,100"); // on a tile: the list comes along
		studio.world.Run(1);
		studio.Tap({"kid10", "kid10", "KidWardrobe tab bag", "KidWardrobe bag 6", "KidWardrobe tab skin"});
		studio.Tap({"KidWardrobe/Colors/Skin", "DiceButton", "ResetButton", "TickButton", "BackButton"});
		CHECK(Problems().empty());
	}
	SetScreenSize({1280, 720});
}
