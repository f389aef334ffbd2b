#pragma once

#include <cstdint>

constexpr float StepTime = 1.0f / 60; // the length of every logic step, whatever the display does

struct DateTime {
	int year, month, day, hour, minute, second, weekday; // weekday 0 is Sunday
};

double GameTime();    // seconds of steps since the start
int64_t UtcSeconds(); // in a headless run this and the local time follow the steps
DateTime LocalTime();
