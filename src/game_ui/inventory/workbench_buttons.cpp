/*
 * Gives the stacks on the crafting, modding and spawner screens their clicks and their looks.
 * Buttons for recipes and materials work out in set_stack whether the player has what is needed
 * and keep the answer, so that drawing merely picks a colour by it. A click hands the button's
 * stack to the crafting, modding or inventory functions, which do the actual work.
 */
#include "game_ui/inventory/workbench_buttons.h"

#include "core/text.h"
#include "crafting/crafting.h"
#include "crafting/workbench_screens.h"
#include "engine/text/text_layout.h"
#include "foundation/language.h"
#include "game_ui/message_box.h"
#include "game_ui/widgets/look.h"
#include "inventory/inventory.h"
#include "items/item_definitions.h"
#include "items/item_getters.h"
#include "items/loot_drawing.h"
#include "items/weapon_modding.h"
#include "ui/state.h"

namespace {

constexpr colour lacking = rgb(255, 127, 127), greyed = rgb(128, 128, 128), enough = rgb(147, 214, 147);

}

class_ui_loot_crafting::class_ui_loot_crafting()
{
    CallbackSet(ui_slot::button_click, ui_method<&class_ui_loot_crafting::click>);
    CallbackSet(ui_slot::draw, ui_method<&class_ui_loot_crafting::draw>);
}

void class_ui_loot_crafting::set_stack(const loot& stack)
{
    // The base class goes first, because judge reads the stack stored there. The results are kept
    // for drawing, so judge has to be called again when the player's belongings or modules change.
    class_ui_loot_button_shared::set_stack(stack);
    judge();
}

void class_ui_loot_crafting::judge()
{
    fulfilled_ = crafting_meet_requirements(stack_, true, false);
    has_module_ = crafting_meet_requirements_only_modules(stack_, true);
}

void class_ui_loot_crafting::click() { ui_crafting_requirements_populate(stack_); }

void class_ui_loot_crafting::draw()
{
    const colour tint = fulfilled_ ? white : greyed;
    // The pointer's colour comes first, then the warning for a missing module. Grey therefore
    // means that the module is there but another requirement isn't met.
    if (pointer_highlight() || !has_module_)
        draw_stack(pointer_highlight().value_or(lacking));
    else
        loot_draw(stack_, drawn.left, drawn.top, {.tint = tint, .alpha = opacity()});
    if (stack_.quantity() > 1)
        ui_draw_loot_count(drawn, stack_.quantity(), has_module_ ? tint : white);  // grey can't be read on the warning colour
    if (stack_ == ui_crafting_selection())
        for (int inset = 0; inset < art_scale; ++inset)
            ui_outline(drawn.grown(-inset), loot_colour::hovered);
}

class_ui_loot_crafting_go_to_modding::class_ui_loot_crafting_go_to_modding()
{
    CallbackSet(ui_slot::button_click, ui_method<&class_ui_loot_crafting_go_to_modding::click>);
    CallbackSet(ui_slot::draw, ui_method<&class_ui_loot_crafting_go_to_modding::draw>);
}

void class_ui_loot_crafting_go_to_modding::click() { crafting_go_to_modding(stack_); }
void class_ui_loot_crafting_go_to_modding::draw() { draw_stack(pointer_highlight()); }

class_ui_loot_crafting_requirement::class_ui_loot_crafting_requirement()
{
    CallbackSet(ui_slot::draw, ui_method<&class_ui_loot_crafting_requirement::draw>);
    CallbackSet(ui_slot::draw_end, ui_method<&class_ui_loot_crafting_requirement::draw_fraction>);
}

void class_ui_loot_crafting_requirement::set_stack(const loot& stack)
{
    class_ui_loot_button_shared::set_stack(stack);
    // Counts the stash as well as the inventory. This result sets the colours until set_stack is
    // called again, whereas draw_fraction counts the owned pieces anew each time.
    fulfilled_ = inventory_and_stash_get_total_of_item(stack.item()) >= stack.quantity();
}

void class_ui_loot_crafting_requirement::draw()
{
    if (pointer_highlight())
        draw_stack(loot_colour::hovered);
    else
        draw_stack(fulfilled_ ? std::nullopt : std::optional(lacking));
}

void class_ui_loot_crafting_requirement::draw_fraction()
{
    if (stack_.quantity() <= 1)
        return;
    constexpr int count_font = 3;  // small, to leave the picture free
    constexpr double rule_overhang = 7, rule_thickness = 2, line_spacing = 0.6, backing = 0.6;
    const std::string owned = to_text(inventory_and_stash_get_total_of_item(stack_.item())), needed = to_text(stack_.quantity());
    const draw_scope scope;
    // The font has to be set before the texts are measured, as the widths and the height below
    // depend on it.
    language_set_font(count_font);
    // The wider number decides, so that the line spans both: for 5 owned and 120 needed, it is the
    // width of "120" plus the overhang.
    const double width = std::max(text_width(owned), text_width(needed)) + rule_overhang;
    const point corner{drawn.right, drawn.bottom};
    // The distance between the two numbers. If an M is 20 high and art_scale is 2, it is 20 * 0.6
    // + 2 = 14. The owned number then ends at the button's lower edge and the needed one 14 below
    // it, outside the button, with the backing reaching from 16 above the edge to 12 below.
    const double line = text_height("M") * line_spacing + art_scale;
    ui_fill({corner.x - width - rule_thickness, corner.y - line - art_scale, corner.x + art_scale, corner.y + line - art_scale},
        black,
        backing);  // the picture below is as bright as the digits
    ui_draw_shadowed_text(corner, owned, horizontal::right, vertical::bottom, count_font, fulfilled_ ? enough : white);
    ui_fill({corner.x - width, corner.y - art_scale - rule_thickness, corner.x, corner.y - art_scale}, white);
    ui_draw_shadowed_text(corner + point{0, line}, needed, horizontal::right, vertical::bottom, count_font);
}

class_ui_loot_modding::class_ui_loot_modding() { CallbackSet(ui_slot::button_click, ui_method<&class_ui_loot_modding::click>); }

void class_ui_loot_modding::click()
{
    // The weapon and the position come from the shared UI data, so both must be set there before a
    // click can mount anything. The screen is built again only if the attachment was accepted;
    // otherwise it stays as it is.
    const loot weapon(uiGetData().get("modding_loot"));
    const key position = item_id(uiGetData().get("modding_mod_pos"));
    if (weapon && loot_weapon_mod_add(weapon, stack_, position))
        ui_modding_populate(position);
}

class_ui_loot_debug_spawner::class_ui_loot_debug_spawner()
{
    highlightTracked = true;
    CallbackSet(ui_slot::button_click, ui_method<&class_ui_loot_debug_spawner::click>);
}

void class_ui_loot_debug_spawner::click()
{
    constexpr double containers_at_once = 5;
    const item_id item = stack_.item();
    const double quantity = item_fits_category(item, "container") ? containers_at_once : item_get_stack_max(item);
    if (!inventory_add_item(item, quantity))
        return draw_text_with_box("Not enough inventory space!");
    // Fills in the name first and the quantity afterwards. This point is reached only when the
    // items were added, so a full inventory never leads to a report of success.
    const std::string report =
        replace_all(language_get_string("item.item_added_to_inventory"), "[ITEM_NAME]", item_get_name(item));
    draw_text_with_box(replace_all(report, "[ITEM_QUANTITY]", to_text(quantity)), false);
}
