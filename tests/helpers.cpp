#include "engine/classes.h"
#include "engine/files.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/world.h"
#include "framework/canvas_drawing.h"
#include "framework/color_ext.h"
#include "framework/componentable.h"
#include "framework/list_ext.h"
#include "framework/rect_ext.h"
#include "framework/renderer_ext.h"
#include "framework/scene_object_ext.h"
#include "framework/serializable_dictionary.h"
#include "framework/string_ext.h"
#include "framework/transform_ext.h"
#include "framework/value_records.h"
#include "unused/type_writer.h"
#include "unused/waypoint.h"
#include <doctest/doctest.h>
#include <filesystem>
#include <unistd.h>

using namespace Kestrane;

TEST_CASE("an id is compared with a pattern") {
	struct {
		const char *id, *pattern;
		ComparisonType type;
		bool matches;
	} cases[] = {
		{"Ev_Door_Open", "ev_door_open", ComparisonType::Match, true},
		{"Ev_Door_Open", "ev_door", ComparisonType::Match, false},
		{"", "", ComparisonType::Match, true},
		{"Ev_Door_Open", "Door", ComparisonType::Contain, true},
		{"Ev_Door_Open", "door", ComparisonType::Contain, false},
		{"Ev_Door_Open", "Ev_", ComparisonType::StartsWith, true},
		{"Ev_Door_Open", "Open", ComparisonType::StartsWith, false},
		{"Ev_Door_Open", "Open", ComparisonType::EndsWith, true},
		{"Open", "Ev_Door_Open", ComparisonType::EndsWith, false},
		{"abc", "", ComparisonType::EndsWith, true},
		{"abc", "ABC", ComparisonType::NotEqual, true},
		{"abc", "abc", ComparisonType::NotEqual, false},
		{"abc", "abc", ComparisonType(9), false},
	};
	for (auto& [id, pattern, type, matches] : cases) {
		INFO(id, " ", pattern, " ", int(type));
		CHECK(StringExt::Matches(id, pattern, type) == matches);
	}
}

TEST_CASE("numbers are rounded, wrapped and kept in bounds") {
	CHECK(FloatExt::ToDouble(0.125f, 2) == 0.12);
	CHECK(FloatExt::ToDouble(0.375f, 2) == 0.38);
	CHECK(FloatExt::ToDouble(1.5f, 0) == 1.5);
	CHECK_THROWS(FloatExt::Round(1, 16));

	for (auto [angle, wrapped] : {std::pair{270, -90}, {540, 180}, {-270, -270}, {-90, -90}, {180, 180}, {181, -179}})
		CHECK(FloatExt::WrapAngle(float(angle)) == wrapped);
	CHECK(FloatExt::AngleBetween(0, 1, 0) == doctest::Approx(90));
	CHECK(FloatExt::AngleBetween(0, -1, 0) == doctest::Approx(270));

	CHECK(MathExtensions::Clamp(5, 10, 2) == 10);
	CHECK(MathExtensions::Clamp(20, 10, 2) == 2);
	CHECK(MathExtensions::Clamp(std::nanf(""), 1.0f, 2.0f) == 1);

	for (auto [number, previous] : {std::pair{4, 2}, {2, 0}, {1, 0}, {0, 0}, {5, 4}, {-3, 0}, {1000, 512}})
		CHECK(IntExt::PrevPowerOfTwo(number) == previous);
	CHECK(IntExt::SecToString(3725) == "2:05");
	CHECK(IntExt::SecToString(59) == "0:59");
	CHECK_THROWS_WITH(CharExtensions::IntToAlphabet(27), "Number must be between 1 and 26.");
	CHECK(CharExtensions::IntToAlphabet(26) == 'Z');
}

TEST_CASE("random picks differ and come to an end") {
	auto sorted = [](std::vector<int> values) { return std::ranges::sort(values), values; };
	auto unique = [&](int min, int max, int count, std::vector<int> exception = {}) {
		return sorted(MathExtensions::GetUniqueRandomValueArr(min, max, count, exception));
	};
	CHECK(unique(0, 3, 5) == std::vector{0, 0, 0, 1, 2}); // filled up
	CHECK(unique(5, 8, 3) == std::vector{5, 6, 7});
	CHECK(unique(5, 8, 3, {6, 6, 20}) == std::vector{0, 5, 7}); // there are only two
	CHECK(unique(8, 5, 2) == std::vector{0, 0});

	std::vector list{1, 2, 3};
	CHECK(sorted(ListExt::PickRandoms(list, 10)) == list);
	CHECK(ListExt::PickRandoms(list, -1).empty());
	CHECK(ListExt::PickRandom(std::vector<int>()) == 0);

	RangeData range(-2, 3), turned(5, 2), large(1500, 2000);
	for (int i = 0; i < 100; i++) {
		float value = range.GetRand();
		CHECK((value >= 0 && value < 3));
	}
	CHECK(turned.GetRand() == 5);
	CHECK(large.GetRand() == 1000);
}

