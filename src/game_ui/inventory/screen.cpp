/*
 * Fills the inventory screen from the stored lists and writes them back. The player's stacks lie
 * on one side; the other side shows a chest or a stash page, and entries in the record of
 * `uiGetData` say which. While the screen is open its elements hold the current state, so each
 * change and each closing stores them. Closing must therefore store both sides before the layers,
 * and the elements with them, are deleted.
 */
#include "game_ui/inventory/screen.h"

#include "foundation/save_files.h"
#include "game_ui/inventory/item.h"
#include "game_ui/inventory/item_elements.h"
#include "game_ui/inventory/trade_screen.h"
#include "game_ui/message_box.h"
#include "inventory/carry_weight.h"
#include "inventory/containers/chest_types.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/inventory_screen.h"
#include "inventory/stash_pages.h"
#include "items/item_definitions.h"
#include "player/equipment.h"
#include "player/local_player.h"
#include "player/player.h"
#include "quests/quest_dialogue.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "ui/widgets/grid_inventory.h"
#include "world/families.h"
#include "world/location.h"

namespace {

// Entries of the shared record. `chest_using` tells that a chest is shown, and `stash_page` holds
// a number only while a stash page is.
const key chest_target("chest_target"), chest_using("chest_using"), stash_page("stash_page"), loot_name("loot_name");

uiClassCommon* other_side() { return uiFindRelaxed(ui_inventory_root(), placement::other_side); }
// Null when the container has vanished while its screen was open, so callers have to check.
container* open_container() { return handle<container>(uiGetData().get(chest_target).instance()).living(); }

// The other side must exist, as it isn't checked here. Each stack's present place is written into
// it on the way, and elements that are no items are left out.
ref<array> stacks_on_other_side()
{
    const ref<array> stacks = make_ref<array>();
    for (const ui_element& element : other_side()->children())
        if (dynamic_cast<class_ui_item*>(element.get()))
            if (const loot stack = ui_convert_element_to_loot(*element); stack.quantity() > 0)
                stacks->push(stack.data());
    return stacks;
}

// Moves stacks that lie over each other or beyond the grid's edge to free cells, if there are any. Old saves and mods may
// contain such stacks.
void untangle(uiClassCommon& box)
{
    auto* const grid = dynamic_cast<uiClassDnDInventory*>(&box);
    if (!grid)
        return;
    // A copy of the list, since `AutoPlace` may change the grid's children during the loop.
    const std::vector<ui_element> stacks = grid->children();
    // Goes from the last child to the first. Of two stacks that overlap, the later one moves away,
    // and the earlier one then keeps its place.
    for (auto element = stacks.rbegin(); element != stacks.rend(); ++element) {
        auto* const item = dynamic_cast<class_ui_item*>(element->get());
        if (!item)
            continue;
        const rectangle at = item->local;
        // In a grid 640 wide, a stack 124 wide at 600 is pulled back to 516, and one at -8 to 0.
        // The inner `max` keeps the upper limit from falling below 0, which `std::clamp` doesn't
        // allow; a stack wider than the grid starts at 0.
        const point inside{std::clamp(at.left, 0.0, std::max(grid->width() - at.width(), 0.0)),
            std::clamp(at.top, 0.0, std::max(grid->height() - at.height(), 0.0))};
        item->move_by(inside.x - at.left, inside.y - at.top);
        item->settle();
        // Merging is off, so stacks only move, though they may be turned. When there is no room
        // the stack stays where it is.
        if (grid->RectangleCollidesWithChildren(item->local, item, grid->overlapTolerance) && item->AutoPlace(*grid, false, true))
            item->settle();
    }
}

void show_on_other_side(const array& stacks)
{
    uiClassCommon* const grid = other_side();
    if (!grid)
        return;
    for (const value& entry : value_list(stacks.items)) {
        const loot stack(entry);
        if (stack.quantity() <= 0 || !item_exists_in_db(stack.item()))
            continue;
        // The placement is set here because stored lists may name another one, while the place
        // inside the grid is kept.
        stack.set_placement(placement::other_side);
        ui_convert_loot_to_element(stack, *grid);
    }
    // Only now, when all stacks are in the grid, can overlaps between them be found.
    untangle(*grid);
}

// The stack must not be empty: the conversion would return none, and the hidden element below is
// used without a check.
void show_players_stack(uiClassRoot& screen, const loot& stack, bool show_equipment)
{
    // Stacks that were laid out for sale when the game was saved still belong to the player.
    const key where = stack.placement();
    const bool is_slot = inventory_position_is_equipment(where);
    uiClassCommon* box = where ? screen.Find(where) : nullptr;
    // A second stack for a slot that is already taken goes to the grid as well, since a slot holds
    // only one. The new placement is stored in the stack, so it lasts beyond this screen.
    if (where == placement::sell || where == placement::other_side || (is_slot && box && box->HasChildren())) {
        stack.set_placement(placement::grid);
        box = screen.Find(placement::grid);
    }
    const bool wanted = show_equipment || stack.placement() == placement::grid;
    if (wanted && box) {
        ui_convert_loot_to_element(stack, *box);
        return;
    }
    if (wanted)
        trace("Failed to place at least one loot. Failed items: ", stack.item(), " in ", where);
    // Equipment that this screen doesn't show, and stacks whose box is missing, still get an
    // element directly under the root. It is inactive and invisible, so the stack stays on the
    // screen without being seen or used.
    const ui_element hidden = ui_convert_loot_to_element(stack, screen);
    hidden->set_active(false);
    hidden->set_visible(false);
}

void store_other_side()
{
    if (!other_side())
        return;
    // The stash comes first and a chest only when there is no open page. With neither, nothing is
    // stored.
    if (ui_stash_is_open())
        stash_set_page(uiGetData().get(stash_page).whole(), stacks_on_other_side());
    else if (const container* const chest = uiGetData().get(chest_using).truthy() ? open_container() : nullptr)
        container_set_items(*chest, stacks_on_other_side());
}

// Deletes the inventory's layer, and with it the menus, questions and tooltips above it.
void delete_layers()
{
    uiClassOnion& screens = uiDefaultOnion();
    // Deletes from the top down until the inventory's own layer is gone. Layers below it stay.
    while (screens.LayerExists(inventory_layer))
        screens.LayerDelete(screens.GetTopLayer()->name);
}

void write_back_and_close()
{
    // Makes a second call harmless, as there is nothing left to store.
    if (!ui_inventory_root())
        return;
    // These need the other side's elements, and `inventory_screen_store` needs the screen, so all
    // of them come before `delete_layers`. The save comes last, to contain the result.
    ui_stash_close();
    ui_chest_close();
    ui_trading_close();
    inventory_screen_store();
    // `ui_stash_close` returns early when the other side is missing, and would leave the page
    // marked as open.
    uiGetData().set(stash_page, value());
    delete_layers();
    player_init_load_items();
    if (is_in_hub())
        db_force_save("shared");
}

}

