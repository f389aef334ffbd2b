#pragma once

// A disk as children's devices have it: full, with a file that another program holds, or one that can't be read.

#include <functional>
#include <string>

struct Disk {
	static inline std::function<bool()> isFull = [] { return false; };
	static inline std::function<bool(const std::string& file)> isHeld = [](auto&) { return false; };

	static inline std::function<bool(const std::string& file)> isUnreadable; // none: each read is asked

	~Disk() { Mend(); }
	static void Mend() {
		isUnreadable = nullptr;
		isFull = [] { return false; };
		isHeld = [](auto&) { return false; };
	}
};
