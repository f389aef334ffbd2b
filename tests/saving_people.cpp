// People, and what they wear and hold, are there tomorrow. Each start builds everybody, which takes a while.

#include "engine/resources.h"
#include "engine/world.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/model/prefab_path.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/scene_object_creator.h"
#include "roleplay/scene/trash_persister.h"
#include "tests/support/disk.h"
#include "tests/support/town.h"
#include <doctest/doctest.h>

using namespace SavingTest;

TEST_CASE("what is nowhere comes home") {
	const std::string barn = "SceneData/barn.json", group = R"({"m_mainData":{"m_objectName":"GameplayGroup"})";
	const std::string ball = R"([{"m_objectName":"barBall","m_originalScene":"barn"}]})";
	const std::string person = R"({"savedCharacterData":{"keyData":["kid1"],"valueData":[{"m_objectsOnChar":[)";
	struct {
		std::string what, file, content;
		bool isBack = true;
	} cases[] = {
		{"one bit of its name is wrong", "", ""},
		{"nothing is in the barn's file", barn, group + "}"},
		{"nobody knows what was thrown away", "trashlist.json", "damaged"},
		{"it turned into what is nowhere", "trashlist.json",
			R"({"m_items":[{"m_itemName":"barBall","m_relatedItem":["7"]}]})"},
		{"it is elsewhere, says a list alone", "moveableList.json", R"({"m_movedList":["barBall"]})"},
		{"it was elsewhere", "SceneData/grocery.json", "damaged"},
		{"it is elsewhere", "SceneData/grocery.json", group + R"(,"m_moveableObjects":)" + ball, false},
		{"somebody has it", "charactersData.txt", person + R"({"m_objectData":)" + ball + "]}]}}", false},
	};
	for (auto& [what, file, content, isBack] : cases) {
		INFO(what);
		Town game;
		game.Enter("barn");
		game.Leave();
		std::string text = *ReadFile(barn);
		WriteFile(barn, text.replace(text.find("barBall"), 7, "barBalm"));
		if (!file.empty()) WriteFile(file, content);
		game.Restart();
		game.Enter("barn");
		CHECK(game.Has("barBall") == isBack);
		CHECK(game.Has("barCup"));
		CHECK(game.Persister<FblTrashPersister>().PastTrash().m_items.empty());
	}
	ForgetProblems();
}

TEST_CASE("a place opens when a damaged save gives two the same name, and nobody and nothing is lost") {
	const std::string barn = "SceneData/barn.json", people = "charactersData.txt", paper = "0";
	const struct {
		std::string file, name, wrong;
	} cases[] = {{people, "kid1", "barBall"}, {people, "kid1", "kid1Bag"}, {people, "kid1", "kid99"},
		{barn, "barCup", "kid1"}, {barn, "barCup", "Lamp"}, {barn, "barCup", "GameplayGroup"}, {barn, paper, "Lamp"}};
	for (auto& [file, name, wrong] : cases) {
		INFO(name, " is called ", wrong);
		Town game;
		game.Enter("barn");
		REQUIRE(game.MakePaper().ObjectId() == paper);
		game.Leave();
		std::string text = *ReadFile(file);
		WriteFile(file, text.replace(text.find('"' + name + '"') + 1, name.size(), wrong));
		WriteFile("trashlist.json", R"({"m_items":[{"m_itemName":"barKite"},{"m_itemName":"barKite"}]})");
		for (int visit = 0; visit < 2; visit++) {
			game.Restart();
			game.Enter("barn");
			game.world->Run(0.1f);
			auto all = game.world->Top().GetAllBelow<FblObject>();
			for (std::string each : {"barBall", "barCup", "barKite", "Lamp", "kid1", "kid1Bag"})
				CHECK_MESSAGE(std::ranges::count(all, each, &FblObject::ObjectId) == 1, each);
			CHECK(game.Find("kid1").Object().Get<FblCharacter>());
			CHECK(game.Has("kid99") == (wrong == "kid99")); // a newer version may know them
			CHECK_FALSE(game.Find("Lamp").Object().Get<FblMoveCollider>());
			auto isPaper = [](auto* origin) { return origin->m_path == "Test/Paper"; };
			CHECK(std::ranges::count_if(game.world->Top().GetAllBelow<PrefabPath>(), isPaper) == 1);
			game.Leave();
		}
	}
	ForgetProblems();
}

