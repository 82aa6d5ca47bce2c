/*
 * Finds players by their index, answers questions about them, and creates and hurts them. Nearly
 * all of it rests on `player_get`, and the variants for the local player just pass on the local
 * index. When no player is found, the getters answer with a neutral value instead of failing. The
 * file also keeps a few values that other code reads and writes through references, such as the
 * last quick slot.
 */
#include "player/local_player.h"

#include "core/lifetime.h"
#include "engine/space/collision.h"
#include "inventory/placements.h"
#include "mods/mod_events.h"
#include "player/input/gamepad.h"
#include "player/player.h"
#include "progression/perks.h"
#include "world/families.h"
#include "world/gamedata.h"
#include "world/location.h"

#include <limits>

namespace {

// The distance to a missing player, so that no test for being close enough succeeds.
constexpr double nowhere = std::numeric_limits<double>::infinity();
constexpr double spared_hp = 10;
constinit kind_ref player_puppet_kind{"player_puppet"};

// `found_last` spares `player_get` the search when the same index is asked for again.
struct player_slots {
    int local_player = 0;
    handle<player> found_last;
};
run_state<player_slots> mp_state;

struct shared_by_player {
    point map_position;
    instance_id speaker;
    key last_quick_slot = placement::grid;
};
room_state<shared_by_player> shared;

struct headset_switch {
    bool night_vision = false;
};
slot_state<headset_switch> headset;

template <typename... Parts> void mp_trace(const Parts&... parts) { trace("MP: ", parts...); }

// `player_get` also returns players who are asleep. Here they count as missing, so `player_exists`
// can be false while `player_get` finds someone.
player* active_player(int index)
{
    player* const found = player_get(index);
    return found && found->is_active() ? found : nullptr;
}

// The health that a player has after a hit that would kill.
double hp_after_lethal_hit(player& who)
{
    // In the violet crystal's scene the player can neither fight nor run.
    if (map_is(area_id::prologue) || who.state == player_state::cristallo_viola)
        return spared_hp;
    // The perk saves the player once, until `immortal_used` is reset.
    if (!skill_hunter_obtained("immortal") || who.immortal_used)
        return dead_hp;
    who.immortal_used = true;
    return skills_hunter_data("immortal", "health_given");
}

}

int player_get_local_index() { return mp_state->local_player; }

player* player_get(int index)
{
    // The index is compared as well, because the remembered player may be a different one.
    if (player* const known = mp_state->found_last.living(); known && known->mp_index == index)
        return known;
    for (instance& candidate : each(family::player_parent, who::asleep_too)) {
        // Members of the family that are not of the class `player` are passed over.
        player* const found = dynamic_cast<player*>(&candidate);
        if (found && found->mp_index == index) {
            mp_state->found_last = found;
            return found;
        }
    }
    return nullptr;
}

player* local_player() { return player_get(player_get_local_index()); }
instance_id player_get_local() { return handle<player>(local_player()); }

bool player_exists(int index) { return active_player(index) != nullptr; }
bool player_exists_local() { return player_exists(player_get_local_index()); }
bool player_any_exists() { return exists(family::player_parent); }

// Goes by the state, not by the health. It is also true when there are no players at all.
bool player_all_dead()
{
    bool all_dead = true;
    each_as<player>(family::player_parent, [&](const player& who) { all_dead &= who.state == player_state::dead; });
    return all_dead;
}

// Matches exactly two kinds, the player and the puppet. Other members of `player_parent` don't
// count.
bool object_is_player(kind_id kind) { return kind && (kind == kind_id(family::player) || kind == kind_id(player_puppet_kind)); }
bool object_is_player(const instance& who) { return !who.has_gone() && object_is_player(who.kind()); }

bool object_is_player(instance_id who)
{
    const instance* const found = find_instance(who);
    return found && object_is_player(*found);
}

double player_get_hp(int index)
{
    const player* const who = player_get(index);
    return who ? who->hp : 0;
}

double player_get_local_hp() { return player_get_hp(player_get_local_index()); }

std::optional<player_state> player_get_state(int index)
{
    const player* const who = player_get(index);
    return who ? std::optional(who->state) : std::nullopt;
}

std::optional<player_state> player_get_local_state() { return player_get_state(player_get_local_index()); }

void player_set_state(player_state state, int index)
{
    // Screens that close and scenes that end after the player's death must not stand the body up again.
    player* const who = player_get(index);
    // Both conditions are needed: a dead player whose health is above 0 again can still be given a
    // new state.
    if (who && !(who->state == player_state::dead && who->hp <= 0))
        who->state = state;
}

void player_set_local_state(player_state state) { player_set_state(state, player_get_local_index()); }

double player_distance(point from, int index)
{
    const player* const who = player_get(index);
    return who ? distance(from, who->position()) : nowhere;
}

double player_distance_local(point from) { return player_distance(from, player_get_local_index()); }

player* player_nearest_instance(point to) { return dynamic_cast<player*>(nearest(family::player_parent, to)); }

int player_nearest(point to)
{
    // -1 when there is no player.
    const player* const who = player_nearest_instance(to);
    return who ? who->mp_index : -1;
}

void player_follow_local(instance& who)
{
    if (const player* const leader = local_player())
        who.set_position(leader->position());
}

instance_id player_create(point place, int index)
{
    if (const player* const old = player_get(index)) {
        mp_trace("Warning! An instance for player index ", index, " already exists");
        // The old instance goes first, so that two never share an index.
        destroy(*old);
    }
    const bool local = index == player_get_local_index();
    const kind_ref& kind = local ? family::player : player_puppet_kind;
    mp_trace("Creating player index ", index, " as ", kind.name());
    // Starts the shared values afresh for the new local player. The last quick slot isn't named
    // here and so falls back to the grid.
    if (local)
        *shared = {.map_position = place, .speaker = {}};
    const auto fields = make_ref<record>();
    // `player_get` recognises the new instance by this field.
    fields->set("mp_index", index);
    return create(kind, place, 0, fields);
}

void player_damage(double amount, int index)
{
    if (exists(family::exit_screen))  // the raid is over, but the result screen has yet to store the vitals
        return;
    // A dead player takes no more damage. Otherwise the perk "immortal"
    // or the prologue would revive him behind the result screen.
    if (player* const who = player_get(index); who && who->hp > 0) {
        who->hp -= amount;
        // With 20 health, a hit of 35 leads to -15, which is replaced by 10 in the prologue, by
        // the perk's health if it steps in, or else by `dead_hp`.
        if (who->hp <= 0)
            who->hp = hp_after_lethal_hit(*who);
        // Mods get the full amount of the hit but the final health, after any rescue. An amount of
        // 0 isn't reported.
        if (amount > 0)
            mods_perform_event("player_damaged", *who, amount, who->hp);
    }
    rumble(rumble_style::hurt);
}

void player_damage_local(double amount) { player_damage(amount, player_get_local_index()); }

point& player_map_position() { return shared->map_position; }
instance_id& speaker_nearest() { return shared->speaker; }
// Set by `player_use_item` and read when a use is cancelled, to find the slot that the unit came
// from.
key& last_quick_slot_pressed() { return shared->last_quick_slot; }
bool& night_vision() { return headset->night_vision; }
