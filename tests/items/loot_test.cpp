/*
 * Checks stacks of items through their life: how they are made, weighed, used up, placed in a
 * grid, fitted with attachments, brought over from older saves and shown by screens. A stack is a
 * loot that refers to a record, so a test can put that record into an array, let a function work
 * on the array and read the outcome from the loot it kept. Expected forms are mostly compared as
 * compact JSON, where the order of the fields counts too. As in the other item tests, item_data
 * must be alive before a stack is made.
 */
#include "items/item_data.h"

#include "core/json.h"
#include "inventory/inventory_target.h"
#include "items/attachments.h"
#include "items/loot_accessors.h"
#include "items/loot_grid.h"
#include "items/loot_update.h"
#include "items/mod_container.h"
#include "items/weapon_modding.h"
#include "world/screen_call.h"

#include <doctest/doctest.h>

#include <algorithm>

function_table item_functions();

namespace {

value parsed(const char* text) { return json_parse(text).content; }

// Runs the update twice on one array, which is changed in place, and returns its text after the
// first run. The second run has to report false and leave the text as it was, since a save may be
// loaded again after its update.
std::string updated(const char* stacks, const char* kind)
{
    const value list = parsed(stacks);
    loot_array_update_to_mv32(*list.as_array(), kind);
    const std::string once = json_write_compact(list);
    CHECK_FALSE(loot_array_update_to_mv32(*list.as_array(), kind));
    CHECK(json_write_compact(list) == once);
    return once;
}

}

TEST_CASE("a new stack has what its category needs")
{
    item_data data;
    CHECK(json_write_compact(class_loot().data())
        == R"({"item":"no_item","quantity":0,"x":0,"y":0,"rotation":0,"placement":null,"durability":100})");
    const loot carbine = class_loot("carbine", 1);
    CHECK(carbine.ammo_id() == "fmj");
    CHECK(carbine.weapon_fire_mode() == "semi_automatic");
    CHECK(loot_mod_cont_get(carbine.mods(), key("magazine")) == "mag_8");
    const loot copy = loot_duplicate(carbine);
    // The duplicate has attachments of its own: without its magazine it can't fire, while the
    // carbine it came from still can.
    loot_mod_cont_delete(*copy.mods(), key("magazine"));
    CHECK(loot_weapon_can_fire(carbine));
    CHECK_FALSE(loot_weapon_can_fire(copy));
    CHECK(is_fatal([] { class_loot("unheard_of", 1); }));
}

TEST_CASE("a container weighs as much as a full one, whatever it holds")
{
    item_data data;
    const loot crate = class_loot("ammo_crate", 1);
    CHECK(loot_get_weight(crate) == doctest::Approx(3.5));
    // Setting the amount to 20 doesn't change the weight of 3.5, which is reckoned for a full
    // crate.
    crate.set(loot_key::container_amount, 20);
    CHECK(loot_get_weight(crate) == doctest::Approx(3.5));
    CHECK(loot_get_weight(class_loot("crate_of_crates", 1)) == 2);
    CHECK(loot_get_weight(class_loot("crate_of_nothing", 1)) == 1);  // as mods may make it
}

TEST_CASE("what is used up leaves the inventory, a container never does")
{
    item_data data;
    const loot rounds = class_loot("fmj", 3), crate = class_loot("ammo_crate", 1);
    const ref<array> stacks(new array{rounds.data(), crate.data()});
    // The array is stored itself and not as a copy, so a stack that leaves the inventory also
    // leaves stacks.
    store(inventory_target_db().c_str(), "Inventory", "items", stacks);
    // Three answers: nothing when 0 is asked for, true when there was enough, false when there
    // wasn't. Of 3 rounds the first call leaves 2; asking for 5 then takes those 2 and gives
    // false.
    CHECK(loot_decrement(rounds, 0) == std::nullopt);
    CHECK(loot_decrement(rounds, 1) == true);
    CHECK(loot_decrement(rounds, 5) == false);
    CHECK(rounds.quantity() == 0);
    CHECK(loot_decrement(crate, 1) == true);
    // The rounds are gone at 0, but the crate stays after the same kind of call.
    CHECK(stacks->size() == 1);
    crate.set(loot_key::container_amount, 100);
    CHECK(loot_decrement_container_amount(crate, 150) == false);
}

