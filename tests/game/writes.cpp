#include "tests/game/writes.h"

#include <fcntl.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>

static int writesLeft = 0;

static void Count() {
    if (writesLeft > 0 && --writesLeft == 0) raise(SIGKILL);
}

void KillAtWrite(int n) { writesLeft = n; }

// These replace the functions of the system library, also for the libraries that the program uses.
extern "C" {
ssize_t pwrite64(int file, const void* bytes, size_t size, off64_t at) {
    Count();
    return syscall(SYS_pwrite64, file, bytes, size, at);
}
int rename(const char* from, const char* to) noexcept {
    Count();
    return static_cast<int>(syscall(SYS_renameat2, AT_FDCWD, from, AT_FDCWD, to, 0));
}
int unlink(const char* path) noexcept {
    Count();
    return static_cast<int>(syscall(SYS_unlinkat, AT_FDCWD, path, 0));
}
int remove(const char* path) noexcept {
    Count();
    const int done = static_cast<int>(syscall(SYS_unlinkat, AT_FDCWD, path, 0));
    return done == 0 ? 0 : static_cast<int>(syscall(SYS_unlinkat, AT_FDCWD, path, AT_REMOVEDIR));
}
}
