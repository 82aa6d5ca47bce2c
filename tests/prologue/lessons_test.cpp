// Single lessons of the prologue, for a player who does something else than was asked. tests/road plays it whole.

#include "autopilot.h"
#include "me.h"
#include "modder.h"

#include "dialogue/prologue.h"
#include "dialogue/prologue_director.h"
#include "engine/audio/audio.h"
#include "engine/graphics/recording.h"
#include "engine/input/input_feed.h"
#include "engine/world/camera.h"
#include "foundation/language.h"
#include "game_ui/hud/screen_space.h"
#include "game_ui/hud/speech_text.h"
#include "game_ui/minimap/markers.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/loot_arrays.h"
#include "player/input/key_bindings.h"
#include "player/interact/interact.h"
#include "player/loadout.h"
#include "world/families.h"
#include "world/gamedata.h"
#include "worldgen/raid_map.h"

#include <doctest/doctest.h>

namespace {

using stage = prologue_director::stage;

// Starts each case in a playable prologue and offers shortcuts through it: jump to a lesson, stand
// beside something, and ask what the next frame draws.
struct pupil : autopilot {
    pupil()
    {
        begin_with_prologue("equipment_1", 1);
        REQUIRE(until(raid_is_playable, 3000));
        // Lifts the dark screen at once, so that a case need not wait for the opening to fade.
        the_prologue()->screen_alpha = 0;
    }
    // The recording is switched on by the first look at the screen and would otherwise go on into
    // the next case.
    ~pupil() { record_drawing(false); }

    // Puts the director one stage before the wanted one with a timer about to run out, so that it
    // enters the lesson by its own step and does what belongs to the entry.
    void skip_to(stage wanted)
    {
        the_prologue()->state = wanted - 1;
        the_prologue()->start_timer(1);
        step(2);
    }
    bool reaches(stage wanted, int frames = 100)
    {
        // Being further on counts too, since a short stage may have passed between two looks.
        return until([=] { return the_prologue()->state >= wanted; }, frames);
    }
    void stand_by(const char* kind, point offset = {8, 0})
    {
        player_arrive_at(me(), the(kind).position() + offset);
        step(10);
    }
    // Runs a frame with the recording on and searches that frame. A was_drawn right after it looks
    // at the same picture, without another step.
    bool sees(const std::string& name)
    {
        record_drawing(true);
        step();
        return was_drawn(name);
    }
    // The banner draws key and advice as one string, such as "[Q] " followed by the text, so both
    // have to match together. An empty control means advice without a key.
    bool reads(const std::string& control, const char* text) { return sees(control + language_get_string(text)); }
    bool sees_button(const std::string& name)
    {
        // The picture may be in either of its two states in the frame that is looked at.
        return sees("s_gamepad_button_" + name + "_standard") || was_drawn("s_gamepad_button_" + name + "_pressed");
    }
};

// Dereferences whatever the search finds, so the text must be known to be in the last recorded
// frame.
double height_of(const std::string& text) { return std::ranges::find(recorded(), text, &drawn::name)->position.y; }

}

