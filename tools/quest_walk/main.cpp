// Plays the quests through. Run it in content/:
//
//     quest_walk story green|crimson [SEED]    all chains with that army, up to accepting the last quest
//     quest_walk sights FOLDER                 the same for both armies, with a picture of each thing that is walked up to
//     quest_walk dailies MORNINGS [SEED]       draws daily quests at every stage and level, then does those of so many mornings
//     quest_walk pictures FOLDER               the pages of a talk and of the PDA

#include "quest_walker.h"

#include "player/interact/interact.h"
#include "player/player.h"
#include "quests/quest_database.h"
#include "quests/quest_offers.h"

#include <filesystem>
#include <iostream>
#include <set>

namespace {

// Turns the command line into one run of a quest_walker. main picks the mode, each mode builds its
// own walker, and the walker's callbacks send its progress to the console and, for sights, to the
// screenshots. A walk that can't go on throws fatal_error up to main, while the dailies mode also
// gathers its findings in a list and lets that list decide the exit status.
void say(const std::string& line) { std::cout << line << std::endl; }

// No goal is passed on, so the walk goes on until no map is wanted or the raids run out, and then
// checks the whole quest list.
void walk_story(faction_id army, std::uint32_t seed)
{
    quest_walker walker(seed);
    walker.report = say;
    walker.follow_the_story(army);
    say("reached the last quest after " + std::to_string(walker.raids) + " raids");
}

void picture_sights(const std::string& folder)
{
    constexpr int frames_to_settle = 120;  // a raid fades in
    std::filesystem::create_directories(folder);
    // Shared by both armies' walks, so a thing pictured in the first walk is passed over in the
    // second.
    std::set<std::string> seen;
    for (const faction_id army : {factions::green_army, factions::crimson}) {
        quest_walker walker(1, display_mode::headless);
        walker.report = say;
        walker.on_arrival = [&](std::string_view what) {
            if (!seen.emplace(what).second)
                return;
            // The settling frames run with drawing still off. Only the three before the screenshot
            // are drawn, which spares the long walk between pictures the cost of drawing.
            walker.step(frames_to_settle);
            set_drawing(true);
            walker.step(3);
            save_screenshot(folder + "/" + std::string(what) + ".png");
            set_drawing(false);
        };
        set_drawing(false);
        walker.follow_the_story(army);
    }
}

bool walk_dailies(int mornings, std::uint32_t seed)
{
    quest_walker walker(seed);
    walker.report = say;
    // The assignment replaces the whole list, so the survey has to come before the walks that are
    // handed the same walker.
    walker.faults = survey_daily_quests(100);
    walk_hiding_places(walker);
    for (int morning = 0; morning < mornings; ++morning)
        walk_daily_quests(walker);
    std::ranges::for_each(walker.faults, say);
    return walker.faults.empty();
}

void take_pictures(const std::string& folder)
{
    std::filesystem::create_directories(folder);
    quest_walker game(1, display_mode::headless);
    const auto shoot = [&](const std::string& name) {
        game.step(5);
        save_screenshot(folder + "/" + name + ".png");
    };
    const std::string shown[] = {"find_usb", "machinery", "new_arrivals", "gate_sewer", "underground_extraction", "kill_orel"};
    for (const std::string& id : shown)
        quest_assign_new("barman", id);
    game.leave_for(area_id::forest, 1);
    game.come_home(true);
    game.give("usb", 2);
    game.open_offers("tradr_bar");
    for (const std::string& id : shown) {
        game.choose_offer(id);
        shoot("offer_" + id);
        game.accept(id);
    }
    game.step(200);
    game.choose_offer("find_usb");
    game.step(3);
    // Clicks the last entry of the reward grid, which must hold at least one. The frames before it
    // let the chosen page appear.
    game.click(game.find("reward inventory")->children().back()->world.centre());
    shoot("ready");
    game.leave_talk();
    game.open_offers("networker");
    game.accept("daily_quest_6");
    game.leave_talk();
    game.step(200);
    game.press('J');
    game.choose("pda.page.tasks");
    for (const char* entry : {"0", "1", "6"}) {
        game.choose(std::string("task ") + entry);
        shoot(std::string("log_") + entry);
    }
    game.choose("pda.page.reputation");
    shoot("reputation");
    game.press('J');

    // Seven quests were accepted above. These three are written straight into slots 10 to 12
    // instead of being accepted from a giver.
    quest_slots()[10].id = "unlock_makeshift_camp";
    quest_slots()[11].id = "valuable_item";
    quest_slots()[12].id = "find_cctv";
    // The offset of 16 on both axes puts the player diagonally beside the marker, not on top of
    // it.
    player_arrive_at(*local_player(), first(kind_by_name("quest_find_cctv_2"), who::asleep_too)->position() + point{-16, 16});
    game.step(30);
    shoot("glint");
    game.depart(area_id::forest);
    game.press('M');
    shoot("markers");
}

}

int main(int count, char** words)
{
    // Both words are set or neither is, so "quest_walk story" alone leaves them empty and ends at
    // the usage text with exit status 2.
    const std::string command = count > 2 ? words[1] : "", subject = count > 2 ? words[2] : "";
    const std::uint32_t seed = count > 3 ? std::atoi(words[3]) : 1;
    try {
        if (command == "story" && (subject == "green" || subject == "crimson")) {
            walk_story(subject == "green" ? factions::green_army : factions::crimson, seed);
        } else if (command == "dailies") {
            // walk_dailies returns true without faults and the negation makes that exit status 0.
            // Any fault gives 1, the same as a fatal_error.
            return !walk_dailies(std::atoi(subject.c_str()), seed);
        } else if (command == "sights") {
            picture_sights(subject);
        } else if (command == "pictures") {
            take_pictures(subject);
        } else {
            std::cerr << "quest_walk story green|crimson [SEED] | dailies MORNINGS [SEED] | sights FOLDER | pictures FOLDER\n";
            return 2;
        }
    } catch (const fatal_error& error) {
        std::cerr << "error: " << error.what() << '\n';
        return 1;
    }
}
