// The walker on a raid, and at the things of the hub.

#include "core/find.h"
#include "quest_walker.h"

#include "combat/bullets/bullet.h"
#include "combat/bullets/npc_damage.h"
#include "engine/input/input_feed.h"
#include "engine/space/collision.h"
#include "game/raid/departure.h"
#include "game_ui/minimap/markers.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/loot_arrays.h"
#include "npc/actors/npc.h"
#include "player/interact/interact.h"
#include "player/player.h"
#include "progression/hub_base.h"
#include "quests/quest_objects.h"
#include "survey.h"
#include "world/families.h"
#include "world/raid_tally.h"
#include "world/room_services.h"
#include "world/seeds.h"
#include "worldgen/objects/doors.h"
#include "worldgen/objects/extraction_point.h"

#include <algorithm>

namespace {

constexpr int frames_of_patience = 3000;
// In pixels, like the other distances here.
constexpr double arms_length = 12, shooting_distance = 96;

// Things asleep far from the player count too, so a place can be looked up before anyone has come
// near it.
instance& the(std::string_view kind)
{
    instance* const found = first(kind_by_name(kind), who::asleep_too);
    if (!found)
        trace_error("There is no ", kind, " here");
    return *found;
}

// Handles instead of references, since people can die or be deleted while the list is worked
// through. Callers ask living() before they use one.
template <typename Test> std::vector<handle<npc>> people_where(Test test)
{
    std::vector<handle<npc>> found;
    for (instance& someone : each(family::npc_parent, who::asleep_too))
        if (npc* const person = as_npc(&someone); person && person->hp > 0 && test(*person))
            found.emplace_back(person);
    return found;
}

// Also one that has lost a fight out of sight: it falls, and counts, when the player comes near.
npc* target_of(const quest_objective_place& contract)
{
    for (npc& person : each_npc(contract.objective->object, who::asleep_too))
        if (person.quest_contract_is_me && person.quest_contract_grid_pos == contract.slot)
            return &person;
    return nullptr;
}

bool is_on_foot() { return player_local_state_is(player_state::move); }

bool is_prey(const npc& person, const quest_objective& kill) { return contains(kill.array_kill, key(person.npc_id)); }

}

void quest_walker::depart(area_id area)
{
    // Gives each raid its own seed that can be repeated: with seed 7, the third raid gets 7003. It
    // must be set before the map is made.
    set_next_raid_seed(seed_ * 1000 + ++raids);
    report("raid " + std::to_string(raids) + " on map " + std::to_string(int(area)) + ", seed "
        + std::to_string(seed_ * 1000 + raids));
    // Skipped when a raid leads straight into another, as in the scene of watcher_headquarters,
    // where the change of room has already begun.
    if (is_in_hub())
        go_to_map(area);
    step();
    if (!until([] { return raid_map() && raid_map()->state >= state_before_culling; }, frames_of_patience))
        trace_error("The map was never finished");
    // Made only now, as it reads the finished map, and it replaces the one of an earlier raid.
    feet_.emplace(*raid_map());
    // Where the walker can get to is reckoned from the place where the player enters: the train
    // stop if the plan has one, otherwise the spawner.
    feet_->set_out_from(the(raid_map()->plan.area_player_train_spawn ? "train_stop" : "spawner_player_100").position());
    until([] { return raid_map()->state >= map_generator::waiting_for_player; });
    // The key counts only once the map waits for the player, hence the wait before it.
    press(keys::space);
    until([] { return raid_is_playable(); });
    press(keys::space);  // skips the ride
    if (!until(is_on_foot, frames_of_patience))
        trace_error("The player never came into the raid");
}

// Whoever might interrupt, and whom no quest wants.
void quest_walker::clear_surroundings()
{
    const auto is_a_nuisance = [](const npc& person) {
        const auto wants = [&](const quest_objective_place& place) {
            return place.is_open() && is_prey(person, *place.objective);
        };
        // Spared are contract targets, people with quests of their own, the violet crystal, and
        // prey of any kill objective still open. Deleting prey would leave the hunt with nothing
        // to count.
        return distance(person.position(), local_player()->position()) < 400 && !person.quest_contract_is_me
            && get_relation(npc_get_faction(person.npc_id), factions::player) == relation::hostile && person.quest_max == 0
            && !person.is_a(kind_by_name("enemy_crystal_violet")) && std::ranges::none_of(quest_objectives_held(), wants);
    };
    // The list is complete before the first deletion, so nobody is removed while the instances are
    // still being gone through.
    for (const handle<npc>& nuisance : people_where(is_a_nuisance))
        npc_delete(nuisance.living()->id());
}

