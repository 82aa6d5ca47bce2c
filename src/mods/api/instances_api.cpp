/*
 * Lets scripts create instances, find them and test whether they would overlap. What a script
 * names can be an object of the game, an object of a mod or a single instance, and the functions
 * differ in which of these they take. Results go back as ids and not as references to the
 * instances. Only create_instance changes the world.
 */
#include "mods/api/mod_api.h"

#include "engine/space/collision.h"
#include "foundation/helpers.h"
#include "mods/api/instance_arguments.h"
#include "mods/api/mod_arguments.h"
#include "mods/mod_host.h"
#include "mods/mod_scripts.h"
#include "npc/actors/human.h"
#include "script/host_calls.h"
#include "world/location.h"

namespace {

value create_instance(const value&, arguments given)
{
    const point place = point_argument(given, 0);
    const kind_id kind = object_argument(given, 2);
    // This has to come before the creation, as create itself is given no limits here. The test for
    // a drawn rank below is stricter than the one inside: such a kind is refused in the hub too.
    allow_new_instance(kind);
    if (has_drawn_tier(kind) && !is_in_raid())
        script_raise(concat("the object '", facts_of(kind).name, "' can be created only on a raid, which draws its rank"));
    return create(kind, place, 0).id();
}

value instance_exists(const value&, arguments given)
{
    const value named = argument(given, 0);
    // An instance is asked for itself, anything else is taken as an object, for which one instance
    // is enough.
    return named.is_instance() ? exists(named.instance()) : exists(mods_kind_of(named));
}

value all_instances(const value&, arguments given)
{
    // The array is a snapshot of ids. Instances that are created later don't appear in it, and one
    // that is in it may be gone when the script gets to it.
    const auto found = make_ref<array>();
    for (const instance& member : each(mods_kind_of(argument(given, 0))))
        found->push(member.id());
    // The work counted for the script grows with the result: a list of 200 costs twice as much as
    // one of 100.
    script_count_work(found->size() * sizeof(value));
    return found;
}

// Objects of mods are instances of a game kind, and several of them can have the same one. So the
// kind narrows the search and the object's id decides. An empty id means that there is none.
instance_id first_with_id(const ObjectData& object)
{
    for (const instance& member : each(object.object_type))
        if (mods_object_id_of(member) == object.object_id)
            return member;
    return {};
}

value first_instance(const value&, arguments given)
{
    const std::string name = name_argument(given, 0);
    // Names of the game win: a mod's object whose id equals the name of a game object isn't found
    // here. The mod's objects are searched only when no kind has the name.
    if (const kind_id kind = kind_by_name(name))
        return field_value(handle<>(first(kind)));
    const ObjectData* const object = mods_find_object(key(name));
    // An unknown id and a known object without instances give the same answer, an empty id.
    return field_value(object ? first_with_id(*object) : instance_id{});
}

value object_name(const value&, arguments given) { return facts_of(object_argument(given, 0)).name; }

value place_meeting(const value& self, arguments given)
{
    // This raises an error when there is no current instance, so the rest can rely on one.
    const instance& moved = context_instance(self);
    const point place = point_argument(given, 0);
    // An object is tried first and matches any of its instances. What isn't an object is then
    // looked up as a single instance.
    if (const kind_id kind = mods_kind_of(argument(given, 2)))
        return overlap_at(moved, place, kind) != nullptr;
    const instance* const other = find_instance(argument(given, 2));
    // The current instance is left out, as it would often overlap its own old place after a small
    // step. A missing or inactive instance gives false.
    return other && other != &moved && other->is_active() && overlaps_at(moved, place, *other);
}

// clang-format off
constexpr mod_function instance_functions[] = {
    {"InstanceCreate(x, y, object)", "Creates an instance of a game object at depth 0 and gives it. The player and what runs the game can't be "
        "created, and the game's objects only in the hub and on a raid.", create_instance},
    {"InstanceExists(instance_or_object)", "True when the instance exists, or any of the object or of one derived from it.", instance_exists},
    {"ObjectGetAllInstances(object)", "A new array with every instance of the object and of those derived from it. It takes an object, not a mod's id.", all_instances},
    {"GetInstanceOfObject(name)", "The first instance of the game object with that name, or else of the mod's object with that id; -1 when there is none.", first_instance},
    {"ObjectGetName(object)", "The object's name. The object of an instance is its field `kind`.", object_name},
    {"PlaceMeeting(x, y, object_or_instance)", "True when the current instance, were it on that point, would overlap the other. It doesn't move.", place_meeting},
    {"InstanceContext()", "Always `undefined`. An object's script gets its instance as its argument.", [](const value&, arguments) { return value(); }},
};
// clang-format on

}

extern constexpr mod_api_family instances_api{"Instances",
    "Write a game object by its bare name: `InstanceExists(enemy_zombie)`. The current instance is that of the `with` around the "
    "call, or else the one whose script runs. On a raid, instances far from the player sleep, and these functions don't see them. "
    "The trees, benches and other scenery of a map that stand still and block no way are no instances once the map is built.",
    instance_functions};
