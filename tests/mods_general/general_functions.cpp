/*
 * Runs short scripts as a mod would and compares their values, their error messages and what they
 * draw, play or spawn. Tables of script and expected text go through check_answers and
 * check_errors, while drawing is judged by the recorded calls. Scripts are evaluated under the mod
 * "test" unless another mod is named, which is how the tests tell a mod's own scripts and sounds
 * from shared ones. Order matters within a test, because objects, sounds and input that one step
 * leaves behind are what the next one works with.
 */
#include "engine/audio/audio.h"
#include "engine/graphics/recording.h"
#include "engine/input/input_feed.h"
#include "engine/system/system.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "environment/time/time_played.h"
#include "modder.h"
#include "mods/mod_assets.h"
#include "mods/mod_data.h"
#include "mods/mod_rooms.h"
#include "player/local_player.h"
#include "player/player.h"
#include "progression/experience.h"
#include "scene.h"
#include "world/location.h"

#include <doctest/doctest.h>

#include <filesystem>

namespace {

// The text is the whole value in check_answers, but only a piece of the message in check_errors.
struct answer {
    const char* script;
    const char* text;  // of its value
};

// Reading the errors also empties them, so each script answers for its own messages and an earlier
// failure doesn't spread to later rows.
void check_answers(modder& mods, std::initializer_list<answer> cases)
{
    for (const answer& expected : cases) {
        INFO(std::string(expected.script));
        CHECK(to_text(mods.eval(expected.script)) == std::string(expected.text));
        CHECK(mods.errors() == "");
    }
}

void check_errors(modder& mods, std::initializer_list<answer> cases)
{
    for (const answer& expected : cases) {
        mods.eval(expected.script);
        // The messages are kept in a variable because a second reading would find none, and both
        // the note and the check need them.
        const std::string errors = mods.errors();
        INFO(std::string(expected.script), " gave ", errors);
        CHECK(errors.find(expected.text) != errors.npos);
    }
}

// Returns copies in the order of drawing, so the caller can go on stepping the game while it looks
// at them.
std::vector<drawn> drawn_as(std::string_view name)
{
    std::vector<drawn> found;
    std::ranges::copy_if(recorded(), std::back_inserter(found), [&](const drawn& call) { return call.name == name; });
    return found;
}

}

