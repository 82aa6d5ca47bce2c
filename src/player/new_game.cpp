#include "player/new_game.h"

#include "core/log.h"

void player_init_new_game_items() { NOT_BUILT("starting items"); }
void player_init_event_items() { NOT_BUILT("seasonal items"); }
void player_init_new_game_skills() { NOT_BUILT("starting skills"); }
void player_init_new_game_base() { NOT_BUILT("starting base"); }
