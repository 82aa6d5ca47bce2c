#pragma once
// The radio set of the hub and its speakers.

#include "engine/audio/audio.h"
#include "engine/world/instance.h"

class radio_hub : public instance {
public:
    enum timer : int { timer_sync, timer_track_end };

    void on_create() override;
    void on_timer(int number) override;
};

// Only scenery: the music comes from `radio_speaker_play_music`.
class radio_speaker : public instance {
public:
    void on_create() override { depth = -y() - 2; }
};

class radio_speaker_play_music : public instance {
public:
    void on_create() override;
    void join_broadcast(asset_id sound, double seconds);  // goes on when it plays that sound already

    sound_emitter emitter_music{{}, {64, 256, 1}};
    voice track_instance;
    asset_id prev_track;
};

constexpr double radio_priority = 20;
