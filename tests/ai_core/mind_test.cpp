/*
 * Runs people with a mind of their own through fights, grenades, emissions, culling and mods, and
 * checks what they know and do. Most scenes use one walled yard: mind() waits until the person has
 * its execution record and quiets its idle habits, then the test moves the player or sets a state
 * and lets frames pass until a condition holds. Where a test must give the commands itself, a
 * puppet swaps the record's tree for a single action and puts the old one back at its end.
 * Knowledge of the enemy lives in the record, so tests read the result there rather than from the
 * person alone.
 */
#include "../npc/people_scene.h"

#include "ai/core/ai_human.h"
#include "ai/core/execution.h"
#include "ai/core/overlay.h"
#include "ai/spatial/claims.h"
#include "ai/spatial/query.h"
#include "combat/weapons/grenade.h"
#include "combat/weapons/shoot.h"
#include "engine/space/collision.h"
#include "engine/world/camera.h"
#include "engine/world/sleep.h"
#include "environment/sound/sound_tables.h"
#include "environment/weather/emission.h"
#include "game/menu/pause.h"
#include "game_ui/hud/speech_text.h"
#include "items/weapons.h"
#include "mods/mod_events.h"
#include "npc/actors/npc_setup.h"
#include "quests/factions.h"
#include "survey.h"
#include "world/location.h"

using namespace ai;

namespace {

// From 'b' and 'h' the player can't be seen; 'h' is a closed cell.
constexpr const char* yard = R"(
    ############################
    #..........................#
    #.........c................#
    #............##............#
    #............##.......####.#
    #..P.....a...##.b.....#.h#.#
    #............##.......####.#
    #............##............#
    #.........d................#
    #..........................#
    ############################)";

// Cells are 16 px. 'a' has a clear line to the player 96 px to its left; 'c' stands 96 px above
// 'd'.
struct yard_scene : people_scene {
    yard_scene() : people_scene(yard) {}

    // Directions are in degrees: 0 is right, 90 up, 180 left, 270 down. The default faces the
    // player from 'a'.
    execution_record& mind(char mark, double looking = 180, std::string_view kind = "bandit_preset_skilled")
    {
        npc& made = person(kind, mark, looking);
        // The record appears only after some frames, and the next line dereferences it.
        REQUIRE(watch([&] { return ai_human_migrated(made); }, 5));
        execution_record& e = *made.ai_execution;
        e.profile.config.routines.wander_chance = 0;  // it stays as it was put
        e.profile.config.awareness.enabled = false;
        // An action begun under the old settings would otherwise run on. The direction is set
        // after this, because the frames spent waiting may have turned the person.
        ai_bt_abort(e.tree_context);
        made.weapon_pointing_direction = looking;
        return e;
    }
    void hide_player() { local_player()->set_position(place('h')); }
    // Any bullet counts, whoever fired it and whenever, so a test must let old bullets fly out
    // before it asks for new ones.
    bool shoots(int frames = 600)
    {
        return watch([] { return exists(family::bullet_parent); }, frames);
    }
};

// Puts a tree of one action in place of the NPC's own, so that a test can give the commands.
class puppet {
public:
    // The step is called on each tick with the token of the running action, which commands need to
    // be accepted. It reports "running" every time, so the action doesn't end by itself.
    puppet(execution_record& e, std::function<void(bt_token)> step)
        : e_(e), tree_(ai_bt_tree(ai_bt_action(
                     action::idle, [](execution_record& e, bt_slot& slot) { ai_commands_begin(e, slot.token); },
                     [step](execution_record&, bt_slot& slot) {
                         step(slot.token);
                         return bt_status::running;
                     },
                     nullptr)))
    {
        // The old action is ended while its own context is still in place; only then is the
        // context put aside. The new one takes over its clock, so time doesn't jump.
        ai_bt_abort(e.tree_context);
        own_ = std::exchange(e.tree_context, ai_bt_context(tree_, &e));
        e.tree_context.now = own_.now;
    }
    // Writes to the record, so the scene that holds the person must be declared before the puppet
    // and outlive it.
    ~puppet() { e_.tree_context = own_; }

private:
    execution_record& e_;
    bt_tree tree_;
    bt_context own_;
};

}

