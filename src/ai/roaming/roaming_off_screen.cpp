#include "ai/roaming/roaming_off_screen.h"

#include "core/log.h"

bool ai_roaming_is_running()
{
    NOT_BUILT("roaming groups: the older rules move and fight for them meanwhile");
    return false;
}

double ai_roaming_offscreen_distance(int, npc&)
{
    NOT_BUILT("roaming groups");
    return 0;
}

void ai_roaming_walk_offscreen(npc&, int, double) { NOT_BUILT("roaming groups"); }
void ai_roaming_offscreen_fight(int, const rectangle&) { NOT_BUILT("roaming groups"); }
