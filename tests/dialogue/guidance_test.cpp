/*
 * Plays a newcomer through the hub, the first raid and the way home, and checks which numbered
 * hint appears at each point. The fixture moves and arms the player, then runs frames until a text
 * is shown or the wait is over. Hints already given and timers carry over within a case, so the
 * order of its steps matters. Several cases write statistics, quest slots or fields directly to
 * reach a later point quickly. The last two turn to the winter event and a readable letter.
 */
#include "customer.h"
#include "me.h"

#include "dialogue/guidance.h"
#include "dialogue/seasonal_event.h"
#include "engine/world/fields.h"
#include "engine/world/frame.h"
#include "foundation/save_database.h"
#include "foundation/settings.h"
#include "game_ui/hud/speech_text.h"
#include "player/equipment.h"
#include "progression/statistics.h"
#include "quests/quest_state.h"
#include "ui/layers.h"
#include "world/families.h"

#include <doctest/doctest.h>

namespace {

// Drawing is off while these cases run, since hints are looked up as texts and not as pictures.
// The destructor turns it on again for the tests that follow.
struct newcomer : customer {
    newcomer() { set_drawing(false); }
    ~newcomer() { set_drawing(true); }

    // Returns as soon as the text is shown, even if it was there already, so hush() must come
    // first when a hint has to appear anew. A result of false means that all the frames have
    // passed, which the cases also use to let time run.
    bool hears(int text, int frames = 5)
    {
        return until([text] { return speech_text_shown(text); }, frames);
    }
    static void hush() { destroy_all(kind_by_name("npc_draw_text")); }
    void go_to(point place)
    {
        hush();
        me().set_position(place);
        step(2);
    }
    // The player's weapons are loaded again last, after rounds and durability have been set on the
    // item.
    void arm(double rounds, double durability)
    {
        const loot gun = wear("makarov", placement::weapon_1);
        gun.set_ammo_quantity(rounds);
        gun.set_durability(durability);
        player_init_load_items();
    }
};

constexpr point in_the_corner{284, 870}, at_the_way_out{904, 480}, at_the_train{693, 1343};

}

TEST_CASE_FIXTURE(newcomer, "guidance: a newcomer is led to the barman, the way out and the train")
{
    CHECK_FALSE(hears(187));
    go_to(in_the_corner);
    CHECK(hears(187));
    CHECK(hears(188, 480));

    go_to(at_the_train);
    CHECK(hears(191));
    hush();
    CHECK_FALSE(hears(191));

    // While the conversation is open the next hint must wait, even for 460 frames. Once it is
    // closed, the same time is enough.
    walk_up_to("tradr_bar");
    REQUIRE(talk());
    CHECK_FALSE(hears(189, 460));
    press(keys::escape);
    CHECK(hears(189, 460));
    // With the first task taken, the barman's hint is no longer given. The words at the train
    // change too: 191 without the task, 192 with it, and 193 once a loaded gun is carried.
    quest_slots()[0].id = "first_step_1";
    hush();
    CHECK_FALSE(hears(189, 460));

    go_to(at_the_train);
    CHECK(hears(192));
    arm(8, 100);
    // Going away and back makes this a new arrival at the train, now with the gun.
    go_to(in_the_corner);
    go_to(at_the_train);
    CHECK(hears(193));
    go_to(at_the_way_out);
    CHECK_FALSE(hears(190));  // the train has been found
}

TEST_CASE_FIXTURE(newcomer, "guidance: hints that were switched off stay used up in the slot")
{
    // The place is visited while hints are off, which uses hint 187 up unseen. Saving and loading
    // again must not bring it back, but a hint not yet reached still works.
    settings_set("display_ftue", false);
    go_to(in_the_corner);
    CHECK_FALSE(hears(187));
    settings_set("display_ftue", true);
    save_ftue();
    initialise_ftue();
    CHECK_FALSE(hears(187));
    CHECK(get_field(me().id(), key("ftue_part1_barman_player_takes_too_long_timer")).number() > 30);

    go_to(at_the_way_out);
    CHECK(hears(190));
}

TEST_CASE_FIXTURE(newcomer, "guidance: a conversation that waits behind a wall holds no hint back")
{
    constexpr int fresh_meat = 144;
    go_to(in_the_corner);
    REQUIRE(hears(187));
    hush();
    // Set directly, because the two frames in go_to could bring up hint 190 before the other
    // conversation exists.
    me().set_position(at_the_way_out);
    draw_npc_text(kind_by_name("guardia_ingresso_2"), fresh_meat);
    CHECK(hears(190));
    CHECK(speech_text_shown(fresh_meat));
}

