#pragma once
// The sounds and sound groups behind engine/audio/audio.h.

#include "engine/audio/audio.h"

#include <functional>

// A level that can fade to another one.
class fading_level {
public:
    explicit fading_level(double level = 1) : now_(level), goal_(level) {}

    void set(double goal, double milliseconds);
    bool next_frame();  // true when it changed
    double now() const { return now_; }

private:
    double now_, goal_, step_ = 0;
};

struct sound_group {
    bool loaded = false;
    fading_level level;
};

struct sound_data {
    std::string name, file;
    sound_group* group = nullptr;
    double gain = 1, length = 0;
    bool exists = true, stream = false;
};

const sound_data* find_sound(asset_id sound);  // null when there is none
const sound_data* next_unprepared_sound();     // of the loaded groups, each once; null when there is none left
void start_up_sounds();                        // forgets all sounds and groups
void each_sound_group(const std::function<void(sound_group&)>& visit);