TEST_CASE("stacks find the first free cells, turned only when they must")
{
    item_data data;  // the gun takes 3 x 2 cells, the kit 5 x 2
    class_loot_grid grid(8, 11);
    // TryPlace just looks and marks nothing: the carbine found room at 0, 0 here, and yet gets
    // cells in row 1 further down.
    CHECK(grid.TryPlace("carbine") == loot_place{0, 0, 0});
    for (int x = 0; x < 7; ++x)
        grid.Place(x, 0, class_loot("fmj", 1));
    // Rows are searched from the top, each from the left. Seven cells of row 0 are taken, so one
    // round still fits at its end, while the carbine has to start in row 1.
    CHECK(grid.TryPlace("fmj") == loot_place{7, 0, 0});
    CHECK(grid.TryPlace("carbine") == loot_place{0, 1, 0});
    // The kit is 5 wide and the grid 4, so it is turned to 2 x 5 cells. In a grid of 4 x 4 neither
    // way fits.
    CHECK(class_loot_grid(4, 8).TryPlace("kit") == loot_place{0, 0, 90});
    CHECK(class_loot_grid(4, 4).TryPlace("kit") == std::nullopt);
    CHECK(loot_get_footprint("vest").height == 1);  // lower than a cell

    class_loot_grid turned(8, 11);
    // Turned, the carbine covers columns 6 and 7 and rows 9 to 11. Row 11 is outside the grid and
    // is dropped without harm to the rest.
    turned.Place(6, 9, class_loot("carbine", 1, 0, 0, 90));
    CHECK(turned.is_taken(7, 10));
    CHECK_FALSE(turned.is_taken(5, 9));
    // Columns -1 to 1 and rows -1 to 0, of which just the cells 0, 0 and 1, 0 lie in the grid.
    turned.Place(-1, -1, class_loot("carbine", 1));
    CHECK(turned.is_taken(1, 0));
    CHECK_FALSE(turned.is_taken(2, 0));

    class_loot_grid marked(8, 11);
    const value stacks =
        parsed(R"([{"item":"fmj","quantity":1,"x":31,"y":0,"page":"ammo"},{"item":"fmj","quantity":1,"x":62,"y":0,"page":"ammo"},
        {"item":"fmj","quantity":0,"x":0,"y":16,"page":"ammo"},{"item":"fmj","quantity":1,"x":0,"y":0,"page":"food"}])");
    marked.PlaceFromTraderLootArray(*stacks.as_array(), key("ammo"));
    // Here x isn't counted in cells: 31 falls in column 2 and 62 in column 3. Rounding down from
    // zero couldn't give both, as twice an x that reaches column 2 would reach column 4.
    CHECK(marked.is_taken(2, 0));
    CHECK(marked.is_taken(3, 0));
    // The stack on the food page and the one with quantity 0 take no cells.
    CHECK_FALSE(marked.is_taken(0, 0));
    CHECK_FALSE(marked.is_taken(0, 1));
}

TEST_CASE("attachments depend on what carries them")
{
    item_data data;
    const loot carbine = class_loot("carbine", 1);
    const key brake("brake"), barrel("barrel"), handguard("handguard"), point("att_4");
    CHECK(loot_weapon_get_position_moddable(carbine, brake));
    CHECK_FALSE(loot_weapon_get_position_moddable(carbine, point));
    // The handguard brings the point att_4 with it, so it has to be attached before the laser.
    loot_weapon_mod_attach(carbine, "guard", handguard);
    loot_weapon_mod_attach(carbine, "laser", point);
    CHECK(loot_weapon_get_position_moddable(carbine, point));

    // Parts come off in the reverse order of how they depend on each other: the laser holds the
    // handguard, and the handguard holds the barrel. A refused removal tells which part is in the
    // way.
    CHECK_FALSE(loot_weapon_mod_remove(carbine, handguard));
    CHECK(data.told.back() == "You have to uninstall the attachments on the handguard");
    CHECK_FALSE(loot_weapon_mod_remove(carbine, barrel));
    CHECK(data.told.back() == "You have to uninstall the handguard");
    CHECK(loot_weapon_mod_remove(carbine, point));
    CHECK(loot_weapon_mod_remove(carbine, handguard));
    CHECK(loot_weapon_mod_remove(carbine, barrel));
    CHECK_FALSE(loot_weapon_mod_remove(carbine, barrel));
    // The brake sat on the barrel, so its position is closed once the barrel is gone.
    CHECK_FALSE(loot_weapon_get_position_moddable(carbine, brake));
}

