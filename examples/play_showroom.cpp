// play_showroom [FRAMES PICTURE]: run it in content/. With a number of frames it ends after them and saves the last picture.

#include "core/log.h"
#include "engine/audio.h"
#include "engine/devices.h"
#include "engine/frame.h"
#include "engine/sprites.h"
#include "engine/system.h"
#include "engine/window.h"
#include "showroom.h"

#include <cstdlib>

namespace {

void play(int count, char** arguments)
{
    open_window({.title = "Showroom"});
    load_sprites();
    start_up_devices(sound_output::card);
    load_sound_list("sounds/sounds.json");
    load_sound_group("main");
    enter_showroom();
    if (count > 2) {
        for (int frames = std::atoi(arguments[1]); frames > 0; --frames)
            step_frame();
        save_screenshot(arguments[2]);
    } else {
        run_frames();
    }
    shut_down_world();
    shut_down_devices();
    close_window();
}

}

int main(int count, char** arguments)
{
    try {
        play(count, arguments);
        return 0;
    } catch (const fatal_error& error) {
        fatal_error_box(error.what());
        return 1;
    }
}
