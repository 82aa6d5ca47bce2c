/*
 * Checks what a mind learns of an enemy by sight, by sound and from others, how long it remembers,
 * and what it reads off the player. A test places the player, makes minds with `watcher` or
 * `listener`, and lets `think` run sight and then hearing for each of them. Sightings, shots and
 * reports end up in `knowledge`; a heard step is a separate clue that `ai_contact_focus` prefers
 * while it lasts. The minds share one player, so what a case changes on him stays until it is set
 * back.
 */
#include "senses_scene.h"

#include "ai/perception/player_signals.h"
#include "ai/perception/tracking.h"
#include "environment/time/time_played.h"
#include "game_ui/hud/overlays.h"
#include "player/item_arms.h"

namespace {

using ai::contact_source;

// Those at 'a' look west down the open lane. 'h' is behind a wall from there, 'f' behind a fence.
constexpr const char* lane = R"(
    ########################################
    #......................................#
    #......................................#
    #..............................h.#.....#
    #................................#.....#
    #P.................a...................#
    #......................................#
    #..............=.......................#
    #.............f=.......................#
    ########################################)";

// A wall runs between the two rows.
constexpr const char* corridors = R"(
    ########################################
    #P.....................................#
    #...................a..................#
    ########################################
    #...................w..................#
    ########################################)";

constexpr int never = 600;

// Counts the steps until the mind has a contact, or returns `never` if 600 pass without one. The
// offset is from 'a', where the mind looks west, so a negative x is in front of it. The minds are
// cleared for the next measurement, but the player stays where he was put.
int steps_until_noticed(senses_scene& room, point offset, const senses_scene::tuning& tune = {})
{
    room.hero().set_position(room.place('a') + offset);
    const ai::execution_record& mind = room.watcher(room.place('a'), 180, tune);
    int steps = 0;
    for (; steps < never && !mind.knowledge.valid; ++steps)
        room.think();
    room.minds.clear();
    return steps;
}

// It knows of the player, and has looked the other way for a second.
ai::execution_record& listener(senses_scene& room, point place, const senses_scene::tuning& tune = {})
{
    room.hero().set_position(room.place('P'));
    ai::execution_record& mind = room.watcher(place, 0, tune);
    // The contact must be accepted, because a mind without one takes no clue from footsteps, as
    // `unaware` shows further down. It is also what the focus falls back to when a sound fades.
    REQUIRE(ai_perception_observe(mind, room.hero(), room.place('P'), contact_source::legacy_shot, 0, 10));
    room.think(60);
    return mind;
}

void take_step(senses_scene& room, point place, bool running)
{
    room.hero().set_position(place);
    room.hero().hspd = 1;
    REQUIRE(ai_hearing_emit(room.hero(), running));
    // Eight steps, because hearing has a due time of its own in `next_at` and need not listen in
    // the very next step.
    room.think(8);
}

}

TEST_CASE("distance, darkness and a ghillie suit slow the alert meter")
{
    senses_scene room(lane);
    const double reach = ai_perception_view(room.parked("bandit_preset_rookie", {24, 24})).distance;
    const int at_the_edge = steps_until_noticed(room, {-reach, 0}), halfway = steps_until_noticed(room, {-reach / 2, 0});
    // The first pass comes at step 2 and the others 6 steps apart. Seven of them give 1 + 7 * 6 =
    // 43, still short of 45, and the eighth gives 49. Halfway four are enough, which takes a gain
    // of at least 11 at each.
    CHECK(at_the_edge == 2 + 8 * 6);  // 1 at the first pass, then 6 at each, up to 45
    CHECK(halfway == 2 + 4 * 6);
    CHECK(steps_until_noticed(room, {-reach - 1, 0}) == never);
    CHECK(steps_until_noticed(room, {100, 0}) == never);
    CHECK(steps_until_noticed(room, {20, 0}) == 2);  // so near, the back has eyes
    CHECK(steps_until_noticed(room, room.place('f') - room.place('a')) < at_the_edge);
    CHECK(steps_until_noticed(room, {-reach, 0}, [](ai::profile_config& c) { c.training = ai::training_tier::master; }) == 2);

    room.hero().armor_now = "armor_ghillie";
    // Fifteen passes after the first mean a gain of about 3 at each, half of what it is without
    // the suit.
    CHECK(steps_until_noticed(room, {-reach, 0}) == 2 + 15 * 6);
    room.hero().armor_now = no_item;

    time_increment_hours(7.5);
    CHECK(ai_perception_view(room.parked("bandit_preset_rookie", {24, 24})).distance
        == doctest::Approx(0.9 * reach).epsilon(0.005));
    // The hours add up, so this is 11.5 hours after the start. `reach` was measured before the
    // clock moved and stays the yardstick.
    time_increment_hours(4);
    CHECK(steps_until_noticed(room, {-reach / 2, 0}) > halfway);
    CHECK(steps_until_noticed(room, {-0.85 * reach, 0}) == never);
}

