#pragma once

#include <string>

// Carries out the player's choice on the screen "cloud conflict": "delete" takes the cloud's copies of the saves, "keep" takes
// those of this machine.
void resolve_cloud_conflict(const std::string& choice);
