#pragma once
// Stacks on screens, where inventory sprites are drawn four times their size, and the composed images of weapons.
// Without a rotation the stack's own counts. Coordinates name the top-left corner of what is seen, turned or not.

#include "engine/graphics/draw.h"
#include "items/loot.h"

struct loot_look {
    std::optional<double> rotation = {};
    double scale = 4;
    colour tint = white;  // weapons with attachments stay as they are
    double alpha = 1;
};

void loot_draw(const loot& stack, double x, double y, const loot_look& look = {});
void loot_draw_in_area(const loot& stack, double x, double y, double width, double height, loot_look look = {});  // to fit
// With a border and a wash of the tint.
void loot_draw_highlight(const loot& stack, double x, double y, const loot_look& look);

point loot_get_sprite_size(const loot& stack, std::optional<double> rotation = {});  // px of the sprite, after rotation

// A weapon with its attachments, 96 x 32, made when it is first asked for. People in the world carry the outlined one.
surface_id surface_cache_fetch_weapon(item_id weapon, const ref<record>& mods, bool outline);
void surface_cache_prune(double max_age = 1000);  // ms since it was last asked for; once a frame