TEST_CASE("a mate is told of the enemy, but not the member of another faction")
{
    yard_scene room;
    const execution_record &mate = room.mind('b', 0), &stranger = room.mind('h', 0, "crimson_preset_expert");
    room.watch(30);
    // Proves that neither position nor hearing gave the player away, so what the mate learns next
    // comes from the lookout.
    REQUIRE_FALSE(mate.knowledge.valid);
    const execution_record& lookout = room.mind('a');
    REQUIRE(room.watch([&] { return mate.knowledge.valid; }, 120));
    CHECK(mate.knowledge.source == contact_source::ally_report);
    CHECK(distance(mate.knowledge.place, room.place('P')) < 1);
    CHECK(speech_text_of(lookout.npc)->bark_kind == "contact");
    CHECK(std::ranges::any_of(numbered_sounds("snd_bark_bandits_", 3), [](asset_id shout) { return is_playing(shout); }));
    // The stranger differs in faction and has seen nothing itself, being in the closed cell.
    CHECK_FALSE(stranger.knowledge.valid);
    CHECK(ai_human_debug_text(mate).find("Contact: memory 0.0s") != std::string::npos);
    room.watch(10);
    CHECK(speech_text_of(lookout.npc)->counter > 5);  // it is being typed, so the player sees it
}

TEST_CASE("an NPC of the older states tells those of the tree, without changing their state")
{
    yard_scene room;
    const execution_record& mate = room.mind('b', 0);
    room.person("bandit_preset_skilled", 'a').state = npc_state::human_patrol;
    REQUIRE(room.watch([&] { return mate.knowledge.valid; }, 300));
    // A report from the older states is less exact: the place may be off by the configured
    // uncertainty, where a mate of the tree was within 1 px.
    CHECK(distance(mate.knowledge.place, room.place('P')) <= mate.config().communication.uncertainty_px);
    CHECK(mate.npc.state == npc_state::human_general);
}

TEST_CASE("a grenade is fled, smoke is not, and the blinded stand still")
{
    yard_scene room;
    room.hide_player();
    const execution_record& e = room.mind('a');
    const auto drop = [&](item_id item) -> grenade& { return grenade_create(item, e.npc.position() + point{12, 0}, 0, 0, 0); };

    grenade& smoke = drop("grenade_rgd5");
    // The same item at the same place, changed only in how it goes off, so the type alone decides
    // whether it is fled.
    smoke.detonation_type = grenade_detonation_smoke;
    CHECK_FALSE(room.watch([&] { return ai_compat_danger(e); }, 10));
    destroy(smoke);

    const double hp = e.npc.hp;
    // A handle, because the grenade is gone after the blast and the loop below asks just that.
    const handle<> live = drop("grenade_rgd5");
    REQUIRE(room.watch([&] { return e.running() == action::danger; }, 3));
    CHECK(speech_text_of(e.npc)->bark_kind == "danger");
    CHECK(ai_human_debug_label(e) == "Evade");
    REQUIRE(room.watch([&] { return !live.living(); }, 400));
    // Unhurt means it got out of reach in time, not merely that it began to run.
    CHECK(e.npc.hp == hp);

    e.npc.grenade_flash = true;
    room.step(1);
    const point dazzled = e.npc.position();
    // The player is put 8 px in front of the muzzle, where a person who sees would fire at once.
    local_player()->set_position(dazzled + step_towards(e.npc.weapon_pointing_direction, 8));
    // With the single step before, that makes 296 frames of blindness; the flag must then drop
    // within 5 more.
    CHECK_FALSE(room.shoots(295));
    CHECK(e.npc.position() == dazzled);
    CHECK(room.watch([&] { return !e.npc.grenade_flash; }, 5));
    CHECK(e.npc.grenade_flash_timer == 0);  // or the next flash would hardly blind
}

