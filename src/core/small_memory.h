#pragma once
// Memory for the small objects that values are made of. They come and go by the hundred thousand when a save or a data file
// is read, so freed ones are kept in lists by size instead of going back to the system's heap. Nothing here is locked: values
// belong to one thread.

#include <cstddef>

void* small_allocate(std::size_t size);
void small_free(void* memory, std::size_t size) noexcept;

template <typename T> struct small_allocator {
    using value_type = T;

    small_allocator() = default;
    template <typename U> small_allocator(const small_allocator<U>&) {}

    T* allocate(std::size_t count) { return static_cast<T*>(small_allocate(count * sizeof(T))); }
    void deallocate(T* memory, std::size_t count) noexcept { small_free(memory, count * sizeof(T)); }
    friend bool operator==(small_allocator, small_allocator) { return true; }
};
