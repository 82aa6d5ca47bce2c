#pragma once
// The first half of loading the mods: finds their folders, makes a `ModData` record for each, and compiles their scripts.

void mods_build_files();  // for the mods in the folder "Mods" and those from the workshop
