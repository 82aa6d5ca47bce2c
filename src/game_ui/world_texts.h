#pragma once
// Texts and marks drawn over instances, in the coordinates of the caller's draw pass.

#include "engine/world/instance.h"

#include <string_view>

// In the font set for drawing, with the offset that the language gives it. The outline lies `rim` px around.
void draw_text_outlined(double x, double y, std::string_view text, colour tint, colour outline = 0, double scale = 1,
    double rim = 1, double alpha = 1);
void draw_text_sopra_character(point character, std::string_view text);

// Drawn after the NPC's body: a star circles over one slowed by a shot, an eye marks one that the player keeps in view.
void draw_skill_npc_above(const instance& npc, bool slowed, bool kept_in_view);
