#pragma once

#include <string>

// The player's answer to the screen "cloud conflict": "delete" takes the cloud's copies, "keep" this machine's.
void resolve_cloud_conflict(const std::string& choice);
