#pragma once
// A picture off screen, with a few sprites of known colours, for tests that look at pixels.

#include "core/files.h"
#include "core/log.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/images.h"
#include "engine/graphics/presentation.h"
#include "engine/graphics/shaders.h"
#include "engine/graphics/sprites.h"
#include "engine/system/window.h"
#include "test_folder.h"

#include <doctest/doctest.h>

constexpr colour test_red = rgb(255, 0, 0), test_green = rgb(0, 255, 0), test_blue = rgb(0, 0, 255),
                 test_yellow = rgb(255, 255, 0);

struct test_pixel {
    int red = 0, green = 0, blue = 0, alpha = 0;
    // Rounding in blending differs by one between drivers.
    friend bool operator==(const test_pixel& a, const test_pixel& b)
    {
        return std::abs(a.red - b.red) <= 1 && std::abs(a.green - b.green) <= 1 && std::abs(a.blue - b.blue) <= 1
            && std::abs(a.alpha - b.alpha) <= 1;
    }
    friend doctest::String toString(const test_pixel& p)
    {
        return ("(" + std::to_string(p.red) + ", " + std::to_string(p.green) + ", " + std::to_string(p.blue) + "; "
            + std::to_string(p.alpha) + ")")
            .c_str();
    }
};

inline test_pixel opaque(colour c) { return {red(c), green(c), blue(c), 255}; }

// s_corners: 2 x 2 with red, green, blue, yellow from the top left clockwise; its second frame is white.
// s_half: 4 x 4, white at half opacity. s_frame: 8 x 8 nine-slice, a red border of 2 around green. s_ring: 5 x 5, precise,
// hollow.
inline void make_test_sprites(const std::string& folder)
{
    image page = make_image(32, 16);
    const auto fill = [&](int left, int top, int width, int height, colour c, int alpha = 255) {
        for (int y = top; y < top + height; ++y)
            for (int x = left; x < left + width; ++x) {
                std::uint8_t* p = page.at(x, y);
                p[0] = red(c);
                p[1] = green(c);
                p[2] = blue(c);
                p[3] = alpha;
            }
    };
    fill(0, 0, 1, 1, test_red);
    fill(1, 0, 1, 1, test_green);
    fill(1, 1, 1, 1, test_blue);
    fill(0, 1, 1, 1, test_yellow);
    fill(2, 0, 2, 2, white);
    fill(4, 0, 4, 4, white, 128);
    fill(8, 0, 8, 8, test_red);
    fill(10, 2, 4, 4, test_green);
    fill(16, 0, 5, 5, white);
    fill(17, 1, 3, 3, white, 0);
    save_image(folder + "/main.png", page.width, page.height, page.pixels.get());
    write_file(
        folder + "/sprites.json", R"({"groups": {"main": {"pages": ["main.png"]}, "broken": {"pages": ["none.png"]}}, "sprites": {
        "s_corners": {"group": "main", "page": 0, "size": [2, 2], "origin": [0, 0], "frames": [[0, 0], [2, 0]]},
        "s_half": {"group": "main", "page": 0, "size": [4, 4], "origin": [2, 2], "frames": [[4, 0]], "speed": 0.5},
        "s_frame": {"group": "main", "page": 0, "size": [8, 8], "origin": [0, 0], "frames": [[8, 0]], "slices": [2, 2, 2, 2]},
        "s_ring": {"group": "main", "page": 0, "size": [5, 5], "origin": [2, 4], "frames": [[16, 0]], "mask": "precise"},
        "s_broken": {"group": "broken", "page": 0, "size": [4, 4], "origin": [0, 0], "frames": [[0, 0]]}}})");
}

// The window stays open from test to test. Draws go into a surface of 32 x 32 that can be probed, unless a test begins a
// picture.
class off_screen {
public:
    off_screen()
    {
        if (window_mode() != display_mode::headless)
            open_window({.width = 480, .height = 270, .mode = display_mode::headless});
        set_window_size(480, 270);
        make_test_sprites(folder);
        set_log_echo(false);  // one of its pages is missing on purpose
        load_sprites(folder + "/sprites.json");
        set_log_echo(true);
        begin_picture();
        sheet = owned_surface(create_surface(32, 32));
        target.emplace(sheet);
    }
    ~off_screen()
    {
        target.reset();
        std::filesystem::remove_all(folder);
        for (const std::string& error : graphics_errors())
            FAIL_CHECK(error);
    }

    test_pixel at(int x, int y) const { return at(sheet, x, y); }
    static test_pixel at(surface_id surface, int x, int y)
    {
        const auto pixels = read_surface(surface);
        const std::uint8_t* p = &pixels[(std::size_t(y) * surface_width(surface) + x) * 4];
        return {p[0], p[1], p[2], p[3]};
    }

    const std::string folder = new_test_folder();
    owned_surface sheet;
    std::optional<target_scope> target;
};
