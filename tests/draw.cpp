#include "engine/draw.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/text.h"
#include "engine/world.h"
#include <doctest/doctest.h>

namespace DrawTest {

// A view of 4 x 4 units in 64 x 64 pixels.
struct Stage {
	World world;
	Drawing drawing{nullptr};
	TexturePtr picture;

	Stage() { CreateObject("Camera").Add<Camera>().orthographicSize = 2; }
	void Look() { picture = drawing.Picture(64, 64); }

	// The strongest channel at a place of the world: what a child would call it.
	char At(float x, float y) const {
		Color32 p = picture->pixels[size_t((y + 2) * 16) * 64 + size_t((x + 2) * 16)];
		if (std::max({p.r, p.g, p.b}) < 60) return '.';
		return p.r > p.g && p.r > p.b ? 'r' : p.g > p.b ? 'g' : 'b';
	}
};

SpritePtr Plain(int width = 100, int height = 100) { return ToSprite(std::make_shared<Texture>(width, height)); }

SpriteRenderer& Show(SceneObject* parent, Color color, int order, Vector2 at = {}) {
	auto& object = CreateObject("Picture", parent);
	object.SetPosition(at);
	auto& renderer = object.Add<SpriteRenderer>();
	renderer.sprite = Plain();
	renderer.color = color;
	renderer.order = order;
	return renderer;
}

SceneObject& MakeGroup(int order, SceneObject* parent = nullptr) {
	auto& group = CreateObject("Group", parent);
	group.Add<SortingGroup>().order = order;
	return group;
}

const Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1}, Black{0, 0, 0, 1};

TEST_CASE("Groups are drawn by order, ties by place in the tree") {
	Stage stage;
	stage.world.Top().GetBelow<Camera>()->background = Black;
	auto& back = MakeGroup(1);
	auto& front = MakeGroup(2);
	Show(&back, Red, 100); // high in its group, but the whole group lies behind
	auto& inner = MakeGroup(-5, &front);
	Show(&inner, Blue, 50);
	auto& green = Show(&front, Green, -4);
	stage.Look();
	CHECK(stage.At(0, 0) == 'g');

	green.order = -5; // comes later in the tree
	stage.Look();
	CHECK(stage.At(0, 0) == 'g');
	inner.SetSiblingIndex(1);
	stage.Look();
	CHECK(stage.At(0, 0) == 'b');

	front.Get<SortingGroup>()->SetEnabled(false); // now its parts sort among the groups
	stage.Look();
	CHECK(stage.At(0, 0) == 'r');
	back.SetActive(false);
	green.color.a = -3; // as props write it
	inner.GetBelow<SpriteRenderer>()->color.b = 255;
	stage.Look();
	CHECK(stage.At(0, 0) == 'b');
}

TEST_CASE("A mask acts on its group and those within, and on nothing else") {
	Stage stage;
	stage.world.Top().GetBelow<Camera>()->background = Black;
	auto disc = std::make_shared<Texture>(100, 100);
	for (int y = 0; y < 100; y++)
		for (int x = 0; x < 100; x++)
			if (std::hypot(x - 49.5, y - 49.5) > 50) disc->pixels[size_t(y) * 100 + x].a = 0;

	auto& glass = MakeGroup(0);
	auto& mask = CreateObject("Mask", &glass);
	mask.Add<SpriteMask>().sprite = ToSprite(disc);
	Show(&glass, Red, 0).mask = MaskInteraction::VisibleInside;
	Show(&MakeGroup(1, &glass), Green, 0, {0.5f, 0}).mask = MaskInteraction::VisibleOutside;
	Show(nullptr, Blue, 5, {0, 1}).mask = MaskInteraction::VisibleInside; // no mask of its own: unseen
	auto& other = MakeGroup(3);
	CreateObject("Mask", &other).Add<SpriteMask>().sprite = Plain();
	other.SetPosition({0, -1.4f});
	Show(&other, Blue, 0, {0, -0.6f}).mask = MaskInteraction::VisibleInside;
	stage.Look();
	CHECK(stage.At(-0.3f, 0) == 'r');
	CHECK(stage.At(-0.45f, 0.45f) == '.'); // a corner that the disc leaves free
	CHECK(stage.At(0.3f, 0) == 'r');       // the green one is cut away here
	CHECK(stage.At(0.8f, 0) == 'g');
	CHECK(stage.At(0, 1) == '.');
	CHECK(stage.At(0, -1) == 'b');
	CHECK(stage.At(0, -0.7f) == '.'); // inside of nothing, though the first glass's mask was near
}

