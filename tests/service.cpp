// The garage and the car wash: fuel, wheels and stickers, and all that cleans and repairs cars.

#include "engine/particles.h"
#include "props/travel/simple_task.h"
#include "roleplay/hand/draggable.h"
#include "tests/support/room.h"

namespace ServiceTest {
using namespace RoomTest;

struct Garage : Room {
	Garage() : Room("") { Enter("homestyle2"); }
	SceneObject& Find(const std::string& path) { return *world.Find(path); }
	SpriteRenderer& Picture(const std::string& path) { return *Find(path).Get<SpriteRenderer>(); }
	float Alpha(const std::string& path) { return Picture(path).color.a; }
	Vector2 At(const std::string& path) { return Find(path).Position().XY(); }
	void ComeBack() {
		Leave();
		Enter("homestyle2");
		world.Run(1);
	}
	// The held tool comes from above, and goes there again.
	void Rub(const std::string& spot, int strokes = 1) {
		Vector2 at = At(spot);
		for (int i = 0; i < strokes; i++) {
			Carry(at + Vector2{0, 2.5f});
			Carry(at);
			world.Run(0.4f);
		}
		Carry(at + Vector2{0, 2.5f});
	}
};

TEST_CASE("the can pours into the tank and drops back down, also when the child leaves meanwhile") {
	Garage garage;
	auto isOpen = [&] { return garage.Alpha("ServiceCar/Parts/FuelFlap") == 1; };
	auto isOnFloor = [&] { return garage.Find("hm2FuelCan").Parent()->name == "FloorSurface"; };
	auto pour = [&] {
		garage.child.Drag("hm2FuelCan", "ServiceCar/FuelColliderPart", PlayScript::End::OwnMiddle);
		garage.world.Run(0.8f);
	};
	pour();
	CHECK(isOpen());
	CHECK(!garage["hm2FuelCan"].GetFblComponent<FblDraggable>()->IsActive());
	garage.world.Run(3);
	CHECK(!isOpen());
	CHECK(isOnFloor());

	pour();
	garage.ComeBack();
	CHECK(!isOpen());
	CHECK(isOnFloor());
	CHECK(garage["hm2FuelCan"].GetFblComponent<FblDraggable>()->IsActive());
	CHECK(std::remainder(garage.Find("hm2FuelCan/Parts").LocalAngle(), 360) == doctest::Approx(0));
}

TEST_CASE("flat tyres stay flat with new wheels and on the next visit, until they are pumped up") {
	Garage garage;
	auto isFlat = [&] {
		CHECK(garage.Alpha("ServiceCar/Parts/BackWheel") + garage.Alpha("ServiceCar/Parts/BackWheelFlat") == 1);
		return garage.Alpha("ServiceCar/Parts/FrontWheelFlat") == 1;
	};
	auto design = [&] { return garage.Picture("ServiceCar/Parts/BackWheel").sprite->name; };
	CHECK(!isFlat());
	garage.Sounds();
	garage.child.Tap("ServiceCar/Parts/BackTap");
	garage.child.Tap("ServiceCar/Parts/FrontTap");
	CHECK(garage.Sounds() == "puff pop machine_press");
	CHECK(isFlat());

	std::string before = design();
	garage.child.Drag("hm2CarWheel3", "ServiceCar/WheelPlaceColliderBack", PlayScript::End::OwnMiddle);
	garage.world.Run(1.5f);
	CHECK(design() != before);
	CHECK(isFlat());
	std::string fitted = design();
	garage.ComeBack();
	CHECK(design() == fitted);
	CHECK(isFlat());

	garage.child.Drag("hm2FrogPump", "ServiceCar/WheelPlaceColliderFront", PlayScript::End::OwnMiddle);
	garage.ComeBack(); // it's still pumping, and goes on
	CHECK(isFlat());
	garage.world.Run(3);
	CHECK(!isFlat());
	CHECK(garage["hm2FrogPump"].GetFblComponent<FblDraggable>()->IsActive());

	garage.child.Tap("ServiceCar/Parts/BackTap");
	garage.child.Drag("hm2TyrePump", "ServiceCar/WheelPlaceColliderBack");
	garage.world.Run(3);
	CHECK(!isFlat());
}

TEST_CASE("a sticker ends where the car ends, and only there") {
	Garage garage;
	auto mask = [&](const std::string& sticker) { return garage.Picture(sticker + "/Parts/Picture").mask; };
	CHECK(mask("hm2StickerStar") == MaskInteraction::VisibleInside);
	CHECK(mask("hm2StickerCat") == MaskInteraction::VisibleOutside);
	garage.child.Drag("hm2StickerCat", "ServiceCar/WheelPlaceColliderFront", PlayScript::End::OwnMiddle);
	garage.child.Drag("hm2StickerStar", "hm2SoapBucket");
	garage.child.Drag("hm2StickerFlower", "ServiceCar/SprayPaintColliderPart"); // in front of the window
	garage.world.Run(1);
	CHECK(garage.Find("hm2StickerFlower").LocalPosition().y < 0.4f);
	garage.ComeBack();
	CHECK(mask("hm2StickerCat") == MaskInteraction::VisibleInside);
	CHECK(mask("hm2StickerStar") == MaskInteraction::VisibleOutside);
}

TEST_CASE("a sponge washes mud off once it is soapy, a stroke for each time that it comes") {
	Garage garage;
	auto mud = [&] { return garage.Alpha("Jeep/CarMud1/Parts/Picture"); };
	garage.Take("hm2CarSponge");
	garage.Rub("Jeep/CarMud1", 2);
	CHECK(mud() == 1);
	garage.Carry(garage.At("hm2SoapBucket"));
	CHECK(garage.Find("hm2CarSponge/Parts/Foam").IsActive());
	garage.Carry(garage.At("Jeep/CarMud1"));
	garage.world.Run(3);
	CHECK(mud() == doctest::Approx(0.75f));
	garage.Rub("Jeep/CarMud1", 2);
	CHECK(mud() == doctest::Approx(0.25f));
	garage.Sounds();
	garage.Rub("Jeep/CarMud1");
	CHECK(StringExt::Contains(garage.Sounds(), "cling"));
	CHECK(garage["CarMud1"].Trashed);
	garage.Release();
	garage.world.Run(1);
	garage.ComeBack();
	CHECK(mud() == 1); // cars get dirty again
}

TEST_CASE("the brush scrubs mud off cars, too, and what the sponge took off stays off") {
	Garage garage;
	auto mud = [&] { return garage.Alpha("Jeep/CarMud1/Parts/Picture"); };
	garage.Take("hm2CarSponge");
	garage.Carry(garage.At("hm2SoapBucket"));
	garage.Rub("Jeep/CarMud1", 2); // and once on the way there
	CHECK(mud() == doctest::Approx(0.25f));
	garage.Release();
	garage.Take("hm2PaintBrush");
	garage.Rub("Jeep/CarMud1");
	CHECK(mud() == doctest::Approx(0.25f));
	garage.Rub("Jeep/CarMud1", 3);
	CHECK(garage["CarMud1"].Trashed);
}

TEST_CASE("the car wash takes the mud off the car that stands in it, and off nothing else") {
	Garage garage;
	auto wash = [&] {
		garage.child.Tap("CarWash/Parts/WashButton");
		garage.world.Run(4);
	};
	garage.child.Tap("Jeep/JeepButton");
	wash();
	garage.world.Run(6); // it's home again
	CHECK_FALSE(garage["CarMud1"].Trashed);
	wash();
	CHECK(garage["CarMud1"].Trashed);
	CHECK(garage["CarMud2"].Trashed);
	CHECK_FALSE(garage["PaintSpill"].Trashed);
}

TEST_CASE("the street is clean when all of its mud is swept up") {
	Garage garage;
	auto isDone = [&] { return garage["CarWash"].GetFblComponent<FblSimpleTask>()->IsDone; };
	garage.Take("hm2StreetBroom");
	garage.world.Run(0.1f);
	CHECK(StringExt::Contains(garage.Sounds(), "broom"));
	for (std::string mud : {"StreetMud3", "StreetMud1", "StreetMud2"}) {
		CHECK(!isDone());
		Vector2 at = garage.At(mud) + Vector2{0, 1.2f}; // it sweeps with its lower edge
		for (int i = 0; i < 4; i++) {
			garage.Carry(at + Vector2{0, 2});
			garage.Carry(at);
			garage.world.Run(0.4f);
		}
	}
	CHECK(isDone());
	CHECK(garage.Find("CarWashBack/Parts/Rainbow").IsActive());
	garage.Release();
	garage.ComeBack();
	CHECK(!garage.Find("CarWashBack/Parts/Rainbow").IsActive());
}

TEST_CASE("a scratch fades while the grinder is on it, and waits while it isn't") {
	Garage garage;
	auto scratch = [&] { return garage.Alpha("ServiceCar/Scratch1/Parts/Picture"); };
	auto sparks = [&] { return garage.Find("hm2Grinder/Parts/Sparks").Get<ParticleSystem>()->IsPlaying(); };
	Vector2 on = garage.At("ServiceCar/Scratch1") + Vector2{0.6f, 0};
	garage.Take("hm2Grinder");
	garage.Carry(on);
	garage.world.Run(0.8f);
	CHECK(sparks());
	garage.Release();
	garage.world.Run(0.5f);
	float left = scratch();
	CHECK(left < 0.8f);
	CHECK(left > 0.1f);
	CHECK(!sparks());
	garage.world.Run(3);
	CHECK(scratch() == left);

	for (auto sticker : {"hm2StickerRainbow", "hm2StickerFlower"}) garage.child.Drag(sticker, "hm2SoapBucket");
	garage.Take("hm2Grinder");
	garage.Carry(on);
	garage.world.Run(3);
	CHECK(scratch() == 0);
	CHECK(!sparks());
	garage.Release();
}

TEST_CASE("the red car with the flat tyre drives on with other wheels, the next day, too") {
	Garage garage;
	auto design = [&](const char* wheel) {
		return garage.Picture("StreetCar/Parts/" + std::string(wheel)).sprite->name;
	};
	std::string before = design("Wheel1");
	garage.child.Drag("hm2CarWheel3", "StreetCar/Parts/Wheel2");
	garage.world.Run(1.5f);
	garage.ComeBack();
	CHECK(design("Wheel1") != before);
	CHECK(design("Wheel1") == design("Wheel2"));
	CHECK(garage.Alpha("FlatTyre/Parts/Picture") == 0);
}

TEST_CASE("the tyre pump works stroke by stroke, on flat tyres only") {
	Garage garage;
	auto width = [&] { return garage.Find("FlatTyre/Parts/Picture").LocalScale().x; };
	auto pump = [&] { garage.child.Drag("hm2TyrePump", "FlatTyre/CleaningColliderSubmitPart"); };
	auto isFree = [&] { return garage["hm2TyrePump"].GetFblComponent<FblDraggable>()->IsActive(); };
	pump();
	garage.world.Run(0.9f);
	CHECK(!isFree());
	CHECK(width() < 1);
	CHECK(width() > 0);
	garage.world.Run(3);
	CHECK(isFree());
	CHECK(width() < 0.001f);

	garage.child.Drag("hm2TyrePump", "hm2CementSack");
	garage.world.Run(1);
	pump();
	garage.world.Run(1);
	CHECK(garage.Find("hm2TyrePump").Parent()->name == "FloorSurface");

	garage.ComeBack();
	CHECK(garage.Alpha("FlatTyre/Parts/Picture") == 0);
	pump();
	garage.world.Run(0.9f);
	CHECK(width() > 0.1f);
	garage.ComeBack(); // it goes on
	garage.world.Run(4);
	CHECK(width() < 0.001f);
}

} // namespace ServiceTest
