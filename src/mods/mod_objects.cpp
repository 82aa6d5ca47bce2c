/*
 * Ties the mod system to the handlers of an instance: its creation loads the mods, its steps drive
 * their timers, and the start of `mod_room` sets up the room that was asked for.
 */
#include "mods/mod_objects.h"

#include "core/find.h"
#include "engine/world/rooms.h"
#include "foundation/helpers.h"
#include "mods/mod_data.h"
#include "mods/mod_errors.h"
#include "mods/mod_runtime.h"
#include "mods/mod_timers.h"

namespace {

constinit kind_ref plain_kind{"mod_generic"}, solid_kind{"mod_generic_solid"};

}

void mods::on_create() { mods_load(); }
void mods::on_step() { mods_timers_step(); }

void mods::on_room_start()
{
    known_mods& known = mods_known();
    if (known.room_to_load.empty() || current_room_name() != mod_room)
        return;
    // Cleared before the script runs, so the request is served once and a new one made by the
    // script survives.
    const std::string name = std::exchange(known.room_to_load, {});
    const mod_callback* found = find_in(known.Mods_Rooms, name);
    if (!found)
        return;
    // A copy, as the script may change `Mods_Rooms` while it runs.
    const mod_callback set_up = *found;
    const std::string label = name + " room";
    if (const auto error = mods_run(set_up, label))
        mods_report_failure(set_up.context.get(), label, concat("failed to run the room, \"", name, "\"."), *error);
}

bool mods_is_own_object(const instance& object) { return object.kind() == plain_kind || object.kind() == solid_kind; }

void mods_destroy_own_objects()
{
    destroy_all(plain_kind, farewell::quiet);
    destroy_all(solid_kind, farewell::quiet);
}
