#pragma once
// The scripts that mods have set for the events of objects and weapons. The next load removes all of them.

#include "mods/mod_data.h"

// clang-format off
constexpr std::string_view object_event_names[] = {
    "create_event", "step_begin_event", "step_normal_event", "step_end_event",
    "draw_normal_event", "draw_end_event", "destroy_event", "cleanup_event",
};
constexpr std::string_view weapon_event_names[] = {"bullet_spawn", "weapon_fire", "weapon_reload"};
// clang-format on
std::optional<object_event> object_event_by_name(std::string_view name);
std::optional<weapon_event> weapon_event_by_name(std::string_view name);

// The scripts of one event. A mod sets `single`, which replaces the one before, or adds to the list. `single` runs first.
struct mod_scripts {
    mod_callback single;
    std::vector<mod_callback> add_callbacks;
};
void mods_set_script(mod_scripts& scripts, const value& code);  // for the current mod
void mods_add_script(mod_scripts& scripts, const value& code);

struct ObjectData {
    key object_id;
    kind_id object_type;
    std::array<mod_scripts, std::size(object_event_names)> events;  // change them through mods_object_scripts
};
ObjectData* mods_find_object(key object_id);  // null for an unknown one
// Without a type, its kind is `mod_generic`. An object with the same id is replaced.
ObjectData& mods_add_object(key object_id, kind_id object_type = {});
mod_scripts& mods_object_scripts(ObjectData& object, object_event event);

instance& mods_spawn_object(const ObjectData& object, point place);  // at depth 0; its create script can read its id
key mods_object_id_of(const instance& self);

// Returns the instance on which functions such as `DrawSelf` act. It is the one of the `with` around the call, else the one
// whose object script is running, else null.
instance* mods_context_instance(const value& self);

mod_scripts& mods_weapon_scripts(key weapon, weapon_event event);
void mods_copy_weapon_scripts(key from, key to);

void mods_forget_scripts();
