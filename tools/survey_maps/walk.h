#pragma once
// The places that the player's body can get to on a built map: on foot, through
// entrances, and through the doors that have been opened.

#include "core/geometry.h"
#include "core/grid.h"
#include "worldgen/objects/entrance.h"

#include <vector>

class map_generator;

std::vector<const entrance*> all_entrances();

class walk {
public:
    // Barriers that the story takes away count as gone. The void between interiors stops nobody, as in the game.
    explicit walk(const map_generator& map);

    void open_door(const instance& door);
    void set_out_from(point start);
    void go_on();  // after a door was opened

    bool comes_within(double pixels, point place) const;

private:
    enum class mark : char { unseen, blocked, reached };

    void block(const rectangle& box);
    bool spread_from(point start);

    grid<mark> places_;
    std::vector<rectangle> barriers_;
    std::vector<point> opened_;
};
