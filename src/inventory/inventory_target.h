#pragma once
// The database that holds what the player carries: "pre_raid" in the hub, "raid" on a raid. On a raid the slot is not saved
// when databases close, so that its file keeps the state of the departure.

#include <string>

const std::string& inventory_target_db();
void inventory_set_target_db_to_pre_raid();
void inventory_set_target_db_to_raid();
