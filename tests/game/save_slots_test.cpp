/*
 * Runs the save slots through new games, restarts, loading and refusal, and checks what lies on
 * disk as well as what the game reports. The menu struct starts the slot and difficulty code on
 * one shared record, with a clock the tests move by hand. Tests create or write slot files, call
 * begin() where the state has to be read anew, then load or list the slots. The last three tests
 * need no save area and call conversion functions directly: quest succession, stack positions and
 * faction relations.
 */
#include "foundation/save_area.h"
#include "quests/factions.h"

#include "core/clock.h"
#include "core/json.h"
#include "game/saves/save_migrations.h"
#include "game/saves/save_slots.h"
#include "inventory/legacy_positions.h"
#include "items/item_definitions.h"
#include "npc/alert_barks.h"
#include "quests/quest_state.h"
#include "world/gamedata.h"

#include "engine/world/rooms.h"
#include "game/folders.h"

#include <doctest/doctest.h>

namespace {

// The main menu of a fresh start, with a clock that moves when told to.
struct menu : save_area {
    // The fields at the end of the struct are set before this body runs, so begin() already finds
    // the record and the stopped clock.
    menu()
    {
        set_log_listener(nullptr);
        register_gamedata_usages();  // knows none: a test before may have loaded the game's
        // Gives the loadout table two entries with empty item lists, among them the equipment_3
        // that the first test picks by id.
        for (const char* loadout : {"equipment_1", "equipment_3"})
            gamedata("loadouts").records->set(loadout, ref<record>(new record{{"items", make_ref<array>()}}));
        // Looked up by name first, because this runs for each menu and the room may be there from
        // an earlier one.
        if (room_by_name("r_hub") < 0) {
            room_plan hub;
            hub.name = "r_hub";
            add_room(hub);
        }
        begin();
    }
    // Takes the hand-moved clock away from the game again, so that its date doesn't carry over
    // into other tests.
    ~menu() { set_game_clock(nullptr); }

    // Stands for another start of the program over the same files. The store record is kept, both
    // start-up calls get it before a slot is opened, and the list of slots is read last.
    void begin()
    {
        restart();
        save_slots_start_up(store);
        difficulty_start_up(store);
        saveslot_open_selected();
        mm_init_slot_metadata();
    }
    void next_day() { ++clock->date.day; }
    // Assigns the slot before saveslot_new(), which takes no number and so works on the slot that
    // is selected.
    void new_game(int slot)
    {
        difficulty_set_sandbox(true);
        saveslot_assign(slot);
        saveslot_new();
    }
    // Parses the slot's file afresh on each call, so the checks see what was written and not what
    // the database holds in memory.
    value slot(int number) const { return json_parse(text("save_shared_" + std::to_string(number) + ".dat")).content["data"]; }

    ref<record> store = make_ref<record>();
    std::shared_ptr<manual_clock> clock = [] {
        const auto c = std::make_shared<manual_clock>();
        c->date = {2026, 1, 1, 12, 0, 0};
        set_game_clock(c);
        return c;
    }();
};

// Wraps data as a slot file does. The versions text goes in unchanged before the closing brace, so
// it has to begin with a comma; left out, the file carries no version.
std::string save_text(const std::string& data, const std::string& versions = "") { return R"({"data":)" + data + versions + "}"; }

}

TEST_CASE("a new game is one write and leaves the old one as the newest backup")
{
    // The empty backup folder shows the single write: a second one would have pushed the first
    // into it. Starting slot 2 again then drops the 50 from the slot, while backup_1 still holds
    // it.
    menu m;
    m.store->set("loadout", "equipment_3");
    difficulty_reset_all("survivor");
    m.new_game(2);
    CHECK(m.slot(2)["pre_raid"]["loadout"]["id"].text() == "equipment_3");
    CHECK(m.slot(2)["difficulty"]["__preset_name"].text() == "survivor");
    CHECK(m.slot(2)["difficulty"]["pro_player_health"].number() == 100);
    CHECK(m.slot(2)["audio"]["npc_alert_bark"].truthy());
    CHECK(list_folder(m.path("backup")).files.empty());

    store("general", "Exp", "Amount", 50);
    m.new_game(2);
    CHECK(m.slot(2)["general"]["Exp"]["Amount"].is_undefined());
    CHECK(m.text("backup/backup_1_save_shared_2.dat").find("\"Amount\":50") != std::string::npos);
}

