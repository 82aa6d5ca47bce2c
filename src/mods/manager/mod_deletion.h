#pragma once

#include <string>

// Takes a mod out of all lists. One with a workshop id is unsubscribed and keeps its folder; any other loses its folder, when
// that lies directly in "Mods". Its code runs until the next load.
void mod_delete(std::string name);
