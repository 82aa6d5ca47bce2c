#include "game/raid/air_drop.h"

#include "core/random.h"
#include "engine/audio/audio.h"
#include "engine/world/instance.h"
#include "game_ui/minimap/markers.h"
#include "worldgen/map_generator.h"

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
    if (game_random().chance(20))
        guard = "ghoul_spawn";
    return guard;
}

// The map shows about where it fell.
void mark_on_map(int column, int row)
{
    const double distance = game_random().real(10);
    const point off = step_towards(game_random().real(360), distance);
    minimap_add_interesting_marker(column + off.x, row + off.y, air_drop_marker);
}

}

void drop_supplies(int column, int row)
{
    play_sound(sound_by_name("snd_aeroplane"));
    create(kind_by_name(choose_airdrop()), {column * 16.0 + 8, row * 16.0 + 12});
    mark_on_map(column, row);

    int guards = 5 + static_cast<int>(game_random().whole(0, 4));
    for (int tries = 1000; guards > 0 && tries > 0; --tries) {
        const double x = double(column + game_random().whole(-10, 10)) * 16;
        const double y = double(row + game_random().whole(-10, 10)) * 16;
        if (!check_position_free({x, y}))
            continue;
        create(kind_by_name(choose_guard()), {x, y});
        --guards;
    }
}
