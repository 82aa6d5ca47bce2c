/*
 * Puts minds into a room with a known threat and checks the places they are given. A search is
 * asked for with `ai_spatial_query` and stays deferred while budgets run short, so `answer`
 * alternates it with `think`, which fills them again. The result is then claimed, and later checks
 * of the claim both renew it and tell whether it still holds. Claims and the room's budgets are
 * shared by the minds in a scene, so cases that must not affect each other end with `remove`.
 */
#include "senses_scene.h"

#include "ai/spatial/claims.h"
#include "ai/spatial/kinds.h"
#include "ai/spatial/places.h"
#include "ai/spatial/query.h"
#include "ai/spatial/refinement.h"
#include "ai/spatial/relocation_route.h"

namespace {

using ai::place_status;
using ai::query_kind;

// The threat is at 'P'. 'c' is behind a wall from there, the others are in the open.
constexpr const char* yard = R"(
    ##################################
    #................................#
    #................................#
    #................................#
    #................................#
    #................................#
    #................................#
    #...................#............#
    #...................#............#
    #.....#..........#c..............#
    #.....#..........................#
    #.......P.n.......o........f.....#
    #................................#
    #................#...............#
    #..........#.....#..#............#
    #..........#........#............#
    #................................#
    #................................#
    #................................#
    #................................#
    #................................#
    ##################################)";

// It knows where the player is, but looks away and can't be troubled by new sightings.
ai::execution_record& searcher(senses_scene& room, point place, const senses_scene::tuning& tune = {})
{
    ai::execution_record& mind = room.watcher(place, 0, tune);
    // Flashed, the mind can't see, so the contact given below is all it goes by. That contact is
    // the player's place at this moment, so he has to be moved before the call.
    mind.npc.grenade_flash = true;
    mind.combat.weapon_range = 200;
    REQUIRE(ai_perception_observe(mind, room.hero(), room.hero().position(), ai::contact_source::damage, 0));
    return mind;
}

ai::spatial_result answer(senses_scene& room, ai::execution_record& mind, query_kind kind)
{
    ai::spatial_result result;
    // Thinks before each question, so the budgets are fresh. The loop has no limit of its own and
    // ends because a search gives up at its deadline, which is tested below.
    do {
        room.think();
        result = ai_spatial_query(mind, kind, room.token);
    } while (result.deferred());
    return result;
}

void remove(senses_scene& room)
{
    // The NPCs go first, as they are reached through the records that `clear` drops.
    for (ai::execution_record& mind : room.minds)
        destroy(mind.npc, farewell::quiet);
    room.minds.clear();
}

}

TEST_CASE("every kind of search finds a place that serves its purpose")
{
    enum sight { any, hidden, exposed };
    enum way { wherever, nearer, farther };
    using enum query_kind;
    struct {
        query_kind kind;
        char from;
        sight seen;
        way leads;
    } constexpr cases[] = {
        // clang-format off
        {cover, 'o', hidden, wherever},       {cover_move, 'c', hidden, wherever},  {hit_cover, 'o', hidden, wherever},
        {peek, 'c', exposed, wherever},       {push, 'o', exposed, nearer},         {reposition, 'o', exposed, wherever},
        {reload_cover, 'o', hidden, farther}, {retreat, 'o', any, farther},         {flee, 'o', hidden, farther},
        {shoot_retreat, 'o', any, farther},   {relocation, 'o', hidden, wherever},  {defensive_reposition, 'o', hidden, farther},
        {angle, 'c', exposed, wherever},      {investigate, 'o', any, wherever},    {search, 'o', any, wherever},
        {scatter, 'o', any, farther},         {advance, 'o', any, nearer},          {strafe, 'n', exposed, wherever},
        {space_in, 'f', exposed, nearer},     {space_out, 'n', exposed, farther},   {interception, 'c', any, wherever},
        {flank, 'o', exposed, wherever},      {peek_reposition, 'o', any, wherever}, {reload_push, 'o', any, nearer},
        {heal_push, 'o', any, nearer},        {flash_push, 'o', any, nearer},
        // clang-format on
    };
    static_assert(std::size(cases) + 1 == std::size_t(query_kind::count));  // no query can ask for a relocation_route
    senses_scene room(yard);
    const point threat = room.place('P');
    for (const auto& asked : cases) {
        CAPTURE(name_of(asked.kind));
        ai::execution_record& mind = searcher(room, room.place(asked.from));
        const ai::spatial_result result = answer(room, mind, asked.kind);
        CHECK(result.reason == "reachable");
        CHECK(ai_spatial_claim(mind, result, room.token));
        if (asked.seen != any)
            CHECK(ai_spatial_clear_line(result.place, threat) == (asked.seen == exposed));
        // Both sides are truth values: for `nearer` the distance must have shrunk, for `farther`
        // it must not have.
        if (asked.leads != wherever)
            CHECK((distance(result.place, threat) < distance(room.place(asked.from), threat)) == (asked.leads == nearer));
        remove(room);
    }

    // Someone already hidden keeps his place, peeking needs cover to start from, and 32 px from
    // the threat there is nothing left to advance to. A token other than the running one is
    // refused.
    CHECK(answer(room, searcher(room, room.place('c')), cover).place == room.place('c'));
    CHECK(answer(room, searcher(room, room.place('o')), peek).reason == "origin_not_cover");
    CHECK(answer(room, searcher(room, room.place('n')), advance).reason == "candidates_exhausted");
    CHECK(ai_spatial_query(room.minds.back(), cover, room.token + 1).reason == "invalid_owner_or_memory");
}

