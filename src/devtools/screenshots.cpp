#include "devtools/screenshots.h"

#include "core/clock.h"
#include "core/files.h"
#include "core/log.h"
#include "engine/input/input.h"
#include "engine/system/window.h"

void screenshot_handle()
{
    if (!key_pressed(keys::f1 + 11))
        return;
    const calendar_date d = game_clock().now();
    const std::string folder = file_root_path(file_root::save) + "screenshots/";
    create_folder(folder);
    save_screenshot(join_text({folder, d.year, "-", d.month, "-", d.day, "_", d.hour, "-", d.minute, "-", d.second, ".png"}));
}
