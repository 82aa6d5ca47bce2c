// The player's goods and saves on the roads where they could get lost, in the running game.

#include "core/files.h"
#include "core/json.h"
#include "dialogue/services.h"
#include "engine/graphics/recording.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "environment/time/time_played.h"
#include "foundation/difficulty.h"
#include "foundation/language.h"
#include "foundation/player_messages.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/menu/leaving.h"
#include "game/raid/departure.h"
#include "game/raid/raid_result.h"
#include "game/saves/save_slots.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "inventory/inventory_target.h"
#include "inventory/placements.h"
#include "inventory/stash_pages.h"
#include "items/attachments.h"
#include "items/item_getters.h"
#include "items/mod_container.h"
#include "items/weapon_modding.h"
#include "mods/mod_events.h"
#include "npc/alert_barks.h"
#include "player/input/key_bindings.h"
#include "player/item_arms.h"
#include "player/item_use.h"
#include "player/local_player.h"
#include "player/player.h"
#include "player/sleep.h"
#include "player/vitals.h"
#include "progression/experience.h"
#include "progression/statistics.h"
#include "quests/quest_database.h"
#include "quests/quest_state.h"
#include "returning.h"
#include "ui/environment.h"
#include "ui/state.h"
#include "world/families.h"
#include "world/raid_tally.h"
#include "worldgen/map_generator.h"

#include <doctest/doctest.h>
#include <sys/resource.h>

namespace {

const std::string slot_1 = "save_shared_1.dat";

// A running game that stands in the hub with a new game in slot 1. Perma death is switched off
// because the tests go on with the same slot after a death.
struct saved_game : running_game {
    saved_game()
    {
        enter_menu();
        difficulty_reset_all("hunter");
        difficulty_set("hardcore_perma_death", false);
        saveslot_new();
        REQUIRE(reach(hub_room));
        step(20);
    }

    void begin_raid()
    {
        go_to_map(area_id::forest);
        REQUIRE(reach(raid_room));
        // The key is pressed only once the generator waits for the player, and the raid counts as
        // begun only when it can be played.
        REQUIRE(until([] { return raid_map()->state == map_generator::waiting_for_player; }));
        press(keys::space);
        REQUIRE(until(raid_is_playable));
    }
    void end_raid(bool survived)
    {
        // Leaves the result screen at once, without waiting until the experience is counted. Tests
        // that need the count call raid_result_show themselves.
        raid_result_show(survived)->leave();
        REQUIRE(reach(hub_room));
        step(20);
    }
    // Changes the file only, not the running game, so the slot has to be loaded again before an
    // edit shows. Values share their records, so a change made through the const reference ends up
    // in root and is written with it.
    void edit_slot(const std::function<void(const value& data)>& change) const
    {
        const value root = json_parse(file(slot_1)).content;
        change(root["data"]);
        write_file(db_path(slot_1), json_write_compact(root));
    }

    // The warning is in the box now, and a second later.
    bool warns(std::string_view beginning)
    {
        record_drawing(true);
        step(60);
        // Looks through everything drawn in those 60 frames. Only the beginning has to match, so
        // the rest of a message is free to vary.
        const bool drawn = std::ranges::any_of(recorded(), [&](const auto& call) { return call.name.starts_with(beginning); });
        record_drawing(false);
        return drawn;
    }
};

// A save goes through a temporary file, which can't be made where a folder has its name.
struct full_disk {
    // Saves fail for as long as this object lives. Its end removes the folder, and with that there
    // is room again.
    full_disk() { create_folder(db_path(slot_1 + ".tmp")); }
    ~full_disk() { delete_folder(db_path(slot_1 + ".tmp")); }
};

// Only to be called while a result screen exists, for the pointer is followed without a check.
exit_screen& the_result() { return *first_as<exit_screen>(family::exit_screen); }

// Ends the test when nothing fits, so a caller can rely on getting a real item.
item_id first_item(const std::function<bool(item_id)>& fits)
{
    const auto found = std::ranges::find_if(item_ids(), fits);
    REQUIRE(found != item_ids().end());
    return *found;
}

// The slot also names what traders and daily quests have drawn by lot: such goods would prove nothing.
item_id some_loot(const running_game& game)
{
    const std::string saved = game.file(slot_1);
    return first_item([&](item_id item) {
        // Three conditions: it is ammo, the player has none, and the slot file doesn't name it.
        // The quotes keep an id from being found inside a longer one.
        return item_fits_category(item, "ammo") && inventory_get_total_of_item(item) == 0
            && saved.find('"' + item.str() + '"') == std::string::npos;
    });
}

}

