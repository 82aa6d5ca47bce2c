/*
 * Finds what the player can use from where he stands and lets him pick one entry. The collectors
 * only append to this_room().interactions.list, so player_reset_interactable has to run before
 * them in each frame, or entries would pile up. The order of the offers is the order of the
 * entries, and since only the selected index outlives the frame, a changed order puts the
 * selection on another entry. player_choose_interaction runs after the collectors, scrolls, and on
 * the interact action passes the selected entry to player_action_interact.
 */
#include "player/interact/interaction_list.h"

#include "dialogue/prologue_director.h"
#include "dialogue/queries.h"
#include "dialogue/seasonal_event.h"
#include "dialogue/story_actions.h"
#include "engine/input/input.h"
#include "engine/space/collision.h"
#include "engine/world/scenery.h"
#include "environment/light/holiday_lights.h"
#include "environment/sound/radio.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "npc/actors/npc.h"
#include "player/input/gamepad.h"
#include "player/interact/interact.h"
#include "player/player.h"
#include "progression/base_slots.h"
#include "quests/quest_state.h"
#include "world/families.h"
#include "world/location.h"
#include "world/room_services.h"
#include "worldgen/objects/doors.h"
#include "worldgen/objects/entrance.h"
#include "worldgen/objects/quest_props.h"

#include <ranges>

