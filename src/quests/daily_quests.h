#pragma once

void generate_dailies();  // unless the slot has today's
void lista_quest();       // the numbered quests of older saves
