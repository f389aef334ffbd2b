/*
 * Runs one game: its clock, its components and its scenes. Step() starts the components waiting in
 * m_new, walks the slot lists m_steps and m_lateSteps, frees the graves and only then turns to
 * scene loads. Components come in through Enter(), get their slots in StartNew() and go out
 * through Leave(), which empties slots instead of erasing them, so a running walk keeps its
 * indices. m_isBusy is set through a step and through the opening of a scene; a LoadScene() in
 * that time waits in m_nextScene.
 */
#include "engine/world.h"
#include "engine/json_value.h"
#include "engine/log.h"
#include "engine/particles.h"
#include "engine/resources.h"
#include "engine/scenefile.h"

static World* current = nullptr;

World& World::Current() { return *current; }
bool World::Exists() { return current; }

World::World(bool headless, bool withSound)
	: sound(withSound), isHeadless(headless), m_top(std::make_unique<SceneObject>()),
	  m_kept(std::make_unique<SceneObject>()) {
	current = this;
	for (auto* root : {m_top.get(), m_kept.get()}) root->m_isTop = true, root->m_world = this;
	// Without the list m_scenes stays empty: scenes still load by name, but their index is -1.
	if (auto list = LoadText("Scenes/scenes", Missing::IsFine)) {
		JsonValue names = JsonValue::Parse(*list);
		for (size_t i = 0; i < names.Size(); i++) m_scenes.push_back(names[i].Text());
	}
}

World::~World() {
	contacts.Forget();
	for (auto* root : {m_top.get(), m_kept.get()}) Clear(*root);
	EmptyGraves();
	// Last, so that a component's Destroyed() can still reach its world through Current().
	current = nullptr;
}

// A scene goes as one: whoever hears of its end still finds the others.
void World::Clear(SceneObject& root) {
	for (Component* component : root.GetAllBelow<Component>()) Leave(*component);
	for (auto& child : root.Children())
		if (child) child->Destroy();
}

// ---- Components come and go

void World::Enter(const std::vector<Component*>& components) {
	// Created() may do away with a component further on in the list, so each is checked again
	// before use. Refresh() waits until Created() has run for all of them.
	std::vector<Ref<Component>> entering(components.begin(), components.end());
	for (auto& component : entering) {
		if (!component || component->m_created) continue;
		component->m_created = true;
		component->Created();
	}
	for (auto& component : entering)
		if (component) component->Refresh();
}

// A second call does no harm: m_created is false and both slots are -1 by then, so neither notice
// is repeated.
void World::Leave(Component& component) {
	bool wasOn = std::exchange(component.m_on, false);
	if (component.m_created) {
		component.m_created = false; // it can't be switched on again
		if (wasOn) component.SwitchedOff();
		component.Destroyed();
	}
	component.StopRoutines();
	if (component.m_stepSlot >= 0) m_steps[int(component.Phase())][component.m_stepSlot] = nullptr;
	if (component.m_lateSlot >= 0) m_lateSteps[component.m_lateSlot] = nullptr;
	component.m_stepSlot = component.m_lateSlot = -1;
}

void World::StartNew() {
	// Started() may bring in more components; they land in the emptied m_new, and the next round
	// starts them before the same step.
	while (!m_new.empty()) {
		for (auto& component : std::exchange(m_new, {})) {
			if (!component || component->m_started || !component->m_on) continue; // switched on again, it's new again
			component->m_started = true;
			auto& steps = m_steps[int(component->Phase())];
			// Slots are given before Started(), so a component that leaves during it is taken out
			// of both lists.
			component->m_stepSlot = int(steps.size());
			steps.push_back(component);
			component->m_lateSlot = int(m_lateSteps.size());
			m_lateSteps.push_back(component);
			component->Started();
		}
	}
}

// ---- One step

static void CloseGaps(std::vector<Component*>& list, int Component::*slot) {
	// Keeps the order and tells each component its new slot: of A, null, C, the last moves to slot
	// 1 and the list shrinks to 2.
	size_t kept = 0;
	for (Component* component : list)
		if (component) component->*slot = int(kept), list[kept++] = component;
	list.resize(kept);
}

void World::CallSteps(StepPhase phase) {
	auto& list = m_steps[int(phase)];
	bool hasGaps = false;
	for (size_t i = 0, count = list.size(); i < count; i++) {
		if (Component* component = list[i]; component && component->m_on) component->Step(StepTime);
		// Read anew, since Step() may have made the component leave and emptied the slot. A gap at
		// an index already passed isn't noticed here; it is skipped and closed in the next walk.
		Component* after = list[i];
		if (after && !after->m_hasStep) after->m_stepSlot = -1, list[i] = nullptr;
		hasGaps |= !list[i];
	}
	if (hasGaps) CloseGaps(list, &Component::m_stepSlot);
}

void World::CallLateSteps() {
	bool hasGaps = false;
	for (size_t i = 0, count = m_lateSteps.size(); i < count; i++) {
		if (Component* component = m_lateSteps[i]; component && component->m_on) component->LateStep(StepTime);
		Component* after = m_lateSteps[i];
		if (after && !after->m_hasLateStep) after->m_lateSlot = -1, m_lateSteps[i] = nullptr;
		hasGaps |= !m_lateSteps[i];
	}
	if (hasGaps) CloseGaps(m_lateSteps, &Component::m_lateSlot);
}

