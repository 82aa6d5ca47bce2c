#pragma once
// The data that mods store in the save slot: one record for each mod, in the section "mods" of the database "general".
//
// Scripts work on a record of their own. A copy of it goes into the slot after a check. So a script may change a stored list in
// place, but can't spoil the slot's file.

#include "core/value.h"

// True for undefined, booleans, finite numbers, well-formed texts, and arrays and records of these. False when they are huge,
// nested too deeply, or contain themselves.
bool mods_can_store(const value& content);

record* mods_store();            // the current mod's record; null when no slot is loaded
bool mods_store_write();         // copies that record into the slot; false when it can't be stored, and the old copy stays
void mods_store_note_changes();  // copies the changed records of all mods into the slot; called before a save
