#include "roleplay/developer_overlay.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "game.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include <doctest/doctest.h>
#include <filesystem>
#include <fstream>
#include <unistd.h>

#ifdef DEVELOPER

namespace DeveloperOverlayTest {
using namespace Kestrane::Fablion;

TEST_CASE("each key of the overlay draws something over the scene, and takes it away again") {
	RegisterGame();
	std::string folder = std::filesystem::temp_directory_path() / ("overlay-" + std::to_string(getpid()));
	SetDataFolder(folder);
	AddTextResource(
		"Scenes/Overlay", R"({ "like": "Scenes/Gameplay", "children": [ { "name": "GameContent", "children": [
		{ "name": "GameplayGroup", "children": [
			{ "name": "Ground", "at": [0, -5], "Fixture": { "visible": false }, "Surfaces": { "parts": [
				{ "name": "Floor", "size": [42.667, 2], "m_isBottomScreenBorder": true } ] } },
			{ "name": "Peg", "at": [3, 0], "Fixture": {}, "Places": { "parts": [ { "name": "PegPlace" } ] } },
			{ "name": "Ball", "at": [0, -4], "Movable": { "type": ["Toy"] } }
		] }
	] } ] })");
	World world;
	SetScreenSize({1280, 720});
	DeveloperOverlay overlay;
	world.LoadScene("Overlay");
	world.Run(0.5f);

	// The ball is held over the peg: that's a contact.
	Camera& camera = *Camera::Main();
	SceneObject &ball = *world.Find("Ball"), &peg = *world.Find("Peg");
	world.touches.Press(camera.WorldToScreen(ball.Position()));
	world.Run(0.1f);
	for (int i = 0; i < 10; i++) world.touches.Move(camera.WorldToScreen(peg.Position())), world.Run(0.1f);
	ball.Get<FblObject>()->GetFblComponent<FblComponentActive>()->BroadcastEvent(BaseSenderEv("ev_seen"));

	Drawing drawing(nullptr);
	drawing.overlay = [&](Drawing& picture) { overlay.Draw(picture); };
	auto plain = drawing.Picture()->pixels;
	for (char key : {'b', 'o', 'c', 'e'}) {
		INFO(key);
		overlay.Press(key);
		auto picture = drawing.Picture();
		CHECK(picture->pixels != plain);
		if (const char* shots = std::getenv("SHOTS"))
			std::ofstream(std::string(shots) + "/" + key + ".png") << picture->ToPng();
		overlay.Press(key);
		CHECK(drawing.Picture()->pixels == plain);
	}
	overlay.Press('x');
	overlay.Press(1 << 30); // keys without a letter
	CHECK(drawing.Picture()->pixels == plain);
	std::filesystem::remove_all(folder);
}

} // namespace DeveloperOverlayTest

#endif
