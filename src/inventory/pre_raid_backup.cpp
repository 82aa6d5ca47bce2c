#include "inventory/pre_raid_backup.h"

#include "core/log.h"

void inventory_handle_pre_raid_backup(bool, bool) { NOT_BUILT("what is at risk on a raid"); }

double inventory_get_total_value()
{
    NOT_BUILT("the value of what the player carries");
    return 0;
}

bool inventory_category_exists(const char*)
{
    NOT_BUILT("looking for items of a category");
    return false;
}
