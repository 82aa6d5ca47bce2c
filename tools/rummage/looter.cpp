/*
 * Plays the game through keys and pointer, stepping it between inputs so that it can respond. The
 * constructor brings a new game to the hub; after that, stacks are put straight into the inventory
 * or a chest, and gestures move them about on the open screen. Gestures find a stack by its
 * element, so the screen must be open and show it. leave_for() and come_home() enclose a raid,
 * while go_out() leads to the test room.
 */
#include "looter.h"

#include "core/find.h"
#include "core/random.h"
#include "engine/input/input_feed.h"
#include "engine/world/rooms.h"
#include "game/raid/departure.h"
#include "game/raid/raid_result.h"
#include "game/saves/save_slots.h"
#include "game_ui/inventory/item.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/inventory/trader_button.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/inventory_target.h"
#include "inventory/pre_raid_backup.h"
#include "inventory/stash_pages.h"
#include "items/loot_grid.h"
#include "items/weapons.h"
#include "player/equipment.h"
#include "player/input/key_bindings.h"
#include "player/interact/screen_actions.h"
#include "player/local_player.h"
#include "player/player.h"
#include "ui/building.h"
#include "world/families.h"
#include "world/location.h"
#include "world/seeds.h"
#include "worldgen/map_generator.h"
#include "worldgen/raid_map.h"

namespace {

// The side of a cell as drawn on the screen. Stored positions are measured in loot_cell instead.
constexpr double cell_size = 64;

// Things that stack, fit together, fill each other or can be used.
// clang-format off
constexpr const char* assortment[] = {
    "ammo_9x18", "ammo_9x18", "ammo_545x39", "ammo_545x39", "ammo_pack_9x18", "roubles", "roubles", "bandage", "medikit_1",
    "injector1", "bread", "water_bottle", "vodka", "makarov", "mosin", "ak_74", "mod_scope_pu", "mod_foregrip_1", "nail", "rope",
    "armor_bandit_1", "backpack9", "headset_lamp1", "repair_weapon1_high", "scrap_weapon", "wristwatch_gold", "car_battery",
    "grenade_flash",
};
// clang-format on

}

looter::looter(display_mode display, pockets start) : running_game(display)
{
    enter_menu();
    saveslot_new();
    if (!reach(hub_room))
        trace_error("A new game never came to the hub");
    step(30);
    if (start == pockets::empty) {
        inventory_get_items()->items.clear();
        stash_set_page(0, make_ref<array>());
        // Loads the equipment anew, now that the list it comes from is empty.
        player_init_load_items();
    }
    point_at(point{960, 60});
    // Messages from the start of the game must not count for was_told().
    log.clear();
}

loot looter::give(item_id item, double quantity, int column, int row) const
{
    // Overlap isn't checked, so the caller has to name a free cell. The returned stack shares its
    // data with the inventory: wear() relies on this when it changes the slot afterwards.
    const loot stack = class_loot(item, quantity, column * loot_cell, row * loot_cell, 0, placement::grid);
    inventory_get_items()->push(stack.data());
    return stack;
}

loot looter::wear(item_id item, key slot, double quantity) const
{
    const loot stack = give(item, quantity);
    stack.set_placement(slot);
    // The slot must be set before this, as what is worn is loaded from the inventory here.
    player_init_load_items();
    return stack;
}

container& looter::put_chest(std::initializer_list<loot> stacks, const char* type)
{
    container& chest = container_create(local_player()->position(), key(type));
    // Whatever this generates is replaced below, so the chest ends up with the given stacks alone.
    chest.generate_loot();
    const ref<array> contents = make_ref<array>();
    class_loot_grid cells(inventory_columns, inventory_rows);
    for (const loot& stack : stacks)
        if (loot_grid_put(cells, stack))
            contents->push(stack.data());
    container_set_items(chest, contents);
    return chest;
}

void looter::fill(array& stacks, key placement, int most)
{
    class_loot_grid cells(inventory_columns, inventory_rows);
    // Marks the cells of stacks already there, so that new ones go beside them.
    cells.PlaceFromInventoryLootArray(stacks, placement);
    // Counts attempts and not stacks: 25 may add fewer when the grid fills up.
    for (; most > 0; --most) {
        // Names listed twice in the assortment come up twice as often.
        const item_id item = *game_random().pick(assortment);
        const loot stack = class_loot(item, double(game_random().whole(1, item_get_stack_max(item))), 0, 0, 0, placement);
        if (item_fits_category(item, "weapon"))
            stack.set_ammo_quantity(double(game_random().whole(0, item_weapon_get_magazine(item))));
        if (loot_grid_put(cells, stack))
            stacks.push(stack.data());
    }
}

