// Run it in content/. See engine/system/scripted_run.h for pictures of it without a display.

#include "core/log.h"
#include "engine/audio/audio.h"
#include "engine/graphics/sprites.h"
#include "engine/system/devices.h"
#include "engine/system/system.h"
#include "engine/system/window.h"
#include "engine/world/frame.h"
#include "showroom.h"

namespace {

// The sprites, the devices and the sounds have to be ready before the showroom is entered, because
// its fire starts to crackle as soon as it is created. Shutting down goes the other way round.
void play()
{
    open_window({.title = "Showroom"});
    load_sprites();
    start_up_devices(sound_output::card);
    load_sound_list("sounds/sounds.json");
    load_sound_group("main");
    enter_showroom();
    run_frames();
    shut_down_world();
    shut_down_devices();
    close_window();
}

}

int main()
{
    try {
        play();
        return 0;
    } catch (const fatal_error& error) {
        // Turns a fatal error into a message box and exit code 1.
        fatal_error_box(error.what());
        return 1;
    }
}
