/*
 * Draws small sprites of known colours and compares single pixels with values worked out by hand.
 * The off_screen fixture sends drawing into a surface of 32 x 32; tests of the room, the window or
 * the GUI first end that target, set a window size and begin a picture of their own. Tests of the
 * finished window read a saved screenshot, the others read surfaces. Draw state and shader
 * uniforms are shared by whatever is drawn next, so scopes or explicit resets bound them, and any
 * graphics error left over fails the test when the fixture is destroyed.
 */
#include "engine/off_screen.h"

#include "engine/graphics/vertex_buffers.h"
#include "engine/world/camera.h"
#include "engine/world/tiles.h"

#include <set>

TEST_CASE_FIXTURE(off_screen, "sprites are mirrored, turned, tinted and cut")
{
    draw_sprite("s_corners", 0, {1, 1});
    CHECK(at(1, 1) == opaque(test_red));
    CHECK(at(2, 1) == opaque(test_green));
    CHECK(at(2, 2) == opaque(test_blue));
    CHECK(at(1, 2) == opaque(test_yellow));
    CHECK(at(0, 0) == test_pixel{});
    CHECK(at(3, 3) == test_pixel{});

    // The origin is the left edge, so the sprite now extends to the left of x = 10: its red column
    // lands on 9 and its green one on 8.
    draw_sprite("s_corners", 0, {10, 1}, -1, 1);  // mirrored about its origin
    CHECK(at(9, 1) == opaque(test_red));
    CHECK(at(8, 1) == opaque(test_green));
    // The turn carries the top row upwards from (12, 4): red lands on row 3, green above it on row
    // 2, and yellow to the right of red.
    draw_sprite("s_corners", 0, {12, 4}, 1, 1, 90);  // counter-clockwise
    CHECK(at(12, 3) == opaque(test_red));
    CHECK(at(12, 2) == opaque(test_green));
    CHECK(at(13, 3) == opaque(test_yellow));
    // The target holds colours already multiplied by their alpha: 200 and 100 at one half become
    // 100 and 50.
    draw_sprite("s_corners", 3, {16, 1}, 1, 1, 0, rgb(200, 100, 0), 0.5);  // frame 3 is frame 1
    CHECK(at(16, 1) == test_pixel{100, 50, 0, 128});

    // Of the 5 x 5 asked for, the frame has one column of two pixels. At double size it covers x
    // 20 to 21 and y 1 to 4, green above blue.
    draw_sprite_part("s_corners", 0, 1, 0, 5, 5, {20, 1}, 2, 2);  // clipped to the right column
    CHECK(at(20, 1) == opaque(test_green));
    CHECK(at(21, 4) == opaque(test_blue));
    CHECK(at(22, 1) == test_pixel{});
    // The part is not moved up against the frame: the missing column keeps its place at 24, and
    // red comes at 25.
    draw_sprite_part("s_corners", 0, -1, 0, 3, 1, {24, 1});  // what lies left of the frame stays empty
    CHECK(at(24, 1) == test_pixel{});
    CHECK(at(25, 1) == opaque(test_red));

    draw_sprite_corners("s_corners", 1, {{{1, 10}, {5, 10}, {5, 12}, {1, 12}}});
    CHECK(at(4, 11) == opaque(white));
    // The four colours belong to the corners, red for the upper two and blue for the lower two,
    // and run into each other across the 8 x 8 px.
    draw_sprite_general("s_corners", 1, 0, 0, 2, 2, {8, 10}, 4, 4, 0, {test_red, test_red, test_blue, test_blue});
    CHECK(at(9, 10).red > 200);
    CHECK(at(9, 17).blue > 200);

    draw_sprite_tiled("s_corners", 0, {5, 5}, 1, 1, white, 1, {20, 20, 24, 25});
    CHECK(at(21, 21) == opaque(test_red));  // odd places, as (5, 5)
    CHECK(at(20, 20) == opaque(test_blue));
    CHECK(at(24, 24) == test_pixel{});
}

