/*
 * Shows the oldest waiting warning in a box and, after enough frames, reports it as shown so that
 * the next can follow. `on_step` keeps the time and plays the sound, while `on_gui_end` only
 * draws. Both ask `warning_to_show`, so the boot room holds back the count as well as the picture.
 * Frames without window focus do not count either.
 */
#include "game_ui/warning_box.h"

#include "engine/audio/audio.h"
#include "engine/graphics/draw.h"
#include "engine/system/window.h"
#include "engine/text/text_layout.h"
#include "engine/world/rooms.h"
#include "foundation/language.h"
#include "foundation/player_messages.h"
#include "world/location.h"
#include <utility>

namespace {

// Sizes and places of the box, in a GUI of 480 x 270.
constexpr double middle = 240, top = 8, margin = 6, widest_line = 380;
constexpr colour ink = rgb(13, 14, 20), signal_red = rgb(214, 64, 52), paper = rgb(236, 230, 210);

// None in the boot room: the player may not be looking yet while the game starts.
const std::string* warning_to_show() { return current_room_name() == boot_room ? nullptr : oldest_warning(); }

}

void warning_box::on_step()
{
    if (!oldest_warning())
        shown_.clear();  // the same text may come again
    if (!warning_to_show() || !window_focused())
        return;
    if (std::exchange(shown_, *oldest_warning()) != *oldest_warning())
        frames_shown_ = 0;
    if (++frames_shown_ == 1)
        play_sound(sound_by_name("snd_ui_pop_up_text"), 9);
    if (frames_shown_ < frames_to_read)
        return;
    // Starting from 0 gives a following warning with the same text its own sound and full time,
    // although `shown_` does not change.
    frames_shown_ = 0;
    oldest_warning_was_shown();
}

void warning_box::on_gui_end() const
{
    const std::string* const warning = warning_to_show();
    if (!warning)
        return;
    const gui_scope gui(480, 270);
    const draw_scope scope;
    language_set_font(0);
    const std::string text = language_get_string(*warning);
    const text_options wrapped{.wrap_width = widest_line, .tint = paper};
    const point size = text_size(text, wrapped);
    // A text 101 wide gives left = 189 - 6 = 183, and right mirrors it around the middle: 480 -
    // 183 = 297.
    const double left = std::floor(middle - size.x / 2) - margin, right = 2 * middle - left;
    const double bottom = top + size.y + 2 * margin;
    drawing().colour = signal_red;
    draw_rectangle(left - 1, top - 1, right + 1, bottom + 1);
    drawing().colour = ink;
    draw_rectangle(left, top, right, bottom);
    drawing().align_x = horizontal::centre;
    draw_text({middle, top + margin + language_font_offset().y}, text, wrapped);
}