TEST_CASE("goods are saved in the hub, come home from a raid survived, and are lost in a death or by leaving")
{
    saved_game game;
    const item_id bought = some_loot(game);
    inventory_add_item(bought, 3);
    // Long enough for the waiting save to be written, since after a crash only the files are left.
    game.step(201);
    continue_after_crash(game);
    REQUIRE(inventory_get_total_of_item(bought) == 3);

    game.begin_raid();
    CHECK(inventory_get_total_of_item(bought) == 3);
    // The departure has already taken the goods out of the file while they are still in the bag.
    // That is why a crash in the raid can't bring them back.
    CHECK(game.file(slot_1).find('"' + bought.str() + '"') == std::string::npos);
    // Can't be the same item as the first: that one is gone from the file, but the inventory still
    // counts it.
    const item_id found = some_loot(game);
    inventory_add_item(found, 5);
    game.end_raid(true);
    continue_after_crash(game);
    CHECK(inventory_get_total_of_item(bought) == 3);
    CHECK(inventory_get_total_of_item(found) == 5);

    game.begin_raid();
    game.end_raid(false);
    CHECK(inventory_get_total_of_item(found) == 0);
    continue_after_crash(game);
    // These came home from the first raid and went along on the second, so the death takes them
    // too. The check after the crash shows that the file agrees.
    CHECK(inventory_get_total_of_item(bought) == 0);
}

TEST_CASE("a death gives the right to another free kit, and so does leaving a raid in the middle; coming home gives none")
{
    saved_game game;
    // Empties the bag and the purse before it asks, so the player always comes as one who has
    // nothing. A pistol in the bag afterwards can only be from the kit, and getting it uses up the
    // right.
    const auto gets_kit = [&] {
        inventory_get_items()->items.clear();
        local_player()->player_money = 0;
        npc_dialogue_free_equipment();
        return inventory_get_total_of_item("makarov") == 1;
    };
    REQUIRE(gets_kit());
    REQUIRE_FALSE(gets_kit());
    const item_id bought = some_loot(game);
    inventory_add_item(bought, 1);  // leaves a save to be written on the way out
    game.begin_raid();
    SUBCASE("home")
    {
        game.end_raid(true);
        CHECK_FALSE(gets_kit());
        continue_after_crash(game);
        CHECK_FALSE(gets_kit());
    }
    SUBCASE("dead")
    {
        game.end_raid(false);
        CHECK(gets_kit());
    }
    SUBCASE("gone")
    {
        continue_after_crash(game);
        CHECK(gets_kit());
        // The right came back once, not for good.
        CHECK_FALSE(gets_kit());
    }
}