TEST_CASE_FIXTURE(off_screen, "nine-slice sprites keep their borders")
{
    // Covers 4 to 24 by 4 to 16. The borders stay 2 px wide, so green fills 6 to 22 by 6 to 14 and
    // the pixels tested sit on either side of that line.
    draw_sprite_stretched("s_frame", 0, 4, 4, 20, 12);
    CHECK(at(5, 9) == opaque(test_red));
    CHECK(at(6, 6) == opaque(test_green));
    CHECK(at(21, 13) == opaque(test_green));
    CHECK(at(22, 13) == opaque(test_red));
    CHECK(at(24, 10) == test_pixel{});
}

// The expected values follow from an alpha of 128 / 255, or 0.502, over a grey of 100. Each
// subcase gets a fresh fixture and thus a fresh surface.
TEST_CASE_FIXTURE(off_screen, "blending")
{
    clear_target(rgb(100, 100, 100));
    draw_state& now = drawing();
    const draw_scope scope;

    SUBCASE("normal keeps an opaque target opaque")
    {
        draw_sprite("s_half", 0, {10, 10});
        // 100 x 0.498 + 255 x 0.502 = 178.
        CHECK(at(10, 10) == test_pixel{178, 178, 178, 255});
    }
    SUBCASE("additive adds the colour and keeps the alpha, with a shader too")
    {
        now.blending = blending::additive;
        draw_sprite("s_half", 0, {10, 10}, 1, 1, 0, test_red);
        // 100 + 255 x 0.502 = 228 for red, while green and blue gain nothing from a red tint.
        CHECK(at(10, 10) == test_pixel{228, 100, 100, 255});
        const shader_scope shader("shd_grey");
        draw_sprite("s_half", 0, {20, 20}, 1, 1, 0, test_red);
        CHECK(at(20, 20) == test_pixel{228, 100, 100, 255});
    }
    SUBCASE("subtract takes away by the source's alpha, whatever its colour")
    {
        now.blending = blending::subtract;
        draw_sprite("s_half", 0, {10, 10}, 1, 1, 0, test_red);
        // Colour and alpha alike are multiplied by 1 - 0.502. An opaque source therefore leaves
        // nothing at all, as the next sprite shows.
        CHECK(at(10, 10) == test_pixel{50, 50, 50, 127});
        draw_sprite("s_corners", 1, {20, 20});
        CHECK(at(20, 20) == test_pixel{});
    }
    SUBCASE("brighten is light: what is there shows more of its own colour")
    {
        clear_target(rgb(100, 0, 200));
        now.blending = blending::brighten;
        draw_sprite("s_half", 0, {10, 10}, 1, 1, 0, rgb(255, 255, 0));
        // The gain is what is there times the source: red 100 + 100 x 0.502 = 150. Green has
        // nothing to multiply, and blue gets no light from yellow.
        CHECK(at(10, 10) == test_pixel{150, 0, 200, 255});
    }
    SUBCASE("off replaces, also where the source is clear")
    {
        now.blending = blending::off;
        // The ring covers 8 to 12 by 6 to 10, so (10, 8) is its hollow middle. There the clear
        // source wipes out the grey, where normal blending would keep it.
        draw_sprite("s_ring", 0, {10, 10});
        CHECK(at(10, 8) == test_pixel{});
        CHECK(at(8, 8) == opaque(white));
    }
}

