/*
 * Runs the last fight from the greeting to the ending. Until boss_combat_started is set, a step
 * only hums, stands still and waits for the player to come near and the speech to end, or for a
 * first shot that cuts it short. After that the base step does the fighting, and a timer calls
 * ghouls out at the infestations. The destroy handler silences the hum and clears the shards, and
 * goes on to the quest and the ending only if the hit points are gone.
 */
#include "npc/actors/last_crystal.h"

#include "core/clock.h"
#include "core/random.h"
#include "dialogue/end_game.h"
#include "engine/graphics/draw.h"
#include "engine/world/sleep.h"
#include "environment/effects/particle_registry.h"
#include "game_ui/hud/speech_text.h"
#include "npc/states/beast_mind.h"
#include "npc/states/targets.h"
#include "player/player.h"
#include "quests/quest_state.h"
#include "world/room_services.h"

#include <cmath>
#include <numbers>
#include <utility>

namespace monsters {
namespace {

constinit kind_ref infestation_kind{"infestation_crystal"}, shard_kind{"bullet_crystal_violet"};
constinit kind_ref ghoul_kind{"enemy_ghoul"}, crystal_ghoul_kind{"enemy_ghoul_2"};

constexpr falloff hum_reach{96, 320, 1};
constexpr double hum_priority = 15;
constexpr int greeting_line = 324, threat_line = 325;
constexpr int behind_the_main_door = 4;  // objective of the last quest

void remove_ghouls()
{
    for (const kind_id kind : {kind_id(ghoul_kind), kind_id(crystal_ghoul_kind)}) {
        // Sleeping ghouls are woken first, so that destroy_all() reaches them too.
        wake_kind(kind);
        destroy_all(kind);
    }
}

}

void last_crystal::list_fields(field_table& fields)
{
    monster::list_fields(fields);
    fields.add("boss_intro_started", &last_crystal::boss_intro_started);
    fields.add("boss_intro_text_active", &last_crystal::boss_intro_text_active);
    fields.add("boss_combat_started", &last_crystal::boss_combat_started);
    fields.add("boss_intro_radius", &last_crystal::boss_intro_radius);
    fields.add("timer_ghoul_spawn_now", &last_crystal::timer_ghoul_spawn_now);
    fields.add("timer_ghoul_spawn_max", &last_crystal::timer_ghoul_spawn_max);
    fields.add("ghoul_spawn_y_offset", &last_crystal::ghoul_spawn_y_offset);
}

void last_crystal::on_create()
{
    monster::on_create();
    if (has_gone())  // by a mod's handler
        return;
    // monster::turn() stops at this flag before it sets the scale, so the crystal isn't mirrored
    // towards its prey.
    lock_image_xscale = true;
    red_blood = false;
    beast->prob_attack1 = 2;
    beast->dmg_attack1 = 2;
    depth = -(y() + sprite_info(sprite()).height / 2.0);  // as in combat, where every step sets it
    emitter_crystal_sound_.set_falloff(hum_reach);
    keep_humming();
}

void last_crystal::on_step()
{
    keep_humming();
    if (!boss_combat_started)
        wait_for_combat();
    if (!boss_combat_started)
        return stand_still();
    monster::on_step();
    if (!has_gone() && hp > 0)
        call_ghouls();
}

void last_crystal::keep_humming()
{
    // The emitter moves before the loop starts, so that the sound begins at the crystal. A loop
    // that has stopped is started again here.
    emitter_crystal_sound_.move(position());
    if (!is_playing(crystal_sound_loop_))
        crystal_sound_loop_ = play_sound(sound_by_name("snd_cristallo_viola"), hum_priority, true, 1, 1, &emitter_crystal_sound_);
}

void last_crystal::wait_for_combat()
{
    if (first_shot_from_player) {
        remove_speech_texts(id());
        boss_intro_text_active = false;
        boss_combat_started = true;
        return;
    }
    if (!boss_intro_started) {
        const player* const who = local_player();
        if (!who || distance(position(), who->position()) > boss_intro_radius)
            return;
        boss_intro_started = true;
        draw_npc_text(*this, greeting_line);
    }
    // The fight starts in the first step that finds neither of the two lines. The greeting must
    // therefore be found in the very step that draws it, or the fight would begin without a
    // speech.
    const speech_text* const said = speech_text_of(id());
    boss_intro_text_active = said && (said->text_id == greeting_line || said->text_id == threat_line);
    boss_combat_started = !boss_intro_text_active;
}

void last_crystal::call_ghouls()
{
    // The places are gathered once, at the start of the fight. An infestation that is destroyed
    // later still serves as a place for ghouls.
    if (!std::exchange(ghoul_spawn_positions_cached_, true))
        for (const instance& infestation : each(infestation_kind, who::asleep_too))
            ghoul_spawn_positions_.push_back(infestation.position());
    if (!local_player() || ++timer_ghoul_spawn_now < timer_ghoul_spawn_max || ghoul_spawn_positions_.empty())
        return;
    timer_ghoul_spawn_now = 0;
    const point place = *game_random().pick(ghoul_spawn_positions_);
    if (npc& ghoul = create_as<npc>(crystal_ghoul_kind, place + point{0, ghoul_spawn_y_offset}); !ghoul.has_gone())
        npc_force_moving_towards_player(ghoul);
}

void last_crystal::on_draw() const
{
    draw_satellites(false);
    monster::on_draw();
    draw_satellites(true);
}

// Small crystals circle its foot; the nearer, the larger and the brighter.
void last_crystal::draw_satellites(bool in_front) const
{
    static const sprite_id satellite("s_infestation_crystal");
    constexpr int satellites = 8;
    constexpr point radius{28, 7}, centre{0, 20};
    constexpr double degree = std::numbers::pi / 180, milliseconds_a_degree = 12, bob = 0.75;
    // A degree takes 12 ms, so a full round takes 360 * 12 = 4320 ms.
    const double clock = milliseconds() / milliseconds_a_degree * degree;
    for (int i = 0; i < satellites; ++i) {
        const double turn = clock + i * 360.0 / satellites * degree;
        // A positive sine lies lower on the screen and counts as near. With the clock at 0,
        // crystal 2 stands at 90 degrees: sine 1, nearness 1, 7 px below the centre, scale 1.08.
        // Crystal 6, at 270 degrees, belongs to the other pass and has scale 0.95.
        if ((std::sin(turn) >= 0) != in_front)
            continue;
        const double nearness = (std::sin(turn) + 1) / 2, size = std::lerp(0.95, 1.08, nearness);
        const point at =
            position() + centre + point{std::cos(turn) * radius.x, std::sin(turn) * radius.y + std::sin(2 * turn + clock) * bob};
        draw_sprite(satellite, 0, at, size, size, 0, white, alpha * std::lerp(0.85, 1.0, nearness));
    }
}

// Without the dust the crystal would vanish in a single frame, long before the screen is dark.
void last_crystal::fall_to_dust() const
{
    constexpr int grains = 300;
    burst_particles(particle_slot::block_dust, bounding_box(), grains, emitter_shape::ellipse);
}

// It leaves no carcass. Only a real death ends the story.
void last_crystal::on_destroy()
{
    stop_sound(crystal_sound_loop_);
    destroy_all(shard_kind);
    // The base handler isn't called, so anything added to monster::on_destroy() has to be repeated
    // here if the crystal needs it.
    if (delete_npc || hp > 0)
        return;
    fall_to_dust();
    // Queued for the end of the step, so that the ghouls aren't destroyed in the midst of the
    // crystal's own destruction.
    this_room().function_queue_end_step.push_back(remove_ghouls);
    complete_quest("last_quest", behind_the_main_door);
    end_game_start_boss_transition(position());
}

}
