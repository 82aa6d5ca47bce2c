#include "core/files.h"
#include "core/log.h"
#include "engine/devices.h"
#include "engine/frame.h"
#include "engine/rooms.h"
#include "engine/system.h"
#include "engine/window.h"
#include "game/start_up.h"

#include <cstdlib>

#include <malloc.h>

namespace {

// For checks: MORVAST_UNTIL=r_menu ends the game as soon as it is there.
void end_in_room(const char* room)
{
    if (room)
        every_frame([room] {
            if (current_room_name() == room)
                end_game();
        });
}

void play()
{
    set_file_root(file_root::save, player_folder("Morvast"));
    open_window();
    start_up_devices(sound_output::card);
    start_up_game();
    end_in_room(std::getenv("MORVAST_UNTIL"));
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
        return 1;
    }
}
