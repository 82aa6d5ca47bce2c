#pragma once
// Decodes a video beside the game, a few frames ahead.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct video_picture {
    int width = 0, height = 0;
    double time = 0;                   // milliseconds since the start, growing from round to round of a loop
    std::vector<std::uint8_t> pixels;  // RGBA, row by row from the top
};

class video_player {
public:
    explicit video_player(const std::string& file);
    ~video_player();

    bool ok() const;  // false for a missing or damaged file
    const std::string& error() const;
    double duration() const;  // milliseconds
    void set_loop(bool loop);

    // The frame to show at a time, the last one after the end; null before the first is ready.
    const video_picture* picture_at(double milliseconds);

private:
    struct decoder;
    std::unique_ptr<decoder> decoder_;
};
