#pragma once
// The game's menu off screen, played by real input events: for pictures of screens and for tests that walk through them.

#include "ui/root.h"

#include <string>
#include <string_view>
#include <vector>

class menu_stage {
public:
    // The working directory is content/. Saves go into an empty folder of their own.
    explicit menu_stage(int width = 1920, int height = 1080);
    ~menu_stage();
    menu_stage(const menu_stage&) = delete;

    void save_game(int slot, double seconds_played);
    void open(bool paused = false);                // as the game opens it: the title menu, or that of a pause
    void open_screen(const std::string& file);     // another one of ZU_vuvudad/ui/, on top
    void speak(const std::string& language);
    void frames(int count);

    // The player. Elements are named by their identifier in the top layer.
    uiClassCommon* find(std::string_view identifier) const;
    uiClassCommon* hovered() const;
    void point_at(std::string_view identifier);
    void click(std::string_view identifier);
    void push(int dx, int dy);                     // the pad's cross
    void press(char button);                       // of the pad: A, B, or S for Start
    void tap_key(int key);

    bool save_picture(const std::string& file) const;
    std::vector<std::string> complaints;           // what was logged since the start

private:
    std::string saves_;
};