TEST_CASE("there is one of each costume of a stand: worn, hanging or lying about") {
	Town game;
	const std::string hanger = "CostumeStand/LeftD/SpecialSuitPlace";
	auto comeBack = [&] {
		game.Leave();
		game.Restart();
		game.Enter("salon");
		game.world->Run(0.5f);
	};
	auto dresses = [&] {
		std::vector<std::string> all;
		for (auto* thing : game.world->Find("GameContent")->GetAllBelow<FblObject>()) {
			auto* origin = thing->Object().Get<PrefabPath>();
			bool isOne = thing->Object().name.ends_with("CostumeD") || (origin && origin->m_path == "Gym/CostumeD");
			if (isOne && !thing->Trashed) all.push_back(thing->Object().name);
		}
		return all;
	};
	auto worn = [&] {
		return game.Find("adult1").GetFblComponent<FblCharacter>()->View()->m_specialCostumeHandler->TypeIndex();
	};
	game.Enter("salon");
	game.world->Run(0.5f);
	for (bool goesHomeInIt : {false, true, true, false}) {
		REQUIRE(dresses().size() == 1);
		PlayScript(*game.world).Drag(dresses()[0], "adult1/Parts/Body/Body");
		game.world->Run(1);
		if (goesHomeInIt) comeBack();
		CHECK(worn() == 4);
		CHECK(dresses().empty());
		PlayScript(*game.world).Drag("adult1", hanger, PlayScript::End::OwnMiddle);
		game.world->Run(1);
		CHECK(worn() == 0);
		PlayScript(*game.world).Drag("adult1", "250,560");
		comeBack();
	}
}

TEST_CASE("people are found as they were left, with what they hold") {
	Town game;
	game.Enter("preschool1");
	PlayScript child(*game.world);
	child.Wait(0.5f);
	child.Drag("ps1Teddy", "adult3/Parts/ArmLeftGroup/HandLeft/HandLeftCollider", PlayScript::End::OwnMiddle);
	child.Wait(0.5f);
	child.Drag("adult3", "Armchair/ChairPlaceColliderPart");
	child.Wait(1);
	auto look = [&] {
		FblObject &adult = game.Find("adult3"), &teddy = game.Find("ps1Teddy");
		FblCharacter& person = *adult.GetFblComponent<FblCharacter>();
		CHECK(person.CharacterController().Activity() == CharacterActivity::Sit);
		CHECK(person.CharacterController().IsLeftHold());
		CHECK(adult.Object().Parent()->name == "ChairPlaceColliderPart");
		CHECK(teddy.Object().Parent()->name == "HandLeftCollider");
		return std::pair(adult.Object().Position(), teddy.Object().Position());
	};
	auto before = look();
	const std::string file = *LoadText("Locations/preschool1");
	for (int visit = 0; visit < 3; visit++) {
		game.Leave();
		game.Restart();
		if (visit == 1) { // for a day there was a slip of the pen
			game.Write("preschool1", file.substr(0, file.size() / 2));
			game.Restart();
			for (const char* place : {"preschool1", "natural1"}) game.Enter(place), game.world->Run(0.5f), game.Leave();
			game.Write("preschool1", file);
			game.Restart();
			ForgetProblems();
		}
		game.Enter("natural1"); // she isn't there, and takes the bear along
		game.Leave();
		game.Enter("preschool1");
		game.world->Run(0.5f);
		auto after = look();
		CHECK(Distance(after.first.XY(), before.first.XY()) < 0.01f);
		CHECK(Distance(after.second.XY(), before.second.XY()) < 0.05f);
	}
}

