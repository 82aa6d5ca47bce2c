// The entries of an item's menu.

#include <doctest/doctest.h>

#include "customer.h"
#include "goods.h"
#include "returning.h"

#include "environment/light/holiday_lights.h"
#include "environment/weather/forecast.h"
#include "foundation/save_database.h"
#include "foundation/save_files.h"
#include "game/menu/leaving.h"
#include "game_ui/inventory/item_elements.h"
#include "game_ui/inventory/screen.h"
#include "inventory/inventory.h"
#include "inventory/loot_actions.h"
#include "inventory/scrapping.h"
#include "inventory/stash_pages.h"
#include "items/item_getters.h"
#include "items/mod_container.h"
#include "mods/mod_events.h"
#include "player/injectors.h"
#include "player/input/key_bindings.h"
#include "player/item_use.h"
#include "player/local_player.h"
#include "player/player.h"
#include "progression/perks.h"

TEST_CASE_FIXTURE(looter, "scrap comes by value, condition and place, and a weapon gives its rounds back first")
{
    // Value and weight are fixed here, so the amounts of scrap below don't depend on the game's
    // own data.
    item_set("makarov", "basic", "value", 10000);
    item_set("ammo_9x18", "basic", "weight", 0.01);
    const loot gun = give("makarov"), rounds = class_loot("ammo_9x18", 60);
    gun.set_durability(50);
    gun.set_ammo_quantity(5);
    // These rounds are in no inventory; the functions work on the stack they are given.
    CHECK(scrap_get_quantity(key("ammo"), rounds) == 30);
    open_inventory();
    REQUIRE(act(gun, "Scrap"));
    // The first answer is no, which has to leave the gun untouched, so that the second attempt
    // starts from the same state.
    REQUIRE(choose("no"));
    CHECK(gun.quantity() == 1);
    double scrap_seen = 0;  // by a mod that hears of the gun's end
    // When the listener hears that the gun is gone, the 20 pieces of scrap are already in the
    // inventory. The variable it writes to is a local one, so the event has to come before this
    // test ends.
    mods_listen("item_removed", [&](auto) { scrap_seen = inventory_get_total_of_item("scrap_weapon"); });
    REQUIRE(act(gun, "Scrap"));
    REQUIRE(choose("yes"));
    CHECK(scrap_seen == 20);
    CHECK(goods_carried().text() == "5 ammo_9x18; 20 scrap_weapon; ");
    close();

    go_out();
    // Outside, the same 60 rounds give half of the 30 from before.
    CHECK(scrap_get_quantity(key("ammo"), rounds) == 15);
    CHECK(loot_action_get_array(rounds).empty());
    // The menu is empty here, but the action can still be called by name, so it has to refuse by
    // itself.
    loot_action_execute(rounds, "Scrap");
    CHECK(was_told("You can't scrap items here"));
}

TEST_CASE_FIXTURE(looter, "a magazine stays on while its rounds find no room")
{
    const loot rifle = wear("ak_74", placement::weapon_1);
    loot_mod_cont_set(*rifle.mods(), key("magazine"), "mod_ak74_magazine_60");
    rifle.set_ammo_quantity(12);
    open_inventory();
    // Adds knives until one finds no room. The rifle is worn in its own slot and takes none of the
    // grid.
    while (ui_inventory_add_loot(class_loot("knife", 1), placement::grid, ui_item_class(), false)) {}
    // Taken after the filling, so that the last check shows that a refused detaching moves nothing
    // at all, neither the magazine nor some of its 12 rounds.
    const goods before = goods_carried();
    REQUIRE(act(rifle, "Detach magazine"));
    CHECK(was_told("Not enough inventory space to unload this weapon"));
    CHECK(loot_mod_cont_exists(rifle.mods(), key("magazine")));
    CHECK(goods_carried() == before);
}

TEST_CASE_FIXTURE(looter, "a box collects from screen and stash up to its limit, and hands out full stacks")
{
    const loot box = give("ammo_pack_9x18"), loose = give("ammo_9x18", 20, 3, 3), stored = class_loot("ammo_9x18", 30);
    // The stash gets the same record that stored refers to, so its quantity can be read from here
    // after the collecting.
    stash_set_page(0, ref<array>(new array{stored.data()}));
    // Room for 40 rounds: the 20 on the screen go in completely and their element disappears, then
    // 20 of the 30 in the stash follow and 10 stay behind.
    box.set(loot_key::container_amount, most_in_container - 40);
    open_inventory();
    REQUIRE(act(box, "Collect"));
    CHECK(box.container_amount() == most_in_container);
    CHECK_FALSE(element_of(loose));
    CHECK(stored.quantity() == 10);
    REQUIRE(act(box, "Use"));
    CHECK(box.container_amount() == most_in_container - item_get_stack_max("ammo_9x18"));
    // The stack handed out and the rest in the box add up to the old amount, because the total
    // also counts what a container holds. The 10 rounds in the stash are not part of it.
    CHECK(inventory_get_total_of_item("ammo_9x18") == most_in_container);
}

