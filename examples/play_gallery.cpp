// play_gallery [FRAMES PICTURE]: every widget on one screen. Run it in content/. With a number of frames it ends after them and
// saves the last picture, in which something is being carried.

#include "core/files.h"
#include "core/log.h"
#include "engine/graphics/sprites.h"
#include "engine/input/input_feed.h"
#include "engine/system/devices.h"
#include "engine/system/system.h"
#include "engine/system/window.h"
#include "engine/world/frame.h"
#include "engine/world/instance.h"
#include "engine/world/kinds.h"
#include "engine/world/rooms.h"
#include "ui/building.h"
#include "ui/environment.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "ui/widgets/grid_inventory.h"

#include <cstdlib>

namespace {

// Stacks are filled up to 60; masteries are at their third rank.
class gallery_host : public ui_host {
    // Moves as much as fits and returns true only when nothing is left in the hand. With 50 there
    // and 30 held, 10 move, 20 stay held and the answer is false; with 5 held, the pile becomes
    // 55, the held element is destroyed and the answer is true.
    bool merge_stacks(uiClassCommon& element, uiClassCommon& onto) override
    {
        static const key quantity("quantity"), item("item");
        // Two elements without an item would count as equal, so the undefined case is ruled out
        // first.
        if (element.Get(item).is_undefined() || element.Get(item) != onto.Get(item))
            return false;
        const double there = onto.Get(quantity).number(), held = element.Get(quantity).number(),
                     moved = std::min(held, 60 - there);
        onto.Set(quantity, there + moved);
        element.Set(quantity, held - moved);
        if (held == moved)
            element.Destroy();
        // Compares the local numbers, as the element may be destroyed by now.
        return held == moved;
    }
    mastery mastery_of(std::string_view, int rank) override { return {2, 0.6, rank == 1}; }
};

// The mouse, or a pad once its stick or button is used.
class screen_player : public instance {
public:
    // Passes one device's input to the screens and steps them. The mouse is asked first, so it
    // wins when both are used in the same step, and when neither is used the last choice stays.
    void on_step() override
    {
        const point pointer = mouse_gui(1920, 1080), stick{pad_value(0, pad_axis::left_x), pad_value(0, pad_axis::left_y)};
        const bool pad_button_held = pad_held(0, pad_button::south);
        // The exchange compares with the pointer of the last step and stores the new one in the
        // same go.
        if (std::exchange(pointer_, pointer) != pointer || button_held(buttons::left))
            by_pad_ = false;
        else if (stick != point{} || pad_button_held)
            by_pad_ = true;

        uiClassOnion& screens = uiDefaultOnion();
        if (by_pad_)
            screens.InputDirection(stick.x, stick.y);
        else
            screens.InputPointer(pointer.x, pointer.y);
        screens.InputButtonTarget(key("action"), by_pad_ ? pad_button_held : button_held(buttons::left)).Step();
    }
    void on_gui_draw() const override { uiDefaultOnion().Draw(); }

private:
    point pointer_;
    bool by_pad_ = false;
};

// A player without a hand: takes the cartridges and holds them over the cells beside them.
void carry_something(int frame)
{
    // Frames 0 to 4 do nothing. Frame 5 puts the pointer on the cartridges with the button up,
    // frame 6 presses there, and from frame 7 on the pointer is 84 by 48 away with the button
    // still down. Pressing before moving is what makes it a drag, and as the button is never
    // released the last picture shows it.
    constexpr int first_look = 5;
    if (frame < first_look)
        return;
    const point from = uiFind(uiLayerGetRoot(key("gallery")), "carried").world.centre();
    feed_pointer(frame <= first_look + 1 ? from : from + point{84, 48});
    feed_button(buttons::left, frame > first_look);
}

void play(int count, char** arguments)
{
    open_window({.title = "Gallery"});
    load_sprites();
    start_up_devices(sound_output::silent);
    for (const auto& [name, size] :
        {std::pair("font_munro_12px", 16), {"font_munro_24", 24}, {"font_munro_32px", 32}, {"font_munro_64px", 64}})
        add_font("fonts/morvast.otb", size, name);
    start_up_ui(std::make_unique<gallery_host>());
    // From here on relative paths lead to the gallery's own folder. The sprites and fonts above
    // come from content/, so they have to be loaded first.
    set_file_root(file_root::working, EXAMPLES "/gallery");

    const kind_row rows[] = {{.name = "screen_player", .behaviour = class_of<screen_player>}};
    // The kind has to be known before the room that places it by name.
    add_kinds(rows);
    start_up_world();
    go_to_room(add_room({.name = "gallery", .placed = {{"screen_player", 0, 0}}}));
    // Registered before the layer is added, so that the screen's file can use the type.
    uiAddBoxType<uiClassDnDInventory>("UiDnDInventory");
    uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/gallery.ui", key("gallery"));
    // The count includes the program's own name, so this needs both the number and the picture's
    // path. With less, the gallery runs on as usual.
    if (count > 2) {
        for (int frames = std::atoi(arguments[1]), i = 0; i < frames; ++i) {
            // Fed before the step, so that the same frame sees it.
            carry_something(i);
            step_frame();
        }
        save_screenshot(arguments[2]);
    } else {
        run_frames();
    }
    // Taken down in the reverse of the order in which they were started.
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
        // Only a fatal_error ends here, with a message box and exit code 1.
        fatal_error_box(error.what());
        return 1;
    }
}
