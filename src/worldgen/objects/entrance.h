#pragma once

#include "engine/world/instance.h"

#include <string>

// A way from one place to another in the same room: into a house, out of the bunker.
class entrance : public instance {
public:
    void on_create() override;
    static void list_fields(field_table& fields);

    bool leads_somewhere() const { return tele_x != 0 || tele_y != 0; }
    point arrival() const;      // where a player who goes through it comes out
    virtual void note_use() {}  // the player has gone through it

    double tele_x = 0, tele_y = 0;  // where it leads; 0, 0 is nowhere yet
    std::string custom_text;        // instead of "Enter"
};

// Two of one kind lead to each other.
class paired_entrance : public entrance {
public:
    void on_create() override;
    void on_timer(int number) override;

protected:
    enum timer { timer_pair, timer_end_game };
};

// The way from the city's headquarters to the power plant, which is closed once the story has ended.
class way_to_the_plant : public paired_entrance {
public:
    void on_create() override;
    void on_timer(int number) override;
};

// One of the three ways into the city. Taking one closes them all.
class city_start : public paired_entrance {
public:
    void on_step() override;
    void note_use() override;
};

bool& city_map_started();  // the player has taken one of them
