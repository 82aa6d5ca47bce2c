// Fires the gun. Aim, range and the edge of the screen are checked before every shot. A shot at a contact in sight must also wait
// for the reaction time, and one at a place out of sight needs a lane without friends.

#include "ai/behaviours/searching/investigation.h"
#include "ai/behaviours/tactics/combat_memory.h"
#include "ai/behaviours/tactics/hunter.h"
#include "ai/core/execution.h"
#include "ai/spatial/places.h"
#include "combat/bullets/glance.h"
#include "engine/space/collision.h"
#include "engine/world/camera.h"
#include "items/item_getters.h"
#include "items/weapons.h"
#include "npc/states/shooting.h"
#include "npc/states/targets.h"
#include "player/local_player.h"
#include "world/families.h"
#include "world/location.h"

using namespace ai;

namespace {

// The whole must be above zero. The callers see to it with constants or a floor of 1.
double share(double part, double whole) { return std::clamp(part / whole, 0.0, 1.0); }
bool walks_at_most(execution_record& e) { return ai_commands_motion_speed(e) <= ai_commands_walk_speed(e) + standing_speed; }

// Notes since when the gun points at the place where the target was last seen. A target
// that comes back there is expected, and shot at sooner.
void keep_watch(execution_record& e, point aim)
{
    const auto& config = e.config().firing;
    const perception_record& senses = e.perception;
    const npc& self = e.npc;
    // The target must be the one last seen directly, and not long ago. Both the aim and the gun
    // have to be on that place, and a running NPC doesn't count as watching.
    const bool waits = e.knowledge.valid && !e.knowledge.visible && senses.last_direct_target == e.knowledge.target
        && e.now - senses.last_direct_at <= config.expected_memory_seconds
        && distance(aim, senses.last_direct) <= self.reflex_min_distance_last_known
        && std::abs(angle_difference(direction(self.position(), senses.last_direct), self.weapon_pointing_direction))
            <= config.expected_angle_degrees
        && walks_at_most(e);
    if (!waits)
        return;
    command_record& c = e.commands;
    // The watch starts anew for another target or after a gap. Last kept in step 10, it goes on in
    // step 11 but begins again in step 12. Nothing is cleared when the NPC stops watching; the gap
    // alone shows it.
    if (c.watch_target != e.knowledge.target || c.watch_step < e.step - 1)
        c.watch_since = e.now;
    c.watch_target = e.knowledge.target;
    c.watch_step = e.step;
}

bool answer_gate(camera_gate& gate, bool allowed, std::string_view reason)
{
    gate.reason = reason;
    return gate.allowed = allowed;
}

// The result is in frames, to be compared with the number of steps that the target has been in
// sight.
double normal_reflex(const execution_record& e, double far)
{
    constexpr double slowest_distance = 180, slowest_angle = 180;
    const auto& config = e.config().firing;
    const npc& self = e.npc;
    // An expected target skips the parts for distance and angle. Otherwise both grow evenly up to
    // 180 and no further, so a target at 90 adds the value halfway between reflexes_distance_min
    // and reflexes_distance_max.
    const double near_reflex = e.perception.expected
        ? self.reflexes_minimum * config.expected_reflex_multiplier
        : self.reflexes_minimum + mix(self.reflexes_distance_min, self.reflexes_distance_max, share(far, slowest_distance))
            + mix(self.reflexes_angle_min, self.reflexes_angle_max, share(e.perception.reaction_angle, slowest_angle));
    // The extra for far targets is added for expected ones too. It is zero up to the start
    // distance, half in the middle of the span and full beyond it. The floor of 1 keeps a span of
    // zero from dividing by zero.
    return near_reflex
        + frames_a_second * config.distant_reflex_extra_seconds
        * share(far - config.distant_reflex_start_px, std::max<double>(1, config.distant_reflex_span_px));
}

bool knows_target_is_blind(const execution_record& e)
{
    const std::optional<flash_cue>& flash = e.perception.flash;
    // The cue must be about the present target, and younger than the time it says remains.
    return flash && flash->active && flash->target == e.knowledge.target && ai_world_age(flash->frame) < flash->remaining;
}

range_gate range_gate_of(const npc& self)
{
    static const key use_weapon{"{use_weapon}"};
    const key of_ammo = item_exists(self.ammo_id_now) ? item_ammo_get_eff_range(self.ammo_id_now) : key();
    // The ammunition's own type goes first. Without one, or when it says use_weapon, the weapon's
    // type is taken.
    const key type = of_ammo && of_ammo != use_weapon ? of_ammo : item_weapon_get_type_effective_range(self.arma_now);
    range_gate gate{.weapon = self.arma_now, .ammo = self.ammo_id_now};
    for (const range_point& step : glance_get_eff_range(type)) {
        if (step.distance < 0)
            continue;
        gate.points.push_back({step.distance, step.factor});
        // Later points overwrite earlier ones: for 100 at 1, 200 at 1 and 300 at 0.5, full damage
        // ends at 200.
        if (step.factor >= 1)
            gate.full_damage_end = step.distance;
    }
    return gate;
}

// Needs at least one point, which ai_commands_in_effective_range makes sure of. Between 200 at 1
// and 300 at 0.5, a distance of 250 gives 0.75. Past the last point its factor stays in force.
double effectiveness_at(const std::vector<range_gate::step>& points, double far)
{
    for (std::size_t i = 0; i + 1 < points.size(); ++i)
        if (const auto& from = points[i], &to = points[i + 1]; from.distance <= far && far < to.distance)
            return mix(from.factor, to.factor, (far - from.distance) / std::max(1.0, to.distance - from.distance));
    return points.back().factor;
}

double spread_of(const execution_record& e, bool walking, bool from_off_screen)
{
    return npc_aim_spread(e.npc) * (walking ? e.config().firing.walking_spread_multiplier : 1)
        * (from_off_screen ? spread_from_off_screen : 1);
}

// False when a mod's handler of the shot has destroyed the NPC.
bool ai_commands_emit_shot(execution_record& e, handle<> target, point place, double motion_speed, double aim_direction)
{
    npc& self = e.npc;
    // Noted for ai_commands_camera_step, which lets the fire go on outside the view only after a
    // shot inside it.
    e.commands.camera_fire.fired_in_view |= e.commands.camera_fire.in_view;
    e.commands.last_fire_step = e.step;
    self.weapon_pointing_direction = aim_direction;
    self.recoil_total = item_weapon_get_precisione(self.arma_now) * npc_get_aim_factor(self.npc_id);
    const bool from_off_screen = object_is_player(target.id()) && is_beyond_the_view(self.position(), place);
    // After a false result neither the NPC nor its record may be touched, because the NPC owns the
    // record. The notes about the shot are therefore written before this line.
    if (!npc_fire_one_shot(self, spread_of(e, motion_speed > standing_speed, from_off_screen)))
        return false;
    self.have_to_reload = self.ammo_now <= 0;
    return true;
}

// The aim sways. Beside a corner a shotgun waits until it points past the wall, because
// a shot into the wall would cost it a long cooldown.
bool would_blast_the_corner(const execution_record& e)
{
    constexpr double near_px = 64;
    static const key shotgun{"shotgun"};
    const point eye = e.npc.position();
    // Looks no further than the target. With a target 40 away only those 40 are tested, so a wall
    // behind it doesn't hold back the shot.
    const double way = std::min(near_px, distance(eye, e.knowledge.place));
    return item_weapon_get_type(e.npc.arma_now) == shotgun
        && blocked(eye, eye + step_towards(e.npc.NPCrecoil.direction_aim, way), family::solid);
}

void follow_with_aim_circle(execution_record& e)
{
    command_record& c = e.commands;
    class_npcr_recoil& circle = e.npc.NPCrecoil;
    // For a new target, or a new sighting of the same one, the circle starts at the target's
    // place. Otherwise it would have to swing over from wherever it was left.
    if (c.reflex_target != e.knowledge.target || c.reflex_serial != e.perception.sight_serial) {
        c.reflex_target = e.knowledge.target;
        c.reflex_serial = e.perception.sight_serial;
        circle.cross_center = e.knowledge.place;
    }
    circle.follow_point(e.knowledge.place);
    circle.MoveCrosshair();
    circle.StuckCheck();
    // Set after the circle has moved, since would_blast_the_corner and the shot both read this
    // direction.
    circle.SetAimDirection();
}

// The conditions that covering fire and pre-fire share. They are tested before the NPC aims.
bool may_fire_blind(const execution_record& e, const sighting& point, double memory_seconds, int reserve_rounds)
{
    const npc& self = e.npc;
    // With a reserve of 5, a shot is allowed at 6 rounds left but not at 5. The last test shares
    // one check per step with ai_commands_fire, so blind and aimed shots can't both be fired in a
    // step.
    return e.now - point.observed_at <= memory_seconds && e.knowledge.valid && e.knowledge.target == point.target
        && ai_perception_hostile(self, point.target) && !self.reloading && !self.grenade_flash && !self.shooting
        && self.ammo_now > reserve_rounds && !is_in_hub() && e.commands.last_fire_check != e.step;
}

bool fire_blind(execution_record& e, bt_token token, const sighting& point, double motion_speed, int& shots)
{
    // The lane is judged first, so the NPC doesn't even turn towards a place with a friend in the
    // way.
    if (!ai_commands_cover_lane(e, point.place, motion_speed > standing_speed) || !ai_commands_aim(e, token, point.place)
        || !ai_commands_in_effective_range(e, point.place) || !ai_commands_camera_step(e))
        return false;
    e.commands.last_fire_check = e.step;
    // Counted before the shot, because the count lives in the NPC's record, which may be gone
    // afterwards.
    ++shots;
    return ai_commands_emit_shot(e, point.target, point.place, motion_speed, direction(e.npc.position(), point.place));
}

}