TEST_CASE("of two slots saved within one second, the later one is continued")
{
    // The saves lie one millisecond apart, so whole seconds couldn't tell them apart. The question
    // is asked after begin(), as the menu would at its next start.
    menu m;
    m.new_game(1);
    m.clock->date.millisecond += 1;
    m.new_game(2);
    m.begin();
    CHECK(most_recent_save() == 2);
}

TEST_CASE("the menu looks at the slots from outside")
{
    // Times are cut to whole minutes: 3725 seconds are 3600 + 125, hence 1H 2M, and 59 seconds
    // give 0H 0M. Slot 2 has no file and gives an empty text.
    menu m;
    m.new_game(1);
    store("general", "Real time played", "seconds", 3725);
    m.next_day();
    m.new_game(3);
    store("general", "Real time played", "seconds", 59);
    saveslot_assign(1);
    saveslot_open_selected();

    mm_init_slot_metadata();
    CHECK(most_recent_save() == 3);
    CHECK(saveslot_get_time(1) == "1H 2M");
    CHECK(saveslot_get_time(2).empty());
    CHECK(saveslot_get_time(3) == "0H 0M");
    CHECK(saveslot_get_time(4).empty());
    // Reading the other slots for the list must not replace the open database, which is still that
    // of slot 1 and not the 59 seconds of slot 3.
    CHECK(db_read_ext("general", "Real time played", "seconds").number() == 3725);

    // What the menu changes now belongs to slot 1.
    npc_bark_set(false);
    CHECK(m.slot(1)["general"]["Real time played"]["seconds"].number() == 3725);
    CHECK(m.slot(3)["audio"]["npc_alert_bark"].truthy());
    // Slot 3 was the most recent until the change above wrote slot 1 again.
    mm_init_slot_metadata();
    CHECK(most_recent_save() == 1);

    // With the slot's own file unreadable, the time comes from its newest backup: 7200 seconds,
    // shown as 2H 0M.
    write_file(m.path("save_shared_3.dat"), "damaged");
    write_file(m.path("backup/backup_1_save_shared_3.dat"), save_text(R"({"general":{"Real time played":{"seconds":7200}}})"));
    mm_init_slot_metadata();
    CHECK(saveslot_get_time(3) == "2H 0M");

    // Slot 2 has no backup either. It shows 0H 0M instead of the empty text of a missing slot, so
    // a damaged slot can be told from a free one, yet it doesn't count as a save to continue.
    write_file(m.path("save_shared_2.dat"), "damaged");
    for (const char* sound : {"save_shared_1.dat", "save_shared_3.dat"})
        delete_file(m.path(sound));
    mm_init_slot_metadata();
    CHECK(saveslot_get_time(2) == "0H 0M");
    CHECK_FALSE(most_recent_save());  // the menu would offer to continue it

    mm_clear_slot_metadata();
    CHECK(saveslot_get_time(1).empty());
}

TEST_CASE("a slot that can't be played is refused, and what it holds stays")
{
    // Slot 1 is the good one that has to stay selected through each refusal; slots 2 and 3 hold
    // files that must come out unchanged to the letter.
    menu m;
    m.new_game(1);
    // Version 1.5.0 lies above the game's own, so the file is well formed and refused for its
    // version alone.
    const std::string newer = save_text("{}", R"(,"version_major":1,"version_minor":5,"version_patch":0)");
    write_file(m.path("save_shared_2.dat"), newer);
    write_file(m.path("save_shared_3.dat"), "damaged");

    // The slot is a value because screens can pass anything: numbers out of range, a fraction, a
    // path or nothing. An empty message leaves open what is told, as each text starts with it.
    struct {
        value slot;
        const char* message;
    } cases[] = {
        {2, "Savedata is from a newer version of the game"},
        {3, "A save is damaged"},
        {0, ""},
        {4, ""},
        {1.5, ""},
        {"../1", ""},
        {value(), ""},
    };
    for (const auto& c : cases) {
        CAPTURE(to_text(c.slot));
        m.told_and_warned().clear();
        CHECK_FALSE(saveslot_load(c.slot));
        CHECK(slot_selected() == 1);
        CHECK((m.told_and_warned().empty() ? "" : m.told_and_warned().front()).starts_with(c.message));
        // Saves right after the refusal. Had the refused slot become the selected one, this would
        // write over its file, which the comparisons further down would show.
        difficulty_sandbox_save();
    }

    // Also when the menu had selected it before.
    for (const int slot : {2, 3}) {
        // Here the slot is selected before the load fails, so the writes that follow (health 42
        // and 43, and the barks) are aimed at the refused file itself and still must not reach it.
        saveslot_assign(slot);
        CHECK_FALSE(saveslot_load(slot));
        difficulty_set("pro_player_health", 40 + slot);
        difficulty_sandbox_save();
        npc_bark_set(true);
    }
    CHECK(m.text("save_shared_2.dat") == newer);
    CHECK(m.text("save_shared_3.dat") == "damaged");

    // With the file gone, slot 2 can be selected and opened, but saving the difficulty doesn't
    // create it, and loading reports that there is no file.
    delete_file(m.path("save_shared_2.dat"));
    m.begin();
    saveslot_assign(2);
    saveslot_open_selected();
    difficulty_sandbox_save();  // the menu makes no games
    CHECK_FALSE(file_exists(m.path("save_shared_2.dat")));
    m.told_and_warned().clear();
    CHECK_FALSE(saveslot_load(2));
    CHECK(m.told_and_warned() == std::vector<std::string>{"No file found"});
}

