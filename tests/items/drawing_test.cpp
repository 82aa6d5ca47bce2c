/*
 * Draws stacks onto an off-screen picture and reads single pixels back, to check position,
 * turning, tint and the cache of composed weapons. The drawn_items fixture gives three items small
 * test sprites, so that each expected colour can be worked out by hand. The cache case also
 * replaces the game clock, and has to put it back at the end.
 */
#include "engine/off_screen.h"
#include "items/item_data.h"

#include "core/clock.h"
#include "items/loot_drawing.h"
#include "items/mod_container.h"

namespace {

// The carbine looks like a red frame around green, 8 x 8; its laser is white and lies below it.
struct drawn_items : off_screen, item_data {
    drawn_items()
    {
        load_sprites(off_screen::folder + "/sprites.json");
        item_set("carbine", "basic", "sprite_inv", "s_frame");
        item_set("laser", "basic", "sprite_ingame", "s_corners");
        item_set("fmj", "basic", "sprite_inv", "s_corners");
        // Removes the attachments a new carbine comes with, so that the drawing starts from the
        // bare weapon.
        loot_mod_cont_clear(*carbine.mods());
    }
    loot carbine = class_loot("carbine", 1);
};

}

TEST_CASE("stacks are drawn where they lie, turned or not")
{
    drawn_items picture;
    const loot rounds = class_loot("fmj", 1);
    // At scale 2 a sprite pixel covers two of the picture's, so x = 5 lies in the second one: (5 -
    // 2) / 2 is 1.
    loot_draw(rounds, 2, 4, {.scale = 2});
    CHECK(picture.at(2, 4) == opaque(test_red));
    CHECK(picture.at(5, 4) == opaque(test_green));
    loot_draw(rounds, 10, 4, {.rotation = 90, .scale = 2});  // counter-clockwise
    CHECK(picture.at(10, 4) == opaque(test_green));
    CHECK(picture.at(10, 7) == opaque(test_red));
    // The turned picture still has its top left corner at the given position and must not spill to
    // the left of it.
    CHECK(picture.at(9, 7).alpha == 0);
    loot_draw_highlight(rounds, 20, 20, {.scale = 1, .tint = test_blue});
    CHECK(picture.at(19, 20) == opaque(test_blue));
    // Red under a blue tint of 40 percent: 0.6 * 255 is 153 and 0.4 * 255 is 102.
    CHECK(picture.at(20, 20) == test_pixel{153, 0, 102, 255});
}

TEST_CASE("a weapon is composed once for each set of attachments")
{
    drawn_items picture;
    const auto clock = std::make_shared<manual_clock>();
    set_game_clock(clock);
    const ref<record> mods = picture.carbine.mods();
    const auto fetch = [&] { return surface_cache_fetch_weapon("carbine", mods, false); };
    const surface_id bare = fetch();
    // The same id again means that the surface was reused, not composed anew.
    CHECK(fetch() == bare);
    CHECK(off_screen::at(bare, 0, 0) == opaque(test_red));

    loot_mod_cont_set(*mods, key("handguard"), "guard");  // at 24, 11
    loot_mod_cont_set(*mods, key("att_1"), "laser");      // at 2, 3 of the guard
    const surface_id fitted = fetch();
    CHECK(fitted != bare);
    // Offsets add up along the chain of attachments: 24 + 2 is 26 and 11 + 3 is 14.
    CHECK(off_screen::at(fitted, 26, 14) == opaque(test_red));
    const surface_id outlined = surface_cache_fetch_weapon("carbine", mods, true);
    CHECK(off_screen::at(outlined, 22, 14) == opaque(black));
    CHECK(off_screen::at(outlined, 26, 14) == opaque(test_red));

    loot_draw_highlight(picture.carbine, 4, 4, {.scale = 1, .tint = test_blue});
    CHECK(picture.at(3, 4) == opaque(test_blue));

    clock->time += 900'000;
    // Being fetched renews an entry's age. At the pruning below fitted is 200'000 old and stays,
    // while bare, last fetched at the start, is 1'100'000 old and goes.
    CHECK(fetch() == fitted);
    clock->time += 200'000;
    surface_cache_prune();
    CHECK(surface_exists(fitted));
    CHECK_FALSE(surface_exists(bare));
    set_game_clock(nullptr);
}
