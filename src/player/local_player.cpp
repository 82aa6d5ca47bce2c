#include "player/local_player.h"

#include "core/log.h"

instance_id player_get_local()
{
    NOT_BUILT("the local player");
    return {};
}