TEST_CASE("walls, a flash and the player's arrival hide the player")
{
    senses_scene room(corridors);
    CHECK(steps_until_noticed(room, room.place('w') - room.place('a')) == never);

    room.hero().state = player_state::start;
    CHECK(steps_until_noticed(room, {-20, 0}) == never);
    room.hero().state = player_state::move;

    // The player is still 20 px in front of 'a', where the last measurement put him.
    ai::execution_record& mind = room.watcher(room.place('a'));
    room.think(10);
    REQUIRE(mind.knowledge.visible);
    mind.npc.grenade_flash = true;
    room.think();
    CHECK(mind.knowledge.valid);
    CHECK(!mind.knowledge.visible);
    CHECK(!ai_perception_can_fire(mind));
}

TEST_CASE("a contact stays where it was seen, and fades")
{
    senses_scene room(corridors);
    const point seen = room.place('a') - point{60, 0};
    ai::execution_record& mind = room.watcher(room.place('a'));
    for (const double away : {20, 10, 0}) {
        room.hero().set_position(seen + point{away, 0});
        room.think(20);
    }
    REQUIRE(mind.knowledge.visible);
    CHECK(ai_contact_direction(mind, mind.knowledge) == doctest::Approx(180));  // where the search will lead

    room.hero().set_position(room.place('w'));
    // Nothing renews the contact behind the wall. It survives 42 seconds and is gone 61 steps
    // later, so it lasts about 43 seconds.
    room.think(42 * 60);
    CHECK(ai_contact_focus(mind).valid);
    CHECK(ai_contact_focus(mind).place == seen);
    room.think(61);
    CHECK(!mind.knowledge.valid);
    CHECK(mind.perception.last_reason == "memory_expired");
}

TEST_CASE("tracking tells where the player was when it ended, and only then")
{
    senses_scene room(corridors);
    const point seen = room.place('a') - point{60, 0};
    room.hero().set_position(seen);
    ai::execution_record& mind =
        room.watcher(room.place('a'), 180, [](ai::profile_config& c) { c.pursuit.tracking_seconds = 1; });
    room.think(60);

    const point hidden = room.place('w') + point{150, 0};
    room.hero().set_position(hidden);
    // Tracking lasts 60 steps here. After 55 the focus is still the place last seen; after 65
    // tracking has ended, and the player's next move, 350 px to the left, must not count.
    room.think(55);
    CHECK(ai_contact_focus(mind).place == seen);
    room.think(10);
    room.hero().set_position(room.place('w') - point{200, 0});
    room.think(60);
    CHECK(ai_contact_focus(mind).source == contact_source::delayed_track);
    CHECK(distance(ai_contact_focus(mind).place, hidden) <= 16);
}

