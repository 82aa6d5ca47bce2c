/*
 * Defines the game's own speakers as constant tables and evaluates the story conditions that those
 * tables refer to. A speaker row names its fixed choices, which are looked up in the prompt rows,
 * and says how many numbered questions it has. Two further tables add choices and questions to a
 * speaker under a story_fact. The tables hold no state and don't evaluate the facts:
 * story_fact_holds() reads quests, story actions, inventory and wishes at the moment of the call,
 * and its callers decide how long to keep the result.
 */
#include "dialogue/speaker_table.h"

#include "dialogue/end_game.h"
#include "dialogue/story_actions.h"
#include "inventory/inventory.h"
#include "quests/quest_state.h"

#include <algorithm>

namespace {

using enum speaker_row::trait;
using enum story_fact;

// clang-format off
constexpr speaker_row speakers[] = {
    {"leader_faction1", gives_quests, 7, "back question task", 2},
    {"trader_faction1", trades, 0, "back question trade", 0},
    {"leader_faction2", 0, 2, "back ask_about_faction task second_task", 4},
    {"trader_faction2", trades, 2, "back trade", 0},
    {"crimson_trader_bunker", trades, 2, "back trade", 0},
    {"bar", trades | gives_quests, 15, "back question task trade barman_refill free_equipment", 6, "first_step_1"},
    {"engineer", gives_quests, 2, "plain_bye plain_question plain_task plain_barter plain_repair", 1},
    {"medic", trades, 15, "back question trade repair_armor heal", 3},
    {"the_networker", trades | gives_quests, 15, "back question task", 1, "daily_quest_0 daily_quest_1 daily_quest_6 daily_quest_7"},
    {"random_trader", trades, 5, "plain_bye plain_question plain_task plain_trade", 1, "", "s_pg1_idle", "s_pg1_run"},
    {"quest_dealer", trades | no_greeting, 0, "plain_bye plain_question plain_task", 2},
    {"leader_crimson_base", trades | gives_quests, 10, "back question task", 5},
    {"forest_trader", gives_quests | no_greeting, 1, "back question task", 3, "igor_supplies"},
    {"junk_trader", gives_quests, 1, "bye_mr_junk question task trade", 5, "mr_junk_ring"},
    {"unknown_sewer", gives_quests, 5, "back question task", 4, "the_psy_helmet_1"},
    {"scientist_cristallo_viola", wanders, 1, "back question", 1},
    {"green_army_vicino_branda_elicottero", wanders, 1, "back tell_me", 1},
    {"hunter_neutral", wanders, 1, "back tell_me", 0},
    {"guy", wanders, 1, "back tell_me", 0, "", "s_pg1_idle"},
    {"guide", 0, 0, "back question", 5},
    {"capotreno", 0, 1, "back question train_skin choose_map", 3},
    {"tovmark", 0, 0, "back tell_me", 1},
    {"green_army_soldier1", wanders, 1, "back tell_me", 1},
    {"green_army_quest_swamp_leader", 0, 1, "back question", 2},
    {"green_army_guardia_ingresso", 0, 0, "back question", 2},
    {"guardia_ingresso_1", 0, 0, "back question", 3},
    {"guardia_ingresso_2", 0, 0, "back question", 3},
    {"guardia_iniziale", 0, 0, "back question", 1},
    {"guardia_iniziale_posso_passare", 0, 0, "back", 0},
    {"guardia_crimson_base", 0, 0, "back question", 1},
    {"crimson_soldier", 0, 1, "back question task", 3},
    {"standard_no_question", 0, 1, "back question task", 0},
    {"mercenary", 0, 1, "plain_bye plain_question plain_task", 3},
    {"scientist", 0, 1, "back question", 3},
    {"guy2", wanders, 1, "plain_bye plain_question", 1, "", "s_guy2_idle", "s_guy2_move"},
    {"guy3", wanders, 1, "plain_bye plain_question", 1, "", "s_guy3_idle", "s_guy3_move"},
    {"tutorial_npc", trades, 0, "back trade", 0},
};

// Speakers refer to a row by `name`, while the screen receives `type` and `label`. That lets
// "back" and "bye_mr_junk" share one effect with different words. The "plain_" rows have an empty
// type, so the screen can't tell them apart by type. Names have to be unique, because a search
// stops at the first match.
constexpr prompt_row prompts[] = {
    {"back", "back", "npc.interaction.bye"},
    {"bye_mr_junk", "back", "npc.interaction.bye_mr_junk"},
    {"question", "question", "npc.interaction.i_want_to_know_something"},
    {"tell_me", "question", "npc.interaction.tell_me_something"},
    {"ask_about_faction", "question", "npc.interaction.tell_me_more_about_your_faction"},
    {"task", "task", "quest.task"},
    {"second_task", "task", "npc.interaction.anything_off_the_books"},
    {"trade", "trade", "npc.trade.trade"},
    {"barman_refill", "barman_refill", "npc.interaction.refill_hunger_and_thirst"},
    {"free_equipment", "free_equipment", "npc.interaction.i_need_some_equipment"},
    {"heal", "heal", "npc.interaction.heal_me"},
    {"repair_armor", "repair_armor", "npc.interaction.repair_armor"},
    {"choose_map", "choose_map", "npc.interaction.i_want_to_leave"},
    {"train_skin", "train_skin", "npc.interaction.train_type"},
    {"plain_bye", "", "npc.interaction.bye"},
    {"plain_question", "", "npc.interaction.i_want_to_know_something"},
    {"plain_task", "", "quest.task"},
    {"plain_trade", "", "npc.trade.trade"},
    {"plain_barter", "", "npc.interaction.barter_and_crafting"},
    {"plain_repair", "", "npc.interaction.repair_equipment"},
};

// Rows of the same speaker appear in the dialogue in this order. The first row for "bar" has no
// label and thus uses "speaker.bar.give_prologue_letter_to_barman" as its text, with "_answer"
// added for the reply. A choice with `always` belongs here rather than among the fixed ones when
// it needs such a reply, since fixed choices have none. The "trade" row of "unknown_sewer" depends
// on the same fact that makes this speaker a trader in speaker_of_game(); keep the two in step.
constexpr story_prompt_row story_prompts[] = {
    {"leader_faction1", "join_ga", green_army_recruits, "npc.interaction.join_green_army"},
    {"leader_faction1", "spoke_with_artemovich_after_took_eyes", spy_report_due},
    {"leader_faction1", "ga_risposta_cc_bunker", crimson_bunker_news_due},
    {"bar", "give_prologue_letter_to_barman", carries_letter},
    {"bar", "speak_barman_horizon_faction", bridge_open},
    {"bar", "speak_barman_after_machinery", machinery_done},
    {"leader_crimson_base", "join_cc", crimson_recruits, "npc.interaction.join_crimson_corporation"},
    {"leader_crimson_base", "cc_spoke_after_port_quest", port_talk_due},
    {"forest_trader", "speak_with_igor_during_old_man_quest_1", hunts_igor_as_friend},
    {"forest_trader", "speak_with_igor_during_old_man_quest_2", hunts_igor_as_stranger},
    {"unknown_sewer", "speak_unknown_after_quest_revelations", revelations_done},
    {"unknown_sewer", "trade", secret_wish_made, "npc.trade.trade", true},
    {"capotreno", "go_to_npp", last_quest_under_way, "npc.interaction.conductor_go_to_npp", true},
    {"guardia_crimson_base", "enter_cc_base", always, "npc.interaction.pay_5000_roubles_to_pass"},
};

// These follow the numbered questions, so their positions depend on what holds. The medic has 3
// fixed ones at positions 0 to 2; "professor" is at 4 when "crystal" is there too, and otherwise
// at 3. Each name also needs a text under "answer_NAME".
constexpr story_question_row story_questions[] = {
    {"leader_faction1", "orel", orel_alive},
    {"medic", "crystal", crystal_sought},
    {"medic", "professor", crystal_scientist_met},
};
// clang-format on

}

