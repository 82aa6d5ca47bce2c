// What mods cost: ten of them with a step script on each of 100 NPCs, and loading them.

#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "measure.h"
#include "modder.h"
#include "mods/mod_runtime.h"
#include "npc/actors/npc.h"
#include "scene.h"
#include "world/location.h"

namespace {

// Each script adds 1 to a ghoul's hp on a step, so that main can read from the hp whether the mods
// ran at all.
constexpr int mod_count = 10, npc_count = 100;
constexpr const char* script = R"(ObjectAddScript("enemy_ghoul", "step_normal_event", function (npc) { npc.hp = npc.hp + 1 }))";

// Starts the room afresh on each call, so that the runs with and without mods begin alike. The
// ghouls stand in a ten by ten grid, 20 apart, from (40, 40) to (220, 220), and 30 steps pass
// untimed before the median is taken.
double frame_time(scene& room)
{
    room.begin_anew();
    for (int i = 0; i < npc_count; ++i)
        create_as<npc>(kind_by_name("enemy_ghoul"), {40.0 + 20 * (i % 10), 40.0 + 20 * (i / 10)}).state = npc_state::dummy;
    room.step(30);
    return median_milliseconds([&] { room.step(); }, 601);
}

void go_to_menu(scene& room)
{
    go_to_room(menu_room);
    room.step();
}

}

int main()
{
    begin_benchmark();
    modder mods;
    std::string map = "P";
    for (int row = 0; row < 20; ++row)
        map += std::string(20, '.') + "\n";
    scene room(map);
    set_drawing(false);
    const double without = frame_time(room);

    go_to_menu(room);
    for (int i = 0; i < mod_count; ++i)
        mods.add("mod_" + std::to_string(i), script);
    const double load = median_milliseconds(mods_rebuild_data);
    const double refresh = median_milliseconds([&] { mods.load(); }, 3);
    const double with = frame_time(room);
    // Guards against a figure for mods that never ran. Ten scripts add 10 hp a step over 30 + 1 +
    // 601 = 632 steps, about 6320 in all, so less than 6000 means that some were missing.
    if (const std::string errors = mods.errors(); !errors.empty() || (*each_npc().begin()).hp < 6000)
        trace_error("The mods didn't run. ", errors);

    print_figure("mods.frame", with - without, "ms");
    print_figure("mods.load", load, "ms");
    print_figure("mods.refresh", refresh, "ms");
}
