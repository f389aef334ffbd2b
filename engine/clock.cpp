/*
 * Gives game time and calendar time, both taken from the world's steps in a headless run.
 */
#include "engine/clock.h"
#include "engine/world.h"
#include <ctime>

double GameTime() { return World::Exists() ? World::Current().time : 0; }

int64_t UtcSeconds() {
	constexpr int64_t headlessStart = 1767261600; // the first of January 2026, ten in the morning
	// After 90 seconds of steps this is 10:01:30.
	if (World::Exists() && World::Current().isHeadless) return headlessStart + int64_t(World::Current().time);
	return std::time(nullptr);
}

DateTime LocalTime() {
	std::time_t now = UtcSeconds();
	bool headless = World::Exists() && World::Current().isHeadless;
	// UTC here, so that the machine's time zone can't change a headless run.
	std::tm t = headless ? *std::gmtime(&now) : *std::localtime(&now);
	return {t.tm_year + 1900, t.tm_mon + 1, t.tm_mday, t.tm_hour, t.tm_min, t.tm_sec, t.tm_wday};
}
