#include "mods/api/instance_arguments.h"

#include "foundation/helpers.h"
#include "mods/api/mod_arguments.h"
#include "mods/mod_host.h"
#include "mods/mod_scripts.h"
#include "script/host_calls.h"
#include "world/families.h"

namespace {

// Of one kind, the game's own included. A script that spawns without end would else leave a game that can't reach its next frame.
constexpr int most_instances = 10'000, most_npcs = 500;

constinit kind_ref plain_object{"mod_generic"}, solid_object{"mod_generic_solid"};

// What else there is runs the game, or is one of a kind that the room sets up.
kind_filter things_of_the_world()
{
    return {family::decor_parent, family::solid, family::solid_can_see, family::npc_parent, family::chest_general};
}

}

kind_id object_argument(arguments given, std::size_t index)
{
    const kind_id kind = mods_kind_of(argument(given, index));
    if (!kind)
        refuse_argument(given, index, "an object");
    return kind;
}

instance& context_instance(const value& self)
{
    instance* const current = mods_context_instance(self);
    if (!current)
        script_raise("there is no current instance: call this in an object's script, or inside 'with'");
    return *current;
}

void allow_new_instance(kind_id kind)
{
    const std::string& name = facts_of(kind).name;
    const bool is_of_mods = kind == plain_object || kind == solid_object;
    if (!mods_may_touch(kind))
        script_raise(concat("scripts can't create the object '", name, "'"));
    if (!is_of_mods && !exists(family::controller, who::asleep_too))
        script_raise(concat("the object '", name, "' can be created only in the hub and on a raid"));
    const bool too_many = is_a(kind, family::npc_parent) ? count(family::npc_parent, who::asleep_too) >= most_npcs
                                                         : count(kind, who::asleep_too) >= most_instances;
    if (too_many)
        script_raise(concat("there are too many instances to create another '", name, "'"));
}
