#pragma once
// Folders of mods in "Mods", looked at before they go to the workshop.

#include "core/value.h"

#include <string>

std::string local_mod_folder(const std::string& name);  // empty for a name that is not one plain part of a path

// What the folder lacks: {value, error}, 0 and "" when it is complete.
value ugc_pre_check(const std::string& folder);

// True when the folder names no owner or this player, by the account's id and name; -1 without the folder, -2 without its
// "meta.ini", -3 when it belongs to another account. The workshop has the last word.
value ugc_check_owner(const std::string& folder);
bool mod_may_be_own(const std::string& folder);  // unless it names another account