TEST_CASE("friends who report different enemies turn an NPC once a second, not in every frame")
{
    senses_scene room(lane);
    room.hero().set_position(room.place('h'));
    ai::execution_record& mind = room.watcher(room.place('a'));
    const npc* const wolves[] = {
        &room.parked("enemy_wolf_brown", room.place('h')), &room.parked("enemy_wolf_brown", room.place('h') + point{8, 0})};
    int turns = 0;
    for (int frame = 0; frame < 180; ++frame) {
        room.think();
        const npc& reported = *wolves[frame % 2];
        // Read after `think`, so that only changes made by the report are counted. The first
        // report, which gives the mind its target, is one of them.
        const auto before = mind.knowledge.target;
        ai_perception_observe(mind, reported, reported.position(), contact_source::ally_report, mind.now);
        turns += mind.knowledge.target != before;
    }
    CHECK(turns >= 2);
    CHECK(turns <= 4);
}

TEST_CASE("a nearer enemy takes over, and the first is remembered when that one falls")
{
    senses_scene room(lane);
    room.hero().set_position(room.place('a') - point{200, 0});
    ai::execution_record& mind = room.watcher(room.place('a'));
    room.think(60);
    REQUIRE(mind.knowledge.target == room.hero());

    // 50 px nearer is not enough to take over from the player at 200 px, while the next wolf is
    // 130 px nearer and does.
    npc& far_wolf = room.parked("enemy_wolf_brown", room.place('a') - point{150, 10});
    room.think(30);
    CHECK(mind.knowledge.target == room.hero());

    npc& wolf = room.parked("enemy_wolf_brown", room.place('a') - point{70, 0});
    room.think(7);
    REQUIRE(mind.knowledge.target == wolf);
    room.think();
    // Three reports that must be refused: one of a farther enemy right after a change of target,
    // one with a place that is no number, and one older than what is known.
    const double a_moment_later = mind.now + 1e-8;
    CHECK(!ai_perception_observe(mind, far_wolf, far_wolf.position(), contact_source::ally_report, a_moment_later));
    CHECK(!ai_perception_observe(mind, wolf, {NAN, 0}, contact_source::sight, mind.now));
    CHECK(!ai_perception_observe(mind, wolf, {}, contact_source::damage, mind.now - 1));

    destroy(far_wolf, farewell::quiet);
    const point last_seen = room.hero().position();
    // Behind the wall he can't be seen again, so once the near wolf falls the contact has to come
    // from memory, with the old place and not 'h'.
    room.hero().set_position(room.place('h'));
    wolf.hp = 0;
    room.think();
    CHECK(mind.knowledge.target == room.hero());
    CHECK(mind.knowledge.place == last_seen);
    CHECK(!mind.knowledge.visible);
}

TEST_CASE("footsteps carry as far as their pace and the walls allow")
{
    // `away` is the straight distance in px and `doubt` the most by which the guessed place may be
    // off, 0 for steps that go unheard. The pairs close in on each limit: walking carries between
    // 110 and 114 px, running about twice as far, and a wall cuts both to little more than half.
    struct {
        double away;
        bool running, behind_wall;
        std::string_view heard;
        double doubt = 0;
    } constexpr cases[] = {
        {110, false, false, "heard", 36},
        {114, false, false, "too_far"},
        {222, true, false, "heard", 24},
        {226, true, false, "too_far"},
        {60, false, true, "heard_muffled", 56},
        {63, false, true, "muffled"},
        {122, true, true, "heard_muffled", 44},
        {125, true, true, "muffled"},
    };
    senses_scene room(corridors);
    for (const auto& step : cases) {
        CAPTURE(step.away);
        const ai::execution_record& mind = listener(room, room.place('a'));
        const double down = step.behind_wall ? 32 : 0;
        // The step is laid so that the slanting distance is `away`: for 60 px behind the wall, 32
        // px down and sqrt(3600 - 1024), about 51 px, to the left.
        const point place = room.place('a') + point{-std::sqrt(step.away * step.away - down * down), down};
        take_step(room, place, step.running);
        CHECK(mind.perception.hearing.reason == step.heard);
        CHECK(ai_hearing_active(mind) == (step.doubt > 0));
        if (step.doubt > 0) {
            CHECK(ai_contact_focus(mind).place != place);
            CHECK(distance(ai_contact_focus(mind).place, place) <= step.doubt);
            room.think(3 * 60);
        }
        // A clue that was heard has faded by now, and one that went unheard did not replace the
        // contact, so either way the shot from 'P' is what remains.
        CHECK(ai_contact_focus(mind).place == room.place('P'));
        room.minds.clear();
    }

    const ai::execution_record& unaware = room.watcher(room.place('a'), 0);
    take_step(room, room.place('w'), true);
    CHECK(!ai_contact_focus(unaware).valid);
}

