/*
 * Draws texts and marks at places given by the caller and keeps no state of its own. Both text
 * functions shift the place by language_font_offset(), which belongs to the font in use, so the
 * font has to be set before the offset is read.
 */
#include "game_ui/world_texts.h"

#include "core/clock.h"
#include "engine/graphics/draw.h"
#include "engine/text/text_layout.h"
#include "foundation/language.h"

void draw_text_outlined(point at, std::string_view text, colour tint, colour outline, double scale, double rim, double alpha)
{
    draw_text(at + language_font_offset(), text,
        {.x_scale = scale, .y_scale = scale, .tint = tint, .alpha = alpha, .outline = rim, .outline_colour = outline});
}

void draw_text_sopra_character(point character, std::string_view text)
{
    constexpr double above = 19;
    language_set_font(0);
    const draw_scope scope;
    drawing().align_x = horizontal::centre;
    drawing().align_y = vertical::top;
    const point at = character + language_font_offset() - point{0, above};
    // The dark copy lies one unit lower and is drawn first, so it shows as a shadow under the
    // light text.
    draw_text(at + point{0, 1}, text, {.tint = rgb(26, 26, 26), .alpha = 1});
    draw_text(at, text, {.tint = rgb(218, 218, 229), .alpha = 1});
}

void draw_skill_npc_above(const instance& npc, bool slowed, bool kept_in_view)
{
    constexpr double above = 7, alpha = 0.8;
    // One round takes 2 pi times 400 ms, about 2.5 seconds, on an ellipse 8 wide and 4 high.
    const double turn = milliseconds() / 400;
    if (slowed)
        draw_sprite("spr_slowed_star", 0, {npc.x() + 4 * std::sin(turn), npc.y() + 2 * std::cos(turn) - above}, 1, 1, 0,
            rgb(255, 255, 0), alpha);
    if (kept_in_view)
        draw_sprite("spr_skill_has_vision", 0, {npc.x() - 3, npc.y() - above}, 1, 1, 0, white, alpha);
}