// Some conventions that the table pins down: Median of an even count takes the lower middle value,
// so 4 1 3 2 gives 2. Angles run counterclockwise while y grows downwards, so from (0, 5) to (0,
// 0) is 90 and LengthDirY(2 90) is -2. AngleDifference takes the short way round, 20 from 350 to
// 10. Irandom includes its upper bound. ArrayDelete(a 1 2) turns [1,2,3,4] into [1,4], ArrayResize
// fills up with 0, and deleting beyond the end changes nothing.
TEST_CASE("general functions give their answers, and name the line of a wrong argument")
{
    modder mods;
    running_game game;
    // In the menu there is no player and no raid, so the player functions answer false or 0, and
    // creating an enemy is refused.
    game.enter_menu();
    // clang-format off
    check_answers(mods, {
        {"[Median(4 1 3 2) Median(5) Min(3 1 2) Max(3 1 2) Mean(1 2 6)]", "[2,5,1,3,3]"},
        {"[Round(2.6) Floor(-0.5) Ceil(0.1) Frac(-1.25) Sign(-3) Abs(-3) Clamp(9 1 5) Lerp(2 4 0.5)]", "[3,-1,1,-0.25,-1,3,5,3]"},
        {"[PointDirection(0 5 0 0) PointDistance(0 0 3 4) DotProduct(1 2 3 4) AngleDifference(10 350)]", "[90,5,11,20]"},
        {"LengthDirY(2 90)", "-2"}, {"Logn(2 8) == 3 and Darctan2(1 0) == 90 and Dsin(30) == 0.5 and Power(2 5) == 32", "1"},
        {"seen = [0 0 0] i = 0 while i < 200 { seen[Irandom(2)] = 1 i += 1 } seen", "[1,1,1]"},
        {R"([Real(" -1.5") Ord("E") Ord("é") Ord("") String(5) + "x"])", R"([-1.5,69,233,0,"5x"])"},
        {"a = [1] ArrayPush(a 2 3 4) ArrayDelete(a 1 2) ArrayResize(a 3) ArrayDelete(a 7 9); [a ArrayFirst(a) ArrayLast([]) ArrayContains(a 4)]",
            "[[1,4,0],1,null,true]"},
        {R"(s = {a: 1} StructSet(s "b" undefined) StructRemove(s "a"); [StructExists(s "b") StructExists(s "a") StructGetNames(s) StructGet(5 "a")])",
            R"([true,false,["b"],null])"},
        {"[pt_shape_circle ps_shape_line vk_return vk_f12 MAP_city FACTION_REP_ally DIALOGUE_TYPE_heal]", R"([5,3,13,123,8,450,"heal"])"},
        {"[TimeGetYear() TimeGetMonth() TimeGetDay() TimeGetHour() TimeGetMinute() TimeGetSecond()]", "[0,0,10,10,0,0]"},
        {"[PlayerExists() PlayerGetHP() PlayerGetMaxHP() GameIsInHub() GameIsInRaid() RoomGetCurrent() CollisionWalkable(5 5)]",
            R"([false,0,0,false,false,"r_menu",true])"},
        {"DrawSprite(s_solid 0 1 1) ShowMessage(\"Hello\")", "undefined"},
    });
    // The window was opened by the last script of the table above.
    CHECK(shown_texts().back().text == "Hello");
    check_errors(mods, {
        {"\n  Real(\"many\")", "(line 2, column"}, {"Sqrt()", "argument 1 is not a number, got 'undefined'"},
        {"ArrayResize([] infinity)", "a length"}, {"all = [] while true { a = [] ArrayResize(a 4000000) ArrayPush(all a) }", "process exceeded allowed"},
        {"Min = 1", "invalid assignment target"}, {"MAP_city = 1", "invalid assignment target"}, {"s_solid = 1", "invalid assignment target"},
        {"DrawSelf()", "no current instance"}, {"InstanceCreate(0 0 enemy_boar)", "only in the hub"},
    });
    // clang-format on

    feed_key('E', true);
    feed_button(buttons::right, true);
    game.step();
    // The same script is evaluated before and after the key is let go, so only the input differs
    // between the two answers. Its 69 is the code of "E".
    const char* const keys = R"([KeyboardCheck(Ord("E")) KeyboardCheckPressed(vk_anykey) KeyboardCheckReleased(69)
        MouseCheckButton(mb_right) MouseCheckButtonPressed(mb_right) MouseCheckButtonReleased(mb_any)])";
    check_answers(mods, {{keys, "[true,true,false,true,true,false]"}});
    feed_key('E', false);
    game.step();
    // A release is seen for the step in which it happens. The right button was never let go, so it
    // still counts as held, but no longer as newly pressed.
    check_answers(mods, {{keys, "[false,false,true,true,false,false]"}});

    {
        // The room functions are called from C++ here, so the scope has to say which mod they act
        // for. The error below names that mod.
        const current_mod_scope scope(mods_find("test"), "");
        RoomCreate("cellar", mods.eval(R"(function () { ScriptExpose(RoomGetCurrent() Min) })"));
        // The second creation is refused and leaves the first room as it was, with its script.
        RoomCreate("cellar");
        RoomGoto("cellar");
    }
    CHECK(mods.errors() == "Mod \"test\" tried to create a room that already exists, \"cellar\"\n");
    game.step(2);
    // The room's script exposes a function under the name of the current room. Finding that name
    // proves both that the script ran and that the room made by the mod is played in r_mod_empty.
    CHECK(mods_known().Mods_Scripts.contains("r_mod_empty"));
}

