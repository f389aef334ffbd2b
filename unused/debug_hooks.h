#pragma once

#include <string>

// Hooks for logging that write nothing.
namespace Kestrane::Fablion::FblDebug {
inline void Log(const std::string&, const std::string&, const std::string&) {}
inline void Log(const std::string&) {}
inline void Error(const std::string&) {}
inline void Warning(const std::string&) {}
inline void Check(const std::string&) {}
inline void Info(const std::string&) {}
} // namespace Kestrane::Fablion::FblDebug
