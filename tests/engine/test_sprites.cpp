/*
 * Checks sprite facts, masks, loading and recorded drawing. Most cases need only a folder with a
 * test list, which sprites_only makes and removes; only the case with the missing page looks at
 * drawn pixels. Sprites and the log listener are shared by the process, so the fixture loads its
 * list afresh for each case and takes its listener off at the end.
 */
#include "engine/off_screen.h"

#include "core/log.h"
#include "engine/graphics/recording.h"

namespace {

// The folder and the log are initialised before the constructor's body runs, although they are
// declared below it. The listener is set after loading, so the log holds only what the test itself
// causes.
struct sprites_only {
    sprites_only()
    {
        make_test_sprites(folder);
        load_sprites(folder + "/sprites.json");
        set_log_listener([this](const std::string& line) { log += line + "\n"; });
    }
    ~sprites_only()
    {
        // The listener points into this object and has to go before the log does.
        set_log_listener(nullptr);
        std::filesystem::remove_all(folder);
    }

    const std::string folder = new_test_folder();
    std::string log;
};

}

TEST_CASE_FIXTURE(sprites_only, "facts of sprites need no picture")
{
    const sprite_facts& half = sprite_info("s_half");
    CHECK(half.width == 4);
    CHECK(half.origin == point{2, 2});
    CHECK(half.speed == 0.5);
    CHECK(sprite_info("s_corners").frames == 2);
    // Frames are rounded down and then wrapped into the two there are: -0.5 becomes -1 and so 1.
    // Even 1e300, far beyond an int, wraps to 0.
    for (const auto& [frame, is] : {std::pair(1.9, 1), {2, 0}, {-1, 1}, {-0.5, 1}, {1e300, 0}})
        CHECK(sprite_frame(sprite_info("s_corners"), frame) == is);

    // Asking by name is silent, asking for facts of an unknown sprite is logged; the empty log
    // must be checked between the two.
    CHECK_FALSE(sprite_by_name("s_nothing"));
    CHECK(log.empty());
    CHECK(sprite_info("s_nothing").width == 0);
    CHECK(log.find("s_nothing") != std::string::npos);

    const unsigned revision = sprite_revision();
    set_sprite_origin("s_half", 0, 0);
    CHECK(sprite_info("s_half").origin == point{});
    CHECK(sprite_revision() != revision);

    const page_place place = sprite_place("s_frame", 0);
    // Parts are fractions of the page: at a texel height of 1/16 the page is 16 pixels high, and 0
    // to 0.5 are its upper 8 rows.
    CHECK(place.part == rectangle{0.25, 0, 0.5, 0.5});
    CHECK(place.texel_height == 1.0 / 16);
    CHECK(texture_group_pages("main") == 1);
    CHECK(texture_group_sprites("main").size() == 4);
    CHECK_FALSE(load_texture_group("broken"));
    CHECK_FALSE(load_texture_group("no such group"));
}

TEST_CASE_FIXTURE(sprites_only, "masks")
{
    CHECK(sprite_box("s_half") == rectangle{0, 0, 4, 4});
    CHECK(sprite_pixels("s_half").opaque(3, 3));
    const sprite_mask& ring = sprite_pixels("s_ring");
    CHECK(sprite_box("s_ring") == rectangle{0, 0, 5, 5});
    CHECK(ring.opaque(0, 0));
    CHECK_FALSE(ring.opaque(2, 2));
    // One column past the last: outside the mask counts as not opaque.
    CHECK_FALSE(ring.opaque(5, 0));
}

TEST_CASE_FIXTURE(sprites_only, "sprites from files")
{
    image strip = make_image(4, 2);
    for (int x = 0; x < 4; ++x)
        for (int y = 0; y < 2; ++y)
            std::copy_n(std::array<std::uint8_t, 4>{std::uint8_t(x == 3 ? 200 : 10), 20, 30, 255}.data(), 4, strip.at(x, y));
    save_image(folder + "/strip.png", 4, 2, strip.pixels.get());
    // A strip 4 wide cut into two frames gives frames 2 wide.
    const sprite_id loaded = load_sprite(folder + "/strip.png", 2, true, false, {1, 1});
    CHECK(sprite_info(loaded).frames == 2);
    CHECK(sprite_info(loaded).width == 2);
    CHECK(sprite_info(loaded).origin == point{1, 1});
    // Counted while the sprite is loaded: the later load takes the number that was freed, so the
    // count comes out the same.
    const int count = sprite_count();
    free_sprite(loaded);
    CHECK_FALSE(sprite_exists(loaded));
    free_sprite("s_half");  // not from a file: stays
    CHECK(sprite_exists("s_half"));
    CHECK(load_sprite(folder + "/strip.png") == loaded);
    CHECK(sprite_count() == count);

    write_file(folder + "/damaged.png", "no picture");
    CHECK_FALSE(load_sprite(folder + "/damaged.png"));
    CHECK_FALSE(load_sprite(folder + "/missing.png"));
    CHECK(log.find("damaged.png") != std::string::npos);
    CHECK(log.find("missing.png") != std::string::npos);

    // A list that fails to load leaves no sprites at all, not those of the list before.
    write_file(folder + "/sprites.json", "{");
    CHECK_FALSE(load_sprites(folder + "/sprites.json"));
    CHECK(sprite_count() == 0);
}

TEST_CASE_FIXTURE(off_screen, "a missing page draws nothing, a loaded picture has no background")
{
    draw_sprite("s_broken", 0, {2, 2});
    draw_sprite(no_sprite, 0, {2, 2});
    CHECK(at(3, 3) == test_pixel{});
    const sprite_id loaded = load_sprite(folder + "/main.png", 1, true);
    draw_sprite(loaded, 0, {});
    CHECK(at(0, 0) == opaque(test_red));
    free_sprite(loaded);
}

TEST_CASE_FIXTURE(sprites_only, "draw calls can be looked at without graphics")
{
    // The window is opened anew in a mode that only records, so the calls below are checked by
    // what was noted of them.
    close_window();
    open_window({.mode = display_mode::recorded});
    record_drawing(true);
    begin_picture();
    begin_room_drawing({0, 0, 480, 270});
    drawing().depth = -20;
    draw_sprite("s_half", 0, {10, 20}, 1, 1, 0, test_red, 0.5);
    // The scopes end with the block, so target and shader hold for the rectangle alone.
    surface_id sheet = create_surface(10, 10);
    {
        const target_scope target(sheet);
        const shader_scope shader("shd_grey");
        draw_rectangle(1, 1, 2, 2);
    }
    REQUIRE(recorded().size() == 2);
    const drawn& sprite = recorded()[0];
    CHECK(sprite.name == "s_half");
    CHECK(sprite.position == point{10, 20});
    // The position less the origin, 10 - 2 and 20 - 2, then 4 further each way.
    CHECK(sprite.area == rectangle{8, 18, 12, 22});
    CHECK(sprite.depth == -20);
    CHECK(sprite.tint == test_red);
    CHECK(recorded()[1].shader == "shd_grey");
    CHECK(recorded()[1].target == sheet);
    CHECK(was_drawn("rectangle"));

    lose_surfaces();
    CHECK_FALSE(surface_exists(sheet));
    // A lost surface is made again in the size asked for; -1 takes the size of the main surface.
    CHECK(surface_width(surface_ensure(sheet, 7, 3)) == 7);
    CHECK(surface_width(surface_ensure(sheet, -1, -1)) == surface_width(main_surface()));
    end_picture();
    record_drawing(false);
}
