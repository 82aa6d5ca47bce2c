#include "dialogue/end_game.h"

#include "core/log.h"
#include "foundation/save_database.h"

int& end_game_choice()
{
    static int choice = -1;                        // of the slot being played
    return choice;
}

void load_end_game_choice()
{
    end_game_choice() = db_read_ext("general", "end_game_choice", "choice", -1).whole(-1);
}

void end_game_finish_credits() { NOT_BUILT("the end of the story"); }
