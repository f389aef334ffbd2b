// The post office: stamps, the dog that prints, the shirt press and the paper crocodile.

#include "engine/resources.h"
#include "engine/sprite.h"
#include "props/post/printed_paper.h"
#include "roleplay/hand/draggable.h"
#include "tests/support/room.h"

namespace PostOfficeTest {
using namespace RoomTest;

struct PostOffice : Room {
	PostOffice() : Room("") { Enter("postoffice"); }
	SceneObject& Find(const std::string& path) { return *world.Find(path); }
	std::string Shown(const std::string& path) {
		auto& sprite = Find(path).Get<SpriteRenderer>()->sprite;
		return sprite ? sprite->name : "";
	}
	MaskInteraction Mask(const std::string& sheet) {
		return Find(sheet + "/Parts/Picture").Get<SpriteRenderer>()->mask;
	}
	bool IsFree(const std::string& thing) { return (*this)[thing].GetFblComponent<FblDraggable>()->IsActive(); }
	void ComeBack() {
		Leave();
		Enter("postoffice");
		world.Run(1);
	}
	List Printed() { // what came out of the dog's mouth, wherever it lies
		List names;
		for (auto* sheet : Game().ObjectsRoot()->GetAllBelow<FblPrintedPaper>())
			if (sheet->Owner()->OriginalScene.empty()) names.push_back(sheet->Object().name);
		return names;
	}
};

TEST_CASE("a stamp leaves its picture on what is shut, and hops off") {
	PostOffice post;
	auto print = [&] { return post.Shown("posLetterWhite/Parts/TapArea/Print"); };
	post.child.Run("tap posLetterWhite\n wait 0.5"); // open
	CHECK_FALSE(post.Find("posLetterWhite/stampTrigger").IsSelfActive());
	post.child.Run("tap posLetterWhite\n wait 0.5\n drag posStampHeart to posLetterWhite\n wait 0.2");
	CHECK_FALSE(post.IsFree("posLetterWhite"));
	post.child.Run("drag posStampHeart to 400,600\n wait 0.5"); // taken away too early
	CHECK(print() == "");
	CHECK(post.IsFree("posLetterWhite"));

	post.child.Run("drag posStampHeart to posLetterWhite\n wait 4");
	CHECK(print() == "stamp-print-heart");
	CHECK_FALSE(post.Find("posStampHeart").IsBelow(post.Find("posLetterWhite")));
	post.child.Run("drag posStampFish to posLetterWhite\n wait 0.6");
	post.ComeBack(); // in the midst of it: it counts
	CHECK(print() == "stamp-print-fish");
	CHECK(post.IsFree("posLetterWhite"));
	CHECK_FALSE(post.Find("posStampFish").IsBelow(post.Find("posLetterWhite")));

	post.child.Run("tap StarBoxDoor\n wait 0.5\n drag posPostageStar to posParcelTall\n wait 3");
	post.ComeBack();
	CHECK(post.Shown("posParcelTall/Parts/Print") == "postage-star");
}

TEST_CASE("the dog prints what the computer shows, as long as there is paper") {
	PostOffice post;
	post.child.Run(
		"tap Computer/Parts/Next\n tap DogPrinter/Parts/Nose\n wait 0.3\n tap DogPrinter/Parts/Nose\n wait 3");
	REQUIRE(post.Printed().size() == 1);
	std::string sheet = post.Printed()[0];
	CHECK(post.Shown(sheet + "/Parts/Design") == "design-5");
	CHECK(post.IsFree(sheet));
	CHECK(post["posPaperBlank"].IsInTrash());
	for (size_t sheets = 2; sheets <= 5; sheets++) {
		post.child.Run("tap DogPrinter/Parts/Nose\n wait 4");
		CHECK(post.Printed().size() == sheets);
		CHECK(post.On("PrintPlace").size() == 1); // the last one has made room
	}
	post.Sounds();
	post.child.Run("tap DogPrinter/Parts/Nose\n wait 1");
	List ready = post.Printed();
	CHECK(ready.size() == 5);
	CHECK(post.Sounds() == "cry_dog");

	post.child.Run(
		"drag posPaperBox to DogPrinter/PrinterPaperPlace\n wait 0.5\n tap DogPrinter/Parts/Nose\n wait 0.8");
	for (auto& name : post.Printed()) { // the new one isn't seen through the dog's nose
		bool isNew = std::ranges::find(ready, name) == ready.end();
		CHECK((post.Mask(name) == MaskInteraction::None) != isNew);
	}
	post.ComeBack(); // half of it is out
	List printed = post.Printed();
	REQUIRE(printed.size() == 6);
	CHECK(std::ranges::find(ready, post.On("PrintPlace").back()) == ready.end()); // the new one lies on the last
	for (auto& name : printed) {
		CHECK(post.IsFree(name));
		CHECK(post.Mask(name) == MaskInteraction::None);
	}
	post.child.Run("drag posStampHeart to DogPrinter/PrinterPaperPlace\n wait 1");
	CHECK(post.On("PrinterPaperPlace").empty());
}

TEST_CASE("the pictures of sheets and shirts may begin with number 0") {
	auto first = std::make_shared<Sprite>(*LoadSprite("Sprites/Post/design-1"));
	first->path = "Sprites/Post/test-0";
	AddSprite(first);
	Room room(
		R"({ "name": "Sheet", "like": "Prefabs/Objects/Post/PaperPrinted", "FblPrintedPaper": { "m_imagePath": "Post/test-", "m_designNum": 0 } })");
	CHECK(room.world.Find("Sheet/Parts/Design")->Get<SpriteRenderer>()->sprite == first);
}

TEST_CASE("the press wants power, a sheet and a shirt, and uses the sheet up") {
	PostOffice post;
	auto design = [&] { return post.Shown("posShirtWhite/Parts/Design"); };
	auto press = [&] { post.child.Run("tap ShirtPress/Parts/Iron\n wait 3"); };
	press();
	CHECK(design() == "design-1"); // there is no sheet
	post.child.Run("drag posPaperDinosaur to ShirtPress/PrinterMachinePaperPlace\n wait 0.5\n drag posBattery to "
				   "600,640\n wait 0.5");
	press();
	CHECK(design() == "design-1");
	CHECK(post.Find("ShirtPress/Parts/Lamp").Get<SpriteRenderer>()->color.a == 0);
	post.child.Run(
		"drag posBattery to ShirtPress/BatteryPlace1\n wait 0.5\n tap ShirtPress/Parts/LampButton\n wait 0.5");
	CHECK_FALSE(post.IsFree("posShirtWhite"));
	CHECK_FALSE(post.IsFree("posPaperDinosaur"));
	SUBCASE("and is done") {
		post.world.Run(3);
		CHECK(design() == "design-5");
		CHECK(post["posPaperDinosaur"].IsInTrash());
	}
	SUBCASE("and the child leaves") {
		post.ComeBack();
		CHECK(post.IsFree("posPaperDinosaur"));
		CHECK(post.On("ShirtPress/PrinterMachinePaperPlace").empty());
		CHECK(design() == "design-5");
	}
	CHECK(post.IsFree("posShirtWhite"));
	CHECK(post.Find("posShirtWhite/Parts/Flat").IsSelfActive());
	post.child.Run("drag posShirtWhite to 500,640\n wait 0.5");
	CHECK_FALSE(post.Find("posShirtWhite/Parts/Flat").IsSelfActive());
	post.ComeBack();
	CHECK(design() == "design-5");
}

TEST_CASE("a letter goes through the slot of a shut letter box; a parcel doesn't") {
	PostOffice post;
	post.child.Run("drag posLetterWhite to StarBox/LetterSlotPlace\n wait 1");
	post.child.Run("drag posParcelFlat to PawBox/LetterSlotPlace\n wait 1");
	CHECK(post.Find("posLetterWhite").IsBelow(post.Find("StarBox")));
	CHECK_FALSE(post.Find("posParcelFlat").IsBelow(post.Find("PawBox")));
}

TEST_CASE("the pigeon takes the mail from the shelf, and nothing else; it's there again on the next visit") {
	PostOffice post;
	auto rows = [&] {
		List all;
		for (const char* row : {"Row1", "Row2", "Row3", "Row4"})
			for (auto& thing : post.On(row)) all.push_back(thing);
		return all;
	};
	size_t before = rows().size();
	post.child.Run("tap PostPigeon\n wait 2");
	CHECK(rows() == List{"posPigeonAsleep", "posParcelSmall"});
	post.ComeBack();
	CHECK(rows().size() == before);
}

TEST_CASE("the crocodile makes shreds of paper") {
	PostOffice post;
	size_t before = post.On("Belly").size();
	post.child.Run("drag posPaperDinosaur to PaperCrocodile/ShredderPlacePart\n wait 2");
	CHECK(post["posPaperDinosaur"].IsInTrash());
	CHECK(post.On("Belly").size() == before + 1);
	post.child.Run("drag posLetterRose to PaperCrocodile/ShredderPlacePart\n wait 0.5");
	post.ComeBack(); // before it was gone
	CHECK(post.On("ShredderPlacePart").empty());
	CHECK(post.On("Belly").size() == before + 1);
	post.child.Run("drag posLetterSky to PaperCrocodile/ShredderPlacePart");
	post.ComeBack(); // it was still on its way
	post.world.Run(2);
	CHECK(post.On("ShredderPlacePart").empty());
	CHECK(post.On("Belly").size() == before + 2);
	post.child.Run("drag posStampStar to PaperCrocodile/ShredderPlacePart\n wait 2");
	CHECK_FALSE(post["posStampStar"].IsInTrash());
}

} // namespace PostOfficeTest
