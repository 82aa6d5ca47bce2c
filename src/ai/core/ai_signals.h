#pragma once
// What shots, hits and flashes tell the AI, and what they ask of it.

#include "core/geometry.h"
#include "core/value.h"

class instance;
class npc;

struct ai_contact {
    instance_id target;  // none while its knowledge is not valid
    bool visible = false;
};
ai_contact ai_human_contact(const npc& self);  // of an NPC that a behaviour tree drives

void ai_hunter_confirm_hit(instance_id hunter, const instance& player, double damage);
