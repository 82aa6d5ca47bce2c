#pragma once
// The train that brings the player into a raid, and the one that stands in the hub.

#include "engine/audio/audio.h"
#include "worldgen/objects/decor.h"
#include "worldgen/objects/train_skin.h"

class player;

enum class train_state : int { leaving = 6, arriving = 8, standing = 9 };

// Runs in from the right once the map is playable, brakes for its stop, lets the player out and leaves.
class raid_train : public decor {
public:
    static void list_fields(field_table& fields);
    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;
    void on_draw() const override;
    void on_gui_draw() const override;

    train_state state = train_state::arriving;
    double spd = 6, spd_now = 0;  // px a frame
    double acc = 0.015;           // added to the speed in each frame when it leaves
    double dis_frenata = 800;     // px, the way that it takes to brake
    double stop_x = 0, stop_y = 0;
    bool go_back = false;  // it leaves the way it came
    bool player_deployed = false;
    bool skip_go = false;
    int skip_timer = 0, skip_timer_max = 60;  // frames of each fade of a skipped ride
    double skip_alpha = 0;
    double cinema_h = 60;  // of the black bars, in GUI units

private:
    static constexpr int timer_depart = first_free_timer;

    void arrive();
    void skip_ride();
    void fade(int frames);
    void halt();
    void stand();
    void let_players_out();
    void tell_mods_of_arrival();
    void leave();
    void push_aside(instance& who) const;
    void draw_letterbox() const;
    void smoke() const;
    void sound();

    const train_skin* skin_ = nullptr;
    bool exit_train_mod_event_performed_ = false;
    sound_emitter train_snd_emitter_;
    voice train_snd_id_;
    double train_snd_gain_ = 0;
};

raid_train* the_train();  // null where the player came without one

class hub_train : public decor {
public:
    void on_create() override;
    void on_timer(int) override {}
    void on_step() override { depth = -y(); }
    void on_draw() const override;
};
