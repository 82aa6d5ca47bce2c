// What containers hold.

#include <doctest/doctest.h>

#include "goods.h"
#include "scene.h"

#include "engine/world/frame.h"
#include "engine/world/sleep.h"
#include "foundation/difficulty.h"
#include "game/menu/pause.h"
#include "inventory/containers/chest_types.h"
#include "inventory/containers/container_kinds.h"
#include "items/item_getters.h"
#include "mods/mod_events.h"
#include "world/families.h"
#include "world/gamedata.h"

#include <algorithm>

namespace {

// Fills containers from made-up chest types and checks what they hold. The map puts the player in
// the same room as 'a', with a wall between him and 'b', which the fading and air drop tests rely
// on. A test usually registers a type with new_type, creates a container by that key, and lets
// contents generate and read the loot. Rejected rows show up as lines in the log, which the scene
// shares with the game code, so the first test empties it before it counts them.
struct yard : scene {
    yard()
        : scene(R"(
            ############
            #P.a#....b.#
            ############)")
    {
    }

    static ref<record> row(const char* item, const char* rarity = "common")
    {
        return ref<record>(new record{{"item", item}, {"rarity", rarity}});
    }

    // Puts the type into the game's chest table, where container_create finds it by its id. Equal
    // item_min and item_max take the chance out of the number of draws, and the difficulty is set
    // to 1 so that it doesn't scale that number. The table holds a reference too, so the returned
    // record outlives this call.
    static record& new_type(const char* id, int draws, std::initializer_list<value> rows)
    {
        const ref<record> type = chest_new_type();
        type->set("item_min", draws);
        type->set("item_max", draws);
        type->set("items", make_ref<array>(value_list(rows)));
        gamedata("chests").records->set(id, type);
        difficulty_set("loot_item_amount", 1);
        return *type;
    }

    // Tests call this repeatedly on one container and expect the same goods again, so
    // generate_loot must not refill what it has filled before. Stacks of quantity 0 may remain in
    // the list and are passed over.
    static std::vector<loot> contents(container& chest)
    {
        chest.generate_loot();
        std::vector<loot> stacks;
        for (const ref<array> held = container_get_items(chest); const value& stack : held->items)
            if (loot(stack).quantity() > 0)
                stacks.emplace_back(stack);
        return stacks;
    }

    int lines_with(std::string_view part) const
    {
        return int(std::ranges::count_if(log, [&](const std::string& line) { return line.find(part) != std::string::npos; }));
    }
};

}

TEST_CASE_FIXTURE(yard, "every kind of container and every type fills itself from things that exist")
{
    log.clear();
    for (int kind = 0; kind < kind_count(); ++kind)
        if (is_a(kind_id{kind}, family::chest_general))
            create(kind_id{kind}, {20, 20});
    for (const key type : gamedata("chests").ids)
        for (int i = 0; i < 5; ++i)
            container_create({20, 20}, type);
    step(3);
    CHECK(count(family::chest_general) > 1500);
    CHECK_FALSE(exists(kind_by_name("chest_no_chest")));
    CHECK(lines_with("unknown") == 0);
    CHECK(lines_with("Could not find any items") == 0);
    CHECK(goods_lying_about().units.size() > 300);
}

TEST_CASE_FIXTURE(yard, "rows that name an unknown item or rarity are skipped with a line in the log")
{
    record& type = new_type("odd", 4, {row("moon_cheese"), row("knife"), row("rope", "mythical")});
    type.set("special_items", ref<array>(new array{row("unicorn"), row("vodka")}));
    const std::vector<loot> stacks = contents(container_create({}, key("odd")));
    // Four stacks come out: the vodka of the special row takes one place and knives take the other
    // three. The three bad rows cost no place, and they leave three log lines in total, however
    // many draws are made.
    REQUIRE(stacks.size() == 4);
    CHECK(stacks[0].item() == "vodka");
    CHECK(std::ranges::count(stacks, item_id("knife"), &loot::item) == 3);
    CHECK(lines_with("moon_cheese") + lines_with("mythical") + lines_with("unicorn") == 3);
}

TEST_CASE_FIXTURE(yard, "a body holds what its owner carried, and only the owner's weapon has the owner's attachments")
{
    new_type("body", 4, {row("mosin")}).set("is_drop", true);
    const auto lay_down = [](const char* ammo) -> container& {
        container& body = container_create({}, key("body"));
        body.arma_drop = "ak_74";
        body.ammo_drop = ammo;
        body.backpack_drop = "backpack9";
        loot_mod_cont_copy_from_default(*body.mod_container, "ak_74");
        // Set after the defaults are copied in, so that the copy can't undo it. The checks below
        // know the owner's weapon by this scope.
        loot_mod_cont_set(*body.mod_container, key("scope"), "mod_scope_pu");
        body.extra_items->push(class_loot("vodka", 1).data());
        return body;
    };
    const std::vector<loot> stacks = contents(lay_down("ammo_545x39_bp"));
    REQUIRE(stacks.size() == 6);
    CHECK(stacks[0].item() == "vodka");
    CHECK(stacks[1].ammo_id() == "ammo_545x39_bp");
    CHECK(loot_mod_cont_get(stacks[1].mods(), key("scope")) == "mod_scope_pu");
    CHECK(stacks[2].item() == "ammo_545x39_bp");
    CHECK(loot_mod_cont_get(stacks[3].mods(), key("scope")) == no_item);
    CHECK(stacks[5].item() == "backpack9");

    // A body without ammunition still holds a loaded weapon. Which cartridge it gets is left open,
    // so the calibres are compared and not the ids.
    CHECK(item_ammo_get_caliber(contents(lay_down("no_item"))[1].ammo_id()) == item_ammo_get_caliber("ammo_545x39"));
    container& robbed = lay_down("ammo_545x39");
    robbed.strip_equipment = true;
    CHECK(contents(robbed).size() == 2);
}

TEST_CASE_FIXTURE(yard, "mods see the loot before it is stored, and may take the container away")
{
    new_type("plain", 2, {row("knife")});
    mods_listen("loot_generated", [](std::span<const value> given) { given[2].as_array()->items.pop_back(); });
    CHECK(contents(container_create({}, key("plain"))).size() == 1);
    new_type("rotten", 40, {row("knife")});
    // Static, so that the listener can write it without capturing anything.
    static std::size_t seen = 0;
    mods_listen("loot_generated", [](std::span<const value> given) {
        seen = given[2].size();
        CHECK(std::ranges::all_of(*given[2].as_array(), [](const value& stack) { return loot(stack).item() == "knife"; }));
    });
    container& rotten = container_create({}, key("rotten"));
    rotten.create_item_in_chest = false;
    contents(rotten);
    CHECK((seen > 0 && seen < 40));
    // contents goes on to read the container after this listener has destroyed it, and must find
    // it empty.
    mods_listen("loot_generated", [](std::span<const value> given) { destroy(given[0].instance()); });
    CHECK(contents(container_create({}, key("plain"))).empty());
    // Listeners outlast the test that added them; the last one would destroy containers in later
    // tests.
    mods_forget_listeners();
}

TEST_CASE_FIXTURE(yard, "an air drop rots once, by the time that was played before somebody came")
{
    set_drawing(false);
    new_type("air_drop_med", 80, {row("knife")});
    auto& crate = create_as<air_drop_crate>(kind_by_name("chest_air_drop_med"), {5000, 20});
    crate.time_to_delete_items = 1000;
    step(2);
    game_pause();
    step(900);  // would be 15 more passes, which leave next to nothing
    game_unpause();
    wake(crate);  // it lies beyond what the game wakes
    // Together with the two steps before the pause this makes 180 played steps, which is three
    // passes of 60. Nothing has rotted yet, because nobody has come near.
    step(178);
    CHECK(contents(crate).size() == 80);
    crate.set_position(place('b'));
    step(30);
    const std::size_t left = contents(crate).size();
    // Of 80 knives about 80 * 0.55 = 44 should be left. The limits leave room for chance, yet fail
    // if nothing rots or if the 900 paused steps count as well.
    CHECK(left > 30);  // three passes leave 55 of 100
    CHECK(left < 58);
    // Long enough for three more passes, which must not happen.
    step(200);
    CHECK(contents(crate).size() == left);
    set_drawing(true);
}

TEST_CASE_FIXTURE(yard, "a container fades while a wall hides it")
{
    // The first safe shares the player's room and serves as the control; the second stands behind
    // the wall. The hidden one is still opaque after 25 steps and must be gone after 55.
    const instance &seen = put("chest_safe", 'a'), &hidden = put("chest_safe", 'b');
    step(25);
    CHECK(hidden.alpha == 1);
    step(30);
    CHECK(hidden.alpha == 0);
    CHECK(seen.alpha == 1);
}
