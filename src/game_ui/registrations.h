#pragma once
// Makes the game known to screens: its constants, its sprites and the fields of `data`. The game calls these in this order
// while it boots, before the first screen opens. When a name is registered twice, the later value counts.

void ui_initialize_debug_behaviours();  // lets screens name sprites and sounds by text
void ui_initialize_constants_and_assets();
void ui_initialize_data_struct();