TEST_CASE("a mod's objects run their scripts, stand in the way and are found")
{
    modder mods;
    // The two calls of ObjectSetScript for "create_event" replace one another, while added scripts
    // stay and run after the set one in the order they were added. So "replaced" is never seen,
    // and the story grows from "a" to "ab" to "abc".
    mods.add("test", R"(
        ObjectCreate("post")
        ObjectSetType("post" "mod_generic_solid")
        ObjectSetScript("post" "create_event" function (me) { me.story = "replaced" })
        ObjectAddScript("post" "create_event" function (me) { me.story += "b" })
        ObjectAddScript("post" "create_event" function (me) { me.story += "c" me.context = InstanceContext() })
        ObjectSetScript("post" "create_event" function (me) { me.story = "a" me.sprite_index = s_solid })
        ObjectSetScript("post" "step_end_event")
        ObjectCreate("ghost"))");
    scene room("P....a");
    record_drawing(true);
    player& hero = *local_player();
    // The values differ from each other, so a function that reads the wrong field can't pass by
    // chance.
    hero.hp = 40;
    hero.player_money = 77;
    experience() = {.xp = 12, .xp_level_now = 2};
    // TimeGetHour keeps the fraction, so after these 150 minutes it gives 14.5, and TimeGetMinute
    // gives the same half hour as 30.
    time_increment_minutes(150);
    // clang-format off
    check_answers(mods, {
        {"[PlayerExists() PlayerGetHP() PlayerGetMoney() PlayerGetExperience() PlayerGetLevel() PlayerGetMaxHP() == player.hp_max]", "[true,40,77,12,2,true]"},
        {"[TimeGetYear() TimeGetMonth() TimeGetDay() TimeGetHour() TimeGetMinute()]", "[2018,1,1,14.5,30]"},
        {R"([GetInstanceOfObject("post") GetInstanceOfObject("enemy_rat") GetInstanceOfObject("nobody") InstanceExists(npc_parent)])", "[-1,-1,-1,false]"},
        {R"(ObjectSpawn("ghost" 0 0) first = ObjectSpawn("post" 32 0) ObjectSpawn("post" 48 0);
            [first.story first.context first.depth GetInstanceOfObject("post") == first ArrayLength(ObjectGetAllInstances(mod_generic_solid))])",
            R"(["abc",null,0,true,2])"},
        {R"(with player { hit = [PlaceMeeting(36 8 solid) PlaceMeeting(self.x self.y solid) PlaceMeeting(36 8 GetInstanceOfObject("post"))] } hit)",
            "[true,false,true]"},
        {"rat = InstanceCreate(88 8 enemy_rat); [ObjectGetName(rat.kind) InstanceExists(rat) InstanceExists(npc_parent)]", R"(["enemy_rat",true,true])"},
        {R"([ObjectExists("player") ObjectExists("post") ObjectExists("mod_npc")])", "[true,true,false]"},
    });
    // The hero has to set off, but the nearer post at x 32 stops him, which shows that an object
    // of the type mod_generic_solid blocks the way.
    room.hold('D', 40);
    CHECK(hero.x() > 9);
    CHECK(hero.x() < 32);
    // There is one record for each of the two posts, although many steps have gone by, so the
    // recording covers a single frame.
    CHECK(drawn_as("s_solid").size() == 2);
    CHECK(mods.errors() == "");

    // A name that is already taken is only logged and opens no window for the player, hence the
    // count before and after.
    const std::size_t windows = shown_texts().size();
    check_errors(mods, {{R"(ObjectCreate("player"))", R"(Mod "test" tried creating an object with the id, "player", an object with that name already exists.)"}});
    CHECK(shown_texts().size() == windows);
    // Refusals name the object or the event at fault. The player and the controller exist as
    // kinds, but scripts can't create them, and the endless spawning is ended by the cap on
    // instances.
    check_errors(mods, {
        {R"(ObjectSetScript("x"))", R"(Mod "test" tried modifying the events of an object with the id, "x", that does not exist.)"},
        {R"(ObjectSetScript("post"))", R"(tried modifying the event, "", this event does not exist.)"},
        {R"(ObjectAddScript("x"))", R"(tried adding an event to an object with the id, "x", that does not exist.)"},
        {R"(ObjectAddScript("post" "step"))", R"(tried adding the event, "step", this event does not exist.)"},
        {R"(ObjectSetType("x" "mod_generic"))", R"(tried modifying the object type of an object with the id, "x", that does not exist.)"},
        {R"(ObjectSetType("post" "solid"))", R"(tried to set the object type to a non-existing object type, "solid".)"},
        {R"(ObjectSpawn("x" 0 0))", R"(tried spawning an object with the id, "x", that doesn't exist.)"},
        {R"(ObjectSpawn("player" 0 0))", "can't create"}, {R"(InstanceCreate(0 0 GetInstanceOfObject("controller").kind))", "can't create"},
        {R"(while true { ObjectSpawn("ghost" 0 0) })", "too many instances"},
    });
    // clang-format on
}