TEST_CASE("nobody runs from its own throw or to where a mate's will land, or stays on a grenade that is too big to escape")
{
    yard_scene room;
    room.hide_player();
    const execution_record& e = room.mind('a');
    const point post = e.npc.position();
    // Its own throw starts at its feet and flies 110 px to the left, so it is close only at the
    // start.
    grenade_create("grenade_rgd5", post, 180, 110, 3).faction = e.npc.faction;
    CHECK_FALSE(room.watch([&] { return ai_compat_danger(e); }, 160));

    const double hp = e.npc.hp;
    // Starts 80 px to the left and flies 100, so it lands 20 px to the right of the post. Running
    // right, away from the thrower, would lead into the blast.
    grenade& over_its_head = grenade_create("grenade_rgd5", post - point{80, 0}, 0, 100, 3);
    over_its_head.faction = e.npc.faction;
    const handle<> aloft = over_its_head;
    // Neither may happen in 120 frames: a step of more than 4 px to the right, or an early blast
    // that would make the check pass without a flight.
    CHECK_FALSE(room.watch([&] { return e.npc.x() > post.x + 4 || !aloft.living(); }, 120));
    REQUIRE(room.watch([&] { return !aloft.living(); }, 20));
    CHECK(e.npc.hp == hp);
    e.npc.set_position(post);

    const handle<> live = grenade_create("grenade_f1", post - point{130, 0}, 0, 130, 3);
    // The third one lands right on the post and may hurt. With this much health the person lives
    // to have its distance measured.
    e.npc.hp = 1000;
    REQUIRE(room.watch([&] { return !live.living(); }, 200));
    CHECK(distance(e.npc.position(), post) > 40);
}

TEST_CASE("who finds a grenade in the way to the enemy waits for the blast")
{
    yard_scene room;
    execution_record& e = room.mind('a');
    e.npc.force_moving_towards_player = true;
    const double hp = e.npc.hp;
    // Lies 40 px from the player on the straight way to him, 56 px short of the person.
    grenade& live = grenade_create("grenade_rgd5", room.place('P') + point{40, 0}, 0, 0, 0);
    // A long fuse keeps it lying there through both waits; the test sets it off by hand.
    live.fuse_time = 1000;
    REQUIRE(room.watch([&] { return e.running() == action::danger; }, 300));
    const int entries = e.enter_count;
    room.watch(120);
    // Someone who went back to the attack whenever it felt far enough away would enter and leave
    // the danger action over and over.
    CHECK(e.enter_count - entries < 6);
    live.explode = true;
    room.watch(3);
    CHECK(e.npc.hp == hp);
    CHECK(e.running() != action::danger);
}

TEST_CASE("an NPC that a mod destroys in the middle of its own shot does no harm")
{
    yard_scene room;
    const handle<npc> shooter = room.mind('a').npc;
    // The script runs inside the shot, so the rest of the firing code goes on with a shooter that
    // is already destroyed.
    mods_listen_to_weapon(shooter.active()->arma_now, weapon_event::weapon_fire, [&](auto) { destroy(shooter); });
    // A weak pointer, since a shared one would keep the record alive and hide a leak.
    const std::weak_ptr<execution_record> record = shooter.active()->ai_execution;
    REQUIRE(room.watch([&] { return !shooter.living(); }, 600));
    room.watch(5);
    CHECK(record.expired());
    // Exactly one chest: destruction in mid-shot neither loses it nor makes it twice.
    CHECK(count(family::chest_general) == 1);
}

TEST_CASE("nor does one whose target a mod destroys in the middle of the shot")
{
    yard_scene room;
    room.hide_player();
    const execution_record& e = room.mind('c', 270);
    const handle<npc> enemy = room.person("green_army_preset_skilled", 'd');
    // As a dummy it doesn't fire back, so every bullet in the yard comes from 'c'.
    enemy.active()->state = npc_state::dummy;
    mods_listen_to_weapon(e.npc.arma_now, weapon_event::weapon_fire, [&](auto) { destroy(enemy); });
    REQUIRE(room.watch([&] { return !enemy.living(); }, 600));
    // Time for the bullets of the fatal shot to vanish; what is seen afterwards would be a new
    // shot at nobody.
    room.watch(120);
    CHECK_FALSE(e.knowledge.valid);
    CHECK_FALSE(room.shoots(200));
}

TEST_CASE("in an emission people outdoors make one dash, and then keep still whoever comes")
{
    map_survey game;
    game.build(area_id::forest, 3);
    game.go_in();
    game.step(600);  // the train pulls in
    npc& bandit = npc_create_by_id("bandit_skilled", local_player()->position() + point{0, 16});
    bandit.state = npc_state::human_general;
    const point start = bandit.position();
    emission().is_emission_now = true;
    emission().state_emission_now = emission_state_calm;
    game.step(3);
    const execution_record& e = *bandit.ai_execution;
    // In the calm phase an emission alone is no danger yet. The next phase, set below, is what
    // sends people running.
    CHECK_FALSE(ai_compat_danger(e));

    ++emission().state_emission_now;
    // The flag is set once the dash is over, so the position taken next is the final one.
    REQUIRE(game.until([&] { return e.compat.emission_moved; }, 200));
    const point shelter = bandit.position();
    const int rounds = bandit.ammo_now;
    CHECK(distance(start, shelter) > 40);
    game.step(120);
    CHECK(ai_human_debug_label(e) == "Shelter");
    // Place and ammunition are both unchanged after 120 frames with the player about: it neither
    // dashes again nor fights.
    CHECK(bandit.position() == shelter);
    CHECK(bandit.ammo_now == rounds);

    emission() = {};
    game.step(2);
    CHECK(e.running() != action::danger);
}

