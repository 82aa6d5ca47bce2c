#pragma once
// The background sounds of a place: the bunker, the forest, each map's own air, rain, thunder and
// wind, birds, and shots far away.

#include "engine/audio/audio.h"
#include "engine/world/instance.h"

#include <array>
#include <vector>

class sound_controller : public instance {
public:
    enum timer : int { timer_crows = 2, timer_gunfire = 3 };

    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;
    void on_clean_up() override;  // silences everything: the next room starts its own sounds

private:
    void play_rain(bool indoors);
    void play_only_rain(const asset_id* wanted) const;
    void play_wind(bool indoors);
    void play_air(bool indoors) const;
    void play_now_and_then(bool indoors);
    void play_crystal_hum() const;

    asset_id bunker_, forest_, crystal_hum_;
    asset_id air_of_the_map_, air_indoors_, now_and_then_;
    std::vector<asset_id> birds_;
    voice singing_bird_;
    std::array<asset_id, 3> rains_;        // light, medium, heavy
    std::array<double, 3> rain_limits_{};  // the most drops that each stands for
    asset_id sound_wind_now;
    int counter_thunder = 0;  // frames of medium or heavy rain
};