TEST_CASE("A mask that limits others cuts all of its group, but for what has masks of its own") {
	Stage stage;
	stage.world.Top().GetBelow<Camera>()->background = Black;
	auto& seat = MakeGroup(0);
	auto& inside = CreateObject("Inside", &seat).Add<SpriteMask>();
	inside.sprite = Plain(), inside.limitsOthers = true;
	auto& rider = MakeGroup(0, &seat);
	Show(&rider, Red, 0, {0, 0.6f}); // his hat is above the roof
	auto& cup = MakeGroup(1, &rider);
	auto& glass = CreateObject("Glass", &cup);
	glass.SetPosition({0, -0.8f});
	glass.Add<SpriteMask>().sprite = Plain();
	Show(&cup, Green, 0, {0, -0.3f}).mask = MaskInteraction::VisibleInside;
	Show(nullptr, Blue, -1, {1.2f, 0});
	stage.Look();
	CHECK(stage.At(0, 0.4f) == 'r');
	CHECK(stage.At(0, 0.6f) == '.');
	CHECK(stage.At(0, -0.4f) == 'g');
	CHECK(stage.At(0, -0.2f) == '.'); // in the car, but not in the cup
	CHECK(stage.At(1.2f, 0) == 'b');
}

// An interface rectangle in world units.
SceneObject& MakeArea(const char* name, SceneObject* parent, Vector2 at, Vector2 size) {
	auto& area = CreateObject(name, parent);
	area.Add<RectTransform>().SetSizeDelta(size);
	area.SetPosition(at);
	return area;
}

TEST_CASE("A clip area cuts all that it holds, also what a mask shows") {
	Stage stage;
	stage.world.Top().GetBelow<Camera>()->background = Black;
	auto& list = MakeArea("List", nullptr, {-1, 0}, {2, 2}); // the left half of the picture's middle
	list.Add<ClipArea>();
	auto& person = MakeGroup(0, &list);
	Show(&person, Red, 0, {0, 0.2f}).Object().SetLocalScale({1, 4, 1});
	Show(&person, Green, 1, {0, -0.7f}).mask = MaskInteraction::VisibleInside;
	auto& mask = CreateObject("Mask", &person);
	mask.SetPosition({0, -0.7f});
	mask.Add<SpriteMask>().sprite = Plain();
	Show(nullptr, Blue, -1, {0.5f, 0});
	stage.Look();
	CHECK(stage.At(-0.3f, 0.9f) == 'r');
	CHECK(stage.At(-0.3f, 1.1f) == '.');
	CHECK(stage.At(-0.3f, -0.9f) == 'g');
	CHECK(stage.At(-0.3f, -1.1f) == '.');
	CHECK(stage.At(0.3f, 0) == 'b');
	CHECK(stage.At(0.3f, -0.9f) == '.');

	SUBCASE("and one within another only cuts more") {
		auto& inner = MakeArea("Inner", &list, {0, 0}, {4, 1});
		inner.Add<ClipArea>();
		person.SetParent(&inner);
		stage.Look();
		CHECK(stage.At(-0.3f, 0.4f) == 'r');
		CHECK(stage.At(-0.3f, 0.6f) == '.');
		CHECK(stage.At(0.3f, 0) == 'b');
	}
	SUBCASE("but nothing that was taken out") {
		person.SetParent(nullptr);
		stage.Look();
		CHECK(stage.At(0.3f, 1.1f) == 'r');
		CHECK(stage.At(0.3f, -1.1f) == 'g');
	}
}