TEST_CASE("people float at the same height, visit after visit") {
	const struct {
		std::string who, location, drag;
	} swimmers[] = {{"adult4", "natural2", "drag adult4 to 350,330"},
		{"adult4", "preschool2", "drag adult4 to 650,300"},
		{"kid1", "natural2", "drag 1160,650 to 1160,200 in 0.5\n wait 1\n drag kid1 to 640,420"}}; // has to be lifted
	for (auto& [who, location, drag] : swimmers) {
		CAPTURE(who);
		CAPTURE(location);
		Town game;
		game.Enter(location);
		PlayScript child(*game.world);
		child.Run("tap PeopleButton\n wait 1\n" + drag + "\n wait 1");
		if (location == "preschool2") child.Drag(who, "SpaceTent/OuterSpacePart");
		float height = 0;
		for (int visit = 0; visit < 4; visit++) {
			game.world->Run(1.3f);
			std::string place = game.Find(who).Object().Parent()->name;
			REQUIRE(place == (location == "natural2" ? "Water" : "OuterSpacePart"));
			game.Leave();
			game.Enter(location);
			float now = game.Find(who).Object().LocalPosition().y;
			if (visit > 0) CHECK(now == doctest::Approx(height));
			height = now;
		}
	}
}

TEST_CASE("Grandpa's mohawk and a hat's new colour are there tomorrow") {
	Town game;
	game.Enter("salon");
	PlayScript child(*game.world);
	child.Run(R"(
		tap PeopleButton
		wait 1
		drag adult4 to 300,600
		wait 0.5
		tap ClosePanel
		wait 0.5
		drag adult4 into HairMachine/ChairPlaceColliderPart
		wait 0.5)");
	for (int i = 0; i < 6; i++) child.Tap("HairMachine/Parts/ButtonPrevious"), child.Wait(0.3f);
	child.Tap("HairMachine/Parts/ButtonScissors");
	child.Wait(3);
	child.Tap("SewingMachine");
	child.Wait(1);
	game.Leave();
	game.Restart();
	game.Enter("salon");
	auto* grandpa = game.Find("adult4").GetFblComponent<FblCharacter>()->View();
	CHECK(grandpa->FindCharacterComponentBySaveID("hair")->TypeIndex() == 9);
	SceneObject* hat = game.Find("hmsSummerHatRose").Object().Find("Parts/Picture");
	CHECK(hat->Get<SpriteRenderer>()->sprite->path == "Sprites/Salon/summer-hat-sky");
}

TEST_CASE("people are drawn in front of what they stood in front of") {
	Town game;
	game.Enter("natural3");
	PlayScript child(*game.world);
	child.Wait(0.5f);
	child.Drag("kid7", "620,330"); // the balloon's home, which nobody carries, finds its place later
	child.Wait(1);
	auto order = [&] {
		std::string names;
		int last = -1;
		for (auto& thing : game.world->Find("Floor/FloorSurface")->Children()) {
			names += thing->name + " ";
			CHECK_MESSAGE(std::exchange(last, thing->Get<SortingGroup>()->order) < last, thing->name);
		}
		return names;
	};
	std::string before = order();
	game.Leave();
	game.Enter("natural3");
	CHECK(order() == before);
}

TEST_CASE("who stands behind a table still does when somebody who stood behind them has left") {
	Town game;
	PlayScript child(*game.world);
	auto bring = [&](const char* place, const char* person, const char* to) {
		game.Enter(place);
		child.Run("wait 0.5\n tap PeopleButton\n wait 0.5\n drag " + std::string(person) + " to " + to + "\n wait 1");
	};
	auto isBehind = [&] {
		return game.Find("adult5").Object().SiblingIndex() < game.Find("hmsMakeUpTable").Object().SiblingIndex();
	};
	bring("salon", "adult5", "480,560");
	CHECK(isBehind());
	game.Leave();
	bring("toycandy", "adult1", "700,560"); // lives in the salon
	game.Leave();
	game.Enter("salon");
	CHECK(isBehind());
}

