// What a frame of a full screen costs the processor: input, step and building of the draw calls. Nothing is rasterised.

#include "allocations.h"
#include "core/files.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/images.h"
#include "engine/graphics/presentation.h"
#include "engine/system/window.h"
#include "measure.h"
#include "ui/building.h"
#include "ui/environment.h"
#include "ui/layers.h"
#include "ui/state.h"

#include <filesystem>
#include <string>

namespace {

// 601 elements: items in two grids, each with a picture and its quantity, and a callback on every item.
constexpr const char* inventory = R"(
    build UiRoot {
        ltrb = [0, 0, 1920, 1080]
        captureCast = ["back", "inventory"]
        var side = 0
        while side < 2 {
            build UiRectangle {
                ltrb = [100 + side * 900, 100, 800 + side * 900, 1000]
                var i = 0
                while i < 100 {
                    build UiButton {
                        size = [60, 60]
                        xy = [40 + (i % 10) * 66, 40 + (i div 10) * 66]
                        captureClick = ["action", "alt"]
                        condition = i
                        step = fn { if condition < 20 { borderColor = 255 } else { borderColor = 16777215 } }
                        build UiSprite { sprite = "s_item" xy = [30, 30] }
                        build UiText { label = String(i) xy = [45, 50] }
                    }
                    i += 1
                }
            }
            side += 1
        }
    })";

// Longer than the screen, with a scrollbar beside it.
constexpr const char* settings = R"(
    build UiRoot {
        ltrb = [0, 0, 1920, 1080]
        build UiScrollBoxSettings {
            identifier = "list"
            ltrb = [200, 100, 1600, 900]
            layoutVerticalList = ["left", 8]
            var i = 0
            while i < 46 {
                build UiRectangle {
                    size = [1380, 64]
                    setting = i
                    build UiText { label = "How loud the wind is at night" xy = [300, 32] }
                    build UiText { label = String(i) + " %" xy = [1300, 32] step = fn { if parent.setting == data.chosen { color = 255 } } }
                    build UiHorizontalSlider {
                        size = [500, 48] xy = [950, 32] captureClick = "action"
                        valueUpdate = fn { parent.setting / 46 }
                        onValueChange = fn(v) { parent.setting = v * 46 }
                    }
                }
                i += 1
            }
        }
        build UiVerticalScrollbar { ltrb = [1620, 100, 1660, 900] binding = UiFind("list") captureClick = "action" }
    })";

// Clears first, so that repeated runs don't pile up layers. The last run leaves its screen open,
// and measure_screen relies on that for the frames that follow. The path is relative to the
// working root, and the name has to be one of the files that main writes there.
void open_screen(const char* name)
{
    uiDefaultOnion().Clear();
    uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/" + std::string(name) + ".ui", key(name));
}

void play_frame()
{
    // Counts on over both screens and moves the pointer by a pixel a frame, from x = 301 to 399
    // and then back to 300. That is over the first grid in one screen and over the list in the
    // other. The items stand 66 apart, so the pointer passes from one to the next and what it
    // points at keeps changing.
    static int frame = 0;
    uiDefaultOnion()
        .InputPointer(300 + ++frame % 100, 400)
        .InputButtonTarget(key("action"), false)
        .InputButtonCast(key("back"), false)
        .Step();
    // Without a window everything is made ready for the device and then dropped.
    begin_picture();
    begin_gui_drawing();
    uiDefaultOnion().Draw();
}

// The order matters: the timed openings leave a screen to play, and the timed frames warm it up
// before allocations are counted.
void measure_screen(const char* name)
{
    const std::string figure = std::string("ui.") + name;
    print_figure((figure + ".open").c_str(), median_milliseconds([=] { open_screen(name); }), "ms");
    print_figure(figure.c_str(), median_milliseconds(play_frame, 201), "ms a frame");
    // Set to zero after 202 frames have been played, so the count is that of one settled frame,
    // without what opening the screen or its first frames needed.
    allocations = 0;
    play_frame();
    print_figure((figure + ".allocations").c_str(), double(allocations), "a frame");
}

}

int main()
{
    begin_benchmark();
    start_up_fonts();
    // The same size as the root of both screens, so that they fill the window.
    pretend_window({1920, 1080});
    // Ends with a slash, since the file names are simply appended to it.
    const std::string folder = (std::filesystem::temp_directory_path() / "morvast_bench_ui").string() + "/";
    create_folder(folder + "ZU_vuvudad/ui");
    write_file(folder + "ZU_vuvudad/ui/inventory.ui", inventory);
    // 46 rows of 64 come to 2944 pixels in a box that is 800 high, so a good part of the list is
    // out of sight.
    write_file(folder + "ZU_vuvudad/ui/settings.ui", settings);
    // A page of one 48 by 48 picture is enough, as only the calls are measured. The sprite's
    // origin is its middle.
    save_image(folder + "page.png", 48, 48, make_image(48, 48).pixels.get());
    write_file(folder + "sprites.json", R"({"groups": {"g": {"pages": ["page.png"]}},
        "sprites": {"s_item": {"group": "g", "page": 0, "size": [48, 48], "origin": [24, 24], "frames": [[0, 0]]}}})");
    load_sprites(folder + "sprites.json");
    // The screens are opened by relative paths, so this has to come before the first
    // measure_screen.
    set_file_root(file_root::working, folder);
    start_up_ui();
    uiDebugRelaxedSprites(true);
    measure_screen("inventory");
    measure_screen("settings");
    std::filesystem::remove_all(folder);
}
