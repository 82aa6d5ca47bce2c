/*
 * Shows one short message at a time in a box that slides towards its resting place and destroys
 * itself after 190 frames. A new message first destroys the old box and then creates another,
 * whose text is set only once on_create has run, so wrapping, the final height and the sound wait
 * for a timer one frame later. on_step then works out the width and the target, and on_gui_end
 * draws with the values that it left.
 */
#include "game_ui/message_box.h"

#include "core/log.h"
#include "engine/audio/audio.h"
#include "engine/graphics/draw.h"
#include "engine/text/text_layout.h"
#include "engine/world/camera.h"
#include "foundation/language.h"
#include "game_ui/hud/screen_space.h"
#include "game_ui/inventory/screen.h"
#include "player/local_player.h"
#include "ui/drawing_helpers.h"
#include "ui/text_fitting.h"

#include <algorithm>

namespace {

constinit kind_ref box_kind{"draw_something"};
constexpr double lowest_box = 18;
constexpr int font_slot = 0;
enum timer { ends, wraps };

}

void draw_text_with_box(const std::string& text, bool translate)
{
    trace("Message: ", text);
    if (!kind_id(box_kind))
        return;
    destroy_all(box_kind);
    const rectangle view = camera_view();
    create_as<draw_something>(box_kind, {view.left, view.top}).t = translate ? language_get_string(text) : text;
}

bool message_box_shown() { return exists(box_kind); }

void draw_something::list_fields(field_table& fields)
{
    fields.add("t", &draw_something::t);
    fields.add("bb_w", &draw_something::bb_w);
    fields.add("bb_h", &draw_something::bb_h);
    fields.add("draw_x", &draw_something::draw_x);
    fields.add("draw_y", &draw_something::draw_y);
    fields.add("draw_y_limit", &draw_something::draw_y_limit);
}

void draw_something::on_create()
{
    constexpr int lifetime = 190;  // frames
    set_timer(ends, lifetime);
    set_timer(wraps, 1);  // the caller sets the text after this
    bb_h = lowest_box;
    slide_in(false);
    depth = -15991;
}

void draw_something::on_timer(int number)
{
    constexpr double widest_line = 456;
    if (number == ends)
        return destroy(*this);
    play_sound(sound_by_name("snd_ui_pop_up_text"), 9);  // here and not in on_create, so that replaced messages are silent
    const draw_scope scope;
    drawing().font = language_get_font(font_slot);
    t = text_split(t, widest_line, true);
    // The height must be final before slide_in, which starts the box one box height beyond the
    // edge. Short texts keep at least 18.
    bb_h = std::max(lowest_box, text_height(t));
    slide_in(at_top_);
}

void draw_something::slide_in(bool at_top)
{
    at_top_ = at_top;
    // At the bottom, a box 18 high starts at 270 + 18 = 288 and glides to 270 - 18 - 8 = 244.
    draw_y = at_top ? -bb_h : hud_height + bb_h;
}

void draw_something::on_step()
{
    if (const bool has_screen = ui_inventory_root(); has_screen != at_top_)  // a screen has opened or closed meanwhile
        slide_in(has_screen);
    constexpr double from_top = 3, beside_close = 70;  // above the panels, left of the button that closes the screen
    constexpr double rim = 14, widest_box = 464, box_of_lines = 460, from_right = 10, from_bottom = 8, share = 0.15;
    const bool has_lines = t.find('\n') != std::string::npos;
    bb_w = has_lines ? box_of_lines : std::min(language_string_width(t, font_slot) + rim, widest_box);
    // A box 100 wide stands at 480 - 100 - 10 = 370, or at 310 beside the close button. One 464
    // wide would start at -54 there, so it is held at 10.
    draw_x = std::max(from_right, hud_width - bb_w - (at_top_ ? beside_close : from_right));
    draw_y_limit = at_top_ ? from_top : hud_height - bb_h - from_bottom;
    // Each step covers 15% of the remaining way, so the box slows down as it arrives.
    draw_y = mix(draw_y, draw_y_limit, share);
    if (const instance* player = find_instance(player_get_local()))
        set_position(player->position());
}

void draw_something::on_gui_end() const
{
    const gui_scope gui(hud_width, hud_height);
    const draw_scope scope;
    language_set_font(font_slot);
    drawing().align_x = horizontal::centre;
    drawing().align_y = vertical::top;
    drawing().colour = white;
    const point corner = point{draw_x, draw_y} + language_font_offset();
    draw_box("s_box_testo_pop_up", corner.x, corner.y, bb_w, bb_h, 1);
    draw_text(corner + point{bb_w / 2, 4}, t);
}