// This holds because a surface stores colour multiplied by alpha. The red goes in as 77 with alpha
// 77 and must only be added to the blue when the surface is drawn; multiplied a second time it
// would come out at about 23.
TEST_CASE_FIXTURE(off_screen, "a half-transparent drawing looks the same through a surface as drawn directly")
{
    clear_target(rgb(0, 0, 200));
    draw_sprite("s_half", 0, {6, 6}, 1, 1, 0, test_red, 0.6);
    owned_surface inner(create_surface(8, 8));
    {
        const target_scope nested(inner);
        drawing().depth_test = true;  // ends with the target
        draw_sprite("s_half", 0, {4, 4}, 1, 1, 0, test_red, 0.6);
        owned_surface innermost(create_surface(4, 4));
        // Declared after its surface, so it ends first and the surface is no longer a target when
        // it is freed.
        const target_scope deeper(innermost);
        draw_rectangle(0, 0, 3, 3);
    }
    CHECK_FALSE(drawing().depth_test);
    draw_surface(inner, {12, 2});
    // The inner surface lies at (12, 2), which puts the middle of its sprite, (4, 4), at (16, 6).
    CHECK(at(16, 6) == at(6, 6));
    CHECK(at(12, 2) == opaque(rgb(0, 0, 200)));

    {
        // Without a surface the drawing goes nowhere. If it fell through to the sheet, the pixel
        // at (0, 0) would lose its blue.
        const target_scope lost(surface_id{});
        draw_rectangle(0, 0, 31, 31);
    }
    // Asks for more than the surface has: of the 20 x 20 from (3, 3) only 5 x 5 exist, and the
    // first of them lands on (20, 20).
    draw_surface_part(inner, 3, 3, 20, 20, {20, 20});
    CHECK(at(20, 20) == at(6, 6));
    CHECK(at(0, 0) == opaque(rgb(0, 0, 200)));
}

TEST_CASE_FIXTURE(off_screen, "shapes cover both corner pixels")
{
    drawing().colour = test_red;
    // Both corners are pixels to be filled, so this covers 4 x 3 of them, not 3 x 2.
    draw_rectangle(2, 2, 5, 4);
    CHECK(at(2, 2) == opaque(test_red));
    CHECK(at(5, 4) == opaque(test_red));
    CHECK(at(6, 4) == test_pixel{});
    draw_rectangle(10, 2, 14, 6, true);
    CHECK(at(14, 6) == opaque(test_red));
    CHECK(at(12, 4) == test_pixel{});
    draw_line({2, 10}, {9, 10});
    CHECK(at(2, 10) == opaque(test_red));
    CHECK(at(9, 10) == opaque(test_red));
    CHECK(at(10, 10) == test_pixel{});
    CHECK(at(5, 9) == test_pixel{});
    draw_line({12, 10}, {12, 14});
    CHECK(at(12, 14) == opaque(test_red));
    draw_point({15, 15});
    CHECK(at(15, 15) == opaque(test_red));
    draw_circle({22, 22}, 4);
    CHECK(at(22, 22) == opaque(test_red));
    CHECK(at(22, 26) == opaque(test_red));
    CHECK(at(18, 18) == test_pixel{});
    draw_triangle({0, 20}, {8, 20}, {0, 28});
    CHECK(at(1, 21) == opaque(test_red));
    CHECK(at(7, 27) == test_pixel{});
    // The colour was set without a scope, so the state goes back to its defaults by hand.
    drawing() = {};
}

TEST_CASE_FIXTURE(off_screen, "sprites and batched quads cover each other by depth, whatever their order")
{
    // Room drawing goes to the main surface, so the fixture's target has to end first.
    target.reset();
    begin_room_drawing({0, 0, 480, 270});
    const page_place red = sprite_place("s_frame", 0);
    vertex_buffer trees;
    trees.begin(vertex_layout::scenery);
    const auto add = [&](float left, float z) {
        trees.add_quad(
            left, 0, left + 8, 8, z, float(red.part.left), float(red.part.top), float(red.part.right), float(red.part.bottom), 0);
    };
    add(0, -100);
    add(20, -100);
    trees.end();
    trees.freeze();

    // The smaller depth is nearer: the trees at -100 cover what is drawn at -50, and -150 covers
    // the trees.
    drawing().depth = -50;
    draw_sprite("s_corners", 1, {1, 1}, 3, 3);  // behind, and drawn first
    // Only the trees leave their depth behind. Without it the next sprite, which is farther away
    // but drawn later, would paint over the second tree.
    drawing().depth_write = true;
    trees.submit(red.page);
    drawing().depth_write = false;
    draw_sprite("s_corners", 1, {21, 1}, 3, 3);  // behind, and drawn last
    drawing().depth = -100;
    draw_sprite("s_corners", 1, {24, 4}, 1, 1);  // equal passes
    drawing().depth = -150;
    draw_sprite("s_corners", 1, {4, 4}, 1, 1);
    CHECK(at(main_surface(), 3, 3) == opaque(test_green));
    CHECK(at(main_surface(), 4, 4) == opaque(white));
    CHECK(at(main_surface(), 22, 2) == opaque(test_green));
    CHECK(at(main_surface(), 24, 4) == opaque(white));

    SUBCASE("and come back with the device")
    {
        // The frozen buffer has to survive the loss of the device, while surfaces do not: the
        // sheet is gone, and a new picture must begin before anything can be drawn.
        rebuild_device();
        CHECK_FALSE(sheet.exists());
        begin_picture();
        begin_room_drawing({0, 0, 480, 270});
        trees.submit(red.page);
        CHECK(at(main_surface(), 3, 3) == opaque(test_green));
    }
}

