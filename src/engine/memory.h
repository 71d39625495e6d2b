#pragma once
#include <cstdlib> // defines __GLIBC__

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace engine {

// Keeps large buffers for the next use instead of returning them to the system. Each picture passes through
// some before it is packed, and fresh memory costs more time than drawing it.
inline void keepLargeBuffers() {
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 4 << 20);
    mallopt(M_TRIM_THRESHOLD, 8 << 20);
    mallopt(M_ARENA_MAX, 1); // what other threads free is used by all
#endif
}

// Returns what large pictures and songs leave behind: the allocator would keep it for itself.
inline void returnMemoryToSystem() {
#ifdef __GLIBC__
    malloc_trim(0);
#endif
}

}
