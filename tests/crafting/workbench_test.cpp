// The workbench, by the player's own clicks: what it makes, what it takes, and what it leaves alone.

#include <doctest/doctest.h>

#include "craftsman.h"
#include "goods.h"
#include "training.h"

#include "core/json.h"
#include "crafting/crafting.h"
#include "crafting/crafting_modes.h"
#include "crafting/repair.h"
#include "crafting/tracking.h"
#include "crafting/workbench_screens.h"
#include "foundation/save_files.h"
#include "inventory/inventory.h"
#include "items/armed_weapon.h"
#include "items/attachments.h"
#include "items/item_getters.h"
#include "items/mod_container.h"
#include "mods/mod_events.h"
#include "player/equipment.h"
#include "player/interact/screen_actions.h"
#include "player/player.h"
#include "quests/quest_offers.h"
#include "ui/state.h"

#include <algorithm>
#include <set>

namespace {

// The sum over both places, so goods that merely move between pack and stash cancel out and only
// what is made or spent shows in a comparison.
goods all_owned() { return goods_carried() + goods_in_stash(); }

// Materials and output are pasted in as raw JSON, which lets a case hand over malformed rows as
// well as good ones.
void add_mod_recipe(const std::string& materials, const std::string& output = R"(["vodka", 1])", int module = -1)
{
    const std::string fields =
        R"({"crafting_type": 10, "required_module_level": 0, "required_module": )" + std::to_string(module);
    crafting_add_mod_recipe(
        "Still", json_parse(fields + R"(, "required_items": )" + materials + R"(, "output_item": )" + output + "}").content);
    lista_craft();
}

}

TEST_CASE_FIXTURE(craftsman, "materials come from the pack, then from the stash, and only then from a quick slot")
{
    // Seven bandages in three places, and each craft takes three. The first takes the one in the
    // pack and two from the stash, leaving two there and two in the quick slot. The second takes
    // the two from the stash and one from the quick slot, so a single bandage is left.
    wear("bandage", key("quick slot 1"), 2);
    give("bandage", 1);
    stash("bandage", 4);
    stash("water_bottle", 2);
    std::string heard;
    mods_listen("craft_completed", [&](std::span<const value> given) { heard += join_text({given[1], " ", given[0], ";"}); });
    std::set<double> seen;  // of what is made, by a mod that hears of the materials
    // Each time a removal is announced, the output must already be in the pack: 3 after the first
    // craft and 6 after the second. A 0 in the set would mean that materials were reported gone
    // before the product existed. Being a set, it folds the notices for several materials into
    // one.
    mods_listen("item_removed", [&](auto) { seen.insert(inventory_get_total_of_item("bandage_sterilizzata")); });

    open_workbench("medication");
    REQUIRE(pick("bandage_sterilizzata"));
    REQUIRE(choose("craft"));
    CHECK(goods_carried().text() == "2 bandage; 3 bandage_sterilizzata; ");
    CHECK(goods_in_stash().text() == "2 bandage; 1 water_bottle; ");
    REQUIRE(choose("craft"));
    CHECK(all_owned().text() == "1 bandage; 6 bandage_sterilizzata; ");
    CHECK(heard == "3 bandage_sterilizzata;3 bandage_sterilizzata;");
    CHECK(seen == std::set<double>{3, 6});

    press(keys::escape);
    step(2);
    CHECK(local_player()->state == player_state::move);
    CHECK_FALSE(ui_crafting_selection());
    db_force_save_flush_soft();
    CHECK(goods_in_save(file("save_shared_1.dat")) == all_owned());
}

TEST_CASE_FIXTURE(craftsman, "whoever opens the workbench by gamepad begins on a tab, also right after he used the mouse")
{
    local_player()->set_position(first(kind_by_name("table_workbench_hub"), who::asleep_too)->position() + point{16, 8});
    step(5);
    // The click makes the mouse the last device used, so the pad has to take over the focus within
    // the same visit to the bench.
    click({10, 10});
    press(pad_button::south);
    step(3);
    REQUIRE(local_player()->state == player_state::craft);
    CHECK(hovered() == "medication");
}