TEST_CASE_FIXTURE(pupil, "the banner names the key or button that does it")
{
    step(10);
    CHECK_FALSE(speech_text_shown(190));  // the way out of the bunker is told in the bunker
    // With other keys bound, a prompt that had the usual ones written into it would be caught.
    rebind_keys();
    skip_to(stage::npc_grab_a_gun);
    CHECK(reads(get_kb_string(input_action::up) + get_kb_string(input_action::left) + get_kb_string(input_action::down)
            + get_kb_string(input_action::right) + " ",
        "tutorial.to_walk_to_the_bag"));
    CHECK(was_drawn("s_minimap_marker"));  // it may lie behind one's back
    stand_by("chest_prologue_equipment");
    CHECK(reads("", "tutorial.loot_the_chest_and_equip_a_gun"));
    CHECK_FALSE(was_drawn("s_minimap_marker"));

    // An empty gun and no rounds at hand: the lesson has to send the player for ammunition first,
    // and names the reload key only once he has taken it.
    wear("makarov", placement::weapon_1).set_ammo_quantity(0);
    skip_to(stage::reload_gun);
    CHECK(reads("", "tutorial.retrieve_your_ammunition"));
    take_all_from("chest_prologue_equipment");
    CHECK(reads("[Q] ", "tutorial.to_reload"));
    const point free_place = me().position();
    // Moves the player into one wall after another and leaves him inside the last, so that he is
    // stuck when the banner is read.
    for (const instance& wall : each(family::solid))
        me().set_position(wall.position() + point{4, 4});
    CHECK_FALSE(reads("[Q] ", "tutorial.to_reload"));  // the advice on getting out takes its place
    me().set_position(free_place);

    const struct {
        stage lesson;
        const char *key, *text, *button;
    } prompts[] = {
        {stage::player_heal, "[I] ", "tutorial.open_inventory_for_medkit", "select"},
        {stage::player_open_device, "[P] ", "tutorial.to_open_the_device", "dpad_west"},
        {stage::player_throw_bolt_towards_anomaly, "[X] ", "tutorial.to_throw_a_bolt_at_the_anomaly", "side_left_top"},
    };
    for (const auto& prompt : prompts) {
        INFO(std::string(prompt.text));
        skip_to(prompt.lesson);
        // Any key makes the keyboard the device in use, and the stick below makes it the gamepad;
        // the same lesson then has to change from key to button.
        press('Z');
        CHECK(reads(prompt.key, prompt.text));
        press(pad_button::left_stick);
        CHECK(sees_button(prompt.button));
    }
    CHECK(inventory_item_exists("medikit_long"));  // or the lesson in healing would never end
}

TEST_CASE_FIXTURE(pupil, "whoever shoots at something behind the banner still sees his crosshair")
{
    skip_to(stage::player_look_for_medical_box);
    REQUIRE(sees("s_box_prologue"));
    // The place in the recording is the order of drawing, so a higher number lies on top.
    const auto drawn_at = [](const char* name) { return std::ranges::find(recorded(), name, &drawn::name) - recorded().begin(); };
    CHECK(drawn_at("s_cursor") > drawn_at("s_box_prologue"));
    // A name that is missing gets the number past the end, which is higher than any other, so the
    // comparison alone would also pass without a crosshair.
    CHECK(was_drawn("s_cursor"));
}

TEST_CASE_FIXTURE(pupil, "the bag stays in sight of who looks away, and nothing is said below the banner")
{
    skip_to(stage::npc_grab_a_gun);
    const instance &bag = the("chest_prologue_equipment"), &viktor = the("prologue_npc");
    for (const double distance : {60, 10, 60}) {  // he comes to it, and goes away again with empty hands
        me().set_position(bag.position() + point{0, distance});
        // Looks straight away from the bag: at distance 60 he stands 60 below it and aims at a
        // point 120 below it. Two seconds' worth of frames would be enough for the bag to fade.
        aim_at(me().position() + point{0, distance});
        step(120);
        CHECK(bag.alpha == 1);
    }
    container_set_items(bag, ref<array>(new array{class_loot("ammo_9x18", 1).data()}));  // he has the gun, but not in his hands
    step(120);
    CHECK(bag.alpha == 1);
    me().set_position(viktor.position() - point{0, 130});
    step(60);
    aim_at(camera_view().centre());  // or the view would look down, and his line be above the banner anyway
    step(60);
    draw_npc_text(viktor, 9);
    step(10);
    REQUIRE(prologue_banner_area());
    const point head = world_space_to_gui_space(viktor.position()) + point{0, speech_text_of(viktor)->draw_offset_y};
    // Makes sure that the line would lie in the banner if nothing moved it; only then does the
    // check below show that it was pushed up above the banner.
    REQUIRE(prologue_banner_area()->contains(head));  // where the line would begin
    CHECK(speech_text_of(viktor)->place_in_gui().bottom <= prologue_banner_area()->top);
}

TEST_CASE_FIXTURE(pupil, "the player is silent about wounds that the prologue mends by itself")
{
    step(10);
    // Any speech found later must come from the wounds, so there may be none beforehand.
    REQUIRE_FALSE(speech_text_of(me()));
    me().bleed = 2;
    me().wound = 30;
    step(5);
    CHECK(me().bleed == 0);
    CHECK_FALSE(speech_text_of(me()));
}

