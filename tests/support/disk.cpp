#include "tests/support/disk.h"
#include <cerrno>
#include <cstdio>
#include <fcntl.h>
#include <sys/syscall.h>
#include <unistd.h>

// These take the place of the system's own functions.

int fsync(int file) {
	if (!Disk::isFull()) return int(syscall(SYS_fsync, file));
	errno = ENOSPC;
	return -1;
}

ssize_t read(int file, void* bytes, size_t size) {
	char name[1000] = {};
	std::string link = "/proc/self/fd/" + std::to_string(file);
	if (!Disk::isUnreadable || readlink(link.c_str(), name, sizeof name - 1) < 0 || !Disk::isUnreadable(name))
		return syscall(SYS_read, file, bytes, size);
	errno = EIO;
	return -1;
}

int rename(const char* from, const char* to) noexcept {
	if (!Disk::isHeld(to)) return renameat(AT_FDCWD, from, AT_FDCWD, to);
	errno = EACCES;
	return -1;
}
