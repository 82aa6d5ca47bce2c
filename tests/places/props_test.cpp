/*
 * Plays doors, story props and train skins through the game's own objects and checks what is left
 * standing, shown or unlocked. Props are put down by the name of their kind, a quest is taken by
 * writing its id into the first slot, and steps are run before most results are read. The skin
 * tests work through saved data instead: a skin is unlocked by an ending or by what a slot holds,
 * chosen through the table of skin functions, and looked up again.
 */
#include "core/files.h"
#include "dialogue/end_game.h"
#include "engine/space/collision.h"
#include "foundation/save_database.h"
#include "foundation/save_files.h"
#include "game_ui/hud/speech_text.h"
#include "game_ui/message_box.h"
#include "player/survivor.h"
#include "quests/quest_state.h"
#include "world/families.h"
#include "worldgen/objects/doors.h"
#include "worldgen/objects/quest_props.h"
#include "worldgen/objects/train_skin.h"

namespace {

template <typename T = instance> T& put_at(std::string_view kind, point at) { return create_as<T>(kind_by_name(kind), at); }

void take_quest(const char* id) { quest_slots()[0].id = id; }

}

TEST_CASE_FIXTURE(yard, "doors: a key is used up only by a door that opens")
{
    const item_id key_item = "key_mall_guns_store";
    constexpr point doorway{64, 48};
    auto& door = put_at<locked_door>("door_mall_guns_store", doorway);
    door_open(door);
    CHECK(speech_text_shown(31));

    equip(key_item, key("player inventory"));
    // Holding the key is not enough: until the shelf and the solids are put down, the door stays
    // shut and the key is not spent.
    door_open(door);
    CHECK_FALSE(door.open);
    CHECK(inventory_item_exists(key_item));

    const instance& shelf = put_at("gun_scaffale", doorway + point{8, 16});
    put_at("solid", doorway);
    // A second solid on the same spot, so that a door which cleared just one of them would fail
    // the last check.
    put_at("solid", doorway);
    door_open(door);
    CHECK(door.open);
    CHECK(inventory_get_items()->items.empty());
    CHECK(exists(shelf));
    CHECK_FALSE(at_point(doorway + point{2, 2}, family::solid));
}

TEST_CASE_FIXTURE(yard, "doors: the junk trader's kills while he lives")
{
    auto& door = put_at<locked_door>("door_gears", {64, 48});
    door_open(door);
    CHECK(me().hp > 0);
    put_at("junk_trader", {300, 48});
    // The call that did no harm above kills now that a trader stands 236 pixels along the row.
    door_open(door);
    CHECK(me().hp <= 0);
}

TEST_CASE_FIXTURE(yard, "props: what the story takes away, switches on or keeps shut")
{
    SUBCASE("the outpost's barrier")
    {
        // This barrier has run three steps before the quest is taken and outlives it, while the
        // later one goes. Ids are kept because the second instance no longer exists when it is
        // checked.
        const instance_id before = put_at("barrier_outpost", {32, 48});
        step(3);
        take_quest("kill_orel");
        const instance_id after = put_at("barrier_outpost", {32, 80});
        step(3);
        CHECK(exists(before));
        CHECK(is_gone(after));
    }
    SUBCASE("the lighthouse")
    {
        auto& tower = put_at<lighthouse>("faro", me().position() - point{56, 0});
        CHECK_FALSE(tower.can_be_lit(me().position()));
        take_quest("clear_swamp");
        // The second press must not add a second light.
        for (int tries = 0; tries < 2; ++tries) {
            step(5);
            press('F');
        }
        step(5);
        CHECK(count(kind_by_name("light_faro_swamp")) == 1);
    }
    SUBCASE("the hazard strip")
    {
        put_at("headquarter_block_down", me().position() - point{4, 30});
        step(3);
        CHECK(me().hp > 0);
        // At 4 pixels from the strip's x the player lives, at 2 he dies.
        me().move_by(-2, 0);
        step(2);
        CHECK(me().hp <= 0);
    }
    SUBCASE("the plant's doors")
    {
        auto& wing = put_at<npp_door>("npp_door_sx", {64, 64});
        instance& opener = put_at("quest_npp_open_door", {80, 80});
        step(2);
        npp_doors_try_to_open(opener);
        CHECK(speech_text_shown(326));
        CHECK(exists(opener));
        wing.update_state(true);
        // The wing has 32 pixels to go, from 64 to 32, and gets there exactly on the 54th step.
        step(53);
        CHECK(wing.x() > 32);
        step();
        CHECK(wing.x() == 32);
    }
}

TEST_CASE_FIXTURE(bunker, "train skins: earned in one slot, chosen by each, kept over a restart")
{
    const instance& train = *first(kind_by_name("train_hub"), who::asleep_too);
    const auto choose_on_screen = [](const char* id) {
        const value given[] = {id};
        train_skin_functions()[1].body(value(), arguments(given, 1));
    };
    // Not earned yet, so the choice leaves the default in place.
    choose_on_screen("train_skin_end_game");
    CHECK(get_train_skin_type() == "train_skin_default");

    end_game_choice() = 34;
    REQUIRE(until(message_box_shown, 200));
    CHECK_FALSE(get_train_skin_appliable("train_skin_end_game_good"));
    choose_on_screen("train_skin_end_game");
    CHECK(train.sprite() == sprite_id("s_train_skin_def3"));
    choose_on_screen("no such skin");
    CHECK(train.sprite() == sprite_id("s_train_prova"));

    train_skin_save();
    start_again();
    enter_menu();
    CHECK(get_train_skin_appliable("train_skin_end_game"));
}

TEST_CASE_FIXTURE(bunker, "train skins: older slots are read once, and left as they are")
{
    db_write_ext("general", "factions", "joined", "Green Army");
    db_force_save("shared");
    // Name and bytes are taken before any sync, to prove at the end that reading the slots neither
    // selects another file nor rewrites this one.
    const std::optional<std::string> selected = db_get_filename("shared");
    const std::string saved = file(*selected);

    sync_train_skin_data();
    CHECK_FALSE(get_train_skin_appliable("train_skin_ga"));

    // Once this flag is false, the next sync reads the slots. The unusable skin name beside it
    // must not stop that.
    db_write_ext("shared settings", "Train skin", "save sync", false);
    db_write_ext("shared settings", "Train skin", "skin", "damaged");
    sync_train_skin_data();
    CHECK(get_train_skin_appliable("train_skin_ga"));
    CHECK_FALSE(get_train_skin_appliable("train_skin_cc"));
    CHECK(db_get_filename("shared") == selected);
    CHECK(file(*selected) == saved);
}
