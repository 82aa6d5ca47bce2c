#pragma once

#include "engine/world/instance.h"
#include "progression/experience.h"
#include "world/room_exits.h"

// The result screen at the end of every raid. It shows and stores what the raid has brought, and leads back to the hub.
class exit_screen : public instance {
public:
    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;
    void on_draw() const override {}
    void on_gui_draw() const override;

    bool survived = true;
    double factor_survived = 1;  // the share of the experience that the player gets
    double a = 0;                // opacity

    bool can_leave() const { return can_go_hub_; }
    void leave();  // stores everything and goes to the hub, or to the menu when the slot is lost
    void store();  // stores everything and stays; called when the program is closed

private:
    void find_target();
    void count_up();
    void pay(int steps);
    void skip();
    void save();
    void save_raid(bool is_first);
    bool button_hovered() const;
    void read_button();
    void draw_experience() const;
    void draw_button() const;

    bool can_go_hub_ = false, saved_ = false;
    int timer_audio_ = 0;
    double exp_numero_ = 0, exp_numero_max_ = 0;  // experience shown and earned
    bool exp_numero_start_ = false, exp_bar_start_ = false, skipped_ = false;
    int xp_steps_ = 0;
    player_experience after_;  // the level and experience at the end of the count
    double value_made_ = 0;
};

// Opens the result screen. Null when it is open already.
exit_screen* raid_result_show(bool survived);
void end_raid(raid_end how);

// True once the result is stored. From then on quests aren't counted any more, so the
// player is told in the hub which ones the raid has completed.
bool raid_result_is_saved();

// After the prologue the player chooses a difficulty in the hub. The slot stores that the choice is still to be made.
bool difficulty_awaits_choice();
void difficulty_was_chosen();
