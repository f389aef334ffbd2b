#pragma once

// The root of the running game: it comes with the first scene, stays, and hosts the game-wide services.

#include "engine/object.h"
#include "framework/messenger.h"

namespace Kestrane {

class KesEngine;

// A game-wide service, on the root object of its template.
class ISystem {
public:
	virtual ~ISystem() = default;
	virtual void InitSystem() {}            // its own pieces; systems after it don't exist yet
	virtual void StartSystem(KesEngine&) {} // all systems are initialised: look the others up here
	virtual void UpdateSystem(float /*dt*/) {}
	virtual void OnChangeScene(int /*index*/) {} // after each scene load, the first included
};

class KesEngine : public Component {
public:
	static KesEngine* Instance();

	template <class T> T* GetSystem() const {
		for (auto& system : m_systems)
			if (auto* found = dynamic_cast<T*>(system.Get())) return found;
		return nullptr;
	}

	void AddGlobalObserver(IObserver<>* observer) { m_globalMessenger.AddObserver(observer); }
	void RemoveGlobalObserver(IObserver<>* observer) { m_globalMessenger.RemoveObserver(observer); }
	template <class T> void BroadcastGlobalEvent(const T& ev) { m_globalMessenger.BroadcastMessage(ev); }

	// A page or a store, on any platform. Other addresses are refused.
	static void OpenURLiOS(const std::string& url);
	static std::vector<std::string>& OpenedURLs(); // since the start, for tests

	void Authored(Fields& f) override;
	void Created() override;
	void Step(float dt) override;
	StepPhase Phase() const override { return StepPhase::Game; }

private:
	std::vector<Ref<SceneObject>> m_systemPrefabs;
	std::vector<Ref<ISystem>> m_systems;
	CMessenger m_globalMessenger;
};

} // namespace Kestrane
