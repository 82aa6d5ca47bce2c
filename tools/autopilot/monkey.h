#pragma once
// Presses keys and buttons at random, in the hub and on every map. Now and then it is put beside somebody or something, as
// chance alone would never find them.

#include "autopilot.h"

#include "core/random.h"

class monkey : public autopilot {
public:
    explicit monkey(std::uint32_t seed);

    // Throws `fatal_error` when the player is left in a state that no key leads out of.
    void play(int frames);

    int frames_played = 0;                 // at random; those that lead back on foot and onto maps don't count
    std::map<std::string, int> frames_in;  // by room and by the player's state

private:
    void twitch();
    void leave_pause();
    void let_go();
    void jump();
    void get_back_on_foot();
    void move_on();

    random_source dice_;
};
