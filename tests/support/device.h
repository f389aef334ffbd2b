#pragma once

// A device with an empty disk, on which a test starts the game as often as it likes.

#include "engine/files.h"
#include "engine/log.h"
#include "engine/play_script.h"
#include "game.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/persister.h"
#include <filesystem>
#include <unistd.h>

struct Device {
	std::string folder = std::filesystem::temp_directory_path() / ("device-" + std::to_string(getpid()));
	std::unique_ptr<World> world;

	Device() {
		static const bool isRegistered = (RegisterGame(), true);
		(void)isRegistered;
		std::filesystem::remove_all(folder);
		SetDataFolder(folder);
		ForgetProblems();
	}
	~Device() {
		world.reset();
		std::filesystem::remove_all(folder);
	}
	void StartIn(const std::string& scene) { // as after a crash: nobody has saved
		world.reset();
		world = std::make_unique<World>();
		world->LoadScene(scene);
	}

	template <class T> T& System() { return *Kestrane::KesEngine::Instance()->GetSystem<T>(); }
	template <class T> T& Persister() { return *System<Kestrane::GamePersisters>().template GetPersister<T>(); }
	Kestrane::Fablion::FblGameController& Location() {
		return *world->Top().GetBelow<Kestrane::Fablion::FblGameController>();
	}
	void Play(const std::string& script) { PlayScript(*world).Run(script); }
};
