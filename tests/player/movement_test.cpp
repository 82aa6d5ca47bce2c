/*
 * Drives the player with fed keys, stick axes and pointer positions, lets whole frames pass, and
 * compares where he and the camera end up with computed numbers. Input stays as it was fed until
 * something feeds it again, so a case that holds a key must release it or reckon with it later.
 * Most cases run in the walled yard, whose fixture is built anew for each of them; the camera
 * cases also use the bunker and an open road.
 */
#include "survivor.h"

#include "ai/perception/player_signals.h"
#include "engine/space/collision.h"
#include "engine/world/camera.h"
#include "foundation/settings.h"
#include "game_ui/aim_cursor.h"
#include "items/item_getters.h"
#include "player/camera.h"
#include "world/families.h"

using doctest::Approx;

namespace {

// Multiplies the expected speeds below: walking makes 0.75 * 1.1 = 0.825 a frame, running 1.2 *
// 1.1 = 1.32.
constexpr double unarmed = 1.1;  // both weapon slots are empty

// Of one frame, while the keys are held.
point pace(running_game& game, std::initializer_list<int> held)
{
    for (const int code : held)
        feed_key(code, true);
    // Only the second frame is measured, because previous_position() reaches back a single frame;
    // the first lets the keys take effect.
    game.step(2);
    const point moved = me().position() - me().previous_position();
    for (const int code : held)
        feed_key(code, false);
    // The release needs a frame of its own, or the next call would begin with the player still
    // moving.
    game.step();
    return moved;
}

}

TEST_CASE_FIXTURE(yard, "walls stop the player at every angle and speed, who slides along them")
{
    for (const double haste : {0.3, 1.0, 7.0})
        for (const std::string_view held : {"W", "WD", "D", "SD", "S", "SA", "A", "WA"}) {
            CAPTURE(held);
            me().set_position({35.3, 40.6});
            // Serves as a plain factor on the speed here: 1 leaves the usual pace, which the check
            // after the loop relies on.
            me().mutant_slow_multiplier = haste;
            for (const char code : held)
                feed_key(code, true);
            for (int frame = 0; frame < 120; ++frame) {
                aim_at(me().position() + point{frame % 2 ? 50.0 : -50.0, 0});  // turning round takes no room
                REQUIRE_FALSE(overlap(me(), {family::solid, family::solid_can_see}));
            }
            // Up and right at once splits the pace by 1.4, and the wall above takes only the
            // upward part: 120 frames * 0.825 / 1.4 is about 70.7, so x ends near 106.
            if (held == "WD" && haste == 1)
                CHECK(me().x() == Approx(35.3 + 120 * 0.75 * unarmed / 1.4).epsilon(0.02));
            for (const char code : held)
                feed_key(code, false);
            step();
        }
}

TEST_CASE_FIXTURE(yard, "a grazed corner lets the player by, a wall that is met squarely doesn't")
{
    const rectangle block = nearest(family::solid_can_see, place('='))->bounding_box();
    const double below_feet = me().bounding_box().bottom - me().y();
    for (const auto& [overhang, passes] : {std::pair{4.5, true}, {6.0, false}}) {
        // Puts the bottom of the player's box exactly overhang below the block's top edge. With
        // 4.5 he is shifted off the corner and gets by, so y changes; with 6.0 he is stopped and y
        // must stay exactly the same.
        const double y = block.top - below_feet + overhang;
        me().set_position({block.left - 12, y});
        hold('D', 40);
        CHECK((me().x() > block.left) == passes);
        CHECK((me().y() == y) == !passes);
    }
}

TEST_CASE_FIXTURE(yard, "a stick moves the player by its tilt, as fast in every direction")
{
    feed_pad(0, true);
    const auto pace_at = [&](double angle, double tilt) {
        // Every measurement starts from the same free spot, so that no wall cuts a later one
        // short.
        me().set_position(place('a'));
        feed_pad_axis(0, pad_axis::left_x, step_towards(angle, tilt).x);
        feed_pad_axis(0, pad_axis::left_y, step_towards(angle, tilt).y);
        step(3);
        return distance(me().position(), me().previous_position());
    };
    for (const double angle : {0, 20, 45, 110, 225}) {
        CAPTURE(angle);
        CHECK(pace_at(angle, 1) == Approx(0.75 * unarmed));
        // The speed isn't proportional to the tilt: 0.6 gives half the walking pace, 0.4125 a
        // frame, and not six tenths of it.
        CHECK(pace_at(angle, 0.6) == Approx(0.75 * unarmed / 2));
    }
}

