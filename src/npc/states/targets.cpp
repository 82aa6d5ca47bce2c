/*
 * Chooses whom an NPC turns on and works out how far and how wide it sees. find_target_for_human()
 * builds one view triangle and narrows the choice in steps: the most hostile NPC in view, then a
 * player who has been noticed for long enough, then the target already held. A lower standing
 * means more hostile throughout. The scan of other NPCs is costly, so its result stays in the NPC
 * between calls.
 */
#include "npc/states/targets.h"

#include "engine/space/collision.h"
#include "environment/time/day_cycle.h"
#include "environment/time/time_played.h"
#include "game_ui/hud/screen_space.h"
#include "npc/actors/npc.h"
#include "npc/actors/solid_movement.h"
#include "npc/weighted_ai/weighted_mind.h"
#include "player/local_player.h"
#include "player/player.h"
#include "world/families.h"
#include "world/location.h"

namespace {

// The default stands for nobody: its standing is so high that a real find takes its place.
struct candidate {
    instance* who = nullptr;
    double standing = 1000;
};

// Anyone close enough counts as in view, even behind the NPC's back. Walls are not considered, so
// callers test the line of sight themselves.
bool is_in_view(const npc& self, const view_triangle& view, point place, double sense_factor = 1)
{
    return view.contains(place) || distance(self.position(), place) <= sense_factor * npc_get_alert_min_distance(self.npc_id);
}

void scan_other_npcs(npc& self, const view_triangle& view)
{
    // The upright box around the triangle, for a cheap first selection; the exact test follows for
    // each find.
    const auto [left, right] = std::minmax({view.eye.x, view.left.x, view.right.x});
    const auto [top, bottom] = std::minmax({view.eye.y, view.left.y, view.right.y});
    hit_list around;
    hits_in_rectangle({left, top, right, bottom}, family::npc_parent, around, {.except = &self, .compare = shapes::boxes});

    // Cleared first, so that a scan without finds doesn't leave the previous one's result behind.
    self._ft_npc_n = nullptr;
    self._ft_npc_r = candidate().standing;
    for (const ::hit& found : around) {
        const npc& other = *as_npc(found.object);
        const double standing = faction_get_rep_temp(other.faction, self.faction);
        // The line of sight is tested last, only for those who passed the cheaper tests. Among
        // equals the later find wins.
        if (standing <= self._ft_npc_r && distance(self.position(), other.position()) < view.length
            && is_in_view(self, view, other.position()) && instance_line_of_sight(other.position(), self)) {
            self._ft_npc_n = other;
            self._ft_npc_r = standing;
        }
    }
}

candidate most_hostile_npc(npc& self, const view_triangle& view)
{
    constexpr int calls_between_scans = 30;
    // A find is reused for the next 30 calls. An NPC that found nobody scans again at the next
    // call, whatever the counter says.
    if (self.find_target_cooldown > 0 && self._ft_npc_n) {
        --self.find_target_cooldown;
    } else {
        self.find_target_cooldown = calls_between_scans;
        scan_other_npcs(self, view);
    }
    // The NPC found may have gone since the scan, and then there is no candidate.
    npc* const found = self._ft_npc_n->active();
    return found ? candidate{found, self._ft_npc_r} : candidate();
}

void watch_for_player(npc& self, const view_triangle& view, candidate& best)
{
    static const item_id ghillie{"armor_ghillie"};
    player* const watched = noticeable_player_near(self.position());
    const double standing = faction_get_rep_temp(self.faction, factions::player);
    // On equal standing the player takes precedence over the NPC found before.
    if (!watched || standing > best.standing || !is_in_view(self, view, watched->position())
        || !instance_line_of_sight(self.position(), *watched))
        return;
    const double stealth = watched->armor_now == ghillie ? 0.5 : 1;
    const double fairness = is_beyond_the_view(self.position(), watched->position()) ? 0.25 : 1;
    // At a quarter of the view's length the alert grows four times as fast as at its edge. The
    // lower bound of 1 avoids a division by zero when both stand on the same spot.
    const double nearness = view.length / std::max(1.0, distance(self.position(), watched->position()));
    self.alert_player += self.weighted.read().human_tick_max * nearness * stealth * fairness;
    // The player becomes a candidate only once the alert, which adds up over calls, has reached
    // its limit.
    if (self.alert_player >= self.alert_player_max)
        best = {watched, standing};
}

// With a held target at -20, a newcomer at -10 is ignored, while one at -20 or lower replaces it.
instance* keep_or_switch(const npc& self, instance* newcomer)
{
    instance* const held = self.target.active();
    if (!held || !newcomer)
        return held ? held : newcomer;
    const auto standing_toward = [&](const instance& other) { return faction_get_rep_temp(self.faction, faction_of(other)); };
    return standing_toward(*newcomer) > standing_toward(*held) ? held : newcomer;
}

}

