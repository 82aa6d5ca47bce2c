/*
 * Gives an NPC at its post one small occupation at a time. Entering tries a dead friend first,
 * then making room, leisure and a stroll, and falls back to a short idle spell; the choice is left
 * in `e.routines` as a kind, a deadline and perhaps a destination. Each update walks to that
 * destination or stands until the deadline, and the exit removes the arms. The token taken at
 * entry ties arms and commands to that one run, so it has to be set before anything is chosen.
 */
#include "ai/behaviours/daily_life/routines.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/daily_life/return_home.h"
#include "ai/core/execution.h"
#include "core/find.h"
#include "engine/space/collision.h"
#include "game_ui/hud/speech_text.h"
#include "inventory/containers/container.h"
#include "npc/actors/activity_arms.h"
#include "npc/states/manners.h"
#include "world/families.h"
#include "world/location.h"

using ai::bt_status;
using ai::routine_kind;

namespace {

constexpr int most_examined = 8;  // containers or people, at one entry
constexpr std::size_t most_bodies_remembered = 32;

// Campfire means playing the guitar. The default serves scientist_working; idle, patrol and the
// other kinds without arms would get the work arms too if they were passed in.
activity activity_of(routine_kind kind)
{
    switch (kind) {
    case routine_kind::drink: return activity::drink;
    case routine_kind::smoke: return activity::smoke;
    case routine_kind::eat: return activity::eat;
    case routine_kind::campfire: return activity::guitar;
    default: return activity::work;
    }
}

enum class placed { on_the_rim, inside };

// Gives nothing after three bad draws, or as soon as ai_world_take_candidate refuses. Callers keep
// their choice even so, and the NPC then stands where it is until the deadline.
std::optional<point> random_destination(ai::execution_record& e, point centre, double radius, placed where)
{
    constexpr int tries = 3;
    for (int i = 0; i < tries && ai_world_take_candidate(e); ++i) {
        const double heading = ai_profile_random(e.rng) * 360;
        // Inside a radius of 100 px the distance is drawn from 35 to 100, so a stroll is not a
        // mere shuffle on the spot.
        const double way = where == placed::on_the_rim ? radius : radius * ai_random_range(e.rng, 0.35, 1);
        const point place = centre + step_towards(heading, way);
        if (ai_world_position_valid(e, place))
            return place;
    }
    return std::nullopt;
}

// The cursor outlives the call, so each search goes on where the last one stopped. With 20
// containers the first call looks at 0 to 7, the next at 8 to 15, then 16 to 19 and 0 to 3. With
// no containers the loop never starts, which also keeps the modulo from dividing by zero.
const instance* find_body(ai::execution_record& e)
{
    ai::routine_record& routine = e.routines;
    const int containers = count(family::chest_general);
    for (int i = 0; i < std::min(most_examined, containers) && ai_world_take_candidate(e); ++i) {
        const auto& chest = static_cast<const container&>(*nth(family::chest_general, routine.corpse_cursor++ % containers));
        // Only a container with an NPC's id counts as a body, and only one of the NPC's own
        // faction. The sight test comes last, as it may need a line through the solids.
        const bool is_a_friends = chest.chest_npc_id && chest.chest_faction == value_of(e.npc.faction);
        if (is_a_friends && !contains(routine.seen_corpses, chest.id())
            && ai_routines_visible(e, &chest, e.config().routines.body_notice_distance_px))
            return &chest;
    }
    return nullptr;
}

// Fills up to 32 entries, then works as a ring: the 33rd body overwrites the first, the 34th the
// second. A body that has been overwritten can be visited again.
void remember_body(ai::routine_record& routine, instance_id body)
{
    if (routine.seen_corpses.size() < most_bodies_remembered)
        return routine.seen_corpses.push_back(body);
    routine.seen_corpses[routine.seen_cursor] = body;
    routine.seen_cursor = (routine.seen_cursor + 1) % most_bodies_remembered;
}

bool choose_body(ai::execution_record& e)
{
    constexpr double beside_px = 12;
    const instance* const body = find_body(e);
    if (!body)
        return false;
    // Remembered before the walk starts, so a body that can't be reached is not chosen again at
    // the next entry.
    remember_body(e.routines, *body);
    e.routines.kind = routine_kind::investigate_body;
    e.routines.subject = body;
    e.routines.destination = random_destination(e, body->position(), beside_px, placed::on_the_rim);
    return true;
}

// Finds a neighbour of the same faction closer than 14 px and picks a spot 24 px away from it. If
// that spot is no good, the next neighbour is tried.
bool choose_separation(ai::execution_record& e)
{
    constexpr double too_close_px = 14, away_px = 24, seconds = 2;
    const point here = e.npc.position();
    const int people = count(family::npc_parent);
    for (int i = 0; i < std::min(most_examined, people); ++i) {
        // The seed shifts the start, so that NPCs don't all examine the same few people. With seed
        // 13 and 10 people the order is 3 to 9, then 0.
        const npc& other = *as_npc(nth(family::npc_parent, static_cast<int>((i + e.profile.seed) % people)));
        if (&other == &e.npc || other.faction != e.npc.faction || distance(other.position(), here) >= too_close_px)
            continue;
        // Two who stand on one spot would both step to the same side, so each draws a direction.
        const bool is_inside = distance(other.position(), here) < 1;
        const double heading = is_inside ? ai_profile_random(e.rng) * 360 : direction(other.position(), here);
        const point place = here + step_towards(heading, away_px);
        if (!ai_world_take_candidate(e) || !ai_world_position_valid(e, place))
            continue;
        e.routines.kind = routine_kind::separate;
        e.routines.destination = place;
        // Replaces the longer limit from the entry, so an NPC that can't get clear stops trying
        // after two seconds.
        e.routines.deadline = e.now + seconds;
        return true;
    }
    return false;
}

// Only loners play, and only while no guitar is heard yet. The deadline from the entry covers the
// walk; walk() sets a new one when the music starts.
bool choose_campfire(ai::execution_record& e)
{
    static constinit kind_ref burning_barrel{"barrel_acciaio_fire"};
    constexpr double beside_px = 24;
    if (e.npc.faction != factions::loners || guitar_is_played())
        return false;
    const instance* const fire = nearest(burning_barrel, e.npc.position());
    // `fire` may be null here: ai_routines_visible answers false for null, so the lines below have
    // a real barrel to work with.
    if (!ai_routines_visible(e, fire, e.config().routines.campfire_notice_distance_px))
        return false;
    e.routines.kind = routine_kind::campfire;
    e.routines.subject = fire;
    e.routines.destination = random_destination(e, fire->position(), beside_px, placed::on_the_rim);
    return true;
}

// A lost draw leaves next_leisure alone, so the next entry may draw again. A won draw starts the
// waiting interval, whatever comes of it.
bool choose_leisure(ai::execution_record& e)
{
    constexpr routine_kind pleasures[] = {routine_kind::drink, routine_kind::smoke, routine_kind::eat};
    ai::routine_record& routine = e.routines;
    const auto& rules = e.config().routines;
    if (e.now < routine.next_leisure || !ai_random_chance(e.rng, rules.leisure_chance))
        return false;
    routine.next_leisure = e.now + rules.leisure_interval_seconds;
    if (choose_campfire(e))
        return true;
    // The cast cuts off the fraction: a draw of 0.5 gives 1.5 and so index 1, smoke. The index
    // stays in range only while the draw is below 1.
    const routine_kind pleasure = pleasures[static_cast<int>(ai_profile_random(e.rng) * 3)];
    routine.deadline = e.now + rules.leisure_seconds;
    // If the arms are refused, the kind stays idle. The choice still counts, and the NPC stands
    // and looks round until the leisure deadline.
    if (ai_routines_start_arms(e, pleasure, routine.token))
        routine.kind = pleasure;
    return true;
}

bool choose_stroll(ai::execution_record& e)
{
    const auto& rules = e.config().routines;
    if (!ai_random_chance(e.rng, rules.wander_chance))
        return false;
    e.routines.kind = routine_kind::patrol;
    // Measured from the assigned place and not from where the NPC stands, so that strolls don't
    // add up and carry it away. The smaller of the two radii keeps it within its assignment.
    e.routines.destination =
        random_destination(e, e.assignment.place, std::min(rules.wander_radius_px, e.assignment.radius), placed::inside);
    return true;
}

// Needs a destination; the update checks that before it calls. A failed path fails the routine.
bt_status walk(ai::execution_record& e)
{
    constexpr double linger_seconds = 0.5;
    ai::routine_record& routine = e.routines;
    const ai::path_status way = ai_commands_move(e, routine.token, *routine.destination, ai_commands_walk_speed(e));
    if (way != ai::path_status::arrived)
        return way == ai::path_status::failed ? bt_status::failure : bt_status::running;

    // `arrived` is -1 until the first step at the place, so this block runs once in a routine.
    if (routine.arrived < 0) {
        routine.arrived = e.now;
        if (routine.kind == routine_kind::investigate_body)
            ai_routines_text(e, npc_line::man_down);
        // The new place becomes the NPC's home. Otherwise walkers who have stopped on
        // one spot would step apart and come back for ever.
        if (routine.kind == routine_kind::separate && e.assignment.reason == ai::home_reason::settled)
            ai_home_settle(e);
    }
    if (routine.kind != routine_kind::campfire)
        return e.now - routine.arrived >= linger_seconds ? bt_status::success : bt_status::running;
    // Someone else may have taken up the guitar during the walk. The arms are then refused and the
    // routine ends as done.
    if (!ai_routines_start_arms(e, routine_kind::campfire, routine.token))
        return bt_status::success;
    // Without a destination the update no longer comes here but stands still, so the guitar is
    // played until the new deadline.
    routine.destination.reset();
    routine.deadline = e.now + e.config().routines.campfire_seconds;
    return bt_status::running;
}

// The turns alternate sides, and every few go over the shoulder.
void begin_turn(ai::execution_record& e)
{
    constexpr double over_the_shoulder = 170;
    ai::routine_record& routine = e.routines;
    const auto& rules = e.config().awareness;
    ++routine.scan_count;
    // The seed decides which side comes first, so neighbours don't turn in step. With an even seed
    // the first turn, count 1, goes to the negative side.
    const double side = (routine.scan_count + e.profile.seed) % 2 == 0 ? 1 : -1;
    const double angle = routine.scan_count % rules.rear_scan_every == 0 ? over_the_shoulder : rules.scan_angle_degrees;
    // Counted from the home direction and not from the present aim, so successive turns don't add
    // up.
    routine.scan_direction = routine.scan_home + side * angle;
    // The frames the weapon needs to swing round: 90 degrees at 3 a frame take 30. The lower bound
    // of 1 avoids a division by zero and an endless turn.
    const double turn_frames = std::abs(angle_difference(routine.scan_direction, e.npc.weapon_pointing_direction))
        / std::max(1.0, e.npc.angle_increase_for_target);
    // The hold starts after the time for the swing, so a wide turn is looked at as long as a
    // narrow one. The next turn is then counted from the end of this one.
    routine.scan_until = e.now + turn_frames / frames_a_second + rules.scan_hold_seconds;
    routine.scan_next = routine.scan_until + ai_random_range(e.rng, rules.scan_min_seconds, rules.scan_max_seconds);
}

}

