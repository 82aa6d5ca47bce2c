#pragma once

void lista_text();                                 // who says what in a talk
void lista_npc_text();                             // lines above people's heads
