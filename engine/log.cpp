#include "engine/log.h"
#include "engine/object.h"
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <mutex>

static std::vector<std::string> errors, problems, wanted;

void LogInfo(const std::string& text) {
	static const bool isWanted = std::getenv("GAME_LOG") != nullptr;
	if (isWanted) std::fprintf(stderr, "%s\n", text.c_str());
}

void LogError(const std::string& text) {
	static std::mutex mutex; // files are written beside the game
	std::lock_guard lock(mutex);
	errors.push_back(text);
	std::fprintf(stderr, "error: %s\n", text.c_str());
}

std::vector<std::string>& LoggedErrors() { return errors; }

void ReportProblem(const std::string& what, const SceneObject* where) {
	std::string problem = where ? where->Path() + ": " + what : what;
	if (std::ranges::find(problems, problem) != problems.end()) return;
	if (std::ranges::any_of(wanted, [&](auto& part) { return problem.find(part) != std::string::npos; })) return;
	problems.push_back(problem);
	std::fprintf(stderr, "problem: %s\n", problem.c_str());
}

const std::vector<std::string>& Problems() { return problems; }
void ForgetProblems() { problems.clear(), wanted.clear(), errors.clear(); }
void WantProblem(const std::string& part) {
	wanted.push_back(part);
	std::erase_if(problems, [&](auto& problem) { return problem.find(part) != std::string::npos; });
}