TEST_CASE("stacks of older saves take today's form")
{
    item_data data;
    // Old positions are turned into a placement and a place within it: 38, 60 becomes -3, -3 in
    // the inventory, and 197, 223 becomes the corner of quick slot 1. The unknown item is dropped.
    CHECK(
        updated(
            R"([{"item":"fmj","quantity":1,"x":38,"y":60},{"item":"gone","quantity":1},{"item":"ap","quantity":1,"x":197,"y":223}])",
            "player inventory")
        == R"([{"item":"fmj","quantity":1,"x":-3,"y":-3,"placement":"player inventory"},)"
           R"({"item":"ap","quantity":1,"x":0,"y":0,"placement":"quick slot 1"}])");
    // An x of 37 is just outside and gets no placement. The second stack has the field already,
    // though null, and is left alone.
    CHECK(updated(
              R"([{"item":"fmj","quantity":1,"x":37,"y":70},{"item":"fmj","x":50,"y":70,"placement":null}])", "player inventory")
        == R"([{"item":"fmj","quantity":1,"x":37,"y":70},{"item":"fmj","x":50,"y":70,"placement":null}])");
    // For a kind of list that the update doesn't know, even an unknown item stays.
    CHECK(updated(R"([{"item":"gone"}])", "somebody's pocket") == R"([{"item":"gone"}])");

    const value stacks =
        parsed(R"([{"item":"carbine","ammo_id":"gone","ammo_quantity":7,"mods":{"scope":"gone","magazine":"mag_30"}},
        {"item":"carbine"}])");
    CHECK(loot_array_update_to_mv32(*stacks.as_array(), "player stash"));
    const loot first(stacks.at(0)), second(stacks.at(1));
    // Unknown ammunition becomes the weapon's own, and its 7 rounds are not carried over to the
    // new kind. An unknown attachment becomes no_item, known ones stay, and absent positions are
    // filled in up to 11.
    CHECK(first.ammo_id() == "fmj");
    CHECK(first.ammo_quantity() == 0);
    CHECK(first.mods()->get("scope").text() == "no_item");
    CHECK(first.mods()->get("magazine").text() == "mag_30");
    CHECK(first.mods()->size() == 11);
    CHECK_FALSE(first.data()->has("jammed"));
    // A weapon without any attachments recorded gets its default ones.
    CHECK(second.mods()->get("magazine").text() == "mag_8");
    CHECK(data.logged("unknown attachment \"gone\""));

    // Nobody misses what an empty magazine was made for.
    const value unloaded = parsed(R"([{"item":"carbine","ammo_id":"gone","ammo_quantity":0}])");
    CHECK_FALSE(loot_array_update_to_mv32(*unloaded.as_array(), "player stash"));
}

TEST_CASE("screens ask about stacks by name")
{
    item_data data;
    const auto ask = [](std::string_view name, std::initializer_list<value> given) {
        // The name must be in the table, because the entry found is called at once.
        const auto function = std::ranges::find(item_functions(), name, &ui_exposed_function::name);
        return to_text(function->body({}, std::span(given.begin(), given.size())));
    };
    const value carbine = class_loot("carbine", 1).data(), scope = class_loot("scope", 1).data(),
                kit = class_loot("kit", 1).data();
    const struct {
        const char* name;
        std::initializer_list<value> given;
        const char* answer;
    } cases[] = {
        {"LootGetItem", {3}, "no_item"},
        {"LootGetName", {}, "???"},
        {"LootGetDurability", {}, "0"},
        {"LootGetSeen", {carbine}, "1"},
        {"LootWeaponGetFireModeName", {carbine}, "514 rpm"},
        {"LootWeaponGetErgonomics", {carbine}, "100"},
        {"LootWeaponGetCaliberName", {carbine}, "9x18"},
        {"LootModGetWeapon", {scope, 0}, "all weapons"},
        {"LootModGetWeapon", {scope, 1}, "no_weapon"},
        {"LootModGetWeaponString", {scope}, "weapon.attachment.all_weapons"},
        {"LootRepairGetCaliber", {kit, 0}, "a9x18"},
        {"LootRepairGetCaliber", {kit, 1}, "not_ammo"},
    };
    for (const auto& each : cases)
        CHECK(ask(each.name, each.given) == each.answer);
}
