/*
 * Runs the separate arms that are drawn over an NPC while it eats, drinks, smokes, plays, works or
 * throws a grenade. npc_create_animation() makes them and hides the weapon; from then on they
 * follow their owner, and remove themselves when it is gone or does something else. The activity
 * can be driven by an NPC state through npc_state_arms() or by a sub-state of the weighted AI
 * through npc_arms_animation(), and both roll for its end near the end of the animation. Code that
 * ends an activity has to set `draw_weapon` again.
 */
#include "npc/actors/activity_arms.h"

#include "ai/behaviours/daily_life/routines.h"
#include "ai/behaviours/fighting/grenade_tactic.h"
#include "combat/weapons/grenade.h"
#include "engine/graphics/draw.h"
#include "engine/space/collision.h"
#include "environment/effects/particle_registry.h"
#include "environment/light/light_controller.h"
#include "foundation/helpers.h"
#include "npc/actors/gait.h"
#include "npc/actors/sleeves.h"
#include "npc/actors/solid_movement.h"
#include "npc/states/manners.h"
#include "npc/weighted_ai/sub_states.h"
#include "player/local_player.h"
#include "world/location.h"

namespace {

struct activity_row {
    kind_ref kind;
    // Empty for the grenade, which no state matches, so its arms depend on the sub-state alone.
    std::optional<npc_state> state;
    int sub_state;
    double slowest, fastest;         // of the animation
    double end_in_state, end_by_ai;  // percent in each of the animation's last frames
};

// In the order of `activity`.
// clang-format off
constinit activity_row activities[] = {
    {kind_ref{"arms_drink"},             npc_state::human_drink,          sub_state::drink,   0.2, 0.5, 2,   75},
    {kind_ref{"arms_eat"},               npc_state::human_eat,            sub_state::eat,     0.2, 0.5, 2,   60},
    {kind_ref{"arms_smoke"},             npc_state::human_fuma_sigaretta, sub_state::smoke,   0.2, 0.5, 5,   20},
    {kind_ref{"arms_guitar"},            npc_state::human_play_guitar,    sub_state::guitar,  0.3, 0.3, 0.1, 0.1},
    {kind_ref{"arms_scientist_working"}, npc_state::scientist_working,    sub_state::work,    0.4, 0.4, 0,   0},
    {kind_ref{"arms_grenade"},           std::nullopt,                    sub_state::grenade, 0.5, 0.5, 0,   0},
};
// clang-format on
static_assert(std::size(activities) == std::size_t(activity::count));

const activity_row& row_of(activity kind) { return activities[static_cast<int>(kind)]; }

// Returns the NPC's arms. They are made here for an NPC that was created in the middle of an activity, or was parked meanwhile.
const instance& arms_of(npc& self, activity kind)
{
    for (instance& arms : each(row_of(kind).kind, who::asleep_too))
        if (static_cast<activity_arms&>(arms).linked_id.id() == self.id())
            return arms;
    return npc_create_animation(self, kind);
}

// True only in the last two frames, and then by a roll in each step. With 10 frames, `frame` has
// to be above 8. A percent of 0 never ends the activity, as in the rows for work and the grenade.
bool ends_now(const instance& arms, double percent)
{
    return percent > 0 && arms.frame > sprite_info(arms.sprite()).frames - 2 && chance(percent);
}

// Only meals in the hub count, within 16 of the nearest counter's box.
bool is_at_the_counter(const npc& self, activity kind)
{
    static constinit kind_ref counter_kind{"bancone_hub"};
    const bool is_a_meal = kind == activity::eat || kind == activity::drink;
    const instance* const counter = is_a_meal && is_in_hub() ? nearest(counter_kind, self.position()) : nullptr;
    return counter && gap(counter->bounding_box(), self.position()) <= 16;
}

// The weapon comes back together with the change of state. The arms are left alone here; their own
// step finds that the state no longer fits and destroys them.
void end_activity(npc& self, npc_state next)
{
    self.draw_weapon = true;
    self.state = next;
}

}

void activity_arms::list_fields(field_table& fields) { fields.add("linked_id", &activity_arms::linked_id); }

void activity_arms::on_create()
{
    const auto row = std::ranges::find_if(activities, [&](const activity_row& candidate) { return is_a(candidate.kind); });
    // The row's index becomes the activity, so the table must keep the order of the enum; the
    // assertion above only checks the count.
    doing = static_cast<activity>(row - std::begin(activities));
    set_frame_speed(game_random().real(row->slowest, row->fastest));
    if (doing == activity::guitar) {
        constexpr double max_dis = 180, priority = 10;
        emitter_sound.emplace(position(), falloff{32, max_dis, 1});
        play_sound(sound_by_name("snd_main_menu"), priority, true, 1, 1, &*emitter_sound);
    }
}

void activity_arms::on_step()
{
    // The AI gets the first say. When it returns true, nothing more is done with the arms in this
    // step.
    if (doing == activity::grenade ? ai_grenade_animation_step(static_cast<arms_grenade&>(*this))
                                   : ai_routines_animation_step(*this))
        return;
    npc* const owner = linked_id.living();
    if (!owner)
        return destroy(id());
    // One match is enough for the arms to stay: the state for an NPC driven by states, or the
    // sub-state for one driven by the weighted AI.
    if (owner->state != row_of(doing).state && !in_sub_state(*owner, {row_of(doing).sub_state})) {
        owner->draw_weapon = true;
        return destroy(id());
    }
    keep_to(*owner);
}

