#pragma once

// Every scene has one starter. It runs the scene's controllers and leads them to each other and to the systems.

#include "engine/object.h"
#include "engine/ordered.h"
#include "framework/kes_engine.h"

namespace Kestrane {

class ISceneStarter;

class ISceneController {
public:
	virtual ~ISceneController() = default;
	virtual void InitSceneController(ISceneStarter&) {}  // its own pieces; all systems are there
	virtual void StartSceneController(ISceneStarter&) {} // all controllers are initialised
	virtual void UpdateSceneController(float /*dt*/) {}
	virtual void LateUpdateSceneController(float /*dt*/) {}
	virtual void DestroySceneController() {}
};

class ISceneStarter {
public:
	virtual ~ISceneStarter() = default;
	virtual KesEngine* Engine() const = 0;

	template <class T> T* GetController() const {
		for (auto& controller : Controllers())
			if (auto* found = dynamic_cast<T*>(controller.Get())) return found;
		return nullptr;
	}

protected:
	virtual const OrderedSet<Ref<ISceneController>>& Controllers() const = 0;
};

class SceneStarter : public Component, public ISceneStarter {
public:
	KesEngine* Engine() const override { return m_engine; }

	void Authored(Fields& f) override;
	void Started() override;
	void Step(float dt) override;
	void LateStep(float dt) override;
	void Destroyed() override;
	StepPhase Phase() const override { return StepPhase::Scene; }

protected:
	const OrderedSet<Ref<ISceneController>>& Controllers() const override { return m_controllers; }

private:
	std::vector<Ref<SceneObject>> m_sceneControllerObjs;
	OrderedSet<Ref<ISceneController>> m_controllers; // in the order of their objects
	Ref<KesEngine> m_engine;
};

} // namespace Kestrane
