/*
 * Replaces four file functions of the system library, so that a test can end the process or get an
 * error at a chosen write. Each counts first, and pwrite64 and rename may then fail with the
 * chosen errno. The real work goes to the kernel by syscall, since a call by name would come back
 * here.
 */
#include "tests/game/writes.h"

#include <fcntl.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <string_view>

static int writesLeft = 0;
static int failuresLeft = 0, failure = 0;

static void Count() {
    // With 3, two changes go through and the third kills before it is made; 0 counts nothing.
    if (writesLeft > 0 && --writesLeft == 0) raise(SIGKILL);
}

static bool Fails(std::string_view path = {}) {
    if (failuresLeft <= 0 || path.contains("/peer/") || path.ends_with("/store.json")) return false;
    --failuresLeft;
    errno = failure;
    return true;
}

void KillAtWrite(int n) { writesLeft = n; }
void FailWrites(int n, int error) {
    failuresLeft = n;
    failure = error;
}

// These replace the functions of the system library, also for the libraries that the program uses.
extern "C" {
ssize_t pwrite64(int file, const void* bytes, size_t size, off64_t at) {
    Count();
    if (Fails()) return -1;
    return syscall(SYS_pwrite64, file, bytes, size, at);
}
int rename(const char* from, const char* to) noexcept {
    Count();
    if (Fails(to)) return -1;
    return static_cast<int>(syscall(SYS_renameat2, AT_FDCWD, from, AT_FDCWD, to, 0));
}
int unlink(const char* path) noexcept {
    Count();
    return static_cast<int>(syscall(SYS_unlinkat, AT_FDCWD, path, 0));
}
int remove(const char* path) noexcept {
    Count();
    const int done = static_cast<int>(syscall(SYS_unlinkat, AT_FDCWD, path, 0));
    // unlinkat removes a directory only with AT_REMOVEDIR, hence the second attempt.
    return done == 0 ? 0 : static_cast<int>(syscall(SYS_unlinkat, AT_FDCWD, path, AT_REMOVEDIR));
}
}
