// The states of people who stroll, eat, make music or work.

#include "engine/world/camera.h"
#include "foundation/helpers.h"
#include "npc/actors/activity_arms.h"
#include "npc/states/manners.h"
#include "npc/states/navigation.h"
#include "npc/states/state_table.h"
#include "world/families.h"
#include "world/location.h"

namespace {

void scientist_idle(npc& self)
{
    // Wandering comes first, because the aim below is taken from the speed of this frame. The
    // search for enemies comes last, so a fight that it starts keeps the state it sets.
    enemy_wander(self);
    sway(self);
    // While it walks, the direction of its speed replaces the sway just made. The sway therefore
    // shows only when both speeds are 0.
    if (const point way{self.hspd, self.vspd}; way != point{})
        self.weapon_pointing_direction = direction({}, way);
    self.face_aim();
    shoot_at_enemies(self);
}

void scientist_working(npc& self)
{
    npc_state_arms(self, activity::work);
    // The chance is a percentage, so 0.2 means about one remark in 500 calls.
    if (chance(0.2))
        say(self, npc_line::interesting);
}

template <activity Kind> void pass_the_time(npc& self) { npc_state_arms(self, Kind); }

void human_go_near_fire(npc& self)
{
    enemy_path(self);
    if (!enemy_has_arrived(self, 12))
        return;
    self.stop_path();
    // It takes up the guitar only if nobody is playing and its path is valid. Otherwise it goes on
    // patrol.
    if (guitar_is_played() || !self.path_is_valid)
        self.state = npc_state::human_patrol;
    else
        npc_arms(self, npc_state::human_play_guitar, activity::guitar);
}

bool stands_in_somebody(const npc& self)
{
    constexpr double width = 10;
    // It passes itself to be left out of the search. As its own nearest neighbour it would be 0 px
    // away, and the test would always hold.
    const instance* const other = nearest(family::npc_parent, self.position(), &self);
    return other && distance(other->position(), self.position()) < width;
}

void human_hub_general(npc& self)
{
    constexpr double in_a_hurry = 20;
    const rectangle view = camera_view();
    // The area is measured from the left and top of the view alone. With that corner at {1000,
    // 500} it spans x from 760 to 1720 and y from 365 to 905. People outside it do not wander.
    const rectangle around_view{view.left - 240, view.top - 135, view.left + 720, view.top + 405};
    if (is_in_hub() && around_view.contains(self.position()))
        enemy_wander(self, stands_in_somebody(self) ? in_a_hurry : 1);
    face_like_a_stroller(self);
}

void human_go_to_bancone_hub(npc& self)
{
    enemy_path(self);
    if (!enemy_has_arrived(self, 4))
        return;
    self.stop_path();
    // This prepares the way back. human_go_to_original_position() follows a goal that it does not
    // set itself, so the old place has to be stored before the meal begins.
    self.move_point = self.original;
    if (game_random().whole(0, 1) == 0)
        npc_arms(self, npc_state::human_eat, activity::eat);
    else
        npc_arms(self, npc_state::human_drink, activity::drink);
}

void human_go_to_original_position(npc& self)
{
    enemy_path(self);
    if (!enemy_has_arrived(self, 4))
        return;
    self.stop_path();
    self.state = npc_state::human_hub_general;
}

// clang-format off
constexpr npc_state_row leisure_rows[] = {
    {npc_state::scientist_idle,                scientist_idle},
    {npc_state::scientist_working,             scientist_working},
    {npc_state::human_fuma_sigaretta,          pass_the_time<activity::smoke>},
    {npc_state::human_eat,                     pass_the_time<activity::eat>},
    {npc_state::human_drink,                   pass_the_time<activity::drink>},
    {npc_state::human_play_guitar,             pass_the_time<activity::guitar>},
    {npc_state::human_go_near_fire,            human_go_near_fire},
    {npc_state::human_hub_general,             human_hub_general},
    {npc_state::human_go_to_bancone_hub,       human_go_to_bancone_hub},
    {npc_state::human_go_to_original_position, human_go_to_original_position},
};
// clang-format on

}

npc_state_rows leisure_states() { return leisure_rows; }
