#include "dialogue/speakers.h"

#include "core/log.h"

bool npc_dialogue_has_content(const npc&)
{
    NOT_BUILT("talks");
    return false;
}

void lista_text() { NOT_BUILT("talks"); }
void lista_npc_text() { NOT_BUILT("talks"); }

bool speaker_is_trader(key)
{
    NOT_BUILT("the tables of speakers");
    return false;
}

bool speaker_is_quest_giver(key)
{
    NOT_BUILT("the tables of speakers");
    return false;
}

int speaker_quest_max(key)
{
    NOT_BUILT("the tables of speakers");
    return 0;
}

value speaker_quest(key)
{
    NOT_BUILT("the tables of speakers");
    return {};
}
