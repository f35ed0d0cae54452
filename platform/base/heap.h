// Settings and size of the C library's heap. Without glibc, the settings have no effect.
#pragma once
#include <cstddef>

#include "platform/base/namespace.h"

namespace pond::heap {

// Decoded pictures are large and short-lived, so from now on, their memory is returned to the system immediately instead
// of staying in the heap. Smaller buffers, which hold a few rows of a picture on their way to a texture, stay in the
// heap, since the next rows follow at once.
void ReturnLargeBlocks();
// The opposite: everything is in the heap, and stays there when it is freed. So the next picture needs no new memory
// from the system, and BytesInUse() doesn't count the up to 2 MB that a large texture could waste outside of the heap.
void KeepLargeBlocks();
void Trim();          // returns free memory to the system
size_t BytesInUse();  // 0 if unknown

}  // namespace pond::heap
