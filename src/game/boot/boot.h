#pragma once

#include "engine/world/instance.h"

// The boot screen. It starts up the game in phases, at most one in each frame. Then it plays the boot video until the player
// presses a key, and opens the menu. It doesn't wait for ever for a login or a cloud that doesn't answer.
class logo_screen : public instance {
public:
    static constexpr int final_phase = 16;  // everything is there, the player may go on

    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;
    void on_draw() const override {}
    void on_gui_draw() const override;
    void on_clean_up() override;

    void try_again()
    {
        notice_shown_ = false;
        next();
    }

    int phase = 0;
    const char* phase_name() const;

private:
    struct phase_row {
        const char* name;
        void (logo_screen::*run)();
    };
    static const phase_row phases[];
    void next() { ++phase; }

    void say_who_plays();
    void register_for_screens();
    void set_up_databases();
    void look_at_last_start();
    void wait_for_platform();
    void apply_settings();
    void set_up_news();
    void reset_difficulty();
    void load_game_data();
    void load_templates();
    void read_command_line();
    void load_mods();
    void create_services();
    void read_menu_pictures();
    void open_video();
    void wait_for_player();
    void enter_menu();

    void draw_video() const;
    void draw_bar() const;
    void draw_title() const;
    void draw_notice() const;

    int phase_delay_ = 0;
    std::size_t pictures_read_ = 0;
    bool notice_shown_ = false;     // the last start never reached the menu
    double platform_gate_t0_ = -1;  // ms, when the wait for the login began
    bool show_prompt_ = false, prompt_seen_ = false, fade_out_ = false, logo_fade_in_ = false;
    double prompt_alpha_ = 0, logo_alpha_ = 0;
};

void startup_given_up();        // called when the player closes the window, so that the start doesn't count as failed
void startup_hang_try_again();  // as if a key were pressed at the notice after a failed start
