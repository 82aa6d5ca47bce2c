#include "crafting/tracking.h"

#include "core/log.h"

bool item_is_tracked(item_id)
{
    NOT_BUILT("tracked materials");
    return false;
}
