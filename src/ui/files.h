#pragma once
// Screens are files below "ZU_vuvudad/ui/". Each is read and compiled once, when it is first needed, and run whenever it is
// opened.

#include "core/value.h"

#include <string>
#include <vector>

// What the file gives: its topmost element. Undefined, with a log line, when it failed while it ran. A file that can't be read or
// compiled, or gives no element, stops the game; ./check finds those.
value uiFileExecute(const std::string& path);

// Reads and compiles anew: a path, or a list of paths. False, with log lines that name file and place, when one failed.
bool uiFileLoad(const value& paths);
bool uiFileCheckForChanges(const std::string& path);  // whether it differs from what was loaded

// Every screen there is, so that none has to be compiled when it is first opened.
std::vector<std::string> ui_list_screens();