TEST_CASE_FIXTURE(pupil, "who walks off during a speech that has to be heard is sent back to hear the rest")
{
    const auto is_sent_back = [&] { return reads("", "tutorial.go_back_to_viktor"); };
    skip_to(stage::npc_says_find_letter);
    stand_by("prologue_npc", {32, 0});
    CHECK_FALSE(is_sent_back());
    steer({1, 0}, true);
    step(400);  // to the closed way in the east
    CHECK(is_sent_back());
    steer({});
    stand_by("prologue_npc", {32, 0});
    CHECK_FALSE(is_sent_back());
    // He stands 32 to the right of the speaker, so a wall 24 to his left comes between them while
    // the distance stays the same.
    instance& wall = create(kind_by_name("solid"), {me().x() - 24, me().y() - 8});
    step(2);
    CHECK(is_sent_back());  // nobody sees what is said behind a wall, however near
    destroy(wall);
    // With the wall gone and the player near, the speech has to run to its end by itself and lead
    // on to the next lesson.
    CHECK(reaches(stage::player_open_device, 2000));
}

TEST_CASE("from the menu to the prologue's first picture nothing opens unseen")
{
    // Goes through the menu by hand, because the other fixture starts behind the very moments that
    // are looked at here.
    running_game game;
    game.enter_menu();
    for (const char* choice : {"new game", "slot 1", "equipment_1", "begin"})
        REQUIRE(game.choose(choice));
    // Tries the pad and both keys, and tells whether the device or the inventory is open
    // afterwards.
    const auto try_to_open = [&] {
        game.press(pad_button::left);
        for (const input_action action : {input_action::map, input_action::inventory})
            game.press(kb_now(action));
        return player_local_state_is(player_state::pda, player_state::inventory);
    };
    // The prologue does not exist until the menu is left, hence the test for null before its stage
    // is read.
    while (!the_prologue() || the_prologue()->state < stage::text_wake_up_2)
        REQUIRE_FALSE(try_to_open());
    REQUIRE(game.until([] { return the_prologue()->state > stage::fade_in; }));
    // The counterpart: the same presses do work later, so the refusals above were not due to keys
    // that do nothing.
    CHECK(try_to_open());
}

TEST_CASE_FIXTURE(pupil, "the forest can be heard")
{
    step(10);
    CHECK(is_playing(sound_by_name("snd_forest_day_1")));
}

TEST_CASE_FIXTURE(pupil, "a player who has fired every round gets past the reloading and the wolves")
{
    // Leaves no round in the bag or the gun, so the lesson can be finished only if the prologue
    // itself provides more.
    container_set_items(the("chest_prologue_equipment"), make_ref<array>());
    const loot gun = wear("makarov", placement::weapon_1);
    gun.set_ammo_quantity(0);
    skip_to(stage::reload_gun);
    wait_for_stage(stage::check_if_wolves_alive);

    gun.set_ammo_quantity(0);
    inventory_remove_item("ammo_9x18", 100);
    // One round in the bag is enough to hold back new ones. Only when the bag is emptied as well
    // does the prologue have to help again.
    container_set_items(the("chest_prologue_equipment"), ref<array>(new array{class_loot("ammo_9x18", 1).data()}));
    step(10);
    CHECK_FALSE(inventory_item_exists("ammo_9x18"));  // or putting them down would make more
    container_set_items(the("chest_prologue_equipment"), make_ref<array>());
    wait_for_stage(stage::npc_gives_repair_kit);
}

TEST_CASE_FIXTURE(pupil, "a speech survives a pause, and begins anew when it was broken off")
{
    skip_to(stage::npc_hit);
    REQUIRE(until([] { return speech_text_shown(296); }));
    press(keys::escape);
    REQUIRE(game_is_paused());
    // Far longer than the line would need if its time went on during the pause.
    step(600);
    REQUIRE(choose("resume"));
    REQUIRE(until(the_prologue));
    CHECK(speech_text_shown(296));

    // Takes the line away in the middle of the speech. The speaker then starts again from 295, the
    // line before, and does not continue at 296.
    remove_speech_texts(the("prologue_npc").id());
    step(2);
    CHECK(speech_text_shown(295));
    CHECK(reaches(stage::player_look_for_medical_box, 1200));
}

