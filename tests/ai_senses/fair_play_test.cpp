// People with their shipped profiles and all their tactics.

#include "senses_scene.h"

#include "ai/spatial/claims.h"
#include "engine/input/input_feed.h"
#include "gunnery.h"
#include "items/mod_container.h"

namespace {

// 'x' and 'y' are closed cells, too far from the yard for a sound to carry.
constexpr const char* prison_yard = R"(
    ###########################################
    #.x.#......................#...........#..#
    #####......................#...........#..#
    #...#..........##....b.....#...........#..#
    #...#..........##..........#...........####
    #...#..P..........a...c....#...........#..#
    #...#..........##..........#...........#..#
    #...#...##.....##....d..e..#...........#..#
    #####...##.............f...#...........####
    #.y.#......................#...........#..#
    ###########################################)";

// The seed comes from the mark, 'a' being 97 and so 1097. People in one room differ, while the
// same mark in another room gets the same seed, which comparing whole runs depends on.
npc& fighter(scene& room, std::string_view kind, char mark)
{
    npc& made = *as_npc(&room.put(kind, mark));
    made.weapon_pointing_direction = 180;
    made.ai_seed = 1000 + mark;
    return made;
}

// Health and wound are set back before the step, so damage can't add up from frame to frame and
// end a long run early.
void step_unharmed(scene& room)
{
    local_player()->hp = 10000;
    local_player()->wound = 0;
    room.step();
}

// Aims 100 px to the left of the player and lets 120 frames pass with the rifle in hand. A second
// call hands out a new rifle, so mods put on the earlier one are gone.
loot arm(scene& room)
{
    const loot rifle = arm_player("ak_74");
    room.aim_at(local_player()->position() - point{100, 0});
    room.step(120);
    return rifle;
}

void fire_once(scene& room)
{
    feed_button(buttons::left, true);
    room.step();
    feed_button(buttons::left, false);
    room.step(3);
}

// Where three people stand and aim in each frame of a search for a player who hid in 'x', and later slipped to `last` unheard.
std::vector<double> search_trail(std::string_view kind, char last)
{
    // For these 120 frames the player is in 'x' whatever `last` is, so tracking that still follows
    // him gets the same places in every run.
    constexpr int longest_tracking = 2 * 60;
    scene room(prison_yard);
    arm(room);
    const npc* const squad[] = {&fighter(room, kind, 'a'), &fighter(room, kind, 'b'), &fighter(room, kind, 'd')};
    room.step(10);
    fire_once(room);
    for (int frame = 0; frame < 120; ++frame)
        step_unharmed(room);
    // Had nobody noticed him, two runs could agree without any search having taken place.
    REQUIRE(squad[0]->ai_execution->knowledge.valid);

    local_player()->set_position(room.place('x'));
    std::vector<double> trail;
    for (int frame = 0; frame < 20 * 60; ++frame) {
        if (frame == longest_tracking)
            local_player()->set_position(room.place(last));
        step_unharmed(room);
        for (const npc* const member : squad)
            trail.insert(trail.end(), {member->x(), member->y(), member->weapon_pointing_direction});
    }
    return trail;
}

}

TEST_CASE("where a hidden player really is makes no difference to where people walk and aim")
{
    for (const std::string_view kind : {"bandit_preset_rookie", "bandit_preset_veteran"}) {
        CAPTURE(kind);
        const std::vector<double> trail = search_trail(kind, 'x');
        // The numbers are compared exactly, since both runs have the same seeds and the same
        // input. The run that ends at 'P' is the counter-check: a player back in the open must
        // change the trail, or equality would prove nothing.
        CHECK(trail == search_trail(kind, 'y'));
        CHECK(trail != search_trail(kind, 'P'));
    }
}