TEST_CASE("a target that is culled or destroyed is let go")
{
    yard_scene room;
    room.hide_player();
    const execution_record& e = room.mind('c', 270);
    npc& enemy = room.person("green_army_preset_skilled", 'd');
    enemy.state = npc_state::dummy;
    // The target must outlive the first shots, or the "culled" case would have nobody left to put
    // to sleep.
    enemy.can_be_damaged = false;
    REQUIRE(room.shoots());
    SUBCASE("culled") { sleep(enemy); }
    SUBCASE("destroyed") { destroy(enemy); }
    // The contact goes within 2 frames, rather than fading as it would for an enemy that merely
    // walked out of sight.
    CHECK(room.watch([&] { return !e.knowledge.valid; }, 2));
    room.watch(120);
    CHECK_FALSE(room.shoots(200));
}

TEST_CASE("culling makes an NPC forget its enemy; a pause does not")
{
    yard_scene room;
    const execution_record& e = room.mind('a');
    REQUIRE(room.shoots());
    // Hidden before the pause, so the contact that survives it is memory and not a fresh sighting.
    room.hide_player();
    room.press(keys::escape);
    REQUIRE(game_is_paused());
    room.step(20);
    room.press(keys::escape);
    room.step(3);
    REQUIRE_FALSE(game_is_paused());
    CHECK(e.knowledge.valid);

    // The hook runs while the person is still awake; the sleep comes after it.
    ai_human_before_cull({}, true);
    sleep(e.npc);
    CHECK_FALSE(e.npc.is_following());
    room.step(100);
    wake(e.npc);
    room.step(2);
    CHECK_FALSE(e.knowledge.valid);
    // Forgetting the enemy must not leave the mind idle: after waking, some action runs again.
    CHECK(e.running() != action::none);
}

TEST_CASE("another weapon builds a new mind of the same character, and a scene ends a reload")
{
    yard_scene room;
    npc& self = room.mind('b', 0).npc;
    // Copied before the weapon changes, because the mind is then built anew and the comparison
    // needs the old value.
    const auto seed = self.ai_execution->profile.seed;
    self.ammo_now = 0;
    REQUIRE(room.watch([&] { return self.reloading; }, 120));
    // Picks whichever of the two the person doesn't already hold, so that the weapon really
    // changes.
    self.arma_now = self.arma_now == "rpk" ? "makarov" : "rpk";
    room.step(1);
    CHECK(self.ai_execution->weapon == self.arma_now);
    CHECK(self.ai_execution->profile.seed == seed);

    REQUIRE(room.watch([&] { return self.reloading; }, 120));
    // A scene takes over in mid-reload. The reload stops and gives no rounds, and once the person
    // is back in its normal state it has to reload again.
    self.state = npc_state::dummy;
    room.step(200);
    CHECK_FALSE(self.reloading);
    CHECK(self.ammo_now == 0);
    self.state = npc_state::human_general;
    CHECK(room.watch([&] { return self.ammo_now > 0; }, 300));
}