TEST_CASE_FIXTURE(looter, "a repair kit works on its calibres and within its range")
{
    // One attempt at a repair: the weapon's condition before and after it, and the message
    // expected. Equal numbers mean a refusal, and then the kit must not be used up.
    struct repair {
        const char *weapon, *kit;
        double before, after;
        const char* message;
    };
    // clang-format off
    constexpr repair repairs[] = {
        {"makarov", "repair_weapon1_high", 60.5, 72.5, "Weapon repaired"},
        {"makarov", "repair_weapon1_high", 59.9, 59.9, "The weapon's condition is too low for this repair kit"},
        {"makarov", "repair_weapon1_high", 100, 100, "The weapon's condition is too high for this repair kit"},
        {"makarov", "repair_weapon1_low", 60, 95, "Weapon repaired"},
        {"mosin", "repair_weapon1_low", 30, 30, "This repair kit doesn't match the weapon's caliber"},
    };
    // clang-format on
    for (const repair& r : repairs) {
        // The items and messages of the round before have to go, or a message that was told
        // earlier could pass for this one.
        inventory_get_items()->items.clear();
        log.clear();
        const loot weapon = wear(r.weapon, placement::weapon_1), kit = give(r.kit);
        weapon.set_durability(r.before);
        loot_action_execute(kit, "Use");
        // An exact comparison is fine: 60.5 and 72.5 have exact binary forms, and a refused repair
        // leaves the number as it was set.
        CHECK(weapon.durability() == r.after);
        CHECK(kit.quantity() == (r.after > r.before ? 0 : 1));
        CHECK(was_told(r.message));
    }
}

TEST_CASE_FIXTURE(looter, "medicine is used straight out of a container, and things for other places stay in the bag")
{
    const loot bandages = class_loot("bandage", 2), injector = give("injector1", 1, 0, 0),
               grenade = give("grenade_rgd5", 1, 1, 0);
    const loot paper = give("paper_phantom", 1, 2, 0), shelf = give("base_storage_use", 1, 4, 4);
    open_stash();
    // In the stash these three can be chosen, but none of them is used up.
    for (const loot& stack : {grenade, paper, shelf}) {
        REQUIRE(act(stack, "Use"));
        CHECK(stack.quantity() == 1);
    }
    close();
    // With a chest open the shelf works, which unlocks another page of the stash. The bandages
    // come last because using them closes the screen.
    open(put_chest({bandages}));
    REQUIRE(act(shelf, "Use"));
    CHECK(stash_get_unlocked() == 2);
    REQUIRE(act(injector, "Use"));
    CHECK(injector_active().size() == 1);
    REQUIRE(act(bandages, "Use"));
    CHECK_FALSE(ui_inventory_root());
    CHECK(local_player()->arms_holder);
    // One of the two bandages is in use now; the other still lies in the chest, without a detour
    // through the bag.
    CHECK(goods_lying_about().text() == "1 bandage; ");
}

TEST_CASE_FIXTURE(looter, "an injection or a perk raises the limit of the load while its screen is open")
{
    const loot injector = give("injector3");
    open_inventory();
    const double limit = local_player()->max_weight;
    REQUIRE(act(injector, "Use"));
    // The limit is read after a step of the game, with the screen still open.
    step();
    CHECK(local_player()->max_weight == limit + item_inj_get_max_weight("injector3"));
    close();

    press(kb_now(input_action::device));
    REQUIRE(until([] { return player_local_state_is(player_state::pda); }));
    // Measured anew, so that the bonus of the injection isn't counted towards the perk.
    const double limit_before_perk = local_player()->max_weight;
    skill_hunter_grant(key("mule"));
    step();
    CHECK(local_player()->max_weight == limit_before_perk + skills_hunter_data("mule", "carry_weight_bonus"));
}

TEST_CASE_FIXTURE(looter, "the kits for the hub's lights and weather station are used up, each only once")
{
    const loot lights = give("natale_luci_kit"), spare_lights = give("natale_luci_kit", 1, 4, 0);
    const loot station = give("weather_kit", 1, 0, 4), spare_station = give("weather_kit", 1, 4, 4);
    open_inventory();
    for (const loot& kit : {lights, station})
        REQUIRE(act(kit, "Use"));
    CHECK(luci_natale().built);
    CHECK(weather_get_kit_built());
    for (const loot& kit : {spare_lights, spare_station}) {
        // Cleared for each kit, as both give the same message and the first one would otherwise
        // answer for the second.
        log.clear();
        REQUIRE(act(kit, "Use"));
        CHECK(was_told("You already have this module installed"));
    }
    // One kit of each kind was used up, and the refused spare ones are still there.
    CHECK(goods_carried().text() == "1 natale_luci_kit; 1 weather_kit; ");
}

TEST_CASE_FIXTURE(looter, "a grenade is thrown from the screen, and comes back when the throw is called off")
{
    give("grenade_flash");
    go_out();
    // The throw that is called off comes first, since its grenade has to return for the second
    // round to have one.
    for (const bool called_off : {true, false}) {
        open_inventory();
        REQUIRE(act(loot(inventory_get_items()->at(0)), "Use"));
        // The throw has to be under way before the click can call it off.
        step(3);
        if (called_off)
            click({960, 540});
        REQUIRE(until([] { return !local_player()->arms_holder; }));
        // True counts as 1 here and false as 0: one grenade is back after the first round, none is
        // left after the second.
        CHECK(inventory_get_total_of_item("grenade_flash") == called_off);
    }
}

