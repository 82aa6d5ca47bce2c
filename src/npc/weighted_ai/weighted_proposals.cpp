// The decisions of the weighted AI: these functions propose the sub-states that suit the NPC's situation.

#include "combat/bullets/glance.h"
#include "combat/weapons/grenade.h"
#include "engine/space/collision.h"
#include "environment/weather/emission.h"
#include "foundation/helpers.h"
#include "game_ui/hud/crosshair.h"
#include "inventory/containers/container.h"
#include "items/weapons.h"
#include "npc/actors/activity_arms.h"
#include "npc/states/position_searches.h"
#include "npc/states/targets.h"
#include "npc/weighted_ai/sub_states.h"
#include "npc/weighted_ai/weighted_ai.h"
#include "npc/weighted_ai/weighted_searches.h"
#include "player/player.h"
#include "world/families.h"
#include "worldgen/raid_map.h"

namespace {

namespace sub = sub_state;

constexpr int loud_hit = 1, silent_hit = 2;                // of `just_shot`
constexpr int body_found = 1, body_checked = 2;            // of `alleato_morto_vicino`
constexpr int first_hit_felt = 1, first_hit_answered = 2;  // of `shooted_first_time`

constinit kind_ref scientist{"scientist"}, scientist_2{"scientist_2"}, gate_guard{"crimson_guardia_ingresso"},
    throwing_arms{"arms_grenade"}, blinding_flash{"hud_effect_flash"};

bool is_clear(point from, point to) { return !blocked(from, to, family::solid); }

// Draws anew at each call, so take_in_range() keeps one result for the whole decision. From 30 %
// of the magazine upwards it is false: 9 of 30 rounds give 900 < 900. With 6 of 30 the chance is
// 100 - 20 = 80 %. A magazine of size 0 fails the comparison before the division is reached.
bool calcola_chance_reload(const npc& self)
{
    const double magazine = item_weapon_get_magazine(self.arma_now);
    return !self.reloading && self.ammo_now * 100 < magazine * 30 && chance(100 - self.ammo_now * 100 / magazine);
}

void look_for_bodies(npc& self, weighted_choice& choice)
{
    constexpr double reach = 260;
    weighted_mind& mind = *self.weighted;
    const faction_id side = npc_get_faction(self.npc_id);
    // The loop doesn't stop at the first find. Of several bodies it keeps the last one visited,
    // not the nearest.
    for (const instance& chest : each(family::chest_general)) {
        if (distance(self.position(), chest.position()) >= reach
            || static_cast<const container&>(chest).chest_faction.text() != side.view()
            || !is_clear(chest.position(), self.position()))
            continue;
        mind.alleato_morto_vicino = body_found;
        mind.ally_morto = chest.position();
        mind.id_chest_ally_dead = chest;
        choice.propose(sub::check_body);
    }
}

void propose_pastimes(npc& self, weighted_choice& choice)
{
    constexpr int breaks[] = {sub::drink, sub::smoke, sub::eat};
    choice.propose(sub::patrol);
    if (chance(1))
        choice.propose(*game_random().pick(breaks));
    if (self.is_a(scientist) || self.is_a(scientist_2))
        choice.propose(sub::idle);
    if (self.is_a(scientist_2))
        choice.propose(sub::work);
    if (self.is_a(gate_guard))
        choice.propose(sub::guard);
    if ((self.is_a(gate_guard) || self.leash_to_spawn) && distance(self.position(), self.original) > 20)
        choice.propose(sub::go_back);
    if (self.weighted->alleato_morto_vicino != body_checked)
        look_for_bodies(self, choice);
    if (self.follow_path)
        choice.propose(sub::follow_route);
}

// One decision about a target. The constructor collects the facts, and propose() the sub-states that suit them.
class encounter {
public:
    encounter(npc& self, const instance& target, weighted_choice& choice)
        : self(self), mind(*self.weighted), target(target), choice(choice)
    {
        // The order matters: the range needs `away`, and the `last_seen` that the sight has just
        // refreshed.
        take_in_sight();
        take_in_range();
        take_in_surroundings();
    }

