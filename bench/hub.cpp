// What a frame in the bunker costs the processor: the logic alone, then with everything that is drawn, as calls and not as
// pixels.

#include "engine/world/frame.h"
#include "game/saves/save_slots.h"
#include "measure.h"
#include "running_game.h"
#include "world/location.h"

int main()
{
    begin_benchmark();
    running_game game;
    game.enter_menu();
    saveslot_new();
    if (!game.reach(hub_room))
        return 1;
    game.step(60);
    constexpr int frames = 100;
    const auto frame_time = [&](bool drawn) {
        set_drawing(drawn);
        return median_milliseconds([&] { game.step(frames); }) / frames;
    };
    print_figure("hub_logic", frame_time(false), "ms");
    print_figure("hub_frame", frame_time(true), "ms");
}