// Has no side effects, so it can be asked at any time and in any order. A new fact needs a case
// here; without one it would count as false and its rows would never show.
bool story_fact_holds(story_fact fact)
{
    const auto& done = story_actions_done();
    switch (fact) {
    case always: return true;
    case green_army_recruits: return quest_is_complete("missing_group_2");
    case crimson_recruits: return quest_is_complete("document_village_2");
    // True between two story actions: the first opens the choice and the second, set from the
    // dialogue screen, closes it.
    case spy_report_due: return done[story_spy_mutilated] && !done[story_spy_reported];
    case crimson_bunker_news_due: return done[story_crimson_bunker_offered] && !done[story_crimson_bunker_taken];
    case port_talk_due: return quest_is_complete("new_arrivals") && !done[story_port_discussed];
    // True from the start, also before the quest has been taken, and false for good only once it
    // is complete.
    case orel_alive: return !quest_is_complete("kill_orel");
    case carries_letter: return inventory_item_exists("prologue_letter");
    case bridge_open: return quest_is_complete("bridge_to_zazuz");
    case machinery_done: return quest_is_complete("machinery");
    // Covers the time between two quests: false before "laboratory_document" is complete, and
    // false again after "the_crystal" is.
    case crystal_sought: return quest_is_complete("laboratory_document") && !quest_is_complete("the_crystal");
    case crystal_scientist_met: return done[story_crystal_scientist_met];
    // This fact and the next split one situation in two. While "old_man" is active exactly one of
    // them is true, depending on "igor_supplies", so the trader never has both choices or neither.
    case hunts_igor_as_friend: return quest_is_active("old_man") && quest_is_complete("igor_supplies");
    case hunts_igor_as_stranger: return quest_is_active("old_man") && !quest_is_complete("igor_supplies");
    case revelations_done: return quest_is_complete("revelations");
    case secret_wish_made: return end_game_has_wished(enum_p_int::end_leave);
    // The choice disappears as soon as the tasks are done, even while the quest still counts as
    // active.
    case last_quest_under_way: return quest_is_active("last_quest") && !quest_tasks_done("last_quest");
    // Not a fact but the number of facts. It is listed, with no default case, so that compilers
    // can warn when a new fact lacks its case.
    case story_fact::count: break;
    }
    return false;
}

// The spans refer to constant arrays with static storage, so pointers to their rows stay valid for
// the whole run.
std::span<const speaker_row> speaker_rows() { return speakers; }
std::span<const prompt_row> prompt_rows() { return prompts; }
std::span<const story_prompt_row> story_prompt_rows() { return story_prompts; }
std::span<const story_question_row> story_question_rows() { return story_questions; }