TEST_CASE("a crash takes the whole raid back until its experience is counted; from then on it neither loses nor doubles anything")
{
    saved_game game;
    const item_id bought = some_loot(game);
    inventory_add_item(bought, 3);
    game.begin_raid();
    const item_id found = some_loot(game);
    inventory_add_item(found, 5);
    // Gives the screen something to count; without it no experience would tell the moments apart.
    raid_tally_now().xp_kill = 100;
    // The subcases set these three flags, and everything expected below follows from them. On the
    // result screen of a death, for example, the raid counts as a hunt, but not as one survived.
    bool survived = true, counted = true, at_home = false;
    SUBCASE("while it is being counted") { counted = false; }
    SUBCASE("on the result screen") {}
    SUBCASE("on that of a death") { survived = false; }
    SUBCASE("in the first moment at home") { at_home = true; }
    SUBCASE("in the first moment at home after a death")
    {
        at_home = true;
        survived = false;
    }
    raid_result_show(survived);
    game.step(200);
    // Experience has begun to rise in memory in every case. If the crash comes before the count is
    // over, it must fall back to 0.
    REQUIRE(experience().xp > 0);
    if (counted)
        REQUIRE(game.until([] { return the_result().can_leave(); }));
    // What has been counted must still be there after a crash, exactly once.
    const double paid = counted ? experience().xp : 0;
    if (at_home) {
        the_result().leave();
        REQUIRE(game.reach(hub_room));
    }

    // The haul needs both: a crash during the count loses it even for a survivor, and a death
    // loses it even when all is counted.
    const bool keeps_haul = counted && survived;
    // The second crash shows that loading the slot doesn't itself pay or count the raid again.
    for (int crash = 0; crash < 2; ++crash) {
        continue_after_crash(game);
        CHECK(stat_get_value("tot_hunt") == counted);
        CHECK(stat_get_value("tot_hunt_survived") == keeps_haul);
        CHECK(experience().xp == paid);
        CHECK(inventory_and_stash_get_total_of_item(found) == (keeps_haul ? 5 : 0));
        // The goods brought from home left the slot at the departure, so they share the fate of
        // the haul.
        CHECK(inventory_and_stash_get_total_of_item(bought) == (keeps_haul ? 3 : 0));
    }
}

TEST_CASE("what changes on the result screen after the raid is saved comes home too, and nothing counts twice")
{
    saved_game game;
    game.begin_raid();
    // One raid survived completes the first objective and brings the second to 1 of 5. A raid
    // counted twice would show there as 2.
    quest_add({.id = "trips", .objective = {quest_create_survive_map(any_map, 1), quest_create_survive_map(any_map, 5)}});
    quest_slots()[0] = {.id = "trips"};
    raid_tally_now().xp_kill = 100;
    raid_tally_now().classes[int(weapon_class::rifle)] = {.kill_count = 2, .exp = 50};
    const item_id gift = some_loot(game);
    // Runs in the midst of the count, before the hunt is in the statistics. What it gives must
    // still be part of the save that follows.
    mods_listen("experience_gained", [&](std::span<const value>) {
        CHECK(stat_get_value("tot_hunt") == 0);
        inventory_add_item(gift, 4);
    });
    raid_result_show(true);
    REQUIRE(game.until([] { return the_result().can_leave(); }));
    CHECK(game.file(slot_1).find('"' + gift.str() + '"') != std::string::npos);

    game.step(150);
    CHECK_FALSE(message_box_shown());  // the task is told to be done at home
    const double played = get_time_played().real_seconds;
    // Added after the raid was saved, so only a later save can bring it home: 4 from the listener
    // and 3 from here make 7.
    inventory_add_item(gift, 3);
    the_result().leave();
    // Otherwise later experience could call the listener again, and the gift would no longer be 7.
    mods_forget_listeners();
    continue_after_crash(game);
    CHECK(get_time_played().real_seconds >= played);
    CHECK(inventory_get_total_of_item(gift) == 7);
    CHECK(quest_slots()[0].amount_now[1] == 1);
    CHECK(stat_get_value("tot_hunt_survived") == 1);
    CHECK(stat_get_value("rifle_kill_count") == 2 * difficulty_get(difficulty::pro_exp_multiplier));
}

TEST_CASE("a screen that saves the stash's pictures writes nothing while the player is on a raid")
{
    saved_game game;
    game.begin_raid();
    // An amount that is easy to find in the file. Neither the direct save nor the script's
    // function may put it there.
    experience().xp = 77;
    save_exp();
    (*uiScriptGetEnvironment().find(key("StashSave"))->as_function())({});
    game.step(201);
    CHECK(game.file(slot_1).find(R"("Amount":77)") == std::string::npos);
}