namespace {

using code = enum_p_int;

namespace kinds {
// constinit makes these ready before any code runs, so static initialisers in other files can't
// meet them half built.
constinit kind_ref stash{"chest_player"}, ring_chest{"chest_grigoriy_ring"};
constinit kind_ref npp_teleport_back{"quest_npp_teleport_back_interactable"}, npp_door{"quest_npp_open_door"},
    npp_letter{"npp_letter_mv2"}, towards_npp{"quest_towards_npp"};
constinit kind_ref bunk_bed{"letto_castello"}, bed{"letto"}, other_bed{"letto_2"};
constinit kind_ref range_monitor{"shooting_range_monitor"}, radio{"radio_hub"}, workbench{"table_workbench_hub"},
    base_slot{"base_parent"}, lights_terminal{"terminal_natale_luci"}, santa{"santa_claus"};
constinit kind_ref interactable{"interact_parent"}, entrance{"indoor"}, paired_entrance{"indoor_specific_parent"};
constinit kind_ref prologue_npc{"prologue_npc"}, portal{"quest_outer_deity_interact"};
constinit kind_ref lighthouse{"faro"}, end_game_options{"interact_end_game_options"};
}

constexpr double reach = 16;  // px

// Without a target, player_action_interact goes by the code alone.
void offer(code what, instance_id target = {}) { this_room().interactions.list.push_back({what, target}); }

void offer(std::initializer_list<code> codes, instance_id target = {})
{
    for (const code what : codes)
        offer(what, target);
}

// Measured between the two positions, whereas within_reach goes by gap(). The limit itself is
// excluded: 15.9 px is near, 16 is not.
bool stands_near(const player& self, const instance& other) { return distance(self.position(), other.position()) < reach; }

bool is_unsearched(const interaction& offered)
{
    // For a target that no longer exists the cast passes the null on, so a vanished container
    // doesn't count as unsearched.
    const auto* const found = dynamic_cast<const container*>(find_instance(offered.target));
    return offered.code == code::loot && found && !found->already_looted;
}

// Only the nearest of a kind is ever tested.
instance* within_reach(const player& self, kind_id kind, double most = reach)
{
    // Picked by the player's position, then judged by its gap. The result is null if there is none
    // or it is too far, and callers have to check for that.
    instance* const found = nearest(kind, self.position());
    return found && gap(self, *found) < most ? found : nullptr;
}

void offer_nearest(const player& self, kind_id kind, std::initializer_list<code> codes, double most = reach)
{
    if (const instance* const found = within_reach(self, kind, most))
        offer(codes, *found);
}

bool has_something_to_say(const npc& other, const player& self)
{
    // A reputation of exactly 0 still allows talk; -1 doesn't.
    return other.npc_speaker_id != "no_speaker" && npc_dialogue_has_content(other)
        && faction_get_rep_temp(self.faction, other.faction) >= 0;
}

void offer_radio(const player& self)
{
    const instance* const radio = within_reach(self, kinds::radio);
    if (!radio || !quest_is_complete("battery_camera"))
        return;
    // There are seven entries in either state: on and off, like loop and no loop, replace each
    // other at the same place. So the selection is still on the switch after it was used, and a
    // second press undoes the first.
    offer({radio_struct().on ? code::radio_off : code::radio_on, code::radio_next, code::radio_volume_down, code::radio_volume_up,
              radio_struct().loop_track ? code::radio_no_loop : code::radio_loop, code::radio_cassette, code::radio_info},
        *radio);
}

void offer_door(const player& self)
{
    const auto* const door = dynamic_cast<const locked_door*>(within_reach(self, family::door_parent));
    if (door && !door->open)
        offer(code::open_door, *door);
}

void offer_lighthouse(const player& self)
{
    // can_be_lit judges the player's position itself, so no reach is tested here.
    if (const auto* const tower = first_as<lighthouse>(kinds::lighthouse); tower && tower->can_be_lit(self.position()))
        offer(code::lighthouse, *tower);
}

void offer_story_things(const player& self)
{
    if (const auto* const story = the_prologue(); story && story->state == prologue_director::player_give_medkit)
        offer_nearest(self, kinds::prologue_npc, {code::give_medkit});
    offer_nearest(self, kinds::towards_npp, {code::towards_npp});
    if (const instance* const portal = within_reach(self, kinds::portal);
        portal && quest_is_active("outer_deity") && !quest_tasks_done("outer_deity") && inventory_item_exists("psy_helmet"))
        offer(code::outer_deity, *portal);
    // What follows is about the spy alone, so an offer for another story has to stand above this
    // return.
    if (story_actions_done()[story_spy_mutilated] || !quest_is_active("eliminate_the_spy"))
        return;
    if (const auto* const body = dynamic_cast<const container*>(within_reach(self, family::chest_general));
        body && body->tipo == "quest_cc_spy")
        offer(code::rip_out, *body);
}

// The nearest of those that the player touches.
void offer_entrance(const player& self, kind_id kind)
{
    hit_list touched;
    hits_at(self, self.position(), kind, touched);
    // An entrance without a destination is dropped before the comparison, so that it can't hide a
    // usable one that lies farther off.
    std::erase_if(touched, [](const hit& h) {
        const auto* const way = dynamic_cast<const entrance*>(h.object);
        return !way || !way->leads_somewhere();
    });
    const auto away = [&](const hit& h) { return distance(self.position(), h.object->position()); };
    // min is undefined on an empty range, hence the test.
    if (!touched.empty())
        offer(code::enter, *std::ranges::min(touched, {}, away).object);
}

// Offers the code for each open objective for which `is_at_hand(objective)`.
template <typename Test> void offer_objectives(code what, Test is_at_hand)
{
    // The entry has no target but the objective's slot and index, by which player_action_interact
    // finds the objective again.
    for (const quest_objective_place& task : quest_objectives_held())
        if (task.is_open() && is_at_hand(*task.objective))
            this_room().interactions.list.push_back({what, {}, task.slot, task.index});
}

// An objective of a mod may name a tree or a bench. Such scenery is no instance any more once the map is built.
bool stands_at_object(const player& self, const quest_objective& objective)
{
    // Either the nearest instance or scenery will do, each within the objective's own distance
    // instead of the usual 16 px.
    const instance* const thing = nearest(objective.object, self.position());
    return (thing && distance(self.position(), thing->position()) < objective.distance)
        || scenery_is_near(self.position(), objective.distance, objective.object);
}

void offer_quest_objects(const player& self)
{
    offer_objectives(code::quest_interact, [&](const quest_objective& objective) {
        // Some objectives name ordinary scenery, which stands on other maps too and more than once.
        return objective.is_interaction() && (objective.map == hub_map || objective.is_for_this_map())
            && stands_at_object(self, objective);
    });
    if (!exists(this_room().marked_object_id))
        return;
    offer_objectives(code::mark, [&](const quest_objective& objective) {
        return objective.type == objective_type::place_marker && map_is(area_id(objective.map))
            && within_reach(self, objective.object);
    });
}

void offer_approach(const player& self)
{
    if (!is_in_raid())
        return;
    // Nearness only makes the offer; the objective is fulfilled when the entry is carried out.
    offer_objectives(code::investigate, [&](const quest_objective& objective) {
        return objective.type == objective_type::approach && objective.is_for_this_map() && stands_at_object(self, objective);
    });
}

void offer_hub_devices(const player& self)
{
    constexpr double workbench_reach = 8, terminal_reach = 5;
    if (const instance* const slot = overlap(self, kinds::base_slot); slot && base_slot_has_output(*slot))
        offer(code::base_module, *slot);
    offer_nearest(self, kinds::workbench, {code::craft}, workbench_reach);
    if (!within_reach(self, kinds::lights_terminal, terminal_reach) || !luci_natale().built)
        return;
    // With the lights off the switch is the one entry here. With the lights on, four others follow
    // it, so the switch keeps its index.
    offer(code::lights_switch);
    if (luci_natale().on)
        offer({code::lights_mode, code::lights_color_1, code::lights_color_2, code::lights_timer});
}

void player_action_interactable_scroll()
{
    interaction_offer& offered = this_room().interactions;
    // A bool adds 0 or 1, so wheel and gamepad together still move by one step.
    offered.selected += wheel_up() || gamepad_get(input_action::navigation_up).pressed;
    offered.selected -= wheel_down() || gamepad_get(input_action::navigation_down).pressed;
    // The selection stops at the ends: with three entries, 2 plus 1 is 3 and comes back to 2. This
    // also corrects an index left over from a longer list. clamp is undefined when the upper limit
    // is below the lower one, so the list mustn't be empty, which player_choose_interaction checks
    // first.
    offered.selected = std::clamp(offered.selected, 0, int(offered.list.size()) - 1);
}

// A container that was opened goes to the end of the list, and the next one takes its place. After the last one the selection
// goes back to those that were passed over, or it would stay on emptied ones.
void select_next_container(interaction_offer& offered)
{
    // The list is still that of this frame, with the opened container at its old place. Take A, B,
    // C with index 0: A was opened, B is still unsearched, and the index stays, since the next
    // frame lists B, C, A.
    if (std::ranges::any_of(offered.list | std::views::drop(offered.selected), is_unsearched))
        return;
    // With index 2 and C opened, nothing unsearched follows, so the index goes to A at 0. If no
    // unsearched one is left at all, it stays.
    if (const auto passed_over = std::ranges::find_if(offered.list, is_unsearched); passed_over != offered.list.end())
        offered.selected = int(passed_over - offered.list.begin());
}

}