TEST_CASE("a loaded slot brings its difficulty and is the one that is written")
{
    // Slot 1 is hunter, and slot 2, a day later, is rookie. Ammo loss tells them apart: 1 for
    // hunter, 0 for rookie.
    menu m;
    difficulty_reset_all("hunter");
    m.new_game(1);
    m.next_day();
    difficulty_set_sandbox(true);
    difficulty_reset_all("rookie");
    m.new_game(2);
    m.begin();
    saveslot_assign(1);
    // Resuming goes by the most recent save and not by the slot assigned just before, so slot 2 is
    // opened although 1 was selected.
    CHECK(saveslot_resume());
    CHECK(slot_selected() == 2);
    CHECK(difficulty_get(difficulty::hardcore_lose_ammo) == 0);
    CHECK(saveslot_load(1));
    CHECK(difficulty_get(difficulty::hardcore_lose_ammo) == 1);
    CHECK(m.store->get("difficulty_name").text() == "hunter");
    // After loading slot 1 a stored value has to land in its file and leave slot 2 without the
    // entry.
    store("chest", "Storage", "slot now", 3);
    CHECK(m.slot(1)["chest"]["Storage"]["slot now"].number() == 3);
    CHECK(m.slot(2)["chest"]["Storage"].is_undefined());
}

TEST_CASE("older saves are brought into today's shape, once")
{
    // The file is written by hand as version 0.31.16 and loaded once. Each odd entry in it stands
    // for one conversion that the checks below look up in the database.
    menu m;
    write_file(m.path("save_shared_1.dat"),
        save_text(R"({
        "general": {
            "NPC": {"barman_quest": ["", "old"]},
            "daily quests": {"generated": [{"objective": [
                {"type": "contract", "object": 57, "object_name": "Big"},
                {"type": "contract", "object": "loner_enemy", "object_name": "Big"},
                {"type": "contract", "object": 57},
                {"type": "place_analyzer", "object": 3, "marker_object": 3, "anomaly_generator_id": 13},
                {"type": "retrieve_equipment", "marker_object": 9, "item": "quest_retrieve_equipment_2"}]}]}},
        "pre_raid": {"Inventory": {"items": [{"item": "a", "quantity": 0}, {"item": "b", "quantity": 2, "x": 45, "y": 70}]}},
        "chest": {"chest_0": {"items": [{"quantity": 1, "x": 23, "y": 250}, {"quantity": 1, "x": 23, "y": 250, "placement": null}]},
            "chest_4": {"items": [{"quantity": -1}, {"quantity": 3}, {"quantity": 0}, "no stack"]}}})",
            R"(,"save_version":"0.31 production","version_major":0,"version_minor":31,"version_patch":16)"));
    REQUIRE(saveslot_load(1));

    const value objectives = db_read_ext("general", "daily quests", "generated").at(0)["objective"];
    // The number 57 is replaced by a text that follows the object_name, Big. The next objective
    // already has a text and keeps it despite the same name.
    CHECK(objectives.at(0)["object"].text() == "enemy_big");
    CHECK(objectives.at(1)["object"].text() == "loner_enemy");
    CHECK(objectives.at(2)["object"].text().empty());  // nothing tells what the number meant
    CHECK(objectives.at(3)["marker_object"].text() == "quest_place_analyzer_1");
    CHECK(objectives.at(4)["marker_object"].text() == "chest_retrive_equipment_2");
    // Stacks with a quantity of 0 or less go, and so does an entry that isn't a record: of -1, 3,
    // 0 and a plain text, just the 3 remains.
    CHECK(db_read_ext("pre_raid", "Inventory", "items").size() == 1);
    CHECK(db_read_ext("chest", "chest_4", "items").size() == 1);
    // Both stacks lie at 23, 250. The first moves to 16, 160; the second has a placement entry,
    // and even a null there marks its position as one to keep.
    CHECK(db_read_ext("chest", "chest_0", "items").at(0)["x"].number() == 16);
    CHECK(db_read_ext("chest", "chest_0", "items").at(0)["y"].number() == 160);
    CHECK(db_read_ext("chest", "chest_0", "items").at(1)["x"].number() == 23);

    // The quest givers moved in one write, and got the quest that their lists lacked.
    CHECK(m.slot(1)["general"]["NPC"].is_undefined());
    // The list keeps its length of 2: the new quest takes the empty first place instead of being
    // appended.
    CHECK(m.slot(1)["pre_raid"]["NPC"]["barman_quest"].at(0).text() == "first_step_1");
    CHECK(m.slot(1)["pre_raid"]["NPC"]["barman_quest"].size() == 2);

    // Saving, loading and saving again must give the same text. The clock stands still meanwhile,
    // so a difference would come from a conversion that ran twice.
    db_force_save("shared");
    const std::string once = m.text("save_shared_1.dat");
    REQUIRE(saveslot_load(1));
    db_force_save("shared");
    CHECK(m.text("save_shared_1.dat") == once);
}

