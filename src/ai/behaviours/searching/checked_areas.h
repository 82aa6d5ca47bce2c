#pragma once
// The places that an NPC or its mates have looked into since the player was last seen. For as long as they are remembered, a
// squad does not inspect one corner twice.

#include "ai/perception/sight.h"

namespace ai {

struct checked_area {
    handle<> target;
    point place;
    double radius = 0;  // 0 when the NPC saw only the point itself
    // How the place was seen: from where, in which direction, with which view, when and by whom.
    point eye;
    double direction = 0;
    ai::view view;
    int frame = 0;
    handle<> owner;
    bool shared = false;  // a copy from a mate
    double lifetime = 0;  // seconds
};

}

bool ai_investigation_fresh(const ai::execution_record& e, const ai::checked_area& area);
bool ai_investigation_checked(const ai::execution_record& e, point place);
bool ai_investigation_check(ai::execution_record& e, point place);  // looks there now; true when that was recorded
void ai_investigation_share(const ai::execution_record& sender, ai::execution_record& receiver);
