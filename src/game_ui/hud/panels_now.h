#pragma once
// The panels of the HUD that show at the moment and make way for nothing else: bars, quick slots, the prologue's banner, the
// countdown of an exit, an open radial menu. Speech is drawn beside them, and prompts beside panels and speech.

#include "core/geometry.h"

#include <vector>

std::vector<rectangle> hud_panels_now();  // in the HUD's GUI, the lowest on the screen first
bool hud_panel_covers(const rectangle& gui);

// Returns the new top of a line of text after moving it off the panels: above a panel, or below the one at the top of the view.
double top_beside_panels(const rectangle& line);
