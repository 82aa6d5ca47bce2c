/*
 * Decodes sound files through libsndfile into 16-bit samples. The constructor opens the file or
 * leaves a reason in error_; each read then goes on where the last read or seek stopped.
 */
#include "engine/audio/sound_files.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <numeric>

sound_file::sound_file(const std::string& path)
{
    SF_INFO info{};
    SNDFILE* opened = sf_open(path.c_str(), SFM_READ, &info);
    if (!opened) {
        error_ = sf_strerror(nullptr);
        return;
    }
    // Copies of a sound_file share this handle and so its reading position; the last one closes
    // it.
    handle_.reset(opened, sf_close);
    rate_ = info.samplerate;
    channels_ = info.channels;
    frames_ = info.frames;
    if (rate_ <= 0 || channels_ <= 0 || frames_ <= 0) {
        error_ = "it holds no sound";
        // Without a handle ok() is false, as for a file that didn't open.
        handle_ = nullptr;
        frames_ = 0;
    }
}

void sound_file::seek(std::int64_t frame) { sf_seek(handle_.get(), std::clamp<std::int64_t>(frame, 0, frames_), SEEK_SET); }

std::int64_t sound_file::read(std::vector<std::int16_t>& samples, std::int64_t frames, int channels)
{
    // The samples are read as floats, since the library's own conversion to 16 bits wraps around on loud ogg files.
    decoded_.resize(std::size_t(frames) * channels_);
    const std::int64_t count = std::max<std::int64_t>(0, sf_readf_float(handle_.get(), decoded_.data(), frames));
    const auto append = [&](float level) {
        // Clamping comes before scaling, so 1.5 becomes 32767 instead of wrapping around.
        samples.push_back(std::int16_t(std::lround(std::clamp(level, -1.0f, 1.0f) * 32767)));
    };
    for (std::int64_t frame = 0; frame < count; ++frame) {
        const float* first = decoded_.data() + frame * channels_;
        if (channels == 2 && channels_ == 2) {
            append(first[0]);
            append(first[1]);
            continue;
        }
        // The mean, unlike a sum, can't exceed the loudest channel: 0.5 and 0.3 give 0.4.
        const float mixed = std::accumulate(first, first + channels_, 0.0f) / float(channels_);
        for (int channel = 0; channel < channels; ++channel)
            append(mixed);
    }
    // Counts frames, not samples: 800 frames read as two channels append 1600 values.
    return count;
}
