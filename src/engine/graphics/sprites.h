#pragma once
// The sprite register: every sprite of the game by name or number. Facts are read from content/art/sprites.json and need no
// graphics; pages of pixels are read when something on them is first drawn.

#include "core/geometry.h"
#include "engine/graphics/textures.h"
#include "engine/world/assets.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// A sprite by its number, counted from 0. `no_sprite` draws nothing. A name converts by itself, so `draw_sprite("s_torch",
// ...)` works; an unknown name gives `no_sprite` and is logged once.
struct sprite_id {
    int index = -1;

    constexpr sprite_id() = default;
    constexpr explicit sprite_id(int index) : index(index) {}
    constexpr sprite_id(asset_id id) : index(is_asset(id, asset_category::sprite) ? id.index : -1) {}
    sprite_id(std::string_view name);
    sprite_id(const std::string& name) : sprite_id(std::string_view(name)) {}
    sprite_id(const char* name) : sprite_id(std::string_view(name)) {}
    sprite_id(std::nullptr_t) = delete;  // a bare 0 is not a name

    constexpr explicit operator bool() const { return index >= 0; }
    constexpr operator asset_id() const { return {static_cast<std::uint32_t>(asset_category::sprite), index}; }
    friend constexpr bool operator==(sprite_id a, sprite_id b) { return a.index == b.index; }
};
constexpr sprite_id no_sprite{};

// Which pixels of a sprite are opaque in any of its frames.
struct sprite_mask {
    int width = 0, height = 0;
    std::vector<std::uint64_t> bits;  // rows of whole words, lowest bit leftmost

    int words_per_row() const { return (width + 63) / 64; }
    bool opaque(int x, int y) const
    {
        return unsigned(x) < unsigned(width) && unsigned(y) < unsigned(height)
            && (bits[std::size_t(y) * words_per_row() + x / 64] >> (x % 64) & 1);
    }
};

// What shines in a frame: its middle from the upper left corner, and how many pixels it has.
struct lit_spot {
    int frame = 0;
    point middle;
    int pixels = 0;
};

struct sprite_facts {
    std::string name;
    int width = 0, height = 0;
    int frames = 1;
    point origin;          // may change at any time, see set_sprite_origin
    double speed = 1;      // frames advanced in a game frame, before the instance's own factor
    bool precise = false;  // the mask is made of pixels, not of the box alone
    bool loaded = false;   // from a file of its own by load_sprite, as those of mods are
    bool nine_slice = false;
    int slice_left = 0, slice_top = 0, slice_right = 0, slice_bottom = 0;  // widths of the borders that keep their size
    std::vector<lit_spot> crystals, windows, signs;
};

// Reads sprites.json and forgets all sprites known before. False, with a log line, when there is no such file or it is
// damaged.
bool load_sprites(const std::string& file = "art/sprites.json");

// Returns `no_sprite` for an unknown name, and doesn't log it.
sprite_id sprite_by_name(std::string_view name);
bool sprite_exists(sprite_id sprite);
int sprite_count();  // numbers in use run from 0 to below this
// `no_sprite` has no size and one frame. The reference is valid until a sprite is added or freed.
const sprite_facts& sprite_info(sprite_id sprite);
inline const std::string& sprite_name(sprite_id id) { return sprite_info(id).name; }

// Turns any frame number into that of an existing frame: it is rounded down and wrapped.
int sprite_frame(const sprite_facts& facts, double frame);

// Changes the origin at once for everything that shows the sprite, and for all masks.
void set_sprite_origin(sprite_id sprite, double x, double y);
// Returns a number that grows whenever a sprite is added or freed or its origin or speed changes. Whatever was derived from
// sprites is out of date then.
unsigned sprite_revision();

// The mask in pixels of the sprite, from its top-left corner. For a precise sprite, the first call may read its texture page.
const rectangle& sprite_box(sprite_id sprite);
const sprite_mask& sprite_pixels(sprite_id sprite);  // filled with the box when the sprite isn't precise

// A sprite from a file: `frames` of equal width side by side. `remove_background` makes the colour of the bottom-left pixel
// transparent; `smooth` samples linearly. None, with a log line, when the file is missing or damaged.
sprite_id load_sprite(
    const std::string& file, int frames = 1, bool remove_background = false, bool smooth = false, point origin = {});
void free_sprite(sprite_id sprite);  // only those from load_sprite; its number may be given out again

// The place of a frame on its texture page, in texture coordinates from 0 to 1, and the size of one texel in them.
struct page_place {
    texture_id page;
    rectangle part;
    double texel_width = 0, texel_height = 0;
};
page_place sprite_place(sprite_id sprite, double frame);

// Texture groups: sprites that stand on pages of their own.
bool load_texture_group(std::string_view group);  // false when there is none of that name or a page can't be read
bool texture_group_loaded(std::string_view group);
std::vector<sprite_id> texture_group_sprites(std::string_view group);
int texture_group_pages(std::string_view group);
void prefetch_sprite(sprite_id sprite);