    void propose();

private:
    void take_in_sight();
    void take_in_range();
    void take_in_surroundings();

    void propose_against_enemy();
    void propose_with_enemy_in_view();
    void propose_with_enemy_out_of_view();
    void propose_chase_or_ambush();
    void propose_behind_walls();
    void propose_in_the_open();
    void propose_grenade();
    void propose_about_stranger();
    void propose_after_hit();

    // The condition is evaluated before the call, so a `std::exchange` that stands first in it
    // clears its flag even if nothing is proposed.
    void propose_if(bool due, int code)
    {
        if (due)
            choice.propose(code);
    }
    void propose_shot();
    bool was_hit(int kind_of_hit) const { return self.just_shot == kind_of_hit; }  // since the last decision
    bool is_doing(int code) const { return mind.human_state_now == code; }
    bool has_finished(int code) const { return is_doing(code) && mind.state_finito; }
    int mates_doing(std::optional<int> code) const;  // allies with the same target

    npc& self;
    weighted_mind& mind;
    const instance& target;
    weighted_choice& choice;

    double away = 0;
    bool clear = false, close = false, sees = false, last_seen_visible = false, aligned = false;
    bool may_be_seen = false;  // false for a player who can't see the NPC on his screen: he isn't shot at
    bool must_reload = false, under_pointer = false, has_cover = false;
    range_band band = range_band::neither;
};

void encounter::take_in_sight()
{
    away = distance(self.position(), target.position());
    clear = is_clear(self.position(), target.position());
    close = clear && away < 110;
    sees = enemy_target_inside_cone(self);
    // Set again only when a hostile target is in view. Allies read it in compare_sightings().
    mind.target_visto = false;
    self.target_seen = sees;
    // While the target is out of view, `last_seen` keeps its old place, and `last_seen_visible`
    // below refers to that place.
    if (sees)
        self.last_seen = self.last_known = target.position();
    else
        self.reflexes_can_change = true;
    last_seen_visible = is_clear(self.position(), self.last_seen);
    const player_on_screen screen = target_player_and_inscreen(self);
    may_be_seen = screen.inscreen || !screen.player;
    const double bearing = direction(self.position(), target.position());
    // With the limit of 15 degrees, a gun at 90 is aligned with a bearing of 100, but not with
    // 110; then 110 becomes the direction to turn to.
    aligned = std::abs(angle_difference(self.weapon_pointing_direction, bearing)) <= mind.angle_min_to_rotate;
    if (!aligned)
        mind.direction_to_aim = bearing;
}

void encounter::take_in_range()
{
    constexpr double spread_from_too_close = 45;
    // Without a gun the band stays `neither` and `must_reload` stays false, so the proposals that
    // depend on a good range are left out.
    if (!item_exists(self.arma_now))
        return;
    const range_bands bands = npc_ai_effective_range(self.arma_now, away, 20, 5, 0);
    band = bands.range_type;
    choice.range_position = enemy_search_range_position(self, bands);
    mind.precision_uneffective_range = 0;
    // A target nearer than the good range then counts as well placed, but
    // `precision_uneffective_range` rises from 0 to 45. The band `ok` also keeps `space_out` from
    // being proposed.
    if (mind.can_shoot_uneffective_range && away <= bands.ok_min) {
        band = range_band::ok;
        mind.precision_uneffective_range = spread_from_too_close;
    }
    must_reload = calcola_chance_reload(self);
}

void encounter::take_in_surroundings()
{
    const crosshair* const pointer = the_crosshair();
    under_pointer = pointer && distance(pointer->position(), self.position()) <= 10;
    if (const npc* const ally = crowding_ally(self))
        choice.crowding_ally = ally->position();
    // For an NPC in cover `has_cover` stays false, which turns off the proposals of a cover below.
    // propose_behind_walls() can still propose `relocate`.
    if (in_sub_state(self, {sub::cover, sub::hit_cover}))
        return;
    choice.cover = enemy_search_cover_position_2(self);
    path way;
    // A place counts as cover only if a path leads there. The path itself is not kept.
    has_cover = choice.cover && room_path_grid() && room_path_grid()->search(self.position(), *choice.cover, way);
}

int encounter::mates_doing(std::optional<int> code) const
{
    int found = 0;
    for (const npc& other : each_npc())
        found += &other != &self && other.faction == self.faction && other.target == self.target
            && (!code || other.weighted->human_state_now == code);
    return found;
}

void encounter::propose()
{
    if (self.target_relation == relation::hostile)
        propose_against_enemy();
    else if (self.target_relation == relation::neutral)
        propose_about_stranger();
    // This comes last because was_hit() needs `just_shot` until here. The exchange stands first so
    // that the hit is forgotten even while the NPC shoots.
    if (std::exchange(self.just_shot, 0) != 0 && !is_doing(sub::shoot))
        propose_after_hit();
}

void encounter::propose_against_enemy()
{
    // `sees` asks for the cone of view, `clear` only for a free line. An enemy behind the NPC's
    // back can be clear and yet unseen, and then the proposals for a hidden enemy and for open
    // ground both apply.
    if (sees)
        propose_with_enemy_in_view();
    else
        propose_with_enemy_out_of_view();
    if (clear)
        propose_in_the_open();
    else
        propose_behind_walls();
    // The order to take cover lasts for one decision, whether or not there is a cover. An NPC
    // whose previous sub-state was `cover` isn't sent straight back.
    if (std::exchange(mind.must_take_cover, false))
        propose_if(has_cover && mind.human_state_before != sub::cover && !is_doing(sub::cover), sub::cover);
    propose_if(choice.crowding_ally.has_value(), sub::spread_out);
    propose_if(has_finished(sub::hit_cover) && was_hit(silent_hit), sub::hit_cover_wait);
    propose_grenade();
}

void encounter::propose_shot()
{
    choice.propose(sub::shoot);
    self.last_known = target.position();
}

void encounter::propose_with_enemy_in_view()
{
    self.set_timer(npc::timer_give_up, mind.timer_searching_target_max);
    mind.target_visto_prima_volta = true;
    mind.target_visto = true;
    if (!must_reload && may_be_seen && (band == range_band::ok || (band == range_band::bad && under_pointer))) {
        propose_shot();
        propose_if(!aligned, sub::look);
    }
    propose_if(!must_reload && choice.range_position && band != range_band::ok && !under_pointer, sub::space_out);
    // A clear enemy nearer than 110 keeps the NPC from going to cover to reload, unless
    // `have_to_reload` is set.
    propose_if(must_reload && has_cover && (!close || self.have_to_reload), sub::cover);
    propose_if(under_pointer && has_cover && chance(7), sub::cover);
    propose_if(chance(1) && has_cover, sub::cover);
    if (away >= 100 && self.shooted_first_time == first_hit_felt) {
        self.shooted_first_time = first_hit_answered;
        propose_if(has_cover, sub::hit_cover);
    }
}

void encounter::propose_with_enemy_out_of_view()
{
    // Returns before `hear_target_shoot` is read, so a shot heard now can still be answered in a
    // later decision.
    if (must_reload)
        return choice.propose(sub::reload);
    const double from_last_seen = distance(self.position(), self.last_seen);
    if (last_seen_visible) {
        if (faction_of(target) != factions::mutants)
            propose_chase_or_ambush();
        if (from_last_seen > 20)
            choice.aim_point = enemy_search_aim_moving(self, mind.last_target_cover);
        propose_if(choice.aim_point.has_value(), sub::aim_moving);
        propose_if(from_last_seen <= 10, sub::search);
    } else {
        choice.shoot_position = enemy_search_shoot_position_2(self);
        propose_if(choice.shoot_position.has_value(), sub::reposition);
        propose_if(!choice.shoot_position && mind.target_visto_prima_volta, sub::chase);
        propose_if(std::exchange(self.hear_target_shoot, false) && chance(85), sub::listen);
    }
    propose_if(has_finished(sub::chase) || has_finished(sub::listen) || has_finished(sub::check_body), sub::search);
    // The NPC has reached the last seen place, but the target is more than 48 away from it, so
    // helping turns into searching.
    propose_if(is_doing(sub::assist) && distance(target.position(), self.last_seen) > 48 && from_last_seen <= 8, sub::search);
    propose_if(mind.chase_new_target_location, sub::assist);
}

// An NPC tends to chase its target, and not to wait for it, if its gun suits close range and many allies have the same target.
void encounter::propose_chase_or_ambush()
{
    constexpr std::pair<std::string_view, double> boldness[] = {
        {"pistol", 20}, {"smg", 25}, {"shotgun", 30}, {"rifle", 15}, {"dmr", 2}};
    constexpr int most_at_once = 2;
    const bool player_is_blind = exists(blinding_flash);
    double percent = 0;
    // A shotgun and two allies with the same target give 30 * 2 = 60 %, or 180 if the player is
    // blinded. Without such allies, or with a type that isn't listed, the product is 0, which
    // favours the ambush.
    for (const auto& [type, own] : boldness)
        if (self.tipo_arma_equipped == type)
            percent = own * mates_doing(std::nullopt) * (player_is_blind ? 3 : 1);
    if (self.npc_id == "killa")
        percent = 100;
    else if (self.npc_id == "horizon_contractor")
        percent *= 3;
    // The draw is final: if it says chase while two mates already chase, no ambush is proposed
    // instead. mates_doing() leaves out the NPC itself, so a chaser doesn't count against its own
    // limit.
    if (chance(percent))
        propose_if(mind.target_visto_prima_volta && mates_doing(sub::chase) < most_at_once, sub::chase);
    else
        propose_if(mates_doing(sub::aim) < most_at_once, sub::aim);
    // A blinded player is chased regardless of the draw and the limit above.
    propose_if(player_is_blind && target.id() == player_get_local(), sub::chase);
}

void encounter::propose_behind_walls()
{
    self.alert_player = 0;
    self.riflessi = 0;
    // With the limit of 5, decisions 1 to 4 behind a wall only count. The fifth stores the place
    // and clears the toggle, so the place stays fixed until propose_in_the_open() arms it again.
    // The count must be tested first, or the first decision would already use up the toggle.
    if (++mind.counter_target_cover >= mind.counter_target_cover_max && std::exchange(mind.counter_target_toggle, false))
        mind.last_target_cover = target.position();
    if (is_doing(sub::cover) && chance(12))
        choice.new_cover = enemy_change_cover_2(self);
    propose_if(choice.new_cover.has_value(), sub::relocate);
}

void encounter::propose_in_the_open()
{
    mind.counter_target_cover = 0;
    mind.counter_target_toggle = true;
    if (aligned) {
        if (may_be_seen && (band == range_band::ok || (band == range_band::bad && under_pointer) || away < 100))
            propose_shot();
        propose_if(choice.range_position && band != range_band::ok, sub::space_out);
    } else {
        propose_if(!close && has_cover && was_hit(silent_hit), sub::hit_cover);
        propose_if(was_hit(loud_hit), sub::look);
    }
    propose_if(!may_be_seen, sub::look);
}

void encounter::propose_grenade()
{
    // A grenade suits one case: the NPC has a free line to where it last saw the target, but none
    // to the target itself.
    if (self.grenade_amount_thrown >= self.grenade_amount_max || !last_seen_visible || clear)
        return;
    // While one NPC of the faction has throwing arms out, no other proposes a grenade. Arms
    // without an active thrower don't count.
    for (const instance& arms : each(throwing_arms))
        if (const npc* const thrower = static_cast<const arms_grenade&>(arms).linked_id.active();
            thrower && npc_get_faction(thrower->npc_id) == npc_get_faction(self.npc_id))
            return;
    if (!chance(npc_get_prob_grenade_throw(self.npc_id)) || away >= 160)
        return;
    using share = std::pair<item_id, double>;
    const share pouch[] = {{item_id("grenade_f1"), npc_get_prob_grenade_f1(self.npc_id)},
        {item_id("grenade_rgd5"), npc_get_prob_grenade_rgd(self.npc_id)},
        {item_id("grenade_flash"), npc_get_prob_grenade_flash(self.npc_id)}};
    // Without a drawn grenade the sub-state isn't proposed, so `choice.grenade` is set whenever
    // `grenade` is.
    if (const share* const drawn = game_random().pick_weighted(pouch, &share::second)) {
        choice.grenade = drawn->first;
        choice.propose(sub::grenade);
    }
}

void encounter::propose_about_stranger()
{
    choice.propose(sub::patrol);
    if (!sees)
        return;
    const player* const stranger = local_player();
    // An NPC that isn't aligned turns first. Once aligned, it warns only a player with a gun in
    // hand; an unarmed one causes no proposal here.
    if (under_pointer)
        propose_if(!aligned || (stranger && item_exists(stranger->arma_now)), aligned ? sub::warn : sub::look);
    if (away <= mind.neutral_distance_target && mind.counter_target_seen_neutral == 0)
        choice.propose(aligned ? sub::watch : sub::look);
}

void encounter::propose_after_hit()
{
    propose_if(chance(75) && has_cover && clear && away > 200, sub::hit_cover);
    propose_if(!sees && clear && !aligned, sub::look);
}

void propose_flight_from_grenade(const npc& self, weighted_choice& choice)
{
    // Only the nearest grenade is examined, so an enemy's grenade that lies nearer hides one of
    // the NPC's own side. The cast gives null both for no grenade and for an object of another
    // class.
    const auto* const danger = dynamic_cast<const grenade*>(nearest(family::grenade_parent, self.position()));
    // NPCs flee only from grenades of their own side. They don't notice those of an enemy.
    if (!danger || danger->faction != npc_get_faction(self.npc_id)
        || distance(self.position(), danger->position()) > danger->radius_min_damage
        || !is_clear(self.position(), danger->position()))
        return;
    choice.hiding_place = enemy_search_cover_grenade(self, *danger);
    if (choice.hiding_place && chance(npc_get_prob_grenade_cover(self.npc_id)))
        choice.propose(sub::evade);
}

// The player's position decides for every NPC, wherever it stands itself. Without a local player
// the answer is false.
bool storm_is_coming()
{
    return emission().is_emission_now && emission().state_emission_now > emission_state_calm && local_player()
        && !is_indoors(local_player()->position());
}

}

