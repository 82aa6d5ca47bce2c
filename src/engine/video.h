#pragma once
// The one video player. A missing or damaged file has the duration 0 and no pictures.

#include <cstdint>
#include <string>
#include <vector>

bool video_open(const std::string& file);      // replaces what plays
void video_close();                            // harmless when nothing is open
void video_set_loop(bool loop);
double video_duration();                       // milliseconds

struct video_picture {
    int width = 0, height = 0;
    std::uint64_t number = 0;                  // changes with the picture, so that an unchanged one need not be copied again
    std::vector<std::uint8_t> pixels;          // red, green, blue, alpha; row by row from the top
};

// False when nothing is open or it failed.
bool video_playing();
// What to show now; null before the first picture and when there is none.
const video_picture* video_frame();
