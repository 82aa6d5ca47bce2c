#pragma once
// Draws stacks on screens, where inventory sprites have four times their size, and keeps images of
// weapons with their attachments.
// Without a `rotation` that of the stack counts. Coordinates are those of the picture's top-left corner, turned or not.

#include "engine/graphics/draw.h"
#include "items/loot.h"

struct loot_look {
    std::optional<double> rotation = {};
    double scale = 4;
    colour tint = white;  // has no effect on weapons that take attachments
    double alpha = 1;
};

void loot_draw(const loot& stack, double x, double y, const loot_look& look = {});
void loot_draw_in_area(const loot& stack, double x, double y, double width, double height, loot_look look = {});  // scaled to fit
// Draws a stack with a border in the tint, and with the tint thinly over it.
void loot_draw_highlight(const loot& stack, double x, double y, const loot_look& look);

point loot_get_sprite_size(const loot& stack, std::optional<double> rotation = {});  // px of the sprite, after rotation

// Returns the image of a weapon with its attachments, 96 x 32 px. It is made at its first use. Weapons in
// people's hands have an outline.
surface_id surface_cache_fetch_weapon(item_id weapon, const ref<record>& mods, bool outline);
void surface_cache_prune(double max_age = 1000);  // once a frame; drops images that weren't used for so many ms
