#pragma once
// A mod's "gamedata/chest.json" adds types of containers, or replaces them whole, without a script.

// Reads the files of the enabled mods in their load order, after the init hooks. What is wrong is logged and skipped.
void mods_autoload_chests();
