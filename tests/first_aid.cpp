// The clinic's first aid: pads, ointments and tweezers, and what they heal.

#include "props/clinic/first_aid.h"
#include "framework/string_ext.h"
#include "roleplay/model/game_data_model.h"
#include "tests/support/room.h"

namespace FirstAidTest {
using namespace RoomTest;

static const std::string teddy = "hs1Teddy/Parts/hs1TeddyTear", dino = "hs1Dino/Parts/hs1DinoScratch";

struct Clinic : Room {
	Clinic() : Room("") { Enter("hospital1"); }
	void ComeBack() {
		Leave();
		Enter("hospital1");
		world.Run(1);
	}
	float Alpha(const std::string& picture) { return world.Find(picture)->Get<SpriteRenderer>()->color.a; }
	float Wound(const std::string& wound) { return Alpha(wound + "/Parts/Picture"); }
	float Medicine() { return Alpha("hs1CottonPad/Parts/Medicine"); }
	Vector2 At(const std::string& path) { return world.Find(path)->Position().XY(); }

	// The held thing comes from above, and goes there again.
	void Rub(const std::string& spot, float pause = 0.4f) {
		Vector2 at = At(spot);
		Carry(at + Vector2{0, 2.5f});
		Carry(at);
		world.Run(pause);
		Carry(at + Vector2{0, 2.5f});
	}
	void PutDown(float x) {
		Carry({x, -4});
		Release();
		world.Run(1);
	}
	void Load(const std::string& pad) {
		Take("hs1Ointment2");
		Rub(pad);
		PutDown(11);
	}
};

TEST_CASE("three strokes with medicine heal a wound and use the pad up; the wound is back on the next visit") {
	Clinic clinic;
	clinic.Take("hs1CottonPad");
	clinic.Sounds();
	clinic.Rub(teddy);
	CHECK(clinic.Wound(teddy) == 1); // without medicine
	CHECK(!StringExt::Contains(clinic.Sounds(), "applymed"));
	clinic.PutDown(9);
	clinic.Load("hs1CottonPad");
	CHECK(clinic.Medicine() == 1);
	clinic.ComeBack();
	CHECK(clinic.Medicine() == 1);

	clinic.Take("hs1CottonPad");
	clinic.Rub(teddy, 3); // however long it stays
	CHECK(clinic.Wound(teddy) == doctest::Approx(2 / 3.f));
	clinic.Rub(teddy);
	CHECK(clinic.Wound(teddy) == doctest::Approx(1 / 3.f));
	clinic.Sounds();
	clinic.Rub(teddy);
	CHECK(StringExt::Contains(clinic.Sounds(), "cling"));
	CHECK(!clinic.world.Find(teddy)->IsActive());
	CHECK(clinic.Medicine() == 0.5f);
	clinic.Rub(dino);
	CHECK(clinic.Wound(dino) == 1);
	clinic.PutDown(9);
	clinic.Load("hs1CottonPad");
	CHECK(clinic.Medicine() == 0.5f);

	clinic.ComeBack();
	CHECK(clinic.Medicine() == 0.5f);
	CHECK(clinic.Wound(teddy) == 1);
	clinic.child.Drag("hs1CottonPad", "hs1ClinicBin/GarbageColliderPart", PlayScript::End::OwnMiddle);
	clinic.world.Run(1);
	CHECK(clinic["hs1CottonPad"].Trashed);
	clinic.ComeBack();
	CHECK(clinic.Medicine() == 0); // a fresh one
}

TEST_CASE("tweezers pick up one pad, treat wounds with it, and let it be taken away") {
	Clinic clinic;
	clinic.Load("hs1CottonPad");
	auto held = [&] { return clinic.On("hs1Tweezers/OnePlace"); };
	clinic.Take("hs1Tweezers");
	clinic.Rub("hs1CottonPad");
	CHECK(held() == List{"hs1CottonPad"});
	clinic.Rub(teddy);
	CHECK(clinic.Wound(teddy) == doctest::Approx(2 / 3.f));
	clinic["hs1CottonPad"].GetFblComponent<FblCotton>()->ToggleMeds(false, false);
	clinic.Rub("hs1Ointment2"); // the pad comes to the medicine
	CHECK(clinic.Medicine() == 1);
	clinic.PutDown(9);
	clinic.ComeBack();
	CHECK(held() == List{"hs1CottonPad"});

	clinic.child.Drag("hs1CottonPad", "hs1CareTrolley");
	clinic.world.Run(1);
	CHECK(held().empty());
	clinic.child.Drag("hs1PlasterHeart", "hs1Tweezers/OnePlace", PlayScript::End::OwnMiddle);
	clinic.world.Run(1);
	CHECK(held().empty()); // no small thing
	clinic.child.Drag("hs1PlasterHeart", "hs1Dino");
	clinic.child.Drag("hs1CottonPad", "hs1Tweezers/OnePlace", PlayScript::End::OwnMiddle);
	clinic.world.Run(1);
	CHECK(held() == List{"hs1CottonPad"});
}

TEST_CASE("a plaster heals without any ointment") {
	Clinic clinic;
	clinic.Take("hs1PlasterStar");
	for (int stroke = 0; stroke < 3; stroke++) clinic.Rub(teddy);
	CHECK(!clinic.world.Find(teddy)->IsActive());
}

TEST_CASE("animals cry out each time that the ointment touches them") {
	Clinic clinic;
	for (int i = 0; i < 2; i++) {
		clinic.Sounds();
		clinic.child.Drag("hs1AnimalOintment", "hs1Dino/Parts/MouthEat", PlayScript::End::OwnMiddle, 1);
		std::string sounds = clinic.Sounds();
		INFO(sounds);
		CHECK(StringExt::Contains(sounds, "applymed"));
		CHECK(StringExt::Contains(sounds, "cry_dinosaur"));
		CHECK(sounds.find("cry_dinosaur") == sounds.rfind("cry_dinosaur"));
		clinic.child.Drag("hs1AnimalOintment", "Basin");
		clinic.world.Run(1);
	}
}

// A belly that wants treatment, as at the birth bed.
struct Belly : Room {
	Belly()
		: Room(R"({ "name": "Belly", "Fixture": {}, "FblMedAppliance": { "m_applianceTarget": "Parts/Picture" } },
		{ "name": "Pad", "like": "Prefabs/Objects/Clinic/CottonPad", "at": [3, -3.5] })") {
		pad.ToggleMeds(true, false);
		belly.Reset();
	}
	float Cream() { return world.Find("Belly/Parts/Picture")->Get<SpriteRenderer>()->color.a; }
	void Stroke() {
		belly.Apply(pad);
		belly.Apply(pad); // too soon
		world.Run(0.4f);
	}
	FblMedAppliance& belly = *(*this)["Belly"].GetFblComponent<FblMedAppliance>();
	FblCotton& pad = *(*this)["Pad"].GetFblComponent<FblCotton>();
};

