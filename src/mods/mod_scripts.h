#pragma once
// The scripts that mods hang on objects and weapons. All of them go with the next load.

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

// The scripts of one event: the single one runs first.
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
ObjectData* mods_find_object(key object_id);                           // null for an unknown one
ObjectData& mods_add_object(key object_id, kind_id object_type = {});  // mod_generic without a type; replaces
mod_scripts& mods_object_scripts(ObjectData& object, object_event event);

instance& mods_spawn_object(const ObjectData& object, point place);  // at depth 0; it has its id in its create script
key mods_object_id_of(const instance& self);

// The instance that a function such as DrawSelf acts on: that of the `with` around the call, else the one whose object script
// runs, else null.
instance* mods_context_instance(const value& self);

mod_scripts& mods_weapon_scripts(key weapon, weapon_event event);
void mods_copy_weapon_scripts(key from, key to);

void mods_forget_scripts();
