#include "npc/actors/npc.h"

#include "ai/core/ai_human.h"
#include "core/random.h"
#include "dialogue/speakers.h"
#include "engine/space/collision.h"
#include "engine/world/camera.h"
#include "engine/world/frame.h"
#include "environment/weather/emission.h"
#include "items/mod_container.h"
#include "mods/mod_events.h"
#include "npc/actors/npc_death.h"
#include "npc/actors/npc_presence.h"
#include "npc/states/beast_mind.h"
#include "npc/states/monster_moves.h"
#include "npc/states/state_table.h"
#include "progression/gun_skills.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/raid_map.h"

namespace {

const npc_key not_set_up{"dummy"};

// The meters and countdowns that run in every state.
void let_time_pass(npc& self)
{
    constexpr double alert_decay = 0.5, recoil_decay = 0.4, most_recoil = 10;
    self.alert_player = std::max(0.0, std::min(self.alert_player - alert_decay, self.alert_player_max));
    self.recoil_shooting = std::clamp(self.recoil_shooting - recoil_decay, 0.0, most_recoil);
    if (self.beast && self.beast->bark_cooldown > 0)
        --self.beast->bark_cooldown;
    if (self.last_seen_delay && ++self.last_seen_delay_timer >= self.last_seen_delay_timer_max) {
        self.last_seen_delay = false;
        self.last_seen_delay_timer = 0;
        self.last_seen = self.last_seen_delay_point;
    }
    if (self.can_talk_reset && ++self.can_talk_reset_timer >= self.can_talk_reset_timer_max) {
        self.can_talk = true;
        self.can_talk_reset = false;
    }
}

// Fills `lista_path`. Walkers off screen go from point to point, so there is one in every cell of the way. A waypoint that
// can't be reached is left out.
void plan_long_walk(npc& self)
{
    path_grid* const cells = room_path_grid();
    point from = self.position();
    path way;
    for (const point waypoint : self.path_goto) {
        if (!cells || !cells->search(from, waypoint, way))
            continue;
        self.lista_path.push_back(from);
        for (int leg = 1; leg < way.count(); ++leg) {
            const point start = way.at(leg - 1), run = way.at(leg) - start;
            const double steps = std::max(1.0, std::round(std::max(std::abs(run.x), std::abs(run.y)) / path_grid::cell_size));
            for (int step = 1; step <= steps; ++step)
                self.lista_path.push_back(start + run * (step / steps));
        }
        from = waypoint;
    }
}

double slowed_by(gun_skill skill, double& frames_left)
{
    if (frames_left < 0)
        return 1;
    frames_left -= 1;
    return skills_data(skill).value_1;
}

bool is_in_the_fallout(const npc& self)
{
    return emission().emission_make_npc_die && !emission().is_emission_now && is_in_raid() && self.y() < raid_map_height();
}

void note_change_of_state(npc& self)
{
    if (self.state != std::exchange(self.prev_state, self.state))
        self.can_talk = true;
}

void cry_on_entering_state(npc& self)
{
    constexpr int frames_between_calls = 180;
    if (self.state == npc_state::wolf_ringhio) {
        cry(self, any_sound("snd_wolf_growl1"), 8);
    } else if (self.state == npc_state::ghoul_attack1 && self.beast->bark_cooldown <= 0) {
        cry(self, any_sound("snd_ghoul_call", 4), 5);
        self.beast->bark_cooldown = frames_between_calls;
    }
}

}

void npc::on_create()
{
    object_id = key(facts_of(kind()).name);
    speaker_tables = lista_text();
    set_timer(timer_quest_offers, 3);
    set_timer(timer_supplies, 2);
    set_timer(timer_unstuck, 10);
    if (is_in_raid())
        set_timer(timer_parking, 1);

    random_source& random = game_random();
    weapon_seed = static_cast<std::uint32_t>(random.whole(0, std::numeric_limits<std::uint32_t>::max()));
    trace("Creating NPC ", object_id, ":", id());
    original = position();
    path_color = static_cast<colour>(cosmetic_random().whole(0, rgb(255, 255, 255)));
    mod_container = loot_mod_cont_create();
    loot_mod_cont_copy_from_default(*mod_container, arma_now);
    weapon_pointing_direction = static_cast<double>(random.whole(0, 360));

    // NPCs that were created together search in different frames.
    find_target_cooldown = static_cast<int>(random.whole(0, 29));
    ask_range_pos_cooldown = static_cast<int>(random.whole(0, 29));
    mods_object_perform_event(*this, object_event::create);
}