TEST_CASE("a move goes round walls, waits behind the living, and keeps the budget and the leash")
{
    yard_scene room;
    room.hide_player();
    execution_record& e = room.mind('a');
    point goal = room.place('b');
    path_status status = path_status::idle;
    bool starved = false;
    const puppet strings(e, [&](bt_token token) {
        // Uses up this tick's budget of path searches, so that the move below finds none left.
        while (starved && ai_world_take_path(e)) {}
        // A command with a token that isn't the current one must be refused and leave the real
        // move on the next line undisturbed.
        CHECK(ai_commands_move(e, token + 1, room.place('c'), 1) == path_status::failed);
        status = ai_commands_move(e, token, goal, 1);
    });
    const auto ends = [&](path_status wanted, int frames) { return room.watch([&] { return status == wanted; }, frames); };

    // A move without a path is put off rather than refused: "deferred" within 2 frames, no failure
    // for 28 more, then failure within the next 4, so the patience is about 30 frames.
    starved = true;
    CHECK(ends(path_status::deferred, 2));
    CHECK_FALSE(ends(path_status::failed, 28));
    CHECK(ends(path_status::failed, 4));
    starved = false;
    // Touching a wall also ends the wait, and the distance check that follows then tells it from
    // an arrival.
    REQUIRE(room.watch([&] { return status == path_status::arrived || at_point(e.npc.position(), family::solid); }, 400));
    CHECK(distance(e.npc.position(), goal) <= 4);

    goal = room.place('b') + point{64, 0};
    // Stands halfway to the goal. The mover first yields, then gives up; as the puppet asks again
    // each tick, it arrives once the way is free.
    npc& blocker = npc_create_by_id("bandit_rookie", room.place('b') + point{32, 0});
    blocker.state = npc_state::dummy;
    CHECK(ends(path_status::yielding, 60));
    CHECK(ends(path_status::failed, 25));
    destroy(blocker);
    CHECK(ends(path_status::arrived, 100));

    e.npc.set_position(room.place('b') - point{22, 0});  // 2 px from the wall
    goal = room.place('d');
    // One tick with the new goal, or the "arrived" left from the last one would pass the check at
    // once.
    room.step(1);
    CHECK(ends(path_status::arrived, 300));

    // The leash is 40 px around 'a', and 'c' is 16 px across and 48 up, about 51 px away. The move
    // is refused within 2 frames.
    e.assignment = {room.place('a'), 40};
    goal = room.place('c');
    CHECK(ends(path_status::failed, 2));
}

TEST_CASE("nobody fires at the player from beyond the screen, or in the moment of coming into view")
{
    yard_scene room;
    execution_record& e = room.mind('a');
    rectangle view{0, 0, 100, 270};
    const puppet strings(e, [&](bt_token token) {
        const rectangle real = camera_view();
        // The narrow view holds only during the two commands and is undone right after, so the
        // rest of the game keeps its real camera.
        set_camera(view.left, view.top, view.width(), view.height());
        // While the view is narrow the gate starts afresh each tick. From the first tick with the
        // full view it is kept, and its delay can run.
        e.commands.camera_fire = view.width() < real.width() ? camera_gate{} : e.commands.camera_fire;
        ai_commands_aim(e, token, room.place('P'));
        ai_commands_fire(e, token);
        set_camera(real.left, real.top, real.width(), real.height());
    });
    CHECK_FALSE(room.shoots(200));
    CHECK(e.commands.camera_fire.reason == "offscreen");
    view = camera_view();
    // Nothing for 17 frames and a shot within the next 3, so the reaction takes 18 to 20 frames.
    CHECK_FALSE(room.shoots(17));
    CHECK(room.shoots(3));
    CHECK(e.npc.timer_left(npc::timer_fire_interval) > item_weapon_get_rate_of_fire(e.npc.arma_now) + 10);  // single shots
}

TEST_CASE("nobody is safe from a gunman by standing against him")
{
    yard_scene room;
    npc& self = room.mind('d', 0).npc;
    const point post = self.position();
    // Both are put back each frame, since either would otherwise step away and open a distance at
    // which hitting is easy.
    const auto is_hit = [&] {
        self.set_position(post);
        local_player()->set_position(post + point{7, 0});
        return room.harm > 0;
    };
    CHECK(room.watch(is_hit, 900));
}

TEST_CASE("a friend may stand against a gunman who fires past")
{
    yard_scene room;
    npc& self = room.mind('d', 0).npc;
    faction_set_rep_temp(self.faction, factions::player, 1000);
    for (int shot = 0; shot < 10; ++shot) {
        local_player()->set_position(self.position() + point{7, 0});
        // Fired directly, past all decisions of the mind, so what is tested is the bullet and not
        // the will to shoot.
        shoot(self, 0, 10, 0);
        room.watch(10);
    }
    CHECK(room.harm == 0);
}

