#include "core/files.h"
#include "core/log.h"
#include "engine/system/devices.h"
#include "engine/system/system.h"
#include "engine/system/window.h"
#include "engine/world/frame.h"
#include "foundation/log_file.h"
#include "game/boot/start_up.h"

#include <csignal>
#include <filesystem>
#include <malloc.h>

namespace {

// The game reads its files from the folder it runs in. Whoever starts it elsewhere, by a click or from a shell, is taken there.
void go_to_content()
{
    std::error_code ignored;
    const std::filesystem::path beside = std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path();
    for (const std::filesystem::path& folder :
        {std::filesystem::path("."), std::filesystem::path("content"), beside / "content", beside / "../../../content"})
        if (std::filesystem::exists(folder / "gamedata_order.json", ignored))
            return std::filesystem::current_path(folder, ignored);
    trace_error("The game's files are missing. Start it in its folder \"content\", or with ./play.");
}

void play()
{
    set_file_root(file_root::save, player_folder("Morvast"));
    if (!lock_folder(file_root_path(file_root::save)))
        trace_error("Morvast is running already. Two copies at once would damage your saves.");
    scan_for_log_to_file();  // before the window, which may fail to open
    open_window();
    if (!file_exists("gamedata_order.json"))
        trace_error("The game's files are not in this folder. Start it with ./play, or inside the folder content.");
    start_up_devices(window_mode() == display_mode::recorded ? sound_output::silent : sound_output::card);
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
    std::signal(SIGXFSZ, SIG_IGN);  // a limit on file sizes then fails the save instead of killing the game
    std::signal(SIGPIPE, SIG_IGN);  // whoever reads the log may go away
    // A closed terminal ends the game as a polite request does, unless it was started to outlive it.
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN)
        std::signal(SIGHUP, SIG_IGN);
    set_launch_arguments(count, arguments);
    try {
        go_to_content();
        play();
        return 0;
    } catch (const fatal_error& error) {
        fatal_error_box(error.what());
    } catch (const std::exception& error) {  // nobody has logged it yet
        trace("Unforeseen error: ", error.what());
        fatal_error_box(error.what());
    }
    return 1;
}
