/*
 * Maps the names of kinds to the classes that run them. behaviour_of searches the table for an
 * exact name and returns the class's entry, or null for a name that has none, so callers have to
 * allow for null.
 */
#include "game/kind_behaviours.h"

#include "environment/ambience.h"
#include "environment/light.h"
#include "environment/static_shadows.h"
#include "game/boot.h"
#include "game/controller.h"
#include "game/loading_screen.h"
#include "game/main_menu.h"
#include "game/raid_result.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/message_box.h"
#include "npc/standing_people.h"
#include "player/camera.h"
#include "player/gamepad_service.h"
#include "player/player.h"
#include "worldgen/decor.h"
#include "worldgen/entrance.h"
#include "worldgen/hub_things.h"
#include "worldgen/map_generator.h"

#include <algorithm>

namespace {

struct behaviour_row { std::string_view kind; behaviour body; };
// Several kinds may share a class, as decor_parent and hub_bush do. A kind should have one row:
// the search stops at the first match, and a second row for the same name would never be reached.
constexpr behaviour_row rows[] = {
    {"camera", class_of<player_camera>},
    {"controller", class_of<controller>},
    {"decor_parent", class_of<decor>},
    {"draw_something", class_of<draw_something>},
    {"exit_screen", class_of<exit_screen>},
    {"gamepad", class_of<gamepad>},
    {"hub_bush", class_of<decor>},
    {"hub_exit_sprite", class_of<hub_exit_sign>},
    {"hub_main_door", class_of<hub_main_door>},
    {"hub_parent", class_of<hub_thing>},
    {"indoor", class_of<entrance>},
    {"light", class_of<light>},
    {"light_general", class_of<light_general>},
    {"light_controller", class_of<light_controller>},
    {"loading_map", class_of<loading_map>},
    {"logo_screen", class_of<logo_screen>},
    {"main_menu", class_of<main_menu>},
    {"map_generator", class_of<map_generator>},
    {"mouse", class_of<crosshair>},
    {"npc_human_parent", class_of<standing_person>},
    {"object_shadow", class_of<object_shadow>},
    {"player", class_of<player>},
    {"player_room_spawn", class_of<player_room_spawn>},
    {"sound_controller", class_of<sound_controller>},
};

}

behaviour behaviour_of(std::string_view kind)
{
    // Goes through the rows one by one, so their order is free and needn't stay alphabetical.
    const auto found = std::ranges::find(rows, kind, &behaviour_row::kind);
    return found == std::end(rows) ? nullptr : found->body;
}