void World::Step() {
	m_isBusy = true;
	time += StepTime;
	steps++;
	StartNew();
	touches.Step();
	contacts.Step();
	pointer.Step();
	for (StepPhase phase : {StepPhase::Game, StepPhase::Scene, StepPhase::Others}) CallSteps(phase);
	sound.Step(StepTime);
	routines.Step(StepTime);
	CallLateSteps();
	AdvanceParticles();
	EmptyGraves();
	m_isBusy = false;
	LoadInBackground();
	// The name is taken out first: a scene asked for while this one opens is stored anew and comes
	// at the end of the next step.
	if (!m_nextScene.empty()) LoadScene(std::exchange(m_nextScene, {}));
}

void World::Run(float seconds) {
	// Rounded to the nearest step: 0.5 s are 30 steps, 0.01 s is one, 0.005 s none.
	for (long left = std::lround(seconds / StepTime); left > 0; left--) Step();
}

void World::PutAway() {
	sound.Pause(true);
	// Queues the end of a held touch, which the game hears in the steps that follow.
	touches.Cancel();
	for (auto& call : onPutAway) call();
}

void World::TakeUp() { sound.Pause(false); }

void World::AdvanceParticles() {
	for (size_t i = 0; i < particles.size(); i++)
		if (auto* system = particles[i]) system->Advance(StepTime);
	std::erase(particles, nullptr);
}

void World::EmptyGraves() {
	m_graveComponents.clear();
	m_graveObjects.clear();
}

// ---- Scenes

static std::unique_ptr<SceneObject> ReadScene(const std::string& name) {
	auto text = LoadText("Scenes/" + name);
	return text ? ReadObjectFile(*text, "Scenes/" + name) : nullptr;
}

void World::LoadScene(const std::string& name) {
	// There is room for one name: of several asked for in one step, the last wins.
	if (m_isBusy) m_nextScene = name;
	else OpenScene(name, ReadScene(name));
}

std::shared_ptr<SceneLoad> World::LoadSceneLater(const std::string& name) {
	auto load = std::make_shared<SceneLoad>();
	load->name = name;
	m_loads.push_back({load, nullptr});
	return load;
}

void World::LoadInBackground() {
	// A load takes two steps at least: one reads the content, a later one opens it if that is
	// allowed.
	for (size_t i = 0; i < m_loads.size(); i++) {
		auto& [load, content] = m_loads[i];
		if (!content) {
			content = ReadScene(load->name);
			load->progress = 0.9f;
			if (!content) load->isDone = true; // there is no such scene: the present one stays
		} else if (load->isAllowed) {
			load->progress = 1;
			load->isDone = true;
			// A copy, because a listener in OpenScene() may call LoadSceneLater(); m_loads can
			// then move, and the references into it would dangle.
			auto ready = load;
			OpenScene(ready->name, std::move(content));
		}
	}
	std::erase_if(m_loads, [](auto& background) { return background.load->isDone; });
}

void World::OpenScene(const std::string& name, std::unique_ptr<SceneObject> content) {
	if (!content) return;
	m_isBusy = true;
	scenes++;
	Clear(*m_top);
	EmptyGraves();

	m_sceneIndex = int(std::ranges::find(m_scenes, name) - m_scenes.begin());
	if (m_sceneIndex == int(m_scenes.size())) m_sceneIndex = -1;
	m_sceneName = name;
	// Collected over the whole scene before Enter(), so the first Created() already finds every
	// object in its place.
	std::vector<Component*> all;
	for (auto& child : content->m_children) {
		child->m_parent = m_top.get();
		child->Join(this);
		for (Component* component : child->GetAllBelow<Component>()) all.push_back(component);
		m_top->m_children.push_back(std::move(child));
	}
	Enter(all);
	// By index, so that a listener may add another one.
	for (size_t i = 0; i < onSceneLoaded.size(); i++) onSceneLoaded[i](m_sceneIndex);
	StartNew();
	ForgetUnusedResources();
	ForgetSamples();
	m_isBusy = false;
}

std::string World::SceneName(int index) const {
	// Also answers for -1, when the open scene isn't in the list.
	if (index == m_sceneIndex) return m_sceneName;
	return index >= 0 && index < int(m_scenes.size()) ? m_scenes[index] : std::string();
}

bool World::HasScene(const std::string& name) const { return std::ranges::find(m_scenes, name) != m_scenes.end(); }

static SceneObject* FindAnywhere(const SceneObject& below, const std::string& name) {
	// Goes deep first: what lies below the first child comes before the second child.
	for (size_t i = 0; i < below.ChildCount(); i++) {
		if (below.Child(i).name == name) return &below.Child(i);
		if (SceneObject* found = FindAnywhere(below.Child(i), name)) return found;
	}
	return nullptr;
}

SceneObject* World::Find(const std::string& path) const {
	for (auto* root : {m_top.get(), m_kept.get()})
		if (SceneObject* found = root->Find(path); found && found != root) return found;
	// For "House/Door" this takes the first House anywhere and looks for "/Door" from there.
	// Another House isn't tried if that one has no Door.
	size_t slash = path.find('/');
	for (auto* root : {m_top.get(), m_kept.get()})
		if (SceneObject* found = FindAnywhere(*root, path.substr(0, slash)))
			return slash == std::string::npos ? found : found->Find(path.substr(slash));
	return nullptr;
}
