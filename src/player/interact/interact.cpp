/*
 * Turns the entry that the player has picked into its effect. player_action_interact looks up the
 * entry's target and lets use_thing try the codes that act on it; other codes go on to a second
 * switch, whose default hands over to use_hub_device. Quest entries carry a slot and an index
 * instead of a target, and quest_objective_at finds the objective from these. Moves within the
 * room go through player_arrive_at, which clears the interaction list, so its entries can't be
 * relied on afterwards.
 */
#include "player/interact/interact.h"

#include "ai/roaming/roaming.h"
#include "core/text.h"
#include "dialogue/end_game.h"
#include "dialogue/prologue_director.h"
#include "dialogue/story_actions.h"
#include "environment/light/fog_of_war.h"
#include "foundation/language.h"
#include "game_ui/hud/speech_text.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "inventory/stash_pages.h"
#include "items/item_definitions.h"
#include "player/camera.h"
#include "player/interact/hub_devices.h"
#include "player/interact/interaction_list.h"
#include "player/interact/outer_deity.h"
#include "player/interact/screen_actions.h"
#include "player/loadout.h"
#include "player/player.h"
#include "player/player_steps.h"
#include "progression/base_slots.h"
#include "quests/last_quest.h"
#include "quests/quest_state.h"
#include "world/room_exits.h"
#include "world/room_services.h"
#include "worldgen/map_generator.h"
#include "worldgen/objects/doors.h"
#include "worldgen/objects/entrance.h"
#include "worldgen/objects/quest_props.h"

namespace {

using code = enum_p_int;

constexpr int no_marker_line = 23, engraving_line = 52, spy_line = 92, cameo_line = 170;

bool is_kind(const instance& thing, std::string_view name) { return facts_of(thing.kind()).name == name; }

void talk_to(const instance& other)
{
    // This kind has one fixed line and no dialogue screen, so speaker_nearest stays unchanged.
    if (is_kind(other, "tovmark_object")) {
        draw_npc_text(other, cameo_line);
        return;
    }
    // player_action_talk_to_npc takes no argument and reads the speaker from here, so this has to
    // be set first.
    speaker_nearest() = other;
    player_action_talk_to_npc();
}

void pass_doorway(player& self, point place)
{
    player_arrive_at(self, place);
    self.update_position = !is_indoors(place);
}

void go_through(player& self, entrance& way)
{
    pass_doorway(self, way.arrival());
    way.note_use();
}

void say_if_any(const player& self, int line)
{
    if (line != -1)
        draw_npc_text(self, line);
}

void fulfil(int slot, int index)
{
    if (const auto task = quest_objective_at(slot, index))
        task->fulfil();
}

void use_up(item_id item)
{
    inventory_remove_item(item, 1);
    inventory_clean_up_empty_items();
    player_loadout_update();
}

void handle_quest_object(const player& self, int slot, int index)
{
    const auto task = quest_objective_at(slot, index);
    if (!task || !task->objective->is_interaction())
        return;
    const item_id needed = task->objective->item_needed;
    // An item_needed that names no existing item means that nothing is needed: text_if_item is
    // said and nothing is used up. If the player lacks a needed item, the objective stays open and
    // can be tried again.
    if (item_exists(needed) && !inventory_item_exists(needed))
        return say_if_any(self, task->objective->text_if_no_item);
    say_if_any(self, task->objective->text_if_item);
    task->fulfil();
    const bool is_last_quest = task->quest->id == "last_quest";
    if (item_exists(needed))
        use_up(needed);
    if (is_in_hub())  // the loss of the item is saved within seconds, so the objective has to be saved as well
        quest_save();
    if (!is_last_quest)
        return;
    last_quest_npp_switch_checkpoint(slot, index);
    last_quest_npp_doors_update_state();
    // Created where the player stands, so that it is within reach and npp_teleport_back is
    // offered.
    create(kind_by_name("quest_npp_teleport_back_interactable"), self.position());
}

void place_marker(const player& self, int slot, int index)
{
    if (!inventory_item_exists("gps_marker")) {
        draw_npc_text(self, no_marker_line);
        return;
    }
    fulfil(slot, index);
    use_up("gps_marker");
}

// The text of a lab record appears above the record, not above the player.
void inspect(const instance& thing)
{
    static constexpr std::pair<std::string_view, int> lines[] = {{"interact_lab_elevator_room_experiment_1", 221},
        {"interact_lab_elevator_room_experiment_2", 224}, {"interact_lab_elevator_room_experiment_3", 229},
        {"interact_lab_elevator_room_experiment_4", 232}};
    // A kind outside the table shows no text, yet use_thing still counts the code as handled.
    for (const auto& [kind, line] : lines)
        if (is_kind(thing, kind))
            draw_npc_text(thing, line);
}

void hand_over_medkit()
{
    if (prologue_director* const story = the_prologue())
        story->start_timer(10);
}

void pick_up_letter(const instance& lying)
{
    const item_id letter = "letter_mv2";
    // If a copy is already in the inventory or the stash, no second one is added, but the letter
    // on the ground still goes away below. Without space the function returns and the letter
    // stays.
    if (!inventory_item_exists(letter) && !stash_item_exists(letter)) {
        if (!inventory_check_for_space(letter, 1))
            return draw_text_with_box("ui.not_enough_inventory_space");
        if (!inventory_add_item(letter, 1))
            return;
        draw_text_with_box(
            replace_all(language_get_string("ui.popup.item_added_to_inventory"), "[ITEM]", item_get_name(letter)), false);
    }
    interaction_offer& offered = this_room().interactions;
    // The list still names the letter at this point, so its entry goes before the instance does.
    std::erase_if(offered.list, [&](const interaction& entry) { return entry.target == lying.id(); });
    // Keeps the index within the shortened list. Index 2 of three entries becomes 1 when two
    // remain; for an empty list min gives -1 and max brings it back to 0.
    offered.selected = std::max(0, std::min(offered.selected, int(offered.list.size()) - 1));
    destroy(lying);
}

// The codes that act on the thing that was offered. False for others.
bool use_thing(player& self, code what, instance& thing)
{
    // The casts to references throw if the instance has another class, so enter, open_door and
    // lighthouse may be offered only for the classes named here. Some cases destroy the thing, so
    // nothing may use it after the switch.
    switch (what) {
    case code::loot:
        if (!ai_roaming_claim_on_interact(thing, self))
            player_action_open_chest(thing);
        break;
    case code::talk: talk_to(thing); break;
    case code::enter: go_through(self, dynamic_cast<entrance&>(thing)); break;
    case code::open_door: door_open(dynamic_cast<locked_door&>(thing)); break;
    case code::base_module: take_base_output(thing, self.position()); break;
    case code::lighthouse: dynamic_cast<lighthouse&>(thing).switch_on(); break;
    case code::outer_deity: enter_outer_deity(self, thing); break;
    case code::interactable: inspect(thing); break;
    case code::npp_door: npp_doors_try_to_open(thing); break;
    case code::npp_letter: pick_up_letter(thing); break;
    default: return false;
    }
    return true;
}

}

