#include "core/clock.h"
#include "core/log.h"
#include "engine/audio/sound_files.h"
#include "engine/audio/sound_mixers.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <deque>
#include <optional>
#include <unordered_map>
#include <utility>

namespace {

constexpr int frame_samples = 800;    // 1/60 s at 48 kHz
constexpr double longest_buffer = 3;  // seconds; longer sounds are decoded while they play

void fill_buffer(ALuint buffer, int channels, const std::vector<std::int16_t>& samples, int rate)
{
    const ALenum format = channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16;
    alBufferData(buffer, format, samples.data(), ALsizei(samples.size() * sizeof samples[0]), rate);
}

// Only data of one channel can be placed; what has more than two is mixed down as well.
int heard_channels(const sound_file& file, bool placed) { return placed || file.channels() != 2 ? 1 : 2; }

// OpenAL plays a sound of one channel in each ear with this share of its level, and one of two channels with its full level. To
// make them equally loud, sounds of two channels are lowered by it and the master gain is raised.
constexpr double level_of_one_channel = 0.596;
// OpenAL limits the gain of a source to 1. So that a sound can be up to four times as loud, all sources are lowered by this
// factor and the master gain is raised by it.
constexpr double headroom = 4;

// OpenAL gives a sound from the right to the right ear alone, however near it is, and plays what lies behind more softly. On a
// map seen from above that helps nobody. So every place is heard from ahead, at its distance, and turned by how far to the side
// it lies: 1 dB between the ears at 20 px, 6 at 120, 11 at 200.
point heard_from(point away)
{
    constexpr double edge_of_view = 240, radians_per_pixel = 0.0023;
    const double angle = std::clamp(away.x, -edge_of_view, edge_of_view) * radians_per_pixel;
    return point{std::sin(angle), std::cos(angle)} * std::hypot(away.x, away.y);
}

int channels_of(ALuint buffer)
{
    ALint channels = 1;
    alGetBufferi(buffer, AL_CHANNELS, &channels);
    return channels;
}

class openal_source : public sound_source {
public:
    explicit openal_source(int channels) : channels_(channels) { alGenSources(1, &source_); }
    ~openal_source() override { alDeleteSources(1, &source_); }

    void apply(const source_settings& settings) override
    {
        if (settings == applied_)
            return;
        applied_ = settings;
        set_gain();
        alSourcef(source_, AL_PITCH, float(settings.pitch));
        alSourcei(source_, AL_DIRECT_CHANNELS_SOFT, channels_ == 2);
        const point from = heard_from(settings.away);
        alSource3f(source_, AL_POSITION, float(from.x), float(from.y), 0);
        alSourcef(source_, AL_REFERENCE_DISTANCE, float(settings.reach.reference));
        alSourcef(source_, AL_MAX_DISTANCE, float(settings.reach.maximum));
        alSourcef(source_, AL_ROLLOFF_FACTOR, settings.placed ? float(settings.reach.factor) : 0);
        set_loop(settings.loop);
    }

    void pause(bool yes) override
    {
        if (std::exchange(paused_, yes) == yes)
            return;
        frames_until_pause_ = yes ? frames_to_fall_silent : 0;
        set_gain();
        if (!yes && state() == AL_PAUSED)  // playing what plays would begin it again
            alSourcePlay(source_);
    }

    bool next_frame() override
    {
        if (frames_until_pause_ > 0 && --frames_until_pause_ == 0)
            alSourcePause(source_);
        return !stopped();
    }

protected:
    virtual void set_loop(bool loop) = 0;
    bool stopped() const { return state() == AL_STOPPED; }

    const int channels_;
    ALuint source_ = 0;
    bool paused_ = false;

private:
    std::optional<source_settings> applied_;
    int frames_until_pause_ = 0;

    void set_gain() const
    {
        const double level = paused_ ? 0 : applied_->level * (channels_ == 2 ? level_of_one_channel : 1);
        alSourcef(source_, AL_GAIN, float(level / headroom));
    }

    ALint state() const
    {
        ALint state = AL_STOPPED;
        alGetSourcei(source_, AL_SOURCE_STATE, &state);
        return state;
    }
};

class buffer_source final : public openal_source {
public:
    buffer_source(ALuint buffer, const source_settings& settings) : openal_source(channels_of(buffer))
    {
        alSourcei(source_, AL_BUFFER, ALint(buffer));
        apply(settings);
        alSourcePlay(source_);
    }