TEST_CASE_FIXTURE(newcomer, "guidance: the first raid teaches the gun, the load and bleeding, and the conductor meets the dead")
{
    settings_set("harm_warnings", false);
    leave_for(area_id::forest, 7);
    CHECK(db_read_ext("ftue", "ftue", "part3_complete").truthy());
    // Without other people around, nobody can hurt the player or upset the timed hints below.
    destroy_all(family::npc_parent, farewell::quiet);
    REQUIRE(until([] { return !exists(family::loading_map); }));
    // Narrows the moment down: silent for 290 frames, then heard within the next 100.
    CHECK_FALSE(hears(194, 290));
    CHECK(hears(194, 100));
    arm(0, 70);
    CHECK(hears(197, 710));
    CHECK_FALSE(hears(216));
    me().loot_in_slot[1].set_ammo_quantity(8);
    CHECK(hears(216, 610));

    hush();
    give("car_battery", 20);
    // Makes the weight check due at once instead of after its usual wait.
    me().check_max_weight_timer = 0;
    REQUIRE(until([] { return me().player_weight > me().max_weight; }, 200));
    // Overloaded and bleeding at once, the player gets one hint at a time: 208 comes only after
    // 204 has gone. Running out of stamina then brings 206.
    me().bleed = 1;
    CHECK(hears(204));
    CHECK_FALSE(hears(208));
    hush();
    CHECK(hears(208));
    me().stamina = 0;
    hush();
    CHECK(hears(206));

    hush();
    me().bleed = 0;
    put_chest({class_loot("bread", 1)});
    put_chest({class_loot("vodka", 1)});
    // An enemy close by holds the hint back although both chests are in place. The rabbit at the
    // same distance must not.
    const instance& wolf = create(kind_by_name("enemy_wolf_brown"), me().position() + point{100, 0});
    CHECK_FALSE(hears(220));
    destroy(wolf, farewell::quiet);
    create(kind_by_name("enemy_rabbit"), me().position() + point{100, 0});  // which hurts nobody
    CHECK(hears(220));

    come_home(false);
    CHECK(db_read_ext("ftue", "ftue", "part6_complete").truthy());
    CHECK(hears(200, 210));
}

TEST_CASE_FIXTURE(newcomer, "guidance: each of the three looks at the gun has its own words, and a worn gun is explained")
{
    const auto set = [](const char* field, const value& content) { set_field(me(), key(field), content); };
    // Clears the flags so that all three looks can be had again, then sets the timer shortly
    // before each one. Exactly three hints are needed, as the pointer moves on once per round
    // without checking for the end.
    const auto hears_all = [&](std::initializer_list<int> hints) {
        for (const char* flag : {"ftue_part4_complete", "ftue_part4_player_no_bullets_1", "ftue_part4_player_no_bullets_2",
                 "ftue_part4_player_no_bullets_3"})
            set(flag, false);
        const int* hint = hints.begin();
        for (const int frames : {300, 1000, 1600}) {
            set("ftue_part4_train_timer", frames);
            CHECK_MESSAGE(hears(*hint, 200), *hint);
            ++hint;
        }
    };
    settings_set("show_durability", false);
    leave_for(area_id::forest, 7);
    destroy_all(family::npc_parent, farewell::quiet);
    hears_all({194, 196, 198});
    // The limit for a worn gun lies between these values: 71 says nothing, 70 brings the
    // explanation.
    arm(0, 71);
    hears_all({195, 197, 199});
    CHECK_FALSE(hears(212));
    me().loot_in_slot[1].set_durability(70);
    CHECK(hears(212));
    CHECK(hears(214, 600));
}

TEST_CASE_FIXTURE(newcomer, "guidance: a first task that is done comes before the doctor")
{
    me().hp = 20;
    stat_set_value("tot_hunt_survived", 1);
    stat_set_value("tot_hunt", 1);
    quest_slots()[0].id = "first_step_1";
    // Lets most of the wait for the doctor's hint pass, which takes up to 210 frames in the next
    // case. Completing the task now must bring its own hint first, within 20 frames.
    step(190);
    quest_slots()[0].completed = true;
    CHECK(hears(201, 20));
}

TEST_CASE_FIXTURE(newcomer, "guidance: who comes home hurt is sent to the doctor, after the first raid only")
{
    me().hp = 20;
    stat_set_value("tot_hunt_survived", 1);
    // After two raids nothing is said, however long the wait. With the count back at one the hint
    // is due, but it waits for the inventory to close.
    stat_set_value("tot_hunt", 2);
    CHECK_FALSE(hears(202, 210));
    stat_set_value("tot_hunt", 1);
    open_inventory();
    CHECK_FALSE(hears(202, 300));  // it would be hidden
    close();
    CHECK(hears(202, 210));
}

TEST_CASE_FIXTURE(newcomer, "the winter event stays off, and its terminal stands among the furniture")
{
    // The setting is on, so the event must be off for some other reason.
    REQUIRE(settings_get(setting::community_event));
    CHECK_FALSE(christmas_active());
    const instance& terminal = *first(kind_by_name("terminal_natale_luci"), who::asleep_too);
    // Depth follows the position like this: at y 300 it is -300, so things further down the room
    // have a smaller depth.
    CHECK(terminal.depth == -terminal.y());
}

TEST_CASE_FIXTURE(looter, "the sealed letter can be read, closed and read again")
{
    const loot letter = give("letter_mv2");
    open_inventory();
    // Read twice, closed once by its button and once by Escape. The letter must still be in the
    // inventory after each, or the second reading would have nothing to act on.
    for (const bool by_key : {false, true}) {
        REQUIRE(act(letter, "faction.inter.read"));
        REQUIRE(uiDefaultOnion().LayerExists(key("letter layer")));
        if (by_key)
            press(keys::escape);
        else
            REQUIRE(choose("close"));
        CHECK_FALSE(uiDefaultOnion().LayerExists(key("letter layer")));
        CHECK(element_of(letter));
    }
}
