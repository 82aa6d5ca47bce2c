#pragma once
// The chains of coloured lights in the hub, in two groups that can take turns. They hang on the layer "Natale_luci", which shows
// once the player has put them up.

#include "environment/light/light.h"

constexpr int luci_natale_colour_count = 9, luci_natale_mode_count = 3, luci_natale_timer_count = 6;

// The switches of all chains. They are read from the slot at their first use in a room.
struct holiday_switches {
    bool built = false, on = false;
    int mode = 0;   // steady, alternating, fading
    int timer = 0;  // the higher the slower
    int colore_1 = 0, colore_2 = 0;
};
holiday_switches& luci_natale();
void luci_natale_restart();  // called after a switch changed: the chains take their colours and begin a new cycle

class light_natale : public light {
public:
    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;
    void on_draw() const override;

    void take_colour();

    int luce_natale_numero = 0;  // the group
    int colore_now = 0;
};
