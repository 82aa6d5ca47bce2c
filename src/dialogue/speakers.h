#pragma once

#include "core/value.h"

class npc;

bool npc_dialogue_has_content(const npc& speaker);  // more to offer than a way back

void lista_text();      // the dialogue tables of all speakers
void lista_npc_text();  // lines above people's heads

// By speaker id; "no_speaker" is none of these.
bool speaker_is_trader(key speaker);
bool speaker_is_quest_giver(key speaker);
int speaker_quest_max(key speaker);  // places for offers
value speaker_quest(key speaker);    // the ids of the first offers
