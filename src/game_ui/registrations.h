#pragma once
// What screens know of the game: constants, sprites and the fields of `data`. Called in this order while the game
// boots, before the first screen opens. A name that is registered again has the newer meaning.

void ui_initialize_debug_behaviours();  // screens may name sprites and sounds by text
void ui_initialize_constants_and_assets();
void ui_initialize_data_struct();
