#pragma once
// Tests of lines and places, which all searches share.

#include "ai/spatial/request.h"

bool ai_spatial_clear_line(point from, point to);  // for the eye: only walls block it
bool ai_spatial_corridor(point from, point to);    // for the body: 8 px wide, and fences and water block it too

bool ai_spatial_occupied(const ai::execution_record& execution, point place);  // by another NPC or a player
// True when the NPC may stand there, no claim of another is near, and nobody stands there.
bool ai_spatial_free(const ai::execution_record& execution, point place, double separation = ai::default_separation);

bool ai_spatial_keeps_away(const path& way, point threat, double minimum);  // no leg comes nearer than that
