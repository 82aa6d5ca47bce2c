#pragma once
// Small objects from templates and tables whose work is done when they are created.

#include "worldgen/objects/decor.h"

// The kinds `rad_25` to `rad_200`. Each adds the radiation of its decor row to the map and then ends; the radiation stays.
class radiation_source : public decor {
public:
    void on_create() override;
    void on_timer(int number) override;

private:
    static constexpr int timer_end = first_free_timer;
};

// Becomes the field that its name says. If the name ends in "_chance", that only happens now and then.
class anomaly_spawner : public instance {
public:
    void on_create() override;
    void on_timer(int) override { destroy(id()); }
};

// Creates the weather station as soon as the player has installed the weather kit.
class weather_station_spawner : public instance {
public:
    void on_create() override { set_timer(0, 1); }
    void on_timer(int) override;
};

// The irradiated tree, with its zombies.
class tree_special : public decor {
public:
    void on_create() override;
    void on_step() override;
};
