#include "tests/startup/journeys/HeapScale.h"

#include <array>
#include <atomic>
#include <bit>
#include <cerrno>
#include <malloc.h>

namespace {
/// By size: the bytes held in blocks of 2ⁿ and more.
constinit std::array<std::atomic<long long>, 64> held{};
}

double HeapScale::Megabytes(std::size_t from, std::size_t below)
{
    long long bytes = 0;
    for (std::size_t i = 0; i < held.size(); ++i)
        if (const std::size_t size = std::size_t(1) << i; size >= from && size < below)
            bytes += held[i];
    return double(bytes) / 1048576;
}

// A sanitizer has a heap of its own, which nothing can be put in front of.
#if !__has_feature(address_sanitizer)
extern "C" {
void* __libc_malloc(std::size_t size);
void* __libc_calloc(std::size_t count, std::size_t size);
void* __libc_realloc(void* block, std::size_t size);
void* __libc_memalign(std::size_t alignment, std::size_t size);
void __libc_free(void* block);
}

namespace {
void* Count(void* block, int sign = 1)
{
    if (const auto size = (long long)malloc_usable_size(block))
        held[std::size_t(std::bit_width(std::size_t(size)) - 1)].fetch_add(sign * size, std::memory_order_relaxed);
    return block;
}
}

// Whoever asks for memory finds these before those of the C library.
extern "C" {
void* malloc(std::size_t size)
{
    return Count(__libc_malloc(size));
}
void* calloc(std::size_t count, std::size_t size)
{
    return Count(__libc_calloc(count, size));
}
void* realloc(void* block, std::size_t size)
{
    Count(block, -1);
    void* moved = __libc_realloc(block, size);
    Count(moved || size == 0 ? moved : block);
    return moved;
}
void* memalign(std::size_t alignment, std::size_t size)
{
    return Count(__libc_memalign(alignment, size));
}
void* aligned_alloc(std::size_t alignment, std::size_t size)
{
    return memalign(alignment, size);
}
int posix_memalign(void** block, std::size_t alignment, std::size_t size)
{
    void* made = memalign(alignment, size);
    if (!made)
        return ENOMEM;
    *block = made;
    return 0;
}
void free(void* block)
{
    Count(block, -1);
    __libc_free(block);
}
}
#endif
