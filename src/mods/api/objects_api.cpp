/*
 * Gives mod scripts the functions that create objects, attach scripts to their events and spawn
 * them. An id leads to the ObjectData kept by the mod host, and an event name leads from there to
 * that event's mod_scripts, which hold one script of their own and a list of added ones. Unknown
 * ids and events are reported by the lookup helpers, which then return null; the callers only have
 * to test for null and give the script an empty value. Changes are made directly in the host's
 * data, so nothing has to be written back.
 */
#include "mods/api/mod_api.h"

#include "foundation/helpers.h"
#include "mods/api/instance_arguments.h"
#include "mods/api/mod_arguments.h"
#include "mods/mod_errors.h"
#include "mods/mod_scripts.h"

namespace {

constexpr std::size_t most_added_scripts = 1000;  // for one event of an object; all may run for each instance in each frame

// Shared by the functions here, so that an id is read and checked in the same way whether it is
// being created, looked up or tested.
key id_argument(arguments given) { return key(name_argument(given, 0)); }

// Returns null for an unknown id, and reports it as 'tried <doing> an object with the id...'.
ObjectData* known_object(arguments given, std::string_view doing, std::string_view is_missing = "does not exist")
{
    const key id = id_argument(given);
    ObjectData* const object = mods_find_object(id);
    if (!object)
        mods_report_misuse(concat("tried ", doing, " an object with the id, \"", id, "\", that ", is_missing, "."));
    return object;
}

// A missing argument becomes an empty text, which then fails the lookup of the event or the type.
// The script gets the message for an unknown name, with "" in it.
std::string text_or_empty(arguments given, std::size_t index)
{
    return argument(given, index).is_undefined() ? "" : name_argument(given, index);
}

// Two lookups, each with its own report: first the object, then the event. The two phrases fill in
// those messages, so they have to fit before "an object with the id" and "the event". The pointer
// leads into the object's own data and not to a copy.
mod_scripts* known_scripts(arguments given, std::string_view doing_to_object, std::string_view doing_to_event)
{
    ObjectData* const object = known_object(given, doing_to_object);
    if (!object)
        return nullptr;
    const std::string name = text_or_empty(given, 1);
    if (const std::optional<object_event> event = object_event_by_name(name))
        return &mods_object_scripts(*object, *event);
    mods_report_misuse(concat("tried ", doing_to_event, " the event, \"", name, "\", this event does not exist."));
    return nullptr;
}

// A second creation leaves the existing object with its type and scripts untouched. The script
// gets the same empty answer in both cases, so it has to ask ObjectExists if it needs to know.
value create_object(const value&, arguments given)
{
    const key id = id_argument(given);
    if (mods_find_object(id))
        mods_trace_error(concat("Mod \"", mods_current_name(), "\" tried creating an object with the id, \"", id,
                             "\", an object with that name already exists."),
            false);
    else
        mods_add_object(id);
    return {};
}

value set_object_script(const value&, arguments given)
{
    mod_scripts* const scripts = known_scripts(given, "modifying the events of", "modifying");
    if (!scripts)
        return {};
    // The last argument says whether the event already has a script of its own. It has to be read
    // before mods_set_script puts the new one in its place.
    expect_function(given, 2, bool(scripts->single.func));
    mods_set_script(*scripts, function_or_empty(argument(given, 2)));
    return true;
}

value add_object_script(const value&, arguments given)
{
    mod_scripts* const scripts = known_scripts(given, "adding an event to", "adding");
    if (!scripts)
        return {};
    // The limit counts only the added scripts, not the event's own. With 999 in the list one more
    // is accepted; with 1000 the call is refused and the list stays as it is.
    if (scripts->add_callbacks.size() >= most_added_scripts)
        return mods_report_misuse(concat("tried adding more than ", most_added_scripts, " scripts to one event."));
    expect_function(given, 2);
    mods_add_script(*scripts, function_or_empty(argument(given, 2)));
    return true;
}

value set_type(const value&, arguments given)
{
    ObjectData* const object = known_object(given, "modifying the object type of");
    if (!object)
        return {};
    // The type may be written as a bare name, which arrives as a kind, or as text. The kind is
    // turned back into its name, so mod_generic_solid and "mod_generic_solid" meet the same
    // comparison below. A missing type becomes "" and is refused there.
    const kind_id bare_name = kind_of_value(argument(given, 1));
    const std::string type = bare_name ? facts_of(bare_name).name : text_or_empty(given, 1);
    // Only these two types are accepted, even though kind_by_name could be asked for others.
    if (type != "mod_generic" && type != "mod_generic_solid")
        return mods_report_misuse(concat("tried to set the object type to a non-existing object type, \"", type, "\"."));
    // ObjectSpawn reads this type from the object when it is called, so a mod should set it before
    // the first spawn.
    object->object_type = kind_by_name(type);
    return true;
}

// The position is read before the allowance is asked for, and the allowance before the instance is
// made, so a refusal at either step creates nothing.
value spawn_object(const value&, arguments given)
{
    const ObjectData* const object = known_object(given, "spawning", "doesn't exist");
    if (!object)
        return {};
    const point place = point_argument(given, 1);
    allow_new_instance(object->object_type);
    return mods_spawn_object(*object, place).id();
}

// Uses the plain lookup and not known_object, because asking for an unknown id is no misuse and
// mustn't be reported.
value object_exists(const value&, arguments given) { return mods_find_object(id_argument(given)) != nullptr; }

// clang-format off
constexpr mod_function object_functions[] = {
    {"ObjectCreate(id)", "Makes an object of the type \"mod_generic\", without scripts. An id that is taken is refused, with a line in the log.", create_object},
    {"ObjectExists(id)", "True when a mod made an object with this id, or it is the name of a game object that scripts know.", object_exists},
    {"ObjectSetType(id, type = \"\")", "\"mod_generic\", or \"mod_generic_solid\" for one that stands in the way like a wall: 16 x 16 pixels of it, whatever it looks like, unless you give it a larger sprite as its `mask_index`.", set_type},
    {"ObjectSetScript(id, event = \"\", function)", "Sets the event's own script, in place of the one before, also of another mod.", set_object_script},
    {"ObjectAddScript(id, event = \"\", function)", "Adds a script that runs after the event's own and those added before. Prefer it for the game's objects.", add_object_script},
    {"ObjectSpawn(id, x, y)", "Creates an instance at depth 0, runs its create scripts and gives it. It ends with the room, and sleeps far from the player on a raid.", spawn_object},
};
// clang-format on

}

extern constexpr mod_api_family objects_api{"Objects",
    "An object is an id with scripts for its events: \"create_event\", \"step_begin_event\", \"step_normal_event\", "
    "\"step_end_event\", \"draw_normal_event\", \"draw_end_event\", \"destroy_event\" and \"cleanup_event\". Each script gets the "
    "instance as its argument. An instance of a mod's object shows its `sprite_index` unless it has a draw script. The player and "
    "the NPCs run the scripts under the name of their very own object, such as \"player\" or \"enemy_zombie\".",
    object_functions};
