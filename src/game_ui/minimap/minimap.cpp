#include "game_ui/minimap/minimap.h"

void minimap::on_timer(int) { NOT_BUILT("the map of the PDA"); }
void minimap::on_step() {}