// Of several sub-states with the same weight the first counts, so the order of the calls here also
// breaks ties, and moving one can change the outcome.
weighted_choice weigh_options(npc& self)
{
    weighted_choice choice;
    const instance* const target = self.target.active();
    // A friendly target leads to both the pastimes and an encounter, in which only a recent hit
    // can add a proposal.
    if (!target || self.target_relation == relation::friendly)
        propose_pastimes(self, choice);
    if (target)
        encounter(self, *target, choice).propose();

    propose_flight_from_grenade(self, choice);
    if (self.grenade_flash)
        choice.propose(sub::flashed);
    if (storm_is_coming())
        choice.propose(sub::shelter);
    if (self.have_to_reload)
        choice.propose(sub::reload);
    if (self.weighted->human_state_now == sub::none) {
        self.weighted->human_state_now = sub::patrol;
        choice.propose(sub::patrol);
    }

    // Setting `heaviest` directly beats the earlier proposals whatever their weight. `approach`
    // comes afterwards and still competes with it.
    if (self.npc_id == "green_army_quest_swamp" && target && self.target_relation == relation::hostile
        && gap(self, *target) < 150)
        choice.heaviest = sub::shoot;
    if (std::exchange(self.force_moving_towards_player, false))
        choice.propose(sub::approach);
    // `heaviest` can be empty, for instance when an aligned enemy in view is far out of range and
    // neither cover nor a better place is found.
    return choice;
}