TEST_CASE_FIXTURE(off_screen, "tiles are mirrored, turned over and turned")
{
    // A set of one tile of 2 px: the frame is cut off behind it.
    tile_map map("ground", {1, 1}, "s_corners", 2, 4, 1);
    // Cells are 2 px wide from x = 1, so these three start at 3, 5 and 7. Cell 0 is not set and
    // leaves its pixels clear.
    map.set(1, 0, tile_mirrored);
    map.set(2, 0, tile_upside_down);
    map.set(3, 0, tile_turned);
    draw_tile_map(map);
    CHECK(at(1, 1) == test_pixel{});
    CHECK(at(3, 1) == opaque(test_green));
    CHECK(at(5, 1) == opaque(test_yellow));
    // The turn is clockwise, unlike the angles of sprites: yellow goes from the bottom left to the
    // top left, and red from there to the top right.
    CHECK(at(7, 1) == opaque(test_yellow));
    CHECK(at(8, 1) == opaque(test_red));
    map.set(0, 0, 2);  // the set has no such tile, but the page goes on
    draw_tile_map(map);
    CHECK(at(1, 1) == test_pixel{});
    draw_tile("s_corners", tile_mirrored, {1, 3}, 2);
    CHECK(at(1, 3) == opaque(test_green));
}

TEST_CASE_FIXTURE(off_screen, "shaders at rest give the picture back")
{
    // Gives the picture without a shader, against which each shader is held. The loop has to draw
    // the same sprites at the same places.
    const auto draw = [&] {
        clear_target(0, 0);
        draw_sprite("s_frame", 0, {4, 4});
        draw_sprite("s_corners", 0, {20, 4}, 2, 2);
        return read_surface(sheet);
    };
    const auto plain = draw();
    for (const char* name : {"shd_outline", "shd_loot_seen", "shd_grey", "shd_scope", "shd_full_alpha", "shd_radiation",
             "shd_night_vision", "shd_grade_1", "shd_grade_2", "shd_grade_3", "shd_chroma_1", "shd_chroma_2", "shd_chroma_3",
             "shd_grass", "shd_props", "shd_wet_props", "shd_tree"}) {
        CAPTURE(name);
        REQUIRE(shader_exists(name));
        clear_target(0, 0);
        // No uniform is set after this, which is what being at rest means here.
        const shader_scope shader(name);
        draw_sprite("s_frame", 0, {4, 4});
        draw_sprite("s_corners", 0, {20, 4}, 2, 2);
        const auto through = read_surface(sheet);
        int worst = 0;
        // i / 4 * 4 + 3 is the alpha byte of the pixel that byte i belongs to: 11 for i = 10. With
        // shd_full_alpha, pixels that are clear in the plain picture are left out, since that
        // shader may change them.
        for (std::size_t i = 0; i < plain.size(); ++i)
            if (name != std::string_view("shd_full_alpha") || plain[i / 4 * 4 + 3])
                worst = std::max(worst, std::abs(plain[i] - through[i]));
        CHECK(worst <= 1);
    }
}

