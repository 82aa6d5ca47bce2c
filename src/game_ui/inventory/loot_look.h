#pragma once
// Sizes, colours, counts and tooltips for all elements that show a stack.

#include "engine/graphics/draw.h"
#include "items/loot.h"
#include "ui/element.h"

constexpr double svela_item_max = 60;  // frames in which an untrained player finds ("svela") one stack of a container

namespace loot_colour {
constexpr colour hovered = rgb(255, 179, 102), pressed = rgb(255, 194, 133);
constexpr colour compatible = rgb(66, 225, 65), cannot_fire = rgb(255, 0, 0), tracked = rgb(214, 214, 98);
constexpr colour tracked_button = rgb(255, 255, 48), chosen_reward = rgb(0, 255, 0);
}

loot ui_element_loot(uiClassCommon& element);  // none for an element that shows no stack

// Returns the size of a stack's element. It is one sprite pixel smaller than its cells, which leaves room for the grid lines.
point ui_loot_size(const loot& stack, double rotation, double scale = 4);
rectangle ui_loot_rectangle(const loot& stack, double rotation);  // in its grid, at the stack's own place

void ui_snap_to_cells(uiClassCommon& element);            // moves its corner to the nearest corner of a cell of its grid
point ui_centre_on_screen(const uiClassCommon& element);  // also right before the element's first step

void ui_draw_unsearched_pattern(const rectangle& area);
void ui_draw_refusal(const rectangle& area);  // over stacks that are in the way of the carried one
void ui_draw_shadowed_text(
    point at, const std::string& text, horizontal align_x, vertical align_y, int font_slot = 4, colour tint = white);
void ui_draw_loot_count(const rectangle& element, double count, colour tint = white);

// Shows the tooltip of a stack after the mouse has pointed at it for 20 frames. Call `hover` in every frame in which it does.
class loot_tooltip_timer {
public:
    void hover(const loot& stack, bool button_held);
    void leave() { frames_left_ = wait; }

private:
    static constexpr int wait = 20;
    int frames_left_ = wait;
};
