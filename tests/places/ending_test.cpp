// The end of the story, from the switches of the power plant to the hub.

#include "combat/bullets/npc_damage.h"
#include "dialogue/end_game.h"
#include "dialogue/speaker_table.h"
#include "dialogue/story_actions.h"
#include "engine/input/input_feed.h"
#include "engine/world/frame.h"
#include "environment/effects/particle_registry.h"
#include "foundation/language.h"
#include "foundation/save_database.h"
#include "game/menu/leaving.h"
#include "game/menu/pause.h"
#include "game/raid/raid_result.h"
#include "game_ui/hud/speech_text.h"
#include "npc/actors/last_crystal.h"
#include "npc/states/targets.h"
#include "player/input/gamepad.h"
#include "player/input/key_bindings.h"
#include "player/survivor.h"
#include "progression/perks.h"
#include "quests/factions.h"
#include "quests/last_quest.h"
#include "quests/quest_state.h"
#include "returning.h"
#include "survey.h"
#include "ui/layers.h"
#include "world/families.h"
#include "world/room_services.h"

namespace {

constexpr int long_speech = 6000;  // frames

// Looks the crystal up again at each call, so no reference is kept across frames in which it may
// be gone. It has to be in the room when this is called.
monsters::last_crystal& boss() { return static_cast<monsters::last_crystal&>(the("enemy_crystal_violet_npp")); }
// Any offer in the room counts, so this means the wishes only while nothing else there can be
// used.
bool wishes_are_offered() { return !this_room().interactions.list.empty(); }
bool credits_roll() { return uiDefaultOnion().LayerExists(key("end game credits")); }

// The real area with its doors and switches, for the tests that need the way to the boss. The
// quest is put into the first slot and saved before the area is built, so that the room already
// starts with it.
struct power_plant : map_survey {
    power_plant()
    {
        quest_slots()[0] = {};
        quest_slots()[0].id = "last_quest";
        quest_save();
        build(area_id::power_plant, 1);
        go_in();
        // Clears out everybody but the boss, sleepers too, so that no stray enemy can hurt the
        // player or be mistaken for one that the boss calls.
        for (instance& other : each(family::npc_parent, who::asleep_too))
            if (&other != &boss())
                destroy(other, farewell::quiet);
        REQUIRE(until([] { return me().state == player_state::move; }));
    }

    void go_to(point place)
    {
        me().set_position(place);
        // Setting the position skips the walk, so the culling is made due at once, and the frames
        // after it let the new surroundings settle.
        set_controller_timer(timer_culling, 1);
        step(25);
    }

    void use(std::string_view kind)
    {
        go_to(the(kind).position() + point{0, 4});
        press('F');
    }

    void turn_switches_off()
    {
        // The colour completes the name of the kind, as in "quest_npp_switch_blue".
        for (const std::string colour : {"blue", "purple", "green", "red"})
            use("quest_npp_switch_" + colour);
    }