    double position() override
    {
        float seconds = 0;
        alGetSourcef(source_, AL_SEC_OFFSET, &seconds);
        return seconds;
    }

    void seek(double seconds) override { alSourcef(source_, AL_SEC_OFFSET, float(seconds)); }

private:
    void set_loop(bool loop) override { alSourcei(source_, AL_LOOPING, loop); }
};

// Reads half a second of sound in each frame until two seconds are ready, so that a slow frame is not heard.
class stream_source final : public openal_source {
public:
    stream_source(sound_file file, const source_settings& settings)
        : openal_source(heard_channels(file, settings.placed)), file_(std::move(file)), loop_(settings.loop)
    {
        alGenBuffers(ALsizei(buffers_.size()), buffers_.data());
        apply(settings);
        restart(0);
    }

    ~stream_source() override
    {
        silence();
        alDeleteBuffers(ALsizei(buffers_.size()), buffers_.data());
    }

    bool next_frame() override
    {
        openal_source::next_frame();
        ALint done = 0;
        alGetSourcei(source_, AL_BUFFERS_PROCESSED, &done);
        for (; done > 0; --done) {
            alSourceUnqueueBuffers(source_, 1, &spare_.emplace_back());
            queued_.pop_front();
        }
        fill_one();
        if (stopped() && !queued_.empty())
            play();  // it ran dry in a frame that took too long
        return !queued_.empty();
    }

    double position() override
    {
        ALint offset = 0;
        alGetSourcei(source_, AL_SAMPLE_OFFSET, &offset);
        return double((queued_.empty() ? 0 : queued_.front() + offset) % file_.frames()) / file_.rate();
    }

    void seek(double seconds) override { restart(std::int64_t(seconds * file_.rate())); }

private:
    void set_loop(bool loop) override
    {
        const bool next_round_waits = !queued_.empty() && next_ <= queued_.front();
        if (std::exchange(loop_, loop) && !loop && next_round_waits)
            restart(std::int64_t(position() * file_.rate()));
    }

    void silence()
    {
        alSourceStop(source_);
        alSourcei(source_, AL_BUFFER, 0);
        queued_.clear();
        spare_.assign(buffers_.begin(), buffers_.end());
    }

    void restart(std::int64_t frame)
    {
        silence();
        next_ = frame;
        file_.seek(frame);
        fill_one();
        play();
    }

    // A paused source is started and paused at once. It must not stay stopped, as OpenAL counts all buffers of
    // a stopped source as played.
    void play() const
    {
        alSourcePlay(source_);
        if (paused_)
            alSourcePause(source_);
    }

    void fill_one()
    {
        const std::int64_t first = next_;
        if (spare_.empty() || !read_half_second())
            return;
        const ALuint buffer = spare_.back();
        spare_.pop_back();
        fill_buffer(buffer, channels_, samples_, file_.rate());
        alSourceQueueBuffers(source_, 1, &buffer);
        queued_.push_back(first);
    }

    // Reads half a second, in a loop across its end. False when there is nothing left.
    bool read_half_second()
    {
        samples_.clear();
        std::int64_t missing = file_.rate() / 2;
        bool rewound = false;
        while (missing > 0) {
            const std::int64_t count = file_.read(samples_, missing, channels_);
            next_ += count;
            missing -= count;
            if (count > 0)
                rewound = false;
            else if (!loop_ || std::exchange(rewound, true))
                break;
            else
                file_.seek(next_ = 0);
        }
        return !samples_.empty();
    }

    sound_file file_;
    bool loop_;
    std::array<ALuint, 4> buffers_{};
    std::vector<ALuint> spare_;
    std::deque<std::int64_t> queued_;  // the first frame of each waiting buffer
    std::int64_t next_ = 0;
    std::vector<std::int16_t> samples_;
};

class openal_mixer final : public sound_mixer {
public:
    openal_mixer(ALCdevice* device, ALCcontext* context, LPALCRENDERSAMPLESSOFT render)
        : device_(device), context_(context), render_(render)
    {
        alcMakeContextCurrent(context_);
        alDistanceModel(AL_LINEAR_DISTANCE_CLAMPED);
        const float look_and_up[] = {0, 1, 0, 0, 0, 1};  // so that a larger x is to the right
        alListenerfv(AL_ORIENTATION, look_and_up);
    }

