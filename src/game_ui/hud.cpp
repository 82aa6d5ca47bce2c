/*
 * Passes minimap places on with the kind last; drawing only reports itself missing.
 */
#include "game_ui/hud.h"

#include "core/log.h"
#include "game_ui/minimap/markers.h"

void raid_hud_draw() { NOT_BUILT("the display of a raid"); }
void minimap_add_interesting(int kind, int column, int row) { minimap_add_interesting_marker(column, row, kind); }
