// What nobody calls yet must still work on the day somebody does. The larger pieces are tested beside their kind.

#include "engine/world.h"
#include "framework/rect_ext.h"
#include "unused/arrangeable.h"
#include "unused/common_utilities.h"
#include "unused/constants.h"
#include "unused/debug_hooks.h"
#include "unused/find_objects.h"
#include "unused/queues.h"
#include "unused/reference_check.h"
#include "unused/save_keys.h"
#include <doctest/doctest.h>

using namespace Kestrane;
using namespace Kestrane::Fablion;

TEST_CASE("a sequence starts over after a wrong item, and a double queue never runs dry") {
	CSequence<int> lock({1, 2, 3});
	CHECK(lock.IsMatchPeek(1));
	CHECK(lock.IsMatchPeek(2));
	CHECK_FALSE(lock.IsMatchPeek(1));
	CHECK(lock.Count() == 3);
	for (int digit : {1, 2, 3}) CHECK(lock.IsMatchPeek(digit));
	CHECK_FALSE(lock.IsMatchPeek(1)); // it is open

	CDoubleQueue<int> rounds({1, 2});
	CHECK(rounds.DequeueFirst() == 1);
	CHECK(rounds.DequeueSecond() == 1);
	CHECK(rounds.DequeueFirst() == 2);
	CHECK(rounds.Count() == 2);
}

namespace {
class Tile : public Component, public IArrangeable, public ISwappable<int> {
	int index = 0;
	bool isArranging = false;
	float delta = 0;
	int number = 0;

public:
	int ArrangeIndex() const override { return index; }
	void SetArrangeIndex(int to) override { index = to; }
	bool IsArranging() const override { return isArranging; }
	void SetIsArranging(bool flag) override { isArranging = flag; }
	float DeltaArrange() const override { return delta; }
	void SetDeltaArrange(float to) override { delta = to; }
	RectTransform& ArrangeTransform() override { return *Object().Get<RectTransform>(); }
	int SwapData() const override { return number; }
	void SetSwapData(int data) override { number = data; }
};
} // namespace

TEST_CASE("a tile that is dragged past its neighbour takes its place in the row") {
	World world;
	std::vector<Tile*> tiles;
	for (int i = 0; i < 3; i++) {
		auto& object = CreateObject("tile");
		object.Add<RectTransform>().SetAnchoredPosition({100.0f * i, 0}); // 100 wide
		tiles.push_back(&object.Add<Tile>());
		tiles[i]->SetArrangeIndex(i), tiles[i]->SetSwapData(i);
	}
	CArrangeable row({tiles[0], tiles[1], tiles[2]});
	tiles[0]->ArrangeTransform().SetAnchoredPosition({130, 0});
	row.OnArrangeStart(*tiles[0]);
	row.OnArrangeEnd(*tiles[0]);
	for (int i = 0; i < 60; i++) row.UpdateArrangeable(1 / 60.0f);
	for (auto [tile, x] : {std::pair{0, 100}, {1, 0}, {2, 200}})
		CHECK(tiles[tile]->ArrangeTransform().AnchoredPosition().x == doctest::Approx(x));

	CSwapper<int>::SetSwap(*tiles[0], *tiles[2]);
	CHECK(tiles[0]->SwapData() == 2);
	CHECK(tiles[2]->SwapData() == 0);

	ReferrenceUniqueCheck list;
	list.AddRange({&tiles[0]->Object(), &tiles[1]->Object(), nullptr, nullptr});
	CHECK(list.IsAllUnique());
	list.AddData(&tiles[1]->Object());
	REQUIRE(list.GetAllNotUnique().size() == 1);
	CHECK(list.GetAllNotUnique()[0].existCount == 2);
}