instance* find_target_for_human(npc& self)
{
    if (!room_has_day_and_night())
        return nullptr;
    const view_triangle view = npc_view_triangle(self);
    candidate best = most_hostile_npc(self, view);
    watch_for_player(self, view, best);
    instance* const chosen = keep_or_switch(self, best.who);
    // The leash is measured from the NPC's original place to the target, not to where the NPC
    // stands now.
    if (!chosen || is_in_hub() || (self.leash_to_spawn && distance(chosen->position(), self.original) > self.leash_radius))
        return nullptr;
    // Only the relation is stored here. The caller has to store the returned target, or
    // has_enemy() would judge the old one by the new relation.
    self.target_relation = get_relation(self.faction, faction_of(*chosen));
    return chosen;
}

bool has_enemy(const npc& self) { return self.target.active() && self.target_relation == relation::hostile; }

bool enemy_target_inside_cone(const npc& self)
{
    const instance* const target = self.target.active();
    // The distance at which it senses a target without looking is half as long again here: 40
    // becomes 60.
    return target && room_has_day_and_night() && instance_line_of_sight(self.position(), *target)
        && is_in_view(self, npc_view_triangle(self), target->position(), 1.5);
}

player_on_screen target_player_and_inscreen(const npc& self)
{
    const instance* const target = self.target.active();
    const bool is_player = target && faction_of(*target) == factions::player;
    const bool both = is_player && inside_screen(self.position());
    return {is_player, both, both};
}

void npc_force_moving_towards_player(npc& self)
{
    static constinit kind_ref prologue_npc{"prologue_npc"};
    if (!player_any_exists())
        return;
    // The prologue's NPC goes before any player, and the local player before the others. The check
    // above ensures that the last resort finds somebody.
    instance* prey = first(prologue_npc);
    if (!prey)
        prey = player_exists_local() ? local_player() : first(family::player_parent);
    self.target = prey;
    self.search_target_id = prey;
    self.target_relation = relation::hostile;
    self.last_seen = prey->position();
    self.move_point = prey->position();
    // Mutants start the chase through their state, everyone else through a flag.
    if (self.faction == factions::mutants)
        self.state = npc_state::human_encounter_chase;
    else
        self.force_moving_towards_player = true;
}

// With a divisor of 2 the factor is 1 in daylight, 0.5 in full darkness and 0.75 halfway.
double sight_by_hour(double night_divisor) { return mix(1, 1 / night_divisor, darkness_at(time_get_hours_fraction())); }

double npc_oval_view(double distance, double direction)
{
    if (direction < 0 || direction >= 360)
        return distance;
    // 0 when looking straight up or down, 90 when looking sideways. Directions 90 and 270 thus get
    // the upright distance, 0 and 180 the full one, and 45 the mean of both.
    const double from_upright = std::abs(std::fmod(direction, 180) - 90);
    return mix(npc_get_alert_visual_distance_h(), distance, from_upright / 90);
}

view_triangle npc_view_triangle(const npc& self, double night_divisor)
{
    // The angle is wrapped because npc_oval_view() returns the distance unchanged for directions
    // outside 0 to 360.
    const double sight = sight_by_hour(night_divisor), aim = wrap_angle(self.weapon_pointing_direction);
    const double length = npc_oval_view(npc_get_alert_visual_distance(self.npc_id) * sight, aim);
    // Darkness narrows the view as well as shortening it: an opening of 60 at a sight of 0.5
    // leaves 15 degrees on either side.
    const double half_opening = npc_get_alert_radius(self.npc_id) * sight / 2;
    const point eye = self.position();
    return {eye, eye + step_towards(aim + half_opening, length), eye + step_towards(aim - half_opening, length), length};
}

player* noticeable_player_near(point place)
{
    player* const found = player_nearest_instance(place);
    return found && found->state != player_state::start && found->state != player_state::free_camera ? found : nullptr;
}

// Half the screen's size, as if the view were centred on one of the points; being too far along
// one axis is enough.
bool is_beyond_the_view(point a, point b) { return std::abs(a.x - b.x) > hud_width / 2 || std::abs(a.y - b.y) > hud_height / 2; }