TEST_CASE("who lies or rides right beside somebody's face still does the next day") {
	struct {
		const char *place, *guest, *evening;
	} cases[] = {
		{"homenew", "homCat", "drag kid3 to SmallBed\n wait 1.5\n drag homCat to SmallBed\n wait 1.5"},
		{"homestyle2", "hm2WhitePigeon",
			"drag 200,20 to 1100,20 in 0.5\n wait 1\n drag 1095,570 to 390,520 in 0.8\n wait 1\n tap PeopleButton\n "
			"wait 1\n"
			"drag 1064,115 to 800,600 in 0.7\n wait 1\n tap ClosePanel\n wait 1\n drag 1165,200 to 865,600 in 0.7\n "
			"wait 1\n"
			"drag 800,520 to 280,520 in 0.7\n wait 1"}, // with the cat in his arm
	};
	for (auto& [place, guest, evening] : cases) {
		CAPTURE(guest);
		Town game;
		game.Enter(place);
		PlayScript child(*game.world);
		child.Run("wait 0.7\n" + std::string(evening));
		FblObject* holder = game.Find(guest).Parenting().Parent();
		REQUIRE(holder);
		std::string host = holder->Object().name;
		game.Leave();
		game.Enter(place);
		game.world->Run(1);
		CHECK(game.Find(guest).Parenting().Parent()->Object().name == host);
	}
}

TEST_CASE("when the people's file is damaged or older than the room's, a bag that was put down isn't worn as well") {
	Town game;
	game.Enter("preschool1");
	game.Leave();
	const std::string older = *ReadFile("charactersData.txt");
	PlayScript child(*game.world);
	child.Wait(0.5f);
	child.Drag("kid1Bag", "300,560");
	child.Wait(1);
	game.Leave();
	for (const std::string& people : {std::string("{"), older}) {
		WriteFile("charactersData.txt", people);
		game.Restart();
		game.Enter("preschool1");
		int bags = 0;
		for (auto* object : game.world->Top().GetAllBelow<FblObject>()) bags += object->Object().name == "kid1Bag";
		CHECK(bags == 1);
		CHECK(game.Find("kid1Bag").Object().Parent()->name == "FloorSurface");
		ForgetProblems();
	}
}

