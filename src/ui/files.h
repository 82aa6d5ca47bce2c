#pragma once
// Screens are files below "ZU_vuvudad/ui/". Each is read and compiled once, when it is first needed, and run whenever it is
// opened.

#include "core/value.h"

#include <string>
#include <vector>

// Runs a screen's file and returns the element that it ends with. When the file fails while it runs, the result is undefined,
// and the log says why. A file that can't be read or compiled, or ends without an element, stops the game; ./check finds those.
value uiFileExecute(const std::string& path);

// Reads and compiles files anew, given by one path or a list of paths. False when one doesn't compile; the log names the file and
// the place. A file that can't be read stops the game.
bool uiFileLoad(const value& paths);
bool uiFileCheckForChanges(const std::string& path);  // whether it differs from what was loaded

// The paths of all screens, for tests that try each of them.
std::vector<std::string> ui_list_screens();