    ~openal_mixer() override
    {
        for (const auto& [file, loaded] : buffers_)
            for (const ALuint buffer : {loaded.plain, loaded.placed})
                if (alIsBuffer(buffer))
                    alDeleteBuffers(1, &buffer);
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(context_);
        alcCloseDevice(device_);
    }

    std::unique_ptr<sound_source> start(const sound_data& sound, const source_settings& settings) override
    {
        if (!sound.stream && sound.length <= longest_buffer) {
            const ALuint buffer = buffer_of(sound, settings.placed);
            return buffer ? std::make_unique<buffer_source>(buffer, settings) : nullptr;
        }
        sound_file file(sound.file);
        return reads(file, sound) ? std::make_unique<stream_source>(std::move(file), settings) : nullptr;
    }

    void prepare(const sound_data& sound) override
    {
        if (sound.length <= longest_buffer)
            buffer_of(sound, false);
    }

    void set_master(double gain) override { alListenerf(AL_GAIN, float(gain * headroom / level_of_one_channel)); }

    bool next_frame() override
    {
        if (render_)
            render_(device_, samples_.data(), frame_samples);
        ALCint connected = ALC_TRUE;
        alcGetIntegerv(device_, ALC_CONNECTED, 1, &connected);
        return connected;
    }

    const std::int16_t* samples() const override { return render_ ? samples_.data() : nullptr; }

private:
    static bool reads(const sound_file& file, const sound_data& sound)
    {
        if (!file.ok() && first_time("sound " + sound.file))
            trace("Sound ", sound.file, " can't be played: ", file.error());
        return file.ok();
    }

    // 0 for a file that can't be read.
    ALuint buffer_of(const sound_data& sound, bool placed)
    {
        const auto [place, missing] = buffers_.try_emplace(sound.file);
        loaded_sound& loaded = place->second;
        if (missing)
            loaded.plain = load(sound, false);
        if (!placed || !loaded.plain)
            return loaded.plain;
        if (!loaded.placed)
            loaded.placed = channels_of(loaded.plain) == 1 ? loaded.plain : load(sound, true);
        return loaded.placed;
    }

    static ALuint load(const sound_data& sound, bool placed)
    {
        sound_file file(sound.file);
        if (!reads(file, sound))
            return 0;
        std::vector<std::int16_t> samples;
        const int channels = heard_channels(file, placed);
        samples.reserve(std::size_t(std::min(file.length(), longest_buffer) * file.rate() + 1) * channels);
        while (file.read(samples, file.rate(), channels) > 0) {}
        ALuint buffer = 0;
        alGenBuffers(1, &buffer);
        fill_buffer(buffer, channels, samples, file.rate());
        return buffer;
    }

    // The buffers of a file: as it was recorded, and with one channel for sounds that have a place. They are the same when the
    // file has a single channel.
    struct loaded_sound {
        ALuint plain = 0, placed = 0;
    };

    ALCdevice* device_;
    ALCcontext* context_;
    LPALCRENDERSAMPLESSOFT render_;  // null when a sound card asks for its samples by itself
    std::array<std::int16_t, frame_samples * 2> samples_{};
    std::unordered_map<std::string, loaded_sound> buffers_;  // by file
};

std::unique_ptr<sound_mixer> make_mixer(ALCdevice* device, const ALCint* wishes, LPALCRENDERSAMPLESSOFT render)
{
    if (!device)
        return nullptr;
    if (ALCcontext* context = alcCreateContext(device, wishes))
        return std::make_unique<openal_mixer>(device, context, render);
    alcCloseDevice(device);
    return nullptr;
}

template <typename Function> Function extension(const char* name)
{
    return reinterpret_cast<Function>(alcGetProcAddress(nullptr, name));
}

}

std::unique_ptr<sound_mixer> make_card_mixer()
{
    setenv("ALSOFT_LOGLEVEL", "0", false);  // or OpenAL complains at every try while the sound server is away
    const ALCint wishes[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};  // a fight adds up to more than a card can play
    return make_mixer(alcOpenDevice(nullptr), wishes, nullptr);
}

std::unique_ptr<sound_mixer> make_frame_mixer()
{
    const auto open = extension<LPALCLOOPBACKOPENDEVICESOFT>("alcLoopbackOpenDeviceSOFT");
    const auto render = extension<LPALCRENDERSAMPLESSOFT>("alcRenderSamplesSOFT");
    const ALCint wishes[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT, ALC_FREQUENCY,
        frame_samples * frames_a_second, 0};
    return open && render ? make_mixer(open(nullptr), wishes, render) : nullptr;
}
