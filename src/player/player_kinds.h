#pragma once
// The two kinds of players, and the marker that creates one. Other code needs only player/player.h.

#include "player/player.h"

// Played at this machine: has vitals, skills and the mods' hooks.
class player_local : public player {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_begin_step() override;
    void on_timer(int number) override;
    void on_step() override;
    void on_end_step() override;
    void on_draw() const override;
    void on_draw_end() const override;
    void on_destroy() override;
    void on_clean_up() override;

private:
    void load_vitals();
    void leave_blocked_place();
};

// A second player, whose input comes from elsewhere. The game itself creates none.
class player_puppet : public player {
public:
    void on_create() override;
    void on_step() override;
    void on_clean_up() override;

private:
    void player_puppet_execute_state();
};

// Creates the local player at its own position; in the hub at the saved one.
class player_room_spawn : public instance {
public:
    void on_create() override;
};
