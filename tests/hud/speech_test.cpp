/*
 * Puts lines over the heads of the player and of others, steps the game, and checks which texts
 * are still shown and where. The first test goes through the table of texts itself; the others
 * follow lines through time, from one speaker to the next, past each other on the screen and
 * behind a wall. Texts are known by their number in that table, and some tests replace the words
 * with say() to control length and width. Frame counts matter, because a line's life is measured
 * in steps.
 */
#include "core/text.h"
#include "dialogue/npc_texts.h"
#include "engine/text/text_layout.h"
#include "foundation/language.h"
#include "game_ui/hud/radial_menu.h"
#include "game_ui/hud/screen_space.h"
#include "game_ui/hud/speech_text.h"
#include "played_room.h"

#include <doctest/doctest.h>

TEST_CASE_FIXTURE(yard, "every speech text is written, fits the view, and hands over to a text and a speaker that exist")
{
    // doctest runs the whole body once for each subcase, so all checks below are made in both
    // languages.
    SUBCASE("english") {}
    SUBCASE("russian") { REQUIRE(language_set_new_language("russian")); }
    int entries = 0;
    for (int id = 0; id <= 326; ++id) {
        const npc_text_def* entry = npc_text(id);
        // The numbering has gaps: 298 of the 327 ids have a text. The count at the end keeps the
        // loop from passing on an empty table, and must change when texts are added or removed.
        if (!entry)
            continue;
        CAPTURE(id);
        ++entries;
        for (const std::string_view line : split_words(entry->lines)) {
            // A missing translation shows itself by the key coming back unchanged.
            CHECK(language_get_string(line) != line);
            CHECK(language_string_width(language_get_string(line), 0) < 470);
        }
        if (!entry->next_speaker.empty())
            CHECK((kind_by_name(entry->next_speaker) && npc_text(entry->next)));
    }
    CHECK(entries == 298);
    CHECK_FALSE(draw_npc_text(*local_player(), 116));
}

TEST_CASE_FIXTURE(yard, "a conversation runs to its end, unless it is interrupted or its next speaker is missing")
{
    // Text 35 hands over to 37, after which the conversation ends and the speaker has no line
    // left.
    draw_npc_text(*local_player(), 35);
    CHECK(speech_hides_prompts());
    CHECK(until([] { return speech_text_shown(37); }, 200));
    CHECK(until([] { return !speech_text_of(*local_player()); }, 300));

    // Text 220 replaces 35 before the handover, so 37 must stay away. The wait of 400 steps is
    // twice what the handover was allowed above.
    draw_npc_text(*local_player(), 35);
    draw_npc_text(*local_player(), 220);
    CHECK_FALSE(speech_hides_prompts());
    CHECK_FALSE(until([] { return speech_text_shown(37); }, 400));

    draw_npc_text(*local_player(), 35);
    REQUIRE(until([] { return speech_text_shown(37); }, 200));
    draw_npc_text(*local_player(), 31);  // a later line is interrupted as the first is, or the two would cover each other
    CHECK_FALSE(speech_text_shown(37));
    CHECK(speech_text_shown(31));

    draw_npc_text(*local_player(), 77);  // the general is not here
    CHECK_FALSE(until([] { return speech_text_shown(78); }, 300));
    CHECK_FALSE(speech_text_shown(77));
}

TEST_CASE_FIXTURE(yard, "a line is held from two characters before its end, however short it is")
{
    // The first line has 20 characters, so 18 are typed before the hold begins: 18 times 2 frames,
    // plus 1, gives 37, and the hold adds 130. Counting UTF-8 bytes would go wrong, as the line
    // has 38 of them. Lines of fewer than two characters must not go below zero, hence 1 + 130.
    for (const auto& [line, frames] : {std::pair{"двадцать букв подряд", 37 + 130}, {"", 1 + 130}, {"!", 1 + 130}}) {
        draw_npc_text(*local_player(), 188)->say(line);
        // Stops one frame short, so the two checks pin down the exact frame on which the line
        // goes.
        step(frames - 1);
        CHECK(speech_text_shown(188));
        step();
        CHECK_FALSE(speech_text_shown(188));
    }
}

TEST_CASE_FIXTURE(
    empty_forest, "people who stand together and talk at once can all be read; a radial menu moves them only while it is open")
{
    // The player's own lines would take up room beside the three under test.
    remove_speech_texts(*local_player());
    std::vector<const speech_text*> lines;
    for (const char* const words : {"The doctor will like these.", "Interesting.", "Don't touch it."}) {
        // All three stand on the same spot, so their lines would cover each other unless they are
        // moved apart.
        speech_text& line = *draw_npc_text(put_target(local_player()->position() + point{8, 0}), 6);
        line.say(words);
        lines.push_back(&line);
    }
    const auto check_that_all_can_be_read = [&] {
        // Gives the lines time to settle into new places before each pair is compared.
        step(10);
        for (const speech_text* line : lines)
            for (const speech_text* other : lines)
                CHECK((line == other || !line->place_in_gui().overlaps(other->place_in_gui())));
    };
    check_that_all_can_be_read();
    // Remembered before the menu opens, to show that the lines return to their place once it is
    // gone.
    const double usual_top = lines.back()->place_in_gui().top;
    create_radial_menu({});
    check_that_all_can_be_read();
    REQUIRE(radial_menu_is_open());
    destroy_all(kind_by_name("radial_menu"));
    check_that_all_can_be_read();
    CHECK(lines.back()->place_in_gui().top == doctest::Approx(usual_top).epsilon(0.01));
}