bool ai_commands_aim(execution_record& e, bt_token token, point place)
{
    // The sum isn't finite when either coordinate isn't, so one test covers both.
    if (!ai_commands_owned(e, token) || !std::isfinite(place.x + place.y))
        return false;
    e.commands.aim = true;
    e.commands.aim_point = place;
    // The turn goes before keep_watch, which judges where the gun points. The aim point is stored
    // even while the gun is still turning; the result tells whether it is there yet.
    const bool aligned = ai_commands_turn(e, place);
    keep_watch(e, place);
    return aligned;
}

// Holds fire on the local player until the opening time has passed since the NPC was first in
// view, and lets it go on for a while after the NPC has left the view. Against other targets the
// gate is open. Its state is kept between steps and belongs to one target.
bool ai_commands_camera_step(execution_record& e)
{
    constexpr double dust = 1e-7;
    const auto& config = e.config().firing;
    camera_gate& gate = e.commands.camera_fire;
    if (const handle<> target = e.knowledge.valid ? e.knowledge.target : nullptr; gate.target != target)
        gate = {.target = target};
    if (!config.camera_enabled)
        return answer_gate(gate, true, "disabled");
    if (!gate.target.active() || gate.target.id() != player_get_local())
        return answer_gate(gate, true, "not_player");
    const rectangle view = camera_view();
    if (view.width() <= 0 || view.height() <= 0) {
        // The first sighting survives a missing view, so the opening delay needn't be served
        // again.
        gate = {.target = gate.target, .first_seen_at = gate.first_seen_at};
        return answer_gate(gate, false, "no_camera");
    }

    const bool inside = view.contains(e.npc.position());
    if (inside && !gate.first_seen_at)
        gate.first_seen_at = e.now;
    // Acts just in the step in which the NPC leaves the view. With a setting of 2 seconds and a
    // shot fired in view, leaving at 10 allows fire until 12. Without such a shot the limit of -1
    // has already passed.
    if (!inside && gate.in_view)
        gate.until = std::exchange(gate.fired_in_view, false) ? e.now + config.camera_continue_seconds : -1;
    gate.in_view = inside;
    // Coming back into view doesn't renew the first sighting, so the delay is served once for a
    // target. The dust makes up for rounding, as the time is a sum of sixtieths.
    const bool ready = gate.first_seen_at && e.now + dust >= *gate.first_seen_at + config.camera_opening_seconds;
    if (inside)
        return answer_gate(gate, ready, ready ? "in_view" : "opening_delay");
    const bool continues = ready && e.now < gate.until - dust;
    return answer_gate(gate, continues, continues ? "continuing" : "offscreen");
}

