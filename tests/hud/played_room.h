#pragma once
// Rooms for the tests of the HUD, and what a player reads in them.

#include "engine/graphics/recording.h"
#include "engine/input/input_feed.h"
#include "gunnery.h"
#include "player/player.h"
#include "scene.h"
#include "survey.h"
#include "world/families.h"

#include <algorithm>

// A wall stands between the player and 'b'.
struct yard : scene {
    yard()
        : scene(R"(
            ##########################################
            #........................................#
            #........................................#
            #..................#.....................#
            #.............b....#..P....a.............#
            #..................#.....................#
            #........................................#
            ##########################################)")
    {
        record_drawing(true);
        step(30);
    }
    ~yard() { record_drawing(false); }
};

// The forest without anybody in it, and the player off the train.
struct empty_forest : map_survey {
    empty_forest()
    {
        build(area_id::forest, 1);
        go_in();
        destroy_all(family::npc_parent, farewell::quiet);
        step(5);
        press(keys::space);  // skips the ride
        until([] { return player_local_state_is(player_state::move); }, 3000);
        destroy_all(kind_by_name("train"));
        record_drawing(true);
        step(30);
    }
    ~empty_forest() { record_drawing(false); }

    void take_pad()
    {
        feed_pad(0, true);
        press(pad_button::up);
    }
};

inline const drawn* find_drawn(std::string_view part_of_name)
{
    const auto found = std::ranges::find_if(recorded(), [&](const drawn& d) { return d.name.find(part_of_name) != d.name.npos; });
    return found == recorded().end() ? nullptr : &*found;
}

inline int count_drawn(std::string_view sprite, int frame)
{
    return int(std::ranges::count_if(recorded(), [&](const drawn& d) { return d.name == sprite && int(d.frame) == frame; }));
}