TEST_CASE_FIXTURE(craftsman, "below the last row a gamepad comes to what makes the chosen thing")
{
    open_workbench("medication");
    for (const std::string entry : {"bandage", "injector5"}) {  // at the left edge and at the right one
        CAPTURE(entry);
        REQUIRE(pick(entry));
        // Stops as soon as the button is reached. What counts here is that it can be reached
        // within eight pushes, not where further pushes would lead.
        for (int pushes = 0; pushes < 8 && hovered() != "craft"; ++pushes)
            press(pad_button::down);
        CHECK(hovered() == "craft");
    }
}

TEST_CASE_FIXTURE(craftsman, "a gamepad that is pushed on at the workbench doesn't come to the way out")
{
    // Makes all the pushes without looking in between, so the answer is where the focus comes to
    // rest. Each call goes on from where the last one ended.
    const auto after = [&](pad_button way, int pushes) {
        for (int i = 0; i < pushes; ++i)
            press(way);
        return hovered();
    };
    const auto first_in = [&](const char* grid) { return to_text(find(grid)->children().at(0)->identifier); };
    using enum pad_button;
    wear("ak_74", placement::weapon_1);
    open_workbench("medication");
    CHECK(after(right, 12).starts_with("craft inventory"));
    CHECK(after(down, 12).starts_with("craft inventory"));

    open_workbench("mod_weapons");
    REQUIRE(choose_by_pad(first_in("craft inventory")));
    CHECK(after(right, 2) == "stock");  // nothing that fits is owned
    press(east);
    stash("mod_ak74_stock_2");
    // The weapon is chosen again after the part has been stashed, and the same two pushes to the
    // right now end on the part instead of on the button for its place.
    REQUIRE(choose_by_pad(first_in("craft inventory")));
    const std::string part = first_in("mod inventory");
    CHECK(after(right, 2) == part);
    CHECK(after(down, 2) == part);
    press(south);
    step(2);
    CHECK(after(right, 1) == first_in("installed mod inventory"));
    CHECK(after(right, 2) == "remove");
}

TEST_CASE_FIXTURE(craftsman, "a refused craft says why and takes nothing")
{
    // Compares the goods before and after the click, so a craft that gives the right reason but
    // still takes something fails as well.
    const auto refused = [&](const char* tab, item_id output, const char* reason) {
        CAPTURE(output.str());
        open_workbench(tab);
        REQUIRE(pick(output));
        const goods before = all_owned();
        REQUIRE(choose("craft"));
        CHECK(was_told(reason));
        CHECK(all_owned().text() == before.text());
    };
    // One short: a bandage costs three scrap_med, as the case about weapon parts shows, where
    // three are used up for one.
    stash("scrap_med", 2);
    refused("medication", "bandage", "You don't have enough raw materials");

    // The materials for all five are handed out in advance, so a refusal can't be for want of
    // them. With the station at level 1, the kit for level 1 is already installed and the one for
    // level 3 skips a level.
    build_module(base_component::med_station, 1);
    for (const char* output : {"medikit_2", "base_infirmary_1", "base_infirmary_3", "base_gym_1", "base_bed_2"})
        give_materials(output);
    refused("medication", "medikit_2", "You don't have the required base module");
    refused("modules_tier_1", "base_infirmary_1", "You already have this module installed");
    refused("modules_tier_3", "base_infirmary_3", "You have to install previous levels first");
    refused("modules_tier_2", "base_bed_2", "You have to install previous levels first");

    // The kit could never be used: a module keeps its level while it is in no slot.
    base_module_set_level(base_component::gym, 1);
    refused("modules_tier_1", "base_gym_1", "You already have this module installed");

    // One nail in each cell, counted row by row: the remainder gives the column and the quotient
    // the row. No cell is left for the bandage.
    for (int cell = 0; cell < inventory_columns * inventory_rows; ++cell)
        give("nail", 1, cell % inventory_columns, cell / inventory_columns);
    refused("medication", "bandage", "Not enough inventory space!");
}

