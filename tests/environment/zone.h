/*
 * A fresh save is led through the menu to the hub room, and tests call the rest from there.
 * go_on_raid starts in that room, waits out map generation and then removes other characters and
 * the train. set_weather changes the forecast of the map that is current at the time, so it
 * belongs after the trip to that map.
 */
#pragma once
// A new game that can go on raids, sleep and have the weather that a test asks for.

#include "environment/time/time_played.h"
#include "environment/weather/forecast.h"
#include "environment/weather/weather_runtime.h"
#include "game/raid/departure.h"
#include "game/saves/save_slots.h"
#include "player/camera.h"
#include "player/player.h"
#include "running_game.h"
#include "world/families.h"
#include "world/seeds.h"
#include "worldgen/free_spot.h"
#include "worldgen/map_generator.h"

#include <doctest/doctest.h>

struct zone : running_game {
    explicit zone(display_mode display = display_mode::recorded) : running_game(display)
    {
        enter_menu();
        saveslot_new();
        REQUIRE(reach(hub_room));
        step(20);
    }

    // The player stands on open ground, alone.
    void go_on_raid()
    {
        // The seed has to be in place before the trip starts, so that the raid can be built from
        // it.
        set_next_raid_seed(7);
        go_to_map(area_id::forest);
        REQUIRE(reach(raid_room));
        REQUIRE(until([] { return raid_map()->state == map_generator::waiting_for_player; }));
        // The generator now stands in waiting_for_player, and the raid becomes playable after this
        // key.
        press(keys::space);
        REQUIRE(until(raid_is_playable));
        destroy_all(family::npc_parent, farewell::quiet);
        destroy_all(kind_by_name("train"), farewell::quiet);
        local_player()->state = player_state::move;
        // Without a free spot the player stays where the raid put him.
        if (const auto spot = get_random_free_spot())
            local_player()->set_position({spot->x, spot->y});
        camera_set_mode(camera_mode::player);
        camera_jump_to_player();
        step(30);
    }

    static void set_weather(const char* type, double temperature = 15)
    {
        weather_map_forecast& forecast = *weather_find_map(weather_current_map());
        // The whole forecast gets one value, so the result doesn't depend on which entry is read.
        forecast.weather_type.fill(key(type));
        forecast.temperature.fill(temperature);
        weather_transition();
    }
};
