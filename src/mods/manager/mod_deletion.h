#pragma once

#include <string>

// Removes a mod from all lists. If it has a workshop id, the player is unsubscribed from it, and the folder stays as it is.
// Otherwise its folder is deleted, if it lies directly in "Mods". The mod's code keeps running until the next load.
void mod_delete(std::string name);
