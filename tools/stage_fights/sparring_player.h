#pragma once
// A player for people to fight against, by keys and mouse. It fires, reloads, dresses its wounds, ducks behind cover and is
// flashed now and then, but never dies.

#include "ai/profile/random_stream.h"
#include "engine/space/paths.h"

class npc;
class player;

enum class sparring_style {
    stands_its_ground,
    ducks,       // in and out of cover
    slips_away,  // after one exchange of fire, and keeps still
};

class sparring_player {
public:
    sparring_player(sparring_style style, std::uint32_t seed);  // arms the local player
    ~sparring_player();                                         // lets go of the keys

    void play();  // before each frame

private:
    void shoot_at(const player& self, const npc& enemy);
    void choose_next_move(const player& self, const npc& enemy);
    bool set_out(const player& self, const npc& enemy, bool to_hide, double farthest);
    void walk(const player& self);

    sparring_style style_;
    ai::random_stream rng_;
    int frame_ = 0, next_move_ = 200;
    bool hides_ = false;
    path way_;
    int waypoint_ = 0;
};
