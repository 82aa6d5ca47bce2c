#include "rummager.h"

#include "engine/input/input_feed.h"
#include "engine/world/frame.h"
#include "foundation/difficulty.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/menu/pause.h"
#include "game_ui/inventory/item.h"
#include "game_ui/inventory/item_slot.h"
#include "game_ui/inventory/screen.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/inventory_screen.h"
#include "inventory/scrapping.h"
#include "inventory/stash_pages.h"
#include "items/item_getters.h"
#include "items/loot_grid.h"
#include "player/input/key_bindings.h"
#include "player/player.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "world/families.h"
#include "world/location.h"

#include <algorithm>

namespace {

goods all_goods() { return goods_carried() + goods_in_stash() + goods_lying_about(); }

bool menu_is_open()
{
    return std::ranges::any_of(uiDefaultOnion().layers(),
        [](const ui_layer& layer) { return layer->name != inventory_layer && layer->name != "tooltip"; });
}

// Whether the stored stacks of a grid keep to their own cells.
bool is_tidy(const array& stacks, key grid)
{
    class_loot_grid taken(inventory_columns, inventory_rows);
    for (const value& entry : stacks.items) {
        const loot stack(entry);
        if (stack.quantity() <= 0 || stack.placement() != grid)
            continue;
        const loot_footprint size = loot_get_footprint(stack.item(), stack.rotation());
        const int column = cell_of(stack.x() + 1, loot_cell), row = cell_of(stack.y() + 1, loot_cell);
        if (column < 0 || row < 0 || column + size.width > inventory_columns || row + size.height > inventory_rows)
            return false;
        for (int y = row; y < row + size.height; ++y)
            for (int x = column; x < column + size.width; ++x)
                if (taken.is_taken(x, y))
                    return false;
        taken.Place(column, row, stack);
    }
    return true;
}

}

// clang-format off
const rummager::action rummager::actions[] = {
    {"carry", 34, &rummager::carry},
    {"send across", 14, &rummager::send_across},
    {"menu", 14, &rummager::use_menu},
    {"button", 5, &rummager::press_a_button},
    {"pad", 26, &rummager::use_pad},
    {"close", 3, &rummager::leave_screen},
    {"pause", 0.3, &rummager::pause_game},
    {"hit", 0.5, &rummager::be_hit},
    {"raid", 0.4, &rummager::end_raid_or_leave},
    {"save", 0.5, &rummager::read_save},
};
// clang-format on

rummager::rummager(std::uint32_t seed) : dice_(seed)
{
    game_random().seed(seed);
    increase_storage_slot(2);
    settings_set("close_inv", true);
    settings_set("bunker_animation", false);
    fill(*inventory_get_items(), placement::grid, 20);
}

std::string rummager::run(int count)
{
    static constexpr action opening{"open", 0, &rummager::open_something};
    for (int number = 0; number < count; ++number) {
        const action& chosen = ui_inventory_root() ? *dice_.pick_weighted(actions, &action::weight) : opening;
        const goods before = all_goods();
        const loot in_menu(menu_is_open() ? uiGetData().get("context_menu_loot") : value());
        const loot as_it_was = in_menu ? loot_duplicate(in_menu) : loot();
        expected_change_ = {};
        set_drawing(number % 16 == 0);
        log.clear();
        (this->*chosen.take)();
        ++done[chosen.name];
        if (const std::string fault = check(before, as_it_was); !fault.empty())
            return "action " + std::to_string(number) + " (" + chosen.name + "): " + fault;
    }
    set_drawing(true);
    return {};
}

std::string rummager::check(const goods& before, const loot& in_menu)
{
    if (!fault_.empty())
        return fault_;
    if (const goods change = all_goods() - before - expected_change_; !change.units.empty() && !is_announced(change, in_menu))
        return "the goods changed by " + change.text();
    if (!is_tidy(*inventory_get_items(), placement::grid))
        return "stacks of the inventory overlap";
    for (const ref<array>& page : stash_get_unlocked_pages())
        if (!is_tidy(*page, placement::other_side))
            return "stacks of the stash overlap";
    const auto error = std::ranges::find_if(log, [](const std::string& line) { return line.find(".ui") != std::string::npos; });
    return error == log.end() ? "" : *error;
}

// The stack whose menu was open may lose one unit, or turn into scrap and its own rounds.
bool rummager::is_announced(const goods& change, const loot& in_menu)
{
    if (!in_menu)
        return false;
    goods used;
    used.add(in_menu.item(), -1);
    if (change == used) {
        ++done["used up"];
        return true;
    }
    if (!item_can_be_scrapped(in_menu.item()))
        return false;
    const key kind = item_get_scrap(in_menu.item());
    goods taken_apart, gained;
    taken_apart.add(in_menu);
    gained.add(in_menu.ammo_id(), in_menu.ammo_quantity());
    gained.add(scrap_get_item(kind), std::clamp(scrap_get_quantity(kind, in_menu), 1.0, 999.0));
    ++done["scrapped"];
    return change == gained - taken_apart && in_menu.container_amount() == 0;
}

// Hands

