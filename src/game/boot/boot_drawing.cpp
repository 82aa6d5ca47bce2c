/*
 * Draws the boot screen from the state that on_step keeps, and changes none of it. The layers go
 * from back to front: video, bar, title, number of the phase and, after a failed start, the
 * notice. The bar follows the phase, while the prompt and the title follow their alphas.
 */
#include "engine/effects/video.h"
#include "engine/graphics/draw.h"
#include "engine/text/text_layout.h"
#include "foundation/save_files.h"
#include "game/boot/boot.h"
#include "game/continue_prompt.h"
#include "player/input/gamepad.h"

#include <algorithm>

namespace {

constexpr double bar_width = 600, bar_height = 60, bar_above_bottom = 180, border = 4;
constexpr colour paper = rgb(218, 212, 191), ink = rgb(13, 14, 20);
constexpr point title_place{960, 400}, notice_place{960, 340};

void fill(double left, double top, double width, double height, colour tint, double alpha)
{
    const draw_scope scope;
    drawing().colour = tint;
    drawing().alpha = alpha;
    // The corners are the first and last pixel: a left of 660 and a width of 600 end at 1259.
    draw_rectangle(left, top, left + width - 1, top + height - 1);
}

}

void logo_screen::on_gui_draw() const
{
    clear_target(black);
    draw_video();
    draw_bar();
    draw_title();
    const draw_scope scope;
    drawing().align_y = vertical::bottom;
    draw_text({5, 1075}, to_text(phase), {.x_scale = 2, .y_scale = 2});
    if (notice_shown_)
        draw_notice();
}

void logo_screen::draw_video() const
{
    if (const video_view view = video_frame(); view.status == 0 && surface_exists(view.surface))
        draw_surface(view.surface, {});
    // Once the prompt has been seen the splash stays away, even when the alpha is back at 0 during
    // the fade out.
    if (is_steamdeck() && prompt_alpha_ == 0 && !prompt_seen_)
        draw_sprite("s_boot_splash", 0, {});
}

void logo_screen::draw_bar() const
{
    const point gui = gui_size();
    const double left = (gui.x - bar_width) / 2, top = gui.y - bar_above_bottom;
    // Solid while loading; after the player goes on, the bar fades with the prompt.
    const double alpha = fade_out_ ? prompt_alpha_ : 1;
    fill(left - border, top - border, bar_width + 2 * border, bar_height + 2 * border, paper, alpha);
    fill(left, top, bar_width, bar_height, ink, alpha);
    // Phase 8 of 16 fills half of the 592 inner pixels, so 296. The last phase is 17, hence the
    // limit of 1.
    const double share = std::min(1.0, phase / double(final_phase));
    if (share > 0)
        fill(left + border, top + border, (bar_width - 2 * border) * share, bar_height - 2 * border, paper, alpha);
    if (phase >= final_phase)
        draw_continue_prompt({gui.x / 2, top + bar_height / 2}, {.scale = 4, .tint = ink, .alpha = prompt_alpha_});
}

void logo_screen::draw_title() const
{
    if (!logo_fade_in_)
        return;
    const sprite_facts& title = sprite_info("s_title");
    // The smaller alpha lets the title come in at its own pace and leave with the prompt.
    draw_sprite("s_title", 0, title_place - point{title.width / 2.0, title.height / 2.0}, 1, 1, 0, white,
        std::min(logo_alpha_, prompt_alpha_));
}

void logo_screen::draw_notice() const
{
    const std::string text = "It seems the game failed to load correctly the last time it started.\n"
                             "You can try again by pressing [Space] or related Gamepad/Steamdeck button,\n"
                             "if the issue persists then you have to delete the folder\n"
        + db_path("")
        + "\n"
          "Please make a backup of the folder before deleting it";
    const draw_scope scope;
    drawing().align_x = horizontal::centre;
    draw_text(notice_place, text, {.separation = 17.5, .wrap_width = 700, .x_scale = 2, .y_scale = 2});
}
