#include "mods/mod_objects.h"

#include "engine/world/rooms.h"
#include "foundation/helpers.h"
#include "mods/mod_data.h"
#include "mods/mod_errors.h"
#include "mods/mod_runtime.h"
#include "mods/mod_timers.h"

void mods::on_create() { mods_load(); }
void mods::on_step() { mods_timers_step(); }

void mods::on_room_start()
{
    known_mods& known = mods_known();
    if (known.room_to_load.empty() || current_room_name() != mod_room)
        return;
    const std::string name = std::exchange(known.room_to_load, {});
    const auto found = known.Mods_Rooms.find(name);
    if (found == known.Mods_Rooms.end())
        return;
    const mod_callback set_up = found->second;
    const std::string label = name + " room";
    if (const auto error = mods_run(set_up, label))
        mods_report_failure(set_up.context.get(), label, concat("failed to run the room, \"", name, "\"."), *error);
}

void mod_generic::on_create() { mods_object_perform_event(*this, object_event::create); }
void mod_generic::on_begin_step() { mods_object_perform_event(*this, object_event::step_begin); }
void mod_generic::on_step() { mods_object_perform_event(*this, object_event::step_normal); }
void mod_generic::on_end_step() { mods_object_perform_event(*this, object_event::step_end); }

void mod_generic::on_draw() const
{
    if (!mods_object_perform_event(*this, object_event::draw_normal))
        draw_self();
}

void mod_generic::on_draw_end() const { mods_object_perform_event(*this, object_event::draw_end); }
void mod_generic::on_destroy() { mods_object_perform_event(*this, object_event::destroy); }
void mod_generic::on_clean_up() { mods_object_perform_event(*this, object_event::cleanup); }
