/*
 * Saves the picture under a name made from the current date and time when a key or the store asks
 * for it.
 */
#include "devtools/screenshots.h"

#include "core/clock.h"
#include "core/files.h"
#include "core/log.h"
#include "engine/input/input.h"
#include "engine/system/window.h"
#include "platform/platform.h"

void screenshot_handle()
{
    // Null without Steam, so both uses test it.
    steam_client* const store = platform_steam();
    const bool store_asks = store && store->screenshot_requested();
    // F12, counted from F1.
    if (!store_asks && !key_pressed(keys::f1 + 11))
        return;
    const calendar_date d = game_clock().now();
    const std::string folder = file_root_path(file_root::save) + "screenshots/";
    create_folder(folder);
    const std::string file =
        join_text({folder, d.year, "-", d.month, "-", d.day, "_", d.hour, "-", d.minute, "-", d.second, ".png"});
    // The file has to exist before its path is handed to Steam.
    save_screenshot(file);
    if (store)
        store->add_screenshot(file, static_cast<int>(window_size().x), static_cast<int>(window_size().y));
}
