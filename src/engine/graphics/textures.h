#pragma once
// Textures on the graphics device. Pixels are RGBA, row by row from the top, with premultiplied colour.

#include <cstdint>
#include <vector>

// 0 is a plain white pixel: what shapes are drawn with.
struct texture_id {
    int index = 0;
    friend constexpr bool operator==(texture_id, texture_id) = default;
};

enum class sampling : std::uint8_t { nearest, linear };

// A texture that is written piece by piece, such as an atlas of letters. Its pixels are also kept in memory, so that it
// survives the loss of the device. It starts transparent. Works without graphics as well.
texture_id create_texture(int width, int height, sampling how = sampling::nearest);
void write_texture(texture_id texture, int left, int top, int width, int height, const std::uint8_t* pixels);
void free_texture(texture_id texture);

// Multiplies the colours of plain RGBA pixels by their alpha, in place.
void premultiply(std::uint8_t* pixels, std::size_t count);