TEST_CASE("A frame is stretched between its lines only") {
	Stage stage;
	auto texture = std::make_shared<Texture>(30, 10);
	for (size_t i = 0; i < texture->pixels.size(); i++)
		texture->pixels[i] = ToColor32(i % 30 < 10 ? Red : i % 30 < 20 ? Green : Blue);
	auto& frame = MakeArea("Frame", nullptr, {0, 0}, {70, 10});
	frame.SetLocalScale({0.05f, 0.05f, 1}); // 3.5 units wide
	auto& image = frame.Add<Image>();
	image.sprite = ToSprite(texture);
	auto colors = [&] {
		stage.Look();
		return std::string{stage.At(-1.6f, 0), stage.At(-1, 0), stage.At(1, 0), stage.At(1.6f, 0)};
	};
	CHECK(colors() == "rrbb");
	image.stretchX = {10, 20};
	CHECK(colors() == "rggb");
}

TEST_CASE("Water tints what lies below the wave") {
	Stage stage;
	auto& ball = Show(nullptr, Red, 0);
	ball.material = std::make_shared<Material>(Material{Material::WaterSurface, {0, 0, 1, 1}, {0, 0.1f}, ""});
	stage.Look();
	CHECK(stage.At(0, 0.3f) == 'r');
	CHECK(stage.At(0, -0.3f) == 'b');
	ball.material->kind = Material::DeepWater;
	stage.Look();
	CHECK(stage.At(0, 0.3f) == 'b');
}

TEST_CASE("Soft edges mix without a dark rim, and changed pixels are shown") {
	Stage stage;
	stage.world.Top().GetBelow<Camera>()->background = {1, 1, 1, 1};
	auto texture = std::make_shared<Texture>(2, 2);
	for (auto& pixel : texture->pixels) pixel = {255, 255, 255, 128};
	texture->pixels[0].a = texture->pixels[3].a = 0;
	texture->pixels[0].r = texture->pixels[3].g = 0; // hidden colours must not shine through
	auto& renderer = Show(nullptr, {}, 0);
	renderer.sprite = ToSprite(texture);
	renderer.Object().SetLocalScale({100, 100, 1});
	stage.Look();
	for (Color32 pixel : stage.picture->pixels) REQUIRE(std::min({pixel.r, pixel.g, pixel.b}) >= 252);

	texture->pixels.assign(4, {0, 200, 0, 255});
	texture->Apply();
	stage.Look();
	CHECK(stage.At(0, 0) == 'g');
}

TEST_CASE("Bounds are those of the whole picture, turned and scaled") {
	World world;
	auto& renderer = Show(nullptr, {}, 0, {3, 4});
	renderer.sprite = Plain(200, 100);
	renderer.Object().SetLocalAngle(90);
	renderer.Object().SetLocalScale({2, 1, 1});
	Bounds bounds = renderer.WorldBounds();
	CHECK(bounds.center.x == doctest::Approx(3));
	CHECK(bounds.size.x == doctest::Approx(1));
	CHECK(bounds.size.y == doctest::Approx(4));

	renderer.sprite = LoadSprite("Sprites/Playroom/ball"); // drawn: its border counts too
	REQUIRE(renderer.sprite);
	CHECK(renderer.WorldBounds().size.x == doctest::Approx(renderer.sprite->pixelSize.y / 60));
	CHECK(renderer.sprite->visible.width < renderer.sprite->size.x);
}

// The letters as they are seen, from the left.
std::u32string Seen(const std::string& written, float width = 0) {
	auto& text = CreateObject("Text").Add<Text>();
	text.text = written;
	text.width = width;
	std::u32string seen;
	float line = 1e9f;
	for (const Letter& letter : LayOut(text).letters) {
		if (letter.pen.y < line && !seen.empty()) seen += U'\n';
		line = letter.pen.y;
		seen += char32_t(letter.code);
	}
	return seen;
}