std::optional<point> quest_walker::spot_near(point place, double pixels) const
{
    // Searches in rings that widen from the place itself, so the first hit is close to the
    // nearest. The gaps grow with the distance: 0, 1, about 2.06, about 3.19 and so on, which
    // keeps wide searches short.
    for (double away = 0; away < pixels; away += 1 + away / 16) {
        for (int heading = 0; heading < 360; heading += 10) {
            const point spot = place + step_towards(heading, away);
            // In the hub there is no feet_ to ask, and the order of the test keeps it from being
            // touched there. A spot also has to be free of solid things for the player's own
            // shape.
            if ((is_in_hub() || feet_->comes_within(2, spot))
                && !overlap_at(*local_player(), spot, {family::solid, family::solid_can_see}))
                return spot;
        }
    }
    return {};
}

// Any that can be walked to, and whose key is in the pack.
bool quest_walker::unlock_a_door()
{
    constexpr double reach = 26;  // from its middle
    for (instance& thing : each(family::door_parent, who::asleep_too)) {
        const auto& door = dynamic_cast<const locked_door&>(thing);
        const point doorway = door.bounding_box().centre();
        // Passes over doors that are open, whose key is missing, or that can't be approached. The
        // last test also keeps stand_near below from calling this function again, since a spot is
        // already known to exist.
        if (door.open || !inventory_item_exists(door.key_item()) || !spot_near(doorway, reach))
            continue;
        const std::string name = facts_of(door.kind()).name;
        stand_near(doorway, reach, name);
        // The walker's own map learns of the door before it is used, and go_on afterwards extends
        // the reachable ground through it.
        feet_->open_door(door);
        use(door, enum_p_int::open_door);
        if (!door.open)
            trace_error(name, " doesn't open");
        feet_->go_on();
        report("unlocked " + name);
        // One door at a time: the caller checks whether its goal can be reached now before another
        // key is tried.
        return true;
    }
    return false;
}

void quest_walker::stand_near(point place, double pixels, std::string_view what)
{
    std::optional<point> spot;
    // Each turn either finds a spot or opens one more door. Open doors are passed over, so the
    // loop ends when no door is left to unlock.
    while (!(spot = spot_near(place, pixels)))
        if (!unlock_a_door())
            trace_error("No way to within ", pixels, " px of ", what, " at ", place.x, ", ", place.y);
    player_arrive_at(*local_player(), *spot);
    // Cleared before any time passes, so that nobody hostile can act during the steps that follow.
    if (is_in_raid())
        clear_surroundings();
    step(6);
    on_arrival(what);
}

void quest_walker::use(std::function<bool(const interaction&)> is_it, std::string_view what)
{
    constexpr int frames_to_wake_up = 150;
    const interaction_offer& offers = this_room().interactions;
    // Things may need some frames before they offer anything, so the list is read afresh each
    // time. If the wanted offer is third and the first is selected, the wheel turns one notch in
    // each of two frames, and then the key is held.
    for (int frames = 0; frames < frames_to_wake_up; ++frames) {
        const auto found = std::ranges::find_if(offers.list, is_it);
        const int wanted = int(found - offers.list.begin());
        if (found != offers.list.end() && wanted == offers.selected)
            return hold('F', 2);
        if (found != offers.list.end())
            feed_wheel(wanted > offers.selected ? 1 : -1);
        step();
    }
    trace_error("Nothing is offered at ", what, " from ", local_player()->x(), ", ", local_player()->y());
}

void quest_walker::use(const instance& thing, enum_p_int code)
{
    const std::string name = facts_of(thing.kind()).name;
    // Takes the id instead of the thing itself, which may not last as long as the search. An offer
    // that names no target is accepted if its code matches.
    use([code, id = thing.id()](
            const interaction& offer) { return offer.code == code && (offer.target == id || offer.target == instance_id()); },
        name);
    step(3);
}

