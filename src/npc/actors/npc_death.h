#pragma once

class npc;

void npc_die(npc& self);  // plays the death cry, marks it dead in the roster, tells mods, and destroys it

// Tells others that an NPC is gone: its allies, the NPCs that searched for it, and the quest of which it was a target.
void npc_make_loss_known(const npc& gone);
