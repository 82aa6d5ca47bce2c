#pragma once
// The facts from which the weights of the tactics are computed. They are collected once for each choice.

namespace ai {

struct execution_record;

enum class spacing_direction { back_off = -1, comfortable = 0, close_in = 1 };

struct situation {
    bool visible = false;
    bool off_screen = false;  // the NPC is outside the screen, and so may not fire at the player
    bool outranged = false;   // the contact is in sight, but beyond the weapon
    bool heard = false;       // the focus is a heard clue
    bool focus_is_clue = false;
    double distance = 0;  // to the focus
    spacing_direction spacing = spacing_direction::comfortable;

    bool in_cover = false, may_move = false;
    bool may_approach = false;  // the NPC pursues this contact, and is outranged or not pinned down
    bool defensive = false;     // it fights alone, and has a fresh defence mode

    double vulnerability = 0, aggression = 0, pressure = 0;  // 0 to 1
};

}

// Also decides whether the NPC pursues the contact, if that is still open.
ai::situation ai_human_situation(ai::execution_record& e, bool off_screen);
