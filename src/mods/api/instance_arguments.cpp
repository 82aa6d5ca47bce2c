/*
 * Checks what a script asks for before the engine gets it. The helpers raise an error in the
 * script where they can't give a result, so their callers go on without a test of their own.
 * Creation takes two steps: object_argument finds the kind, and allow_new_instance decides whether
 * another one may exist.
 */
#include "mods/api/instance_arguments.h"

#include "core/text.h"
#include "foundation/helpers.h"
#include "mods/api/mod_arguments.h"
#include "mods/mod_host.h"
#include "mods/mod_scripts.h"
#include "script/host_calls.h"
#include "world/families.h"

namespace {

// The largest numbers of instances of one kind, including those of the game. They keep the game running when a script creates
// instances in an endless loop.
constexpr int most_instances = 10'000, most_npcs = 500;

// These two skip the tests for a forbidden kind and for the place, but not the limit on the number
// of instances.
constinit kind_ref plain_object{"mod_generic"}, solid_object{"mod_generic_solid"};

// The game creates these itself, and would fail with a second one.
constexpr std::string_view made_by_the_game =
    "player_parent player_room_spawn camera controller main_menu exit_screen loading_map map_generator ground_mist dense_wood "
    "prologue minimap sound_controller particles_controller light_controller shader_controller meteo_controller";

}

bool scripts_may_create(kind_id kind)
{
    // The list is split once, at the first call, and kept.
    static const std::vector<std::string_view> names = split_words(made_by_the_game);
    // The test is is_a and not equality, so kinds derived from a listed one are refused as well.
    return mods_may_touch(kind)
        && std::ranges::none_of(names, [&](std::string_view name) { return is_a(kind, kind_by_name(name)); });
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
    if (!is_of_mods && !scripts_may_create(kind))
        script_raise(concat("scripts can't create the object '", name, "'"));
    // A controller, even a sleeping one, is the sign that the game is in the hub or on a raid.
    if (!is_of_mods && !exists(family::controller, who::asleep_too))
        script_raise(concat("the object '", name, "' can be created only in the hub and on a raid"));
    // NPCs share one limit, the others are counted by kind: 300 of one NPC and 200 of another
    // reach 500, and the next is refused. The new instance isn't counted yet, hence `>=`: with 499
    // there is room for one more.
    const bool too_many = is_a(kind, family::npc_parent) ? count(family::npc_parent, who::asleep_too) >= most_npcs
                                                         : count(kind, who::asleep_too) >= most_instances;
    if (too_many)
        script_raise(concat("there are too many instances to create another '", name, "'"));
}
