// Plays the game without a player, on all cores. Run it in content/:
//
//     autopilot prologue COUNT [SEED]       with each loadout in turn: in order, impatiently, by gamepad, with other keys
//     autopilot ending COUNT [SEED] [FOLDER]  the power plant with each wish: with pauses, after a death at the crystal, and
//                                           mortal in the fight (15 rounds for all). FOLDER gets a picture every four seconds
//     autopilot story COUNT [SEED] [FOLDER]  whole games to the credits, joining each army in turn. FOLDER keeps each game's slot
//                                           between raids, and a game that is found there goes on
//     autopilot film FOLDER [MAP] [SEED]    a picture every ten seconds of the first ten minutes
//     autopilot strip FOLDER [MANNER]       a picture of every stage of the prologue; MANNER counts as above, from 0
//
// It fails on a fault in the log and on being stuck. AUTOPILOT_JOBS limits the cores.

#include "campaigner.h"
#include "core/find.h"
#include "jobs.h"

#include "dialogue/prologue_director.h"
#include "engine/world/frame.h"
#include "quests/last_quest.h"
#include "worldgen/raid_map.h"

#include <filesystem>
#include <iostream>

namespace {

// Played in a job of its own, and told as one line: its name, and what came of it.
struct named_round {
    std::string name;
    std::function<std::string()> play;
};

bool play_rounds(int count, const std::function<named_round(int number)>& plan)
{
    const auto play = [&](int number) {
        const named_round round = plan(number);
        say(round.name + ": " + round.play());
    };
    return run_jobs(
        count, jobs_wanted(), play, [&](int number, const std::string& fault) { say(plan(number).name + ": FAULT: " + fault); });
}

void take_pictures(const std::string& folder, std::uint64_t frames_between)
{
    std::filesystem::create_directories(folder);
    every_frame([=] {
        const std::uint64_t frame = frame_number();
        if (frame % frames_between == 0)
            save_screenshot(join_text({folder, "/", 1000 + double(frame / frames_between), ".png"}));
        set_drawing(frame % frames_between >= frames_between - 3 || (is_in_raid() && !raid_is_playable()));
    });
}

constexpr std::string_view manners[] = {"in order", "impatient", "by gamepad", "other keys"};

void play_prologue(autopilot& pilot, std::string_view manner)
{
    pilot.by_pad = manner == "by gamepad";
    if (manner == "other keys")
        pilot.rebind_keys();
    pilot.play_prologue(manner == "impatient");
}

named_round prologue_round(int number, std::uint32_t seed)
{
    constexpr int loadouts = 6;
    const std::string loadout = join_text({"equipment_", number % loadouts + 1});
    const std::string_view manner = manners[number / loadouts % std::size(manners)];
    return {loadout + ", " + std::string(manner), [=] {
                autopilot pilot;
                pilot.begin_with_prologue(loadout, seed);
                play_prologue(pilot, manner);
                check_log(pilot);
                return std::string("in the bunker");
            }};
}

std::string play_ending(ending_orders orders, std::uint32_t seed, const std::string& pictures)
{
    autopilot pilot(pictures.empty() ? display_mode::recorded : display_mode::headless);
    if (!pictures.empty())
        take_pictures(pictures, 240);
    const auto raid = [&] {
        pilot.equip_for_the_plant();
        pilot.depart(area_id::power_plant, seed++);
        const ending_report report = pilot.play_ending(orders);
        pilot.step(240);
        pilot.come_home();
        return report;
    };
    pilot.skip_to_last_quest();
    ending_report report = raid();
    std::string story = report.text();
    if (!report.fight.survived) {
        if (contains(last_quest_npp_switches(), false))
            trace_error("A switch was lost with the player's life");
        orders.fight = ending_orders::hardy;
        story += "; then " + raid().text();
    }
    pilot.check_ending_kept(orders.wish);
    pilot.start_again();
    pilot.enter_menu();
    if (!pilot.choose("continue") || !pilot.reach(hub_room))
        trace_error("The game could not be continued");
    pilot.step(10);
    pilot.check_ending_kept(orders.wish);
    check_log(pilot);
    return story;
}

named_round ending_round(int number, std::uint32_t seed, const std::string& pictures)
{
    constexpr std::pair<enum_p_int, std::string_view> wishes[] = {{enum_p_int::end_peace, "peace"},
        {enum_p_int::end_rich, "riches"}, {enum_p_int::end_immortal, "immortality"}, {enum_p_int::end_resurrect, "the traders"},
        {enum_p_int::end_leave, "the word"}};
    constexpr std::pair<ending_orders, std::string_view> ways[] = {{{.pauses = true}, "with pauses"},
        {{.fight = ending_orders::unresisting}, "after a death"}, {{.fight = ending_orders::mortal}, "mortal"}};
    const auto& [wish, wish_name] = wishes[number % std::size(wishes)];
    const auto& [way, way_name] = ways[number % std::size(ways)];
    ending_orders orders = way;
    orders.wish = wish;
    return {join_text({wish_name, ", ", way_name, ", seed ", double(seed)}), [=] { return play_ending(orders, seed, pictures); }};
}

// A game whose slot is found in the file `kept` goes on. Without a name none is kept.
std::string play_story(campaigner& pilot, const std::string& kept)
{
    if (!kept.empty() && std::filesystem::exists(kept))
        pilot.take_over(kept);
    else
        pilot.begin();
    while (pilot.play_a_round()) {
        check_log(pilot);
        if (!kept.empty())
            pilot.hand_over(kept);
    }
    check_log(pilot);
    return "the story is over";
}

// Games with an odd seed join the Green Army.
named_round story_round(std::uint32_t seed, const std::string& folder)
{
    const faction_id army = seed % 2 == 1 ? factions::green_army : factions::crimson;
    const std::string name = join_text({army, ", seed ", double(seed)});
    return {name, [=] {
                campaigner pilot(army, seed);
                pilot.report = [&](const std::string& line) { say(name + ": " + line); };
                return play_story(pilot, folder.empty() ? "" : join_text({folder, "/story_", double(seed), ".dat"}));
            }};
}

void film(const std::string& folder, area_id area, std::uint32_t seed)
{
    constexpr int frames_between_pictures = 600, ten_minutes = 36000;
    autopilot pilot(display_mode::headless);
    take_pictures(folder, frames_between_pictures);
    for (std::uint32_t round = 0; frame_number() < ten_minutes; ++round) {
        pilot.depart(area, seed + round);
        say(pilot.play_raid().text());
        pilot.step(frames_between_pictures);
        pilot.come_home();
        pilot.run_errands();
    }
}

// A stage is pictured as it begins, and again when its speech has been typed.
void prologue_strip(const std::string& folder, std::string_view manner)
{
    constexpr int early = 4, late = 80, frames_to_draw = 3;
    std::filesystem::create_directories(folder);
    autopilot pilot(display_mode::headless);
    pilot.begin_with_prologue("equipment_1", 1);
    int stage = 0, age = 0;
    const frame_function camera = every_frame([&] {
        const int now = the_prologue() ? the_prologue()->state : prologue_director::last + is_in_hub();
        age = now == std::exchange(stage, now) ? age + 1 : 0;
        if (age == early || age == late)
            save_screenshot(join_text({folder, "/", 100 + stage, age == early ? "a.png" : "b.png"}));
        set_drawing(age < early || (age < late && age >= late - frames_to_draw) || (is_in_raid() && !raid_is_playable()));
    });
    play_prologue(pilot, manner);
    pilot.step(late);
    stop_every_frame(camera);
}

}

