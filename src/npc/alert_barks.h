#pragma once
// The setting that lets people call out what they see. Urgent warnings don't depend on it. Each slot has its own.

bool npc_bark_get();
void npc_bark_set(bool on);  // and stores it in the slot
void npc_bark_load();        // from the slot; on when the slot has no such setting
void npc_bark_reset();       // switches it on, for as long as no slot is played