TEST_CASE("completed quests make room for what follows them, also when they follow each other")
{
    // Quests a and b follow each other, self follows itself, and c leads to a quest of another
    // giver, the doctor. Other ids have no successor and give an undefined value.
    const auto follows = [](std::string_view id) -> value {
        const char* next = id == "a" ? "b" : id == "b" ? "a" : id == "c" ? "new" : id == "self" ? "self" : nullptr;
        return next ? value(new array{ref<record>(new record{{"id", next}, {"npc_id", id == "c" ? "doctor" : "barman"}})})
                    : value();
    };
    const value givers = json_parse(R"({"barman_quest": ["a", "open", "self"], "smith_quest": ["c", ""]})").content;
    // Ids of one letter and self count as completed. From a the search goes to b and back to a, so
    // it ends with an empty place; self stays, open isn't completed, and c leaves its place empty
    // while new starts a list for the doctor.
    replace_completed_quests(*givers.as_record(), {[](std::string_view id) { return id.size() == 1 || id == "self"; }, follows});
    CHECK(to_text(givers) == R"({"barman_quest":["","open","self"],"smith_quest":["",""],"doctor_quest":["new"]})");
}

TEST_CASE("stacks of the first inventory screen snap to its places")
{
    // The first stack moves by 2 both ways to its place. The wide one goes from 202, 33 to 216,
    // 39, and the last has no place near it and stays where it is.
    struct {
        point at, size, place;
    } cases[] = {
        {{43, 65}, {16, 16}, {41, 63}},
        {{202, 33}, {48, 16}, {216, 39}},  // centred in the slot
        {{181, 224}, {16, 16}, {179, 223}},
        {{400, 20}, {16, 16}, {400, 20}},
    };
    for (const auto& c : cases)
        CHECK(inventory_clean_up_position(c.at, c.size) == c.place);
}

TEST_CASE("the table of relations becomes a record for each faction")
{
    // The ref keeps the record alive after the parsed document, a temporary, is gone at the end of
    // this line.
    const ref<record> factions(json_parse(R"({"a": {"index": 0}, "b": {"index": 1}, "mod": {}})").content.as_record());
    // A value that is no table, here -1, must leave the factions without relationship records.
    hotfix_convert_factions_to_structs(*factions, -1);
    CHECK_FALSE(factions->get("a").as_record()->has("relationship"));
    // Row and column are the index values of the factions: row 0, column 1 is how a stands to b,
    // 20, and row 1, column 0 is how b stands to a, 30. The faction mod has no index and so no row
    // of its own.
    hotfix_convert_factions_to_structs(*factions, json_parse("[[1000, 20], [30, 1000]]").content);
    CHECK(factions->get("a")["relationship"]["b"].number() == 20);
    CHECK(factions->get("b")["relationship"]["a"].number() == 30);
}