TEST_CASE_FIXTURE(
    empty_forest, "people who talk at once can all be read, also when they come to the upper edge of the view together")
{
    std::vector<npc*> people;
    for (const char* const words : {"The doctor will like these.", "Interesting.", "Don't touch it."}) {
        // They start 80 below the upper edge and climb 78 single pixels, until there is no room
        // left above their heads. The lines must then stay inside the view and still keep apart,
        // which is checked after each step.
        people.push_back(&put_target(gui_space_to_world_space({380, 80})));
        draw_npc_text(*people.back(), 6)->say(words);
    }
    step(5);
    for (int way = 0; way < 78; ++way) {
        CAPTURE(way);
        for (npc* who : people)
            who->move_by(0, -1);
        step();
        for (const npc* who : people) {
            const rectangle line = speech_text_of(*who)->place_in_gui();
            CHECK(line.top >= 0);
            for (const npc* other : people)
                CHECK((who == other || !line.overlaps(speech_text_of(*other)->place_in_gui())));
        }
    }
}

TEST_CASE_FIXTURE(empty_forest, "words stay near the head of whoever says them, even if somebody walks by who speaks too")
{
    constexpr int way = 90;
    remove_speech_texts(*local_player());
    // Starts 30 below the listener and walks 90 up, so ends 60 above, passing 8 pixels to the
    // side. The lines must make way for each other on the way.
    npc& passer_by = put_target(local_player()->position() + point{12, way / 3.0});
    draw_npc_text(passer_by, 6)->say("The doctor will like these.");
    npc& listener = put_target(local_player()->position() + point{20, 0});
    speech_text& answer = *draw_npc_text(listener, 6);
    answer.say("Interesting.");
    for (int i = 0; i < way; ++i) {
        passer_by.move_by(0, -1);
        step();
        REQUIRE_FALSE(answer.place_in_gui().overlaps(speech_text_of(passer_by)->place_in_gui()));
    }
    // Being pushed aside must not add up: after the passer-by is gone, the answer is still within
    // 60 pixels of its speaker.
    CHECK(world_space_to_gui_space(listener.position()).y - answer.place_in_gui().top < 60);
}

TEST_CASE_FIXTURE(yard, "behind a wall a line waits, a shout is heard faintly, and both go with their speaker")
{
    npc& speaker = put_target(place('b'));
    // A handle rather than a reference, so that the test can ask whether the line still exists
    // after the long wait.
    const handle<speech_text> line = draw_npc_text(speaker, 31);
    step(300);
    REQUIRE(line.active());
    // The line has not begun to count, so nothing of it is lost when its speaker comes into view.
    CHECK(line.active()->counter == 0);
    speaker.set_position(place('a'));
    step(60);
    CHECK(was_drawn("I don't have the key."));

    speaker.set_position(place('b'));
    speech_text& shout = *draw_npc_text(speaker, 6);
    shout.say("Over here!");
    shout.bark_kind = "contact";
    shout.bark_heard_through_walls = true;
    // In the yard's plan 'b' is eight cells from the player: within 200 pixels, but beyond the 50
    // set later.
    shout.bark_hearing_radius_px = 200;
    shout.bark_unseen_alpha = 0.5;
    step(30);
    REQUIRE(was_drawn("Over here!"));
    CHECK(find_drawn("Over here!")->alpha < 1);
    shout.bark_hearing_radius_px = 50;
    step();
    CHECK_FALSE(was_drawn("Over here!"));
    destroy(speaker, farewell::quiet);
    step();
    CHECK_FALSE(speech_text_shown(6));
}

TEST_CASE_FIXTURE(yard, "behind a wall a conversation waits for the player, however long; a single line is given up")
{
    // A minute at 60 steps a second. The ten steps added below go safely past it.
    constexpr int a_minute = 60 * 60, strangers_first_words = 159, a_contact = 12;
    npc& speaker = put_target(place('b'));
    for (const auto& [line, waits] : {std::pair{strangers_first_words, true}, {a_contact, false}}) {
        // The second round reuses the speaker, who was left in plain view at 'a' by the first.
        speaker.set_position(place('b'));
        draw_npc_text(speaker, line);
        step(a_minute + 10);
        speaker.set_position(place('a'));
        step(10);
        CHECK(speech_text_shown(line) == waits);
    }
}
