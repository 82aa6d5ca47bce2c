#pragma once
// Texts and marks over instances. Places are in the units in which the caller draws: room pixels or a GUI.

#include "engine/world/instance.h"

#include <string_view>

// Uses the font that is set for drawing, and moves the text by the language's offset for it. The outline is `rim` pixels wide.
void draw_text_outlined(
    point at, std::string_view text, colour tint, colour outline = 0, double scale = 1, double rim = 1, double alpha = 1);
void draw_text_sopra_character(point character, std::string_view text);  // above ("sopra") the head of a character

// Draws the marks of the player's skills above an NPC; call it after the NPC's body is drawn. A star circles over an NPC that a
// shot has slowed. An eye marks one that a skill still shows after the player has lost sight of it.
void draw_skill_npc_above(const instance& npc, bool slowed, bool kept_in_view);
