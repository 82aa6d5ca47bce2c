#pragma once
// The pressure on an NPC says how hard it is being shot at, from 0 to 1. Hits and
// near misses raise it, and it falls evenly with time.

#include "ai/core/bridge.h"

namespace ai {
struct execution_record;
}

// Each of these first lets the pressure in the record fade for the time since the last call.
double ai_human_pressure(ai::execution_record& e);
bool ai_human_pressure_high(ai::execution_record& e);  // then it neither approaches nor covers others
void ai_human_pressure_add(ai::execution_record& e, const ai::hostile_event& event, double age, bool hit);
double ai_human_aggression(ai::execution_record& e);  // 0 to 1: the trait, more when the target looks weak, less under pressure
