#pragma once
// What keeps its place on the HUD: bars, quick slots, the countdown of an exit, an open radial menu. Speech makes way for it, and
// prompts make way for both.

#include "core/geometry.h"

#include <vector>

std::vector<rectangle> hud_panels_now();  // in the HUD's GUI, from the bottom up
bool hud_panel_covers(const rectangle& gui);

// The top of a line once it has made way: above a panel, or below the one at the upper edge of the view.
double top_beside_panels(const rectangle& line);