TEST_CASE_FIXTURE(craftsman, "the player's own cooking stacks only with its like, and needs room of its own")
{
    stash("bread_rotten", 4);
    const loot found = give("bread");
    // Adds whole stacks until not even one more fits, so neither a free cell nor a half-filled
    // stack of nails is left. The found bread is then the only stack that the new one could join.
    while (inventory_check_for_space("nail", item_get_stack_max("nail")))
        inventory_add_item("nail", item_get_stack_max("nail"));
    open_workbench("food");
    REQUIRE(pick("bread"));
    REQUIRE(choose("craft"));
    CHECK(was_told("Not enough inventory space!"));
    CHECK(goods_in_stash().text() == "4 bread_rotten; ");

    // Found bread lacks this mark, and unlike goods don't stack, hence the refusal above. Once
    // marked, the stack takes the new piece and grows from 1 to 2 with no free cell needed.
    found.set(loot_key::created_from_player, true);
    REQUIRE(choose("craft"));
    CHECK(found.quantity() == 2);
}

TEST_CASE_FIXTURE(craftsman, "every recipe is on its tab, shows all its materials, and turns exactly those into its output")
{
    quest_complete("chemical_document");
    lista_craft();
    const ref<array> tabs = crafting_get_modes();
    for (const value& tab : tabs->items) {
        const std::size_t entries = crafting_mode_get_loot_array(tab.text()).size();
        open_workbench(std::string(tab.text()).c_str());
        REQUIRE(listed("craft inventory").size() == entries);
        // Taken once for each tab: the list of materials must keep its height whether a recipe
        // needs one material or several.
        const double height = find("requirements inventory")->height();
        for (const loot& entry : listed("craft inventory")) {
            CAPTURE(entry.item().str());
            const crafting_requirements needs = *loot_get_crafting_data(entry);
            // Modules left from the entry before could hide a missing requirement, so the base is
            // emptied and only what this entry needs is built.
            base_reset();
            if (needs.module.kind != base_component::none)
                build_module(needs.module.kind, needs.module.level);
            // A kit for a higher level is refused unless the level before it is installed, so that
            // level is built here.
            if (item_fits_category(entry.item(), "upgrade_base_kit"))
                build_module(base_find_component(item_base_upgrade_get_id(entry.item()).view()).value(),
                    item_base_upgrade_get_lvl_req(entry.item()));
            // The stash gets the exact amounts and nothing more. If the output is then all that is
            // owned, neither too much nor too little was taken.
            for (const crafting_material& material : needs.materials)
                stash(material.item, material.amount);

            ui_crafting_requirements_populate(entry);
            CHECK(listed("requirements inventory").size() == needs.materials.size());
            CHECK(find("requirements inventory")->height() == height);
            crafting_craft(entry);
            REQUIRE(all_owned().text() == join_text({entry.quantity(), " ", entry.item(), "; "}));
            // Clears the output away; the stash was already emptied by the craft, so the next
            // entry starts with nothing.
            inventory_get_items()->items.clear();
        }
    }
    // A lower bound, because the loops above would pass just as well over a list that had lost
    // most of its recipes.
    CHECK(crafting_recipes().size() >= 164);
}

