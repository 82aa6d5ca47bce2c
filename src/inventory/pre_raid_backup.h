#pragma once

// Before a raid everything goes along and only what is not at risk stays in the slot; afterwards what came home replaces it.
void inventory_handle_pre_raid_backup(bool going, bool survived = true);
double inventory_get_total_value();
bool inventory_category_exists(const char* category);
