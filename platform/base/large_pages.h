// An allocator that puts large buffers into pages of 2 MB where the system has them. With the usual small pages, the
// page faults can take longer than decoding a picture into the buffer.
#pragma once
#include <sys/mman.h>

#include <cstdlib>
#include <new>

#include "platform/base/namespace.h"

namespace pond {

template <class T>
struct LargePages {
    using value_type = T;

    LargePages() = default;
    template <class U>
    explicit(false) LargePages(const LargePages<U>&) {}

    T* allocate(size_t count) {
        constexpr size_t page = 2 << 20;
        const size_t bytes = count * sizeof(T);
        if (bytes < page) return static_cast<T*>(Checked(std::malloc(bytes)));
        void* memory = Checked(std::aligned_alloc(page, (bytes + page - 1) / page * page));
        madvise(memory, bytes, MADV_HUGEPAGE);  // only a hint
        return static_cast<T*>(memory);
    }
    void deallocate(T* memory, size_t) { std::free(memory); }
    bool operator==(const LargePages&) const = default;

  private:
    static void* Checked(void* memory) { return memory ? memory : throw std::bad_alloc(); }
};

}  // namespace pond
