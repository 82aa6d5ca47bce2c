// raid_trials PAGE.md RECORDS RAIDS [WORDS]
// Plays RAIDS raids, from the seeds 1 to RAIDS, for each row of the played tables in docs/balance.md, and writes those tables
// anew. Run it in content/. Each raid adds a line to the file RECORDS, and a raid that is found there is not played again: so a
// run can be stopped and taken up. With WORDS, only trials that contain them are played, as in "forest,equipment_1".
// AUTOPILOT_JOBS limits the cores, and FIRST_SEED=1001 plays other raids than those of the page.

#include "jobs.h"
#include "ordinary_player.h"
#include "page.h"

#include "core/data_formats.h"
#include "core/files.h"
#include "core/log.h"
#include "core/text.h"
#include "foundation/difficulty.h"
#include "progression/experience.h"
#include "quests/quest_state.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <iostream>
#include <map>

namespace {

// clang-format off
constexpr kit first_kits[] = {
    {"equipment_1", "equipment_1"}, {"equipment_2", "equipment_2"}, {"equipment_3", "equipment_3"},
    {"equipment_4", "equipment_4"}, {"equipment_5", "equipment_5"}, {"equipment_6", "equipment_6"},
};
constexpr kit first_kit = first_kits[0];
constexpr kit middle_kit{"middle", {}, "ak_74", "ammo_545x39",    "armor_loner_1",       "medikit_1"};
constexpr kit late_kit  {"late",   {}, "ak_12", "ammo_545x39_bp", "armor_loner_3",       "medikit_2"};
constexpr kit best_kit  {"best",   {}, "mk47",  "ammo_762x39_bp", "armor_loner_cyclops", "medikit_3"};

// The people of a map get better with the story and the player's level, so each map is played as it is when it opens.
struct opening {
    area_id area;
    int level;  // from 0
    std::string_view quests;  // that were done since the row above
};
constexpr opening openings[] = {
    {area_id::forest,          0, ""},
    {area_id::makeshift_camp,  2, "unlock_makeshift_camp"},
    {area_id::industrial_area, 3, "kill_orel"},
    {area_id::swamp,           4, "new_arrivals"},
    {area_id::mall,            5, "gate_sewer"},
    {area_id::city,            6, "the_crystal bridge_to_zazuz"},
    {area_id::power_plant,     7, ""},
};
// clang-format on

void advance_story_to(area_id area)
{
    for (const opening& stage : openings) {
        experience().xp_level_now = stage.level;
        for (const std::string_view quest : split_words(stage.quests))
            quest_mark_complete(quest);
        if (stage.area == area)
            break;
    }
    quest_save();
}

struct trial {
    area_id area;
    kit gear;
    std::string_view preset;

