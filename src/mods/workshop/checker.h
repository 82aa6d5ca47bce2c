#pragma once
// Looks at the player's subscriptions for as long as the main menu is open, and starts an installer for each new one.

#include "engine/world/instance.h"

class ugc_steamworks_checker : public instance {
public:
    void on_create() override;
    void on_timer(int number) override;
    void on_draw() const override {}
};

// After an unsubscribe the store goes on listing the item for a while, and a check would install it again.
void ugc_postpone_checks();