uiClassRoot* ui_inventory_root() { return uiLayerGetRoot(inventory_layer); }

void ui_player_inventory_populate(bool show_equipment)
{
    uiClassRoot* const screen = ui_inventory_root();
    if (!screen || !local_player())
        return;
    for (const value& entry : value_list(inventory_get_items()->items)) {
        // The stack in the hands gets no element here, not even a hidden one.
        if (loot(entry).placement() == placement::hands)
            continue;
        if (loot(entry).quantity() > 0)
            show_players_stack(*screen, loot(entry), show_equipment);
        else
            trace("Warning! Loot quantity for player inventory is 0");
    }
    if (uiClassCommon* const grid = screen->Find(placement::grid))
        untangle(*grid);
    // Stored at once, because placements and places may have changed while the stacks were laid
    // out.
    inventory_screen_store();
    ui_inventory_check_weight();
    // The press that opened the screen must not do anything in it.
    for (const char* button : {"inventory", "action", "quick move"})
        uiInputButtonConsume(*screen, key(button));
}

void ui_chest_populate(container& opened)
{
    if (!local_player() || !other_side())
        return;
    opened.generate_loot();  // a new container may be opened before its timer has filled it
    record& shared = uiGetData();
    shared.set(loot_name, opened.name());
    shared.set(chest_target, opened.id());
    shared.set(chest_using, true);
    const ref<array> stacks = container_get_items(opened);
    for (const value& entry : stacks->items) {
        const loot stack(entry);
        // The category is only looked up for known items. Others get an empty key, which matches
        // none of the categories below.
        const key category = item_exists_in_db(stack.item()) ? item_get_category(stack.item()) : key();
        if (category == "weapon" || category == "armor" || category == "backpack")
            stack.set(loot_key::seen, true);  // large things don't have to be searched for
    }
    show_on_other_side(*stacks);
    if (other_side()->HasChildren())
        other_side()->children().front()->identifier = "item_to_focus";
}

