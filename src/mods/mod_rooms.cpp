/*
 * Keeps the set-up function of each mod room under the room's name, and enters a room by noting
 * that name before it starts the one shared empty room.
 */
#include "mods/mod_rooms.h"

#include "core/log.h"
#include "engine/world/rooms.h"
#include "mods/api/mod_api.h"
#include "mods/api/mod_arguments.h"
#include "mods/mod_data.h"
#include "mods/mod_runtime.h"

void RoomCreate(const std::string& name, const value& set_up)
{
    const mod_callback code{mods_as_function(function_or_empty(set_up)), ref<ModData>(mods_current())};
    // `emplace` leaves an existing room as it is, so a second creation only brings the report.
    if (!mods_known().Mods_Rooms.emplace(name, code).second)
        mods_report_misuse("tried to create a room that already exists, \"" + name + "\"");
}

void RoomGoto(const std::string& name)
{
    if (!mods_known().Mods_Rooms.contains(name)) {
        mods_report_misuse("tried to get a room that does not exists, \"" + name + "\"");
        return;
    }
    trace("Going to mod room, \"", name);
    mods_known().room_to_load = name;
    go_to_room(mod_room);
}
