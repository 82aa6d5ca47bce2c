/*
 * Ties each kind of flash to its script name and its shader through one table, and sets up the
 * shader for a hit_flash_scope. Rows are found by the enum's number, so they must stay in the
 * enum's order.
 */
#include "npc/actors/hit_flash.h"

#include <algorithm>

namespace {

struct flash_row {
    std::string_view name, shader;
};

// clang-format off
constexpr flash_row rows[] = {
    {"BULLET_HIT_NONE",                  ""},
    {"BULLET_HIT_SHADER_NORMAL",         "shd_flash_hit"},
    {"BULLET_HIT_SHADER_GLANCE",         "shd_flash_hit_glance"},
    {"BULLET_HIT_SHADER_NORMAL_BLOCKED", "shd_flash_hit_blocked"},
    {"BULLET_HIT_SHADER_GLANCE_BLOCKED", "shd_flash_hit_blocked"},
};
// clang-format on

const flash_row& row_of(hit_flash look) { return rows[static_cast<int>(look)]; }

}

value field_value(hit_flash look) { return row_of(look).name; }

void read_field(const value& from, hit_flash& into)
{
    // The row's index is the enum value: a match in row 3 is `normal_blocked`. An unknown name
    // reads as `none`.
    const auto found = std::ranges::find(rows, from.text(), &flash_row::name);
    into = found == std::end(rows) ? hit_flash::none : static_cast<hit_flash>(found - std::begin(rows));
}

// `shader_` is initialised before the body runs, so the uniforms are set with the shader already
// chosen.
hit_flash_scope::hit_flash_scope(hit_flash look, sprite_id body, double frame) : shader_(row_of(look).shader)
{
    if (look != hit_flash::normal_blocked && look != hit_flash::glance_blocked)
        return;
    const page_place place = sprite_place(body, frame);
    // Both blocked looks share one shader and differ by outline: {1, 1, 1} is white, {1, 0, 0}
    // red.
    const double green_and_blue = look == hit_flash::normal_blocked ? 1 : 0;
    set_uniform("texture_pixel", {place.texel_width, place.texel_height});
    set_uniform("outline_color", {1, green_and_blue, green_and_blue});
}
