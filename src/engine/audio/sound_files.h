#pragma once
// Sound files as samples.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct sf_private_tag;

class sound_file {
public:
    explicit sound_file(const std::string& path);

    bool ok() const { return handle_ != nullptr; }  // false for a missing or damaged file
    const std::string& error() const { return error_; }
    int rate() const { return rate_; }  // frames a second; a frame is one sample of each channel
    int channels() const { return channels_; }
    std::int64_t frames() const { return frames_; }
    double length() const { return rate_ > 0 ? double(frames_) / rate_ : 0; }

    void seek(std::int64_t frame);
    // Appends up to `frames` frames as one channel or two, whatever the file has, and gives their number, 0 at the end.
    std::int64_t read(std::vector<std::int16_t>& samples, std::int64_t frames, int channels);

private:
    std::shared_ptr<sf_private_tag> handle_;
    std::vector<float> decoded_;
    std::string error_;
    int rate_ = 0, channels_ = 0;
    std::int64_t frames_ = 0;
};
