#pragma once

void faction_load();  // from the slot
void faction_save();
