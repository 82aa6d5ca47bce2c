#pragma once
// The ways out of a played room. Only `game/` can leave for a map or end a raid, and the lower folders can't include its headers.
// When the game starts up, `game/` stores its functions here. Until then these calls do nothing.

#include "world/location.h"

enum class raid_end { died, extracted, story_told };
struct room_exits {
    // Starts a raid on that map. With `skip_backup` the present raid goes on there.
    void (*go_to_map)(area_id area, bool skip_backup) = [](area_id, bool) {};
    void (*end_raid)(raid_end how) = [](raid_end) {};  // shows the result screen
};
room_exits& the_exits();