TEST_CASE("rules that are chosen in the pause of a raid outlast it however it is left, and the haul does not")
{
    saved_game game;
    game.begin_raid();
    const item_id found = some_loot(game);
    inventory_add_item(found, 5);
    game.press(keys::escape);
    // The way through the menus by the names of their entries. Two of them are switches,
    // npc_alert_bark and smart_ai, and both must be off in the end.
    for (const char* name : {"settings", "npc_alert_bark", "back", "difficulty", "custom", "difficulty.page.enemies", "smart_ai"})
        REQUIRE_MESSAGE(game.choose(name), name);
    // Closes the game right on the page, so the choice can't depend on "back" being pressed to be
    // kept.
    SUBCASE("by closing the window on the page") { game_close(); }
    SUBCASE("by a crash") { REQUIRE(game.choose("back")); }
    SUBCASE("for the menu")
    {
        for (const char* name : {"back", "back", "exit to menu", "yes"})
            REQUIRE_MESSAGE(game.choose(name), name);
        REQUIRE(game.reach(menu_room));
    }
    continue_after_crash(game);
    CHECK_FALSE(difficulty_get(difficulty::smart_ai));
    CHECK_FALSE(npc_bark_get());
    CHECK(inventory_get_total_of_item(found) == 0);
}

TEST_CASE("who asks for a raid twice in a frame still takes everything along")
{
    const saved_game game;
    const std::size_t packed = inventory_get_items()->size();
    // With an empty bag the check at the end would prove nothing.
    REQUIRE(packed > 0);
    go_to_map(area_id::forest);
    go_to_map(area_id::swamp);
    CHECK(inventory_get_items()->size() == packed);
}

TEST_CASE("swapping attachments neither makes nor loses one, and a magazine comes off only with room for its rounds too")
{
    saved_game game;
    const key magazine("magazine");
    const auto fits = [&](item_id item, item_id weapon) {
        return item_mod_fits_weapon(item, weapon) && item_mod_fits_position(item, magazine);
    };
    // A weapon that takes at least two magazines, so that old and spare can be different ones.
    const item_id weapon_id = first_item(
        [&](item_id weapon) { return std::ranges::count_if(item_ids(), [&](item_id item) { return fits(item, weapon); }) > 1; });
    const item_id old = first_item([&](item_id item) { return fits(item, weapon_id); });
    const item_id spare = first_item([&](item_id item) { return fits(item, weapon_id) && item != old; });
    inventory_get_items()->items.clear();
    inventory_add_item(weapon_id, 1, 100, placement::weapon_1);
    inventory_add_item(spare, 1);
    const loot weapon = inventory_find_loot(placement::weapon_1);
    // Puts the old magazine on directly. The bag holds none of that kind, so the one counted after
    // the swap must have come off the weapon.
    loot_weapon_mod_attach(weapon, old, magazine);

    REQUIRE(loot_weapon_mod_add(weapon, class_loot(spare, 1), magazine));
    CHECK(inventory_get_total_of_item(spare) == 0);
    CHECK(inventory_get_total_of_item(old) == 1);
    // The spare is on the weapon now and the bag has no other, so it can't be added a second time.
    CHECK_FALSE(loot_weapon_mod_add(weapon, class_loot(spare, 1), magazine));

    // At every degree of fullness: either both came into the inventory, or nothing moved.
    const item_id filler = first_item([&](item_id item) { return item_fits_category(item, "ammo") && item != weapon.ammo_id(); });
    // Goes from a bag with some room to a full one, a stack at a time, to pass the point where the
    // magazine still fits but its rounds don't.
    for (int cells = 80; cells <= 88; ++cells) {
        inventory_get_items()->items = {value(weapon.data())};
        inventory_add_item(filler, cells * item_get_stack_max(filler));
        loot_weapon_mod_attach(weapon, spare, magazine);
        weapon.set_ammo_quantity(5);
        const bool removed = loot_weapon_mod_remove(weapon, magazine);
        // The bool counts as 1 or 0: removed means one magazine in the bag, refused means none.
        CHECK(inventory_get_total_of_item(spare) == removed);
        // The five rounds are either all in the bag or all in the weapon, and their sum never
        // changes.
        CHECK(inventory_get_total_of_item(weapon.ammo_id()) + weapon.ammo_quantity() == 5);
        CHECK(weapon.ammo_quantity() == (removed ? 0 : 5));
    }
}

