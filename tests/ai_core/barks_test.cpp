/*
 * Checks the bark tables and the callouts drawn from them. The table tests apply files one after
 * another to the same loaded table, so each check rests on what the earlier files left. The
 * callout test then asks people at set distances to speak and lets frames pass in between; what
 * was said, by whom and how long ago carries over from one check to the next.
 */
#include "../npc/people_scene.h"

#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "foundation/language.h"
#include "game_ui/hud/speech_text.h"
#include "npc/alert_barks.h"

namespace {

// With cells of 16 px, 'a' is 128 px from 'b' and 304 px from 'c'. The player sits behind a wall.
constexpr const char* street = R"(
    ########################
    #a.......b..........c#P#
    ########################)";

bool apply(const char* json) { return ai_barks_apply_file("mod.json", json_parse(json)); }

}

TEST_CASE("every faction has words of its own for everything")
{
    running_game game;
    game.enter_menu();
    const auto& factions = ai_barks_get().factions;
    for (const npc_key id : npc_get_ids())
        if (const faction_id side = npc_get_faction(id); side != factions::all_enemy && side != factions::all_friend)
            CHECK_MESSAGE(factions.contains(side.view()), side.view());
    // Without a floor here, an empty default table would leave the loops below nothing to check.
    REQUIRE(factions.at("default").lines.size() >= 20);
    for (const auto& [name, faction] : factions)
        for (const auto& [kind, unused] : factions.at("default").lines) {
            CAPTURE(name + "." + kind);
            REQUIRE_FALSE(ai_barks_lines(faction_id(name), kind).empty());
            // A text that still contains the key prefix has no words in the current language.
            for (const std::string& line : faction.lines.at(kind))
                CHECK(language_get_string(line).find("npc.bark") == std::string::npos);
        }
}

TEST_CASE("a bark file of the wrong shape is reported, and what is sound in it counts")
{
    running_game game;
    ai_barks_load("nowhere.json");
    CHECK(game.log.back() == "Barks: using the built-in generic lines");
    for (const char* foreign : {"[]", "7", R"({"usage": "npc", "data": {}})", R"({"usage": "ai_barks", "data": []})"}) {
        CHECK_FALSE(apply(foreign));
        CHECK(game.log.back() == "Barks: \"mod.json\" is not an ai_barks file, ignored");
    }
    CHECK_FALSE(apply("{\"usage\": "));
    CHECK(game.log.back().starts_with("Barks: could not read \"mod.json\". "));
    // Five refused files later the built-in line is still there, so a refusal leaves the table as
    // it was.
    CHECK(ai_barks_lines("Bandits", "reload") == ai::bark_list{"npc.text.reload"});

    // Sound and unsound values are mixed: "push" keeps one of its three entries, the alpha of 1.5
    // leaves 0.55 in force, and the scale of 0 leaves 1. The key with a line break is logged
    // without it.
    CHECK(apply(R"({"usage": "ai_barks", "data": {"settings": {"unseen_alpha": 1.5, "urgent_kinds": [3, "hit"]}, "factions": {
        "Loners": 5, "Bandits": {"cooldown_scale": 0, "hearing_radius_px": 9, "lines": {"push": ["", 4, "go"], "h\nit": "ow"}}}}})"));
    CHECK(game.log.back() == "Barks: \"Bandits.hit\" is not a list of lines, ignored");
    CHECK(ai_barks_lines("Bandits", "push") == ai::bark_list{"go"});
    // A faction that the file does describe loses its earlier lines, while "Loners", given as a
    // number, keeps them.
    CHECK(ai_barks_lines("Bandits", "reload").empty());
    CHECK_FALSE(ai_barks_lines_or_default("Bandits", "body_warning").empty());
    CHECK_FALSE(ai_barks_lines("Loners", "reload").empty());
    CHECK(ai_barks_cooldown_scale("Bandits") == 1);
    CHECK(ai_barks_is_urgent("Bandits", "hit"));
    CHECK(ai_barks_speaking_rule("Bandits", &ai::speaking_rules::unseen_alpha) == 0.55);
    CHECK(ai_barks_speaking_rule("Bandits", &ai::speaking_rules::hearing_radius_px) == 9);
}

TEST_CASE("people don't repeat themselves or each other, but always warn of a grenade")
{
    people_scene room(street);
    npc &first = room.person("green_army_preset_skilled", 'a'), &near = room.person("green_army_preset_skilled", 'b'),
        &far = room.person("green_army_preset_skilled", 'c');
    room.step(12);
    REQUIRE(ai_compat_callout(first, "contact"));
    const std::string line = speech_text_of(first)->t;
    CHECK_FALSE(ai_compat_callout(near, "contact"));
    CHECK(ai_compat_callout(far, "contact"));
    CHECK(ai_compat_callout(far, "danger"));
    CHECK(speech_text_of(far)->bark_kind == "danger");
    draw_npc_text(near, 3);
    CHECK_FALSE(ai_compat_callout(near, "danger"));

    // The old text is removed first, so that a refusal comes from the waiting time and not from
    // words still on show.
    const auto says_after = [&](int frames, std::string_view kind) {
        room.step(frames);
        remove_speech_texts(first);
        return ai_compat_callout(first, kind);
    };
    CHECK_FALSE(says_after(120, "reload"));
    // Counted from the first "contact", this is frame 300 and still too soon; the next try comes
    // at 480.
    CHECK_FALSE(says_after(180, "contact"));
    REQUIRE(says_after(180, "contact"));
    CHECK(speech_text_of(first)->t != line);
    REQUIRE(says_after(300, "aimed_at_neutral"));
    remove_speech_texts(near);
    CHECK_FALSE(ai_compat_callout(near, "aimed_at_neutral"));

    // With barks switched off even 600 frames of silence don't help "reload", yet "grenade_out"
    // gets through.
    npc_bark_set(false);
    CHECK_FALSE(says_after(600, "reload"));
    REQUIRE(ai_compat_callout(far, "grenade_out"));
    room.step(5);
    CHECK(speech_text_of(far)->visible);  // although the player is behind a wall
}
