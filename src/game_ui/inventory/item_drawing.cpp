// The drawing of a stack on an inventory screen.

#include "game_ui/inventory/item.h"

#include "crafting/tracking.h"
#include "engine/graphics/shaders.h"
#include "game_ui/inventory/item_slot.h"
#include "game_ui/widgets/look.h"
#include "inventory/carry_weight.h"
#include "items/item_definitions.h"
#include "items/loot_accessors.h"
#include "items/loot_drawing.h"
#include "ui/root.h"

namespace {

// The areas in which inventory screens show the carried weight and the value.
constexpr rectangle weight_readout{170, 970, 425, 1020}, value_readout{475, 970, 650, 1020};

// The four strips lie inside the area, each `art_scale` thick, so the frame doesn't reach into
// neighbouring cells. The corners are filled twice.
void draw_frame(const rectangle& area, colour tint)
{
    ui_fill({area.left, area.top, area.right, area.top + art_scale}, tint);
    ui_fill({area.left, area.bottom - art_scale, area.right, area.bottom}, tint);
    ui_fill({area.left, area.top, area.left + art_scale, area.bottom}, tint);
    ui_fill({area.right - art_scale, area.top, area.right, area.bottom}, tint);
}

}

// Draws from back to front: backdrop, picture, count, wash. An unseen stack leaves at once, so
// neither its count nor a highlight gives it away before the search is over.
void class_ui_item::draw()
{
    constexpr double backdrop_alpha = 0.2;
    if (!stack_.seen())
        return draw_unseen();
    if (!GetDragging() && !dynamic_cast<class_ui_item_slot*>(parent()))
        ui_fill(drawn, white, backdrop_alpha);

    const double turned = shown_rotation();
    // A highlight takes the place of the element's own colour and opacity, which only the plain
    // drawing uses.
    if (const auto tint = highlight())
        loot_draw_highlight(stack_, drawn.left, drawn.top, {turned, picture_scale_, *tint});
    else
        loot_draw(stack_, drawn.left, drawn.top, {turned, picture_scale_, color, opacity()});

    // A container shows its amount even when that is 0 or 1. Other stacks show a number only from
    // 2 up.
    if (item_fits_category(stack_.item(), "container"))
        ui_draw_loot_count(drawn, stack_.container_amount());
    else if (stack_.quantity() > 1)
        ui_draw_loot_count(drawn, stack_.quantity());
    draw_overlay();
}

// The first reason that applies wins: the pointer, then compatibility, then a weapon that can't
// fire, then tracking. A tracked weapon that can't fire therefore gets the colour of the latter.
std::optional<colour> class_ui_item::highlight()
{
    if (GetButton() || GetHover())
        return GetButton() ? loot_colour::pressed : loot_colour::hovered;
    const item_id item = stack_.item();
    // The carried element counts while there is one, otherwise the element under the pointer. An
    // unseen stack gives no match, as that would betray what it is.
    if (uiClassCommon* const other = GetAnyDragging() ? GetDraggedStruct() : GetHoverStruct())
        if (const loot pointed_at = ui_element_loot(*other); pointed_at && pointed_at.seen())
            if (item_is_compatible(item, pointed_at.item()))
                return loot_colour::compatible;
    if (item_fits_category(item, "weapon") && !loot_weapon_can_fire(stack_))
        return loot_colour::cannot_fire;
    return item_is_tracked(item) ? std::optional(loot_colour::tracked) : std::nullopt;
}

// Washes the item in its weight or value colour while the pointer is on the matching readout. The
// two areas don't overlap, so the order of the tests doesn't matter.
void class_ui_item::draw_overlay()
{
    constexpr double wash = 0.3;
    const point pointer = uiPointer();
    if (weight_readout.contains(pointer))
        ui_fill(drawn, item_overlay_get_color(stack_, item_overlay::weight), wash);
    else if (value_readout.contains(pointer))
        ui_fill(drawn, item_overlay_get_color(stack_, item_overlay::value), wash);
}

void class_ui_item::draw_unseen() const
{
    constexpr double shows_from = 0.8;  // the item begins to appear after this part of the search
    ui_draw_unsearched_pattern(drawn);
    // With the timer at 54 of 60 frames, progress is 0.9: the text says 90% and the picture,
    // halfway between 0.8 and 1, has alpha 0.5. The cap keeps a timer beyond 60 at 100%.
    const double progress = std::min(search_timer_ / svela_item_max, 1.0);
    if (progress > shows_from) {
        const shader_scope reveal("shd_loot_seen");
        loot_draw(stack_, drawn.left, drawn.top, {.alpha = map_value(progress, shows_from, 1, 0, 1)});
    }
    if (search_timer_ > 0)
        ui_draw_shadowed_text(drawn.centre(), to_text(nearest_whole(progress * 100)) + "%", horizontal::centre, vertical::middle);
    if (GetHover())
        draw_frame(drawn, loot_colour::hovered);
}
