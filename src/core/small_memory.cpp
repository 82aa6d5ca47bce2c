#include "core/small_memory.h"
#include "core/value_memory.h"

#include <cstdlib>
#include <new>

#include <sys/mman.h>

namespace {

constexpr std::size_t step = 16, largest = 512;
constexpr std::size_t small_chunk = 64 * 1024, huge_page = 2 * 1024 * 1024;

struct free_block {
    free_block* next;
};

constinit free_block* free_blocks[largest / step + 1] = {};
constinit std::byte* chunk = nullptr;
constinit std::size_t chunk_left = 0, chunks_taken = 0, in_use = 0;

#ifdef MORVAST_SANITIZE
constexpr bool pooled = false;  // let the sanitizer see every object
#else
constexpr bool pooled = true;
#endif

void* from_heap(std::size_t size)
{
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}

// The first 2 MB come in small chunks, so that a program with few values stays small. After them come whole huge pages:
// values lie scattered in memory, and with small pages half the time would go into translating their addresses.
void take_chunk()
{
    const bool huge = ++chunks_taken > huge_page / small_chunk;
    void* memory = huge ? std::aligned_alloc(huge_page, huge_page) : std::malloc(small_chunk);
    if (!memory)
        throw std::bad_alloc();
    if (huge)
        madvise(memory, huge_page, MADV_HUGEPAGE);
    chunk = static_cast<std::byte*>(memory);
    chunk_left = huge ? huge_page : small_chunk;
}

}

std::size_t value_memory_in_use() { return in_use; }

void* small_allocate(std::size_t size)
{
    in_use += size;
    if (!pooled || size > largest)
        return from_heap(size);
    const std::size_t place = (size + step - 1) / step;
    if (free_block* block = free_blocks[place]) {
        free_blocks[place] = block->next;
        __builtin_prefetch(block->next, 1);  // the next call reads it, and by then it is here
        return block;
    }
    const std::size_t rounded = place * step;
    if (rounded > chunk_left)
        take_chunk();
    chunk_left -= rounded;
    return chunk + chunk_left;
}

void small_free(void* memory, std::size_t size) noexcept
{
    in_use -= size;
    if (!pooled || size > largest) {
        std::free(memory);
        return;
    }
    auto& first = free_blocks[(size + step - 1) / step];
    first = new (memory) free_block{first};
}
