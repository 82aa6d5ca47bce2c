#pragma once
// Image files: PNG and the other usual formats in, PNG out. Pixels are plain RGBA, row by row from the top.

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>

struct image {
    struct release {
        void operator()(std::uint8_t* pixels) const;
    };

    int width = 0, height = 0;
    std::unique_ptr<std::uint8_t[], release> pixels;

    explicit operator bool() const { return pixels != nullptr; }
    std::uint8_t* at(int x, int y) const { return pixels.get() + (std::size_t(y) * width + x) * 4; }
};

image make_image(int width, int height);                                 // transparent
image load_image(const std::string& file);                               // empty, with one log line, when missing or damaged
std::optional<std::pair<int, int>> image_size(const std::string& file);  // from its first bytes
bool save_image(const std::string& file, int width, int height, const std::uint8_t* pixels);
