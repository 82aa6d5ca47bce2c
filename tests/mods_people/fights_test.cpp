// What the setters of an NPC's figures come to when it fights, and what a script may make of one that lives.

#include "modded_game.h"
#include "scene.h"

#include "engine/audio/audio.h"
#include "foundation/helpers.h"
#include "inventory/traders/trader_money.h"
#include "inventory/traders/trader_stock.h"
#include "quests/quest_texts.h"
#include "world/raid_tally.h"

namespace {

// P is where the player starts. Q lies two rows below it in the same column, the step aside for
// the aiming test, and w is two cells to its right, where the wolf appears.
constexpr std::string_view arena = R"(
    ################
    #..............#
    #..P.w.........#
    #..............#
    #..Q...........#
    #..............#
    ################)";

// The player stands still and is healed after every frame.
double harm_to_the_player(scene& room, int frames)
{
    double harm = 0;
    // Wounds and bleeding are cleared as well, so the sum holds what each frame took by itself. It
    // can grow far beyond hp_max, which lets two gunmen be compared over a long fight.
    for (int frame = 0; frame < frames; ++frame) {
        player& victim = *local_player();
        victim.wound = victim.bleed = 0;
        const double before = victim.hp = victim.hp_max;
        room.step();
        harm += std::max(0.0, before - victim.hp);
    }
    return harm;
}

}

TEST_CASE("a gunman is as dangerous as the setters made it")
{
    modder mods;
    scene room(arena);
    int number = 0;
    // Each gunman gets a number of its own, so the setters of one definition can't reach the next.
    // The figures for a steady aim are set first and the caller's after them, so that the caller's
    // win.
    const auto gunman_with = [&](std::string_view setters) -> npc& {
        room.begin_anew();
        const std::string id = concat("gunman_", ++number);
        mods.eval(concat("let id = \"", id, R"(" NpcCopy(id "bandit_master") NpcSetWeapon(id "makarov")
            NpcSetRecoilAimRadius(id 1 2) NpcSetSweetAngleChance(id 1 1) )",
            setters, " NpcSpawn(id 110 40)"));
        return *modded_game::person(id);
    };
    const auto harm_with = [&](std::string_view setters) {
        gunman_with(setters);
        return harm_to_the_player(room, 1800);
    };
    // The measure for the other two: with a wide aim radius, or no chance of a sweet angle, less
    // than 70 percent of this harm may get through.
    const double at_its_best = harm_with("");
    CHECK(harm_with("NpcSetRecoilAimRadius(id 150 200)") < 0.7 * at_its_best);
    CHECK(harm_with("NpcSetSweetAngleChance(id 0 0)") < 0.7 * at_its_best);

    // The crosshair first has to settle within 8 pixels of the player. Then the player jumps to Q,
    // and the answer is whether it gets within 8 pixels again in 30 frames. At 0.5 it does, at
    // 0.01 it doesn't.
    const auto aim_follows_a_step_aside = [&](std::string_view setters) {
        const npc& gunman = gunman_with(setters);
        const auto aims_at_the_player = [&] { return distance(gunman.NPCrecoil.cross_center, local_player()->position()) < 8; };
        REQUIRE(room.until(aims_at_the_player));
        local_player()->set_position(room.place('Q'));
        return room.until(aims_at_the_player, 30);
    };
    CHECK(aim_follows_a_step_aside("NpcSetRecoilCrosshairDelay(id 0.5)"));
    CHECK_FALSE(aim_follows_a_step_aside("NpcSetRecoilCrosshairDelay(id 0.01)"));
    CHECK(mods.errors() == "");
}

TEST_CASE("an NPC's steps sound as they were set")
{
    modder mods;
    scene room(arena);
    mods.eval(R"(NpcCopy("giant" "bandit_master") NpcSetFootstep("giant" 5) NpcSpawn("giant" 200 40))");
    // One of four variants may play at a step, so any of them will do. The 3000 frames are a
    // limit, for an NPC that has yet to start walking.
    const auto is_heard = [](char variant) { return is_playing(sound_by_name(std::string("snd_walk_big_") + variant)); };
    CHECK(room.until([&] { return std::ranges::any_of(std::string_view("1234"), is_heard); }, 3000));
}

