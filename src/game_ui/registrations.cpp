/*
 * Switches the screen framework to its relaxed handling of sprites.
 */
#include "game_ui/registrations.h"

#include "ui/state.h"

void ui_initialize_debug_behaviours() { uiDebugRelaxedSprites(true); }