void quest_walker::shoot(npc& victim)
{
    constexpr double damage = 2000, speed = 4;
    const handle<npc> target(&victim);
    // Copied before the first shot, because the victim may be gone when the message is needed.
    const std::string name = facts_of(victim.kind()).name;
    if (distance(victim.position(), local_player()->position()) > shooting_distance)
        stand_near(victim.position(), shooting_distance, name);
    for (int shots = 0; target.living(); ++shots) {
        if (shots == 100)
            trace_error(name, " can't be killed");
        // Each shot comes from another of eight directions, so something that stops bullets on one
        // side doesn't make the victim unreachable.
        const double heading = 45 * shots;
        // The bullet starts half its speed, 2 pixels, short of the middle of the body, so its
        // first movement carries it across.
        const point muzzle = target.living()->bounding_box().centre() - step_towards(heading, speed / 2);
        bullet& shot = bullet_create(bullet_kind::regular, muzzle, heading, speed, damage, *local_player(), factions::player);
        shot.weapon_used = "makarov";
        shot.ammo_id_used = "ammo_9x18";
        step(3);
    }
}

// Those in places that can't be walked to are left alone.
void quest_walker::hunt(const quest_objective_place& place)
{
    // The list is made in advance, so each is checked again: an earlier shot may have killed it,
    // and hunting stops once the objective is no longer open. Reach is tested at half the shooting
    // distance, stricter than shoot needs.
    for (const handle<npc>& prey : people_where([&](const npc& person) { return is_prey(person, *place.objective); }))
        if (prey.living() && place.is_open() && feet_->comes_within(shooting_distance / 2, prey.living()->position()))
            shoot(*prey.living());
}

void quest_walker::earn_experience(double wanted)
{
    const auto is_fair_game = [&](const npc& person) {
        const faction_id faction = npc_get_faction(person.npc_id);
        return (faction == factions::bandits || faction == factions::mutants) && !person.quest_contract_is_me
            && feet_->comes_within(0, person.position());
    };
    while (raid_tally_now().xp_kill < wanted) {
        // Looked up anew each time, since the last victim is gone and others may have died with
        // it. If nobody suitable is left, it ends with less experience than wanted and without an
        // error.
        const auto game = people_where(is_fair_game);
        if (game.empty())
            return;
        npc& victim = *game.front().living();
        victim.quest_contract_is_me = true;  // so that it isn't cleared away; it belongs to no place of the log
        shoot(victim);
    }
}

void quest_walker::fetch(item_id item)
{
    step(5);  // a fresh body fills its pockets
    for (instance& box : each(family::chest_general, who::asleep_too)) {
        // The contents are read from outside, so only a container that holds the item is walked to
        // and opened.
        if (!loot_array_item_exists(*container_get_items(box.id()), item))
            continue;
        const std::string name = facts_of(box.kind()).name;
        // Half the width of the box is added, because the distance counts from its middle: a box
        // 32 pixels wide gives 12 + 16 + 8 = 36.
        stand_near(box.bounding_box().centre(), arms_length + box.bounding_box().width() / 2 + 8, name);
        use(box, enum_p_int::loot);
        for (const loot& stack : stacks_in(placement::other_side)) {
            if (stack.item() == item) {
                // A stack has to be uncovered by searching before it can be moved, so it waits for
                // that.
                until([&] { return stack.seen(); }, frames_of_patience);
                quick_move(stack);
            }
        }
        // The loot screen is closed only if it is still up; otherwise the key would act on
        // something else.
        if (!is_on_foot())
            close();
        if (!inventory_item_exists(item))
            trace_error(item, " can't be taken from ", name);
        return;
    }
    trace_error("Nothing on this map holds ", item);
}

void quest_walker::hold_the_lighthouse()
{
    constexpr point switch_box{48, 0};
    constexpr int first_ghouls_arrive = 16;  // rounds
    stand_near(the("faro").position() + switch_box, 16, "the lighthouse's switch");
    use(the("faro"), enum_p_int::lighthouse);
    const point source = the("spawner_ghoul_quest_swamp").position();
    const kind_id ghoul = kind_by_name("enemy_ghoul");
    // Ends as soon as the quest is no longer in progress, and after 200 rounds of 30 steps at the
    // latest.
    for (int rounds = 0; rounds < 200 && check_quest_in_corso("clear_swamp") == 1; ++rounds) {
        step(30);
        if (rounds == first_ghouls_arrive)
            on_arrival("the wave");
        // Ghouls are struck down within 400 pixels of their source, each with damage equal to its
        // health and in the player's name.
        for (const handle<npc>& near :
            people_where([&](const npc& one) { return one.is_a(ghoul) && distance(one.position(), source) < 400; }))
            npc_damage(*near.living(), near.living()->hp, local_player());
    }
}

