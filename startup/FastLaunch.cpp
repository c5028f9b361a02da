#include "startup/FastLaunch.h"

#include <QtGlobal>

#ifdef __GLIBC__
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdint>
#include <memory>
#include <vector>
#endif

namespace {
/// A launch fills some seventy megabytes. The kernel hands them out at the first touch, page by page: eighteen thousand
/// small ones, or a few dozen large ones.
void TakeLargePages()
{
#ifdef __GLIBC__
    constexpr std::size_t room = 64 << 20;
    constexpr std::size_t page = 2 << 20;
    constexpr std::size_t mostBlocks = 64;
    mallopt(M_MMAP_THRESHOLD, 512 << 10); // Pictures stay out of it: theirs goes back as soon as they are drawn.
    mallopt(M_TRIM_THRESHOLD, 2 * room);
    // The heap's next growth brings the whole room at once.
    mallopt(M_TOP_PAD, room);
    const void* const before = sbrk(0);
    std::vector<std::unique_ptr<char[]>> blocks;
    while (sbrk(0) == before && blocks.size() < mostBlocks)
        blocks.push_back(std::make_unique_for_overwrite<char[]>(100'000));
    mallopt(M_TOP_PAD, 128 << 10);
    if (sbrk(0) == before)
        return; // The memory is somebody else's business, such as a sanitizer's.
    const auto end = reinterpret_cast<std::uintptr_t>(sbrk(0));
    const std::uintptr_t first = (end - room + page - 1) / page * page;
    madvise(reinterpret_cast<void*>(first), end / page * page - first, MADV_HUGEPAGE);
#endif
}
}

void PrepareFastLaunch()
{
    TakeLargePages();
    // Most of the screens' code was compiled with the game. To compile the rest while it runs takes longer than to run it.
    qputenv("QV4_FORCE_INTERPRETER", "1");
}