void looter::open_inventory()
{
    hold(kb_now(input_action::inventory), 2);
    step(2);
}

void looter::open_stash()
{
    player_action_open_stash();
    step(2);
}

void looter::open(const container& chest)
{
    player_action_open_chest(chest);
    step(2);
}

void looter::close()
{
    hold(keys::escape, 2);
    step();
}

uiClassCommon* looter::element_of(const loot& stack)
{
    uiClassRoot* const screen = ui_inventory_root();
    // Ordinary items are searched before trader buttons, so the item wins if both show the stack.
    // Without a screen the result is null.
    for (const std::string_view type : {class_ui_item::class_name, class_ui_loot_trader::class_name})
        for (const ui_element& element : screen ? uiFindAllType(*screen, type) : std::vector<ui_element>{})
            if (ui_element_loot(*element) == stack)
                return element.get();
    return nullptr;
}

point looter::place_of(const loot& stack)
{
    const uiClassCommon* const element = element_of(stack);
    if (!element)
        trace_error("The screen doesn't show ", stack.item());
    return ui_centre_on_screen(*element);
}

point looter::place_of(key box) { return uiFind(ui_inventory_root(), box).world.centre(); }

point looter::cell(key grid, double column, double row)
{
    const rectangle area = uiFind(ui_inventory_root(), grid).world;
    // The half leads to the middle of a cell: column 2, row 0 is 160 right of and 32 below the
    // grid's corner.
    return {area.left + (column + 0.5) * cell_size, area.top + (row + 0.5) * cell_size};
}

void looter::move_pointer(point gui)
{
    feed_pointer(area_to_window(gui, {0, 0, 1920, 1080}));
    // Lets the game see the pointer in its new place before a button changes.
    step();
}

void looter::pick_up(const loot& stack)
{
    point_at(place_of(stack));
    // The button stays down until drop_at() releases it.
    feed_button(buttons::left, true);
    step();
}

void looter::drop_at(point gui)
{
    move_pointer(gui);
    feed_button(buttons::left, false);
    step(2);
}

void looter::drag(const loot& stack, point to)
{
    pick_up(stack);
    drop_at(to);
}

void looter::quick_move(const loot& stack)
{
    // Control must be down during the whole click, and up again before any later one.
    feed_key(keys::left_control, true);
    click(place_of(stack));
    feed_key(keys::left_control, false);
    step();
}

void looter::open_menu(const loot& stack)
{
    point_at(place_of(stack));
    wait_for_mouse();
    feed_button(buttons::right, true);
    // Between press and release a step has to pass, or the game might see neither.
    step();
    feed_button(buttons::right, false);
    step(2);
}

bool looter::act(const loot& stack, const std::string& entry)
{
    open_menu(stack);
    // False when the menu lacks the entry; nothing is chosen then.
    return find(entry) && choose(entry);
}

void looter::go_out()
{
    // The backup is made before the inventory is pointed at the raid's data.
    inventory_handle_pre_raid_backup(true);
    inventory_set_target_db_to_raid();
    go_to_room(test_room);
    step(2);
    local_player()->set_position({200, 240});  // it begins in a corner, too far from the camera to act
    step(40);
}

void looter::leave_for(area_id area, std::uint32_t seed)
{
    constexpr int frames_of_patience = 3000;
    // Set before departure, since the map is generated from it.
    set_next_raid_seed(seed);
    go_to_map(area);
    // Accepts later states too, in case the generator has already moved on.
    until([] { return raid_map() && raid_map()->state >= map_generator::waiting_for_player; }, frames_of_patience);
    press(keys::space);
    until([] { return raid_is_playable(); });
    press(keys::space);  // skips the ride
    if (!until([] { return player_local_state_is(player_state::move); }, frames_of_patience))
        trace_error("The player never came into the raid");
}

void looter::come_home(bool survived)
{
    if (survived)
        player_set_local_state(player_state::start);  // as the exits do: nobody shoots any more
    raid_result_show(survived);
    // A button still held from the raid would keep the clicks below from counting as new presses.
    feed_button(buttons::left, false);
    // Clicks through the result pages, with 70 steps before each click, and stops as soon as the
    // hub is reached. Ten clicks without it are an error.
    for (int clicks = 0; clicks < 10 && !is_in_hub(); ++clicks) {
        step(70);
        click({960, 900});
    }
    if (!is_in_hub())
        trace_error("The result of a raid never led to the hub");
    step(30);
}

bool looter::was_told(std::string_view message) const { return contains(log, "Message: " + std::string(message)); }