TEST_CASE_FIXTURE(craftsman, "a repair costs by value, damage and workshop, and leaves no trace of its price in the save")
{
    struct repair {
        const char* gear;
        double worth, durability;
        int workshop;
        const char* price;
    };
    // The price follows the missing durability: 60 missing points cost 45 scrap_weapon, and 68
    // cost 51, which is 45 * 68 / 60. At workshop level 2 a quarter comes off, and 33.75 is
    // rounded up to 34. The last row has no workshop, so nothing may be taken.
    for (const repair r : {repair{"makarov", 10000, 40, 1, "18 scrap_material; 45 scrap_weapon; "},
             {"makarov", 10000, 32, 1, "21 scrap_material; 51 scrap_weapon; "},
             {"makarov", 10000, 40, 2, "14 scrap_material; 34 scrap_weapon; "},
             {"armor_bandit_1", 5000, 50, 1, "10 scrap_armor; 4 scrap_material; "}, {"makarov", 10000, 40, 0, ""}}) {
        CAPTURE(r.price);
        item_set(r.gear, "basic", "value", r.worth);
        build_module(base_component::workshop, r.workshop);
        const loot gear = stash(r.gear);
        gear.set_durability(r.durability);
        // 60 of each covers the dearest price in the table, 51, so the row without a workshop
        // isn't refused for lack of scrap.
        for (const char* scrap : {"scrap_material", "scrap_weapon", "scrap_armor"})
            inventory_add_item(scrap, 60);
        const goods before = all_owned();
        step();
        open_workbench("repair_gear");
        REQUIRE(pick(r.gear));
        REQUIRE(choose_by_pad("craft"));
        step(2);
        CHECK(hovered() == (r.workshop > 0 ? "repair_gear" : "craft"));  // not on the button that closes the bench
        // The gear is in both sums and cancels out, which leaves exactly what was paid.
        CHECK((before - all_owned()).text() == r.price);
        CHECK(gear.durability() == (r.workshop > 0 ? 100 : r.durability));
        // Gear at full durability leaves the list. This also lets the next row pick its own
        // makarov, since the ones repaired earlier are no longer offered.
        CHECK(listed("craft inventory").empty() == (r.workshop > 0));
    }
    db_force_save_flush_soft();
    CHECK(file("save_shared_1.dat").find("crafting_") == std::string::npos);
}

TEST_CASE_FIXTURE(
    craftsman, "a gamepad that is pushed to the right ends where the chosen thing is made, not where the bench closes")
{
    open_workbench("medication");
    REQUIRE(pick("bandage"));
    // More pushes than the way needs, with no stop at the button, so the focus has to stay there
    // when pushed further.
    for (int pushes = 0; pushes < 12; ++pushes)
        press(pad_button::right);
    CHECK(hovered() == "craft");
}

TEST_CASE_FIXTURE(craftsman, "parts go onto a weapon and off it again, by mouse and by pad, and none is lost or made")
{
    const key scope("scope");
    const auto first_in = [&](const char* grid) { return to_text(find(grid)->children().at(0)->identifier); };
    const loot rifle = wear("ak_74", placement::weapon_1);
    // Stashes each part that fits the rifle, so that places such as the scope have several
    // candidates to swap.
    for (const item_id item : item_ids())
        if (item_mod_fits_weapon(item, rifle.item()))
            stash(item);
    const goods before = all_owned();
    open_workbench("mod_weapons");
    REQUIRE(pick(rifle.item()));
    REQUIRE(choose("scope"));
    // A copy taken before the first pick, because mounting a sight changes the grid while the loop
    // still needs the second one.
    const std::vector<loot> sights = listed("mod inventory");
    REQUIRE(sights.size() >= 2);
    // The second sight goes on while the first is still mounted, so the swap has to give the first
    // one back. Mounted parts count among the goods, which is why the total stays the same
    // throughout.
    for (const loot& sight : {sights[0], sights[1]}) {
        REQUIRE(pick(sight.item(), "mod inventory"));
        CHECK(loot_mod_cont_get(rifle.mods(), scope) == sight.item());
        CHECK(listed("installed mod inventory").at(0).item() == sight.item());
        CHECK(all_owned() == before);
    }
    db_force_save_flush_soft();
    CHECK(goods_in_save(file("save_shared_1.dat")) == before);

    REQUIRE(choose_by_pad("remove"));
    CHECK_FALSE(loot_mod_cont_exists(rifle.mods(), scope));
    CHECK(all_owned() == before);
    REQUIRE(choose_by_pad(first_in("mod inventory")));
    CHECK(loot_mod_cont_exists(rifle.mods(), scope));

    press(pad_button::east);
    // Exactly the price of one bandage. As these three came after the count in before, the
    // difference must be the bandage alone.
    inventory_add_item("scrap_med", 3);
    REQUIRE(choose_by_pad("medication"));
    step(2);
    REQUIRE(choose_by_pad(first_in("craft inventory")));
    REQUIRE(choose_by_pad("craft"));
    CHECK((all_owned() - before).text() == "1 bandage; ");
    press(pad_button::east);
    step(2);
    CHECK(local_player()->state == player_state::move);
    REQUIRE(player_action_open_crafting());
    step(2);
    CHECK(hovered() == "medication");  // the open tab: from the button that closes the bench, one press would leave again
}