void player_action_interact(player& self, interaction chosen)
{
    // Stash and radio entries have a target too, but use_thing returns false for them and the
    // second switch runs. If the target is gone, a code such as loot also ends in use_hub_device,
    // which ignores it.
    if (instance* const thing = find_instance(chosen.target); thing && use_thing(self, chosen.code, *thing))
        return;
    switch (chosen.code) {
    case code::stash: player_action_open_stash(); break;
    case code::sleep: player_action_open_sleep_screen(); break;
    case code::craft: player_action_open_crafting(); break;
    case code::investigate: fulfil(chosen.quest_slot, chosen.objective); break;
    case code::quest_interact: handle_quest_object(self, chosen.quest_slot, chosen.objective); break;
    case code::mark: place_marker(self, chosen.quest_slot, chosen.objective); break;
    case code::read: draw_npc_text(self, engraving_line); break;
    case code::rip_out:
        draw_npc_text(self, spy_line);
        story_actions_done()[story_spy_mutilated] = true;
        break;
    case code::give_medkit: hand_over_medkit(); break;
    case code::end_rich:
    case code::end_immortal:
    case code::end_peace:
    case code::end_resurrect: end_game_choose(chosen.code); break;
    case code::towards_npp: the_exits().go_to_map(area_id::power_plant, true); break;
    case code::npp_teleport_back:
        // Without a raid map the player stays where he is.
        if (const map_generator* const map = raid_map())
            pass_doorway(self, map->last_quest_npp_teleport_back_position);
        break;
    default: use_hub_device(self, chosen.code);
    }
}

void player_arrive_at(player& self, point place)
{
    // The camera and the aim point follow the new position, so it is set before them.
    self.set_position(place);
    self.can_run_after_exit_building = false;
    player_reset_interactable();  // the list belongs to the place that the player has left
    wake_surroundings(place);
    fog_of_war_rebuild(0);
    camera_jump_to_player();
    player_step_set_aim_point(self);  // the aim point has moved with the view, and gun and body turn to it in this frame
}
