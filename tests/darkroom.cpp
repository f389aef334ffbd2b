// The school's darkroom: from a film to a photo on the line, and the camera on its stand.

#include "roleplay/hand/draggable.h"
#include "tests/support/room.h"

namespace DarkroomTest {
using namespace RoomTest;

struct School : Room {
	School() : Room("") { Enter("school"); }
	SceneObject& Find(const std::string& path) { return *world.Find(path); }
	std::string Shown(const std::string& path) {
		auto& picture = *Find(path).Get<SpriteRenderer>();
		return picture.sprite && picture.color.a == 1 ? picture.sprite->name : "";
	}
	bool IsFree(const std::string& thing) { return (*this)[thing].GetFblComponent<FblDraggable>()->IsActive(); }
	void ComeBack() {
		Leave();
		Enter("school");
		world.Run(1);
	}
	std::string LaidSheet() { // new photo paper, on the machine's table
		child.Run("drag schPhotoPaperPile to PhotoMachine/PhotoTable\n wait 1");
		return On("PhotoTable").back();
	}
	void InsertFilm(const std::string& film) {
		child.Run("drag " + film + " to PhotoMachine/PhotoMachineColliderPart\n wait 2.5");
	}
	void Fill(const std::string& tray) {
		for (std::string bottle : {"schDeveloperTall", "schDeveloperRound"})
			child.Run("drag " + bottle + " to " + tray + "/FilmTrayColliderPart in 0.8\n wait 2.5\n drag " + bottle +
				" to 300,650\n wait 1");
	}
	void Bathe(const std::string& photo, const std::string& tray) {
		child.Run("drag " + photo + " to Tray" + tray + "/Bath" + tray + "SurfaceCol\n wait 4");
	}
};

TEST_CASE("a film, blank paper and two baths make a photo") {
	School school;
	std::string photo = school.LaidSheet(), face = photo + "/Parts/Picture";
	school.child.Run("tap PhotoMachine/Parts/Button\n wait 3"); // without a film
	school.InsertFilm("schFilmBoat");
	CHECK(school["schFilmBoat"].IsInTrash());
	CHECK(school.Shown("PhotoMachine/Parts/Lamp") != "");
	school.InsertFilm("schFilmSnowman"); // it has one
	CHECK_FALSE(school["schFilmSnowman"].IsInTrash());

	school.child.Run("tap PhotoMachine/Parts/Button\n wait 0.5");
	CHECK_FALSE(school.IsFree(photo));
	school.InsertFilm("schFilmSunflower"); // while it shines
	CHECK_FALSE(school["schFilmSunflower"].IsInTrash());
	CHECK(school.IsFree(photo));
	CHECK(school.Shown("PhotoMachine/Parts/Lamp") == "");

	school.Bathe(photo, "Sun"); // an empty tray
	CHECK(school.Shown(face) == "photo-paper");
	school.Fill("TraySun"); // while it lies there
	school.world.Run(4);
	CHECK(school.Shown(face) == "photo-2_1");
	school.ComeBack();
	CHECK(school.Shown(face) == "photo-2_1");
	school.Fill("TrayRose");
	school.Bathe(photo, "Rose");
	CHECK(school.Shown(face) == "photo-2");
	school.child.Run("drag " + photo + " into PhotoLine/PicturePegPlace2\n wait 1");
	CHECK(school.Shown(photo + "/Parts/Hung") == "photo-2");
	school.ComeBack();
	CHECK(school.Shown(photo + "/Parts/Hung") == "photo-2");
}

TEST_CASE("who leaves while the photo machine shines finds it dark, and goes on with the next sheet") {
	School school;
	std::string photo = school.LaidSheet();
	school.InsertFilm("schFilmBoat");
	school.child.Run("tap PhotoMachine/Parts/Button\n wait 1");
	school.ComeBack();
	CHECK(school.Find("PhotoMachine/Parts/Light").LocalScale().x == 0);
	CHECK(school.IsFree(photo));
	school.LaidSheet(); // the first photo still lies there
	school.InsertFilm("schFilmHamster");
	CHECK(school.Shown("PhotoMachine/Parts/Lamp") != "");
}

TEST_CASE("a photo that was dropped into the bath just before the child left has its picture") {
	School school;
	std::string photo = school.LaidSheet();
	school.InsertFilm("schFilmBoat");
	school.child.Run("tap PhotoMachine/Parts/Button\n wait 3");
	school.Fill("TraySun");
	school.child.Run("drag " + photo + " to TraySun/BathSunSurfaceCol");
	school.ComeBack();
	school.world.Run(3);
	CHECK(school.Shown(photo + "/Parts/Picture") == "photo-2_1");
}

TEST_CASE("the camera takes a photo on its stand, the next one when that is gone") {
	School school;
	auto out = [&] { // photos that stick out of it
		List names;
		for (auto& photo : school.Find("schCamera/Photos").Children())
			if (photo->IsActive()) names.push_back(photo->name);
		return names;
	};
	auto shoot = [&] {
		school.child.Run("drag schCamera to 300,650\n wait 1\n drag schCamera to schCameraStand/CameraPlace\n wait 3");
	};
	shoot();
	REQUIRE(out().size() == 1);
	shoot();
	CHECK(out().size() == 1);
	std::string first = out()[0];
	school.ComeBack();
	REQUIRE(out() == List{first});
	CHECK(school.IsFree(first));
	school.child.Run("drag " + first + " to 500,650\n wait 1");
	CHECK(out().empty());
	shoot();
	REQUIRE(out().size() == 1);
	CHECK(out()[0] != first);
}

} // namespace DarkroomTest
