#include "dialogue/end_game.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "dialogue/story_actions.h"
#include "engine/input/input.h"
#include "foundation/save_database.h"
#include "game/saves/hub_savers.h"
#include "game_ui/hud/speech_text.h"
#include "player/player.h"
#include "progression/achievements.h"
#include "progression/perks.h"
#include "quests/factions.h"
#include "quests/quest_state.h"

namespace {

struct end_game_state {
    int choice = -1;
};
slot_state<end_game_state> state;

struct typed_word {
    std::string end_game_text;
    bool end_game_good_done = false;
};
room_state<typed_word> typed;

constexpr std::string_view code_word = "QUORVEN";
constexpr int granted_line = 261, code_word_line = 281;
constexpr double riches = 100000000, best_standing = 1000;

void record_choice(enum_p_int choice, int answer_line)
{
    end_game_choice() = static_cast<int>(choice);
    end_game_save_choice();
    draw_npc_text(kind_by_name("quest_end_game"), answer_line);
    end_game_delete_choices();
}

}

int& end_game_choice() { return state->choice; }

void load_end_game_choice()
{
    end_game_choice() = db_read_ext("general", "end_game_choice", "choice", -1).whole(-1);
    if (end_game_choice() == static_cast<int>(enum_p_int::end_leave))
        shadowofzazuz_achievement();
}

void end_game_finish_credits() { NOT_BUILT("the end of the story"); }
void end_game_create_credits() { NOT_BUILT("the end of the story"); }
void end_game_boss_transition_spawn() { NOT_BUILT("the end of the story"); }
void end_game_boss_transition_start_dialogue() { NOT_BUILT("the end of the story"); }
void player_quest_trigger_end_game() { NOT_BUILT("the end of the story"); }

void end_game_choose(enum_p_int wish)
{
    record_choice(wish, granted_line);
    switch (wish) {
    case enum_p_int::end_peace:
        for (const faction_id other : {factions::green_army, factions::crimson, factions::loners, factions::scientists})
            faction_set_rep(factions::player, other, best_standing);
        break;
    case enum_p_int::end_rich:
        if (player* const who = local_player())
            who->player_money = riches;
        break;
    case enum_p_int::end_immortal: skill_hunter_grant(key("immortal")); break;
    case enum_p_int::end_resurrect:
        story_actions_done()[story_junk_trader_killed] = story_actions_done()[story_forest_trader_killed] = false;
        save_unique_action();
        break;
    default: break;
    }
}

void end_game_listen_for_code_word()
{
    if (typed->end_game_good_done || !quest_is_complete("revelations"))
        return;
    for (const char letter : code_word)
        if (key_pressed(letter))
            typed->end_game_text += letter;
    if (typed->end_game_text.find(code_word) == std::string::npos)
        return;
    typed->end_game_good_done = true;
    shadowofzazuz_achievement();
    record_choice(enum_p_int::end_leave, code_word_line);
}

void end_game_save_choice() { db_write_ext("general", "end_game_choice", "choice", end_game_choice()); }
void end_game_delete_choices() { destroy_all(kind_by_name("interact_end_game_options")); }