TEST_CASE("a shot is heard through walls for 300 px, and roughly placed, unless it is silenced")
{
    // Cells are 16 px wide, so 'n' is 18 * 16 = 288 px from 'P' and 'f' is 20 * 16 = 320 px, one
    // on each side of the 300.
    scene room(R"(
        ########################
        #.P................#n#f#
        ########################)");
    loot rifle = arm(room);
    npc &near = fighter(room, "bandit_preset_rookie", 'n'), &far = fighter(room, "bandit_preset_rookie", 'f');
    room.step(2);
    const ai::knowledge_record& heard = near.ai_execution->knowledge;

    loot_mod_cont_set(*rifle.mods(), key("brake"), "mod_silencer_545x39");
    fire_once(room);
    CHECK(!heard.valid);

    arm(room);
    // They may have walked during the 120 frames in `arm`, and the distances must be exact again.
    near.set_position(room.place('n'));
    far.set_position(room.place('f'));
    fire_once(room);
    CHECK(heard.source == ai::contact_source::legacy_shot);
    CHECK(heard.place != room.place('P'));
    CHECK(distance(heard.place, room.place('P')) <= 32);
    CHECK(far.ai_execution->knowledge.source != ai::contact_source::legacy_shot);
}

TEST_CASE("two people in a fight never hold one place")
{
    scene room(prison_yard);
    std::vector<const npc*> squad;
    for (const char mark : std::string_view("abcdef"))
        squad.push_back(&fighter(room, "bandit_preset_skilled", mark));

    int frames_with_rivals = 0;
    double nearest = HUGE_VAL;
    for (int frame = 0; frame < 30 * 60; ++frame) {
        step_unharmed(room);
        std::vector<point> held;
        for (const npc* const member : squad) {
            const ai::claim* const claim = member->ai_execution ? ai_spatial_claim_of(*member->ai_execution) : nullptr;
            if (!claim)
                continue;
            // Each claim is compared with those gathered earlier in the same frame, which covers
            // every pair once: six claims give 15 distances.
            for (const point other : held)
                nearest = std::min(nearest, distance(other, claim->place));
            held.push_back(claim->place);
        }
        frames_with_rivals += held.size() > 1;
    }
    // `nearest` stays infinite when no two claims exist together, and the check below would then
    // pass for nothing.
    CHECK(frames_with_rivals > 100);
    CHECK(nearest >= ai::default_separation);
}

TEST_CASE("a soldier sees that the player's gun is on a mate")
{
    scene room(prison_yard);
    arm(room);
    npc& mate = fighter(room, "crimson_preset_skilled", 'a');
    npc& onlooker = fighter(room, "crimson_preset_skilled", 'b');
    // Their tactics would walk them off, so place, target and aim are set again before every step.
    const auto hold_at = [](npc& soldier, point place) {
        soldier.set_position(place);
        soldier.roaming_hostile_target = *local_player();
        soldier.weapon_pointing_direction = direction(place, local_player()->position());
    };
    const auto notices = [&](const npc& aimed_at) {
        bool noticed = false;
        for (int frame = 0; frame < 4 * 60; ++frame) {
            hold_at(mate, room.place('P') + point{60, 16});
            hold_at(onlooker, room.place('P') + point{60, -48});
            room.aim_at(aimed_at.position());
            step_unharmed(room);
            noticed = noticed || (onlooker.ai_execution && ai_perception_aimed_at_ally(*onlooker.ai_execution));
        }
        return noticed;
    };
    // `noticed` sticks once set, so this call shows that in 240 frames a gun on the onlooker
    // himself did not count once as one on a mate.
    CHECK(!notices(onlooker));
    CHECK(notices(mate));
}

TEST_CASE("a boss notices sooner than a veteran, a veteran sooner than a rookie, and only the rookie can't guess where one ran")
{
    scene room(prison_yard);
    int quickest_so_far = 10 * 60;
    for (const std::string_view kind : {"bandit_preset_rookie", "bandit_preset_veteran", "enemy_human_bandit_boss"}) {
        CAPTURE(kind);
        local_player()->set_position(room.place('P'));
        npc& watcher = fighter(room, kind, 'a');
        int frames = 0;
        // The previous kind's count is the limit for the next, so each must be strictly quicker.
        // Running into the limit leaves `frames` equal to it and fails the REQUIRE below.
        for (; frames < quickest_so_far && !(watcher.ai_execution && watcher.ai_execution->knowledge.valid); ++frames) {
            watcher.set_position(room.place('a'));
            watcher.weapon_pointing_direction = 180;
            step_unharmed(room);
        }
        REQUIRE(frames < quickest_so_far);
        quickest_so_far = frames;

        local_player()->set_position(room.place('x'));
        room.step(90);
        const bool guesses = ai_contact_focus(*watcher.ai_execution).source == ai::contact_source::delayed_track;
        CHECK(guesses == (kind != "bandit_preset_rookie"));
        destroy(watcher, farewell::quiet);
    }
}
