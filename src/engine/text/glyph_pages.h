#pragma once
// Texture pages that fill up with small white bitmaps.

#include "core/geometry.h"
#include "engine/graphics/textures.h"

#include <cstdint>
#include <vector>

class glyph_pages {
public:
    ~glyph_pages();

    struct place {
        texture_id page;
        rectangle part;
    };
    // `pixels`: a byte each, 0 or 1. Neither side may be longer than a page's.
    place add(int width, int height, const std::vector<std::uint8_t>& pixels);

private:
    struct shelf {
        int top, height, right;
    };

    static constexpr int side = 1024;
    static constexpr int gap = 1;  // between bitmaps
    shelf& shelf_for(int width, int height);

    std::vector<texture_id> pages_;
    std::vector<shelf> shelves_;  // of the last page
    int used_ = side;             // its height in use
};
