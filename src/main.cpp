#include "core/files.h"
#include "core/log.h"
#include "engine/devices.h"
#include "engine/frame.h"
#include "engine/system.h"
#include "engine/window.h"
#include "game/start_up.h"

#include <malloc.h>

namespace {

void play()
{
    set_file_root(file_root::save, player_folder("Morvast"));
    open_window();
    start_up_devices(sound_output::card);
    start_up_game();
    run_frames();
    shut_down_game();
    shut_down_devices();
    close_window();
}

}

int main(int count, char** arguments)
{
    // New memory is slow to get: what was freed is kept.
    mallopt(M_MMAP_THRESHOLD, 1 << 30);
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    set_launch_arguments(count, arguments);
    try {
        play();
        return 0;
    } catch (const fatal_error& error) {
        fatal_error_box(error.what());
    } catch (const std::exception& error) {            // nobody has logged it yet
        trace("Unforeseen error: ", error.what());
        fatal_error_box(error.what());
    }
    return 1;
}
