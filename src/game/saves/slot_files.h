#pragma once
// Facts about the files of the save slots, for screens that list them.

#include "foundation/game_databases.h"

struct slot_facts {
    double seconds_played = 0;
    double saved_at = 0;    // days since 30 December 1899; 0 when the file doesn't say
    bool exists = false;    // there is a file, whatever it holds
    bool is_sound = false;  // a game can be read from it, or from a backup
};

// Reads the file only when it has changed since the last time. For a
// damaged file the facts are those of its newest good backup.
slot_facts read_slot_facts(int slot);
