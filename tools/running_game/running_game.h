#pragma once
// The whole game as the program starts it, from its own content and in a save area of its own, with functions that play it:
// keys, mouse and pads are fed as the window's events would be. For tests, and for pictures of what a player sees.

#include "core/geometry.h"
#include "engine/input/input.h"
#include "engine/system/window.h"
#include "game/boot/boot.h"
#include "ui/root.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

class running_game {
public:
    // The working directory is content/. Without pictures unless asked for: `headless` draws them off screen.
    explicit running_game(display_mode display = display_mode::recorded);
    ~running_game();
    running_game(const running_game&) = delete;

    void start_again();  // as when the player starts the program again

    void step(int frames = 1);
    bool until(const std::function<bool()>& done, int frames = 1000);  // false when it took longer than that
    bool reach(const char* room, int frames = 1000);

    logo_screen* boot() const;
    bool waits_for_player();
    void enter_menu();  // from the start; stops when there is no way

    void press(int key);
    void hold(int key, int frames);
    void press(pad_button button);
    void point_at(point gui);  // in a GUI of 1920 x 1080
    void wait_for_mouse();     // until it clicks again, after a page or a question has opened or closed
    void click(point gui);
    void double_click(point gui);  // a tap, and a quick second press that is held for a third of a second
    void aim_at(point room);       // the aim cursor stays on that spot of the view, and moves with it

    // The element of that name on the uppermost screen.
    uiClassCommon* find(const std::string& name) const;
    std::string hovered() const;  // empty without one
    bool point_at(const std::string& name);
    bool choose(const std::string& name);
    bool choose_by_pad(const std::string& name);  // pushes the cross until it is lit
    bool choose_by_arrows(const std::string& name);

    std::string file(const std::string& name) const;  // of the save area; empty without one

    std::vector<std::string> log;  // lines since the start, or since somebody cleared them

private:
    void start();
    void stop();
    uiClassCommon* wait_for(const std::string& name);
    template <typename Button> bool steer_to(const std::string& name, const std::array<Button, 5>& controls);

    display_mode display_;
    std::string folder_;
};