TEST_CASE("a meal costs one unit wherever it lies, and nothing when it is broken off")
{
    // A place where bread can lie, with the steps that bring it there. The functions capture
    // nothing, so they turn into plain pointers and the table can be constexpr.
    struct table {
        const char* name;
        void (*lay)(customer& game, const loot& bread);
    };
    constexpr table tables[] = {
        {"bag", [](customer& game, const loot&) { game.open_inventory(); }},
        {"ground",
            [](customer& game, const loot& bread) {
                game.open_inventory();
                game.quick_move(bread);
            }},
        {"stash",
            [](customer& game, const loot& bread) {
                game.open_stash();
                game.quick_move(bread);
            }},
        {"on offer",
            [](customer& game, const loot& bread) {
                REQUIRE(game.trade_with("tradr_bar"));
                game.quick_move(bread);
            }},
    };
    for (const auto& [name, lay] : tables)
        for (const bool broken_off : {false, true})
            for (const int loaves : {1, 3}) {
                CAPTURE(std::string(name));
                CAPTURE(broken_off);
                CAPTURE(loaves);
                // Each of the 16 combinations gets a game of its own, so nothing that was eaten or
                // dropped reaches the next one.
                customer game;
                const loot bread = game.give("bread", loaves);
                game.give("bread", 1, 4, 0);  // where the rest of an offer goes when the screen closes
                lay(game, bread);
                // Despite its name, hunger holds the energy before the meal, so a finished meal
                // has to bring a higher number.
                const double hunger = local_player()->energy = 40;
                REQUIRE(game.act(bread, "Consume"));
                game.step(5);
                CHECK(inventory_find_loot(placement::hands).item() == "bread");
                if (broken_off)
                    game.click({960, 540});
                REQUIRE(game.until([] { return !local_player()->arms_holder; }));
                CHECK((local_player()->energy > hunger) == !broken_off);
                const goods left = goods_carried() + goods_in_stash() + goods_lying_about();
                // With the second stack there were loaves + 1 in the game. For 3 loaves that is 4,
                // of which 3 are left after a meal and 4 when it was broken off. Bag, stash and
                // ground are added up because the rest may lie in any of them.
                CHECK(left.units.at("bread") == loaves + broken_off);
                // Something stays on the ground just when 2 of 3 loaves remain there. A single
                // loaf leaves no empty pile behind, and when its meal is broken off it doesn't go
                // back to the ground.
                CHECK(db_get_data("all loot")->size() == (name == std::string_view("ground") && loaves > 1));
            }
}

TEST_CASE_FIXTURE(looter, "whoever leaves in the middle of a meal finds it in the bag again")
{
    give("bread");
    open_inventory();
    REQUIRE(act(loot(inventory_get_items()->at(0)), "Consume"));
    // Long enough for the meal to be under way, but not for the bread to be eaten.
    step(20);
    // Each subcase runs the test again from its top, so each starts with a new meal. The two
    // checks at the end hold for all three.
    SUBCASE("by a crash")
    {
        // Saved while the bread is in the hands, so continuing has to bring it back from there.
        db_force_save("pre_raid");
        continue_after_crash(*this);
    }
    SUBCASE("for the menu")
    {
        exit_to_main_menu();
        reach(menu_room);
        continue_after_crash(*this);
    }
    SUBCASE("for a raid") { leave_for(area_id::forest, 1); }
    CHECK(inventory_find_loot(placement::grid).item() == "bread");
    CHECK(goods_carried().text() == "1 bread; ");
}

TEST_CASE_FIXTURE(looter, "the last loaf of a quick slot finds a place when its meal is broken off, though the pack is full")
{
    const key slot("quick slot 1");
    // A full stack for every cell of the grid, so there is no room left, however many cells a loaf
    // takes.
    inventory_add_item("bread", inventory_columns * inventory_rows * item_get_stack_max("bread"));
    wear("bread", slot);
    // Counted with the loaf still in its slot, which is part of what is carried.
    const goods carried = goods_carried(), owned = carried + goods_in_stash();
    step(2);
    inventory_use_quick_slot(slot);
    step(20);
    REQUIRE(inventory_find_loot(placement::hands));
    SUBCASE("by a departure: in its slot")
    {
        leave_for(area_id::forest, 1);
        CHECK(goods_carried() == carried);
    }
    SUBCASE("by a crash: in the stash")
    {
        db_force_save("pre_raid");
        continue_after_crash(*this);
        // One loaf fewer is carried, as it went to the stash. The last check adds up both places
        // and so shows that it was neither lost nor doubled.
        CHECK(goods_carried().units["bread"] == carried.units.at("bread") - 1);
    }
    CHECK((goods_carried() + goods_in_stash()).text() == owned.text());
}
