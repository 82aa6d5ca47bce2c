// Maps as a whole. Run it in content/; maps go by their ids.
//
//     survey_maps check [SEEDS [MAP]]                       builds every map twice for 200 seeds, along the whole story
//     survey_maps picture MAP SEED FILE [X Y WIDTH HEIGHT]  the outdoor map in daylight, or that part of the room
//     survey_maps templates FOLDER MAP PREFIX...            each site and interior whose name begins so, built on that map
//
// SURVEY_STORY=N takes the pictures with the first N quests turned in, SURVEY_SNOW=0.4 with that share of the full snow cover.

#include "core/find.h"
#include "engine/world/frame.h"
#include "pictures.h"
#include "quests/quest_database.h"
#include "survey.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <span>

namespace {

int check(int seeds, std::span<const area_id> maps)
{
    int faulty = 0;
    for (const area_id area : maps) {
        map_survey game;
        int restarted = 0, short_of_sites = 0;
        for (int seed = 1; seed <= seeds; ++seed) {
            game.tell_story((seed - 1) * int(quest_database().size() + 1) / seeds);
            game.log.clear();
            set_drawing(false);
            const map_generator& map = game.build(area, seed);
            std::vector<std::string> faults = map_faults(map);
            const std::uint64_t print = map_fingerprint(map);
            restarted += std::ranges::count_if(game.log, [](const auto& line) { return line.starts_with("Map seed"); }) > 1;
            for (const std::string& line : game.log)
                if (line.starts_with("Warning! Failed") || line.starts_with("Warning! No usable")
                    || line.starts_with("Warning! The map"))
                    faults.push_back(line);
            int sites = 0;
            for (const auto& site : map.plan.buildings)
                sites += site.amount;
            short_of_sites += std::ssize(map.marker_array) < sites;
            game.go_in();

            set_drawing(true);
            if (map_fingerprint(game.build(area, seed)) != print)
                faults.push_back("the same seed gave another map");
            for (const std::string& fault : faults)
                std::printf("map %d, seed %d: %s\n", int(area), seed, fault.c_str());
            faulty += !faults.empty();
        }
        std::printf(
            "map %d: %d seeds, %d restarted, %d without room for all their sites\n", int(area), seeds, restarted, short_of_sites);
        std::fflush(stdout);
    }
    std::printf("%d faulty maps\n", faulty);
    return faulty > 0;
}

area_id map_numbered(const char* number)
{
    const area_id map{std::atoi(number)};
    if (!contains(all_maps, map)) {
        std::printf("There is no map %s.\n", number);
        std::exit(2);
    }
    return map;
}

void set_up_as_asked_for(map_survey& game)
{
    if (const char* quests = std::getenv("SURVEY_STORY"))
        game.tell_story(std::atoi(quests));
    if (const char* snow = std::getenv("SURVEY_SNOW"))
        game.cover_with_snow(std::atof(snow));
}

int usage()
{
    std::puts("survey_maps check [SEEDS [MAP]] | picture MAP SEED FILE [X Y WIDTH HEIGHT] | templates FOLDER MAP PREFIX...");
    return 2;
}

int picture(std::span<char*> given)
{
    const area_id map = map_numbered(given[0]);
    std::optional<rectangle> part;
    if (given.size() == 7) {
        const point corner{std::atof(given[3]), std::atof(given[4])};
        part = {corner.x, corner.y, corner.x + std::atof(given[5]), corner.y + std::atof(given[6])};
        if (part->width() < 1 || part->height() < 1)
            return usage();
    }
    map_survey game(display_mode::headless);
    set_up_as_asked_for(game);
    return !picture_map(game, map, std::atoi(given[1]), given[2], part);
}

int templates(std::span<char*> given)
{
    const area_id map = map_numbered(given[1]);
    map_survey game(display_mode::headless);
    set_up_as_asked_for(game);
    return !picture_templates(game, map, given[0], given.subspan(2));
}

}

int main(int count, char** given)
{
    const std::string_view command = count > 1 ? given[1] : "";
    if (command == "picture" && (count == 5 || count == 9))
        return picture({given + 2, given + count});
    if (command == "templates" && count >= 5)
        return templates({given + 2, given + count});
    if (const int seeds = count > 2 ? std::atoi(given[2]) : 200; command == "check" && seeds > 0)
        return count > 3 ? check(seeds, std::array{map_numbered(given[3])}) : check(seeds, all_maps);
    return usage();
}
