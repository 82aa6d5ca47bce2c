#pragma once

#include "engine/world/instance.h"

// The base of things that stand only in the bunker and its yard. Their sprites are not animated by themselves.
class hub_thing : public instance {
public:
    void on_create() override { set_frame_speed(0); }
};

// The sign above the way out, which lights up while the player stands below it.
class hub_exit_sign : public hub_thing {
public:
    void on_step() override;
};

// Opens when the player comes near, and shuts again afterwards.
class hub_main_door : public hub_thing {
public:
    void on_step() override;
};
