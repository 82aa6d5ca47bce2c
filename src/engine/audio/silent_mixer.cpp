/*
 * Lets the time of sounds pass without any output. Each source only counts a position in seconds,
 * which every unpaused frame moves on by the pitch.
 */
#include "core/clock.h"
#include "engine/audio/sound_mixers.h"

#include <algorithm>
#include <cmath>

namespace {

class silent_source final : public sound_source {
public:
    silent_source(double length, const source_settings& settings) : length_(length), settings_(settings) {}

    bool next_frame() override
    {
        if (!paused_)
            position_ += settings_.pitch / frames_a_second;
        // The sum of many small steps can end just below the length; without the tolerance the
        // sound would last one frame longer.
        if (position_ < length_ - 1e-9)
            return true;
        // Keeps the overshoot, so that loops don't drift: 1.02 in a sound of 1 second goes on at
        // 0.02.
        position_ = std::fmod(position_, length_);
        return settings_.loop;
    }

    void apply(const source_settings& settings) override { settings_ = settings; }
    void pause(bool yes) override { paused_ = yes; }
    double position() override { return position_; }
    void seek(double seconds) override { position_ = std::clamp(seconds, 0.0, length_); }

private:
    double length_, position_ = 0;
    source_settings settings_;
    bool paused_ = false;
};

class silent_mixer final : public sound_mixer {
public:
    std::unique_ptr<sound_source> start(const sound_data& sound, const source_settings& settings) override
    {
        // A length of 0 would make the fmod above return NaN.
        return sound.length > 0 ? std::make_unique<silent_source>(sound.length, settings) : nullptr;
    }
};

}

std::unique_ptr<sound_mixer> make_silent_mixer() { return std::make_unique<silent_mixer>(); }