    void go_home()
    {
        // The exit screen comes only after the scene or the death is over, which can take as long
        // as a speech.
        REQUIRE(until([] { return exists(family::exit_screen); }, long_speech));
        first_as<exit_screen>(family::exit_screen)->leave();
        REQUIRE(reach(hub_room));
        step(5);
    }
};

// A bare hall for the tests that need only the boss and the talk after it. The player stands at P,
// and b, nine cells to the right, marks where things are put.
struct reactor_hall : scene {
    reactor_hall()
        : scene(R"(
        ################
        #..............#
        #.P........b...#
        #..............#
        #..............#
        #..............#
        #..............#
        ################)")
    {
    }

    void slay_the_boss()
    {
        auto& crystal = static_cast<npc&>(put("enemy_crystal_violet_npp", 'b'));
        step(2);
        // Marks the fight as the player's before the health goes to zero. The hall is ready once
        // the player is in the dummy state, held by the scene.
        crystal.first_shot_from_player = true;
        crystal.hp = 0;
        REQUIRE(until([] { return me().state == player_state::dummy; }));
    }

    void type(std::string_view word)
    {
        for (const char letter : word)
            press(letter);
    }
};

}

TEST_CASE_FIXTURE(power_plant, "ending: switches, door, boss, wish and credits lead to the hub, through a pause")
{
    // Tried before the switches are off: the player only gets a remark, and the door must stay
    // shut until the second try, when it slides 32 to the left.
    use("quest_npp_open_door");
    CHECK(speech_text_shown(326));
    turn_switches_off();
    const double closed = the("npp_door_sx").x();
    use("quest_npp_open_door");
    step(60);
    CHECK(the("npp_door_sx").x() == closed - 32);

    // What lives behind the door comes out to the player.
    npc& ghoul = create_as<npc>(kind_by_name("enemy_ghoul_2"), {boss().x(), the("npp_door_sx").y() - 150});
    // Sent from behind the door toward the player. Passing the door's y shows that the opening can
    // really be walked through, not just that the door has moved.
    npc_force_moving_towards_player(ghoul);
    CHECK(until([&] { return ghoul.y() > the("npp_door_sx").y(); }, 600));
    destroy(ghoul, farewell::quiet);

    go_to(boss().position() + point{0, 90});
    CHECK(speech_text_shown(324));
    // The remark comes before the fight: the boss is still idle here and starts by itself a little
    // later.
    CHECK_FALSE(boss().boss_combat_started);
    REQUIRE(until([] { return boss().boss_combat_started; }));
    REQUIRE(until([] { return exists(kind_by_name("enemy_ghoul_2"), who::asleep_too); }, 250));
    // One more frame, to see that the boss calls one ghoul and not another in every frame.
    step();
    CHECK(count(kind_by_name("enemy_ghoul_2"), who::asleep_too) == 1);
    CHECK(exists(kind_by_name("bullet_crystal_violet")));
    boss().hp = 0;
    REQUIRE(until(wishes_are_offered, long_speech));
    // What the boss has called must be gone by the time the player chooses.
    CHECK_FALSE(exists(kind_by_name("enemy_ghoul_2"), who::asleep_too));
    CHECK(me().position() == the("quest_end_game_spawner").position() + point{0, 48});

    press('F');
    // Paused in the middle of the scene that follows the wish, which has to carry on afterwards
    // and still reach the credits.
    game_pause();
    step(30);
    game_unpause();
    REQUIRE(until(credits_roll, long_speech));
    go_home();
    CHECK(quest_tasks_done("last_quest"));
    // The wish was taken with F without moving the selection, so the first entry is the one for
    // peace.
    CHECK(end_game_choice() == static_cast<int>(enum_p_int::end_peace));
    CHECK(faction_get_rep(factions::player, factions::crimson) == 1000);
}

TEST_CASE_FIXTURE(power_plant, "ending: a player who dies with the boss stays dead, and the switches stay off")
{
    turn_switches_off();
    go_to(boss().position() + point{0, 120});
    boss().first_shot_from_player = true;
    boss().hp = 0;
    step(2);
    // The dust shows that the boss is still falling apart when the player's health is taken away
    // below.
    CHECK(particles_system(particle_slot::block_dust)->count() > 0);  // it isn't gone from one frame to the next
    me().hp = -1000;
    step(150);
    // Long after the blow the scene must not have brought the player back to life.
    CHECK(me().state == player_state::dead);
    go_home();
    // Read in the hub, so the four switches have outlasted the death and the change of room, while
    // -1 says that no wish was made.
    CHECK(last_quest_npp_switches() == std::array{true, true, true, true});
    CHECK(end_game_choice() == -1);
}

TEST_CASE_FIXTURE(power_plant, "ending: who closes the window during the credits has been through the story")
{
    go_to(boss().position() + point{0, 120});
    boss().first_shot_from_player = true;
    boss().hp = 0;
    REQUIRE(until(wishes_are_offered, long_speech));
    press('F');
    REQUIRE(until(credits_roll, long_speech));
    // The window closes while the credits still roll. The wish was made before that, so after
    // coming back both the ending and its effect on the crimson faction must be there.
    game_close_by_hand();
    continue_after_crash(*this);
    CHECK(end_game_choice() == static_cast<int>(enum_p_int::end_peace));
    CHECK(faction_get_rep(factions::player, factions::crimson) == 1000);
}

TEST_CASE_FIXTURE(reactor_hall, "ending: every wish is granted and leads to the credits")
{
    constexpr double fortune = 200000000;
    for (const enum_p_int wish : {enum_p_int::end_rich, enum_p_int::end_immortal, enum_p_int::end_resurrect}) {
        begin_anew();
        // Set again in each round, after the new beginning, so that no round depends on what the
        // wish before it changed.
        story_actions_done()[story_junk_trader_killed] = true;
        me().player_money = fortune;
        me().bleed = 1;
        slay_the_boss();
        type("QUORVEN");  // means nothing before "revelations"
        REQUIRE(until(wishes_are_offered, long_speech));
        // A reference to the room's own offer, so the loop below sees the selection move as the
        // wheel turns.
        const interaction_offer& offer = this_room().interactions;
        REQUIRE(offer.list.size() == 4);
        // Four entries need at most four turns. If the wish isn't among them the loop still ends,
        // and the check of the choice fails.
        for (int turn = 0; turn < 4 && offer.list[offer.selected].code != wish; ++turn) {
            feed_wheel(1);
            step(2);
        }
        press('F');
        CHECK(end_game_choice() == static_cast<int>(wish));
        // The same for all three: even the wish for riches leaves a fortune of 200000000 as it is.
        CHECK(me().player_money == fortune);
        CHECK(me().bleed == 0);
        // Compares two truths, so it also fails if another wish gives the perk. The line after it
        // works the same way: only the wish to resurrect undoes the killing.
        CHECK(skill_hunter_obtained(key("immortal")) == (wish == enum_p_int::end_immortal));
        CHECK(story_actions_done()[story_junk_trader_killed] == (wish != enum_p_int::end_resurrect));
        REQUIRE(until(credits_roll, long_speech));
        step(60);
        press(keys::escape);
        step(2);
        CHECK_FALSE(credits_roll());
        CHECK(exists(family::exit_screen));
    }
}

TEST_CASE_FIXTURE(reactor_hall, "ending: the secret word takes the place of the wishes, until the credits begin")
{
    quest_mark_complete("revelations");
    slay_the_boss();
    SUBCASE("before the first line") {}
    SUBCASE("during the last line")
    {
        REQUIRE(until([] { return speech_text_shown(247); }, long_speech));
    }
    // A false start comes first. After "QU" the next Q must count as a new beginning, or the word
    // that follows whole would be missed.
    type("QUQUORVEN");
    CHECK(end_game_choice() == static_cast<int>(enum_p_int::end_leave));
    // Waits for whichever comes first, so if the wishes appear after all the test ends here and
    // doesn't wait for credits that follow no choice.
    REQUIRE(until([] { return credits_roll() || wishes_are_offered(); }, long_speech));
    CHECK(credits_roll());
}

TEST_CASE_FIXTURE(reactor_hall, "ending: what was wished for stays true after the word, and after another ending")
{
    quest_mark_complete("revelations");
    slay_the_boss();
    REQUIRE(until(wishes_are_offered, long_speech));
    press('F');
    type("QUORVEN");
    CHECK(end_game_choice() == static_cast<int>(enum_p_int::end_leave));
    // By now three endings have been chosen in a row: peace with F, then the word, then riches.
    // Loading the choice again shows that the earlier ones hold from what was stored.
    end_game_choose(enum_p_int::end_rich);
    load_end_game_choice();  // as in the next room

    // Adding a single point gives 1000, so the peace wished for first still rules the reputation
    // although riches were chosen last.
    faction_add_rep(factions::player, factions::green_army, 1);
    CHECK(faction_get_rep(factions::player, factions::green_army) == 1000);
    CHECK(story_fact_holds(story_fact::secret_wish_made));
}

TEST_CASE_FIXTURE(reactor_hall, "ending: a boss that is merely removed ends nothing")
{
    const instance_id crystal = put("enemy_crystal_violet_npp", 'b').id();
    step(2);
    CHECK(is_playing(sound_by_name("snd_cristallo_viola")));
    // Removed without its health reaching zero. Its sound must stop with it, and the player must
    // stay free to move, since no scene may begin.
    npc_delete(crystal);
    step(60);
    CHECK_FALSE(is_playing(sound_by_name("snd_cristallo_viola")));
    CHECK(me().state == player_state::move);
}

TEST_CASE_FIXTURE(reactor_hall, "ending: the word can be learned, and typed with one of its letters as the interact key")
{
    // Each of the two documents holds one half, QUOR and VEN, so a player needs both to know the
    // word.
    for (const auto& [text, half] :
        {std::pair{"item.desc.quest_documents_revelations_1", "QUOR"}, {"item.desc.quest_documents_revelations_2", "VEN"}})
        CHECK(std::string(language_get_string(text)).find(half) != std::string::npos);

    // E is the sixth letter of the word, so while it is typed the interact key goes down with the
    // wishes on offer.
    db_write_ext("local settings", "Keybinding", kb_name(input_action::interact), int('E'));
    load_key_bindings();
    for (const auto& [typed, choice] : {std::pair{"QUORVEN", enum_p_int::end_leave}, {"E", enum_p_int::end_peace}}) {
        begin_anew();
        quest_mark_complete("revelations");
        slay_the_boss();
        REQUIRE(until(wishes_are_offered, long_speech));
        type(typed);
        CHECK(end_game_choice() == static_cast<int>(choice));
        // The E inside the word must not grant peace on the way: the crimson faction is at 1000
        // only when E was pressed alone.
        CHECK((faction_get_rep(factions::player, factions::crimson) == 1000) == (choice == enum_p_int::end_peace));
    }
}

TEST_CASE_FIXTURE(reactor_hall, "ending: neither an enemy nor radiation harms the player who listens")
{
    put("enemy_wolf_brown", 'b');
    put("enemy_wolf_brown", 'b');
    slay_the_boss();
    // Taken once the scene has begun, so only harm done during the talk counts. The wolves are
    // still there and the radiation is set high on purpose.
    const double health = me().hp;
    me().radiation_accumulata = 100;
    REQUIRE(until(wishes_are_offered, long_speech));
    // The player leaves the wishes unanswered for another 6000 frames and must be as unharmed then
    // as during the speech.
    step(long_speech);
    CHECK(me().hp >= health);
}

TEST_CASE_FIXTURE(reactor_hall, "ending: walking up to an encounter starts the scene; a gamepad wishes and skips the credits")
{
    put("quest_end_game", 'b');
    step(5);
    // Being in the same room isn't enough to start the scene; the player first has to walk to the
    // right, towards the mark.
    CHECK(me().state == player_state::move);
    hold('D', 120);
    REQUIRE(until(wishes_are_offered, long_speech));
    // The gamepad is switched on before the actions are looked up below, so that they give its
    // buttons and not keys.
    feed_pad(0, true);
    step(2);
    // One step up from the first entry, then the choice. It ends on riches, so the selection has
    // moved off peace.
    for (const input_action action : {input_action::navigation_up, input_action::interact})
        press(pad_button(lookup_action_to_input(action)));
    CHECK(end_game_choice() == static_cast<int>(enum_p_int::end_rich));

    REQUIRE(until(credits_roll, long_speech));
    step(60);
    // Two ways out of the credits, each in a run of its own: a button, or holding the down key
    // until they have scrolled past.
    SUBCASE("by the gamepad") { press(pad_button::east); }
    SUBCASE("by scrolling on") { hold(keys::down, 150); }
    step(2);
    CHECK(exists(family::exit_screen));
}

TEST_CASE("ending: the crystal answers a shot from the edge of the screen")
{
    // Fifteen cells lie between the two, with no walls around, and the player never moves closer.
    // The boss has to answer from there within 300 frames.
    scene hall("P..............b");
    static_cast<npc&>(hall.put("enemy_crystal_violet_npp", 'b')).first_shot_from_player = true;
    CHECK(hall.until([] { return exists(kind_by_name("bullet_crystal_violet")); }, 300));
}