std::string_view ai::label_of(routine_kind kind)
{
    constexpr std::string_view labels[] = {
        "Idle", "Patrol", "Check body", "Spread out", "Campfire", "Drink", "Smoke", "Eat", "Scripted"};
    // Catches a kind added without a label, but not a wrong order: the labels must follow the
    // enum. `count` itself has no label and must not be passed.
    static_assert(std::size(labels) == std::size_t(routine_kind::count));
    return labels[static_cast<int>(kind)];
}

// Resets the whole record, including the remembered bodies. The seed spreads the first turn over
// 0.25 to just under 1.25 seconds, so that people created together don't look round together.
void ai_routines_create(ai::execution_record& e)
{
    e.routines = {.scan_next = 0.25 + static_cast<double>(e.profile.seed % frames_a_second) / frames_a_second,
        .scan_home = e.npc.weapon_pointing_direction,
        .scan_direction = e.npc.weapon_pointing_direction};
}

// May be called twice: the exchanges leave a null handle and a cleared flag behind. The weapon is
// only touched when a routine was active.
void ai_routines_cancel(ai::execution_record& e)
{
    ai::routine_record& routine = e.routines;
    destroy(std::exchange(routine.arms, nullptr));
    if (std::exchange(routine.active, false))
        e.npc.draw_weapon = true;
    routine.token = ai::no_token;
}

