#include "app/confirmation_panel.h"
#include "engine/log.h"
#include "engine/play_script.h"
#include "engine/resources.h"
#include "game.h"
#include <doctest/doctest.h>

namespace PanelsTest {

// One panel of data/Prefabs/Interface, and a finger.
struct Screen {
	World world;
	PlayScript child{world};

	explicit Screen(const std::string& panel) {
		static const bool isRegistered = (RegisterGame(), true);
		(void)isRegistered;
		ForgetProblems();
		AddTextResource("Scenes/panel",
			R"({ "children": [
			{ "name": "Camera", "Camera": {} },
			{ "name": "Screen", "Canvas": {}, "children": [{ "like": "Prefabs/Interface/)" +
				panel + R"(" }] }
		] })");
		world.LoadScene("panel");
		world.Step();
	}
	~Screen() { CHECK(Problems() == std::vector<std::string>()); }
	std::string Label(const char* of) { return world.Find(of)->GetBelow<Text>()->text; }
};

} // namespace PanelsTest
using namespace PanelsTest;

TEST_CASE("a question hears which button was tapped, until it listens no more") {
	Screen screen("ConfirmationPanel");
	auto& panel = *screen.world.Top().GetBelow<ConfirmationPanel>();
	panel.Init();
	panel.SetMessage("What now?");
	panel.SetChoice({"Retry", "Exit", "There is no third button"});
	panel.SetChoice({"Again"});
	CHECK(screen.Label("Message") == "What now?");
	CHECK(screen.Label("First") == "Again");
	CHECK(screen.Label("Second") == "Exit");

	std::vector<int> heard;
	panel.m_onConfirmed.push_back([&](int choice) { heard.push_back(choice); });
	screen.child.Run("tap First\n tap Second");
	panel.m_onConfirmed.push_back([&](int) { panel.m_onConfirmed.clear(); });
	screen.child.Run("tap Second\n tap Second");
	CHECK(heard == std::vector{0, 1, 1});
}