void player_reset_interactable() { this_room().interactions.list.clear(); }

void player_collect_nearby_interactables(const player& self)
{
    for (const npc& other : each_npc())
        if (stands_near(self, other) && has_something_to_say(other, self))
            offer(code::talk, other);
    // Whoever goes through several bodies is offered those first that he hasn't searched yet.
    std::vector<instance_id> searched;
    for (const instance& chest : each(family::chest_general)) {
        // The stash is left out because the last loop offers it with its own code; as loot it
        // would open like a searched container.
        if (!stands_near(self, chest) || chest.is_a(kinds::stash))
            continue;
        // Whatever in the family isn't a container has no such flag and is listed with the
        // unsearched ones.
        if (const auto* const known = dynamic_cast<const container*>(&chest); known && known->already_looted)
            searched.push_back(chest);
        else
            offer(code::loot, chest);
    }
    for (const instance_id chest : searched)
        offer(code::loot, chest);
    for (const instance& chest : each(kinds::stash))
        if (stands_near(self, chest))
            offer(code::stash, chest);
}

void player_collect_interactables(const player& self)
{
    constexpr double santa_reach = 10;
    if (const instance* const chest = first(kinds::ring_chest); chest && stands_near(self, *chest))
        offer(code::read, *chest);
    offer_nearest(self, kinds::npp_teleport_back, {code::npp_teleport_back});
    offer_nearest(self, kinds::npp_door, {code::npp_door});
    offer_nearest(self, kinds::npp_letter, {code::npp_letter});
    // Each kind of bed is tested by itself, so two kinds within reach give two entries for sleep.
    if (is_in_hub())
        for (const kind_id bed : {kind_id(kinds::bunk_bed), kind_id(kinds::bed), kind_id(kinds::other_bed)})
            offer_nearest(self, bed, {code::sleep});
    if (is_in_shooting_range())
        offer_nearest(self, kinds::range_monitor,
            {code::range_reset, code::range_no_armor, code::range_class_1, code::range_class_2, code::range_class_3,
                code::range_class_4, code::range_class_5, code::range_class_6});
    offer_radio(self);
    offer_door(self);
    offer_lighthouse(self);
    offer_nearest(self, kinds::interactable, {code::interactable});
    offer_story_things(self);
    offer_entrance(self, kinds::entrance);
    offer_entrance(self, kinds::paired_entrance);
    offer_quest_objects(self);
    offer_approach(self);
    if (is_in_hub())
        offer_hub_devices(self);
    if (within_reach(self, kinds::santa, santa_reach) && christmas_active())
        offer(code::give_milk);
}

void player_collect_interactable_end_game(const player& self)
{
    constexpr double choice_reach = 64;
    const instance* const choices = within_reach(self, kinds::end_game_options, choice_reach);
    if (!choices)
        return;
    offer({code::end_peace, code::end_rich, code::end_immortal}, *choices);
    // Either flag is enough for the fourth ending.
    if (story_actions_done()[story_junk_trader_killed] || story_actions_done()[story_forest_trader_killed])
        offer(code::end_resurrect, *choices);
}

void player_choose_interaction(player& self)
{
    interaction_offer& offered = this_room().interactions;
    if (offered.list.empty())
        return;
    player_action_interactable_scroll();
    if (!kb_pressed(input_action::interact))
        return;
    // A copy, because the action may change the list: player_arrive_at clears it and
    // pick_up_letter erases an entry, which would leave a reference invalid.
    const interaction chosen = offered.list[offered.selected];
    const bool was_unsearched = is_unsearched(chosen);
    player_action_interact(self, chosen);
    // Opening can fail, for example when the inventory layer already exists. Then already_looted
    // is still false, and the selection stays for another try.
    if (was_unsearched && !is_unsearched(chosen))
        select_next_container(offered);
}
