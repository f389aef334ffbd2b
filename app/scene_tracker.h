#pragma once

#include "framework/kes_engine.h"

namespace Kestrane::Fablion {

// Remembers where the child came from, for the ways back.
class FblSceneTracker : public Component, public ISystem {
public:
	void InitSystem() override;
	void OnChangeScene(int index) override;
	void ForgetThisScene() { CurrentScene.clear(); } // no way leads back to it

	std::string CurrentScene, LastScene; // as the engine names them: every location is "Gameplay"
	int LastSelectedAreaIndex = 0;       // of the map
	Vector2 LastScrollPos;               // where the map was left
};

} // namespace Kestrane::Fablion
