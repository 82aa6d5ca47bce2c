/*
 * Checks pictures that are kept in surfaces and painted again only when needed: a room in chunks,
 * a piece around the view, and decals. Each test moves a 32 x 32 view, draws, and reads pixels
 * back from the fixture's sheet. Counting the paintings shows whether kept pixels were used.
 */
#include "engine/off_screen.h"

#include "engine/effects/decals.h"
#include "engine/graphics/room_pictures.h"
#include "engine/graphics/view_pictures.h"

TEST_CASE_FIXTURE(off_screen, "a room picture is painted when it is first seen, and again when it was lost")
{
    std::vector<rectangle> painted;
    room_picture floor(3000, 1500, [&](const rectangle& area) {
        painted.push_back(area);
        drawing().colour = test_red;
        // Paints the same place for whichever chunk is asked for; what lies outside the chunk is
        // cut off.
        draw_rectangle(1020, 100, 1030, 110);  // over the border between two chunks
    });
    const auto look_at = [&](double x, double y) {
        clear_target(0, 0);
        set_target_view({x, y, x + 32, y + 32});
        floor.draw();
    };
    look_at(1010, 95);
    // The view from 1010 to 1042 touches two chunks of 1024.
    CHECK(painted == std::vector<rectangle>{{0, 0, 1024, 1024}, {1024, 0, 2048, 1024}});
    for (const int x : {1019, 1031})
        CHECK(at(x - 1010, 10) == test_pixel{});
    // 1023 and 1024 lie on either side of the border, where a gap would show.
    for (const int x : {1020, 1023, 1024, 1030})
        CHECK(at(x - 1010, 10) == opaque(test_red));

    look_at(1012, 95);
    CHECK(painted.size() == 2);
    look_at(2980, 1480);
    // The last chunk is cut to the size of the room.
    CHECK(painted.back() == rectangle{2048, 1024, 3000, 1500});
    look_at(5000, 5000);  // outside the room there is nothing
    CHECK(painted.size() == 3);

    // Only marks the chunk; it is painted at the next look, and its neighbour keeps its picture.
    floor.repaint({0, 0, 10, 10});
    look_at(1010, 95);
    CHECK(painted.size() == 4);
}

TEST_CASE_FIXTURE(off_screen, "a picture around the view looks as if it were painted anew, wherever the view has come from")
{
    int paintings = 0;
    view_picture land(8, [&] {
        ++paintings;
        for (int x = -640; x < 1280; x += 5)
            for (int y = -640; y < 1280; y += 7) {
                // Each small rectangle gets a colour from its own place, so a picture shifted by a
                // few pixels would differ.
                drawing().colour = colour((x * 7919 + y * 104729) & 0xffffff);
                draw_rectangle(x, y, x + 4, y + 6);
            }
    });
    const auto look_at = [&](double x, double y) {
        clear_target(0, 0);
        set_target_view({x, y, x + 32, y + 32});
        land.draw();
        return read_surface(sheet);
    };
    for (const point to : {point{100, 100}, {40, 100}, {-30, -20}, {300, 40}, {610, 400}, {560, 370}, {-600, 300}}) {
        const auto seen = look_at(to.x, to.y);
        const int before = paintings;
        CHECK(look_at(to.x, to.y) == seen);
        CHECK(paintings == before);
        // Throws away what was kept, so the next look is painted from scratch and must equal the
        // one put together before.
        land.repaint();
        CHECK(look_at(to.x, to.y) == seen);
        // Moves off, so that the next place is reached from somewhere else.
        look_at(to.x + 40, to.y - 40);
    }
}

TEST_CASE_FIXTURE(off_screen, "decals stay, also when the device forgot them")
{
    decal_map decals(2000, 2000);
    const auto look = [&] {
        clear_target(0, 0);
        set_target_view({1000, 1000, 1032, 1032});
        decals.draw();
    };
    decals.stamp("s_corners", 0, {1022, 1010}, 4, 4);  // over the border between two chunks
    look();
    CHECK(at(22, 10) == opaque(test_red));
    CHECK(at(26, 10) == opaque(test_green));
    decals.stamp("s_corners", 1, {1002, 1010}, 1, 1, 0, test_blue);  // onto a picture that is there already
    look();
    CHECK(at(2, 10) == opaque(test_blue));
    CHECK(at(22, 10) == opaque(test_red));

    const auto before = read_surface(sheet);
    // The target goes before the surfaces do, and the sheet is lost too, so both are made anew.
    // Nothing is stamped again: the decals must come from what the map itself remembers.
    target.reset();
    lose_surfaces();
    sheet = owned_surface(create_surface(32, 32));
    target.emplace(sheet);
    look();
    CHECK(read_surface(sheet) == before);
}
