#pragma once
// The course of the prologue. It consists of stages, which come one after the other. Most stages wait until something has
// happened and then start the timer; a few start it at once. When the timer has run out, the next stage begins. The stage is
// not saved.

#include "engine/world/instance.h"

#include <string>

// Its kind is `prologue`.
class prologue_director : public instance {
public:
    // Mods use these numbers, so the order must stay.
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

    void start_timer(int frames);  // if the timer runs already, only its length changes

    int state = black_screen;
    double screen_alpha = 1, screen_alpha_k = 0.01;
    int timer = 0, timer_max = 60;
    bool timer_go = true;
    std::string text_now;  // the text on the black screen
    double text_counter = 0, text_speed = 0.5;
    double player_hp_before = 0;
    bool deal_done = false, tutorial_jam_fired = false;
    bool ga_spoken_1 = false, ga_spoken_2 = false, ghoul_spoken = false, bandit_spoken = false;
    bool backpack_in_chest = false, loadout_has_backpack = true, chest_found = false;
    handle<> chest_with_rounds;  // where the player has left the rounds that he needs now
    bool misses_speech = false;  // the stage waits for a speech that the player can't see from where he is

private:
    void make_remarks();
    void see_to_rounds();
    void enter_stage();
    int work_on_stage();                    // called each frame; returns the frames until the next stage, or 0 to stay
    bool type_line(std::string_view line);  // types on, a letter every two frames; true when the line is nearly complete
    bool speak(kind_id speaker, int first_text, int last_text);
    void let_soldier_call();
    void draw_debug_lines() const;
};

// Cells that notice when the player walks over them. The kind `prologue_anomaly_box` lies before the anomalies, and
// `prologue_anomaly_box_2` behind them.
class prologue_trigger : public instance {
public:
    void on_step() override;
};

prologue_director* the_prologue();  // null on other maps and in the pause
bool prologue_bandit_is_near();
