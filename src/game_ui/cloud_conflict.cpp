#include "game_ui/cloud_conflict.h"

#include "core/log.h"
#include "foundation/cloud_sync.h"
#include "ui/layers.h"

void resolve_cloud_conflict(const std::string& choice)
{
    if (choice != "delete" && choice != "keep")
        trace_error("Cloud resolution \"", choice, "\" not supported");
    if (!uiDefaultOnion().LayerExists(key("cloud conflict")))
        return trace("Cannot resolve cloud conflict right now");
    if (database_cloud_conflict() == cloud_conflict::none)
        return trace("No conflict to resolve");
    trace("Cloud conflict resolution is \"", choice, "\"");
    db_cloud_sync_all(choice == "delete" ? cloud_sync_mode::take_cloud : cloud_sync_mode::keep_local);
    db_cloud_sync_step();  // begins the work; the menu calls it again in each frame until it is done
}