point rummager::somewhere()
{
    if (dice_.chance(15))
        return {dice_.real(1920), dice_.real(1080)};
    if (dice_.chance(25)) {
        const std::vector<ui_element> slots = uiFindAllType(*ui_inventory_root(), class_ui_item_slot::class_name);
        return (*dice_.pick(slots))->world.centre();
    }
    return cell(dice_.chance(50) ? placement::grid : placement::other_side, dice_.real(-0.5, 7.5), dice_.real(-0.5, 10.5));
}

point rummager::some_stack()
{
    const std::vector<ui_element> stacks = uiFindAllType(*ui_inventory_root(), class_ui_item::class_name);
    return stacks.empty() ? somewhere()
                          : ui_centre_on_screen(**dice_.pick(stacks)) + point{dice_.real(-20, 20), dice_.real(-20, 20)};
}

void rummager::click_quickly(point at, int button)
{
    move_pointer(at);
    feed_button(button, true);
    step();
    feed_button(button, false);
    step();
}

void rummager::pick_from_top_layer()
{
    uiClassRoot& menu = *uiDefaultOnion().GetTopLayer()->root;
    std::vector<ui_element> entries = uiFindAllType(menu, "class_ui_context_menu_button");
    menu.FindType(entries, key("uiClassButton"));
    if (!entries.empty())
        click_quickly(ui_centre_on_screen(**dice_.pick(entries)));
}

// Actions

void rummager::open_something()
{
    feed_button(buttons::left, false);
    until([] { return !local_player()->arms_holder && local_player()->state == player_state::move; });
    player& who = *local_player();
    who.hp = who.hp_max;
    who.energy = who.thirst = who.fatigue = 50;
    const double choice = dice_.real(100);
    const container* const old = dynamic_cast<container*>(nearest(family::chest_general, who.position()));
    if (choice < 25) {
        open_inventory();
    } else if (choice < 55 && is_in_hub()) {
        open_stash();
    } else if (choice < 75 && old) {
        open(*old);
    } else {
        const container& chest = put_chest({});
        const ref<array> stacks = container_get_items(chest);
        fill(*stacks, placement::other_side, int(dice_.whole(0, 25)));
        for (const value& stack : stacks->items)
            loot(stack).set(loot_key::seen, dice_.chance(90));
        expected_change_.add_all(stacks);
        open(chest);
    }
}

// Now and then the hand is still closed when the next thing happens.
void rummager::carry()
{
    if (menu_is_open())
        return pick_from_top_layer();
    move_pointer(some_stack());
    feed_button(buttons::left, true);
    step();
    if (!ui_inventory_root())
        return;
    if (dice_.chance(25))
        hold(kb_now(input_action::inventory_rotate_item), 1);
    move_pointer(dice_.chance(35) ? some_stack() : somewhere());
    if (dice_.chance(5))
        return;
    feed_key(keys::left_control, dice_.chance(25));
    feed_button(buttons::left, false);
    step();
    feed_key(keys::left_control, false);
    step();
}

void rummager::send_across()
{
    feed_key(keys::left_control, true);
    click_quickly(some_stack());
    feed_key(keys::left_control, false);
}

void rummager::use_menu()
{
    if (menu_is_open())
        pick_from_top_layer();
    else
        click_quickly(some_stack(), buttons::right);
}

void rummager::press_a_button() { pick_from_top_layer(); }

// One press an action while a menu is open, so that its stack is known.
void rummager::use_pad()
{
    using enum pad_button;
    static constexpr pad_button presses[] = {
        south, south, south, south, up, down, left, right, up, down, left, right, west, north, right_shoulder, east};
    const int times = menu_is_open() ? 1 : 6;
    for (int i = 0; i < times && ui_inventory_root() && (i == 0 || !menu_is_open()); ++i) {
        const pad_button button = *dice_.pick(presses);
        if (button == east && dice_.chance(70))
            continue;
        feed_pad_button(0, button, true);
        step();
        feed_pad_button(0, button, false);
        step(2);
    }
}

void rummager::leave_screen() { hold(dice_.chance(50) ? keys::escape : kb_now(input_action::inventory), 1); }

void rummager::pause_game()
{
    close();
    feed_button(buttons::left, false);
    if (ui_inventory_root())
        return;
    game_pause();
    step(2);
    game_unpause();
    step(2);
}

void rummager::be_hit()
{
    autoclose_inventory();
    step(2);
}

// What lies about stays behind, and a death leaves only what the slot kept.
void rummager::end_raid_or_leave()
{
    expected_change_ = goods() - goods_lying_about();
    if (is_in_hub()) {
        ui_inventory_close_all();
        feed_button(buttons::left, false);
        return go_out();
    }
    const bool survived = dice_.chance(60);
    if (!survived) {
        goods kept;
        kept.add_all(db_read_ext("pre_raid", "Inventory", "items"));
        expected_change_ = expected_change_ + kept - goods_carried();
    }
    ++done[survived ? "extracted" : "died"];
    come_home(survived);
}

// As if the program ended now.
void rummager::read_save()
{
    if (!is_in_hub())
        return;
    db_force_save_flush_soft();
    const goods missing = goods_carried() + goods_in_stash() - goods_in_save(file("save_shared_1.dat"));
    if (!missing.units.empty())
        fault_ = "the save lacks " + missing.text();
}
