/*
 * Packs bitmaps onto shelves, rows of one height that fill a page from top to bottom. shelf_for()
 * finds or opens a shelf on the last page, and add() takes its next free space and uploads the
 * pixels. Earlier pages get nothing more, but their textures live until the destructor frees them.
 */
#include "engine/text/glyph_pages.h"

#include <algorithm>

glyph_pages::~glyph_pages()
{
    for (const texture_id page : pages_)
        free_texture(page);
}

glyph_pages::place glyph_pages::add(int width, int height, const std::vector<std::uint8_t>& pixels)
{
    shelf& place = shelf_for(width, height);
    const int left = place.right, top = place.top;
    place.right += width + gap;

    std::vector<std::uint8_t> colours(std::size_t(width) * height * 4);
    for (std::size_t i = 0; i < colours.size(); ++i)
        colours[i] = pixels[i / 4] ? 255 : 0;
    write_texture(pages_.back(), left, top, width, height, colours.data());
    constexpr double texel = 1.0 / side;
    return {pages_.back(), {left * texel, top * texel, (left + width) * texel, (top + height) * texel}};
}

// Returns the first shelf that has room for the bitmap and would not waste more than a third of its height, else a new one.
glyph_pages::shelf& glyph_pages::shelf_for(int width, int height)
{
    // A bitmap 10 px high takes shelves of 10 to 15 px: 15 * 2 still equals 10 * 3.
    const auto fits = [&](const shelf& s) { return s.height >= height && s.height * 2 <= height * 3 && s.right + width <= side; };
    const auto found = std::find_if(shelves_.begin(), shelves_.end(), fits);
    if (found != shelves_.end())
        return *found;
    // `used_` starts at the full side, so any height above 0 opens the first page.
    if (used_ + height > side) {
        pages_.push_back(create_texture(side, side));
        shelves_.clear();
        used_ = 0;
    }
    shelves_.push_back({used_, height, 0});
    used_ += height + gap;
    return shelves_.back();
}
