#pragma once

void radio_load();  // from the slot
void radio_save();
