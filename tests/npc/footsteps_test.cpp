/*
 * Puts the player on tiles of a known ground in a generated forest and checks which footstep is
 * heard. A test writes the ground into the map, then heard_under plays one step there and names
 * the first ground that has a sound playing. Outdoors three grids decide together, indoors the
 * floor layer does.
 */
#include "engine/audio/audio.h"
#include "npc/actors/footsteps.h"
#include "player/local_player.h"
#include "player/player.h"
#include "survey.h"
#include "worldgen/templates/indoor_tiles.h"

#include <doctest/doctest.h>

namespace {

// The ground whose footstep is heard.
std::string heard_under(const instance& walker)
{
    // A sound left over from an earlier step could be found in place of the new one.
    stop_all_sounds();
    const sound_emitter feet(walker.position(), {16, 164, 1});
    choose_footstep_sound(walker, footstep_type::ground, feet);
    for (const char* ground : {"grass", "concrete", "mud", "dirt", "wood", "metal", "snow"})
        for (const char* variant : {"_1", "_2", "_3", "_4"})
            if (is_playing(sound_by_name(std::string("snd_walk_") + ground + variant)))
                return ground;
    return "nothing";
}

}

TEST_CASE("steps sound like what is under the feet, outdoors and in")
{
    map_survey game;
    map_generator& map = game.build(area_id::forest, 3);
    game.go_in();
    player& walker = *local_player();

    constexpr int column = 60, row = 60;
    const auto lay = [&](floor_kind patch, worldgen::code road, bool snow) {
        map.grid_floor2.set(column, row, patch);
        // A road cell spans six tiles each way, so tile 60 lies in road cell 10.
        map.grid_strada.set(column / 6, row / 6, road);
        map.grid_snow.set(column, row, snow);
        return heard_under(walker);
    };
    walker.set_position({column * 16 + 8, row * 16});
    // These four cases give the precedence: snow covers pavement, pavement covers dirt, and dirt
    // covers grass.
    CHECK(lay(floor_kind::none, worldgen::unpaved, false) == "grass");
    CHECK(lay(floor_kind::swamp_dirt, worldgen::unpaved, false) == "dirt");
    CHECK(lay(floor_kind::dirt, worldgen::paved, false) == "concrete");
    CHECK(lay(floor_kind::dirt, worldgen::paved, true) == "snow");

    constexpr std::pair<const char*, const char*> floors[] = {{"boards", "wood"}, {"old_boards", "wood"}, {"pale_boards", "wood"},
        {"parquet", "wood"}, {"metal", "metal"}, {"lozenges", "metal"}, {"grating", "metal"}, {"marble", "concrete"}};
    // Indoor rows lie past the bottom of the outdoor map. The walker and the floor tile have to
    // share this row.
    const int first_row = static_cast<int>(map.map_height / 16) + 2;
    walker.set_position({column * 16 + 8, first_row * 16.0});
    for (const auto& [floor, sound] : floors) {
        CAPTURE(floor);
        map.layer_tileset_floor_indoor->set(column, first_row, worldgen::floor_by_name(floor));
        CHECK(heard_under(walker) == sound);
    }
}
