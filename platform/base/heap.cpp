/*
 * Tunes glibc's malloc for large blocks and reports how much memory is allocated; elsewhere the
 * settings are empty functions.
 */
#include "platform/base/heap.h"

#include <climits>
#include <cstdlib>
#ifdef __GLIBC__
#include <malloc.h>
#endif
#if __has_feature(address_sanitizer) || __has_feature(thread_sanitizer)
#include <sanitizer/allocator_interface.h>
#endif

namespace pond::heap {

#ifdef __GLIBC__
void ReturnLargeBlocks() {
    constexpr int large = 1 << 20;
    // Blocks from 1 MB on get a mapping of their own, which free() returns to the system at once.
    mallopt(M_MMAP_THRESHOLD, large);
    mallopt(M_TRIM_THRESHOLD, large / 2);
}
void KeepLargeBlocks() {
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, INT_MAX);
    mallopt(M_TOP_PAD, 32 << 20);  // or threads would return theirs nevertheless
}
void Trim() { malloc_trim(0); }
#else
void ReturnLargeBlocks() {}
void KeepLargeBlocks() {}
void Trim() {}
#endif

size_t BytesInUse() {
#if __has_feature(address_sanitizer) || __has_feature(thread_sanitizer)
    return __sanitizer_get_current_allocated_bytes();
#elif defined(__GLIBC__)
    const struct mallinfo2 info = mallinfo2();
    // Blocks inside the heap plus those with their own mappings, which glibc counts separately.
    return info.uordblks + info.hblkhd;
#else
    return 0;
#endif
}

}  // namespace pond::heap
