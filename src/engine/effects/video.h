#pragma once
// Plays one video at a time. A missing or damaged file has the duration 0 and no frames. So has every video without a window,
// so that headless runs never wait for one.

#include "engine/graphics/surfaces.h"

#include <string>

bool multiplat_video_open(const std::string& file);  // opens a video file, in place of the one that plays
void video_close();                                  // harmless when nothing is open
void video_set_loop(bool loop);
double video_duration();  // milliseconds

struct video_view {
    int status = -1;     // 0 while a video is open, -1 when none is or it failed
    surface_id surface;  // the frame to show now; none before the first one
};
video_view video_frame();
