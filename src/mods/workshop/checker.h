#pragma once
// Checks the player's subscriptions in the workshop while the main menu is open, and starts an installer for each new one.

#include "engine/world/instance.h"

class ugc_steamworks_checker : public instance {
public:
    void on_create() override;
    void on_timer(int number) override;
    void on_draw() const override {}
};

// Call this after unsubscribing from an item. The store still lists it for a while, and a check in that time would
// install it again.
void ugc_postpone_checks();
