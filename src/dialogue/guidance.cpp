#include "dialogue/guidance.h"

#include "core/log.h"

void save_ftue() { NOT_BUILT("first steps"); }
void ftue_first_departure() { NOT_BUILT("first steps"); }