bool ai_commands_heard_ready(const execution_record& e)
{
    const std::optional<audible_step>& heard = e.perception.hearing.ready;
    // A sound alone isn't enough: the target must be in sight now, and the step must be its own.
    if (!e.knowledge.visible || !e.config().hearing.enabled || !heard || heard->target != e.knowledge.target)
        return false;
    const double age = ai_world_age(heard->frame);
    return age >= 0 && age <= e.config().firing.heard_reflex_seconds
        && distance(heard->place, e.knowledge.place) <= e.config().firing.heard_reflex_distance_px;
}

double ai_commands_reflex_required(execution_record& e)
{
    constexpr double slowest_minimum = 20, push_slack = 2;
    constexpr int steps_to_be_alerted = 30;
    const auto& config = e.config().firing;
    const perception_record& senses = e.perception;
    const double far = distance(e.npc.position(), e.knowledge.place);
    const double normal = normal_reflex(e, far);
    // The smaller value is taken, so a shortcut can't be slower than the normal reflex. With 0.1
    // seconds as the best and 0.3 as the worst, an NPC whose reflexes_minimum is 10 gets 0.2, and
    // from 20 upwards it gets 0.3.
    const auto quicker = [&](std::string_view reason, double best_seconds, double worst_seconds) {
        e.commands.reflex_reason = reason;
        return std::min(
            normal, frames_a_second * mix(best_seconds, worst_seconds, share(e.npc.reflexes_minimum, slowest_minimum)));
    };

    const bool heard = ai_commands_heard_ready(e);
    if (senses.expected && heard)
        return quicker("heard_repeek", config.heard_peek_min_seconds, config.heard_peek_max_seconds);
    const bool chasing = e.now < senses.close_ready_until || ai_investigation_committed(e);
    const bool blind = knows_target_is_blind(e);
    const bool alerted = senses.reaction_alerted || senses.visible_steps >= steps_to_be_alerted || blind;
    // A blinded target also counts as close out to the distance of the flash push, with a little
    // slack.
    const bool close =
        far <= config.close_reflex_distance_px || (blind && far <= e.config().flash_push.min_target_distance_px + push_slack);
    // Being near doesn't suffice. The NPC must also be alerted, have little to turn, and have
    // heard, be chasing or know of the blindness. Blindness serves both as the alert and as the
    // last of these.
    if (alerted && close && senses.reaction_angle <= config.close_reflex_angle_degrees && (heard || chasing || blind))
        return quicker(blind ? "flash" : "close_rush", config.close_reflex_min_seconds, config.close_reflex_max_seconds);
    e.commands.reflex_reason = "normal";
    return normal;
}