void ai_routines_scan(ai::execution_record& e, ai::bt_token token, double home_direction)
{
    constexpr double ahead_px = 100;
    ai::routine_record& routine = e.routines;
    if (!e.config().awareness.enabled || e.knowledge.valid || e.npc.grenade_flash || is_in_hub())
        return;
    // Stored before begin_turn, which takes its angles from it.
    routine.scan_home = home_direction;
    if (e.now >= routine.scan_next && e.now >= routine.scan_until)
        begin_turn(e);
    // During a turn the aim goes to the side, and between turns back to the home direction. The
    // point 100 px ahead only serves to give that direction.
    const double looking = e.now < routine.scan_until ? routine.scan_direction : home_direction;
    ai_commands_aim(e, token, e.npc.position() + step_towards(looking, ahead_px));
}

bool ai_routines_line_is_clear(point from, point to) { return !blocked(from, to, family::solid, {.compare = shapes::boxes}); }

// False for null, which callers rely on. Distance is tested first, then the field of view, and the
// line through the solids last.
bool ai_routines_visible(const ai::execution_record& e, const instance* what, double max_distance)
{
    const point eye = e.npc.position();
    if (!what || distance(eye, what->position()) > max_distance)
        return false;
    const ai::view view = ai_perception_view(e.npc);
    return view.enabled && ai_perception_in_view(eye, what->position(), e.npc.weapon_pointing_direction, view)
        && ai_routines_line_is_clear(eye, what->position());
}

