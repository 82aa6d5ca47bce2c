/*
 * Reads templates from the room's spawning config, judges whether they can be used, and creates
 * the NPCs of a group. The config entry is read anew at each call, even for each member.
 * `ai_roaming_spawn_group` makes the group and finds the spawn points, then adds its members one
 * at a time through `ai_roaming_spawn_member`.
 */
#include "ai/roaming/templates.h"

#include "ai/roaming/places.h"
#include "core/random.h"
#include "mods/mod_errors.h"
#include "npc/actors/npc_setup.h"
#include "npc/data/npc_references.h"
#include "quests/quest_state.h"
#include "world/families.h"

using namespace ai;

namespace {

bool ai_roaming_object_name_is_npc(std::string_view name)
{
    const kind_id kind = kind_by_name(name);
    return kind && is_a(kind, family::npc_parent);
}

npc& ai_roaming_template_create_npc(const roaming_template& kind, point at)
{
    // An `npc_id` wins when both names are set. `ai_roaming_template_can_be_created` chooses in
    // the same order, so the two must change together.
    return kind.npc_id.empty() ? create_as<npc>(kind_by_name(kind.object), at) : npc_create_by_id(kind.npc_id, at);
}

}

roaming_template ai_roaming_template(std::string_view name)
{
    const value entry = ai_roaming_state().config.spawning["templates"][name];
    return {
        .object = std::string(entry["object"].text()),
        .npc_id = std::string(entry["npc_id"].text()),
        .members = whole_up_to(ai_roaming_field(entry, "members", 1, 1), most_group_members),
        .requires_quests_complete = ai_roaming_names(entry["requires_quests_complete"]),
        .unique = entry["unique"].boolean(false),
        .can_arrive = entry["can_arrive"].boolean(true),
    };
}

bool ai_roaming_template_is_unlocked(const roaming_template& kind)
{
    // An empty list passes, so a template that names no quests is unlocked from the start.
    return std::ranges::all_of(kind.requires_quests_complete, [](const std::string& quest) { return quest_is_complete(quest); });
}

bool ai_roaming_template_can_be_created(const roaming_template& kind)
{
    if (kind.npc_id.empty())
        return ai_roaming_object_name_is_npc(kind.object);
    if (!npc_get_exists(kind.npc_id))
        return false;
    // A record can exist and still have a broken reference, so this is a second test, reported at
    // each call.
    const std::string fault = npc_broken_reference(kind.npc_id);
    if (!fault.empty())
        mods_trace_error(join_text({"NPC \"", kind.npc_id, "\" can't roam: ", fault}));
    return fault.empty();
}

roaming_group& ai_roaming_spawn_group(std::string_view template_name, point at)
{
    roaming_group& group = ai_roaming_group_create(template_name);
    const std::vector<point> spawn_points = ai_roaming_spawn_points(at);
    for (int left = ai_roaming_template(template_name).members; left > 0; --left)
        ai_roaming_spawn_member(group, spawn_points);
    return group;
}

member_ref ai_roaming_spawn_member(roaming_group& group, const std::vector<point>& spawn_points)
{
    // The pick is dereferenced, so there must be at least one point. Points aren't used up: two
    // members may draw the same one.
    const point place = *game_random().pick(spawn_points);
    return ai_roaming_group_add_member(group, ai_roaming_template_create_npc(ai_roaming_template(group.template_name), place));
}