TEST_CASE_FIXTURE(
    craftsman, "in a full pack a magazine makes room for the one that it replaces, and a mod finds it on the weapon")
{
    const key magazine("magazine");
    const item_id small = "mod_sks_magazine_20", large = "mod_sks_magazine_35";
    const loot rifle = wear("sks", placement::weapon_1);
    // Written straight into the weapon's container, so the large magazine starts out mounted
    // without ever having been in the pack.
    loot_mod_cont_set(*rifle.mods(), magazine, large);
    give(small);
    // With the small magazine inside and the rest filled up, the large one has no room until the
    // small one leaves its cell.
    fill(*inventory_get_items(), placement::grid);
    REQUIRE_FALSE(inventory_check_for_space(large));
    const goods before = all_owned();
    item_id mounted_when_told = no_item;
    // Records what the weapon carries at the moment a removal is announced. It must already be the
    // small magazine, so mounting has to come before the notice.
    mods_listen("item_removed", [&](auto) { mounted_when_told = loot_mod_cont_get(rifle.mods(), magazine); });
    open_workbench("mod_weapons");
    REQUIRE(pick(rifle.item()));
    REQUIRE(choose("magazine"));
    REQUIRE(pick(small, "mod inventory"));
    CHECK(loot_mod_cont_get(rifle.mods(), magazine) == small);
    CHECK(mounted_when_told == small);
    CHECK(all_owned() == before);
    CHECK(inventory_get_total_of_item(large) == 1);
    // The listener refers to local variables of this case, so it must not outlive them.
    mods_forget_listeners();
}

TEST_CASE_FIXTURE(craftsman, "the arrow keys make a thing and take a part off a weapon")
{
    // Waits two steps so that the grid is drawn, then reads the name of its first entry at that
    // moment, since the contents change between calls.
    const auto choose_first_in = [&](const char* grid) {
        step(2);
        return choose_by_arrows(to_text(find(grid)->children().at(0)->identifier));
    };
    const auto push = [&](int arrow, int times) {
        for (int i = 0; i < times; ++i)
            press(arrow);
    };
    wear("ak_74", placement::weapon_1);
    stash("bread_rotten", 2);
    open_workbench("medication");
    REQUIRE(choose_by_arrows("food"));
    REQUIRE(choose_first_in("craft inventory"));
    push(keys::right, 9);  // out of the grid
    push(keys::down, 1);
    REQUIRE(choose_by_arrows("craft"));
    CHECK(inventory_item_exists("bread"));

    push(keys::left, 12);
    REQUIRE(choose_by_arrows("mod_weapons"));
    REQUIRE(choose_first_in("craft inventory"));
    // The first button opens the place and the second empties it. After each, the focus must be
    // back on the place although its button was replaced.
    for (const char* button : {"barrel", "remove"}) {
        REQUIRE(choose_by_arrows(button));
        step(2);
        CHECK(hovered() == "barrel");  // the places are drawn anew
    }
    CHECK(inventory_item_exists("mod_ak74_barrel_1"));
}

