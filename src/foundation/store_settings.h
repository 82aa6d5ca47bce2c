#pragma once
// Lets the store's backend keep data in the database "local settings", such as achievements that its server hasn't confirmed.

#include <optional>
#include <string>

void lend_local_settings_to_platform();

// The name of the database that is open (see save_database.h); none when none is.
std::optional<std::string> db_open_alias();
