#pragma once
// The course of the prologue: a row of stages that only goes forward. Each waits for something, then starts the timer, and when
// the timer has run out the next begins. Nothing of it is saved.

#include "engine/world/instance.h"

#include <string>

// The kind `prologue`.
class prologue_director : public instance {
public:
    // Mods know these by their numbers.
    enum stage : int {
        black_screen,
        text_wake_up_1,
        text_wake_up_2,
        fade_in,
        npc_introduction,
        wolves_growl,
        npc_grab_a_gun,
        equip_backpack,
        reload_gun,
        npc_sees_wolves,
        wolves_attack_spawn_enemies,  // 10
        check_if_wolves_alive,
        npc_gives_repair_kit,
        npc_hit,
        player_look_for_medical_box,
        player_loot_medical_box,
        player_clear_jam,
        player_go_back_to_npc,
        player_give_medkit,
        npc_has_medkit,
        player_heal,  // 20
        npc_after_player_heal,
        player_trade,
        npc_says_find_letter,
        player_open_device,
        player_open_map,
        player_add_marker,
        player_look_for_letter,
        player_loot_letter,
        player_looted_body,
        player_throw_bolt,  // 30
        player_throw_bolt_towards_anomaly,
        player_has_thrown_bolt,
        player_avoid_anomalies,
        player_go_to_extraction,
        last
    };

    static void list_fields(field_table& fields);

    void on_create() override;
    void on_step() override;
    void on_gui_draw() const override;
    void on_gui_end() const override;

    void start_timer(int frames);  // one that runs goes on counting

    int state = black_screen;
    double screen_alpha = 1, screen_alpha_k = 0.01;
    int timer = 0, timer_max = 60;
    bool timer_go = true;
    std::string text_now;  // the line on the black screen
    double text_counter = 0, text_speed = 0.5;
    double player_hp_before = 0;
    bool deal_done = false, tutorial_jam_fired = false;
    bool ga_spoken_1 = false, ga_spoken_2 = false, ghoul_spoken = false, bandit_spoken = false;
    bool backpack_in_chest = false, loadout_has_backpack = true, chest_found = false, rounds_left_behind = false;

private:
    void make_remarks();
    void see_to_rounds();
    void enter_stage();
    int work_on_stage();                    // one frame of it; gives the frames until the next stage, 0 while this one lasts
    bool type_line(std::string_view line);  // true when it is nearly done
    bool speak(kind_id speaker, int first_text, int last_text) const;
    void let_soldier_call();
    void draw_banner() const;
    void draw_debug_lines() const;
};

// The kinds `prologue_anomaly_box` and `prologue_anomaly_box_2`: a cell before the anomalies, and one behind them.
class prologue_trigger : public instance {
public:
    void on_step() override;
};

prologue_director* the_prologue();  // null on other maps and in the pause
bool prologue_bandit_is_near();