TEST_CASE("a game that was overwritten by mistake is still among the backups when the new one has seen the hub and a raid")
{
    saved_game game;
    // The mark by which the old game is known in the backups.
    experience().xp = 77;
    save_exp();
    exit_to_main_menu();
    REQUIRE(game.reach(menu_room));
    saveslot_new();
    REQUIRE(game.reach(hub_room));
    // The hub, the raid and the way home all give the new game occasions to save, and none of
    // these may push the last copy of the old one out.
    game.step(300);
    game.begin_raid();
    raid_result_show(true);
    REQUIRE(game.until([] { return the_result().can_leave(); }));
    the_result().leave();
    REQUIRE(game.reach(hub_room));
    game.step(20);

    bool kept = false;
    // The numbers start at 1. A backup that doesn't exist reads as empty text and simply doesn't
    // match.
    for (int number = 1; number <= db_backup_count; ++number)
        kept |= read_file(db_backup_path(number, slot_1)).value_or("").find(R"("Amount":77)") != std::string::npos;
    CHECK(kept);
}

TEST_CASE("a failed save is seen through the pause, and again before the game is left")
{
    saved_game game;
    const item_id goods = some_loot(game);
    // Made in place, because the end of a temporary would delete the folder at once. reset() can
    // then make room in the middle of the test.
    std::optional<full_disk> disk(std::in_place);
    inventory_add_item(goods, 3);
    game.press(keys::escape);
    CHECK(game.warns("The game could not be saved"));
    // The first try only warns and stays in the hub. The second, below, leaves whether or not the
    // save succeeds.
    REQUIRE(game.choose("exit to menu"));
    CHECK(game.warns("Your progress is not saved"));
    CHECK(is_in_hub());

    SUBCASE("with room on the disk it is saved after all") { disk.reset(); }
    SUBCASE("or it is given up") {}
    REQUIRE(game.choose("exit to menu"));
    REQUIRE(game.reach(menu_room));
    // The goods are in the file exactly when there was room again.
    CHECK((game.file(slot_1).find('"' + goods.str() + '"') != std::string::npos) == !disk);
    // After a save that worked no warning may be left waiting. With the disk still full, this says
    // nothing.
    CHECK((disk || !oldest_warning()));
}

TEST_CASE("a save that fails at a departure is seen on the other side")
{
    saved_game game;
    // Stays full to the end of the test. The save fails on the way out of the hub, so the warning
    // has to outlast the change of rooms.
    const full_disk disk;
    go_to_map(area_id::forest);
    REQUIRE(game.reach(raid_room));
    CHECK(game.warns("The game could not be saved"));
}

TEST_CASE("damage to the files is told where the player arrives")
{
    saved_game game;
    const std::string sound = game.file(slot_1), slot_2 = "save_shared_2.dat";
    // Writes a lone brace, which is no complete JSON, and starts the program again so that the
    // menu meets the damage. True only if both entries could be chosen.
    const auto load_slot_2 = [&] {
        write_file(db_path(slot_2), "{");
        game.start_again();
        game.enter_menu();
        return game.choose("load") && game.choose("slot 2");
    };
    SUBCASE("a second slot with a backup")
    {
        // Any sound save will do as the backup, so slot 2 borrows the text of slot 1.
        write_file(db_backup_path(1, slot_2), sound);
        REQUIRE(load_slot_2());
        REQUIRE(game.reach(hub_room));
        CHECK(game.warns("A damaged save was replaced"));
    }
    SUBCASE("one without")
    {
        REQUIRE(load_slot_2());
        CHECK(game.warns("A save is damaged"));
        // Without a backup there is nothing to load, so the player stays where another slot can be
        // chosen.
        CHECK(is_in_menu());
    }
    SUBCASE("the settings")
    {
        write_file(db_path("settings.json"), "{");
        game.start_again();
        game.enter_menu();
        CHECK(game.warns("A settings file was damaged"));
    }
}

TEST_CASE("every modifier of the difficulty has a help text")
{
    running_game game;
    game.enter_menu();
    for (int i = 0; i < difficulty_count; ++i) {
        const std::string name(difficulty_get_internal_name(i)), help = "difficulty.desc." + name;
        CAPTURE(name);
        // A text that is missing comes back as its own key, so an answer equal to the key means
        // there is none. A description of the modifier's own will do as well.
        CHECK((!difficulty_get_description(name).empty() || language_get_string(help) != help));
    }
}