TEST_CASE("a treatment shows more with each stroke, and can begin anew with the same pad") {
	Belly room;
	int begun = 0, done = 0;
	room.belly.OnApplyFirstTime = [&] { begun++; };
	room.belly.OnDoneHeal = [&] { done++; };
	room.Stroke();
	CHECK(room.Cream() == 0); // nobody lies there
	room.belly.m_isAppliable = true;
	for (int round = 1; round <= 2; round++) {
		room.Stroke();
		CHECK(room.Cream() == doctest::Approx(1 / 3.f));
		CHECK(begun == round);
		room.Stroke();
		CHECK(done == round - 1);
		room.Stroke();
		CHECK(room.Cream() == 1);
		CHECK(done == round);
		CHECK(room.belly.IsDone());
		room.Stroke();
		CHECK(done == round);
		CHECK(room.pad.HoldsMedicine());
		room.belly.Reset();
		CHECK(room.Cream() == 0);
	}
}

TEST_CASE("a treatment that was saved during its last stroke is done") {
	Belly room;
	room.belly.m_isAppliable = true;
	room.Stroke();
	room.Stroke();
	room.belly.Apply(room.pad);
	room.world.Run(0.1f);
	CHECK(!room.belly.IsDone());
	JsonDataSerializer files;
	GameDataModel::ObjectData data;
	std::string saved = room.belly.ComponentSave(files, data, false);
	room.world.Run(0.5f);
	room.belly.Reset();
	room.belly.ComponentJsonRead(saved, files);
	CHECK(room.belly.IsDone());
	CHECK(room.Cream() == 1);
}

} // namespace FirstAidTest
