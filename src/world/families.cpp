/*
 * Declares object kinds in a table whose rows join shared properties to names separated by blanks,
 * and hands the table out as a folder. A row's `.parent` names a kind from the first row:
 * "light_natale_parent" belongs to "light".
 */
#include "world/families.h"

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    {{}, "decor_parent npc_parent player_parent chest_general light"},
    {{.sprite = "s_bullet_regular"}, "bullet_parent"},  // for bullets that have no picture of their own
    {{}, "grenade_parent hub_parent base_parent speaker_parent door_parent"},
    {marker_row, "spawner_chest_parent enemy_spawner_parent deserialize_parent indoor_specific_parent quest_object_parent"
             " quest_approach_parent interact_parent anomaly_fire_parent anomaly_gas_parent editor_fence_parent"},
    {{.parent = "decor_parent", .sprite = "none", .mask = "s_solid", .barrier = true}, "solid solid_can_see"},
    {{.parent = "decor_parent"}, "anomaly_emitter_parent"},
    {{.parent = "npc_parent"}, "npc_human_parent enemy_mutant_parent"},
    {{.parent = "light"}, "light_natale_parent"},
};
// clang-format on

}

const game_folder& world_folder()
{
    // Static, so the returned reference stays valid for the whole run.
    static constexpr game_folder folder{
        .kinds = kinds,
    };
    return folder;
}
