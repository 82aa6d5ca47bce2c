/*
 * Covers the view with a flash or the pulse of a hit. The show functions create an instance
 * through create_overlay, which puts it at the view's corner at a fixed depth. From then on its
 * own step moves it along with the camera, changes the opacity `a` and destroys it once `a` has
 * sunk to nothing, while the draw methods only read `a`. Flash and pulse share no state, and a new
 * one doesn't end those already running.
 */
#include "game_ui/hud/overlays.h"

#include "engine/graphics/draw.h"
#include "engine/world/camera.h"
#include "foundation/settings.h"
#include "game_ui/hud/screen_space.h"
#include "player/player.h"
#include "world/families.h"

namespace {

constinit kind_ref flash_kind{"hud_effect_flash"};
constinit kind_ref hit_kind{"hud_get_hit"}, absorbed_hit_kind{"hud_get_hit_absorb"}, flesh_hit_kind{"hud_get_hit_flesh"};

constexpr double overlay_depth = -15910;
constexpr double dust = 1e-9;  // the largest rounding error of a sum of small steps

void stick_to_view(instance& overlay)
{
    const rectangle view = camera_view();
    overlay.set_position({view.left, view.top});
    overlay.depth = overlay_depth;
}

instance& create_overlay(kind_id kind)
{
    instance& overlay = create(kind, {});
    stick_to_view(overlay);
    return overlay;
}

}

void cover_screen(colour tint, double alpha)
{
    const draw_scope scope;
    drawing().colour = tint;
    drawing().alpha = alpha;
    draw_rectangle(-1, -1, gui_size().x + 1, gui_size().y + 1);
}

void hud_effect_flash::list_fields(field_table& fields)
{
    fields.add("a", &hud_effect_flash::a);
    fields.add("a_k", &hud_effect_flash::a_k);
    fields.add("stop", &hud_effect_flash::stop);
    fields.add("affected_player", &hud_effect_flash::affected_player);
}

void hud_effect_flash::on_timer(int) { stop = true; }

void hud_effect_flash::on_step()
{
    stick_to_view(*this);
    // While the exit screen exists, `a` sinks twice a step, here and under `stop` below. At the
    // default 0.05, a full flash is then gone in 10 steps instead of 20.
    if (exists(family::exit_screen)) {
        stop = true;
        a -= a_k;
    }
    if (timer_left(timer_hold) < 0)  // also true when the timer was never set
        stop = true;
    if (stop)
        a -= a_k;
    if (a <= dust)
        destroy(*this);
}

void hud_effect_flash::on_gui_draw() const { cover_screen(settings_get(setting::black_flashbang) ? black : white, a); }

hud_effect_flash& show_flash(double hold_frames)
{
    // The cast is unchecked and relies on `flash_kind` creating a hud_effect_flash.
    auto& flash = static_cast<hud_effect_flash&>(create_overlay(flash_kind));
    flash.set_timer(hud_effect_flash::timer_hold, hold_frames);
    return flash;
}

void hit_overlay::list_fields(field_table& fields)
{
    fields.add("a", &hit_overlay::a);
    fields.add("a_max", &hit_overlay::a_max);
    fields.add("a_increase", &hit_overlay::a_increase);
    fields.add("a_factor", &hit_overlay::a_factor);
}

void hit_overlay::on_create()
{
    // The frame must not advance by itself, as show_flesh_hit uses it to show how badly the player
    // is hurt.
    set_frame_speed(0);
    depth = overlay_depth;
    if (is_a(flesh_hit_kind))
        a_max = 1;
}

void hit_overlay::on_step()
{
    stick_to_view(*this);
    // By default `a` climbs from 0.5 to 0.8 in 12 steps, then sinks to 0 in 32. A flesh hit climbs
    // to 1 in 20 steps and sinks in 40. Nothing turns `a_factor` positive again, so there is one
    // pulse per instance.
    a += a_increase * a_factor;
    if (a >= a_max - dust)
        a_factor = -1;
    if (a <= dust)
        destroy(*this);
}

// Takes the place of the view again, because the camera has moved since the step.
void hit_overlay::on_draw() const
{
    const rectangle view = camera_view();
    const double scale = view.width() / hud_width;
    draw_sprite(sprite(), frame, {view.left, view.top}, scale, scale, 0, white, a);
}

// Draws the pulse in the GUI as well while the player looks through a scope, whose black frame hides the one in the room.
void hit_overlay::on_gui_draw() const
{
    const player* who = local_player();
    if (!who || !who->aiming)
        return;
    const gui_scope hud(hud_width, hud_height);
    draw_sprite(is_a(flesh_hit_kind) ? "s_hud_bleed_all" : "s_hud_bleed", frame, {}, 1, 1, 0, white, a);
}

void show_hit() { create_overlay(hit_kind); }
void show_absorbed_hit() { create_overlay(absorbed_hit_kind); }

void show_shock()
{
    if (!exists(hit_kind))
        show_hit();
}

void show_lasting_hit()
{
    if (!exists(flesh_hit_kind))
        show_flesh_hit();
}

void show_flesh_hit()
{
    instance& overlay = create_overlay(flesh_hit_kind);
    // Of 100 health, 24 gives frame 2, 25 to 49 give frame 1, and 50 or more give frame 0.
    if (const player* who = local_player())
        overlay.frame = who->hp < who->hp_max * 0.25 ? 2 : who->hp < who->hp_max * 0.5 ? 1 : 0;
}