void npc::on_begin_step()
{
    if (!npc_spawned_event_sent && npc_id != not_set_up) {
        npc_spawned_event_sent = true;
        mods_perform_event_about(id(), "npc_spawned", *this, npc_id);
        if (has_gone())
            return;
    }
    mods_object_perform_event(*this, object_event::step_begin);
}

void npc::on_step()
{
    depth = -(y() + sprite_info(sprite()).height * std::abs(y_scale()) / 2);
    emitter_shoot.move(position());
    emitter_walk.move(position());
    emitter_talk.move(position());
    let_time_pass(*this);
    if (follow_path && std::exchange(path_create_now, false))
        plan_long_walk(*this);
    move_speed_multiplier_from_skills =
        slowed_by("impaler_shot_1", frames_left_of_impaler_shot_1) * slowed_by("impaler_shot_2", frames_left_of_impaler_shot_2);
    current_move_speed_multiplier = move_speed_multiplier_from_skills;

    ai_human_before_step(*this);
    // Other code may have changed the state. If that were noticed only in the end step, an NPC that greets in this step
    // would greet again.
    note_change_of_state(*this);
    npc_run_state(*this);
    if (has_gone())
        return;
    if (hp <= 0 || is_in_the_fallout(*this))
        return npc_die(*this);

    if (state != state_before)
        cry_on_entering_state(*this);
    if (state != npc_state::deactivate)
        state_before = state;
    if (!is_in_hub())
        npc_fade_and_hover(*this);
    mods_object_perform_event(*this, object_event::step_normal);
}

void npc::on_end_step()
{
    note_change_of_state(*this);
    npc_sound_footsteps(*this);
    npc_face_the_way(*this);
    npc_choose_sprite(*this);
    mods_object_perform_event(*this, object_event::step_end);
}

void npc::on_draw() const
{
    constexpr double radius = 16;
    on_screen = gap(camera_view(), position()) <= radius;
    mods_object_perform_event(*this, object_event::draw_normal);
}

void npc::on_draw_end() const { mods_object_perform_event(*this, object_event::draw_end); }

void npc::on_destroy()
{
    ai_human_cancel(*this, "destroyed");
    trace("Destroyed NPC ", facts_of(kind()).name, ":", id());
    if (!delete_npc)
        npc_make_loss_known(*this);
    mods_object_perform_event(*this, object_event::destroy);
}

void npc::on_clean_up()
{
    ai_human_cancel(*this, "cleanup");
    mods_object_perform_event(*this, object_event::cleanup);
}

void npc::stand_still()
{
    hspd = 0;
    vspd = 0;
}

// When an NPC fires up or down the map, recoil turns its gun to the left and to the right of that line. Body and gun then keep
// the side that they face, or they would turn round with every shot.
double npc::aim_aside() const
{
    constexpr double clearly = 0.4375;  // 26 degrees from the vertical
    const double aside = step_towards(weapon_pointing_direction, 1).x;
    return std::abs(aside) < clearly ? 0 : aside;
}

// The body faces a point so far ahead that the NPC doesn't walk past it in this frame, which would turn the body round.
void npc::face_aim()
{
    constexpr double ahead = 16, least = 7;
    const double way = ahead * aim_aside();
    target_for_image_scale = x() + (way != 0 ? way : std::copysign(least, target_for_image_scale - x()));
}

// Under automatic fire, a body as large as the violet crystal would be a strobe light, which can give some players a seizure. So
// it doesn't flash at every hit.
void npc::flash(hit_flash look)
{
    constexpr int flash_frames = 3, large = 64, calm_frames = 24;  // at most two and a half flashes a second
    if (sprite_info(sprite()).height > large && frame_number() < last_flash + calm_frames)
        return;
    last_flash = frame_number();
    shader_hit = look;
    set_timer(timer_hit_flash, flash_frames);
}

void npc::scale_hp_once(double difficulty)
{
    constexpr double most_hp = 99999;
    if (!std::exchange(hp_set, true) && hp > 0)
        hp = std::clamp(hp * difficulty, 1.0, most_hp);
}

// Every kind of the family has a class that derives from `npc`.
const npc* as_npc(const instance* object)
{
    return object && object->is_a(family::npc_parent) ? static_cast<const npc*>(object) : nullptr;
}
npc* as_npc(instance* object) { return const_cast<npc*>(as_npc(static_cast<const instance*>(object))); }

faction_id faction_of(const instance& actor)
{
    if (const npc* const other = as_npc(&actor))
        return other->faction;
    return actor.is_a(family::player_parent) ? factions::player : faction_id();
}

npc_walk each_npc(who seen) { return {family::npc_parent, seen}; }
npc_walk each_npc(kind_id kind, who seen) { return {kind, seen}; }