bool ai_commands_in_effective_range(execution_record& e, point place)
{
    if (!item_exists(e.npc.arma_now))  // a mod has taken the gun away
        return false;
    // The table is kept for one pair of gun and ammunition, and built again when either changes.
    std::optional<range_gate>& gate = e.commands.range_gate;
    if (!gate || gate->weapon != e.npc.arma_now || gate->ammo != e.npc.ammo_id_now)
        gate = range_gate_of(e.npc);
    const double far = distance(e.npc.position(), place);
    // Without a table there is no limit. The test for an empty one must come first, as
    // effectiveness_at reads the last point.
    return gate->points.empty() || far <= gate->full_damage_end
        || effectiveness_at(gate->points, far) >= e.config().firing.min_far_effectiveness;
}

bool ai_commands_fire(execution_record& e, bt_token token)
{
    npc& self = e.npc;
    command_record& c = e.commands;
    // The aim must already have been set through ai_commands_aim; a call without it does nothing.
    if (!ai_commands_owned(e, token) || !walks_at_most(e) || !c.aim || self.reloading || self.ammo_now <= 0 || self.grenade_flash
        || c.last_fire_check == e.step)
        return false;
    // Set before sight and reflex are tested, so a check that fails uses up the step too, and no
    // blind shot can follow in it.
    c.last_fire_check = e.step;
    if (!ai_perception_can_fire(e) || !ai_commands_aim(e, token, e.knowledge.place))
        return false;
    c.reflex_required = ai_commands_reflex_required(e);
    c.reflex_steps = e.perception.visible_steps;
    // Done before the reaction time is tested, so the circle already tracks the target while the
    // NPC still waits.
    follow_with_aim_circle(e);
    if (c.reflex_steps < c.reflex_required || self.shooting || !ai_commands_in_effective_range(e, e.knowledge.place)
        || !ai_commands_camera_step(e) || would_blast_the_corner(e))
        return false;
    // The shot goes along the swaying circle, not straight at the target. When it returns false,
    // nothing of the record may be used any more.
    if (!ai_commands_emit_shot(
            e, e.knowledge.target, e.knowledge.place, ai_commands_motion_speed(e), self.NPCrecoil.direction_aim))
        return false;
    // A plan that never became active is dropped after the shot, together with the time left for
    // searching. An active investigation stays.
    if (e.investigation.plan && !e.investigation.active) {
        ai_investigation_reset(e);
        e.perception.search_until = 0;
    }
    ai_human_memory_shot(e);
    return true;
}

