/*
 * Brings a supply chest into a raid at a given cell: it plays the aeroplane, creates one of three
 * chests, marks the map roughly and puts guards on free places around. All of it happens within
 * one call of drop_supplies, and nothing is remembered afterwards.
 */
#include "game/raid/air_drop.h"

#include "core/random.h"
#include "engine/audio/audio.h"
#include "engine/world/instance.h"
#include "game_ui/minimap/markers.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

namespace {

constexpr int air_drop_marker = 3;

const char* choose_airdrop()
{
    static constexpr const char* containers[] = {"chest_air_drop_med", "chest_air_drop_supplies", "chest_air_drop_ammo"};
    return *game_random().pick(containers);
}

const char* choose_guard()
{
    const char* guard = "enemy_human_bandit_regular";
    if (game_random().chance(50))
        guard = "loner_enemy";
    // This draw overrides the one before: of 100 guards about 20 come from ghoul_spawn, and the
    // other two kinds share the remaining 80 evenly.
    if (game_random().chance(20))
        guard = "ghoul_spawn";
    return guard;
}

// The map shows about where it fell.
void mark_on_map(int column, int row)
{
    // The offset is counted in cells, so a chest in column 50 is marked somewhere between 40 and
    // 60.
    const double distance = game_random().real(10);
    const point off = step_towards(game_random().real(360), distance);
    minimap_add_interesting_marker(column + off.x, row + off.y, air_drop_marker);
}

}

void drop_supplies(int column, int row)
{
    play_sound(sound_by_name("snd_aeroplane"));
    const worldgen::cell landing{column, row};
    create(kind_by_name(choose_airdrop()), landing.middle() + point{0, 4});
    mark_on_map(column, row);

    int guards = 5 + static_cast<int>(game_random().whole(0, 4));
    // Occupied places use up tries as well, so a crowded area gets fewer guards instead of holding
    // the loop forever.
    for (int tries = 1000; guards > 0 && tries > 0; --tries) {
        const point place = draw_cell(area_of(landing).grown(10)).corner();
        if (!check_position_free(place))
            continue;
        create(kind_by_name(choose_guard()), place);
        --guards;
    }
}
