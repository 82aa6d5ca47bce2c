/*
 * Moves monsters in two ways that share move_point as their goal. On a path, head_for() sets the
 * goal and follow_goal() walks to it. Without one, stalk() chooses the goal and steer_to_goal()
 * takes single steps. A goal whose x is 0 counts as not yet chosen. Attacks use the `beast` part
 * of the NPC, which must exist before lunge() or spend_attack() is called.
 */
#include "npc/states/monster_moves.h"

#include "engine/space/collision.h"
#include "foundation/helpers.h"
#include "npc/states/beast_mind.h"
#include "npc/states/navigation.h"
#include "world/families.h"

#include <utility>

point jittered(point place, int across, int down)
{
    place.x += static_cast<double>(game_random().whole(-across, across));
    place.y += static_cast<double>(game_random().whole(-down, down));
    return place;
}

void halt(npc& self)
{
    self.stop_path();
    self.stand_still();
}

void roam(npc& self)
{
    self.stop_path();
    enemy_wander(self);
}

void head_for(npc& self, point goal)
{
    self.move_point = goal;
    self.path_timer = self.path_timer_reset;
}

void follow_goal(npc& self)
{
    // A 0 on either axis means no goal, so {0, 300} is not followed either.
    if (self.move_point.x != 0 && self.move_point.y != 0)
        enemy_path(self);
}

// In front of a gap that is too narrow for it, a monster would run to and fro without end. So it pauses before it turns back.
void steer_to_goal(npc& self)
{
    constexpr int pause = 20;
    if (self.steering_pause > 0) {
        --self.steering_pause;
        return;
    }
    const point start = self.position();
    const double ahead = direction(start, self.move_point);
    if (!steer_step(self, self.move_point, self.spd_alerted(), {family::solid, family::solid_can_see}))
        return;
    // The new way is stored even if the step is undone below. Suppose the last way was 0, the goal
    // lies at 90 and this step went 180: it is taken back and the pause begins. After the pause a
    // step at 180 no longer counts as a turn, so it stands.
    const double way = direction(start, self.position()), way_before = std::exchange(self.steered_way, way);
    // Only a detour can cause a pause. A step straight at the goal, within 1 degree, may turn as
    // sharply as it likes, for example after the goal has moved.
    const bool evades = std::abs(angle_difference(way, ahead)) > 1;
    if (!evades || std::abs(angle_difference(way, way_before)) <= 90)
        return;
    self.set_position(start);
    self.steering_pause = pause;
}

void lunge(npc& self, const instance& prey, double speed)
{
    // The direction is fixed at this moment, so prey that steps aside is not followed during the
    // leap.
    self.beast->dir_attack = direction(self.position(), prey.position());
    const point leap = step_towards(self.beast->dir_attack, speed);
    self.hspd = leap.x;
    self.vspd = leap.y;
}

void spend_attack(npc& self, double recovery)
{
    self.beast->can_attack = false;
    self.set_timer(npc::timer_recovery, recovery);
}

void stalk(npc& self, const instance& prey, int spread)
{
    self.target_for_image_scale = prey.x();
    if (self.move_point.x == 0)
        self.move_point = jittered(prey.position(), 64);
    self.stop_path();
    self.last_seen = prey.position();
    if (chance(npc_get_prob_attack(self.npc_id)))
        self.move_point = prey.position();
    // This draw comes second, so when both chances hit, the scattered point replaces the exact
    // place of the prey.
    if (chance(npc_get_prob_move(self.npc_id)))
        self.move_point = jittered(prey.position(), spread);
}

bool is_at_goal(const npc& self, double reach)
{
    // The reach forms a square with its edge included: at a reach of 8, an offset of 8 on both
    // axes still counts.
    return std::abs(self.x() - self.move_point.x) <= reach && std::abs(self.y() - self.move_point.y) <= reach;
}

// Frames count from 0. For a sprite of 6 frames and the default of 1, this holds from frame 5
// onwards.
bool shows_last_frames(const npc& self, int frames) { return self.frame >= sprite_info(self.sprite()).frames - frames; }

asset_id any_sound(std::string_view stem, int variants)
{
    return variants > 0 ? sound_by_name(concat(stem, cosmetic_random().whole(1, variants))) : sound_by_name(stem);
}

void cry(const npc& self, asset_id sound, double priority) { play_sound(sound, priority, false, 1, 1, &self.emitter_talk); }
void bellow(const npc& self, asset_id sound, double priority) { play_sound(sound, priority, false, 1, 1, &self.emitter_shoot); }
