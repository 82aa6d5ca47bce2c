// What the rows of the debug menu do to the game once the menu is closed again, and the objects for hunting faults.

#include "autopilot.h"

#include "ai/core/overlay.h"
#include "engine/graphics/recording.h"
#include "engine/input/input_feed.h"
#include "engine/system/window.h"
#include "game_ui/aim_cursor.h"
#include "gunnery.h"
#include "npc/actors/npc.h"
#include "player/player.h"
#include "world/debug_mode.h"
#include "world/families.h"

#include <doctest/doctest.h>

namespace {

// A player in debug mode whose drawing is recorded, so that tests can ask what was on the screen.
// The destructor stops the recording, or it would go on in the tests that follow.
struct developer : autopilot {
    developer()
    {
        general_debug() = true;
        record_drawing(true);
    }
    ~developer() override { record_drawing(false); }

    // Clicks one row and closes the menu again. The extra frames let recorded() show the game
    // without the menu, whose own labels could otherwise be taken for the effect. A second call
    // undoes the first.
    void flip(const std::string& label)
    {
        press(keys::f1);
        REQUIRE(choose(label));
        press(keys::f1);
        step(3);
    }

    // Brings in an enemy with Ctrl+F8 near the aim point and waits until it has noticed the
    // player. Needs debug mode and a place where that key works, so a raid and not the hub.
    void put_enemy_in_view()
    {
        aim_at(local_player()->position() + point{60, 0});
        feed_key(keys::left_control, true);
        press(keys::f1 + 7);
        feed_key(keys::left_control, false);
        npc& enemy = *as_npc(nearest(kind_by_name("loner_enemy2"), aim_point()));
        enemy.hp = 1e6;  // others shoot at it
        // Lowers the standing of the enemy's faction with the player for the moment. Contact can
        // take a while, so up to 900 frames are allowed before the test gives up.
        faction_set_rep_temp(enemy.faction, factions::player, 0);
        REQUIRE(until([&] { return ai_human_debug_knows_contact(*enemy.ai_execution); }, 900));
    }

    // As far as the walls allow, to the freest side, and back.
    double run()
    {
        const point start = local_player()->position();
        double farthest = 0;
        for (const int key : {'W', 'A', 'S', 'D'}) {
            feed_key(keys::left_shift, true);
            hold(key, 15);
            feed_key(keys::left_shift, false);
            farthest = std::max(farthest, distance(start, local_player()->position()));
            // Every direction starts from the same point. Without the return, a wall met on one
            // side would also shorten the later runs.
            local_player()->set_position(start);
            step(2);
        }
        return farthest;
    }

    // Fires one short burst with a newly handed out gun and returns what it lost. The result
    // counts from 100, so a gun left at 99.5 gives 0.5; it is right only if the gun starts at full
    // durability.
    double wear_of_a_shot()
    {
        const loot gun = arm_player("akm");
        step(30);
        aim_at(local_player()->position() + point{80, 0});
        feed_button(buttons::left, true);
        step(3);
        feed_button(buttons::left, false);
        step(10);
        return 100 - gun.durability();
    }

    // By everybody beyond the view.
    double way_of_the_far()
    {
        constexpr double far_off = 800;
        // Handles are kept because somebody may die during the 300 frames; living() is then null
        // and that one is left out of the sum. Distances run straight from start to end, not along
        // the path walked.
        std::vector<std::pair<handle<npc>, point>> before;
        for (npc& one : each_npc(who::asleep_too))
            if (distance(one.position(), local_player()->position()) > far_off)
                before.emplace_back(&one, one.position());
        step(300);
        double sum = 0;
        for (const auto& [one, start] : before)
            if (one.living())
                sum += distance(start, one.living()->position());
        return sum;
    }
};

// Ties a row to the drawing that proves its effect. A key of 0 means that nothing needs pressing;
// otherwise the key opens the view to look into, or, in the second table, is held down to show it.
struct sight {
    const char* row;
    drawn::what kind;
    const char* name;  // a part of it
    bool in_hub;       // on a raid, all of them
    int key = 0;       // shows it, or where to look
};

// A part of the name is enough, so "max: " also finds texts with a number after it.
int count_drawn(const sight& wanted)
{
    return int(std::ranges::count_if(
        recorded(), [&](const drawn& d) { return d.kind == wanted.kind && d.name.find(wanted.name) != d.name.npos; }));
}

using enum drawn::what;

// clang-format off
constexpr sight switched_on[] = {
    {"AI labels and paths",         shape,  "circle",      true},
    {"Roaming numbers",             text,   "roaming: ON", false},
    {"NPC reflexes",                text,   "max: ",       true},
    {"NPC recoil",                  shape,  "ring",        false},
    {"NPC paths on map (slow)",     shape,  "line",        false, 'M'},
    {"HUD glance system",           text,   "Spread",      true},
    {"HUD damage system",           text,   "Mastery",     false},
    {"Show seed / player position", text,   "seed: ",      true},
};
// These views are shown by holding a key and are not clicked in the menu, so the first column only
// names them in failure messages.
constexpr sight held[] = {
    {"Skill factors",               text,   "run speed",   true, keys::f1 + 1},
    {"Skill levels",                text,   "Charisma",    true, keys::f1 + 2},
    {"Map generation timers",       text,   "Total: ",     false, keys::numpad_0 + 1},
    {"Movement grid",               shape,  "rectangle",   true, 'I'},
};
// clang-format on

int look(developer& game, const sight& wanted)
{
    // Without a key the picture is already there to be counted. With one, the view is opened,
    // given ten frames, counted and closed again, so the caller finds the game as it was.
    if (!wanted.key)
        return count_drawn(wanted);
    game.press(wanted.key);
    game.step(10);
    const int count = count_drawn(wanted);
    game.press(wanted.key);
    game.step(10);
    return count;
}

void try_views(developer& game, bool in_hub)
{
    for (const sight& wanted : switched_on) {
        if (in_hub && !wanted.in_hub)
            continue;
        const std::string row = wanted.row;
        CAPTURE(row);
        // Nothing before, something while switched on and nothing afterwards: only then does the
        // drawing come from the row and not from the usual picture.
        CHECK(look(game, wanted) == 0);
        game.flip(row);
        CHECK(look(game, wanted) > 0);
        game.flip(row);
        CHECK(look(game, wanted) == 0);
    }
    for (const sight& wanted : held) {
        if (in_hub && !wanted.in_hub)
            continue;
        const std::string row = wanted.row;
        CAPTURE(row);
        // Other things may draw the same shapes, rectangles above all, so the count is compared
        // with the one just before and need not be zero.
        const int before = count_drawn(wanted);
        feed_key(wanted.key, true);
        game.step(2);
        CHECK(count_drawn(wanted) > before);
        feed_key(wanted.key, false);
        game.step(2);
        CHECK(count_drawn(wanted) == before);
    }
    // The other way round from the rows above: switching this one on must make a drawing
    // disappear.
    game.flip("Hide HUD");
    CHECK_FALSE(was_drawn("s_hp_bar"));
    game.flip("Hide HUD");
    CHECK(was_drawn("s_hp_bar"));

    // The usual run is measured at the same place, so walls shorten both alike and only the ratio
    // counts.
    const double usual = game.run();
    game.flip("Fast run");
    CHECK(game.run() > 2 * usual);
    game.flip("Fast run");
}

}

