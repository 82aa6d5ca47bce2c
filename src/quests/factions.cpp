#include "quests/factions.h"

#include "core/log.h"

void faction_load() { NOT_BUILT("factions"); }
void faction_save() { NOT_BUILT("factions"); }
