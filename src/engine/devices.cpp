/*
 * Starts and ends input, sound and network together, in opposite orders, and begins each frame by
 * handing all waiting SDL events to input and window before the three do their own work for it.
 */
#include "engine/devices.h"

#include "engine/http.h"
#include "engine/input_events.h"
#include "engine/input_feed.h"
#include "engine/video.h"
#include "engine/window.h"

#include <SDL2/SDL_events.h>

void start_up_devices(sound_output output)
{
    start_up_input();
    start_up_audio(output);
    start_up_http();
}

void shut_down_devices()
{
    video_close();
    shut_down_http();
    shut_down_audio();
    shut_down_input();
}

void start_device_frame()
{
    for (SDL_Event event; SDL_PollEvent(&event);) {
        handle_input_event(event);
        handle_window_event(event);
    }
    start_input_frame();
    start_http_frame();
    start_audio_frame();
}