// Scripted quests have no common deed, so each is played in its own way. All but the early return
// in outer_deity then wait for the same end: the quest at state 2 and the player on foot again.
void quest_walker::play_scene(const std::string& quest)
{
    if (quest == "base_building") {
        // The kit has to be one above the present storage: at level 1 it is base_storage_2.
        const loot kit = give("base_storage_" + std::to_string(base_module_get_level(base_component::storage) + 1), 1, 4, 6);
        open_inventory();
        act(kit, "Use");
        close();
    } else if (quest == "radiation_effect") {
        // The dose rises by 5 until the quest reacts, and is set back to 0 so that it doesn't harm
        // the rest of the raid.
        for (int dose = 0; dose < 100 && check_quest_in_corso(quest) == 1; dose += 5) {
            local_player()->radiation_accumulata = dose;
            step(2);
        }
        local_player()->radiation_accumulata = 0;
    } else if (quest == "clear_swamp") {
        hold_the_lighthouse();
    } else if (quest == "the_crystal") {
        stand_near(the("cristallo_viola").position() + point{0, 64}, 30, "the violet crystal");
    } else if (quest == "outer_deity") {
        // Without the crystal's quest done there is nothing to play, so the objective is left as
        // it is.
        if (!quest_is_complete("the_crystal"))
            return;
        stand_near(the("quest_outer_deity_interact").position(), 16, "the portal");
        use(the("quest_outer_deity_interact"), enum_p_int::outer_deity);
        // The portal has moved the player, so the reachable ground is reckoned anew from here
        // before anything is approached.
        feet_->set_out_from(local_player()->position());
        step(200);
        shoot(*as_npc(&the("enemy_crystal_violet")));
    } else if (quest == "watcher_headquarters") {
        stand_near(the("quest_towards_npp").position(), 16, "the old railway");
        use([](const interaction& offer) { return offer.code == enum_p_int::towards_npp; }, "the old railway");
        depart(area_id::power_plant);
        step(125);
        // The quest has to be still in progress at this point; only the end of the tunnel may
        // complete it.
        if (check_quest_in_corso(quest) != 1)
            trace_error("The power plant counts as reached in the tunnel");
        stand_near(the("tombino_npp_railroad").position(), 48, "the end of the tunnel");
    }
    if (!until([&] { return check_quest_in_corso(quest) == 2 && is_on_foot(); }, frames_of_patience))
        trace_error("The scene of ", quest, " never ended");
}

void quest_walker::work_on(const quest_objective_place& place)
{
    const quest_objective& asked = *place.objective;
    const std::string what = place.quest->id + " " + std::to_string(place.index + 1) + ", " + facts_of(asked.object).name;
    // Comes before the switch, so whatever is to be handed over is fetched regardless of its type.
    if (asked.is_handed_over())
        return fetch(asked.item);
    switch (asked.type) {
    case objective_type::kill: return hunt(place);
    case objective_type::survive_exp: return earn_experience(asked.exp_amount);
    case objective_type::scripted: return play_scene(place.quest->id);
    case objective_type::contract: {
        npc* const target = target_of(place);
        if (!target)
            trace_error("There is no target for ", what);
        shoot(*target);
        break;
    }
    case objective_type::interact_obj:
    case objective_type::place_analyzer:
        // One pixel inside the distance the objective allows, so that its edge isn't a question of
        // rounding.
        stand_near(the(facts_of(asked.object).name).position(), asked.distance - 1, what);
        // Slot and index identify the offer, as several objectives may concern the same kind of
        // object.
        use([&](const interaction& offer) { return offer.quest_slot == place.slot && offer.objective == place.index; }, what);
        step(3);
        break;
    default: return;
    }
    // Reached only by contracts and interactions, which must count at once. Hunts and experience
    // return earlier and may fall short without an error.
    if (place.is_open())
        trace_error("The deed didn't count for ", what);
}

void quest_walker::extract(std::optional<point> exit)
{
    static constinit kind_ref result{"exit_screen"};
    // Without a given exit the first extraction on the minimap is taken; at() throws if there is
    // none.
    stand_near(exit.value_or(minimap_markers_now().extractions.at(0)), 64, "the exit");
    if (!until([] { return exists(result); }, frames_of_patience))
        trace_error("Nobody came to fetch the player");
    come_home(true);
    // It belongs to the map that was just left. In the hub spot_near does without it, and the next
    // depart makes a new one.
    feet_.reset();
}
