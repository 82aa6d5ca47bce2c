#pragma once
// The colour and font that the parts of the HUD share.

#include "engine/graphics/draw.h"
#include "foundation/language.h"

constexpr colour hud_selected = rgb(255, 242, 145);  // for the selected line of a list, and for keys

// The language's smallest font. Call it inside a draw_scope.
inline void use_hud_font(horizontal across, vertical down)
{
    language_set_font(0);
    drawing().align_x = across;
    drawing().align_y = down;
}