bool ai_routines_text(ai::execution_record& e, npc_line line)
{
    if (!e.npc.can_talk || speech_text_of(e.npc))
        return false;
    say(e.npc, line);
    return true;
}

// Needs a token that is still active. Arms whose handle is replaced here remove themselves at
// their next step, because their id no longer matches.
bool ai_routines_start_arms(ai::execution_record& e, routine_kind kind, ai::bt_token token)
{
    if (!ai_commands_active(e, token) || (kind == routine_kind::campfire && guitar_is_played()))
        return false;
    activity_arms& arms = npc_create_animation(e.npc, activity_of(kind));
    arms.ai_token = token;
    e.routines.arms = arms;
    return true;
}

// The arms live only while their owner exists, its routine is active, the record names these very
// arms and their token holds. Otherwise they destroy themselves, which still counts as handled and
// returns true.
bool ai_routines_animation_step(activity_arms& arms)
{
    if (arms.ai_token == ai::no_token)
        return false;
    const npc* const self = arms.linked_id.active();
    const ai::execution_record* const e = self ? self->ai_execution.get() : nullptr;
    if (e && e->routines.active && e->routines.arms.id() == arms.id() && ai_commands_active(*e, arms.ai_token))
        arms.keep_to(*self);
    else
        destroy(arms);
    return true;
}

// Being at home is asked only at the start. A running routine may leave home, or a stroll or a
// visit to a body would end on its way.
bool ai_routines_ready(const ai::execution_record& e)
{
    return !e.knowledge.valid && ai_human_ready(e) && ai_is_free(e) && (e.routines.active || ai_human_at_home(e));
}

void ai_routines_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    ai::routine_record& routine = e.routines;
    routine.active = true;
    // choose_leisure hands this token to the arms, so it must be set before the choices below.
    routine.token = slot.token;
    routine.kind = routine_kind::idle;
    routine.deadline = e.now + e.config().routines.activity_limit_seconds;
    routine.destination.reset();
    routine.arrived = -1;
    routine.subject = nullptr;
    // The order is the priority, and the first that answers true ends the search.
    if (e.knowledge.valid || choose_body(e) || choose_separation(e) || choose_leisure(e) || choose_stroll(e))
        return;
    // Nothing was chosen: idle for one to three seconds, then succeed, so that a new choice can be
    // made.
    routine.deadline = e.now + ai_random_range(e.rng, 1, 3);
}

bt_status ai_routines_update(ai::execution_record& e, ai::bt_slot& slot)
{
    const ai::routine_record& routine = e.routines;
    if (e.knowledge.valid || !ai_commands_active(e, routine.token)) {
        ai_commands_stop(e, slot.token);
        return bt_status::failure;
    }
    // Running out of time counts as done, even in the middle of a walk.
    if (e.now >= routine.deadline)
        return bt_status::success;
    // The barrel must last while the guitar is played, too, and not only during the walk.
    const bool has_subject = routine.kind == routine_kind::investigate_body || routine.kind == routine_kind::campfire;
    if (has_subject && !routine.subject.active())
        return bt_status::failure;

    // A stroller looks round about its line of walk. One that stands passes its own scan_home back
    // in, and so keeps the last direction.
    if (routine.kind == routine_kind::patrol || routine.kind == routine_kind::idle) {
        const bool is_on_the_way = routine.destination && routine.arrived < 0;
        ai_routines_scan(e, slot.token, is_on_the_way ? direction(e.npc.position(), *routine.destination) : routine.scan_home);
    }
    if (routine.destination)
        return walk(e);
    // Reached by idlers, by those who drink, smoke, eat or play, and by a choice that found no
    // place to go. The deadline above ends it.
    ai_commands_stop(e, slot.token);
    return bt_status::running;
}

void ai_routines_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    ai_routines_cancel(e);
    ai_human_action_exit(e, slot, reason);
}
