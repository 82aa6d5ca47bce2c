#include "player/camera.h"
#include "player/input/gamepad_service.h"
#include "player/player_kinds.h"
#include "world/game_folder.h"

function_table player_functions();

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    // The player and the arms that hold items
    {{.parent = "player_parent"}, "player player_puppet"},
    {marker_row, "player_room_spawn"},
    {{}, "arms_drink arms_eat arms_smoke arms_guitar arms_scientist_working arms_grenade"},
    {{.sprite = "none"}, "camera"},
    {{.sprite = "none", .persistent = true}, "gamepad"},
};
// clang-format on

// clang-format off
constexpr kind_class classes[] = {
    {"camera", class_of<player_camera>},
    {"gamepad", class_of<gamepad>},
    {"player", class_of<player_local>},
    {"player_room_spawn", class_of<player_room_spawn>},
};
// clang-format on

constexpr function_table (*screen_functions[])() = {
    player_functions,
};

constexpr auto no_player = [] { NOT_BUILT("what the player does besides walking"); };

constexpr unbuilt_functions unbuilt[] = {
    {no_player, neutral::nothing, "Sleep PlayerStateSetMove PlayerActionOpenInventory PlayerActionOpenMinimap"},
};

constexpr gamedata_usage usages[] = {
    {.name = "gamepad"},
};

}

const game_folder& player_folder()
{
    static constexpr game_folder folder{
        .kinds = kinds,
        .classes = classes,
        .never_culled = "camera",
        .never_asleep = "gamepad",
        .screen_functions = screen_functions,
        .unbuilt = unbuilt,
        .usages = usages,
    };
    return folder;
}
