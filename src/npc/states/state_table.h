#pragma once
// Each state is a function that runs once a frame; it leads to another by assigning `state`. A file of states ends with its rows,
// and state_table.cpp lists the files.

#include "npc/data/npc_states.h"

#include <span>

class npc;

struct npc_state_row {
    npc_state state;
    void (*step)(npc& self);
};
using npc_state_rows = std::span<const npc_state_row>;

npc_state_rows post_states();     // traders, guards and others who keep their place
npc_state_rows leisure_states();  // strolling, eating, working
npc_state_rows fight_states();
npc_state_rows mutant_states();
npc_state_rows wraith_states();
npc_state_rows wolf_states();
npc_state_rows animal_states();

void npc_run_state(npc& self);  // a state without a row stops the game