TEST_CASE("a slot with odd content loads with all its goods; one whose inventory is no list goes back to a backup, and says so")
{
    saved_game game;
    const item_id goods = some_loot(game);
    inventory_add_item(goods, 3);
    game.step(201);  // until no save is waiting
    // The edits below work on the file, so the goods must have reached it first.
    db_force_save("shared");

    SUBCASE("numbers and places")
    {
        game.edit_slot([&](const value& data) {
            for (const value& stack : *data["pre_raid"]["Inventory"]["items"].as_array())
                if (loot(stack).item() == goods)
                    loot(stack).set_placement(placement::backpack);
                else
                    loot(stack).set(loot_key::x, 1e9);
            // Each number is far out of its range, and the checks show what becomes of it: money
            // of -5 turns into 0, the huge page number into the most pages there are, and picture
            // 99 into picture 0.
            data["pre_raid"].as_record()->set("player", new record{{"x", -1e9}, {"hp_max", -4}});
            data["pre_raid"].as_record()->set("stats", new record{{"money", -5}});
            data["chest"].as_record()->set("Storage", new record{{"slot now", 2147483647}, {"stash_sprite", new array{99}}});
        });
        continue_after_crash(game);
        CHECK(inventory_get_total_of_item(goods) == 3);
        CHECK(inventory_find_loot(placement::backpack).item() != goods);
        CHECK(stash_get_unlocked() == most_stash_pages);
        CHECK(stash_get_sprite_index(0) == 0);
        CHECK(player_money() == 0);
        CHECK(player_get_vitals()->place.x > 0);
    }
    SUBCASE("a section of the wrong type")
    {
        // A text in place of the list leaves no goods to mend, so the whole slot has to come from
        // a backup. Finding 3 afterwards shows that it was one made with the goods already in it.
        game.edit_slot([](const value& data) { data["pre_raid"]["Inventory"].as_record()->set("items", "gone"); });
        continue_after_crash(game);
        CHECK(game.warns("A damaged save was replaced"));
        CHECK(inventory_get_total_of_item(goods) == 3);
    }
}

TEST_CASE("a prologue goes on with the first loadout when the chosen one came from a mod that is gone")
{
    saved_game game;
    game.edit_slot([](const value& data) {
        data["general"].as_record()->set("prologue", new record{{"play", true}});
        // No loadout of the game has this id, so looking it up finds nothing and the first one
        // must step in.
        data["pre_raid"].as_record()->set("loadout", new record{{"id", "equipment_of_a_mod"}});
    });
    continue_after_crash(game);
    REQUIRE(game.reach(raid_room));
    CHECK(game.until(raid_is_playable, 3000));
    CHECK(db_read_ext(inventory_target_db(), "loadout", "id").text() == "equipment_1");
}

TEST_CASE("a stash that shelves of a mod have made larger than the game's own keeps all its pages")
{
    saved_game game;
    const item_id goods = some_loot(game);
    // Pages count from 0, so this makes twenty of them.
    constexpr int last_page = 19;
    increase_storage_slot(last_page);
    // Fills the page directly with a single stack of 3; goods and picture must both come back
    // under the same page number.
    stash_set_page(last_page, make_ref<array>(value_list{class_loot(goods, 3).data()}));
    stash_sprite_set(last_page, 2);
    game.step(201);
    continue_after_crash(game);
    CHECK(stash_get_total_of_item(goods) == 3);
    CHECK(stash_get_sprite_index(last_page) == 2);
}