TEST_CASE("texts are cut between characters, not within") {
	CHECK(StringExt::Ellipsis("Überall", 2) == "Üb...");
	CHECK(StringExt::Ellipsis("Über", 5) == "Über");
	CHECK(StringExt::Last("Café") == "é");
	CHECK(StringExt::Shuffle("ÜÜÜ") == "ÜÜÜ");
	CHECK(StringExt::ReplaceRandom("Üben", 9, '*') == "****");
	CHECK(StringExt::SplitBetweenTextAndNumber("ab12c") == std::vector<std::string>{"ab", "12", "c"});
	CHECK(StringExt::Capitalize("red_toy__car", '_', " ") == "Red Toy  Car");
	CHECK(StringExt::RemoveDigit(" Ball 12") == "Ball");
	CHECK(StringExt::RemoveDigit(" Ball ") == " Ball ");
	CHECK(StringExt::ExtractNumbers("a1b2") == 12);
	CHECK(StringExt::ExtractNumbers("ab") == -1);
	CHECK(StringExt::Standardize(" \tBall\n") == "ball");
	CHECK(StringExt::Standardize("  ") == "");

	CTypeWriter writer(0.1f);
	std::string typed;
	writer.AddText("é!");
	std::vector<std::string> seen;
	while (writer.Write(0.15f, typed)) seen.push_back(typed);
	CHECK(seen == std::vector<std::string>{"", "é", "é!"});
}

TEST_CASE("colours as texts") {
	CHECK(ColorExt::ColorToHex(Color32{255, 0, 128, 255}) == "FF0080FF");
	CHECK(ColorExt::ColorToHex(Color{0.5f, 0.498f, 2, -1}) == "807FFF00");
	CHECK(ColorExt::ColorWithNewAlpha("FF0080FF", 0.5f) == "FF008080");
	for (const char* same : {"FF0080FF", "#FF0080", "0xff0080", "FF00800", "FF0080123"})
		CHECK(ColorExt::ColorToHex(ColorExt::HexToColor(same)) == "FF0080FF");

	ForgetProblems();
	for (const char* damaged : {"", "FF00", "red balloon", "FF0080-1"}) CHECK(ColorExt::HexToColor(damaged) == Color());
	CHECK(Problems().size() == 4);
	ForgetProblems();

	CHECK(ColorExt::WithChannels({0, 0, 0, 0.5f}, std::vector{1.0f, 0.5f}) == Color{1, 0.5f, 0, 0.5f});
	CHECK_THROWS(ColorExt::WithChannels({}, std::vector<float>(5)));
}

TEST_CASE("a picture is kept in the folder of the save files, and nowhere else") {
	auto folder = std::filesystem::temp_directory_path() / ("helpers-" + std::to_string(getpid()));
	SetDataFolder(folder.string());
	TexturePtr texture;
	CHECK(TextureExt::SaveTexture(Texture(3, 2), "Wall/picture.png"));
	REQUIRE(TextureExt::TextureExists("Wall/picture.png", texture));
	CHECK(texture->width == 3);
	CHECK_FALSE(TextureExt::SaveTexture(Texture(3, 2), "../picture.png"));
	WriteFile("broken.png", "no picture");
	CHECK_FALSE(TextureExt::TextureExists("broken.png", texture));
	CHECK_FALSE(texture);
	std::filesystem::remove_all(folder);
}

