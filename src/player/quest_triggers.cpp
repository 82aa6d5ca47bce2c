/*
 * Tests the conditions for story events and runs a scene that takes control away from the player.
 * The scene's trigger ends what the hands are doing, then switches state and camera. From then on
 * the state's own function counts frames and drags the body along until it touches the crystal or
 * the crystal is gone. Both endings undo the trigger's sound, state and camera. Contact doesn't
 * complete the quest: a separate call does.
 */
#include "player/quest_triggers.h"

#include "combat/weapons/reload.h"
#include "combat/weapons/weapon_in_hand.h"
#include "dialogue/end_game.h"
#include "engine/space/collision.h"
#include "game_ui/hud/speech_text.h"
#include "npc/actors/solid_movement.h"
#include "player/camera.h"
#include "player/item_arms.h"
#include "player/movement.h"
#include "player/player.h"
#include "player/player_status.h"
#include "player/player_steps.h"
#include "quests/quest_state.h"
#include "world/families.h"
#include "world/room_services.h"
#include "worldgen/motion_grid.h"

namespace {

constinit kind_ref crystal_kind{"cristallo_viola"};
constexpr double cristallo_viola_start_dis = 96;
constexpr double crystal_pull = 0.11;  // px a frame that the speed grows by in each frame
constexpr int startled_line = 108, drawn_in_line = 112, waking_line = 113;
constexpr point crystal_exit{3430, 1450}, crystal_reward{3416, 1450};
constexpr point crystal_barriers[] = {{4160, 640}, {4176, 640}, {4192, 640}};
constexpr int dangerously_irradiated = 3;

asset_id crystal_sound() { return sound_by_name("snd_cristallo_viola"); }

void player_quest_trigger_cristallo_viola(player& self)
{
    const instance* const crystal = first(crystal_kind);
    if (!crystal || distance(self.position(), crystal->position()) >= cristallo_viola_start_dis
        || !quest_is_active("the_crystal"))
        return;
    player_stop_using_item(self);
    player_cancel_reload(self);
    self.weapon_holder->off_angle_switching = 0;  // otherwise a weapon that was being changed would stay askew
    play_sound(crystal_sound(), 10);
    draw_npc_text(self, startled_line);
    self.state = player_state::cristallo_viola;
    camera_set_mode(camera_mode::crystal);
    player_stand_still(self);
}

void player_quest_trigger_radiation()
{
    if (player_status_levels()[static_cast<int>(player_status::radiation)] == dangerously_irradiated)
        complete_quest("radiation_effect");
}

void release(player& self)
{
    stop_sound(crystal_sound());
    self.state = player_state::move;
    camera_set_mode(camera_mode::player);
}

void pass_through_crystal(player& self)
{
    release(self);
    self.set_position(crystal_exit);
    set_controller_timer(timer_culling, 4);
    // Each barrier is entered twice, as an instance and as a blocked cell of the motion grid, so
    // both calls must use the same places.
    for (const point place : crystal_barriers) {
        create(family::solid_can_see, place);
        block_motion_cell(place);
    }
    create(kind_by_name("chest_dopo_cristallo_viola"), crystal_reward);
}

}

void player_all_quest_triggers(player& self)
{
    player_quest_trigger_cristallo_viola(self);
    player_quest_trigger_radiation();
    player_quest_trigger_end_game();
}

void player_state_cristallo_viola(player& self)
{
    // Unlike the trigger, this search includes sleeping instances, so a crystal that has merely
    // fallen asleep doesn't end the scene.
    const instance* const crystal = first(crystal_kind, who::asleep_too);
    if (!crystal)
        return release(self);
    self.bleed = 0;  // the scene is long, and no bandage can be used in it
    self.set_sprite(self.sprite_idle);
    player_put_out_head_lamp(self);
    // Aims 16 px above the crystal's position, since y grows downwards. The pull below follows the
    // same direction.
    self.weapon_pointing_direction = direction(self.position(), crystal->position() - point{0, 16});

    ++self.timer_cristallo_viola;
    // The equality tests make each of these two events happen in a single frame, which relies on
    // the timer growing by exactly one a frame.
    if (self.timer_cristallo_viola == self.timer_cristallo_viola_max)
        draw_npc_text(self, drawn_in_line);
    if (self.timer_cristallo_viola == self.timer_cristallo_viola_max2)
        create(kind_by_name("hud_cristallo_viola"), self.position());
    if (self.timer_cristallo_viola >= self.timer_cristallo_viola_max2) {
        // The pull is added to the speed, not set as the speed. With a steady direction and
        // nothing in the way, the speed is 0.11 px a frame after the first pull and 1.1 after the
        // tenth.
        const point pull = step_towards(self.weapon_pointing_direction, crystal_pull);
        self.hspd += pull.x;
        self.vspd += pull.y;
        collision(self);
    }
    if (overlaps(self, *crystal))
        pass_through_crystal(self);
}

void wake_from_crystal()
{
    complete_quest("the_crystal");
    draw_npc_text(player_get_local(), waking_line);
}
