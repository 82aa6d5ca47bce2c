#pragma once
// A mod can add types of containers without a script, in its file "gamedata/chest.json". A type that exists already is
// replaced completely.

// Reads these files of all enabled mods in their load order. Call it after the init scripts. Faulty entries are
// logged and skipped.
void mods_autoload_chests();
