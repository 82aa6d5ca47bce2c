#pragma once
// A small played room for tests and benchmarks: walls from a text map, the player, the camera and the room's controllers, at
// noon, with a fixed seed and the real game data. It is the test room, so it is neither the hub nor a raid.
//
//     scene room(R"(
//         ########
//         #P..=.a#
//         ########)");
//     instance& wolf = room.put("enemy_wolf_brown", 'a');
//     room.step(60);
//
// A character is a cell of 16 px: '#' a wall, '=' one that can be seen through, 'P' the player; others are free and name a place.

#include "running_game.h"

#include <cstdint>
#include <map>
#include <string_view>

class scene : public running_game {
public:
    explicit scene(std::string_view map, std::uint32_t seed = 1, display_mode display = display_mode::recorded);

    void begin_anew();  // a new game in the same room; far quicker than a new scene

    point place(char mark) const { return places_.at(mark); }  // the middle of its cell
    instance& put(std::string_view kind, char mark) const;

private:
    std::map<char, point> places_;
    int room_ = 0;
};
