/*
 * Builds the game-wide systems from their templates and drives them. Every clone in the list is
 * initialised before the first one is started, so a system can look up the others in its start but
 * not in its init. After that each step and each scene load is passed on in the same order.
 */
#include "framework/kes_engine.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/world.h"
#include <SDL.h>

namespace Kestrane {

static Ref<KesEngine>& TheInstance() {
	static Ref<KesEngine> instance;
	return instance;
}

KesEngine* KesEngine::Instance() { return TheInstance(); }

void KesEngine::Authored(Fields& f) { f("m_systemPrefabs", m_systemPrefabs); }

void KesEngine::Created() {
	if (Instance()) return Object().Destroy(); // the first scene brings one each time it is loaded
	// Set before the templates are cloned, so that code run by a system's init already finds the
	// engine.
	TheInstance() = this;

	for (auto& prefab : m_systemPrefabs) {
		if (!prefab) continue;
		SceneObject& object = Clone(*prefab, &Object());
		auto* system = object.Get<ISystem>();
		if (!system) {
			ReportProblem("a template of a system without a system", &object);
			continue;
		}
		system->InitSystem();
		m_systems.push_back(system);
	}
	for (auto& system : m_systems) system->StartSystem(*this);

	// The callback stays in the world's list, so it holds a Ref and does nothing once the engine
	// is gone.
	World::Current().onSceneLoaded.push_back([self = Ref<KesEngine>(this)](int index) {
		if (!self) return;
		for (auto& system : self->m_systems) system->OnChangeScene(index);
	});
	Object().KeepAcrossScenes();
}

void KesEngine::Step(float dt) {
	for (auto& system : m_systems) system->UpdateSystem(dt);
}

static bool IsPageOrStore(std::string url) {
	for (char& c : url) c = char(std::tolower((unsigned char)c));
	for (const char* start : {"https://", "http://", "itms-apps://", "market://", "amzn://"})
		if (url.starts_with(start)) return true;
	return false;
}

void KesEngine::OpenURLiOS(const std::string& url) {
	LogInfo("ios url");
	if (!IsPageOrStore(url)) return LogError("not an address to open: " + url);
	// Noted before the headless check, so a test sees the address though nothing opens.
	OpenedURLs().push_back(url);
	if (World::Exists() && World::Current().isHeadless) return;
	if (SDL_OpenURL(url.c_str()) != 0) LogError("can't open " + url + ": " + SDL_GetError());
}

std::vector<std::string>& KesEngine::OpenedURLs() {
	static std::vector<std::string> urls;
	return urls;
}

COMPONENT(KesEngine)

} // namespace Kestrane
