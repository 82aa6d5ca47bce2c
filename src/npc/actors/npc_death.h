#pragma once

class npc;

void npc_die(npc& self);  // cry, blood, roster and the event for mods; then it is destroyed

// What its going means to the others: allies, those who searched for it, and the contract on its head.
void npc_make_loss_known(const npc& gone);