bool ai_commands_cover_lane(const execution_record& e, point place, bool walking)
{
    constexpr double widest_degrees = 45;
    constexpr std::size_t most_actors = 32;
    const point from = e.npc.position();
    // Reckons with the wider off-screen spread in any case. The cap is needed because the tangent
    // grows without bound towards 90 degrees.
    const double spread = std::min(widest_degrees, std::abs(spread_of(e, walking, true)));
    // At a distance of 200 and a spread of 5 degrees this is about 17.5 to each side, plus the
    // clearance. The width at the far end is used along the whole line, which errs towards holding
    // fire.
    const double width =
        e.config().covering_fire.ally_clearance_px + std::max(1.0, distance(from, place)) * std::tan(spread * degrees_to_radians);
    const rectangle lane{std::min(from.x, place.x) - width, std::min(from.y, place.y) - width, std::max(from.x, place.x) + width,
        std::max(from.y, place.y) + width};
    static hit_list actors;
    hits_in_rectangle(lane, {family::npc_parent, family::player_parent}, actors, {.compare = shapes::boxes});
    // The rectangle is a rough catch, much larger than a slanting lane, so the distance to the
    // line itself decides. More than 32 actors count as a blocked lane without a closer look.
    return actors.size() <= most_actors && std::ranges::none_of(actors, [&](const hit& found) {
        const instance& actor = *found.object;
        const rectangle body = actor.bounding_box();
        return &actor != &e.npc && faction_get_rep_temp(e.npc.faction, faction_of(actor)) >= friendly_standing
            && distance(actor.position(), closest_on_segment(actor.position(), from, place))
            <= width + std::max(body.width(), body.height()) / 2;
    });
}

bool ai_commands_cover_fire(execution_record& e, bt_token token)
{
    const auto& config = e.config().covering_fire;
    std::optional<covering_record>& role = e.combat.covering;
    // The token ties the role to the action that was given it, so a role left by another action
    // can't fire. The tests for the role and its point come before the two are read.
    if (!ai_commands_owned(e, token) || !config.enabled || !role || role->token != token || !role->point
        || role->shots >= config.max_shots || e.now >= role->until
        || !may_fire_blind(e, *role->point, config.memory_seconds, config.reserve_rounds) || !ai_team_needs_cover(e, role->ally))
        return false;
    // Covering fire is given from a standstill, hence the speed of 0 passed on for the spread.
    if (e.commands.moving || ai_commands_motion_speed(e) > standing_speed
        || !ai_spatial_clear_line(e.npc.position(), role->point->place) || !fire_blind(e, token, *role->point, 0, role->shots))
        return false;
    // Reached only after a shot has been fired, so refused attempts aren't reported to the team.
    ai_team_note_fire(e);
    return true;
}

bool ai_commands_prefire(execution_record& e, bt_token token)
{
    const auto& config = e.config().hunter;
    std::optional<prefire_role>& role = e.combat.hunter.prefire;
    // Pre-fire belongs to a peek and is refused without peek_return.
    if (!config.enabled || !ai_commands_owned(e, token) || !role || role->token != token || !e.combat.peek_return
        || role->shots >= config.prefire_shots || e.now >= role->until
        || !may_fire_blind(e, role->point, config.prefire_memory_seconds, config.prefire_reserve_rounds) || ai_hunter_risk_bad(e))
        return false;
    // Unlike covering fire, this may be fired at a walk. The real speed is passed on, and it
    // widens both the lane and the spread.
    if (!walks_at_most(e) || distance(e.npc.position(), role->edge) > config.prefire_distance_px
        || !fire_blind(e, token, role->point, ai_commands_motion_speed(e), role->shots))
        return false;
    ai_human_memory_shot(e);
    return true;
}
