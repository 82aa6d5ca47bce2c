/*
 * Measures and draws the line that asks the player to continue. Both functions build on
 * prompt_text and by_pad, so the area and the drawing agree on the wording and on whether a button
 * stands before it.
 */
#include "game/continue_prompt.h"

#include "engine/graphics/draw.h"
#include "engine/text/text_layout.h"
#include "foundation/language.h"
#include "game_ui/control_glyphs.h"
#include "player/input/gamepad.h"

namespace {

constexpr double glyph_width = 16, glyph_gap = 4;

bool by_pad() { return !last_input_keyboard() || is_steamdeck(); }

std::string prompt_text()
{
    const std::string text = language_get_string("ui.continue");
    return by_pad() ? text : "[Space] " + text;
}

}

rectangle continue_prompt_area(point centre, const prompt_look& look)
{
    language_set_font(0);
    const point size = text_size(prompt_text()) * look.scale;
    // Widens the area on the left only, as the text itself stays centred on the point. At scale 2
    // the button adds (16 + 4) * 2 = 40.
    const double glyph = by_pad() ? (glyph_width + glyph_gap) * look.scale : 0;
    return {centre.x - size.x / 2 - glyph, centre.y - size.y / 2, centre.x + size.x / 2, centre.y + size.y / 2};
}

void draw_continue_prompt(point centre, const prompt_look& look)
{
    const draw_scope scope;
    const rectangle area = continue_prompt_area(centre, look);
    const point place = centre + language_font_offset() * look.scale;
    drawing().align_x = horizontal::centre;
    drawing().align_y = vertical::middle;
    draw_text(place, prompt_text(), {.x_scale = look.scale, .y_scale = look.scale, .tint = look.tint, .alpha = look.alpha});
    if (by_pad()) {
        drawing().alpha = look.alpha;
        // Half a glyph in from the left edge, which leaves the gap of 4 between button and text.
        draw_gamepad_action_button(input_action::interact, area.left + glyph_width / 2 * look.scale, centre.y, look.scale);
    }
}
