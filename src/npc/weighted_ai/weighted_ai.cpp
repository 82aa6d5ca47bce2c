/*
 * Picks what an NPC does next by weight, and keeps its aim and its timers going. In each frame
 * `ai_legacy_mutant_general` updates the aim, lets `decide` look for a target and weigh the
 * options when the thinking interval is over, and then runs the present sub-state. A finished
 * sub-state forces a decision at the next call, without waiting for the interval. The two sides
 * share the NPC's `weighted` mind, where `state_finito` carries the end of a sub-state to the
 * decision.
 */
#include "npc/weighted_ai/weighted_ai.h"

#include "core/random.h"
#include "npc/actors/solid_movement.h"
#include "npc/states/manners.h"
#include "npc/states/shooting.h"
#include "npc/weighted_ai/sub_states.h"

namespace {

struct sub_state_rank {
    double weight;
    bool interruptible = true;
};

// The sub-states by their numbers, ten in a line.
// clang-format off
constexpr sub_state_rank ranks[] = {
    {1},         {5},         {2},         {2},         {2},        {6},        {6},  {3},  {6},         {7},
    {7},         {18},        {25},        {27, false}, {26},       {4},        {13}, {16}, {9},         {6},
    {20, false}, {28, false}, {2},         {14},        {3},        {10},       {15}, {8},  {5},         {17},
    {29, false}, {30, false}, {19, false}, {31, false}, {0, false}, {0, false}, {5},  {7},  {40, false},
};
// clang-format on

sub_state_rank rank_of(int code) { return code >= 0 && code < std::ssize(ranks) ? ranks[code] : sub_state_rank{0}; }

// A target that turns up where it was last seen is shot at sooner than one that has moved.
void judge_reaction_time(npc& self, const instance& target)
{
    constexpr double slowest_from = 180;  // px, and degrees
    weighted_mind& mind = *self.weighted;
    if (distance(self.last_seen, target.position()) < self.reflex_min_distance_last_known) {
        if (std::exchange(self.reflexes_shot, false) || !instance_line_of_sight(self.position(), target))
            self.riflessi_max = self.reflexes_minimum;
        return;
    }
    const double away = distance(self.position(), target.position());
    const double turn = std::abs(angle_difference(direction(self.position(), target.position()), self.weapon_pointing_direction));
    self.reflexes_can_change = false;
    // The distance counts up to 180 px: 90 px gives the middle of the range and 270 px its upper
    // end. A turn can't exceed 180 degrees, so it needs no cap.
    mind.reflexes_distance = mix(self.reflexes_distance_min, self.reflexes_distance_max, std::min(1.0, away / slowest_from));
    mind.reflexes_angle = mix(self.reflexes_angle_min, self.reflexes_angle_max, turn / slowest_from);
    self.riflessi_max = self.reflexes_minimum + mind.reflexes_distance + mind.reflexes_angle;
}

void keep_aim(npc& self)
{
    self.NPCrecoil.IncreaseRadius(self.NPCrecoil.radius_decreasing_value);
    const instance* const target = self.target.active();
    if (!target)
        return;
    self.NPCrecoil.NewCenter(*target);
    self.NPCrecoil.MoveCrosshair();
    self.NPCrecoil.StuckCheck();
    if (self.reflexes_can_change)
        judge_reaction_time(self, *target);
    self.riflessi = std::max(0.0, std::min(self.riflessi, self.riflessi_max));
}

void decide(npc& self)
{
    weighted_mind& mind = *self.weighted;
    mind.human_tick_max = mind.human_tick_max_ref + static_cast<int>(game_random().whole(-1, 1));
    mind.human_tick = 0;
    look_for_target(self);
    enemy_alert_others(self);
    const weighted_choice choice = weigh_options(self);
    if (!choice.heaviest)
        return;
    const int now = mind.human_state_now, next = *choice.heaviest;
    // Reloading (20) doesn't give way to cover (25), but being flashed (30) breaks it off. Shelter
    // (31) holds even against that.
    const bool gives_way = (sub_ai_stop(now) || next == sub_state::flashed) && sub_ai_peso(now) < sub_ai_peso(next);
    if (!gives_way && !mind.state_finito)
        return;
    // A sub-state that starts over doesn't count as its own predecessor, so a search before it is
    // still remembered.
    if (next != now)
        mind.human_state_before = now;
    mind.human_state_now = next;
    mind.timer_last_state = 0;
    mind.frames_without_progress = 0;
    self.path_timer = self.path_timer_reset;
    self.draw_weapon = true;
    mind.state_finito = false;
    begin_sub_state(self, choice);
}

}

// A code outside the table, such as `none`, weighs 0 and can be interrupted, so anything with a
// weight replaces it.
double sub_ai_peso(int code) { return rank_of(code).weight; }
bool sub_ai_stop(int code) { return rank_of(code).interruptible; }

// On equal weights the first proposal stays: `eat` and `drink` both weigh 2.
void weighted_choice::propose(int code)
{
    if (!heaviest || sub_ai_peso(code) > sub_ai_peso(*heaviest))
        heaviest = code;
}

void ai_legacy_mutant_general(npc& self)
{
    weighted_mind& mind = *self.weighted;
    if (mind.state_finito) {
        mind.human_tick = mind.human_tick_max;
        self.path_timer = self.path_timer_reset;
    }
    keep_aim(self);
    bullet_near(self);
    mind.timer_last_state += 1;
    if (++mind.human_tick >= mind.human_tick_max)
        decide(self);
    run_sub_state(self);
}

void leave_weighted_ai(npc& self)
{
    if (self.weighted)
        self.weighted->human_state_now = sub_state::none;
}

// Returns the first ally found within 10 px, who need not be the nearest.
const npc* crowding_ally(const npc& self)
{
    constexpr double too_close = 10;
    for (const npc& other : each_npc())
        if (&other != &self && other.faction == self.faction && distance(self.position(), other.position()) < too_close)
            return &other;
    return nullptr;
}