TEST_CASE("debug menu: what its rows show and change in the hub")
{
    developer game;
    game.step(60);
    try_views(game, true);
}

TEST_CASE("debug menu: what its rows show and change on a raid")
{
    developer game;
    game.depart(area_id::forest, 3);
    // On a raid every view is tried, including those about NPCs, which need somebody in view to be
    // drawn for.
    game.put_enemy_in_view();
    try_views(game, false);

    // Alt is held while the enemy is aimed at. Exactly one inspector must appear, however many
    // NPCs carry labels.
    feed_key(keys::left_alt, true);
    game.flip("AI labels and paths");
    game.aim_at(nearest(kind_by_name("loner_enemy2"), local_player()->position())->position());
    CHECK(count_drawn({"AI inspector", text, "Choice: ", true}) == 1);
    feed_key(keys::left_alt, false);

    // Looks at the first grass drawn and requires that there is some, as the iterator could not be
    // read otherwise. Opaque means that blending is off, which is the default that the row then
    // switches.
    const auto grass_is_opaque = [] {
        const auto grass = std::ranges::find(recorded(), "shd_grass", &drawn::shader);
        REQUIRE(grass != recorded().end());
        return grass->blending == blending::off;
    };
    CHECK(grass_is_opaque());
    game.flip("Opaque grass (optimised)");
    CHECK_FALSE(grass_is_opaque());

    // In debug mode a shot wears nothing unless the row is on. Ordinary wear is therefore measured
    // with debug mode off, and the fast one must be 50 times that: 5 points against 0.1. Debug
    // mode then returns, since the rows below need it.
    CHECK(game.wear_of_a_shot() == 0);
    game.flip("Fast weapon wear");
    const double fast = game.wear_of_a_shot();
    game.flip("Fast weapon wear");
    general_debug() = false;
    CHECK(fast == doctest::Approx(50 * game.wear_of_a_shot()));
    general_debug() = true;

    // Roaming is on by default, so this click turns it off, and people far away must cover less
    // than half the distance they did before.
    const double roaming = game.way_of_the_far();
    game.flip("Continuous roaming");
    CHECK(game.way_of_the_far() < roaming / 2);
}

TEST_CASE("test objects: a click switches the window's border, and marks show for a moment")
{
    developer game;
    const bool border = window_border();
    instance& border_switch = create(kind_by_name("example"), {});
    // Two clicks leave the border as it was found, and the object is removed so that it cannot
    // react to later clicks.
    game.click({10, 10});
    CHECK(window_border() != border);
    game.click({10, 10});
    CHECK(window_border() == border);
    destroy(border_switch);

    struct mark {
        const char *kind, *sprite;
        int frames;
        double alpha;
        colour tint;
    };
    for (const mark& expected : {mark{"test", "s_test", 45, 0.4, white}, mark{"object215", "s_object215", 15, 1, white},
             mark{"object2151", "s_object2151", 15, 1, rgb(255, 0, 0)}}) {
        CAPTURE(expected.sprite);
        const point place = local_player()->position();
        const handle<> shown(&create(kind_by_name(expected.kind), place));
        // One frame before its end a mark must still be drawn, and two frames later it must be
        // gone: for 45 frames that means seen at 44 and missing at 46. The handle can still be
        // asked after the instance has disappeared.
        game.step(expected.frames - 1);
        REQUIRE(was_drawn(expected.sprite));
        const drawn& picture = *std::ranges::find(recorded(), expected.sprite, &drawn::name);
        CHECK(picture.alpha == expected.alpha);
        CHECK(picture.tint == expected.tint);
        game.step(2);
        CHECK_FALSE(shown.active());
    }
}
