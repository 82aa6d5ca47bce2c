// Screen functions about the log and about the offers of the NPC whom the player talks to.

#include "game_ui/inventory/grid.h"
#include "items/item_definitions.h"
#include "items/loot.h"
#include "quests/quest_database.h"
#include "quests/quest_dialogue.h"
#include "quests/quest_log.h"
#include "quests/quest_texts.h"
#include "ui/building.h"
#include "world/screen_call.h"

namespace {

using entry = class_quest_state;

// Passed to of_entry as a fallback, so rows whose text is shown to the player give this mark where
// no log entry is found, while the other log rows give an empty value.
value placeholder() { return "???"; }

value id_of(const entry& slot) { return slot.id; }
value state_of(const entry& slot) { return slot.state(); }
value name_in(const entry& slot) { return quest_get_name(slot.id); }
value description_in(const entry& slot) { return quest_get_description(slot.id); }
// The slot is handed on by address, which makes the text include progress such as "(3/5)". The
// offer readers further down leave it out, as an offer has no progress yet.
value objectives_in(const entry& slot) { return quest_get_objective_text(slot.id, &slot); }
value full_text_in(const entry& slot) { return quest_get_full_text(slot.id, &slot); }

value no_answer() { return {}; }

// Turns a reader into a screen function at compile time. The first script argument is the number
// of the log entry. When quest_log_entry finds none, Otherwise supplies the answer, so a reader
// can take its slot by reference without a null check.
template <auto Read, value (*Otherwise)() = no_answer> value of_entry(const value&, arguments given)
{
    const entry* const slot = quest_log_entry(argument(given, 0).whole());
    return slot ? value(Read(*slot)) : Otherwise();
}

// Gives the screen an empty value instead of an empty text when there is no such offer.
value id_or_nothing(std::string_view id) { return id.empty() ? value() : value(id); }
// These two wrappers are needed because default arguments aren't part of a function's type:
// of_offer calls Read with the id alone, which the two-parameter text functions wouldn't accept
// through a template argument.
value offered_objectives(std::string_view id) { return quest_get_objective_text(id); }
value offered_full_text(std::string_view id) { return quest_get_full_text(id); }

// An unknown quest gives an empty array, not an empty value. Rewards whose item the database lacks
// are left out, so the array can be shorter than the reward list: three rewards with one unknown
// item give two stacks.
value rewards_as_loot(std::string_view id)
{
    const ref<array> stacks = make_ref<array>();
    if (const quest_def* const quest = quest_definition(id))
        for (const class_quest_reward& reward : *quest->reward)
            if (item_exists_in_db(reward.item))
                stacks->push(class_loot(reward.item, reward.amount).data());
    return stacks;
}

// The counterpart of of_entry for offers: the arguments are the NPC's instance and the index of
// the offer, with -1 as the fallback index. There is no null check here, so Read has to cope with
// an empty id.
template <auto Read> value of_offer(const value&, arguments given)
{
    return Read(npc_dialogue_get_quest_id(argument(given, 0).instance(), argument(given, 1).whole(-1)));
}

value npc_dialogue_get_quest_state(value giver, int index)
{
    if (npc_dialogue_get_quest_id(giver.instance(), index).empty())
        return placeholder();
    const entry* const slot = npc_dialogue_find_slot(giver.instance(), index);
    return slot ? state_of(*slot) : value();
}

// Without a slot this answers false, where the function by index answers with an empty value.
value npc_dialogue_get_quest_state_current()
{
    const entry* const slot = npc_dialogue_current_slot();
    return slot ? state_of(*slot) : value(false);
}

int count_offers(value giver) { return npc_dialogue_get_quest_count(giver.instance()); }

void npc_dialogue_quest_populate_task_rewards(value stacks)
{
    // The cast gives null both when no element is found and when the element is of another class.
    // Either way the call does nothing, as it does for an argument that is no array.
    auto* const grid = dynamic_cast<class_ui_inventory*>(uiFindRelaxed(uiCurrentRoot(), "reward inventory"));
    if (grid && stacks.is_array())
        grid->PopulateTaskRewards(*stacks.as_array());
}

// clang-format off
constexpr ui_exposed_function quest_rows[] = {
    {"QuestLogGetCount",       call<quest_log_get_count>},
    {"QuestLogGetID",          of_entry<id_of>},
    {"QuestLogGetName",        of_entry<name_in, placeholder>},
    {"QuestLogGetState",       of_entry<state_of>},
    {"QuestLogGetDescription", of_entry<description_in, placeholder>},
    {"QuestLogGetObjective",   of_entry<objectives_in, placeholder>},
    {"QuestLogGetFull",        of_entry<full_text_in, placeholder>},
    {"QuestLogGetGiverName",   of_entry<quest_get_giver_name>},
    {"QuestLogGetRemovable",   of_entry<quest_may_be_removed>},
    {"QuestLogRemove",         call<quest_log_remove>},
    {"QuestGetName",           call<quest_get_name>},

    {"NPCDialogueGetQuestCount",                 call<count_offers>},
    {"NPCDialogueGetQuestID",                    of_offer<id_or_nothing>},
    {"NPCDialogueGetQuestName",                  of_offer<quest_get_name>},
    {"NPCDialogueGetQuestDescription",           of_offer<quest_get_description>},
    {"NPCDialogueGetQuestObjective",             of_offer<offered_objectives>},
    {"NPCDialogueGetQuestFull",                  of_offer<offered_full_text>},
    {"NPCDialogueGetQuestRewardsAsLoot",         of_offer<rewards_as_loot>},
    {"UiQuestBuildRewardsText",                  of_offer<quest_build_rewards_text>},
    {"NPCDialogueGetQuestState",                 call<npc_dialogue_get_quest_state>},
    {"NPCDialogueGetQuestStateCurrent",          call<npc_dialogue_get_quest_state_current>},
    {"NPCDialogueGetQuestStateCurrentActive",    call<npc_dialogue_get_quest_state_current_is_active>},
    {"NPCDialogueGetQuestStateCurrentCompleted", call<npc_dialogue_get_quest_state_current_is_completed>},
    {"NPCDialogueQuestPopulateTaskRewards",      call<npc_dialogue_quest_populate_task_rewards>},
    {"NPCDialogueQuestAccept",                   call<npc_dialogue_quest_accept>},
    {"NPCDialogueQuestTurnIn",                   call<npc_dialogue_quest_turn_in>},
};
// clang-format on

}

// The rows have static storage duration, so a table that refers to them stays valid for the whole
// run.
function_table quest_screen_functions() { return quest_rows; }
