#pragma once
// Checks a mod's folder in "Mods" before it is published in the workshop.

#include "core/value.h"

#include <string>

std::string local_mod_folder(const std::string& name);  // its path; empty for a path, a hidden folder or no name

// Returns the first thing that is missing in the folder, as {value, error}: a number and a text. They are 0 and ""
// when it is complete.
value ugc_pre_check(const std::string& folder);

// True when the folder's "meta.ini" names this player's account as the owner, or no owner at all. -1 when there is no folder,
// -2 when there is no "meta.ini", and -3 when it names another account. The workshop itself checks the owner too.
value ugc_check_owner(const std::string& folder);
bool mod_may_be_own(const std::string& folder);  // false when it names another account as the author