TEST_CASE("a slot that can't be read just now is refused and left alone; a damaged one is not taken for empty")
{
    saved_game game;
    exit_to_main_menu();
    REQUIRE(game.reach(menu_room));
    const std::string before = game.file(slot_1);
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    // With a limit of 0 no further file can be opened, while those already open go on working. The
    // hard limit stays as it was, otherwise the old value couldn't be set again.
    const rlimit none{0, files.rlim_max};
    setrlimit(RLIMIT_NOFILE, &none);
    const bool loaded = saveslot_load(1);
    // Set back before anything is checked, because the checks and the drawing may need files
    // themselves.
    setrlimit(RLIMIT_NOFILE, &files);
    CHECK_FALSE(loaded);
    CHECK(game.warns("A save or settings file can't be read"));
    // After the refused load, even a forced save must not write over the slot with what is in
    // memory.
    db_force_save("shared");
    CHECK(game.file(slot_1) == before);

    write_file(db_path("save_shared_2.dat"), "{");
    // Reads the slots anew, so that the menu knows of the damaged file.
    mm_init_slot_metadata();
    REQUIRE(game.choose("new game"));
    REQUIRE(game.choose("slot 2"));
    // The question means that the slot counts as taken. An empty one would go on without asking.
    CHECK(game.find("yes"));
}

TEST_CASE("a meal that is broken off to leave the game is still in the bag")
{
    saved_game game;
    inventory_get_items()->items.clear();
    inventory_add_item("bread", 1);
    REQUIRE(player_use_item(loot(inventory_get_items()->items.front())));
    game.step(10);
    game.press(keys::escape);
    // The bread is out of the bag while it is being eaten, and this is the moment in which it
    // could get lost.
    REQUIRE(inventory_get_total_of_item("bread") == 0);
    SUBCASE("for the menu") { REQUIRE(game.choose("exit to menu")); }
    SUBCASE("by the button") { game_end(); }
    SUBCASE("with the window") { game_close(); }
    // A few frames, so that the chosen way out can take its course before the crash.
    game.step(5);
    continue_after_crash(game);
    CHECK(inventory_get_total_of_item("bread") == 1);
}

TEST_CASE("what was eaten and applied in the bunker has done its good even after a crash")
{
    saved_game game;
    // Decides whether the player uses things with the hands, which takes time, or at once. The
    // outcome must be the same.
    settings_set("bunker_animation", true);
    SUBCASE("with the hands") {}
    SUBCASE("at once") { settings_set("bunker_animation", false); }
    inventory_get_items()->items.clear();
    // Starting values that leave room for bread and bandage to show: energy can rise and the wound
    // can shrink.
    local_player()->energy = 10;
    local_player()->thirst = 70;
    local_player()->fatigue = 50;
    local_player()->radiation_accumulata = 1;
    local_player()->wound = 40;
    game.step(2);
    // Puts the poor state on the disk first. If the effects weren't saved later, the crash would
    // bring back an energy of 10 and a wound of 40.
    save_player_status();
    for (const item_id item : {"bread", "med_wound_1"}) {
        inventory_add_item(item, 1);
        // The front is the item just added, since the one before it has been used up.
        REQUIRE(player_use_item(loot(inventory_get_items()->items.front())));
        // The hands are busy until the holder is gone, and the next item has to wait for that.
        REQUIRE(game.until([] { return !local_player()->arms_holder; }, 3000));
    }
    game.step(201);
    // A copy, because loading the game replaces the living values.
    const player_vitals before = *player_get_vitals();
    REQUIRE(before.energy > 10);
    REQUIRE(before.wound < 40);
    continue_after_crash(game);
    CHECK(inventory_get_items()->size() == 0);
    using vitals = player_vitals;
    // The tolerance is relative with a small fixed part: a value of 50 may be off by about 0.5, a
    // value of 0 by 0.01.
    for (const auto vital : {&vitals::hp, &vitals::wound, &vitals::fatigue, &vitals::energy, &vitals::thirst, &vitals::radiation})
        CHECK(*player_get_vitals().*vital == doctest::Approx(before.*vital).epsilon(0.01));  // some go on changing
}