TEST_CASE_FIXTURE(off_screen, "shaders do what their uniforms say")
{
    const page_place ring = sprite_place("s_ring", 0);
    SUBCASE("a contour stands outside the frame and looks at nothing beside it")
    {
        const shader_scope shader("shd_outline");
        set_uniform("size", {ring.texel_width, ring.texel_height});
        set_uniform("thick", {1});
        set_uniform("oColor", {1, 0, 0});
        // Keeps the shader from looking beyond the frame. On the page the ring starts at x = 16,
        // right beside the opaque s_frame; taken for part of the ring, that neighbour could put a
        // contour on (8, 12) as well.
        set_uniform("uvs", {ring.part.left, ring.part.top, ring.part.right, ring.part.bottom});
        draw_sprite("s_ring", 0, {12, 14});
        CHECK(at(10, 10) == opaque(white));
        CHECK(at(9, 12) == opaque(test_red));
        CHECK(at(12, 9) == opaque(test_red));
        CHECK(at(8, 12) == test_pixel{});
        CHECK(at(12, 12) == test_pixel{});  // two pixels from the ring
        // A name the shader does not know must pass without harm; a graphics error would fail the
        // test at its end.
        set_uniform("no such uniform", {1});
    }
    SUBCASE("a blocked hit has a contour of one texel")
    {
        const shader_scope shader("shd_flash_hit_blocked");
        set_uniform("texture_pixel", {ring.texel_width, ring.texel_height});
        set_uniform("outline_color", {1, 0, 0});
        draw_sprite("s_ring", 0, {12, 14});
        CHECK(at(9, 12) == opaque(test_red));
        CHECK(at(10, 12) == opaque(white));
    }
    SUBCASE("flashes keep the sprite's alpha")
    {
        const shader_scope shader("shd_flash_hit");
        draw_sprite("s_half", 0, {12, 12}, 1, 1, 0, test_red);
        // White takes the place of the sprite's red, yet stays at half alpha, so each colour is
        // stored as 128.
        CHECK(at(12, 12) == test_pixel{128, 128, 128, 128});
    }
    SUBCASE("fog hides what lies behind an edge")
    {
        vertex_buffer edge;
        edge.begin(vertex_layout::position);
        // The edge from (110, 105) to (110, 115) comes as two triangles whose corners differ only
        // in z. They have no area until the shader draws them out away from the light.
        for (const auto& [x, y, z] :
            {std::array{110.f, 105.f, 0.f}, {110, 105, 1}, {110, 115, 0}, {110, 105, 1}, {110, 115, 0}, {110, 115, 1}})
            edge.add(x, y, z);
        edge.end();
        const shader_scope shader("shd_fog_new");
        set_uniform("lightPos", {5, 10});
        // Moves the edge to x = 10, y 5 to 15 in the view, with the light at (5, 10) before it. At
        // x = 12 the shadow begins at y = 3, so (12, 10) is dark and (12, 1) is not.
        set_uniform("camPos", {100, 100});
        edge.submit();
        CHECK(at(12, 10) == opaque(black));
        CHECK(at(30, 10) == opaque(black));
        CHECK(at(8, 10) == test_pixel{});
        CHECK(at(12, 1) == test_pixel{});
    }
    SUBCASE("grass leans by whole pixels of the room, wherever the view is")
    {
        const page_place frame = sprite_place("s_frame", 0);
        vertex_buffer tuft;
        tuft.begin(vertex_layout::scenery);
        tuft.add_quad(20, 20, 28, 28, 0, float(frame.part.left), float(frame.part.top), float(frame.part.right),
            float(frame.part.bottom), 24);
        tuft.end();
        target.reset();
        set_window_size(960, 540);
        // Fractions of a room pixel: the lean must not change with the part by which the view is
        // shifted.
        for (const double left : {0.0, 0.3, 0.8}) {
            begin_picture();
            begin_room_drawing({0, 0, 480, 270});
            set_target_view({left, 0, left + 480, 270});
            const shader_scope shader("shd_grass");
            set_uniform("wind_spd", {-10});
            set_uniform("alpha_cutoff", {0.6});  // the frame's neighbour on the page is half transparent
            tuft.submit(frame.page);
            const auto pixels = read_surface(main_surface());
            // Upright, the green would begin at 22. The rows lean by 3, 2, 2 and 1 px, less
            // towards the foot. Each room row is two rows of the window, which have to agree.
            for (const auto& [row, first_green] : {std::pair{22, 25}, {23, 24}, {24, 24}, {25, 23}})
                for (const int line : {2 * row, 2 * row + 1}) {
                    int x = 0;
                    // Looks for the first byte of green; the red border has none, so it is passed
                    // over.
                    while (x < 959 && !pixels[(line * 960 + x) * 4 + 1])
                        ++x;
                    CAPTURE(left);
                    CAPTURE(line);
                    // The first pixel whose middle is not left of the edge: for 25 and a view at
                    // 0.3 the edge is at 49.4, and ceil(48.9) gives 49.
                    CHECK(x == std::ceil((first_green - left) * 2 - 0.5));
                }
        }
    }
    SUBCASE("a scope inside another of the same shader leaves that one's uniforms alone")
    {
        const shader_scope outer("shd_silhouette");
        set_uniform("colour", {1, 0, 0});
        {
            // The inner scope starts with uniforms of its own, so its sprite comes out black and
            // not in the outer red. After it the outer colour must be back without being set
            // again.
            const shader_scope inner("shd_silhouette");
            draw_sprite("s_corners", 1, {1, 1});
        }
        draw_sprite("s_corners", 1, {5, 1});
        CHECK(at(1, 1) == opaque(black));
        CHECK(at(5, 1) == opaque(test_red));
    }
    SUBCASE("an unknown shader draws plainly")
    {
        const shader_scope shader("shd_nothing");
        draw_sprite("s_corners", 1, {1, 1});
        CHECK(at(1, 1) == opaque(white));
    }
}

