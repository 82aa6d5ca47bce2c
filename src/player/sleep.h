#pragma once
// Sleeping skips game time behind a black screen, and restores the player.

#include "engine/world/instance.h"

constexpr double rest_a_minute = 0.27;  // of fatigue, in an ordinary bed

void player_sleep(double minutes);     // a day at most
double player_minutes_until_rested();  // in the bed at hand; infinite without a player
bool player_is_falling_asleep();       // the screen is fading out or in again

class sleep_fade : public instance {
public:
    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;
    void on_draw() const override {}
    void on_gui_end() const override;

    double minutes = 0;

private:
    double fade_ = 0.015;  // a frame
    bool pausa_ = false;   // the black phase has begun
};