TEST_CASE("a reload is heard once, and a mate is told of it once")
{
    senses_scene room(corridors);
    ai::execution_record& mind = listener(room, room.place('a'));
    ai::execution_record& mate = listener(room, room.place('a') + point{60, 0});
    // 150 px from the first and 210 px from the mate, so that one of them hears it and the other
    // has to be told.
    room.hero().set_position(room.place('a') - point{150, 0});
    room.hero().reloading = true;
    room.think(8);
    REQUIRE(ai_hearing_active(mind));
    CHECK(mind.perception.hearing.clue->action == ai::target_action::reload);
    CHECK(!ai_hearing_active(mate));

    mate.profile.personality.traits.teamwork = 0.2;
    CHECK(!ai_hearing_share(mind, mate));
    mate.profile.personality.traits.teamwork = 0.3;
    CHECK(ai_hearing_share(mind, mate));
    CHECK(ai_contact_focus(mate).place == ai_contact_focus(mind).place);
    CHECK(!ai_hearing_share(mate, mind));

    // `reloading` is still true, yet the clue fades, since one reload gives a single clue.
    room.think(2 * 60);
    CHECK(!ai_hearing_active(mind));
}

TEST_CASE("a player who vanished while reloading, and is reloading again when he shows himself, is open once more")
{
    senses_scene room(lane);
    player& hero = room.hero();
    const point in_view = room.place('a') - point{100, 0};
    hero.set_position(in_view);
    ai::execution_record& mind =
        room.watcher(room.place('a'), 180, [](ai::profile_config& c) { c.reload_push.direct_chance = 1; });
    room.think(60);
    REQUIRE(mind.knowledge.visible);
    std::optional<ai::opening_cue>& opening = mind.combat.adaptation.reload_cue;
    hero.reloading = true;
    room.think(10);
    // Takes the cue away, so that a later one must be new. `reloading` stays true from here to the
    // end, and being lost from sight is what separates the two openings.
    REQUIRE(std::exchange(opening, std::nullopt));

    hero.set_position(room.place('h'));
    room.think(5 * 60);
    REQUIRE((mind.knowledge.valid && !mind.knowledge.visible));
    hero.set_position(in_view);
    room.think(10);
    REQUIRE(mind.knowledge.visible);
    CHECK(opening);
}

TEST_CASE("an NPC reads the player's aim, wounds and blindness")
{
    senses_scene room(lane);
    player& hero = room.hero();
    hero.set_position(room.place('a') - point{100, 0});
    hero.arma_now = "makarov";
    // The NPC is due east, at 0 degrees, so the aim is off by 13 and later by 11 degrees, one on
    // each side of the limit. It also has to last: six steps are too few, the seventh counts.
    hero.weapon_pointing_direction = 13;
    const ai::execution_record& mind =
        room.watcher(room.place('a'), 180, [](ai::profile_config& c) { c.training = ai::training_tier::master; });
    room.think(20);
    CHECK(!ai_perception_aimed_at(mind));
    hero.weapon_pointing_direction = 11;
    room.think(6);
    CHECK(!ai_perception_aimed_at(mind));
    room.think();
    CHECK(ai_perception_aimed_at(mind));
    CHECK(!ai_perception_close_aimed_at(mind));

    CHECK(ai_perception_vulnerability(mind) == 0);
    hero.hp = 0.3 * hero.hp_max;
    room.think();
    CHECK(ai_perception_vulnerability(mind) == 0.5);
    // The wounds stay the same; at 121 px they count fully, at 100 px by half.
    hero.move_by(-21, 0);
    room.think();
    CHECK(ai_perception_vulnerability(mind) == 1);

    ai_perception_bind_player_flash(hero, show_flash(180));
    // The flash of 30 frames comes later but doesn't shorten the one of 180, which is 3 seconds.
    ai_perception_bind_player_flash(hero, show_flash(30));
    room.think();
    CHECK(mind.perception.flash->remaining == doctest::Approx(3));
}

