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

#include "dialogue/prologue_director.h"
#include "engine/world/frame.h"
#include "quests/last_quest.h"
#include "worldgen/raid_map.h"

#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <iostream>
#include <thread>

namespace {

void say(const std::string& line) { std::cout << line + "\n" << std::flush; }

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

bool play_prologues(int count, std::uint32_t first_seed, int job, int jobs)
{
    constexpr int loadouts = 6;
    bool sound = true;
    for (int round = job; round < count; round += jobs) {
        const std::string loadout = join_text({"equipment_", round % loadouts + 1});
        const std::string_view manner = manners[round / loadouts % std::size(manners)];
        const std::string name = loadout + ", " + std::string(manner) + ": ";
        try {
            autopilot pilot;
            pilot.begin_with_prologue(loadout, first_seed + std::uint32_t(round));
            play_prologue(pilot, manner);
            check_log(pilot);
            say(name + "in the bunker");
        } catch (const fatal_error& fault) {
            say(name + "FAULT: " + fault.what());
            sound = false;
        }
    }
    return sound;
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
        if (std::ranges::count(last_quest_npp_switches(), false) > 0)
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

bool play_endings(int count, std::uint32_t first_seed, const std::string& pictures, int job, int jobs)
{
    constexpr std::pair<enum_p_int, std::string_view> wishes[] = {{enum_p_int::end_peace, "peace"},
        {enum_p_int::end_rich, "riches"}, {enum_p_int::end_immortal, "immortality"}, {enum_p_int::end_resurrect, "the traders"},
        {enum_p_int::end_leave, "the word"}};
    constexpr std::pair<ending_orders, std::string_view> ways[] = {{{.pauses = true}, "with pauses"},
        {{.fight = ending_orders::unresisting}, "after a death"}, {{.fight = ending_orders::mortal}, "mortal"}};
    bool sound = true;
    for (int round = job; round < count; round += jobs) {
        const auto [wish, wish_name] = wishes[round % std::size(wishes)];
        auto [orders, way_name] = ways[round % std::size(ways)];
        orders.wish = wish;
        const std::uint32_t seed = first_seed + std::uint32_t(round);
        const std::string name = join_text({wish_name, ", ", way_name, ", seed ", double(seed), ": "});
        try {
            say(name + play_ending(orders, seed, pictures));
        } catch (const fatal_error& fault) {
            say(name + "FAULT: " + fault.what());
            sound = false;
        }
    }
    return sound;
}

// Games with an odd seed join the Green Army.
bool play_stories(int count, std::uint32_t first_seed, const std::string& folder, int job, int jobs)
{
    if (!folder.empty())
        std::filesystem::create_directories(folder);
    bool sound = true;
    for (int round = job; round < count; round += jobs) {
        const std::uint32_t seed = first_seed + std::uint32_t(round);
        const faction_id army = seed % 2 == 1 ? factions::green_army : factions::crimson;
        const std::string name = join_text({army, ", seed ", double(seed), ": "});
        const std::string kept = folder.empty() ? "" : join_text({folder, "/story_", double(seed), ".dat"});
        try {
            campaigner pilot(army, seed);
            pilot.report = [&](const std::string& line) { say(name + line); };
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
            say(name + "the story is over");
        } catch (const fatal_error& fault) {
            say(name + "FAULT: " + fault.what());
            sound = false;
        }
    }
    return sound;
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

// A process for each job, as a program holds one game.
bool on_all_cores(const std::function<bool(int job, int jobs)>& work)
{
    const char* const wanted = std::getenv("AUTOPILOT_JOBS");
    const int jobs = std::max(1, wanted ? std::atoi(wanted) : int(std::thread::hardware_concurrency()));
    if (jobs == 1)
        return work(0, 1);
    bool sound = true;
    for (int job = 0; job < jobs; ++job) {
        const pid_t child = fork();
        if (child == 0)
            std::exit(work(job, jobs) ? 0 : 1);
        if (child < 0) {
            say("FAULT: a job could not be started");
            sound = false;
        }
    }
    for (int status = 0; wait(&status) > 0;) {
        if (WIFSIGNALED(status))
            say(join_text({"FAULT: a job ended by signal ", WTERMSIG(status)}));
        sound = sound && status == 0;
    }
    return sound;
}

}

int main(int count, char** words)
{
    const std::string mode = count > 2 ? words[1] : "";
    const auto number = [&](int position, int otherwise) { return position < count ? std::atoi(words[position]) : otherwise; };
    const bool has_work = number(2, 0) > 0;
    if (mode == "ending" && has_work)
        return !on_all_cores(
            [&](int job, int jobs) { return play_endings(number(2, 1), number(3, 1), count > 4 ? words[4] : "", job, jobs); });
    if (mode == "story" && has_work)
        return !on_all_cores(
            [&](int job, int jobs) { return play_stories(number(2, 1), number(3, 1), count > 4 ? words[4] : "", job, jobs); });
    if (mode == "prologue" && has_work)
        return !on_all_cores([&](int job, int jobs) { return play_prologues(number(2, 1), number(3, 1), job, jobs); });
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