    std::string name() const { return fmt::format("{},{},{}", from_map_enum_to_map_macro(area), gear.name, preset); }
};

struct series {
    std::string mark;  // in the page
    std::vector<trial> trials;
};

std::vector<series> all_series()
{
    series maps{"played maps", {}}, kits{"played kits", {}}, presets{"played difficulties", {}};
    for (const area_id area : raid_maps) {
        for (const kit& gear : {first_kit, middle_kit, late_kit})
            maps.trials.push_back({area, gear, "standard"});
        if (area >= area_id::mall)
            maps.trials.push_back({area, best_kit, "standard"});
    }
    for (const kit& gear : first_kits)
        kits.trials.push_back({area_id::forest, gear, "rookie"});
    for (const auto& [area, gear] : {std::pair(area_id::forest, first_kit), std::pair(area_id::industrial_area, middle_kit)})
        for (const char* preset : {"rookie", "standard", "survivor"})
            presets.trials.push_back({area, gear, preset});
    return {kits, presets, maps};
}

// A record is a line: map, kit, difficulty, seed, end, seconds, containers, health lost, haul, costs, cause of death.
std::string play(const trial& what, int seed)
{
    setenv("MORVAST_SEED", std::to_string(seed).c_str(), 1);
    const std::string head = fmt::format("{},{},", what.name(), seed);
    try {
        ordinary_player player{std::uint32_t(seed)};
        difficulty_reset_all(what.preset);
        advance_story_to(what.area);
        player.take(what.gear);
        player.depart(what.area, std::uint32_t(seed));
        const outing raid = player.go_looting();
        return head
            + fmt::format("{},{:.0f},{},{:.0f},{:.0f},{:.0f},{}", raid.survived ? "home" : "dead", raid.seconds, raid.containers,
                raid.health_lost, raid.haul, raid.costs, raid.survived ? "" : raid.cause_of_death);
    } catch (const fatal_error& fault) {
        std::cerr << head << fault.what() << '\n';
        return head + "fault,0,0,0,0,0,";
    }
}

using records = std::map<std::string, std::map<int, std::optional<outing>>>;  // by trial and seed; none after a fault

records read_records(const std::string& path)
{
    constexpr std::size_t fields = 11;
    records found;
    for (const std::vector<std::string>& row : parse_csv(read_file(path).value_or(""))) {
        if (row.size() < fields)
            continue;
        std::optional<outing>& raid = found[row[0] + "," + row[1] + "," + row[2]][std::stoi(row[3])];
        if (row[4] != "fault")
            raid = outing{row[4] == "home", row[10], std::stod(row[5]), std::stod(row[6]), std::stod(row[7]), std::stod(row[8]),
                std::stod(row[9])};
    }
    return found;
}

int first_seed_wanted()
{
    const char* const wanted = std::getenv("FIRST_SEED");
    return std::max(1, wanted ? std::atoi(wanted) : 1);
}

// A process for each raid, so that none depends on another. False when one of them crashed.
bool play_missing(const std::string& path, int raids, const std::string& words)
{
    const int first_seed = first_seed_wanted();
    records known = read_records(path);
    std::vector<std::pair<trial, int>> missing;
    for (int seed = first_seed; seed < first_seed + raids; ++seed)
        for (const series& each_series : all_series())
            for (const trial& what : each_series.trials)
                if (what.name().find(words) != std::string::npos && known[what.name()].try_emplace(seed).second)
                    missing.emplace_back(what, seed);
    const auto play_and_record = [&](int number) {
        const auto& [what, seed] = missing[std::size_t(number)];
        if (!append_file(path, play(what, seed) + "\n"))
            trace_error("A raid could not be recorded");
    };
    return run_jobs(int(missing.size()), jobs_wanted(), play_and_record, [&](int number, const std::string& fault) {
        const auto& [what, seed] = missing[std::size_t(number)];
        std::cerr << what.name() << ", seed " << seed << ": " << fault << '\n';
    });
}

// Wilson's interval: the true share lies within it nine times in ten.
std::string share_with_noise(double count, double tries)
{
    constexpr double z = 1.645;
    const double centre = (count + z * z / 2) / (tries + z * z);
    const double spread = z * std::sqrt(count * (tries - count) / tries + z * z / 4) / (tries + z * z);
    return fmt::format(
        "{:.0f} ({:.0f} to {:.0f})", 100 * count / tries, std::max(0.0, 100 * (centre - spread)), 100 * (centre + spread));
}

std::string median(const std::vector<outing>& raids, double outing::*figure, double unit)
{
    if (raids.empty())
        return "";
    std::vector<double> figures;
    for (const outing& raid : raids)
        figures.push_back(raid.*figure);
    std::ranges::sort(figures);
    const double middle = (figures[figures.size() / 2] + figures[(figures.size() - 1) / 2]) / 2;
    return fmt::format("{:.0f}", std::round(middle / unit) * unit);
}

// A trial of which the file has no raids keeps its row in the page.
std::string table_of(const series& shown, records& known, const std::string& page)
{
    std::vector<std::vector<std::string>> rows;
    for (const trial& what : shown.trials) {
        std::vector<outing> all, home;
        for (const auto& [seed, raid] : known[what.name()])
            if (raid)
                all.push_back(*raid);
        std::ranges::copy_if(all, std::back_inserter(home), &outing::survived);
        if (!all.empty())
            rows.push_back({std::string(from_map_enum_to_map_macro(what.area)), std::string(what.gear.name),
                std::string(what.preset), std::to_string(all.size()), share_with_noise(double(home.size()), double(all.size())),
                median(all, &outing::health_lost, 1), median(home, &outing::seconds, 10), median(home, &outing::haul, 100),
                median(home, &outing::costs, 100)});
        else if (const std::size_t row = page.find("| " + replace_all(what.name(), ",", " | ") + " |"); row != page.npos)
            rows.push_back(split(page.substr(row + 2, page.find(" |\n", row) - row - 2), " | "));
    }
    return table({{"map", false}, {"kit", false}, {"difficulty", false}, {"raids"}, {"came home, %"}, {"health lost"},
                     {"seconds"}, {"haul"}, {"costs"}},
        rows);
}

}

int main(int count, char** words)
{
    std::string page = count >= 4 ? read_file(words[1]).value_or("") : "";
    if (page.empty()) {
        std::cerr << "raid_trials PAGE.md RECORDS RAIDS [WORDS]\n";
        return 2;
    }
    const bool sound = play_missing(words[2], std::atoi(words[3]), count > 4 ? words[4] : "");
    records known = read_records(words[2]);
    for (const series& shown : all_series())
        if (!replace_between_marks(page, shown.mark, table_of(shown, known, page)))
            std::cerr << "The page has no place for " << shown.mark << '\n';
    return write_file(words[1], page) && sound ? 0 : 1;
}
