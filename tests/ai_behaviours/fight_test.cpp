/*
 * Stages fights on small text maps and checks how NPCs deal with a player they see, have lost or
 * run from. A case usually creates its NPCs, narrows the profile until few behaviours are left to
 * choose from, plants a contact, then waits with watch, whose last argument limits the frames.
 * REQUIRE guards the stages that later checks build on, so a stage that doesn't come ends the case
 * there. The last two cases differ: a referee looks on at whole fights, and then at an NPC made to
 * break its rules.
 */
#include "ai/behaviours/moving/relocation.h"
#include "ai/spatial/places.h"
#include "behaviour_scene.h"
#include "combat/weapons/grenade.h"
#include "engine/space/collision.h"
#include "fights.h"
#include "worldgen/objects/decor.h"

using ai::action;

namespace {

// The player was last seen at 's'. 'P' is walled in, so it is never found.
constexpr std::string_view corner = R"(
    ###.....................
    #P#.....................
    ###.....................
    ........................
    ........#...............
    ......h.#...............
    ........#...............
    ........#...............
    ........................
    ........s.........a..b..
    ........................
    ........................
    ........................
    ........................)";

// Takes away what could hold the NPC back, send it elsewhere or tell it more before the search
// starts.
void only_investigates(ai::execution_record& e)
{
    e.profile.config.engagement.contact_grace_seconds = 0;
    e.profile.config.defensive_reposition.enabled = false;
    e.profile.config.hearing.enabled = false;
}

}

TEST_CASE("who has lost the player looks into the pockets behind the wall, each once, and gives up in the end")
{
    behaviour_scene room(corner);
    ai::execution_record& e = room.driven('a');
    only_investigates(e);
    e.profile.config.pursuit.search_seconds = 10;
    room.lose_player_at(e, room.place('s'));
    REQUIRE(room.watch([&] { return !e.investigation.checked.empty(); }, 600));
    // A copy, because the list goes on growing below and fresh news of the player voids it.
    const ai::checked_area first = e.investigation.checked.front();
    // The pocket can't be seen from the start, so a check of it proves that the NPC walked. It
    // comes from the right, and a larger x than the pocket's means that it looked in from its own
    // side.
    CHECK_FALSE(ai_spatial_clear_line(room.place('a'), first.place));
    CHECK(e.npc.x() > first.place.x);  // it hasn't run past
    CHECK(ai_spatial_clear_line(e.npc.position(), first.place));
    CHECK(ai_investigation_checked(e, first.place));

    SUBCASE("on its own")
    {
        REQUIRE(room.watch([&] { return e.investigation.checked.size() > 1; }, 600));
        CHECK(e.investigation.checked.back().place != first.place);
        REQUIRE(room.watch([&] { return !e.knowledge.valid; }, 1200));
        // The 10 is the search_seconds set above. The contact has to die at 18, and the epsilon
        // allows about 0.19 either way.
        CHECK(e.now == doctest::Approx(8 + 10).epsilon(0.01));
        CHECK(room.watch([&] { return distance(e.npc.position(), room.place('a')) < 6; }, 600));
    }
    SUBCASE("a mate is told, and news of the player voids the look")
    {
        ai::execution_record& mate = room.driven('b');
        mate.npc.set_position(e.npc.position() + point{0, 32});
        // Both hold the same last place of the player, so what one has checked means something to
        // the other.
        room.lose_player_at(mate, room.place('s'));
        mate.now += 1;
        ai_investigation_share(e, mate);
        CHECK(ai_investigation_checked(mate, first.place));
        room.step(2);
        // The place is the same 's' as before, so it is the new sighting itself that voids the
        // checked pockets, not a change of place.
        room.lose_player_at(e, room.place('s'));
        CHECK_FALSE(ai_investigation_checked(e, first.place));
    }
}

