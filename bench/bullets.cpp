// The logic of a frame with 500 bullets kept in flight among 7,000 walls and 100 targets.

#include "combat/bullets/bullet.h"
#include "core/random.h"
#include "engine/world/frame.h"
#include "gunnery.h"
#include "measure.h"
#include "player/player.h"
#include "scene.h"
#include "world/families.h"

namespace {

// Times a frame in one room twice, first with the targets alone and then with the bullets topped
// up to 500 before each step. The map is a text of 400 rows, built from a fixed seed. The same
// generator goes on to place targets and bullets.
constexpr int cells = 400, walls = 7000, targets = 100, bullets = 500;

std::string walled_map(random_source& random)
{
    std::vector<std::string> rows(cells, std::string(cells, '.'));
    // Only a cell that was still free counts, so a place drawn twice does not lower the number of
    // walls.
    for (int placed = 0; placed < walls;) {
        char& cell = rows[random.whole(2, cells - 1)][random.whole(0, cells - 1)];
        placed += std::exchange(cell, '#') != '#';
    }
    // The walls start at row 2, so the player's corner stays open.
    rows[0][0] = 'P';
    std::string map;
    for (const std::string& row : rows)
        map += row + "\n";
    return map;
}

}

int main()
{
    begin_benchmark();
    random_source random(17);
    scene room(walled_map(random));
    set_drawing(false);
    const auto anywhere = [&] { return point{random.real(cells * 16), random.real(cells * 16)}; };
    for (int i = 0; i < targets; ++i)
        put_target(anywhere());
    room.step(10);

    constexpr int runs = 601;
    // Has to come before the other measurement, while no bullet flies yet.
    const double without_bullets = median_milliseconds([&] { room.step(); }, runs);
    const double frame = median_milliseconds(
        [&] {
            // Replaces only what has hit or expired since the last step; creating these bullets is
            // part of the measured time.
            for (int flying = count(family::bullet_parent); flying < bullets; ++flying)
                bullet_create(bullet_kind::regular, anywhere(), random.real(360), 20, 1, *local_player(), factions::player);
            room.step();
        },
        runs);
    print_figure("bullets.frame", frame, "ms");
    print_figure("bullets.frame_without_bullets", without_bullets, "ms");
}
