#pragma once
// Sounds, the groups that set their level, and the voices that play them. Without a sound card everything behaves the same,
// in silence: voices end after their true length.

#include "core/geometry.h"
#include "engine/world/assets.h"

#include <cstdint>
#include <string>

// Registers the sounds of a list such as content/sounds/sounds.json; false and a log line when it can't be read. Call it
// before any stream is opened.
bool load_sound_list(const std::string& file);

asset_id sound_by_name(std::string_view name);  // no asset when unknown
std::string sound_name(asset_id sound);
int sound_count();  // sounds of the list are numbered from 0 without gaps
bool sound_exists(asset_id sound);
double sound_length(asset_id sound);  // seconds, from the file
double sound_gain(asset_id sound);    // the level that its voices start from

// Streams are sounds like others, opened at run time and played from their file. No asset when it can't be read.
asset_id open_stream(const std::string& file);
void free_stream(asset_id sound);  // stops its voices

// A sound whose group is not loaded stays silent.
void load_sound_group(const std::string& group);
bool sound_group_loaded(const std::string& group);
void set_sound_group_gain(const std::string& group, double gain, double milliseconds = 0);
void set_master_gain(double gain);
double master_gain();

// One playing sound. Numbers are never used again, so the handle of a sound that ended names nothing.
struct voice {
    std::uint32_t id = 0;
    explicit operator bool() const { return id != 0; }
    friend bool operator==(voice, voice) = default;
};

// Linear falloff: full level up to `reference`, down by `factor` at `maximum` and beyond.
struct falloff {
    double reference = 100, maximum = 100000, factor = 1;
    friend bool operator==(const falloff&, const falloff&) = default;
};

// A place that sounds come from. Moving it moves its voices; when it is destroyed they stop.
class sound_emitter {
public:
    explicit sound_emitter(point at = {}, falloff reach = {});
    ~sound_emitter();
    sound_emitter(sound_emitter&& other) noexcept;
    sound_emitter& operator=(sound_emitter&& other) noexcept;

    void move(point at);
    void set_gain(double gain);
    void set_falloff(falloff reach);
    point position() const;
    std::uint32_t id() const { return id_; }

private:
    std::uint32_t id_ = 0;
};

// When all voices are busy the lowest priority gives way, the oldest first; a new sound below them all is not played.
// The voice's level is the sound's own times `gain`.
voice play_sound(asset_id sound, double priority = 0, bool loop = false, double gain = 1, double pitch = 1,
    const sound_emitter* emitter = nullptr);
// Plays a sound at a place, without an emitter.
voice play_sound_at(
    asset_id sound, point at, falloff reach, double priority = 0, bool loop = false, double gain = 1, double pitch = 1);

// For a sound, `is_playing` asks about any of its voices and `stop_sound` stops all of them. Paused voices count as playing.
bool is_playing(asset_id sound);
bool is_playing(voice v);
void stop_sound(asset_id sound);
void stop_sound(voice v);
void stop_all_sounds();
void pause_all_sounds();  // what starts afterwards plays
void resume_all_sounds();

// Sets the level of a voice, which is still multiplied by the gains of its group and its emitter. The sound's own gain doesn't
// count any more: multiply by it where it is wanted.
void set_voice_gain(voice v, double gain, double milliseconds = 0);
double voice_gain(voice v);
void set_voice_loop(voice v, bool loop);
double voice_position(voice v);  // seconds from the sound's start
void set_voice_position(voice v, double seconds);
asset_id voice_sound(voice v);

void move_listener(point at);

// `card` takes the sound card and falls back to silence; `mixed` mixes as a card would, one frame at a time, for
// `mixed_samples`.
enum class sound_output { card, mixed, silent };
void start_up_audio(sound_output output);  // without any sounds or groups
void shut_down_audio();
void start_audio_frame();  // 1/60 s: fades, endings, streams

// The last frame as a sound card would get it: 800 pairs, left and right, at 48 kHz. Null unless the output is `mixed`.
const std::int16_t* mixed_samples();