TEST_CASE("a player who hides round the corner is found there, unless the NPC never pursues")
{
    behaviour_scene room(corner);
    room.hero().set_position(room.place('h'));
    // These frames pass before the NPC exists, so it can't have noticed the player's move to 'h'.
    room.step(30);
    ai::execution_record& e = room.driven('a');
    only_investigates(e);
    room.lose_player_at(e, room.place('s'));
    SUBCASE("found")
    {
        REQUIRE(room.watch_for(e, action::investigate, 120));
        // A shot is the sign that it found him: its knowledge says 's', while the player stands at
        // 'h' behind the wall.
        CHECK(room.watch([&] { return e.commands.last_fire_step > 0; }, 900));
    }
    SUBCASE("refused: it keeps its gun on the corner, and no action starts over and over")
    {
        e.profile.config.pursuit.chase_chance = 0;
        // The gun starts off target, so the 180 below shows that the NPC turned it by itself: 's'
        // lies straight to the left of 'a', on the same row.
        e.npc.weapon_pointing_direction = 90;
        room.watch(300);
        CHECK(e.npc.position() == room.place('a'));
        CHECK(e.npc.weapon_pointing_direction == doctest::Approx(180));
        // An action that started afresh in each of the 300 frames would bring the count to about
        // 300.
        CHECK(e.enter_count < 20);
    }
}

TEST_CASE("a nearly empty gun is reloaded before the search for the player sets out")
{
    behaviour_scene room(corner);
    ai::execution_record& e = room.driven('a');
    e.profile.config.engagement.contact_grace_seconds = 0;
    e.profile.config.defensive_reposition.enabled = false;
    // With the ratio at 1, the single round left falls short of what an advance without a mate
    // asks for.
    e.profile.config.magazine.solo_ratio = 1;
    e.npc.ammo_now = 1;
    room.lose_player_at(e, room.place('s'));

    REQUIRE(room.watch([&] { return e.npc.reloading; }, 120));
    CHECK(e.running() == action::prepare_advance);
    REQUIRE(room.watch_for(e, action::investigate, 300));
    CHECK(e.npc.ammo_now > 1);
    // The reload before the advance must leave no block on the fighting that follows.
    CHECK(e.combat.blocked_until == 0);
    // Emptied once more during the search, since the gun has to be filled there as well and not
    // just ahead of an advance.
    e.npc.ammo_now = 0;
    CHECK(room.watch([&] { return e.npc.ammo_now > 0; }, 400));
}

TEST_CASE("a grenade goes over the low wall that the player hides behind, one for the whole squad")
{
    behaviour_scene room(R"(
        ......................
        ......................
        ......................
        ......................
        ......#...............
        .....P#........a......
        ......#........b......
        ......................
        ......................
        ......................)");
    // The walls of the map are lowered before anybody plans a throw, so that a grenade can pass
    // over them.
    for (instance& wall : each(family::solid))
        static_cast<decor&>(wall).my_height = 12;
    ai::execution_record* const squad[] = {&room.driven('a', "green_army_skilled"), &room.driven('b', "green_army_skilled")};
    faction_set_rep_temp(factions::green_army, factions::player, 0);
    for (ai::execution_record* e : squad) {
        // driven() allows no grenades at all. Two for each soldier would make four throws
        // possible, so a count of one shows that the squad shares a single throw.
        e->npc.grenade_amount_max = 2;
        e->profile.config.scatter.enabled = false;
        e->profile.config.engagement.angle_weight = 0;
        e->profile.config.engagement.flank_weight = 0;
        e->profile.config.interception.enabled = false;
        room.lose_player_at(*e, room.hero().position());
    }
    // Both lambdas take the squad as a whole, because either soldier may be the one who throws.
    const auto thrown = [&] { return squad[0]->npc.grenade_amount_thrown + squad[1]->npc.grenade_amount_thrown; };
    const auto winds_up = [&] { return squad[0]->grenade.operation || squad[1]->grenade.operation; };
    REQUIRE(room.watch(winds_up, 180));
    CHECK(sprite_name(first(kind_by_name("arms_grenade"))->sprite()) == "s_arms_grenade_rgd_olive");  // its own sleeves

    SUBCASE("it lands behind the wall")
    {
        REQUIRE(room.watch([] { return exists(family::grenade_parent); }, 180));
        const handle<> flying = first(family::grenade_parent);
        point landing;
        // The position can't be read once the grenade is gone, so each frame stores it while the
        // handle is active, and the last one stored is the landing place.
        room.watch(
            [&] {
                landing = flying.active() ? flying.active()->position() : landing;
                return !flying.active();
            },
            200);
        // The wall stands to the right of 'P', so this bound puts the landing on the player's side
        // of it.
        CHECK(landing.x < room.place('P').x + 8);
        CHECK(distance(landing, room.place('P')) < 48);
        CHECK(thrown() == 1);
    }
    SUBCASE("a throw that is called off costs no grenade, and gives the gun back")
    {
        // The throw is already being wound up when the contact is forgotten. The 90 frames then
        // give time for a grenade to appear if the throw went on regardless.
        for (ai::execution_record* e : squad)
            ai_perception_forget(*e, ai::forget_reason::hub);
        room.watch(90);
        CHECK_FALSE(exists(family::grenade_parent));
        CHECK(thrown() == 0);
        // The inner parentheses are needed because doctest can't take apart an expression with &&
        // in it.
        CHECK((squad[0]->npc.draw_weapon && squad[1]->npc.draw_weapon));
    }
}

