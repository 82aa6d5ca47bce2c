#pragma once

void mods_save_enabled_mods();  // in load order, into the slot