TEST_CASE_FIXTURE(off_screen, "while the view moves, things keep their shape, and what it follows keeps its place in the window")
{
    target.reset();
    set_window_size(640, 360);
    std::set<int> widths, places_of_followed;
    // At 4/3 window pixels to a room pixel, the red column is 1.33 px wide and would come out as 1
    // or 2 depending on the view, unless places are fitted to the grid.
    for (double left = 0; left < 3; left += 0.2) {
        set_camera(left, 0, 480, 270);
        begin_picture();
        begin_room_drawing(camera_view());
        draw_sprite("s_corners", 0, {20, 0});
        {
            // The followed sprite moves with the view by the same fractions, so here it must not
            // be fitted: it stays 50.5 px from the view's edge, wherever that is.
            const exact_view scope;
            draw_sprite("s_corners", 0, {left + 50.5, 3});
        }
        const auto pixels = read_surface(main_surface());
        const auto red_in_row = [&](int row) {
            std::vector<int> columns;
            for (int x = 0; x < 100; ++x)
                if (pixels[(row * 640 + x) * 4] > 0)
                    columns.push_back(x);
            return columns;
        };
        // The sets gather one value per view, so a size of 1 at the end means that no view
        // differed from the others.
        widths.insert(int(red_in_row(0).size()));
        REQUIRE_FALSE(red_in_row(4).empty());
        places_of_followed.insert(red_in_row(4).front());
    }
    set_camera(0, 0, 480, 270);
    CHECK(widths.size() == 1);
    CHECK(places_of_followed.size() == 1);
}

