#include "dialogue/end_game.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "foundation/save_database.h"

namespace {

struct end_game_state {
    int choice = -1;
};
slot_state<end_game_state> state;

}

int& end_game_choice() { return state->choice; }

void load_end_game_choice() { end_game_choice() = db_read_ext("general", "end_game_choice", "choice", -1).whole(-1); }

void end_game_finish_credits() { NOT_BUILT("the end of the story"); }
void end_game_create_credits() { NOT_BUILT("the end of the story"); }
void end_game_boss_transition_spawn() { NOT_BUILT("the end of the story"); }
void end_game_boss_transition_start_dialogue() { NOT_BUILT("the end of the story"); }
