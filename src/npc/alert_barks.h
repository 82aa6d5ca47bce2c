#pragma once
// Whether people call out what they see. Each slot has its own answer.

bool npc_bark_get();
void npc_bark_set(bool on);  // and stores it in the slot
void npc_bark_load();        // from the slot; on when it does not say
void npc_bark_reset();       // on, as long as no slot is played
