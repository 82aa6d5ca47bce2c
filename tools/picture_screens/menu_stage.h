#pragma once
// The game off screen, up to its menu and its pause, played by real input events: for pictures of screens and for tests that walk
// through them.

#include "tour.h"
#include "ui/root.h"

#include <string>
#include <string_view>
#include <vector>

class menu_stage {
public:
    // The working directory is content/. Saves go into an empty folder of their own.
    menu_stage();
    ~menu_stage();
    menu_stage(const menu_stage&) = delete;

    void save_game(int slot, double seconds_played);
    void enter(tour_start place);                  // pauses are those of a new game, in slot 3
    void go_to(const tour_stop& stop);
    void frames(int count);
    void until(const char* place, bool (*arrived)());              // stops when it takes too long

    // The player. Elements are named by their identifier in the top layer.
    uiClassCommon* find(std::string_view identifier) const;
    std::string hovered() const;                   // empty without one
    void point_at(std::string_view identifier);
    void click(std::string_view identifier);
    void push(int dx, int dy);                     // the pad's cross
    void press(char button);                       // of the pad: A, B, or S for Start
    void tap_key(int key);

    std::vector<std::string> complaints;           // what was logged since the start

private:
    std::string saves_;
};