TEST_CASE("a badly hurt bandit fires back while the player is close, and otherwise runs")
{
    behaviour_scene room(R"(
        ....................................
        ....................................
        ....................................
        ....................................
        ...................#................
        .P......a..........#................
        ...................#................
        ....................................
        ....................................
        ....................................)");
    ai::execution_record& e = room.driven('a');
    // Both settings are needed, as hp alone makes nobody withdraw: the profile must be named
    // "bandit" and abandonment must be enabled.
    e.profile.config.profile = "bandit";
    e.profile.config.abandonment.enabled = true;
    REQUIRE(room.watch([&] { return e.commands.last_fire_step > 0; }, 300));
    e.npc.hp = 20;
    REQUIRE(room.watch([&] { return e.withdrawal.phase == ai::withdrawal_phase::fight; }, 60));
    const point stand = e.npc.position();
    // The shots fired in good health don't count; the next one has to come in a later step than
    // the wound.
    const int hurt_in_step = e.step;
    REQUIRE(room.watch([&] { return e.commands.last_fire_step > hurt_in_step; }, 120));
    CHECK(e.npc.position() == stand);
    const double away = distance(stand, room.hero().position());

    // Nobody is moved here: the shorter range alone puts the player out of reach, so the stand has
    // to turn into a run. The distance must then have grown by more than 32.
    e.combat.weapon_range = 32;
    REQUIRE(room.watch([&] { return e.withdrawal.reason == "escaped_leg"; }, 600));
    CHECK(distance(e.npc.position(), room.hero().position()) > away + 32);
    // Enough health to end the withdrawal, which has to give way within two frames.
    e.npc.hp = 50;
    CHECK(room.watch([&] { return e.running() != action::withdraw; }, 2));
}

TEST_CASE("whoever rushed a blinded player fills his magazine before the next fight's advance")
{
    behaviour_scene room(open_field);
    // It looks to the right while the player is on its left, so the ten frames below pass without
    // a contact.
    ai::execution_record& e = room.driven('a', "bandit_skilled", 0);
    e.combat.tactic = ai::tactic::flash_push;
    e.npc.ammo_now = 1;
    room.watch(10);
    REQUIRE_FALSE(e.knowledge.valid);
    // The hit opens the next fight with one round in the gun. The reload has to come although the
    // tactic left over from before was a rush.
    REQUIRE(ai_perception_observe(e, room.hero(), room.hero().position(), ai::contact_source::damage, e.now, 24));
    CHECK(room.watch([&] { return e.npc.reloading; }, 60));
}

TEST_CASE("a badly hurt bandit who was blinded on the run goes on running")
{
    behaviour_scene room(R"(
        ....................................
        ....................................
        ....................................
        .....#..............................
        .....#..............................
        .P...#..a...........................
        .....#..............................
        .....#..............................
        ....................................
        ....................................
        ....................................)");
    ai::execution_record& e = room.driven('a');
    e.profile.config.profile = "bandit";
    e.profile.config.abandonment.enabled = true;
    e.npc.hp = 20;
    // The wall hides the player, so the NPC has to be given its contact by hand.
    room.lose_player_at(e, room.hero().position());
    const point start = e.npc.position();
    REQUIRE(room.watch([&] { return distance(e.npc.position(), start) > 16; }, 300));
    // Blinded while moving and not while making a stand, as the case is about a run that is broken
    // off.
    REQUIRE(e.withdrawal.phase == ai::withdrawal_phase::move);
    // The flash lets danger take over within two frames. Afterwards withdraw has to return and
    // carry the run to its end, not merely start again.
    e.npc.grenade_flash = true;
    REQUIRE(room.watch_for(e, action::danger, 2));
    REQUIRE(room.watch_for(e, action::withdraw, 400));
    CHECK(room.watch([&] { return e.withdrawal.reason == "escaped_leg"; }, 600));
}

