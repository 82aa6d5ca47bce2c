#pragma once
// The code of shots and hits asks the AI what a person sees, and tells a hunter that it has hit.

#include "core/geometry.h"
#include "core/value.h"

class instance;
class npc;

struct ai_contact {
    instance_id target;  // none while the NPC has no contact
    bool visible = false;
};
ai_contact ai_human_contact(const npc& self);  // of an NPC that a behaviour tree drives

void ai_hunter_confirm_hit(instance_id hunter, const instance& player, double damage);
