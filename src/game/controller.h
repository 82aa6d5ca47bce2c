#pragma once
// Runs the shared work of every frame in the hub, on raids and in the test room. Each of these rooms has one of its own, which
// begins by building the game's state from the save slot.

#include "core/grid.h"
#include "engine/decals.h"
#include "engine/instance.h"
#include "game/interactions.h"
#include "game/player_status.h"
#include "game/service_prices.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

class controller : public instance {
public:
    // Setting one to 1 lets it run in the next frame; `never` stops the culling for the rest of the room.
    enum : int {
        timer_motion_grid = 0, timer_quest_items = 1, timer_raid_culling = 2, timer_air_drop = 3, timer_culling = 4,
        timer_periodic_spawns = 7, timer_deferred_saves = 9
    };
    static constexpr double never = 99999;

    void on_create() override;
    void on_begin_step() override;
    void on_timer(int number) override;
    void on_step() override;
    void on_end_step() override;
    void on_draw() override {}
    void on_gui_draw() override;
    void on_room_end() override;
    void on_clean_up() override;

    // What others want done in its next step or end step. Each function runs once, in order.
    std::vector<std::function<void()>> function_queue_step, function_queue_end_step;

    bool can_pause = true;                         // for this frame
    bool disattiva = false;                        // the raid beyond the active area sleeps
    double show_quickbar_alpha = 1;
    grid<std::int8_t> grid_motion;                 // cells of 16 px: 0 free, -1 blocked
    std::optional<decal_map> debris_decal_map;
    instance_id marked_object_id;                  // target of a quest that wants a mark placed
    interaction_offer interactions;
    status_levels status_state_now = first_status_levels;
    std::vector<std::string_view> suggerimento_text;       // loading tips
    service_prices prices{};

private:
    void fall_back_to_first_slot();
    void load_slot();
    void rate_player();
    void fade_quickbar();
    void look_at_debug_keys();
    void make_motion_grid();
    void cull();
    void maybe_drop_supplies();
    bool player_wants_pause();
    void offer_difficulty_after_prologue();

    int achievement_update_timer_ = 0;
    bool airdrop_created_ = false;
    bool focused_ = false;                         // the window, in the last frame
};

controller* the_controller();                      // null in the menu; also while it sleeps
