#pragma once
// Fonts: one file at one size, drawn pixel by pixel without smoothing. Letters are made when they are first needed, also
// without a window. Letters that a font lacks come from the game's own face, then from the system's Chinese, Japanese and
// Korean fonts. A letter that none of them has shows as a box.

#include "engine/world/assets.h"

#include <string>

// A font by its number. Font 0 is the game's own face. It is used when no other font is set, or when that font was freed.
struct font_id {
    int index = 0;

    constexpr font_id() = default;
    constexpr explicit font_id(int index) : index(index) {}
    constexpr font_id(asset_id id) : index(is_asset(id, asset_category::font) ? id.index : -1) {}

    constexpr operator asset_id() const { return {static_cast<std::uint32_t>(asset_category::font), index}; }
    friend constexpr bool operator==(font_id a, font_id b) { return a.index == b.index; }
};
constexpr font_id no_font{-1};

// Forgets all fonts and loads font 0.
void start_up_fonts();

// `size` is the height in pixels. Bitmap fonts are never blurred: they take the nearest of their own sizes, or a whole
// multiple of one. A missing or damaged file gives one log line and a font that borrows all its letters. Fonts with a name
// can be found again by it.
font_id add_font(const std::string& file, int size, const std::string& name = {});
bool font_exists(font_id font);
void free_font(font_id font);  // font 0 stays

font_id font_by_name(std::string_view name);  // `no_font` when there is none
std::string font_name(font_id font);
int font_size(font_id font);  // as asked for; 0 when it does not exist
