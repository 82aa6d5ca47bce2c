#pragma once
// What the elements that show a stack have in common: their size, their colours, the count and the tooltip.

#include "engine/graphics/draw.h"
#include "items/loot.h"
#include "ui/element.h"

constexpr double svela_item_max = 60;  // frames that an untrained player takes to search one stack open

namespace loot_colour {
constexpr colour hovered = rgb(255, 179, 102), pressed = rgb(255, 194, 133);
constexpr colour compatible = rgb(66, 225, 65), cannot_fire = rgb(255, 0, 0), tracked = rgb(214, 214, 98);
constexpr colour tracked_button = rgb(255, 255, 48), chosen_reward = rgb(0, 255, 0);
}

loot ui_element_loot(uiClassCommon& element);  // none for an element that shows no stack

// One pixel of the sprite less than the cells that it takes, which leaves room for the grid's lines.
point ui_loot_size(const loot& stack, double rotation, double scale = 4);
rectangle ui_loot_rectangle(const loot& stack, double rotation);  // in its grid, at the stack's own place

void ui_snap_to_cells(uiClassCommon& element);            // its corner onto the nearest corner of its grid's cells
point ui_centre_on_screen(const uiClassCommon& element);  // also before its first step

void ui_draw_unsearched_pattern(const rectangle& area, colour tint, double alpha = 1);
void ui_draw_shadowed_text(
    point at, const std::string& text, horizontal align_x, vertical align_y, int font_slot = 4, colour tint = white);
void ui_draw_loot_count(const rectangle& element, double count, colour tint = white);

// Counts the frames that an element has been pointed at. Call `hover` in each of them.
class loot_tooltip_timer {
public:
    void hover(const loot& stack, bool button_held);
    void leave() { frames_left_ = wait; }

private:
    static constexpr int wait = 20;
    int frames_left_ = wait;
};
void ui_show_loot_tooltip(const loot& stack);  // for this frame