void ui_stash_populate(int page)
{
    // A locked page leaves the screen and the page that is open untouched.
    if (!local_player() || !other_side() || !ui_stash_unlocked(page))
        return;
    // Stores the page shown so far and empties the side. This has to happen before `stash_page`
    // gets the new number, or the old stacks would be stored under it.
    ui_stash_close();
    record& shared = uiGetData();
    shared.set(loot_name, stash_get_title(page));
    shared.set(stash_page, page);
    shared.set("stash_sprite_array", value());
    shared.set("stash_page_index", 0);
    show_on_other_side(*stash_get_page(page));
}

// Tests for a number because page 0 is a valid page and would count as false.
bool ui_stash_is_open() { return uiGetData().get(stash_page).is_number(); }
// With 3 pages unlocked, 0 to 2 pass and 3 doesn't.
bool ui_stash_unlocked(int page) { return page >= 0 && page < stash_get_unlocked(); }

void ui_stash_close()
{
    if (!ui_stash_is_open() || !other_side())
        return;
    store_other_side();
    uiGetData().set(stash_page, value());  // before the side is emptied, or the empty side would be stored as the page
    other_side()->ChildrenClear();
}

void ui_chest_close()
{
    record& shared = uiGetData();
    if (!shared.get(chest_using).truthy() || !other_side())
        return;
    // Looked up before `chest_target` is cleared, since the lookup goes through that entry.
    const container* const chest = open_container();
    shared.set(chest_using, false);
    shared.set(chest_target, value());
    // There are three outcomes. Remaining stacks go back into the chest; if the chest no longer
    // exists they become a pile at the player's position; and an empty chest forgets its items and
    // is destroyed if its type says so.
    const ref<array> left = stacks_on_other_side();
    if (left->size() > 0 && chest) {
        container_set_items(*chest, left);
    } else if (left->size() > 0 && local_player()) {
        container_create_discard(local_player()->position(), left);
        if (local_player()->hp > 0 && !exists(family::exit_screen))  // otherwise nobody can pick the pile up
            draw_text_with_box(is_in_hub() ? "inventory.dropped.hub" : "inventory.dropped.raid");
    } else if (chest) {
        container_forget_items(*chest);
        if (chest_get_destroy_when_empty(chest->tipo))
            destroy(*chest);
    }
}

void ui_inventory_close_all()
{
    npc_dialogue_forget_reward();
    uiGetData().set("player_got_hit", false);
    write_back_and_close();
    // A dead player stays dead; otherwise control returns to normal movement once the screen is
    // gone.
    if (!player_local_state_is(player_state::dead))
        player_set_local_state(player_state::move);
}

// Unlike `ui_inventory_close_all`, leaves the player's state alone and clears all layers, not just
// the inventory and those above it.
void ui_pda_close()
{
    write_back_and_close();
    uiGetData().set("player_got_hit", false);  // otherwise the hit that killed the player would close the next screen
    uiDefaultOnion().Clear();
}

// To be called after stacks have moved, merged or vanished on the screen. Both sides are stored
// before the weight is checked.
void ui_inventory_changed()
{
    inventory_screen_store();
    store_other_side();
    ui_inventory_check_weight();
}

void ui_inventory_check_weight() { inventory_check_weight(); }