TEST_CASE("twenty searches at once keep the budgets, end by their deadline and never share a place")
{
    senses_scene room(yard);
    std::vector<ai::execution_record*> searching;
    // They stand in 4 rows of 5, 20 px apart. Each may try 12 places a frame, so together they
    // could use 240 where the room allows 64, and some have to wait.
    for (int i = 0; i < 20; ++i)
        searching.push_back(&searcher(room, room.place('o') + point{64 + 20.0 * (i % 5), -30 + 20.0 * (i / 5)}));

    std::vector<point> claimed;
    int frames = 0, most_candidates = 0, most_paths = 0;
    for (; !searching.empty() && frames < 100; ++frames) {
        room.think();
        std::erase_if(searching, [&](ai::execution_record* mind) {
            const ai::spatial_result result = ai_spatial_query(*mind, query_kind::cover, room.token);
            CHECK(mind->budget.candidates <= 12);
            CHECK(mind->budget.paths <= 2);
            // Claimed at once, so that those who ask later in the same frame already find the
            // place taken.
            if (ai_spatial_claim(*mind, result, room.token))
                claimed.push_back(result.place);
            return !result.deferred();
        });
        // Read before the next `think`, which starts the counts anew.
        most_candidates = std::max(most_candidates, ai_world_get().candidates);
        most_paths = std::max(most_paths, ai_world_get().paths);
    }
    CHECK(frames <= 31);
    CHECK(most_candidates <= 64);
    // Equality shows that the path budget really ran out; a mere upper limit would also hold for a
    // room with too little to do.
    CHECK(most_paths == 8);
    CHECK(claimed.size() >= 12);
    for (std::size_t i = 0; i < claimed.size(); ++i)
        for (std::size_t j = 0; j < i; ++j)
            CHECK(distance(claimed[i], claimed[j]) >= 16);
}

TEST_CASE("the last of a crowd get as much of the budgets as the first")
{
    senses_scene room(yard);
    for (int i = 0; i < 30; ++i)
        room.watcher(room.place('o'));
    // Each mind in turn takes until it is refused, and the same ones are first in every frame;
    // without shares they would leave nothing for the rest. For candidates the even share is 30 *
    // 64 / 30 = 64 and at least 45 are due, for paths it is 8 and at least 6.
    for (const auto& [take, budget] : {std::pair{&ai_world_take_candidate, 64}, {&ai_world_take_path, 8}}) {
        constexpr int frames = 30;
        std::map<const ai::execution_record*, int> taken;
        for (int frame = 0; frame < frames; ++frame) {
            room.think();
            int by_all = 0;
            for (ai::execution_record& mind : room.minds) {
                for (; take(mind); ++by_all)
                    ++taken[&mind];
            }
            CHECK(by_all == budget);
        }
        const double even_share = double(frames) * budget / room.minds.size();
        for (const ai::execution_record& mind : room.minds)
            CHECK(taken[&mind] >= 0.7 * even_share);

        // Nothing stays kept for those that have stopped asking.
        room.think(2);
        CHECK(take(room.minds.front()));
    }
}

