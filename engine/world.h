#pragma once

// One running game: its scene, its step, its services. Tests make one each and throw it away.

#include "engine/clock.h"
#include "engine/collide.h"
#include "engine/interface.h"
#include "engine/object.h"
#include "engine/routines.h"
#include "engine/sound.h"
#include "engine/touch.h"
#include <optional>

// "Scenes/scenes" lists the scenes by index; the first is the one that the game starts with.
struct SceneLoad {
	std::string name;
	float progress = 0;    // held at 0.9 until it may go on
	bool isAllowed = true; // set to false to hold it
	bool isDone = false;
};

class World {
public:
	explicit World(bool headless = true, bool withSound = false);
	~World();
	static World& Current();
	static bool Exists();

	// One logic step of exactly 1/60 s: touch, contacts, interface, components, routines, late steps, particles; then
	// what was marked goes.
	void Step();
	void Run(float seconds); // whole steps

	// Scenes. The notice of a loaded scene comes when all its objects were created and none is started.
	void LoadScene(const std::string& name); // now between steps; in one, or while a scene is opened, at a step's end
	std::shared_ptr<SceneLoad> LoadSceneLater(const std::string& name); // in the background
	int SceneIndex() const { return m_sceneIndex; }
	std::string SceneName(int index) const; // empty: no such scene
	bool HasScene(const std::string& name) const;
	std::vector<std::function<void(int index)>> onSceneLoaded;

	// Another app comes to the front, or this one is closed: the system may end it without a further word.
	void PutAway();
	void TakeUp();                                // the child is back
	std::vector<std::function<void()>> onPutAway; // save now; play may go on as if nothing had been

	SceneObject& Top() { return *m_top; }             // its children are the scene's top objects
	SceneObject& Kept() { return *m_kept; }           // its children survive scene loads
	SceneObject* Find(const std::string& path) const; // from the top; or the first object anywhere of that name

	Touches touches;
	Contacts contacts;
	Pointer pointer;
	Sound sound;
	Routines routines;
	std::vector<class ParticleSystem*> particles; // those that are switched on; emptied slots are none
	bool isHeadless;
	double time = 0;
	long steps = 0;
	long scenes = 0; // that were opened so far

private:
	friend class SceneObject;
	friend class Component;
	void Enter(const std::vector<Component*>& components); // created and switched on; started before the next step
	void Leave(Component& component);
	void Clear(SceneObject& root);
	void StartNew();
	void OpenScene(const std::string& name, std::unique_ptr<SceneObject> content);
	void CallSteps(StepPhase phase);
	void CallLateSteps();
	void AdvanceParticles();
	void LoadInBackground();
	void EmptyGraves();

	std::unique_ptr<SceneObject> m_top, m_kept;
	std::vector<Ref<Component>> m_new;                        // to be started
	std::vector<Component*> m_steps[3], m_lateSteps;          // emptied slots are closed between walks
	std::vector<std::unique_ptr<SceneObject>> m_graveObjects; // their memory goes after the step
	std::vector<std::unique_ptr<Component>> m_graveComponents;
	std::vector<std::string> m_scenes;
	struct Background {
		std::shared_ptr<SceneLoad> load;
		std::unique_ptr<SceneObject> content;
	};
	std::vector<Background> m_loads;
	std::string m_nextScene;
	std::string m_sceneName;
	int m_sceneIndex = -1;
	bool m_isBusy = false; // with a step, or with opening a scene
};
