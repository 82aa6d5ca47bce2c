#pragma once
// Markers in rooms and templates that create NPCs. The tables of spawners.cpp say which ones.

#include "worldgen/objects/decor.h"

// Creates an enemy or a group of them, by chance and in raids only. Then the marker disappears.
class enemy_spawner : public instance {
public:
    void on_create() override;
    void on_timer(int) override { destroy(id()); }
};

// Creates a pack: beasts in any room, but soldiers and bandits only in raids. The marker stays.
class den : public instance {
public:
    void on_create() override;
};

// Creates somebody or something that is there only in a certain part of the story.
class story_spawner : public instance {
public:
    void on_create() override;
    void on_timer(int) override;
};

// The patient in the medic's bed, who groans from time to time. While the wounded of the helicopter are in the hub, one of them
// has the bed instead.
class patient : public decor {
public:
    enum timer { timer_groan = 3, timer_make_way };

    void on_create() override;
    void on_timer(int number) override;
};
