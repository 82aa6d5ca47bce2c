// The logic of a frame with a horde of ghouls, all awake and in sight of a player who can't die.

#include "core/random.h"
#include "engine/world/frame.h"
#include "measure.h"
#include "npc/actors/npc.h"
#include "player/player.h"
#include "scene.h"

namespace {

// A walled square of 40 by 40 cells with the player in the middle. A row takes 41 characters with
// its line break, so index 41 * 40 / 2 + 20 = 840 is row 20, column 20.
std::string arena()
{
    constexpr int cells = 40;
    const std::string wall(cells, '#'), floor = '#' + std::string(cells - 2, '.') + '#';
    std::string map = wall + "\n";
    for (int row = 2; row < cells; ++row)
        map += floor + "\n";
    map[(cells + 1) * cells / 2 + cells / 2] = 'P';
    return map + wall;
}

double frame_with(int ghouls)
{
    constexpr int frames_to_gather = 300, runs = 601;
    // A fixed seed puts the ghouls in the same places on each run.
    random_source random(17);
    scene room(arena());
    set_drawing(false);
    for (int i = 0; i < ghouls; ++i) {
        const point place = local_player()->position() + step_towards(random.real(360), random.real(40, 160));
        create(kind_by_name("enemy_ghoul"), place);
    }
    // Heals the player before the step, because a dead one would end the chase that is being
    // timed.
    const auto frame = [&] {
        player& prey = *local_player();
        prey.hp = prey.hp_max = 1e6;
        prey.wound = 0;
        prey.bleed = 0;
        room.step();
    };
    for (int i = 0; i < frames_to_gather; ++i)
        frame();
    const double median = median_milliseconds(frame, runs);
    // A figure counts only if the whole horde is still after a living player at the end.
    for (const npc& ghoul : each_npc())
        if (ghoul.target.id() != player_get_local() || local_player()->state == player_state::dead)
            trace_error("The horde has lost its prey.");
    return median;
}

}

int main()
{
    begin_benchmark();
    const double horde = frame_with(300);
    print_figure("horde.frame", horde, "ms");
    // Twice the ghouls: a ratio of 2 means that the cost grows evenly with their number, and 4
    // that it grows with its square.
    print_figure("horde.growth ratio", frame_with(600) / horde, "");
}