TEST_CASE_FIXTURE(craftsman, "the gun in the hand follows the modding screen at once")
{
    const loot rifle = wear("ak_74", placement::weapon_1);
    player_init_load_items();
    // Lets two steps pass before reading, so the change must reach the player's recoil by then.
    // Recoil and look come as a pair and can be compared in one go.
    const auto handling = [&] {
        step(2);
        return std::pair(local_player()->now_recoil, item_weapon_look(rifle.item(), rifle.mods()));
    };
    // Relies on the tables holding at least one stock for this rifle, since the result of the
    // search is used directly.
    stash(*std::ranges::find_if(item_ids(),
        [&](item_id part) { return item_mod_fits_weapon(part, rifle.item()) && item_mod_fits_position(part, key("stock")); }));
    open_workbench("mod_weapons");
    REQUIRE(pick(rifle.item()));
    REQUIRE(choose("stock"));
    const auto [bare_recoil, bare_look] = handling();
    REQUIRE(pick(listed("mod inventory").at(0).item(), "mod inventory"));
    const auto [recoil, look] = handling();
    CHECK(recoil < bare_recoil);
    CHECK(look != bare_look);
    REQUIRE(choose("remove"));
    // An exact comparison: taking the stock off must restore the very same recoil, not just one
    // close to it.
    CHECK(handling() == std::pair(bare_recoil, bare_look));
}

TEST_CASE_FIXTURE(craftsman, "a mod's recipe costs all its rows, and a bad one is skipped by name")
{
    const std::size_t built_in = crafting_recipes().size();
    add_mod_recipe(R"([["moonbeam", 1]])");
    add_mod_recipe(R"(["nail"])");
    add_mod_recipe(R"([["nail", 1]])", R"(["moonshine", 1])");
    // Only the last of the four bad recipes is added after this, yet four messages are expected
    // below: the list is worked through again after each addition, and the earlier bad ones are
    // reported anew.
    log.clear();
    add_mod_recipe(R"([["nail", 1]])", R"(["vodka", 1])", 13);
    CHECK(crafting_recipes().size() == built_in);
    CHECK(
        std::ranges::count_if(log, [](const std::string& line) { return line.find("mod Still is skipped") != line.npos; }) == 4);

    // The two rows of nails add up to 4, and the row with amount 0 asks for nothing. Three nails
    // would satisfy either row alone but must be refused; with five the craft goes through and
    // leaves one.
    add_mod_recipe(R"([["nail", 2], ["bulb", 0], ["nail", 2]])");
    const loot nails = stash("nail", 3);
    open_workbench("extras");
    REQUIRE(pick("vodka"));
    REQUIRE(choose("craft"));
    CHECK(all_owned().text() == "3 nail; ");
    nails.set_quantity(5);
    REQUIRE(choose("craft"));
    CHECK(all_owned().text() == "1 nail; 1 vodka; ");

    // Away from home the stash pays for nothing.
    nails.set_quantity(5);
    press(keys::escape);
    go_out();
    // The mod's recipe is the last on its tab. The five nails would pay for it at home, so only
    // the distance from the stash can make it fail.
    CHECK_FALSE(crafting_meet_requirements(crafting_mode_get_loot_array("extras").back(), false, false));
}

TEST_CASE_FIXTURE(craftsman, "the materials of a tracked recipe stay wanted on the way out and back, until it is given up")
{
    open_workbench("food");
    REQUIRE(pick("water_bottle"));
    REQUIRE(choose("track"));
    press(keys::escape);
    go_out();
    CHECK(item_tracked_get_track_req_amount("water_bottle_rotten", 0) == value(2));
    CHECK(item_tracked_get_track_craft_item("water_bottle_rotten", 0) == value("water_bottle"));
    CHECK_FALSE(item_is_tracked("carbone"));  // only the second recipe for it takes that
    come_home(true);

    CHECK(item_is_tracked("water_bottle_rotten"));
    open_workbench("food");
    REQUIRE(pick("water_bottle"));
    // The same button starts and ends the tracking, so this second choice gives the recipe up.
    REQUIRE(choose("track"));
    CHECK_FALSE(item_is_tracked("water_bottle_rotten"));
}
