#pragma once

#include "engine/audio/audio.h"
#include "engine/world/instance.h"
#include "foundation/cloud_sync.h"

#include <string>

// The menu, which fills a room of its own or lies over a paused one. It consists of screens.
class main_menu : public instance {
public:
    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;
    void on_end_step() override;
    void on_draw() const override {}
    void on_gui_draw() const override;
    void on_gui_end() const override;
    void on_game_end() override;
    void on_clean_up() override;

private:
    void load_slot();
    void open_root();
    void open_pending_questions();
    void ask_about_cloud();
    void record_version();
    void record_cloud();
    void play_music();
    void look_at_saves();
    void take_synced_saves();
    void show_saves();
    void look_at_test_room_keys();

    double black_overlay_alpha_ = 0;  // of the black from which the menu fades in after the start
    cloud_conflict conflict_ = cloud_conflict::none;
    bool cloud_enabled_ = false;  // in the last frame
    bool window_focused_ = false;
    bool pause_role_ = false;
    voice music_;  // its own, as people in a paused room may play the same tune
};

void menu_comes_from_boot();  // the next menu fades in from black

// Opens a screen of the folder ZU_vuvudad/ui/ as the top layer. False when there is no such file.
bool open_screen(const std::string& file, const char* layer);
// Loads an element of a layer anew from such a file. False when the layer, the element or the file doesn't exist.
bool replace_element(const char* layer, const char* element, const std::string& file);
