#pragma once
// What makes sounds heard, or lets their time pass. The voices above decide what plays; a source only plays.

#include "engine/audio/sounds.h"

#include <memory>

struct source_settings {
    double level = 1, pitch = 1;
    bool loop = false;
    bool placed = false;  // else heard as it was recorded, wherever the listener is
    point away;           // from the listener to it
    falloff reach;
    friend bool operator==(const source_settings&, const source_settings&) = default;
};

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
    // Null when it can't.
    virtual std::unique_ptr<sound_source> start(const sound_data& sound, const source_settings& settings) = 0;
    virtual void prepare(const sound_data&) {}  // reads a sound that may be started soon
    virtual void set_master(double) {}
    virtual bool next_frame() { return true; }  // false when the device is gone
    virtual const std::int16_t* samples() const { return nullptr; }
};

std::unique_ptr<sound_mixer> make_silent_mixer();
std::unique_ptr<sound_mixer> make_card_mixer();   // null when there is no sound card
std::unique_ptr<sound_mixer> make_frame_mixer();  // mixes the samples of a frame when told to

// As when headphones are pulled out. What loops plays on there, since whoever started it does so only once; the rest ends.
void change_mixer(std::unique_ptr<sound_mixer> (*make)());