TEST_CASE("a brush paints what lies on the canvas") {
	World world;
	SceneObject& wall = CreateObject("Wall");
	wall.SetPosition({10, 5});
	CanvasDrawing canvas({&wall.Add<SpriteRenderer>(), std::make_shared<Texture>(100, 50), {10, 0}, {5, 5}});
	canvas.Init("Paint Texture");
	Texture& texture = *wall.Get<SpriteRenderer>()->sprite->texture;
	REQUIRE(texture.width == 110);
	REQUIRE(texture.pixels[0] == Color32{0, 0, 0, 0});

	std::vector<Vector2Int> told;
	canvas.OnPainted = [&](auto& ev) { told.push_back(ev.Pos); };
	std::vector<Color32> brush(25, {0, 0, 0, 200});
	brush[24].a = 0; // the upper right corner stays as it is
	auto paint = [&](std::vector<Vector2> positions) {
		told.clear();
		return canvas.Paint(
			positions, [&](Vector2Int) { return brush; },
			[](Color32, int alpha) {
				return Color32{1, 2, 3, uint8_t(alpha)};
			});
	};

	// The canvas covers 1.1 x 0.5 units around (10, 5).
	CHECK(paint({{9.4501f, 4.7501f}}));
	CHECK(told == std::vector(8, Vector2Int{0, 0}));
	CHECK(texture.pixels[0] == Color32{1, 2, 3, 200});
	CHECK(texture.pixels[3].a == 0);
	CHECK(texture.pixels[109].a == 0); // nothing comes round to the other edge

	CHECK(paint({{10.5499f, 4.7501f}, {10.5499f, 4.7501f}, {11, 5}}));
	CHECK(told.size() == 2 * 9);
	CHECK(texture.pixels[109].a == 255); // the second stamp sees the first
	CHECK_FALSE(paint({{11, 5}, {10, 5.3f}}));
	canvas.Clear();
	CHECK(texture.pixels[109] == Color32{0, 0, 0, 0});
}

TEST_CASE("a point follows its way") {
	Waypoint line({0, 0}, {4, 0}, 0.5f);
	CHECK(line.Moving(1, false));
	CHECK(line.Cur.x == 2);
	CHECK(line.Moving(1, false)); // just arrived
	CHECK_FALSE(line.Moving(1, false));
	CHECK(line.Cur.x == 4);
	CHECK(line.Moving(0.25f, true));
	CHECK(line.Progress == 0.75f); // twice as fast

	CPathwayable path({{0, 0}, {4, 0}, {4, 4}, {0, 4}}, 1);
	auto step = [&](float dt, bool isBackwards) { return std::pair(path.Moving(dt, isBackwards), path.Cur); };
	CHECK(step(1.5f, false) == std::pair(true, Vector2{4, 0}));
	CHECK(step(0.5f, false) == std::pair(true, Vector2{4, 2}));
	path.SetProgress({1, 5});
	CHECK(step(0.25f, false) == std::pair(false, Vector2{0, 4})); // |(1, 5) - (4, 4)| is most of the last line
	path.SetProgress({4, 1});
	CHECK(step(0.25f, true) == std::pair(true, Vector2{4, 0}));
	CHECK(step(0.25f, true) == std::pair(false, Vector2{0, 0}));
	CHECK(&path.GetNearestPoint({3, 1}) == &path.GetNearestPoint({2, 0})); // the first of equally near ones
}

namespace {
struct Berry : Component {};
struct Apple : Berry {};
COMPONENT(Berry)
} // namespace

TEST_CASE("components are listed in their order") {
	World world;
	SceneObject& bowl = CreateObject("Bowl");
	Apple& apple = bowl.Add<Apple>();
	Berry& fruit = bowl.Add<Berry>();
	CComponentable<Component> once(false), often(true);
	CHECK(once.AddComponent(bowl, apple));
	CHECK_FALSE(once.AddComponent(bowl, apple));
	for (Component* each : std::initializer_list<Component*>{&apple, &fruit, &apple})
		CHECK(often.AddComponent(bowl, *each));
	CHECK(often.GetComponent<Berry>() == &apple);
	CHECK(often.GetComponents<Berry>() == std::vector<Berry*>{&apple, &fruit});
	apple.DestroyComponent();
	CHECK(often.GetComponent<Berry>() == &fruit);
	CHECK(once.GetComponent<Berry>() == nullptr);
}

TEST_CASE("a map within a record") {
	SerializableDictionary<std::string, GridData> map;
	map["b"] = {1, 2};
	map["a"] = {3, 4};
	GridData* kept = map.Find("a");
	std::string text = ToJson(map);
	CHECK(map.Find("a") == kept);
	auto copy = FromJson<SerializableDictionary<std::string, GridData>>(text);
	REQUIRE(copy);
	CHECK(copy->begin()->key == "b");
	CHECK(copy->Find("a")->m_col == 4);

	auto uneven =
		FromJson<SerializableDictionary<std::string, int>>(R"({"keyData": ["a", "b", "c"], "valueData": [1, 2]})");
	REQUIRE(uneven);
	CHECK(uneven->Size() == 2);
}