int main(int count, char** words)
{
    const std::string mode = count > 2 ? words[1] : "";
    const auto number = [&](int position, int otherwise) { return position < count ? std::atoi(words[position]) : otherwise; };
    const int rounds = number(2, 0);
    const auto seed = std::uint32_t(number(3, 1));
    const std::string folder = count > 4 ? words[4] : "";
    if (mode == "prologue" && rounds > 0)
        return !play_rounds(rounds, [&](int round) { return prologue_round(round, seed + round); });
    if (mode == "ending" && rounds > 0)
        return !play_rounds(rounds, [&](int round) { return ending_round(round, seed + round, folder); });
    if (mode == "story" && rounds > 0) {
        if (!folder.empty())
            std::filesystem::create_directories(folder);
        return !play_rounds(rounds, [&](int round) { return story_round(seed + round, folder); });
    }
    if (mode == "strip") {
        prologue_strip(words[2], manners[std::size_t(number(3, 0)) % std::size(manners)]);
        return 0;
    }
    if (mode != "film") {
        std::cerr << "autopilot prologue COUNT [SEED] | film FOLDER [MAP] [SEED]"
                     " | strip FOLDER [MANNER] | ending COUNT [SEED] [FOLDER] | story COUNT [SEED] [FOLDER]\n";
        return 2;
    }
    film(words[2], area_id(number(3, 1)), number(4, 1));
}
