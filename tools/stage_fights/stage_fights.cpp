// Seeded fights on generated maps. Run it in content/.
//
//     stage_fights [FIRST LAST] [FOLDER]   fights 1 to 200 or those; with a folder, a plot from above and a diary of each go
//     there
//
// It tells how often each tactic was chosen and how it ended, and fails when somebody stands about, shoots into a wall or walks
// through one. The whole run also fails when a tactic never occurs, or when veterans don't clearly beat rookies.

#include "fights.h"
#include "foundation/helpers.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace {

constexpr int whole_run = 200;
constexpr double clear_lead = 0.65;  // share of the decided fights

struct score {
    int won = 0, lost = 0, drawn = 0;
};

struct report {
    std::map<std::string, ending_counts> tactics, actions;
    std::map<fight_kind, score> veterans;
    int faults = 0;
};

void add_up(std::map<std::string, ending_counts>& total, const std::map<std::string, ending_counts>& more)
{
    for (const auto& [name, endings] : more)
        for (const auto& [ending, times] : endings)
            total[name][ending] += times;
}

void enter(report& all, const fight_result& fight)
{
    add_up(all.tactics, fight.story.tactics);
    add_up(all.actions, fight.story.actions);
    if (fight.kind != fight_kind::against_the_player) {
        score& veterans = all.veterans[fight.kind];
        ++(!fight.winner ? veterans.drawn : *fight.winner == 0 ? veterans.won : veterans.lost);
    }
    for (const std::string& fault : fight.story.faults)
        std::printf("%s: %s\n", fight.title.c_str(), fault.c_str());
    all.faults += static_cast<int>(fight.story.faults.size());
    std::fflush(stdout);
}

void print_table(const char* title, const std::map<std::string, ending_counts>& rows)
{
    std::printf("\n%-22s %6s  how it ended\n", title, "times");
    for (const auto& [name, endings] : rows) {
        std::multimap<int, std::string, std::greater<>> by_frequency;
        int total = 0;
        for (const auto& [ending, times] : endings) {
            by_frequency.emplace(times, ending);
            total += times;
        }
        std::string line;
        for (const auto& [times, ending] : by_frequency)
            line += concat(line.empty() ? "" : ", ", ending, " ", times);
        std::printf("%-22s %6d  %s\n", name.c_str(), total, line.c_str());
    }
}

int count_unused_tactics(const report& all)
{
    int unused = 0;
    for (std::size_t tactic = 0; tactic < ai::tactic_count; ++tactic)
        if (const std::string name(ai_tactic_name(static_cast<ai::tactic>(tactic))); !all.tactics.contains(name)) {
            std::printf("nobody chose %s\n", name.c_str());
            ++unused;
        }
    return unused;
}

bool print_score(const char* terms, const score& veterans)
{
    std::printf("veterans against rookies, %s: %d won, %d lost, %d drawn\n", terms, veterans.won, veterans.lost, veterans.drawn);
    return veterans.won >= clear_lead * (veterans.won + veterans.lost);
}

void write_files(const std::filesystem::path& folder, int number, const fight_result& fight)
{
    std::filesystem::create_directories(folder);
    std::ofstream(folder / concat(number, ".svg")) << plot_fight(fight);
    std::ofstream diary(folder / concat(number, ".txt"));
    diary << fight.title << '\n';
    for (const std::string& line : fight.story.diary)
        diary << line << '\n';
}

}

int main(int count, char** given)
{
    const int first = count > 2 ? std::atoi(given[1]) : 1, last = count > 2 ? std::atoi(given[2]) : whole_run;
    const char* const folder = count % 2 == 0 ? given[count - 1] : nullptr;
    report all;
    for (int number = first; number <= last; ++number) {
        map_survey game;  // a new one, or a fight would depend on those before it
        const fight_result fight = stage_fight(game, number);
        enter(all, fight);
        if (folder)
            write_files(folder, number, fight);
    }

    print_table("tactic", all.tactics);
    print_table("other action", all.actions);
    std::puts("");
    const int unused = count_unused_tactics(all);
    const bool with_their_kit = print_score("the same guns", all.veterans[fight_kind::veterans_against_rookies]);
    const bool by_skill = print_score("the same guns, armour and hit points", all.veterans[fight_kind::skill_alone]);
    std::printf("%d fights, %d faults\n", last - first + 1, all.faults);
    const bool is_whole_run = last - first + 1 >= whole_run;
    return all.faults > 0 || (is_whole_run && (unused > 0 || !with_their_kit || !by_skill));
}