TEST_CASE("whoever was once saved as a thing in somebody's hand is there once, and so is what they had on") {
	const std::string hand = "handright";
	auto record = [](const std::string& name, const std::string& parent, const std::string& path = "") {
		GameDataModel::ObjectData record;
		record.m_objectName = name, record.m_parent = parent, record.m_prefabPath = path;
		return record;
	};
	for (bool hasSeenAnotherPlaceSince : {false, true}) {
		CAPTURE(hasSeenAnotherPlaceSince);
		Town game;
		game.Enter("barn");
		game.Leave();
		JsonDataSerializer serializer;
		auto barn = *serializer.Load<FblGamePersisterData>("SceneData/barn.json");
		auto people = *serializer.Load<CharacterPersisterData>("charactersData.txt");
		auto cart = std::ranges::find(barn.m_moveableObjects, "barCart", &GameDataModel::ObjectData::m_objectName);
		auto &holder = people.savedCharacterData["adult1"], &sitter = people.savedCharacterData["adult5"];
		cart->m_parent = "";
		if (hasSeenAnotherPlaceSince)
			holder.m_objectsOnChar = {{{*cart}, hand}, {{record("adult5Hat", "", "Wardrobe/Hat10")}, hand}};
		else
			holder.m_objectsOnChar = {{{*cart, record("adult5", "barCart/barTray"),
										   record("adult5Hat", "adult5/Parts/Head/HatPlace", "Wardrobe/Hat10")},
				hand}};
		barn.m_moveableObjects.erase(cart);
		holder.m_sceneData.m_currentScene = sitter.m_sceneData.m_currentScene = "barn";
		holder.m_sceneData.m_parent = "Room/Floor/", sitter.m_sceneData.m_parent = "barCart/barTray";
		serializer.Save(barn, "SceneData/barn.json");
		serializer.Save(people, "charactersData.txt");

		game.Restart();
		for (const char* place : {"grocery", "barn", "grocery", "barn"}) {
			CAPTURE(place);
			game.Enter(place);
			game.world->Run(1);
			std::set<std::string> names;
			for (auto* object : game.world->Top().GetAllBelow<FblObject>())
				CHECK_MESSAGE(names.insert(object->Object().name).second, object->Object().name);
			CHECK(game.Find("barCart").Object().IsBelow(game.Find("adult1").Object()));
			CHECK(game.Find("adult5Hat").Object().IsBelow(game.Find("adult5").Object()));
			CHECK(game.Find("adult5").IsInCharPanel);
			game.Leave();
		}

		// If somebody sits there all the same, they stay in the room when the holder leaves it.
		FblObject &one = game.Find("adult5"), &other = game.Find("adult1");
		game.Play("tap PeopleButton\n wait 0.5\n drag " + one.Object().Parent()->Path() + " to 500,400\n wait 1");
		one.Object().SetParent(&game.Find("barTray").Object());
		game.Location().CharacterPanel()->AddChar(*other.GetFblComponent<FblCharacter>());
		game.world->Run(1);
		CHECK(other.IsInCharPanel);
		CHECK(one.Object().Parent()->name == "Floor");
	}
	ForgetProblems();
}

TEST_CASE("whose seat is gone waits in the panel") {
	Town game;
	game.Enter("natural2");
	game.Leave();
	std::string people = *ReadFile("charactersData.txt");
	size_t seat = people.find("nt2IceCreamCart");
	REQUIRE(seat != std::string::npos);
	WriteFile("charactersData.txt", people.replace(seat, 3, "old"));
	game.Restart();
	game.Enter("natural2");
	CHECK(game.Find("adult6").IsInCharPanel);
}

TEST_CASE("whoever is taken out of the panel moves house; the others are at home on the next visit") {
	Town game;
	auto homeOfGardener = [&](const std::string& place) { // as seen there; empty: the panel
		game.Enter(place);
		game.world->Run(0.5f);
		FblObject& gardener = game.Find("adult5");
		CHECK(gardener.IsInCharPanel == !gardener.Object().IsBelow(*game.world->Find("GameplayGroup")));
		return gardener.IsInCharPanel ? "" : place;
	};
	CHECK(homeOfGardener("preschool1") == "");
	game.Leave();
	CHECK(homeOfGardener("natural1") == "natural1");
	game.Leave();
	CHECK(homeOfGardener("preschool1") == "");
	PlayScript child(*game.world);
	child.Tap("PeopleButton");
	child.Wait(0.5f);
	child.Drag(game.Find("adult5").Object().Parent()->Path(), "500,400");
	child.Wait(1);
	game.Leave();
	CHECK(homeOfGardener("natural1") == "");
	game.Leave();
	game.Restart();
	CHECK(homeOfGardener("preschool1") == "preschool1");
	game.Location().CharacterPanel()->AddChar(*game.Find("adult5").GetFblComponent<FblCharacter>());
	game.Leave();
	CHECK(homeOfGardener("preschool1") == "");
}

