#pragma once
// The first half of a load: the folders of mods become records with compiled scripts.

void mods_build_files();  // local mods and those from the workshop, put in order and compiled