TEST_CASE("a meal that the end of a raid breaks off comes home in the bag")
{
    saved_game game;
    game.begin_raid();
    // The raid can be played before the player can move freely, and the meal needs the latter.
    REQUIRE(game.until([] { return player_local_state_is(player_state::move); }, 3000));
    inventory_get_items()->items.clear();
    inventory_add_item("bread", 1);
    REQUIRE(player_use_item(loot(inventory_get_items()->items.front())));
    game.step(10);
    REQUIRE(inventory_get_total_of_item("bread") == 0);
    SUBCASE("by the button") { game.end_raid(true); }
    SUBCASE("after a crash")
    {
        raid_result_show(true);
        // One press cuts the counting short, so the raid is saved and can be left right away.
        game.press(pad_button::south);
        REQUIRE(the_result().can_leave());
        continue_after_crash(game);
    }
    CHECK(inventory_get_total_of_item("bread") == 1);
}

TEST_CASE("a nap within one hour has passed the time even after a crash")
{
    saved_game game;
    // Sets the clock to one minute past an hour: at minute 25, 36 are added, which makes 61, or
    // minute 1 of the next. The nap of 30 then ends near minute 31, with no full hour passed on
    // the way.
    time_increment_minutes(61 - time_get_minutes());
    game.step(2);
    player_sleep(30);
    REQUIRE(game.until([] { return !player_is_falling_asleep(); }));
    REQUIRE(time_get_minutes() >= 31);
    continue_after_crash(game);
    CHECK(time_get_minutes() >= 31);
}

TEST_CASE("the window can be closed at any moment")
{
    SUBCASE("early in the start")
    {
        running_game game;
        // Closes the game 0, 1, 2 and 3 frames after a fresh start, to meet each early stage once.
        for (int phase = 0; phase < 4; ++phase) {
            game.start_again();
            game.step(phase);
            CHECK_NOTHROW(game_close());
        }
    }
    SUBCASE("together with a departure, which then costs nothing")
    {
        saved_game game;
        game_close();
        // Taken after the closing has saved, so any difference later must come from the departure,
        // which would take the goods out of the slot.
        const std::string saved = game.file(slot_1);
        go_to_map(area_id::forest);
        game.step(2);
        CHECK(game_has_ended());
        // The extra brackets keep doctest from printing two whole saves when this fails.
        CHECK((game.file(slot_1) == saved));
    }
    SUBCASE("while the experience of a raid is being counted")
    {
        saved_game game;
        SUBCASE("on any map") { game.begin_raid(); }
        SUBCASE("or in the prologue")
        {
            go_to_map(area_id::prologue);
            REQUIRE(game.until(raid_is_playable));
        }
        raid_tally_now().xp_kill = 100;
        raid_result_show(true);
        // Enough for the count to begin, but not for it to end.
        game.step(5);
        game_close();
        continue_after_crash(game);
        // What was earned may show as points or as a level, so the sum is looked at.
        CHECK(experience_get() + experience_get_level() > 0);
    }
}

TEST_CASE("a press does one thing")
{
    saved_game game;
    // Left over from a trader, as it were. Opening the pause must clear it.
    uiGetData().set("trader_target", 7);
    game.press(pad_button::start);
    REQUIRE(game_is_paused());
    CHECK(uiGetData().get("trader_target").is_undefined());
    REQUIRE(game.choose_by_pad("settings"));
    // Goes back one page only. If the same press also reached the pause beneath, the game would go
    // on.
    game.press(pad_button::east);
    CHECK(game_is_paused());
    REQUIRE(game.find("resume"));

    REQUIRE(game.choose("settings"));
    REQUIRE(game.choose("menu.settings.controls"));
    REQUIRE(game.choose("key 0"));
    // The next input belongs to the key binding alone. Each of the three ways must end it without
    // also leaving the page or starting the binding again.
    REQUIRE(keybind_active());
    SUBCASE("Escape") { game.press(keys::escape); }
    SUBCASE("a click") { game.choose("key 0"); }
    SUBCASE("the pad") { game.press(pad_button::south); }
    game.step(5);
    CHECK_FALSE(keybind_active());
    CHECK(game.find("key 0"));
}

TEST_CASE("a second copy of the game doesn't get the save folder")
{
    const running_game game;
    // The first call takes the lock and nothing gives it back, so the second is refused, even
    // within the same process.
    CHECK(lock_folder(db_path("")));
    CHECK_FALSE(lock_folder(db_path("")));
}
