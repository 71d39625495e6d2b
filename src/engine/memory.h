#pragma once
#include <cstdlib> // defines __GLIBC__

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace engine {

// The allocator would keep for itself what large pictures and songs leave behind.
inline void returnMemoryToSystem() {
#ifdef __GLIBC__
    malloc_trim(0);
#endif
}

}
