#pragma once
// Runs the shared work of every frame in the hub, on raids and in the test room. Each of these rooms has one of its own.

#include "engine/world/instance.h"
#include "world/room_services.h"

#include <string_view>
#include <vector>

class controller : public instance {
public:
    void on_create() override;
    void on_begin_step() override;
    void on_timer(int number) override;
    void on_step() override;
    void on_end_step() override;
    void on_draw() const override;
    void on_gui_draw() const override;
    void on_room_end() override;
    void on_game_end() override;
    void on_clean_up() override;

    std::vector<std::string_view> suggerimento_text;  // loading tips

private:
    void arm_timers();
    void rate_player();
    void fade_quickbar();
    void look_at_debug_keys();
    void cull();
    void maybe_drop_supplies();
    void offer_difficulty_after_prologue();

    bool airdrop_created_ = false;
    bool awaits_difficulty_ = false, offered_difficulty_ = false;  // after the prologue
};

controller* the_controller();  // null in the menu; found also while it is asleep
