/*
 * Works out for each frame how an NPC looks and sounds: its opacity, facing, sprite, footsteps and
 * skill marks. Movement is read as the difference between position() and previous_position(), so
 * the functions that use it need both as they are after the NPC has moved. The running counters
 * lie in the NPC and change with each call, so a second call in one frame would make them run too
 * fast. A state with a row in the table gets its own sprite, and the others get that of walking or
 * standing.
 */
#include "npc/actors/npc_presence.h"

#include "combat/bullets/glance.h"
#include "core/lifetime.h"
#include "engine/space/collision.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/world_texts.h"
#include "npc/actors/footsteps.h"
#include "npc/actors/gait.h"
#include "npc/actors/npc.h"
#include "npc/weighted_ai/sub_states.h"
#include "player/line_of_sight.h"
#include "player/loadout.h"
#include "player/local_player.h"
#include "player/player.h"
#include "progression/gun_skills.h"
#include "world/location.h"

#include <array>

namespace {

struct state_sprite {
    npc_state state;
    const char* sprite;
    double speed;
};

// clang-format off
constexpr state_sprite state_sprites[] = {
    {npc_state::rabbit_idle2,  "s_rabbit_idle2",             0.5},
    {npc_state::wolf_attack,   "s_enemy_wolf_brown_attack",  1},
    {npc_state::wolf_attack2,  "s_enemy_wolf_brown_attack2", 1},
    {npc_state::ghoul_attack1, "s_ghoul_attack1",            1},
    {npc_state::big_aggro,     "s_big_aggro",                0.5},
    {npc_state::big_ruggito,   "s_big_ruggito",              1},
    {npc_state::big_attack1,   "s_big_attack1",              0.5},
    {npc_state::blink_attack1, "s_blink_attack1",            1.2},
    {npc_state::wolf_idle2,    "s_lupo_idle2",               0.4},
    {npc_state::wolf_eat,      "s_lupo_eat",                 0.5},
    {npc_state::wolf_sleep,    "s_lupo_sleep",               0.25},
    {npc_state::wolf_ringhio,  "s_lupo_ringhio",             1.1},
    {npc_state::wolf_attack_1, "s_lupo_a1",                  1},
    {npc_state::wolf_attack_2, "s_lupo_a2",                  1},
    {npc_state::wolf_ululato,  "s_lupo_ululato",             1},
    {npc_state::boar_raspare,  "s_enemy_cinghiale_raspare",  1},
    {npc_state::crow_idle2,    "s_crow_idle2",               0.5},
    {npc_state::crow_eat,      "s_crow_eat",                 0.5},
    {npc_state::crow_escape,   "s_crow_fly",                 2},
    {npc_state::crow_move_to_target, "s_crow_fly",           2},
};
// clang-format on

// The table above by state, with its names looked up.
struct animations {
    // A state without a row keeps the value-initialised pair, which npc_choose_sprite() takes to
    // mean that it has no sprite of its own.
    animations()
    {
        for (const state_sprite& row : state_sprites)
            by_state[static_cast<std::size_t>(row.state)] = {row.sprite, row.speed};
    }

    std::array<std::pair<sprite_id, double>, npc_state_count> by_state{};
};
run_state<animations> state_animations;

// An NPC appears twice as fast as it vanishes: with an `a_gain` of 0.125 it takes 8 frames from 0
// to 1 and 16 frames back, once the timer has reached its limit.
void fade(npc& self, bool seen)
{
    if (seen || self.remain_visible_frames > 0) {
        self.alpha = std::min(1.0, self.alpha + self.a_gain);
        // Capped rather than set to zero: with a base of 60 frames and a limit of 90, an NPC that
        // drops out of sight begins to fade in the 30th frame, and with a limit of 60 in the
        // first.
        self.timer_visible = std::min(self.timer_visible, npc::frames_before_fading);  // what a skill adds counts each time
    } else if (++self.timer_visible >= self.timer_visible_max)
        self.alpha = std::max(0.0, self.alpha - self.a_gain / 2);
}

// A skill keeps an NPC visible for a while after the player has hit it.
void prolong_vision(npc& self, bool seen)
{
    // The period starts when the NPC is out of sight, a hit is recent and no earlier period is
    // running. A `value_1` of 3 drops to 2 in this same call, so fade() finds it above zero in the
    // next two frames.
    if (!seen && self.frames_left_of_prolonged_vision > 0 && self.remain_visible_frames < 0) {
        self.remain_visible_frames = skills_data("prolonged_vision").value_1;
        // Used up, so that one hit gives one period.
        self.frames_left_of_prolonged_vision = 0;
    }
    // Both counters come to rest below zero, and the check above knows a finished period by its
    // negative value.
    for (double* frames : {&self.remain_visible_frames, &self.frames_left_of_prolonged_vision})
        if (*frames >= 0)
            *frames -= 1;
}

bool walks_facing_forward(const npc& self)
{
    using enum npc_state;
    return self.state == human_chase_target || self.state == human_take_cover || self.state == human_go_to_bancone_hub
        || self.state == human_go_to_original_position
        || in_sub_state(self, {sub_state::chase, sub_state::assist, sub_state::cover, sub_state::reposition});
}

// A new sprite begins at its first frame.
void npc_show_sprite(npc& self, sprite_id sprite, double speed)
{
    self.set_sprite(sprite);
    self.set_frame_speed(speed);
    self.sprite_before = sprite;
}

}

