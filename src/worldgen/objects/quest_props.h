#pragma once
// Scenery that the story opens, switches on or takes away. None of it is saved: whenever its room begins, its state is worked out
// from the story again.

#include "worldgen/objects/decor.h"

// The barrier before the outpost. It is destroyed once the player has been sent after the outpost's boss.
class outpost_barrier : public decor {
public:
    void on_timer(int number) override;
};

// Shuts off the Green Army's rooms until the army trusts the player.
class army_gate : public decor {
public:
    void on_create() override;
    void on_timer(int number) override;

private:
    static constexpr int timer_look = first_free_timer;
};

// Keeps the player in one scene of the prologue until it is played.
class prologue_gate : public decor {
public:
    void on_create() override;
    void on_step() override;

private:
    int opens_at_ = -1;  // a stage of the prologue
};

// Crushes whoever enters the city's headquarters while the machinery still runs.
class hazard_strip : public decor {
public:
    void on_step() override;
    void on_draw_end() const override;
};

class lighthouse : public decor {
public:
    static void list_fields(field_table& fields);
    void on_timer(int number) override;
    void on_step() override;

    bool can_be_lit(point from) const;  // by a player who stands there
    void switch_on();                   // calls the ghouls

    bool light_on = false, light_start = false;

private:
    static constexpr int timer_sweep = 3;
};

// A switch whose lever is shown down once the player has turned it off for the quest that asks for it.
class main_switch : public decor {
public:
    void on_timer(int number) override;

private:
    static constexpr int timer_look = first_free_timer;
};

// A wing of the power plant's last door. Its lamps show two of the four switches.
class npp_door : public decor {
public:
    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;

    bool update_state(bool open);  // true when it is open afterwards; once open it stays so

private:
    int side() const;  // -1 left, 1 right

    double closed_x_ = 0;
    bool setup_done_ = false, is_open_ = false;
};

// Updates both wings. With `open` they open if all four switches are off. Returns whether they do.
bool last_quest_npp_doors_update_state(bool open = false);
void npp_doors_try_to_open(instance& opener);  // the player uses the door's control

// Puts the Crimson Corporation's corner into the hub once the Corporation has arrived.
class crimson_corner : public instance {
public:
    void on_create() override;
};
