#include "dialogue/guidance.h"

#include "core/log.h"

void initialise_ftue() { NOT_BUILT("first steps"); }
void player_step_ftue() { NOT_BUILT("first steps"); }
void ftue_talking_to_npc(const npc&) { NOT_BUILT("first steps"); }
void save_ftue() { NOT_BUILT("first steps"); }
void ftue_first_departure() { NOT_BUILT("first steps"); }