TEST_CASE("a file that can't be read now is tried again, and on the next good start all is as it was") {
	const Color32 green{0, 255, 0, 255};
	for (std::string file : {"SceneData/barn.json", "charactersData.txt", "trashlist.json", "moveableList.json",
			 "fbldata.txt", "charactersHumanizationData.txt"}) {
		INFO(file);
		Town game;
		Disk disk;
		auto ballAt = [&](bool isNewStart) {
			if (isNewStart) SetDataFolder(game.folder), game.Restart();
			game.Enter("barn");
			return game.Find("barBall").Object().Position().x;
		};
		auto skin = [&]() -> Color32 {
			return game.Find("adult2").GetFblComponent<FblCharacter>()->View()->m_charSkinController->SkinColor();
		};
		ballAt(true);
		Color32 first = skin();
		game.Find("barBall").Object().SetPosition({3, -2.4f});
		game.Find("adult2").GetFblComponent<FblCharacter>()->View()->m_charSkinController->SetSkinColor(green);
		game.Leave();
		const std::string left = *ReadFile(file);

		int failures = 1;
		Disk::isUnreadable = [&](auto& name) { return name.ends_with(file) && failures-- > 0; };
		CHECK(ballAt(true) == 3);
		CHECK(skin() == green);
		CHECK(failures <= 0);

		failures = 1000;
		bool isBarn = file == "SceneData/barn.json", isPeople = file == "charactersData.txt";
		CHECK(ballAt(true) == (isBarn ? 1 : 3));
		CHECK(skin() == (isPeople ? first : green));
		game.Find("barBall").Object().SetPosition({5, -2.4f});
		game.Leave();
		CHECK(ballAt(false) == 5);
		CHECK(failures > 0);

		disk.Mend();
		SetDataFolder(game.folder);
		CHECK((ReadFile(file) == left));
		CHECK(ballAt(true) == (isBarn ? 3 : 5));
		CHECK(skin() == green);
		CHECK_FALSE(FileExists(file + ".damaged1"));
	}
	ForgetProblems();
}

TEST_CASE("after a day on which a file couldn't be read nothing is there twice") {
	Town game;
	Disk disk;
	auto take = [&](const std::string& name, const std::string& from, const std::string& to) {
		game.Enter(from);
		FblObject& thing = game.Find(name);
		auto records = game.Persister<FblGamePersister>().ObjectProgressSaver()->GetObjectHeldData(thing, false);
		thing.Object().Destroy();
		game.Leave();
		game.Enter(to);
		FblSceneObjectCreator& creator = *game.Location().m_sceneObjectCreator;
		creator.CreateObject(records.front(), *game.world->Find("GameplayGroup"));
		game.Leave();
	};
	auto places = [&](const std::string& name) {
		std::string found;
		for (const char* place : {"barn", "grocery"}) {
			game.Enter(place);
			if (game.Has(name)) found += place;
			game.Leave();
		}
		return found;
	};
	auto startWithout = [&](const std::string& file) {
		Disk::isUnreadable = [file](auto& name) { return !file.empty() && name.ends_with(file); };
		SetDataFolder(game.folder);
		game.Restart();
	};
	take("barKite", "barn", "grocery");

	startWithout("SceneData/barn.json");
	take("barBall", "barn", "grocery");
	startWithout("");
	CHECK(places("barBall") == "grocery");

	startWithout("SceneData/grocery.json");
	CHECK(places("barKite") == "barn"); // nobody knows where it is
	startWithout("");
	CHECK(places("barKite") == "barn");

	game.Enter("barn");
	game.Find("barCup").Object().SetPosition({3, -2.4f});
	game.Leave();
	WriteFile("moveableList.json", R"({"m_movedList":["barCup"]})"); // an older one
	game.Restart();
	game.Enter("barn");
	CHECK(game.Find("barCup").Object().Position().x == 3);

	startWithout("fbldata.txt");
	game.Enter("barn");
	std::string made = game.MakePaper().ObjectId();
	game.Leave();
	startWithout("");
	game.Enter("grocery");
	CHECK(game.MakePaper().ObjectId() != made);

	game.Enter("barn");
	game.Find("barCup").Object().SetParent(
		game.world->Find("adult1")->Find("Parts/ArmLeftGroup/HandLeft/HandLeftCollider"));
	game.Leave();
	WriteFile("trashlist.json", R"({"m_items":[{"m_itemName":"barCup"}]})"); // of the day before
	ForgetProblems();
	game.Restart();
	game.Enter("barn");
	CHECK(game.Find("barCup").Object().GetAbove<FblCharacter>());
	CHECK(LoggedErrors().empty());
	ForgetProblems();
}