TEST_CASE("a way that is mostly hidden wins over the straight one")
{
    senses_scene room(R"(
        ####################
        #..................#
        #........P.........#
        #..................#
        #..................#
        #..................#
        #.a..............b.#
        #...############...#
        #..................#
        #..................#
        #..................#
        #..................#
        ####################)");
    ai::execution_record& mind = searcher(room, room.place('a'));
    const point goal = room.place('b');
    ai::spatial_request request = ai_spatial_request(mind, query_kind::advance, room.token, ai_movement_snapshot(mind));
    REQUIRE(ai_world_path(mind, mind.spatial.probe, request.origin, goal) == ai::path_answer::found);
    ai::spatial_result straight = ai_spatial_found(mind, request, goal);
    straight.travel_cost = ai_spatial_path_cost(request, mind.spatial.probe);
    // 1.8 is the price of a way that lies open to the threat over its whole length. A longer one
    // can thus win if enough of it is hidden.
    CHECK(straight.travel_cost == doctest::Approx(1.8 * straight.route_length));

    // The straight way is the one to beat. The search for a point to go round by may take several
    // steps, and `think` fills the budgets between them.
    ai_spatial_transfer_begin(request, straight);
    while (ai_spatial_transfer_query(mind, request))
        room.think();
    const ai::spatial_result& best = request.transfer->best;
    REQUIRE(best.via);
    CHECK(!ai_spatial_clear_line(*best.via, room.place('P')));
    CHECK(best.place == goal);
    CHECK(best.route_length > straight.route_length);
}

TEST_CASE("a retreat may use its outermost ring in every direction")
{
    senses_scene room(yard);
    ai::execution_record& mind = searcher(room, room.place('f'));
    for (int degrees = 130; degrees <= 230; ++degrees) {
        ai::spatial_request request = ai_spatial_request(mind, query_kind::retreat, room.token, ai_movement_snapshot(mind));
        // Turns the scene about a fixed candidate: it lies 96 px from the origin, directly away
        // from the threat, which is 100 px on the other side. The coordinates round differently in
        // each direction, and a distance a hair over 96 must not rule the place out.
        request.origin = room.place('f') - step_towards(degrees + 180, 96);
        request.threat = request.origin + step_towards(degrees, 100);
        CHECK(ai_spatial_candidate_valid(mind, request, room.place('f')));
    }
}

TEST_CASE("a search without any budget ends at its deadline")
{
    senses_scene room(yard);
    ai::execution_record& mind = searcher(room, room.place('o'));
    for (int frame = 0; frame <= 30; ++frame) {
        room.think();
        // Marks the room's budget as spent after `think` has cleared it, so the query gets nothing
        // in each of the frames. The first question is at frame 0, and 30 frames later the search
        // gives up.
        ai_world_get().candidates = 64;
        CHECK(
            ai_spatial_query(mind, query_kind::cover, room.token).reason == (frame < 30 ? "candidate_budget" : "query_deadline"));
    }
}

TEST_CASE("a claim holds a place while its owner lives and wants it")
{
    senses_scene room(yard);
    ai::execution_record &first = searcher(room, room.place('o')), &second = searcher(room, room.place('f'));
    const ai::spatial_result result = answer(room, first, query_kind::cover);
    REQUIRE(ai_spatial_claim(first, result, room.token));
    ai::spatial_result same = result;
    // Made out to the second mind, so that the refusal comes from the place being held and not
    // from a wrong owner.
    same.owner = second.npc;
    same.assignment = second.assignment.place;
    CHECK(!ai_spatial_claim(second, same, room.token));

    SUBCASE("checks renew it")
    {
        for (int frame = 0; frame < 100; ++frame) {
            room.think();
            REQUIRE(ai_spatial_validate(first, result));
        }
        // A claim lasts 60 steps after the last check; the next step frees it, and a late check
        // doesn't bring it back.
        room.think(60);
        CHECK(!ai_spatial_free(second, result.place));
        room.think();
        CHECK(ai_spatial_free(second, result.place));
        CHECK(!ai_spatial_validate(first, result));
    }
    SUBCASE("the dead hold nothing")
    {
        first.npc.hp = 0;
        CHECK(ai_spatial_claim(second, same, room.token));
    }
    SUBCASE("the owner waits a moment for somebody who stands there")
    {
        ai::bt_slot& slot = *first.tree_context.active_slot();
        second.npc.set_position(result.place);
        CHECK(ai_spatial_progress(first, slot, result) == place_status::waiting);
        // The wait is over after more than 20 and at most 22 steps, and the place then counts as
        // busy.
        room.think(20);
        CHECK(ai_spatial_progress(first, slot, result) == place_status::waiting);
        room.think(2);
        CHECK(ai_spatial_progress(first, slot, result) == place_status::busy);
    }
    SUBCASE("news of the enemy undoes it")
    {
        // The result was worked out from an older contact, and a threat at another place makes it
        // useless.
        ai_perception_observe(first, room.hero(), room.place('f'), ai::contact_source::damage, first.now);
        CHECK(ai_spatial_status(first, result) == place_status::invalid);
    }
}

TEST_CASE("an approach keeps to its side, and is redirected once by tracking")
{
    senses_scene room(yard);
    ai::execution_record& mind = room.watcher(room.place('o') + point{10, 0}, 180, [](ai::profile_config& c) {
        c.pursuit.tracking_seconds = 1;
        c.approach.enabled = true;
    });
    room.think(90);
    REQUIRE(mind.knowledge.visible);
    const point hidden = room.place('P') + point{20, 110};
    // Looks away before the player moves, so that only tracking can tell where he went.
    mind.npc.weapon_pointing_direction = 0;
    room.hero().set_position(hidden);

    ai::bt_slot& slot = *mind.tree_context.active_slot();
    ai::action_data& data = data_of(slot);
    data.threat = ai_movement_snapshot(mind);
    data.result = answer(room, mind, query_kind::advance);
    data.until = mind.now + 10;
    REQUIRE(ai_spatial_claim(mind, *data.result, room.token));
    CHECK(data.result->place.y == doctest::Approx(room.place('P').y));

    int corrections = 0;
    for (int frame = 0; frame < 180; ++frame) {
        room.think();
        corrections += ai_spatial_tracking_correct(mind, slot, query_kind::advance, true, 1);
        // This check also renews the claim, which would run out after a second otherwise. The
        // correction may change the place, but just once in the 180 frames, and the claim has to
        // move with it.
        REQUIRE(ai_spatial_validate(mind, *data.result));
    }
    CHECK(corrections == 1);
    CHECK(distance(data.threat.place, hidden) <= 16);
    CHECK(ai_spatial_claim_of(mind)->place == data.result->place);
}

TEST_CASE("a relocation route goes round the threat and ends in sight of it")
{
    senses_scene room(yard);
    room.hero().set_position(room.place('o') + point{110, 0});
    const point threat = room.hero().position();
    const auto plan_from = [&](point place, const senses_scene::tuning& tune) {
        ai::execution_record& mind = searcher(room, place, tune);
        ai::route_plan plan = ai_spatial_route_create(mind, room.token, ai_movement_snapshot(mind), 1);
        while (ai_spatial_route_query(mind, plan) == ai::query_status::deferred)
            room.think();
        remove(room);
        return plan;
    };

    const ai::route_plan arc = plan_from(threat + point{90, 0}, {});
    REQUIRE(arc.status == ai::query_status::found);
    CHECK(arc.results.size() == arc.points.size());
    CHECK(arc.length >= 180);
    CHECK(arc.length <= 240);
    // The start is due east of the threat, at 0 degrees, so the angle of the last point is how far
    // round the route has gone.
    CHECK(std::abs(angle_difference(direction(threat, arc.points.back()), 0)) >= 65);
    CHECK(ai_spatial_clear_line(arc.points.back(), threat));

    // From 40 px there is no ordinary route. The same start works once flank opportunities are
    // enabled, and the plan then says so in `angle_route`.
    CHECK(plan_from(threat + point{40, 0}, {}).status == ai::query_status::no_result);
    const ai::route_plan close = plan_from(threat + point{40, 0}, [](ai::profile_config& c) {
        c.flank_opportunity.enabled = true;
        c.flank_opportunity.angle_max_seconds = 4;
    });
    CHECK(close.status == ai::query_status::found);
    CHECK(close.request.angle_route);
}
