#pragma once
// The store's backend keeps what it still owes its server in the database "local settings".

#include <optional>
#include <string>

void lend_local_settings_to_platform();

// The database that the cursor is open on.
std::optional<std::string> db_open_alias();