TEST_CASE("whose human look was lost looks as on the first day when the monster goes") {
	Town game;
	game.Enter("preschool1");
	auto view = [&]() -> FblCharacterView& { return *game.Find("kid1").GetFblComponent<FblCharacter>()->View(); };
	auto look = [&] {
		return ToJson(CharacterHumanData{view().m_charSkinController->SkinColor(), view().GetListOfUnitData()});
	};
	const std::string first = look();
	view().m_monsterificationHandler->Monsterify(1, false, false);
	CHECK(look() != first);
	game.Leave();
	WriteFile("charactersHumanizationData.txt", "damaged");
	game.Restart();
	game.Enter("preschool1");
	view().m_monsterificationHandler->Monsterify(0, false, false);
	CHECK(look() == first);
	ForgetProblems();
}

TEST_CASE("whoever was left under the salon's hood is free again") {
	Town game;
	game.Enter("salon");
	PlayScript child(*game.world);
	child.Drag("adult1", "HairMachine/ChairPlaceColliderPart", PlayScript::End::OwnMiddle);
	child.Wait(0.5f);
	child.Tap("HairMachine/Parts/ButtonScissors");
	child.Wait(0.5f);
	auto isSitting = [&] { return game.Find("adult1").Object().Parent()->name == "ChairPlaceColliderPart"; };
	CHECK_FALSE(game.Find("adult1").GetFblComponent<FblDraggable>()->IsActive());
	game.Leave();
	game.Enter("salon");
	CHECK(isSitting());
	child.Drag("adult1", "300,600");
	CHECK_FALSE(isSitting());
}

TEST_CASE("whose own hat was thrown away wears it again on the next visit") {
	Town game;
	game.Enter("barn");
	game.Location().GetDestructionController().ToTrash(game.Find("adult2Hat"));
	game.Leave();
	game.Enter("barn");
	CHECK(game.Find("adult2Hat").Object().GetAbove<FblCharacter>() == game.Find("adult2").Object().Get<FblCharacter>());

	// If another one took its place, it lies beside them.
	game.Enter("homenew");
	game.Location().GetDestructionController().ToTrash(game.Find("adult2Hat"));
	auto hats = [&] { return game.Find("adult2").GetFblComponent<FblCharacter>()->View()->FindWornSlot("hat"); };
	hats()->ChangeType(1);
	game.Leave();
	game.Enter("homenew");
	game.world->Run(2);
	CHECK(hats()->Object().Get<FblUnmoveColliderPart>()->FblObjectCount() == 1);
	CHECK_FALSE(game.Find("adult2Hat").Object().GetAbove<FblCharacter>());
	CHECK(game.Find("adult2Hat").Object().IsBelow(*game.world->Find("GameplayGroup")));

	// In the panel only one is seen. The other falls off where they are put down.
	game.Location().GetDestructionController().ToTrash(game.Find("adult2Hat"));
	game.Location().CharacterPanel()->AddChar(*game.Find("adult2").GetFblComponent<FblCharacter>());
	game.Leave();
	game.Enter("homenew");
	CHECK(game.Find("adult2Hat").Object().GetAbove<FblCharacter>());
	CHECK_FALSE(game.Find("adult2Hat").Object().IsSelfActive());
	game.Play(
		"tap PeopleButton\n wait 0.5\n drag " + game.Find("adult2").Object().Parent()->Path() + " to 500,400\n wait 2");
	CHECK(hats()->Object().Get<FblUnmoveColliderPart>()->FblObjectCount() == 1);
	CHECK(game.Find("adult2Hat").Object().IsActive());
	CHECK(game.Find("adult2Hat").Object().IsBelow(*game.world->Find("GameplayGroup")));
}