TEST_CASE("scripts and sounds belong to their mod")
{
    modder mods;
    // The file asks for a script that doesn't exist before it returns. Its caller gets undefined
    // instead of 42, the window names the file, and the log names the lost script.
    mods.write("test", "parts/sum.script", "ScriptGet(\"lost\") return 42");
    mods.add("other", R"(ScriptExpose("twice" function (n) { n * 2 }) ScriptExpose("number" 5))");
    mods.write("test", "noise.ogg", "no sound");
    std::filesystem::copy_file("sounds/snd_mp5.ogg", mods.folder_of("test") + "/shot.ogg");
    // Lies in the mod's folder but leads out of it, so loading it has to fail as if there were no
    // file.
    std::filesystem::create_symlink(mods.folder() + "sounds/snd_mp5.ogg", mods.folder_of("test") + "/link.ogg");
    running_game game;
    game.enter_menu();

    CHECK(mods.eval(R"(ScriptExecute("parts/sum.script"))").is_undefined());
    CHECK(shown_texts().back().text.starts_with("Code failure in: \"parts/sum.script\""));
    CHECK(mods.errors() == "Mod \"test\" tried to get a script that does not exists, \"lost\"\n");
    // A script file can be reached only from its own mod, whereas a function given to
    // ScriptExpose, such as "twice", is found from other mods too.
    CHECK(mods.eval(R"(ScriptGet("parts/sum.script"))", "other").is_undefined());
    CHECK(mods.errors() != "");
    check_answers(mods, {{R"(ScriptGet("twice")(4))", "8"}, {R"(SoundLoad("snd_door" "shot.ogg"))", "snd_door"}});
    // "number" was exposed as 5, which isn't a function, so ScriptGet treats it as missing. The
    // game's own snd_mp5 can't be played by name either, as SoundPlay looks among the sounds of
    // the mod.
    check_errors(mods,
        {
            {R"(ScriptGet("number"))", "does not exists"},
            {R"(ScriptExecute("lost"))", "is not a function"},
            {R"(SoundLoad("a" "../../sounds/snd_mp5.ogg"))",
                "failed to load sound: \"../../sounds/snd_mp5.ogg\"\n\nFile not found."},
            {R"(SoundLoad("a" "link.ogg"))", "File not found."},
            {R"(SoundLoad("a" "noise.ogg"))", "failed to load sound"},
            {R"(SoundPlay("snd_mp5"))", "Mod \"test\" does not have a sound named \"snd_mp5\""},
        });
    CHECK(mods.eval(R"(SoundGet("snd_door"))", "other") == value(false));

    const asset_id sound = mods.eval(R"(SoundGet("snd_door"))").asset();
    // Without naming a mod, the game's side finds the same sound that the mod "test" got, although
    // SoundGet from "other" gave false.
    CHECK(mods_find_sound(key("snd_door")) == sound);
    for (const char* script : {R"(SoundPlay("snd_door" true 0.5))", R"(SoundPlayAt("snd_door" 1 2 300 true 0.5))"}) {
        const voice playing{std::uint32_t(mods.eval(script).whole())};
        CHECK(voice_gain(playing) == 0.5);
        // The limit is the length of the sound at 60 steps a second, with 5 steps to spare: a
        // sound of 2 seconds would get 125. A voice that looped would still be playing then.
        CHECK(game.until([&] { return !is_playing(playing); }, int(sound_length(sound) * 60) + 5));
    }

    // A script may load its sound in every step, and hears a file that was recorded anew.
    CHECK(mods.eval(R"(SoundLoad("snd_door" "shot.ogg") SoundGet("snd_door"))").asset() == sound);
    // Only the time of the file changes and not its content, and that is enough for the next load
    // to make a new sound.
    std::filesystem::last_write_time(mods.folder_of("test") + "/shot.ogg", {});
    CHECK(mods.eval(R"(SoundLoad("snd_door" "shot.ogg") SoundGet("snd_door"))").asset() != sound);

    // Loading the mods again frees the sounds of the previous load, so an id kept from before is
    // no longer valid.
    mods.load();
    CHECK(!sound_exists(sound));
}

