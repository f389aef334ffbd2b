#pragma once

// A disk as children's devices have it: full, or with a file that another program holds.

#include <functional>
#include <string>

struct Disk {
	static inline std::function<bool()> isFull = [] { return false; };
	static inline std::function<bool(const std::string& file)> isHeld = [](auto&) { return false; };

	~Disk() { Mend(); }
	static void Mend() {
		isFull = [] { return false; };
		isHeld = [](auto&) { return false; };
	}
};