TEST_CASE("a shotgun at a corner waits until its blast gets past the wall")
{
    yard_scene room;
    execution_record& e = room.mind('b');
    npc& self = e.npc;
    self.arma_now = "mp_133";
    const point post = room.place('b') - point{0, 41};  // the wall ends a pixel below the line to the player
    local_player()->set_position(post - point{190, 0});
    const puppet strings(e, [&](bt_token token) {
        // Position and ammunition are restored each tick: the gunman can't drift off the corner or
        // stop to reload during the twenty blasts.
        self.set_position(post);
        self.ammo_now = 6;
        ai_commands_aim(e, token, local_player()->position());
        ai_commands_fire(e, token);
    });
    int past_the_wall = 0;
    for (int blast = 0; blast < 20; ++blast) {
        REQUIRE(room.shoots());
        const handle<> round = first(family::bullet_parent);
        // The wall lies 24 to 56 px to the left, so a pellet that gets 50 px has cleared nearly
        // all of it. One pellet stands for each blast.
        past_the_wall += room.watch([&] { return round.active() && round.active()->x() < post.x - 50; }, 10);
        // The yard must be empty of bullets, or the next round would follow a leftover of this
        // one.
        room.watch([] { return !exists(family::bullet_parent); }, 60);
    }
    CHECK(past_the_wall >= 15);
}

TEST_CASE("who shoots straight up doesn't turn round with every shot")
{
    yard_scene room;
    npc& self = room.mind('d', 90).npc;
    local_player()->set_position(self.position() - point{0, 100});
    REQUIRE(room.shoots());
    int frames_on_this_side = 0, turned_for_a_moment = 0;
    double side = self.x_scale();
    room.watch(
        [&] {
            // With the player exactly overhead there is no left or right to prefer, the case in
            // which the side could flip.
            self.set_position({local_player()->x(), self.y()});
            ++frames_on_this_side;
            // A turn counts only if the side before it lasted 3 frames or fewer. For example, a
            // flip for 2 frames and back adds one, while sides held for 50 frames add none.
            if (std::exchange(side, self.x_scale()) != self.x_scale())
                turned_for_a_moment += std::exchange(frames_on_this_side, 0) <= 3;
            return false;
        },
        900);
    CHECK(turned_for_a_moment == 0);
}

TEST_CASE("only so many push at once, and a lease ends with its action")
{
    yard_scene room;
    std::vector<execution_record*> squad;
    std::vector<std::unique_ptr<puppet>> strings;
    for (const char mark : {'a', 'c', 'd'}) {
        execution_record& e = room.mind(mark);
        // One member allows 2 pushers, the others 4. The third is refused below although its own
        // limit would let it go, so the strictest limit in the squad holds for all.
        e.profile.config.communication.max_pushers = mark == 'a' ? 2 : 4;
        // With empty steps nobody pushes by itself, and each lease comes from the test.
        strings.push_back(std::make_unique<puppet>(e, [](bt_token) {}));
        squad.push_back(&e);
    }
    REQUIRE(room.watch([&] { return std::ranges::all_of(squad, [](auto* e) { return e->knowledge.valid; }); }, 200));
    const auto pushes = [&](int who, lease_kind kind) {
        return ai_team_begin_push(*squad[who], squad[who]->commands.token, kind);
    };
    CHECK(pushes(0, lease_kind::advance));
    CHECK(pushes(1, lease_kind::advance));
    room.watch(100);
    CHECK_FALSE(pushes(2, lease_kind::advance));
    CHECK(ai_team_can_push(*squad[1]));
    // A scatter lease isn't counted against the limit that has just refused an advance.
    CHECK(pushes(2, lease_kind::scatter));
    // The lease hangs on the token of the action, so ending the action frees a place for the
    // third.
    ai_bt_abort(squad[1]->tree_context);
    CHECK(pushes(2, lease_kind::advance));
}

TEST_CASE("a mate's claim is its goal only while the action that made it runs")
{
    yard_scene room;
    execution_record &mover = room.mind('a'), &mate = room.mind('c');
    mate.profile.config.approach.enabled = true;
    const puppet first(mover, [](bt_token) {}), second(mate, [](bt_token) {});
    REQUIRE(room.watch([&] { return !ai_team_approach_neighbors(mate).empty(); }, 200));
    const bt_token token = mover.commands.token;
    // The query is asked again each frame until it has a result that can be claimed; the first
    // tries may come back empty.
    REQUIRE(room.watch([&] { return ai_spatial_claim(mover, ai_spatial_query(mover, query_kind::push, token), token); }, 30));
    CHECK(ai_team_approach_neighbors(mate).at(0).goal);
    ai_bt_abort(mover.tree_context);
    // The neighbour is still listed, and only its goal is gone.
    CHECK_FALSE(ai_team_approach_neighbors(mate).at(0).goal);
}
