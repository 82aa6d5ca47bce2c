#pragma once
// What mods keep in the save slot: one record for each mod, in the section "mods" of the database "general".
//
// Scripts work on a record of their own, of which the slot holds a checked copy. So a script may change a stored list in place,
// and yet nothing that it does can spoil the slot's file.

#include "core/value.h"

// Texts, finite numbers, booleans, and arrays and records of those that neither hold themselves nor are huge.
bool mods_can_store(const value& content);

record* mods_store();            // of the current mod; null without a slot
bool mods_store_write();         // the current mod's into the slot; false, and nothing written, when it can't be stored
void mods_store_note_changes();  // before a save: what scripts have changed in place
