#pragma once
// Whom a monster hunts.

class instance;
class npc;

instance* find_target_for_mutant(npc& self, double radius);