TEST_CASE("a route round the player ends on another side, with the player's place in view")
{
    behaviour_scene room(R"(
        ###.....................
        #P#.....................
        ###.....................
        ........................
        ........................
        ........................
        ........................
        ........................
        ........s......#a.......
        ........................
        ........................
        ........................
        ........................
        ........................
        ........................
        ........................
        ........................
        ........................)");
    ai::execution_record& e = room.driven('a');
    ai::profile_config& config = e.profile.config;
    config.relocation.enabled = true;
    config.relocation.route_enabled = true;
    config.relocation.route_max_seconds = 6;
    // A weight this large drowns the other choices, so the NPC takes the route.
    config.relocation.weight = 1000;
    room.lose_player_at(e, room.place('s'));
    ai_human_memory_shot(e);
    REQUIRE(room.watch([&] { return e.combat.decision_reason == "route_complete"; }, 600));
    // From 's' the NPC starts at angle 0, on the same row to the right. Ending straight above or
    // below 's' would give 90 and pass; coming back near the start would fail.
    CHECK(std::abs(angle_difference(direction(room.place('s'), e.npc.position()), 0)) >= 60);
    REQUIRE(room.watch([&] { return e.running() != action::relocation; }, 60));
    // The place it left counts as one to avoid, so it doesn't go straight back there.
    CHECK(ai_human_memory_avoid(e, room.place('a')));
}

TEST_CASE("a hunt reaches a player who hugs a wall far from the hunter's home, and ends there")
{
    behaviour_scene room(R"(
        ..........................
        #.........#...............
        #P........#..............a
        #.........#...............
        ..........................)");
    // Moves the player right up against the wall on his left, where a hunter has the least room to
    // reach him.
    room.hero().set_x(19);
    ai::execution_record& e = room.driven('a');
    // Set before the home is created, which takes its radius from it. The player is much farther
    // away than that, so the hunt has to leave the home's range.
    e.profile.config.pursuit.max_distance_px = 64;
    ai_home_create(e);
    e.npc.set_timer(npc::timer_hunt_player, 2);
    REQUIRE(room.watch_for(e, action::assignment, 10));
    // A hunter counts as busy until the hunt is over, when ai_is_free turns true again below.
    CHECK_FALSE(ai_is_free(e));
    REQUIRE(room.watch([&] { return e.running() != action::assignment; }, 900));
    CHECK(e.knowledge.visible);
    CHECK(ai_is_free(e));
    // Home has moved to where the hunt ended but kept its radius of 64, so the NPC isn't drawn
    // back to 'a'.
    CHECK(e.assignment.radius == 64);
    CHECK(distance(e.assignment.place, e.npc.position()) < 4);
}

TEST_CASE("a few of the seeded fights: nobody stands about, shoots into a wall or walks through one")
{
    // Each number picks one fight to stage, and CAPTURE names it when a check fails.
    for (const int number : {3, 7, 20}) {
        map_survey game;
        const fight_result fight = stage_fight(game, number, 35);
        CAPTURE(fight.title);
        CHECK(fight.story.faults == std::vector<std::string>{});
        // More than one tactic must turn up, so a fight in which everybody does the same thing
        // fails too.
        CHECK(fight.story.tactics.size() > 1);
    }
}

TEST_CASE("the referee notices who walks through a wall or stands about")
{
    // Spaces part the rows here, so the whole map fits on one line.
    behaviour_scene room("............ .P.#.a.#.b.. ............");
    ai::execution_record& e = room.driven('a');
    e.duty = ai::duty::warns;
    referee judge;
    judge.add(e.npc, 0);
    // The referee needs a first look at the old place; without it the jump to 'b' would have
    // nothing to be compared with.
    judge.watch();
    e.npc.set_position(room.place('b'));
    // The room itself isn't stepped, so the NPC stays where it was put while the referee counts
    // the frames.
    for (int frame = 0; frame < 1802; ++frame)
        judge.watch();
    // One fault for crossing the wall between 'a' and 'b', one for standing about.
    CHECK(judge.story.faults.size() == 2);
}
