#include "core/small_memory.h"

#include <cstdlib>
#include <new>

namespace {

constexpr std::size_t step = 16, largest = 512, chunk_size = 64 * 1024;

struct free_block { free_block* next; };

constinit free_block* free_blocks[largest / step + 1] = {};
constinit std::byte* chunk = nullptr;
constinit std::size_t chunk_left = 0;

#ifdef __SANITIZE_ADDRESS__
constexpr bool pooled = false;             // let the sanitizer see every object
#else
constexpr bool pooled = true;
#endif

void* from_heap(std::size_t size)
{
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}

}

void* small_allocate(std::size_t size)
{
    if (!pooled || size > largest)
        return from_heap(size);
    const std::size_t place = (size + step - 1) / step;
    if (free_block* block = free_blocks[place]) {
        free_blocks[place] = block->next;
        __builtin_prefetch(block->next, 1);        // the next call reads it, and by then it is here
        return block;
    }
    const std::size_t rounded = place * step;
    if (rounded > chunk_left) {
        chunk = static_cast<std::byte*>(from_heap(chunk_size));
        chunk_left = chunk_size;
    }
    chunk_left -= rounded;
    return chunk + chunk_left;
}

void small_free(void* memory, std::size_t size) noexcept
{
    if (!pooled || size > largest) {
        std::free(memory);
        return;
    }
    auto& first = free_blocks[(size + step - 1) / step];
    first = new (memory) free_block{first};
}
