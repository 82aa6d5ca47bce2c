#pragma once

#include "engine/world/instance.h"
#include "items/item_id.h"

// The body that the local player walks around in.
class player : public instance {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_step() override;
    void on_draw() const override;

    double hp_max = 100, hp = 100, stamina_max = 100, wound = 0;
    double hp_max_total = 100;  // with skills and injections
    double fatigue = 100, energy = 90, thirst = 90, radiation_accumulata = 0, bleed = 0;
    double player_money = 8000;
    double player_weight = 0, max_weight = 0;  // kg carried, and the limit
    int weapon_slot_now = 1;                   // 1 or 2
    item_id arma_now = no_item, backpack_now = no_item, armor_now = no_item, headset_now = no_item;
    int check_max_weight_timer = 0;
    bool facing_left = false;

private:
    void load();
    void walk(point step);

    int walk_time_ = 0;  // since the last step that was heard
};

player* local_player();  // null in the menu

// Creates the player at its own position; in the hub at the saved one.
class player_room_spawn : public instance {
public:
    void on_create() override;
};