TEST_CASE("a bite does the melee damage, less the share that an NPC ignores")
{
    modder mods;
    scene room(arena);
    // Takes the player or an NPC. The wolf is put on its victim again before every check, so
    // neither walking nor dodging matters, and it is destroyed after the first hit so that the
    // loss is that of one bite.
    const auto until_bitten = [&](auto& victim) {
        const double before = victim.hp;
        const handle<> wolf = room.put("enemy_wolf_brown", 'w');
        REQUIRE(room.until([&] {
            wolf.living()->set_position(victim.position());
            return victim.hit;
        }));
        mods.eval("NpcObjectDestroy(enemy_wolf_brown)");
        return before - victim.hp;
    };
    const auto bite_on_the_player = [&](int damage) {
        room.begin_anew();
        mods.eval(concat("NpcSetMeleeDamage(\"wolf_brown\" ", damage, ")"));
        return until_bitten(*local_player());
    };
    const double slight = bite_on_the_player(4);
    // 20 is five times 4. Comparing two bites leaves out whatever else scales the damage to the
    // player.
    CHECK(bite_on_the_player(20) == doctest::Approx(5 * slight).epsilon(0.02));

    mods.eval(R"(NpcCopy("post" "barman") NpcSetDamageReductionFromNpcs("post" 0.75) NpcSpawn("post" 200 40))");
    room.step(5);
    // The wolf still has the 20 of the last bite on the player. An NPC is expected to lose half of
    // that, 10, and ignoring 0.75 leaves a quarter: 2.5.
    CHECK(until_bitten(*modded_game::person("post")) == 20 / 2 * 0.25);
    CHECK(mods.errors() == "");
}

TEST_CASE("on a raid a mod's NPC has its trader's money, and its death earns the experience that was set")
{
    modder mods;
    mods.add("test", R"(
        NpcCopy("prize" "bandit_rookie") NpcSetExperience("prize" 5000)
        TraderCreate("fence") TraderSetMoney("fence" 321) NpcSetTraderId("prize" "fence")
        QuestCreate("q") QuestAddObjective("q" QuestObjectiveTypeKill(1 "" MAP_forest, ["prize"])))");
    // Built after mods.add, because the game starts with the definitions that exist by then.
    modded_game game;
    quest_slots()[0] = {.id = "q", .giver = "barman"};
    CHECK(quest_get_objective_text("q", nullptr) == "- Forest: kill Bandits x 1\n");
    game.depart(area_id::forest);
    mods.eval("NpcSpawn(\"prize\", " + game.beside_the_player(40) + ")");
    game.step(3);
    CHECK(trader_get_purse(trading_partner_of(game.person("prize")->id())) == 321);
    game.work_on(*quest_objective_at(0, 0));
    CHECK(quest_slots()[0].amount_now[0] == 1);
    // At least 5000 and not exactly, since the tally may hold other experience too.
    CHECK(raid_tally_now().xp_kill >= 5000);
    CHECK(mods.errors() == "");
}

TEST_CASE("a script gives a living NPC another definition or speaker, but none that is unknown")
{
    modder mods;
    modded_game game;
    npc& barman = game.walk_up_to("tradr_bar");
    // Returns the errors of this assignment alone: after the two refusals below, an accepted one
    // gives an empty text.
    const auto write = [&](std::string_view assignment) {
        mods.eval(concat("GetInstanceOfObject(\"tradr_bar\").", assignment));
        game.step(10);
        return mods.errors();
    };
    CHECK(write(R"(npc_id = "elf")").ends_with("it takes the id of an NPC.\n"));
    CHECK(write(R"(npc_speaker_id = "elf")").find("it takes the id of a speaker") != std::string::npos);
    // A refused id leaves the old one in place.
    CHECK(barman.npc_id == "barman");

    // "no_speaker" is accepted though "elf" isn't: it makes an NPC that can't be talked to.
    CHECK(write(R"(npc_speaker_id = "no_speaker")") == "");
    CHECK_FALSE(game.talk());
    CHECK(write(R"(npc_speaker_id = "bar")") == "");
    // The speaker is a field of its own, so the barman still talks and trades with a wolf's
    // definition.
    CHECK(write(R"(npc_id = "wolf_brown")") == "");
    REQUIRE(game.talk());
    CHECK(game.choose("trade"));
    game.step(10);
}