TEST_CASE_FIXTURE(pupil, "the first shot at a bandit jams, once")
{
    const loot gun = wear("makarov", placement::weapon_1);
    gun.set_ammo_quantity(8);
    // The wait in front lets the gun get ready again, so that two shots in a row do not hinder
    // each other.
    const auto shoot = [&] {
        step(30);
        feed_button(buttons::left, true);
        step(2);
        feed_button(buttons::left, false);
        step();
    };
    skip_to(stage::player_look_for_medical_box);
    step(60);
    CHECK(sees("s_minimap_marker"));
    // Fired before he has gone to the medication, this one is an ordinary shot: 8 rounds become 7.
    shoot();
    CHECK(gun.ammo_quantity() == 7);

    stand_by("chest_prologue_medication");
    shoot();
    CHECK(gun.jammed());
    // The jam costs no round; the 7 from before are still there.
    CHECK(gun.ammo_quantity() == 7);
    give("medikit_long");
    REQUIRE(reaches(stage::player_clear_jam));
    // Waits its hundred frames in vain: the lesson goes on only when the jam has been cleared.
    CHECK_FALSE(reaches(stage::player_go_back_to_npc));
    CHECK(reads("[V] ", "tutorial.clear_weapon_jam"));
    tap(input_action::fix_jam);
    CHECK(reaches(stage::player_go_back_to_npc));

    // Repeats the stage that jammed the gun, now that the jam has had its turn.
    skip_to(stage::player_look_for_medical_box);
    shoot();
    CHECK_FALSE(gun.jammed());
}

TEST_CASE_FIXTURE(pupil, "the map may be opened early and closed early, and an early letter opens the gates")
{
    skip_to(stage::player_trade);
    stand_by("prologue_npc");
    skip_to(stage::npc_says_find_letter);
    step(60);
    REQUIRE(sees("[F] Talk"));
    // Heights grow downwards, so the prompt has to stand more than 16 below the spoken line and
    // not cover it.
    CHECK(height_of("[F] Talk") > height_of(language_get_string("npc.text.viktor_letter_1")) + 16);

    tap(input_action::map);
    CHECK(sees("Find the letter"));
    skip_to(stage::player_open_device);
    // The map was opened before the lesson asked for it, so the lesson counts as done and the next
    // one begins.
    CHECK(reaches(stage::player_add_marker));
    tap(input_action::device);
    CHECK(reads("[J] ", "tutorial.to_open_the_device"));
    tap(input_action::device);
    CHECK(reads("", "tutorial.click_on_the_map_icon"));

    CHECK(minimap_markers_now().places.size() == 1);
    // Adds a pin of the player's own to the one place already marked, so that the letter has both
    // kinds to clear away.
    minimap_markers_now().pins.push_back({});
    // The letter comes before its stage. The director has to leap ahead and remove all three
    // gates, or the player would be locked in.
    give("prologue_letter");
    step(2);
    CHECK(the_prologue()->state == stage::player_looted_body);
    CHECK(minimap_markers_now().places.empty());
    CHECK(minimap_markers_now().pins.empty());
    for (const char* gate : {"solid_prologue_wolves", "solid_prologue_find_letter", "solid_prologue_letter_found"})
        CHECK_FALSE(exists(kind_by_name(gate), who::asleep_too));
}

TEST_CASE("with a loadout that a mod has emptied there is still a gun to learn with")
{
    // Has to come before the game, whose constructor already starts the prologue with the loadout.
    // Being declared first, it also outlives the game.
    modder mods;
    mods.add("test", "LoadoutClear(1)");
    pupil game;
    game.skip_to(stage::npc_grab_a_gun);
    game.take_all_from("chest_prologue_equipment");
    game.take_up_a_weapon();
    game.wait_for_stage(stage::npc_sees_wolves);
    CHECK(player_loadout_get_ammo(me(), me().weapon_slot_now) > 0);
}

TEST_CASE_FIXTURE(looter, "what finds no room in the prologue's bag lies in the medical box")
{
    constexpr int rifles = 6;
    // A reference into the loaded data, so the rifles pushed below are part of the loadout when
    // the chests are made from it.
    array& items = *gamedata("loadouts").records->get(key("equipment_1"))["items"].as_array();
    const auto total = [](bool equipment) {
        return loot_array_get_total_of_item(*prologue_chest_from_loadout(equipment), "mosin");
    };
    for (int added = 0; added < rifles; ++added)
        items.push(gamedata("loadouts").records->get(key("equipment_2"))["items"].as_array()->at(1));
    CHECK(total(false) > 0);
    // Nothing is lost or doubled by the split: if four of the six rifles fit into the bag, the
    // other two lie in the box.
    CHECK(total(true) + total(false) == rifles);
}
