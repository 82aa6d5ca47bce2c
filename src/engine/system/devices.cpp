#include "engine/system/devices.h"

#include "engine/effects/video.h"
#include "engine/input/input_events.h"
#include "engine/input/input_feed.h"
#include "engine/system/http.h"
#include "engine/system/window.h"
#include "engine/world/rooms.h"

#include <SDL2/SDL_events.h>

namespace {

bool closing = false;  // stays until the game has ended: a room change may come in between
std::function<void(close_request)> on_close;

bool next_event(SDL_Event& event, SDL_eventaction action)
{
    return SDL_PeepEvents(&event, 1, action, SDL_FIRSTEVENT, SDL_LASTEVENT) == 1;
}

bool is_click(const SDL_Event& event) { return event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_MOUSEBUTTONUP; }

}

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
    closing = false;
    on_close = nullptr;
}

void on_window_close(std::function<void(close_request)> body) { on_close = std::move(body); }

void start_device_frame()
{
    // A press counts where the pointer was at that moment, and what is dragged gets to where the pointer lets go of it. So
    // whatever comes after a click waits for the next frame, and so does a release after a movement. Aiming needs all movements
    // at once, since the pointer then goes back to the centre.
    const bool is_aiming = mouse_was_held();
    bool moved = false;
    SDL_PumpEvents();
    for (SDL_Event event; next_event(event, SDL_PEEKEVENT);) {
        if (!is_aiming && moved && event.type == SDL_MOUSEBUTTONUP)
            break;
        next_event(event, SDL_GETEVENT);
        handle_input_event(event);
        handle_window_event(event);
        if (!is_aiming && is_click(event))
            break;
        moved |= event.type == SDL_MOUSEMOTION;
    }
    refresh_window();
    if (const close_request request = take_close_request(); request != close_request::none) {
        closing = !on_close;
        if (on_close)
            on_close(request);
    }
    if (closing)
        end_game();
    start_input_frame();
    start_http_frame();
    start_audio_frame();
}
