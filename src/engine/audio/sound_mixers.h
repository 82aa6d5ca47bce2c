#pragma once
// A mixer makes sounds heard, or only lets their time pass. It plays what voices.cpp tells it to.

#include "engine/audio/sounds.h"

#include <functional>
#include <memory>

struct source_settings {
    double level = 1, pitch = 1;
    bool loop = false;
    bool placed = false;  // else heard as it was recorded, wherever the listener is
    point away;           // from the listener to it
    falloff reach;
    friend bool operator==(const source_settings&, const source_settings&) = default;
};

// A sound that is cut off in the middle of a swing clicks. So it is silenced for some frames before it is paused or removed. On a
// machine that draws slowly, up to three frames in a row take hardly any time (engine/world/pace.h), so one more is needed.
constexpr int frames_to_fall_silent = 4;

class sound_source {
public:
    virtual ~sound_source() = default;
    virtual bool next_frame() = 0;  // false once the sound has ended
    virtual void apply(const source_settings& settings) = 0;
    virtual void pause(bool yes) = 0;
    virtual double position() = 0;  // seconds
    virtual void seek(double seconds) = 0;
};

class sound_mixer {
public:
    virtual ~sound_mixer() = default;
    // Null when the sound can't be played.
    virtual std::unique_ptr<sound_source> start(const sound_data& sound, const source_settings& settings) = 0;
    virtual void prepare(const sound_data&) {}  // reads a sound that may be started soon
    virtual void set_master(double) {}
    virtual bool next_frame() { return true; }  // false when the device is gone
    virtual const std::int16_t* samples() const { return nullptr; }
};

std::unique_ptr<sound_mixer> make_silent_mixer();
std::unique_ptr<sound_mixer> make_card_mixer();   // null when there is no sound card
std::unique_ptr<sound_mixer> make_frame_mixer();  // mixes the samples of a frame when told to

// Changes to another mixer, as when headphones are pulled out. Loops play on there, since the game starts them only
// once; all other sounds end.
void change_mixer(const std::function<std::unique_ptr<sound_mixer>()>& make);
