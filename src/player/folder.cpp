/*
 * Describes the player's part of the game to the code that loads it: the object kinds, the class
 * behind each of them, and the kinds exempt from culling or sleep. The tables are constants, and
 * player_folder() hands them out together in one record.
 */
#include "player/camera.h"
#include "player/debug_camera.h"
#include "player/input/gamepad_service.h"
#include "player/player_ghost.h"
#include "player/player_kinds.h"
#include "player/sleep.h"
#include "world/game_folder.h"

// Only its address goes into the table of screen functions below; nothing here calls it.
function_table player_functions();

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    // The player and the arms that hold items
    {{.parent = "player_parent"}, "player player_puppet"},
    {marker_row, "player_room_spawn"},
    {{.sprite = "none"}, "camera player_ghost"},
    {{.sprite = "none", .persistent = true}, "gamepad"},
};
// clang-format on

// clang-format off
constexpr kind_class classes[] = {
    {"camera", class_of<player_camera>},
    {"camera_test", class_of<camera_test>},
    {"gamepad", class_of<gamepad>},
    {"player", class_of<player_local>},
    {"player_ghost", class_of<player_ghost>},
    {"player_puppet", class_of<player_puppet>},
    {"sleep_fade", class_of<sleep_fade>},
    {"player_room_spawn", class_of<player_room_spawn>},
};
// clang-format on

constexpr function_table (*screen_functions[])() = {
    player_functions,
};

constexpr gamedata_usage usages[] = {
    {.name = "gamepad"},
};

}

const game_folder& player_folder()
{
    // Static because the caller gets a reference, which has to stay valid after the return.
    static constexpr game_folder folder{
        .kinds = kinds,
        .classes = classes,
        .never_culled = "sleep_fade camera_test camera player_ghost",
        .never_asleep = "gamepad",
        .screen_functions = screen_functions,
        .usages = usages,
    };
    return folder;
}