TEST_CASE("a mod draws sprites and particles")
{
    modder mods;
    // The particle handles are made once, while the mod loads, and "made" hands them to scripts
    // that are evaluated later. The sign draws one call of each kind in every frame, and destroys
    // the system in the middle of drawing once its wrecks is set.
    mods.add("test", R"(
        system = ParticleSystemCreate()
        spark = ParticleTypeCreate()
        emitter = ParticleEmitterCreate(system)
        ScriptExpose("made" function () { [system spark emitter] })
        ObjectCreate("sign")
        ObjectSetScript("sign" "draw_normal_event" function (me) {
            DrawSpriteExt(s_solid 0 10 20 2 3 0 #FF000080 0.5)
            DrawSpriteSpriteExt(s_solid 0 1 2 3 4 50 60 2 2 #00F 1)
            DrawSpriteStretched(s_solid 0 5 6 7 8)
            DrawSpritePos(s_solid 0 1 1 9 1 9 7 1 7 1)
            DrawSpriteTiledExt(s_solid 0 infinity NaN 1 1 #FFF 1)
            me.sprite_index = s_radio_desk
            DrawSelf()
            if me.wrecks { ParticleSystemDestroy(system) }
        }))");
    scene room("P....");
    record_drawing(true);
    mods.eval(R"(ObjectSpawn("sign" 3 4).depth = 10)");
    room.step();
    const std::vector<drawn> calls = drawn_as("s_solid");
    // Five drawing functions give five records. The tiled one adds just one, although its position
    // is infinite and not a number.
    REQUIRE(calls.size() == 5);
    CHECK(calls[0].area.height() == 3 * sprite_info("s_solid").height);
    // The alpha is the separate argument. The 80 at the end of the colour would have given 128 /
    // 255, about 0.502.
    CHECK((calls[0].tint == rgb(255, 0, 0) && calls[0].alpha == 0.5));
    // The part is 3 by 4 pixels, and drawn at twice its size it covers 6 by 8, from (50, 60) to
    // (56, 68).
    CHECK((calls[1].area == rectangle{50, 60, 56, 68} && calls[1].tint == rgb(0, 0, 255)));
    // The last two arguments are a size and not a corner: 5 + 7 is 12 and 6 + 8 is 14.
    CHECK(calls[2].area == rectangle{5, 6, 12, 14});
    CHECK(calls[3].area == rectangle{1, 1, 9, 7});
    CHECK(drawn_as("s_radio_desk").at(0).position == point{3, 4});

    // Puts the three handles back under their names in front of each script, so the scripts below
    // can use them directly.
    const auto with_particles = [&](const std::string& script) {
        return mods.eval(R"(made = ScriptGet("made")() system = made[0] spark = made[1] emitter = made[2] )" + script);
    };
    with_particles(R"(
        ParticleTypeSprite(spark s_item_cristallo_red false false false) ParticleTypeLife(spark 5 5) ParticleTypeColor1(spark #0F0)
        ParticleTypeSpeed(spark 2 2 0 0) ParticleTypeDirection(spark 270 270 0 0) ParticleSystemPosition(system 10 0)
        ParticleEmitterRegion(system emitter 20 20 4 4 ps_shape_ellipse ps_distr_linear) ParticleEmitterBurst(system emitter spark 3)
        ParticleSystemUpdate(system))");
    room.step();
    const std::vector<drawn> sparks = drawn_as("s_item_cristallo_red");
    REQUIRE(sparks.size() == 3);
    // The region is the single point (20, 4). One move of 2 in the direction 270, which is down,
    // leads to (20, 6), and the system's position adds 10 to x.
    CHECK(distance(sparks[0].position, {30, 6}) < 0.01);
    CHECK(sparks[0].tint == rgb(0, 255, 0));

    with_particles("ParticleEmitterStream(system emitter spark 2)");
    room.step(10);
    // With 2 new sparks a step and a life of 5 steps, the count settles at 10. Ten steps are also
    // enough for the earlier burst to die out.
    CHECK(with_particles("ParticleSystemCount(system)").number() == 10);
    // Each spark now asks for a million more in every step, so the count would explode if the
    // system didn't stop at 50,000. Drawing is off meanwhile, as only the count is of interest.
    with_particles("ParticleTypeStep(spark 1000000 spark)");
    set_drawing(false);
    room.step(3);
    CHECK(with_particles("ParticleSystemCount(system)").number() == 50'000);
    // Without their type, neither the emitter nor the sparks themselves make new ones, and ten
    // steps outlast the rest.
    with_particles("ParticleTypeDestroy(spark)");
    room.step(10);
    CHECK(with_particles("ParticleSystemCount(system)").number() == 0);

    set_drawing(true);
    with_particles(R"(ParticleParticlesCreate(system 9 9 ParticleTypeCreate() 5) GetInstanceOfObject("sign").wrecks = true)");
    // The first frame destroys the system while particles are still in it, and the second one
    // destroys it again, which has to pass without an error. The emitter goes with its system.
    room.step(2);
    CHECK(to_text(with_particles("; [ParticleSystemExists(system) ParticleEmitterExists(system emitter)]")) == "[false,false]");
    CHECK(mods.errors() == "");
}
