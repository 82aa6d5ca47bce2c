#pragma once
// Every screen of the menu, and the way to it.

#include <span>
#include <string>
#include <vector>

enum class tour_start { menu, pause, prologue_done };

struct tour_stop {
    const char* name;
    std::vector<const char*> clicks;               // from there on, by identifier
    const char* pointed_at;
    tour_start from = tour_start::menu;
    const char* screen = nullptr;                  // opened on top
};
std::span<const tour_stop> menu_tour();