// fade() runs before prolong_vision(), so a period that begins in this frame first counts in the
// next one.
void npc_fade_and_hover(npc& self)
{
    player* const watcher = local_player();
    const bool seen = player_line_of_sight(self.position());
    if (watcher)
        fade(self, seen);
    prolong_vision(self, seen);
    // Both counts are of unbroken frames: one frame without sight or aim puts them back to zero.
    if (seen && touches_point(self, aim_point())) {
        ++self.hover_frames;
        ++self.skill_vital_shooting_frames;
        watcher->hovering_enemy = true;
    } else {
        self.hover_frames = 0;
        self.skill_vital_shooting_frames = 0;
    }
}

void npc_sound_footsteps(npc& self)
{
    // A way of 0.5 a frame adds 1, which makes a step every 30 frames; a way of 2 adds 3, which
    // makes one every 10. Standing still keeps the count.
    constexpr double running_from = 1.1, stride = 30;
    if (self.position() == self.previous_position())
        return;
    const double way = distance(self.previous_position(), self.position());
    self.walk_time += way >= running_from ? 1 + way : 1;
    if (self.walk_time < stride)
        return;
    self.walk_time = 0;
    choose_footstep_sound(self, static_cast<footstep_type>(npc_get_footstep_sound(self.npc_id).whole()), self.emitter_walk);
}

void npc_face_the_way(npc& self)
{
    if (self.x() != self.previous_position().x && walks_facing_forward(self)) {
        self.weapon_pointing_direction = direction(self.previous_position(), self.position());
        self.face_aim();
    }
    // Comes last, so that it overrides the direction of walking.
    if (in_sub_state(self, {sub_state::shelter})) {
        self.target_for_image_scale = self.x() + 10;
        self.weapon_pointing_direction = 0;
    }
}

// An NPC that walks behind a slower one stops for single frames. The sprite of walking outlasts such a halt, or the two sprites
// would alternate. After an attack or a growl the last image stays for a moment, because most beasts run on at once.
void npc_choose_sprite(npc& self)
{
    constexpr int halt = 6, recovery = 20;
    // Read before the count is renewed, because it tells whether the NPC was at rest in the frame
    // before.
    const bool rested = self.frames_at_rest > 0;
    self.frames_at_rest = self.position() == self.previous_position() ? std::min(self.frames_at_rest + 1, recovery) : 0;
    if (const auto& [sprite, speed] = state_animations->by_state[static_cast<std::size_t>(self.state)]; sprite) {
        npc_show_sprite(self, sprite, speed);
        // From a standstill the state's animation begins at its first image. The reset below makes
        // `rested` false in the next frame, so the animation then runs on.
        if (rested)
            self.frame = 0;
        self.frames_at_rest = 0;
    } else if (self.frames_at_rest >= (self.sprite() == self.sprite_move ? halt : recovery)) {
        npc_show_sprite(self, self.sprite_idle, npc_get_ims_idle(self.npc_id));
    } else if (self.frames_at_rest == 0) {  // whether it walks backwards shows only while it moves
        npc_show_sprite(
            self, self.sprite_move, npc_get_ims_move(self.npc_id) * (self.ai_is_human && walks_backwards(self) ? -1 : 1));
    } else if (self.sprite() != self.sprite_move) {
        // Freezes the last image of an attack until `recovery` is reached. The walking sprite is
        // left running through a short halt.
        self.set_frame_speed(0);
    }
}

void npc_draw_skill_marks(const npc& self)
{
    const bool slowed = self.frames_left_of_impaler_shot_1 > 0 || self.frames_left_of_impaler_shot_2 > 0;
    const bool kept_in_view = self.remain_visible_frames > 0;
    if (slowed || kept_in_view)
        draw_skill_npc_above(self, slowed, kept_in_view);
}

std::optional<double> npc_glance_readout(const npc& self)
{
    const player* const shooter = hud_glance_sysytem() || is_in_shooting_range() ? local_player() : nullptr;
    if (!shooter)
        return std::nullopt;
    // The first distance is from the NPC to the shooter, the second from the NPC to the point
    // aimed at.
    return glance_angle(player_loadout_get_ammo_item(*shooter, shooter->weapon_slot_now), shooter->arma_now,
        npc_get_sweet_angle(self.npc_id), distance(self.position(), shooter->position()), distance(self.position(), aim_point()));
}