void activity_arms::keep_to(const npc& owner)
{
    set_position(owner.position());
    set_scale(owner.x_scale(), 1);
    depth = owner.depth - 2;
    // Smoke comes only in the part of the animation between frames 7 and 12, and only when the
    // player has a clear line to it.
    if (doing == activity::smoke && frame > 7 && frame < 12 && instance_line_of_sight(position(), player_get_local()))
        puff_smoke();
}

void activity_arms::puff_smoke() const
{
    // The spread is 10 degrees to each side of the facing: -10 to 10 to the right, 170 to 190 to
    // the left.
    const double ahead = x_scale() > 0 ? 0 : 180;
    set_particle_direction(particle_slot::cigarette_smoke, ahead - 10, ahead + 10);
    create_particle(particle_slot::cigarette_smoke, position() + point{2 * x_scale(), 2});
}

void activity_arms::on_draw() const
{
    const npc* const owner = linked_id.active();
    if (!owner)
        return;
    const draw_scope scope;
    drawing().share_seen = share_seen_by_night(position());
    draw_sprite(sprite(), frame, {x(), y() + is_lowered(*owner, owner->sprite_idle)}, x_scale(), 1, 0, white, owner->alpha);
}

void arms_grenade::list_fields(field_table& fields)
{
    activity_arms::list_fields(fields);
    fields.add("grenade_id", &arms_grenade::grenade_id);
    fields.add("faction", &arms_grenade::faction);
}

// The throw happens when the animation ends. It needs a thrower that is still active, a grenade
// item that exists and, for a throw with a token, a plan that still holds. The arms are destroyed
// whether or not a grenade was thrown.
void arms_grenade::on_animation_end()
{
    constexpr double throw_speed = 3;
    const bool is_called_off = ai_token != ai::no_token && !ai_grenade_valid(*this);
    if (npc* const thrower = linked_id.active(); thrower && item_exists(grenade_id) && !is_called_off) {
        const point from = thrower->position();
        grenade_create(grenade_id, from, direction(from, target), distance(from, target), throw_speed).faction = faction;
        thrower->draw_weapon = true;
        // With a token, the tactic is told of the throw. Without one, the thrower's own sub-state
        // is marked as finished, so that its AI can choose again.
        if (ai_token != ai::no_token)
            ai_grenade_commit(*this);
        else
            thrower->weighted->state_finito = true;
    }
    destroy(id());
}

activity_arms& npc_create_animation(npc& self, activity kind)
{
    self.draw_weapon = false;
    activity_arms& arms = create_as<activity_arms>(row_of(kind).kind, self.position());
    arms.linked_id = self;
    // Swaps the plain sprite of the activity for the one that fits the clothes of this NPC.
    arms.set_sprite(with_sleeves_of(self, arms.sprite()));
    arms.set_scale(self.x_scale(), 1);
    arms.depth = self.depth - 2;
    return arms;
}

void npc_arms(npc& self, npc_state state, activity kind)
{
    self.state = state;
    npc_create_animation(self, kind);
}

// For the weighted AI: call it in each step of the sub-state. It makes missing arms, and reports
// the end through `state_finito` instead of changing the state.
void npc_arms_animation(npc& self, activity kind)
{
    self.draw_weapon = false;
    if (!ends_now(arms_of(self, kind), row_of(kind).end_by_ai))
        return;
    self.draw_weapon = true;
    self.weighted->state_finito = true;
}

void npc_state_arms(npc& self, activity kind)
{
    constexpr double end_at_the_counter = 0.7;
    self.draw_weapon = false;
    // Now and then the NPC turns round: at x 100, a target of 102 becomes 98, and the other way
    // round.
    if (chance(0.2))
        self.target_for_image_scale = self.target_for_image_scale > self.x() ? self.x() - 2 : self.x() + 2;

    const instance& arms = arms_of(self, kind);
    if (!is_at_the_counter(self, kind)) {
        if (ends_now(arms, row_of(kind).end_in_state))
            end_activity(self, is_in_hub() ? npc_state::human_hub_general : npc_state::human_patrol);
    } else if (ends_now(arms, end_at_the_counter)) {
        // At the counter the NPC walks back to its place afterwards, and the full timer gives that
        // walk a fresh start.
        self.path_timer = self.path_timer_reset;
        end_activity(self, npc_state::human_go_to_original_position);
    }

    // Comes after the roll for the end, so a target seen in the same step overrides the state
    // chosen there.
    if (!look_for_target(self))
        return;
    // Playing and working NPCs ignore a neutral target, but a hostile one still interrupts them.
    const bool is_absorbed = kind == activity::guitar || kind == activity::work;
    if (self.target_relation == relation::hostile || (self.target_relation == relation::neutral && !is_absorbed)) {
        self.stand_still();
        end_activity(
            self, self.target_relation == relation::hostile ? npc_state::human_shoot : npc_state::human_aim_neutral_target);
    }
}

bool guitar_is_played() { return exists(row_of(activity::guitar).kind); }
