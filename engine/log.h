#pragma once

#include <string>
#include <vector>

class SceneObject;

void LogInfo(const std::string& text); // seen with GAME_LOG=1 in the environment
void LogError(const std::string& text);
std::vector<std::string>& LoggedErrors(); // since the start, for tests

// Quiet for the child, loud for the developer: content that is missing or wrong is skipped in play and noted here
// once, with the object's path. Tests and play scripts fail on a problem that the scene doesn't declare as wanted.
void ReportProblem(const std::string& what, const SceneObject* where = nullptr);
const std::vector<std::string>& Problems();
void ForgetProblems();
void WantProblem(const std::string& part); // a problem whose text contains this is wanted