TEST_CASE_FIXTURE(off_screen, "the room, the window and the GUI lie over the same picture")
{
    target.reset();
    set_window_size(640, 480);  // letter-boxed: the picture is 640 x 360 from row 60
    CHECK(picture_rectangle() == rectangle{0, 60, 640, 420});
    begin_picture();
    CHECK(surface_width(main_surface()) == 640);  // or the room would be scaled and blurred
    begin_room_drawing({100, 100, 580, 370});
    drawing().colour = test_red;
    // 240 x 135 of the 480 x 270 in view, both last pixels included.
    draw_rectangle(100, 100, 339, 234);  // the top left quarter
    begin_window_drawing();
    begin_gui_drawing();
    drawing().colour = test_blue;
    draw_rectangle(960, 540, 1919, 1079);  // the bottom right quarter
    // 2 GUI pixels are 0.67 of a window pixel, from 100.67 to 101.33, and miss the middle of both
    // pixels they touch. Drawn straight into the window they could vanish; averaged, each pixel
    // gets a third, about 85.
    draw_rectangle(302, 540, 303, 1079);   // as wide as the strokes of small letters
    {
        // Other units for a while: x from 240 on is again the right half, so the bar begins at
        // column 320 of the window. Afterwards the GUI has its 1920 x 1080 back.
        const gui_scope hud(480, 270);
        draw_rectangle(240, 0, 479, 10);
    }
    CHECK(gui_size() == point{1920, 1080});
    end_picture();

    const std::string file = folder + "/shot.png";
    REQUIRE(save_screenshot(file));
    const image shot = load_image(file);
    // Takes the place of the fixture's at() and reads the saved window with its black bars, so
    // rows count from the window's top.
    const auto at = [&](int x, int y) {
        const std::uint8_t* p = shot.at(x, y);
        return test_pixel{p[0], p[1], p[2], p[3]};
    };
    CHECK(shot.width == 640);
    CHECK(at(5, 55) == opaque(black));
    CHECK(at(5, 65) == opaque(test_red));
    CHECK(at(310, 230) == opaque(test_red));
    CHECK(at(330, 250) == opaque(test_blue));
    CHECK(at(330, 62) == opaque(test_blue));
    CHECK(at(310, 250) == opaque(black));
    CHECK(at(100, 300).blue > 50);
    CHECK_FALSE(save_screenshot(folder + "/no/such/folder/shot.png"));
}

TEST_CASE_FIXTURE(off_screen, "in a window of half the GUI's size, strokes of one width look alike wherever they begin")
{
    target.reset();
    set_window_size(960, 540);
    begin_picture();
    begin_window_drawing();
    begin_gui_drawing();
    drawing().colour = white;
    // 3 GUI pixels are 1.5 window pixels, once from 50 to 51.5 and once from 100.5 to 102.
    draw_rectangle(100, 0, 102, 1079);
    draw_rectangle(201, 0, 203, 1079);
    end_picture();

    const std::string file = folder + "/strokes.png";
    REQUIRE(save_screenshot(file));
    const image shot = load_image(file);
    // Adds up seven columns, so it does not matter how a stroke's light is spread over its pixels,
    // only how much there is.
    const auto light_around = [&](int column) {
        int light = 0;
        for (int x = column - 3; x <= column + 3; ++x)
            light += shot.at(x, 270)[0];
        return light;
    };
    CHECK(light_around(50) > 0);
    CHECK(light_around(50) == doctest::Approx(light_around(101)).epsilon(0.1));
}

TEST_CASE_FIXTURE(off_screen, "a post pass takes the main surface's place")
{
    target.reset();
    // Keeps the main surface from being shown by itself, as the result of the pass is to stand in
    // its place.
    present_main_surface(false);
    begin_picture();
    begin_room_drawing({0, 0, 480, 270});
    drawing().colour = test_red;
    draw_rectangle(0, 0, 99, 99);
    begin_window_drawing();
    owned_surface result(surface_ensure({}, -1, -1));
    {
        const target_scope pass(result);
        // Copies pixels as they are, alpha included, instead of blending them with what the new
        // surface holds.
        drawing().blending = blending::off;
        const shader_scope shader("shd_grey");
        set_uniform("amount", {1});
        draw_surface(main_surface(), {});
    }
    drawing().blending = blending::normal;
    show_surface(result);
    end_picture();
    // Stands before the REQUIRE, which leaves the test when it fails and would pass the changed
    // setting on to later tests.
    present_main_surface(true);

    REQUIRE(save_screenshot(folder + "/shot.png"));
    const image shot = load_image(folder + "/shot.png");
    // Red counts for 0.299 of the brightness, and 0.299 x 255 = 76.
    CHECK(shot.at(50, 50)[0] == doctest::Approx(76).epsilon(0.02));  // as bright as red is
    CHECK(shot.at(50, 50)[2] == shot.at(50, 50)[0]);
    CHECK(shot.at(200, 50)[0] == 0);
}