TEST_CASE("a step that finds the room's hearing spent is heard in the next frame")
{
    senses_scene room(corridors);
    ai::execution_record& mind = listener(room, room.place('a'));
    room.hero().set_position(room.place('w'));
    room.hero().hspd = 1;
    REQUIRE(ai_hearing_emit(room.hero(), false));
    // Uses up the room's hearing for this frame. Hearing is then stepped directly, as `think`
    // would begin a new step and fill the budget again.
    while (ai_world_take_hearing()) {}
    mind.perception.hearing.next_at = 0;
    ai_hearing_step(mind);
    CHECK(mind.perception.hearing.reason == "deferred");
    room.think();
    CHECK(ai_hearing_active(mind));
}

TEST_CASE("each use of a medicine is an opening once, whether it is heard or seen")
{
    senses_scene room(corridors);
    ai::execution_record& mind = listener(room, room.place('a'), [](ai::profile_config& c) {
        c.training = ai::training_tier::expert;
        c.heal_push.guaranteed_teamwork = 0;
        c.heal_push.cooldown_seconds = 0;
    });
    const auto& opening = mind.combat.adaptation.heal_cue;
    const auto dress_wound = [&] {
        // A new arms object is what counts as a new use, even with the same medicine in hand.
        room.hero().arms_holder = std::make_shared<class_player_arms>(room.hero(), class_loot("bandage", 1), sprite_id{});
    };
    room.hero().set_position(room.place('a') - point{100, 0});
    dress_wound();
    room.think(8);
    REQUIRE(ai_hearing_active(mind));
    CHECK(mind.perception.hearing.clue->action == ai::target_action::heal);
    CHECK(opening);

    mind.combat.adaptation.heal_cue.reset();
    // Now the same use is seen as well, but it was already spent on the sound and must not open a
    // second time.
    mind.npc.weapon_pointing_direction = 180;
    room.think();
    CHECK(mind.perception.heal_seen);
    CHECK(!opening);

    dress_wound();
    room.think();
    CHECK(opening);
    room.hero().arms_holder.reset();
    room.think();
    CHECK(!opening);
}

TEST_CASE("a player who peeks out twice at one spot is expected there")
{
    senses_scene room(corridors);
    const point spot = room.place('a') - point{100, 0};
    ai::execution_record& mind = room.watcher(room.place('a'));
    const auto is_expected_at = [&](point place) {
        room.hero().set_position(spot);
        room.think(60);
        room.hero().set_position(room.place('w'));
        for (int frame = 0; frame < 30; ++frame) {
            room.think();
            // The mind has to be kept aiming at the spot from here, because its single endless
            // action gives no commands.
            ai_commands_aim(mind, room.token, spot);
        }
        room.hero().set_position(place);
        room.think();
        REQUIRE(mind.perception.visible_steps == 1);
        return mind.perception.expected;
    };
    CHECK(is_expected_at(spot - point{20, 0}));
    CHECK(!is_expected_at(spot - point{40, 0}));
}

TEST_CASE("an NPC that runs past the player keeps watch over its shoulder, but only nearby")
{
    senses_scene room(corridors);
    ai::execution_record& mind = listener(room, room.place('a'));
    room.hero().set_position(room.place('a') - point{70, 0});
    CHECK(!ai_perception_can_fire(mind));
    // No step is run in between: the answer follows from the flag and the current distance, 70 px
    // and then 90 px.
    data_of(*mind.tree_context.active_slot()).close_aim_watch = true;
    CHECK(ai_perception_can_fire(mind));
    room.hero().move_by(-20, 0);
    CHECK(!ai_perception_can_fire(mind));
}
