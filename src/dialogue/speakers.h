#pragma once

void lista_text();      // the dialogue tables of all speakers
void lista_npc_text();  // lines above people's heads