TEST_CASE_FIXTURE(yard, "the load decides how fast the player is")
{
    CHECK(pace(*this, {'D'}).x == Approx(0.75 * unarmed));
    CHECK(pace(*this, {'D', keys::shift}).x == Approx(1.2 * unarmed));
    CHECK(pace(*this, {'A', 'W'}).y == Approx(-0.75 * unarmed / 1.4));

    const loot ballast = equip("rope", placement::grid);
    const auto pace_at = [&](double above_limit) {
        // The quantity may be a fraction, which lets the rope hit a weight just beside the limit.
        // The handle still refers to the stack in the inventory, so changing it changes the load.
        ballast.set_quantity((me().max_weight + above_limit) / item_get_weight("rope"));
        step(31);
        return pace(*this, {'D', keys::shift}).x;
    };
    CHECK(pace_at(-0.1) == Approx(1.2 * unarmed));
    // Shift is held here too, yet up to 5 over the limit the player only gets half the walking
    // pace. Beyond that he stands still, hence 4.9 and 5.1.
    CHECK(pace_at(4.9) == Approx(0.75 * unarmed / 2));
    CHECK(pace_at(5.1) == 0);
}

TEST_CASE_FIXTURE(yard, "running takes breath, but not against a wall; without breath the player walks")
{
    const loot ballast = equip("rope", placement::grid);
    ballast.set_quantity(me().max_weight / 2 / item_get_weight("rope"));
    step(31);
    me().fatigue = 50;  // neither well rested nor tired
    me().stamina = 20;
    feed_key(keys::shift, true);
    hold('D', 20);
    // Breath comes back at 0.18 a frame while running costs more the heavier the load. At half the
    // limit the cost is about 0.465, so 20 frames take 20 down to about 14.3.
    const double cost = mix(0.18, 0.75, me().player_weight / me().max_weight);
    CHECK(me().stamina == Approx(20 + 20 * (0.18 - cost)).epsilon(0.02));
    const ai::footstep* const heard = ai_hearing_last_footstep(me());
    CHECK((heard && heard->running));

    me().stamina = 1;
    // Shift is still held from above. Without clearing this, the check could see the old run going
    // on instead of a new one being refused.
    me().sprint_is_active = false;
    CHECK(pace(*this, {'D'}).x == Approx(0.75 * unarmed));

    // Brings the player up against the wall first, so that the 20 measured frames contain no
    // running at all: 50 + 20 * 0.18 = 53.6.
    hold('W', 60);
    me().stamina = 50;
    hold('W', 20);
    CHECK(me().stamina == Approx(50 + 20 * 0.18).epsilon(0.01));
}

TEST_CASE_FIXTURE(yard, "a toggled run lasts until the player stops")
{
    settings_set("toggle_sprint", true);
    feed_key('D', true);
    step();
    press(keys::shift);
    step(5);
    CHECK(me().hspd == Approx(1.2 * unarmed));
    // One frame without a direction ends the toggled run; pressing D again must then give a walk,
    // though the setting is still on.
    feed_key('D', false);
    step();
    CHECK(pace(*this, {'D'}).x == Approx(0.75 * unarmed));
}

TEST_CASE_FIXTURE(bunker, "the view leads where the player aims, and jumps with a move")
{
    // How far the centre of the view is ahead of the player. The camera glides there, so it gets
    // 90 frames before each check.
    const auto lead = [] { return camera_view().centre() - me().position(); };
    aim_at(me().position() + point{150, 0});
    step(90);
    CHECK(lead().x > 20);
    aim_at(me().position() - point{150, 0});
    step(90);
    CHECK(lead().x < -20);

    me().set_position({693, 1343});
    camera_jump_to_player();
    // Two frames are far too few for gliding over, so the checks pass only if the camera really
    // jumped.
    step(2);
    CHECK(camera_view().top >= 1130);  // the yard, and nothing of the bunker
    CHECK(camera_view().contains(me().position()));
}

TEST_CASE_FIXTURE(yard, "after a close-up of the weapon the player aims where he aimed before")
{
    arm_player("akm");
    aim_at(me().position() + point{60, 0});
    step(60);
    const point before = aim_point() - me().position();
    press('K');
    REQUIRE(me().state == player_state::weapon_look);
    step(70);
    // Moves the pointer while the close-up still runs; the aim must come back to the old offset
    // from the player, within 8, in spite of it.
    feed_pointer(mouse_window() + point{20, 0});  // by an unsteady hand
    REQUIRE(until([] { return me().state == player_state::move; }));
    step(60);
    CHECK(distance(aim_point() - me().position(), before) < 8);
}

TEST_CASE("the view keeps pace without a jitter")
{
    scene road("P" + std::string(80, '.'));
    // Far enough from the road's start, with 90 frames to settle, that the camera follows steadily
    // before its steps are compared with hspd.
    me().set_x(400);
    feed_key('D', true);
    road.step(90);
    for (int frame = 0; frame < 20; ++frame) {
        const double before = camera_view().left;
        road.step();
        REQUIRE(me().hspd > 0);
        CHECK(camera_view().left - before == Approx(me().hspd).epsilon(0.01));
    }
}
