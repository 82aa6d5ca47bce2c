// What a frame of a full screen costs the processor: input, step and building of the draw calls; nothing is rasterised.

#include "core/files.h"
#include "core/log.h"
#include "engine/draw.h"
#include "measure.h"
#include "ui/building.h"
#include "ui/environment.h"
#include "ui/layers.h"
#include "ui/state.h"

#include <filesystem>
#include <new>

namespace {

std::size_t allocations = 0;

// Draws a face as buttons do.
struct face : uiClassCommon {
    static constexpr std::string_view class_name = "face";
    face()
    {
        CallbackSet(ui_slot::hover_start, [](uiClassCommon& e, const value&, const value&) { return e.HoverStateSet(true), value(); });
        CallbackSet(ui_slot::draw, ui_method<&face::draw_face>);
    }
    void draw_face()
    {
        const draw_scope scope;
        drawing().colour = 0x202020;
        draw_rectangle(drawn.left, drawn.top, drawn.right, drawn.bottom);
        drawing().colour = mix_colours(white, animBlend, animBlendAmount);
        draw_rectangle(drawn.left, drawn.top, drawn.right, drawn.bottom, true);
    }
};

// 600 elements: items in two grids, each with a picture and a line of text, a callback on every item.
constexpr const char* inventory = R"(
    build UiRoot {
        ltrb = [0, 0, 1920, 1080]
        var side = 0
        while side < 2 {
            build Face {
                ltrb = [100 + side * 900, 100, 800 + side * 900, 1000]
                var i = 0
                while i < 99 {
                    build Face {
                        width = 60 height = 60
                        xy = [40 + (i % 9) * 70, 40 + (i div 9) * 70]
                        captureClick = ["action"]
                        count = i
                        step = fn { if count > 50 { animAlpha = 0.5 } else { animAlpha = 1 } }
                        build Face { ltrb = [4, 4, 40, 40] }
                        build Face { ltrb = [4, 40, 56, 56] }
                    }
                    i += 1
                }
            }
            side += 1
        }
    })";

void play_frame()
{
    static int frame = 0;
    uiDefaultOnion().InputPointer(300 + ++frame % 100, 400).InputButtonTarget(key("action"), false).Step();
    uiDefaultOnion().Draw();
}

double open_screen(const char* text)
{
    const std::string folder = (std::filesystem::temp_directory_path() / "morvast_bench_ui").string() + "/";
    create_folder(folder + "ZU_vuvudad/ui");
    write_file(folder + "ZU_vuvudad/ui/bench.ui", text);
    set_file_root(file_root::working, folder);
    start_up_ui();
    uiAddBoxType<face>("Face");
    uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/bench.ui", key("bench"));
    const double milliseconds = median_milliseconds([] { uiDefaultOnion().LayerDelete(key("bench")); uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/bench.ui", key("bench")); });
    delete_folder(folder);
    return milliseconds;
}

}

void* operator new(std::size_t size)
{
    ++allocations;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

int main()
{
    keep_freed_memory();
    print_figure("ui.inventory.open", open_screen(inventory), "ms");
    print_figure("ui.inventory", median_milliseconds(play_frame, 101), "ms");
    allocations = 0;
    play_frame();
    print_figure("ui.inventory.allocations", double(allocations), "a frame");
}
