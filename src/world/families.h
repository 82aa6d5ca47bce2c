#pragma once
// The kinds that many folders look for: the parents of the kind families, and single ones such as the controller.

#include "engine/world/kinds.h"
#include "world/game_folder.h"

namespace family {
inline constinit kind_ref decor_parent{"decor_parent"}, solid{"solid"}, solid_can_see{"solid_can_see"};
inline constinit kind_ref player_parent{"player_parent"}, player{"player"};
inline constinit kind_ref npc_parent{"npc_parent"}, npc_human_parent{"npc_human_parent"},
    enemy_mutant_parent{"enemy_mutant_parent"};
inline constinit kind_ref chest_general{"chest_general"}, door_parent{"door_parent"}, hub_parent{"hub_parent"};
inline constinit kind_ref bullet_parent{"bullet_parent"}, grenade_parent{"grenade_parent"}, light{"light"};
inline constinit kind_ref controller{"controller"}, main_menu{"main_menu"}, exit_screen{"exit_screen"},
    loading_map{"loading_map"};
}

const game_folder& world_folder();  // declares the parent kinds; other folders give them their classes
