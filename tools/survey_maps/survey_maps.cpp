// Maps as a whole. Run it in content/; maps go by their ids.
//
//     survey_maps check [SEEDS [MAP]]                       builds every map twice for 200 seeds, and tells what is wrong
//     survey_maps picture MAP SEED FILE [X Y WIDTH HEIGHT]  the outdoor map in daylight, or that part of the room

#include "engine/graphics/images.h"
#include "engine/graphics/surfaces.h"
#include "engine/world/camera.h"
#include "engine/world/frame.h"
#include "survey.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <span>

namespace {

int check(int seeds, std::span<const area_id> maps)
{
    map_survey game;
    int faulty = 0;
    for (const area_id area : maps) {
        int restarted = 0, short_of_sites = 0;
        for (int seed = 1; seed <= seeds; ++seed) {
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

// View by view, a pixel for a pixel.
image photograph(map_survey& game, const rectangle& part)
{
    const int width = surface_width(main_surface()), height = surface_height(main_surface());
    image whole = make_image(int(part.width()), int(part.height()));
    for (int top = 0; top < whole.height; top += height)
        for (int left = 0; left < whole.width; left += width) {
            set_camera(part.left + left, part.top + top, width, height);
            game.step();
            const std::vector<std::uint8_t> view = read_surface(main_surface());
            for (int row = 0; row < std::min(height, whole.height - top); ++row)
                std::copy_n(
                    &view[std::size_t(row) * width * 4], std::min(width, whole.width - left) * 4, whole.at(left, top + row));
        }
    for (std::size_t alpha = 3; alpha < std::size_t(whole.width) * whole.height * 4; alpha += 4)
        whole.pixels[alpha] = 255;
    return whole;
}

int picture(std::span<char*> given)
{
    map_survey game(display_mode::headless);
    set_drawing(false);
    map_generator& map = game.build(area_id(std::atoi(given[0])), std::atoi(given[1]));
    map.stop_timer(0);
    for (const char* kind : {"camera", "light_controller", "fog_setup", "loading_map"})
        destroy_all(kind_by_name(kind));
    set_drawing(true);
    game.step();

    rectangle part{0, 0, double(map.plan.area_width), map.map_height};
    if (given.size() == 7) {
        const point corner{std::atof(given[3]), std::atof(given[4])};
        part = {corner.x, corner.y, corner.x + std::atof(given[5]), corner.y + std::atof(given[6])};
    }
    const image taken = photograph(game, part);
    return !save_image(given[2], taken.width, taken.height, taken.pixels.get());
}

}

int main(int count, char** given)
{
    const std::string_view command = count > 1 ? given[1] : "";
    if (command == "picture" && count >= 5)
        return picture({given + 2, given + count});
    if (command == "check") {
        const area_id one[] = {area_id(count > 3 ? std::atoi(given[3]) : 0)};
        return check(count > 2 ? std::atoi(given[2]) : 200, count > 3 ? one : std::span<const area_id>(all_maps));
    }
    std::puts("survey_maps check [SEEDS [MAP]] | picture MAP SEED FILE [X Y WIDTH HEIGHT]");
    return 2;
}
