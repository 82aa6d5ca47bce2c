#include "quests/daily_quests.h"

#include "core/log.h"

void generate_dailies() { NOT_BUILT("daily quests"); }
void lista_quest() { NOT_BUILT("the numbered quests of older saves"); }
