/*
 * Runs the showroom and a small scripted world frame by frame without a visible window, and judges
 * them by pixels, sounds and positions. Input is fed between frames and takes effect when a frame
 * is stepped, so each feed is followed by play before anything is checked. Devices, recording and
 * the script variable are shared by the whole process, so each test puts back what it switched on.
 */
#include "engine/off_screen.h"

#include "engine/audio/audio.h"
#include "engine/graphics/recording.h"
#include "engine/input/input.h"
#include "engine/input/input_feed.h"
#include "engine/system/devices.h"
#include "engine/world/frame.h"
#include "engine/world/instance.h"
#include "engine/world/test_world.h"
#include "showroom.h"

namespace {

int brightness(const test_pixel& p) { return p.red + p.green + p.blue; }

// Of a square of 9 x 9 pixels: single ones may be a blade of grass.
int brightness_around(int x, int y)
{
    // Four bytes a pixel and 480 pixels a row; the middle must lie at least 4 pixels from every
    // edge.
    const auto pixels = read_surface(main_surface());
    int sum = 0;
    for (int row = y - 4; row <= y + 4; ++row)
        for (int column = x - 4; column <= x + 4; ++column) {
            const std::uint8_t* p = &pixels[(std::size_t(row) * 480 + column) * 4];
            sum += brightness({p[0], p[1], p[2], p[3]});
        }
    return sum / 81;
}

void play(int frames)
{
    while (frames--)
        step_frame();
}

}

TEST_CASE("the showroom runs, plays and is lit")
{
    off_screen window;
    // The fixture's own target is let go, as brightness_around reads the main surface.
    window.target.reset();
    load_sprites();
    start_up_devices(sound_output::silent);
    load_sound_list("sounds/sounds.json");
    load_sound_group("main");
    record_drawing(true);
    enter_showroom();
    play(60);

    // The traveller stands 60 px right of the fire and 30 below, in the middle of the view.
    CHECK(is_playing(sound_by_name("snd_fire1")));
    CHECK(was_drawn("暗くなる前に去れ！"));
    CHECK(brightness_around(180, 95) > 4 * brightness_around(470, 10));

    feed_pointer({470, 135});
    play(1);
    // 90 px right of the middle of the view, on the side to which the pointer was just moved.
    const int lit = brightness_around(330, 135);
    feed_pointer({10, 135});
    play(1);
    CHECK(lit > 1.5 * brightness_around(330, 135));  // the torch looks elsewhere

    const instance* traveller = first(kind_by_name("traveller"));
    REQUIRE(traveller);
    const double start = traveller->x();
    feed_key('D', true);
    play(50);
    // Let go before the stick is pushed, so that the second fifty frames show the stick alone.
    // Both halves together make 120 px, 1.2 a frame on average.
    feed_key('D', false);
    feed_pad(0, true);
    feed_pad_axis(0, pad_axis::left_x, 1);
    play(50);
    CHECK(traveller->x() == doctest::Approx(start + 120));

    feed_button(buttons::left, true);
    play(1);
    CHECK(is_playing(sound_by_name("snd_makarov")));
    feed_button(buttons::left, false);
    play(100);

    record_drawing(false);
    shut_down_world();
    shut_down_devices();
}

TEST_CASE("a run can be played from a script")
{
    struct walker : instance {
        // Each frame with D held adds 1 to x, and the one press of escape adds 1 to y. D is down
        // from frame 5 to frame 25, which gives 20.
        void on_step() override { move_by(key_held('D'), key_pressed(keys::escape)); }
    };
    off_screen window;
    window.target.reset();
    const test_world world({{.name = "walker", .behaviour = class_of<walker>}});
    start_up_devices(sound_output::silent);
    const instance& subject = create(kind_by_name("walker"), {});
    const std::string script = window.folder + "/run", picture = window.folder + "/run.png";
    // The blank line and the unknown word must not stop the script; its last line is what ends
    // run_frames.
    write_file(script, "5 key d down\n25 key D up\n\n30 key 27 tap\n31 dance\n40 picture " + picture + "\n50 end\n");
    setenv("MORVAST_SCRIPT", script.c_str(), true);
    run_frames();
    unsetenv("MORVAST_SCRIPT");
    CHECK(subject.position() == point{20, 1});
    CHECK(file_exists(picture));
    shut_down_devices();
}
