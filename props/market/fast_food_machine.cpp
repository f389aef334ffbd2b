#include "engine/classes.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// One button with its own press, food and tray.
struct FastFoodMachineProperty {
	Ref<SceneObject> m_button;
	std::string m_tweenID; // "tw_press" and "tw_return" with this behind them
	SpawnerPool m_pool;
	Ref<FblSurfacePart> m_surface;
	bool m_isRunning = false;

	void List(Fields& f) {
		f("m_button", m_button), f("m_tweenID", m_tweenID), f("m_pool", m_pool.m_gameObjectPool);
		f("m_surface", m_surface);
	}
};

// A button, the press comes down, and there is the food. All buttons work at the same time.
class FblFastFoodMachine : public FblComponentActive, public IUserInputTap {
	std::vector<FastFoodMachineProperty> m_properties;

public:
	void Authored(Fields& f) override { f("m_properties", m_properties); }
	void OnStartGame() override {
		for (auto& slot : m_properties) {
			slot.m_pool.Initialize();
			Owner()->Tweener().ShowEnd("tw_return" + slot.m_tweenID); // the press may have been down
		}
	}
	void OnTap(Collider2D& pressed) override {
		auto slot = std::ranges::find_if(
			m_properties, [&](auto& slot) { return slot.m_button && pressed.Object().IsBelow(*slot.m_button); });
		if (slot == m_properties.end()) return;
		PlaySound("button");
		if (!slot->m_isRunning) Start(Press(*slot));
	}

private:
	Routine Press(FastFoodMachineProperty& slot) {
		slot.m_isRunning = true;
		PlaySounds({SfxData("machine_move", true, 0, "")}, true);
		co_await Owner()->Tweener().Played("tw_press" + slot.m_tweenID);
		slot.m_pool.ServeNext(slot.m_surface);
		co_await Owner()->Tweener().Played("tw_return" + slot.m_tweenID);
		slot.m_isRunning = false;
	}
};

COMPONENT(FblFastFoodMachine)

} // namespace Kestrane::Fablion