TEST_CASE("Texts run in their own direction and wrap where their language allows it") {
	World world;
	CHECK(Seen("عدد 123") == U"123 \ufea9\ufeaa\ufecb"); // joined, from the right, and the number stays a number
	CHECK(Seen("one two three", 2) == U"one two\nthree");
	CHECK(Seen("おもちゃ。", 1.3f) == U"おも\nちゃ。"); // no line starts with a small letter or a full stop
	CHECK(Seen("") == U"");
	CHECK(Seen("أهلاً") == Seen("أهلا"));
}

TEST_CASE("High letters stand on the same line as the others") {
	World world;
	auto& text = CreateObject("Text").Add<Text>();
	text.text = "AẮ";
	auto& letters = LayOut(text).letters;
	CHECK(PictureOf(letters[0], 56).area.y == PictureOf(letters[1], 56).area.y);
}

TEST_CASE("Pixels go through PNG, and a drawn picture's can be read") {
	Texture texture(3, 2);
	texture.pixels[0] = {1, 2, 3, 4}; // lower left
	auto read = Texture::FromPng(texture.ToPng());
	REQUIRE(read);
	CHECK(read->width == 3);
	CHECK(read->pixels == texture.pixels);
	CHECK_FALSE(Texture::FromPng("no picture"));

	auto ball = ToTexture(*LoadSprite("Sprites/Playroom/ball"));
	REQUIRE(ball);
	CHECK(ball->pixels.front().a == 0);
	CHECK(ball->pixels[ball->pixels.size() / 2 + size_t(ball->width) / 2].a == 255);
	CHECK_FALSE(LoadSprite("Sprites/Playroom/no such thing", Missing::IsFine));
	CHECK_FALSE(LoadSprites("Sprites/Playroom/").empty());
}

int Difference(const Texture& a, const Texture& b) {
	int most = 0;
	for (size_t i = 0; i < a.pixels.size(); i++)
		most = std::max({most, std::abs(a.pixels[i].r - b.pixels[i].r), std::abs(a.pixels[i].g - b.pixels[i].g),
			std::abs(a.pixels[i].b - b.pixels[i].b)});
	return most;
}

TEST_CASE("A large picture has no seams, and what was given back is read again") {
	Stage stage;
	stage.world.Top().GetBelow<Camera>()->background = {1, 0, 1, 1};
	auto& renderer = CreateObject("Picture").Add<SpriteRenderer>();
	renderer.Object().SetLocalAngle(10);
	auto look = [&](SpritePtr sprite, Vector2 at, float scale = 1) {
		renderer.sprite = sprite;
		renderer.Object().SetLocalScale({scale, scale, 1});
		renderer.Object().SetPosition({});
		renderer.Object().SetPosition(Vector2() - renderer.Object().PointToWorld(at / scale));
		return stage.drawing.Picture(480, 480); // a pixel of the picture is one on the screen
	};
	SpritePtr wall = LoadSprite("Sprites/Playroom/background");
	REQUIRE(wall->pieces.size() > 20);
	Vector2 corner{wall->pieces[0].to.x, wall->pieces[0].from.y}; // where four pieces meet
	TexturePtr first = look(wall, corner);
	SpritePtr whole = ToSprite(ToTexture(*wall));
	CHECK(Difference(*first, *look(whole, corner, wall->size.x / whole->size.x)) <= 2);

	for (auto& other : {wall, LoadSprite("Sprites/Garden/background")})
		for (auto& piece : other->pieces) look(other, piece.from);
	CHECK(Difference(*first, *look(wall, corner)) <= 2);
}

TEST_CASE("What a page still fetches of a picture is seen once it has come") {
	Stage stage;
	stage.world.Top().GetBelow<Camera>()->background = Black;
	Show(nullptr, {}, 0).sprite = LoadSprite("Sprites/Interface/loading-sky");
	auto before = std::exchange(isHere, [](auto&&...) { return false; });
	stage.Look();
	CHECK(stage.At(0, 0) == '.');
	isHere = before;
	stage.Look();
	CHECK(stage.At(0, 0) != '.');
}

} // namespace DrawTest
