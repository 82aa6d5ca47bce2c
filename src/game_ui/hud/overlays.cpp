#include "game_ui/hud/overlays.h"

#include "core/lifetime.h"
#include "dialogue/end_game.h"
#include "engine/graphics/draw.h"
#include "engine/world/camera.h"
#include "foundation/settings.h"
#include "game_ui/hud/screen_space.h"
#include "game_ui/hud/speech_text.h"
#include "player/interact/interact.h"
#include "player/player.h"
#include "quests/quest_state.h"
#include "world/families.h"
#include "world/room_services.h"

#include <utility>

namespace {

constinit kind_ref flash_kind{"hud_effect_flash"}, outer_deity_kind{"hud_outer_deity"};
constinit kind_ref hit_kind{"hud_get_hit"}, absorbed_hit_kind{"hud_get_hit_absorb"}, flesh_hit_kind{"hud_get_hit_flesh"};

constexpr double overlay_depth = -15910;
constexpr double dust = 1e-9;  // the largest rounding error of a sum of small steps

room_state<bool> outer_deity_sound;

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

void cover_screen(colour tint, double alpha)
{
    const draw_scope scope;
    drawing().colour = tint;
    drawing().alpha = alpha;
    draw_rectangle(-1, -1, gui_size().x + 1, gui_size().y + 1);
}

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
    set_frame_speed(0);
    depth = overlay_depth;
    if (is_a(flesh_hit_kind))
        a_max = 1;
}

void hit_overlay::on_step()
{
    stick_to_view(*this);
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
    if (const player* who = local_player())
        overlay.frame = who->hp < who->hp_max * 0.25 ? 2 : who->hp < who->hp_max * 0.5 ? 1 : 0;
}

void screen_fade::list_fields(field_table& fields)
{
    fields.add("alpha_amount", &screen_fade::alpha_amount);
    fields.add("alpha_factor", &screen_fade::alpha_factor);
    fields.add("fade_color", &screen_fade::fade_color);
}

void screen_fade::advance()
{
    player_follow_local(*this);  // so that it isn't culled
    alpha = std::clamp(alpha + alpha_amount * alpha_factor, 0.0, 1.0);
}

void screen_fade::on_timer(int)
{
    alpha_factor = -1;
    alpha_amount /= 2;
}

void screen_fade::on_gui_end() const { cover_screen(fade_color, alpha); }

void hud_cristallo_viola::on_create()
{
    alpha = 0;
    alpha_amount = 0.02;
}

void hud_cristallo_viola::on_step()
{
    constexpr int white_frames = 120, waking_text = 113;
    advance();
    if (alpha_factor > 0 && alpha >= 0.7 && alpha <= 0.99)
        set_timer(0, white_frames);
    if (!has_cleared())
        return;
    complete_quest("the_crystal");
    draw_npc_text(player_get_local(), waking_text);
    destroy(*this);
}

void hud_outer_deity::list_fields(field_table& fields)
{
    screen_fade::list_fields(fields);
    fields.add("hud_type", &hud_outer_deity::hud_type);
}

void hud_outer_deity::on_create() { alpha = 0.9; }

void hud_outer_deity::on_step()
{
    constexpr point outside{4222, 448};
    advance();
    if (!has_covered())
        return;
    if (hud_type == way_back) {
        if (player* who = local_player())
            player_arrive_at(*who, outside);
        this_room().can_pause = true;
        quest_outer_deity_sound() = false;
        complete_quest("outer_deity");
    }
    destroy(*this);
}

void show_outer_deity_fade(hud_outer_deity::type type)
{
    auto& fade = create_as<hud_outer_deity>(outer_deity_kind, {});
    player_follow_local(fade);
    fade.hud_type = type;
    if (type == hud_outer_deity::way_back)
        fade.alpha = 0;
}

bool& quest_outer_deity_sound() { return *outer_deity_sound; }

void hud_white_fade::list_fields(field_table& fields)
{
    screen_fade::list_fields(fields);
    fields.add("timer_full_white", &hud_white_fade::timer_full_white);
    fields.add("destroy_on_complete", &hud_white_fade::destroy_on_complete);
}

void hud_white_fade::on_create() { alpha = 0; }

void hud_white_fade::on_step()
{
    advance();
    if (has_covered() && !std::exchange(full_fade_done, true)) {
        set_timer(0, timer_full_white);
        if (end_game_boss_transition)
            end_game_boss_transition_spawn();
        else if (end_game_credits_on_full_fade)
            end_game_create_credits();
        else if (on_full_fade)
            on_full_fade();
    }
    if (!has_cleared())
        return;
    if (!std::exchange(fade_out_done, true)) {
        if (end_game_boss_transition)
            end_game_boss_transition_start_dialogue();
        else if (end_game_credits_after_fade)
            end_game_create_credits();
        else if (on_fade_complete)
            on_fade_complete();
    }
    if (destroy_on_complete)
        destroy(*this);
}
