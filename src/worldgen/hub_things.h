#pragma once

#include "engine/instance.h"

// What belongs to the bunker and its yard alone. Nothing of it moves by itself.
class hub_thing : public instance {
public:
    void on_create() override { set_frame_speed(0); }
};

// The sign above the way out, which lights up for whoever stands below it.
class hub_exit_sign : public hub_thing {
public:
    void on_step() override;
};

// Opens before whoever comes near, and shuts behind him.
class hub_main_door : public hub_thing {
public:
    void on_step() override;
};
