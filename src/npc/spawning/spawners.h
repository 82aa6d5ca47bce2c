#pragma once
// The markers by which rooms and templates bring NPCs. Who comes stands in the tables of spawners.cpp.

#include "worldgen/objects/decor.h"

// By chance one enemy, in raids only; then it goes.
class enemy_spawner : public instance {
public:
    void on_create() override;
    void on_timer(int) override { destroy(id()); }
};

// A pack of some size, in any room. It stays.
class den : public instance {
public:
    void on_create() override;
};

// Somebody or something that is there only while the story stands at a certain point.
class story_spawner : public instance {
public:
    void on_create() override;
    void on_timer(int) override;
};

// In the medic's bed: groans, and makes way for the wounded of the helicopter.
class patient : public decor {
public:
    enum timer { timer_groan = 3, timer_make_way };

    void on_create() override;
    void on_timer(int number) override;
};
