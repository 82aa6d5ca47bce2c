#pragma once

// A slot's file is outside input. After its migrations this brings numbers back into their ranges, replaces an unknown loadout,
// and moves stacks that lie where they can't to a free place. It never takes an item away.
void repair_slot();