TEST_CASE("objects are measured, turned and found") {
	World world;
	SceneObject& house = CreateObject("House");
	house.SetLocalScale({-2, 2, 1});
	SceneObject& wall = CreateObject("Wall", &house);
	SceneObject& door = CreateObject("BigDoor_01", &wall);
	CreateObject("Door", &house);
	CHECK(TransformExt::FindChildByNameContaining(house, "DOOR") == &door); // deep, but earlier
	CHECK(TransformExt::GetComponentInDirectChildren<SpriteRenderer>(house).empty());

	door.SetLocalAngle(170);
	TransformExt::AddRotation(door, 100);
	CHECK(TransformExt::LocalRotation(door) == doctest::Approx(-90));
	door.SetLocalAngle(0);
	door.SetLocalPosition({1, 1, 5});
	TransformExt::SetPos(door, 3, 4);
	CHECK(door.Position().z == 5);

	auto& picture = door.Add<SpriteRenderer>();
	picture.sprite = ToSprite(std::make_shared<Texture>(300, 100));
	CHECK(SpriteRendererExtensions::Width(picture) == doctest::Approx(6));
	CHECK(SpriteRendererExtensions::UnscaledSize(picture).x == doctest::Approx(3)); // also in the mirror
	CHECK(SpriteRendererExtensions::UnscaledWorldRightBorder(picture) == doctest::Approx(4.5));
	house.SetLocalScale({0, 1, 1});
	CHECK(SpriteRendererExtensions::UnscaledSize(picture).x == 0); // and not a division by nothing

	auto& box = house.Add<BoxCollider2D>();
	box.offset = {1, 0};
	house.SetLocalScale({2, 2, 1});
	house.SetPosition({5, 0});
	CHECK(Collider2DExtensions::WorldRightBorder(box) == doctest::Approx(8));
}

TEST_CASE("an interface element grows about its pivot and notices when it sticks out") {
	World world;
	SceneObject& root = CreateObject("Root");
	root.Add<RectTransform>().SetSizeDelta({800, 600});
	auto& element = CreateObject("Element", &root).Add<RectTransform>();
	element.SetPivot({0, 0.5f});
	Vector2 lower = element.OffsetMin(), upper = element.OffsetMax();
	RectTransformExtensions::SetSize(element, 200, 100);
	CHECK(element.OffsetMin() == lower);
	CHECK(element.OffsetMax() == upper + Vector2{100, 0});

	float diff = 0;
	element.SetPivot({0.5f, 0.5f});
	RectTransformExtensions::SetSize(element, 50, 50);
	RectTransformExtensions::SetPos(element, 400, 0);
	CHECK(RectTransformExtensions::IsOutOfScreen(element, 0, 0, diff));
	CHECK(diff == 25);
	CHECK_FALSE(RectTransformExtensions::IsOutOfScreen(element, 1, 0, diff));
	CHECK_THROWS(RectTransformExtensions::IsOutOfScreen(element, 2, 0, diff));
	CHECK_FALSE(RectExt::Intersects({0, 0, 1, 1}, {1, 0, 1, 1})); // they only touch
}

TEST_CASE("copies stand beside their original") {
	World world;
	SceneObject& bowl = CreateObject("Bowl");
	std::vector<Ref<Berry>> fruits{&CreateObject("Fruit", &bowl).Add<Berry>()};
	fruits[0]->Object().SetLocalPosition({1, 2});
	ComponentExt::CloneToParent(fruits, 3);
	REQUIRE(fruits.size() == 4);
	CHECK(bowl.ChildCount() == 4);
	CHECK(ComponentExt::LocalPos(*fruits[3]) == Vector3(1, 2));
	CHECK(ComponentExt::GetComponentsWithoutSelf<Berry>(*fruits[0], true).empty());
	fruits[0]->Object().SetActive(false);
	CHECK(ComponentExt::GetComponentsWithoutSelf<Berry>(*fruits[0], false).empty());
	SceneObjectExt::DestroyChildren(bowl);
	CHECK(bowl.ChildCount() == 0);
}
