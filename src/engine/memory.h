#pragma once
#include <cstdlib> // defines __GLIBC__

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace engine {

// A picture passes through large buffers before it is packed. They are used again, as fresh memory costs more
// time than drawing it.
inline void keepLargeBuffers() {
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 4 << 20);
    mallopt(M_TRIM_THRESHOLD, 8 << 20);
    mallopt(M_ARENA_MAX, 1); // what other threads free is used by all
#endif
}

// The allocator would keep for itself what large pictures and songs leave behind.
inline void returnMemoryToSystem() {
#ifdef __GLIBC__
    malloc_trim(0);
#endif
}

}
