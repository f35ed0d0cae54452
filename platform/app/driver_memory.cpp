/*
 * Holds a flag that UseLargePagesForDrivers sets, and with glibc replaces posix_memalign for the
 * whole process with a function that reads it. Under the address sanitizer there is no
 * replacement, only defaults for the leak check.
 */
#include "platform/app/driver_memory.h"

#include <sys/mman.h>

#include <algorithm>
#include <atomic>
#include <cstddef>
#include <cstdlib>

namespace pond {

static std::atomic<bool> usesLargePages = false;

void app::UseLargePagesForDrivers() { usesLargePages = true; }

}  // namespace pond

#if __has_feature(address_sanitizer)

// Ignores memory that drivers still hold when they are unloaded.
extern "C" const char* __lsan_default_suppressions() { return "leak:<unknown module>\n"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

#elif defined(__GLIBC__) && !__has_feature(thread_sanitizer)

extern "C" int posix_memalign(void** memory, size_t alignment, size_t size) noexcept {
    constexpr size_t page = 2 << 20;
    const bool isLarge = pond::usesLargePages && size >= page;
    void* const found = std::aligned_alloc(isLarge ? std::max(page, alignment) : alignment, size);
    if (!found) return ENOMEM;
    // Rounds down to whole pages: a block of 5 MB gets the hint for its first 4 MB.
    if (isLarge) madvise(found, size / page * page, MADV_HUGEPAGE);  // only a hint
    *memory = found;
    return 0;
}

#endif
