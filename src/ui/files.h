#pragma once
// Screens are files below "ZU_vuvudad/ui/". Each is read and compiled once, when it is first needed, and run whenever it is opened.

#include "core/value.h"

#include <string>
#include <vector>

// What the file gives: its topmost element. Undefined, with a log line, when it failed while it ran; a file that can't be read or
// compiled, or gives no element, stops the game.
value uiFileExecute(const std::string& path);

// Reads and compiles the file anew. False, with a log line that names file and place, when that failed.
bool uiFileLoad(const std::string& path);
bool uiFileCheckForChanges(const std::string& path);               // whether it differs from what was loaded
std::vector<std::string> uiFileGetArray();                         // all that were asked for, in that order

// For developers: call it every frame, and screens follow their files.
void ui_follow_file_changes();
