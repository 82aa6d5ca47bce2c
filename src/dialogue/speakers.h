#pragma once

class npc;

bool npc_dialogue_has_content(const npc& speaker);  // more to offer than a way back

void lista_text();      // the dialogue tables of all speakers
void lista_npc_text();  // lines above people's heads
