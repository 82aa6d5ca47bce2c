// Tables and rules that rooms are played by, without playing.

#include "core/files.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "dialogue/service_prices.h"
#include "engine/world/rooms.h"
#include "foundation/save_area.h"
#include "game/controller.h"
#include "game/culling.h"
#include "game/folders.h"
#include "game/menu/quit_prompts.h"
#include "game/raid/loading_tips.h"
#include "game/raid/raid_result.h"
#include "game/saves/save_slots.h"
#include "player/player.h"
#include "player/player_status.h"
#include "progression/experience.h"
#include "running_game.h"
#include "world/gamedata.h"
#include "world/kind_register.h"
#include "world/location.h"

#include <doctest/doctest.h>

// The thresholds belong to the better side: fatigue at -40 is still level 3, and -41 is 4.
// Radiation runs the other way, where more is worse, so 10 is level 3 and 10.01 is 4. Hunger and
// thirst differ at the same 62, which shows that each status has thresholds of its own.
TEST_CASE("a status on a threshold takes the better level")
{
    using enum player_status;
    struct {
        player_status status;
        double rated;
        int level;
    } cases[] = {{fatigue, 65, 0}, {fatigue, 64, 1}, {fatigue, 10, 1}, {fatigue, -40, 3}, {fatigue, -41, 4}, {hunger, 20, 3},
        {hunger, 62, 2}, {thirst, 62, 1}, {thirst, 58, 2}, {radiation, -1, 0}, {radiation, 0.4, 0}, {radiation, 10, 3},
        {radiation, 10.01, 4}};
    for (const auto& c : cases) {
        CAPTURE(c.rated);
        CHECK(get_status_state(c.status, c.rated) == c.level);
    }
}

TEST_CASE("experience turns into levels, each by its own price")
{
    register_gamedata_usages();
    // A short table to reckon with: 1200 points lead from level 1 to 2, and 4000 from 2 to 3, the
    // last. So 5000 points at level 1 leave 3800 at level 2, and 5200 reach level 3 exactly. At
    // the top points are dropped to 0, a negative amount becomes 0, and level 0 is treated as 1.
    gamedata("xp").records->set("levels",
        ref<array>(new array{
            ref<record>(new record{{"xp", 0}}), ref<record>(new record{{"xp", 1200}}), ref<record>(new record{{"xp", 4000}})}));
    struct {
        double xp;
        int level;
        double gain, xp_after;
        int level_after;
    } cases[] = {{0, 0, 0, 0, 1}, {0, 1, 5000, 3800, 2}, {0, 1, 5200, 0, 3}, {1000, 2, 3000, 0, 3}, {500, 3, 900, 0, 3},
        {-5, 1, 0, 0, 1}, {0, 0, 1300, 100, 2}};
    for (const auto& c : cases) {
        CAPTURE(c.gain);
        const player_experience after = experience_after({c.xp, c.level}, c.gain);
        CHECK(after.xp == c.xp_after);
        CHECK(after.xp_level_now == c.level_after);
    }
    // Registers the data anew, so the three levels made up here do not stay for later cases.
    register_gamedata_usages();
}

TEST_CASE("tips, prices and maps follow what they depend on")
{
    const std::size_t tips_for_all = loading_tips(false, true).size();
    CHECK(tips_for_all >= 31);
    // The first argument matters only when the second is false; here it must not change the
    // number.
    CHECK(loading_tips(true, true).size() == tips_for_all);
    CHECK(loading_tips(false, false).size() == tips_for_all + 3);
    CHECK(loading_tips(true, false).size() >= tips_for_all + 3 + 6);

    const save_area area;
    // Prices are kept for as long as the room lasts. Dropping what belongs to the room forces them
    // to be worked out again, here as 10 * 0.3 = 3 and at the end as 10 * 2 = 20.
    drop_state(lifetime::room);
    difficulty_set("pro_service_price", 0.3);
    const service_prices prices = service_prices_now();
    CHECK(prices.heal_hp_k == 3);
    CHECK(prices.heal_rad_k == 90);
    CHECK(prices.refill_thirst_k == 2);
    difficulty_set("pro_service_price", 2);
    CHECK(service_prices_now().heal_hp_k == 3);  // for as long as the player stays
    drop_state(lifetime::room);
    CHECK(service_prices_now().heal_hp_k == 20);

    // The prologue is played on the forest map, so the way back from that name gives forest and
    // not prologue. Names are read without regard to capitals, and a number without a map is
    // fatal.
    CHECK(from_map_enum_to_map_macro(area_id::prologue) == "forest");
    CHECK(from_map_macro_to_map_enum("npp") == area_id::power_plant);
    CHECK(from_map_macro_to_map_enum("Forest") == area_id::forest);
    CHECK_THROWS_AS(from_map_enum_to_map_macro(area_id(7)), fatal_error);
}

namespace {

struct store_with_survey : steam_client {
    bool initialised() override { return true; }
    std::string user_id() override { return "7"; }
    std::string exit_survey() override { return "https://example.com/survey"; }
};

}

TEST_CASE("only who has played for long and came home is asked how it was")
{
    save_area area({std::make_shared<store_with_survey>(), nullptr});
    save_slots_start_up();
    // Writes a save with nothing but the seconds played and reads the slots again, since the
    // prompt goes by the times read then, not by the files.
    const auto played = [&](int slot, int seconds) {
        write_file(db_path("save_shared_" + std::to_string(slot) + ".dat"),
            R"({"data":{"general":{"Real time played":{"seconds":)" + std::to_string(seconds) + "}}}}");
        mm_init_slot_metadata();
    };
    last_run_succeeded() = true;
    played(1, 7000);
    played(3, 199);
    // The slots are added up: 7000 + 199 = 7199 seconds is one short of two hours, and the single
    // second in slot 2 completes the 7200.
    CHECK_FALSE(review_prompt_should_show());
    played(2, 1);
    CHECK(review_prompt_should_show());
    last_run_succeeded() = false;
    CHECK_FALSE(review_prompt_should_show());
    last_run_succeeded() = true;
    mm_clear_slot_metadata();  // the pause menu knows no times
    CHECK_FALSE(review_prompt_should_show());
    // Brings the times back, so that the refusal below can only come from the answer "no".
    mm_init_slot_metadata();
    exit_survey_action("no");
    CHECK_FALSE(review_prompt_should_show());
}

TEST_CASE("containers and people have their records, furniture its pictures")
{
    running_game game;
    game.enter_menu();
    // Goes through the kinds of a family and skips its root, the invisible ones and those that
    // name no record; each of the others must find its record in the data.
    const auto has_record = [](const char* family, const char* usage) {
        const ref<record> records = gamedata(usage).records;
        for (int index = 0; index < kind_count(); ++index)
            if (const kind_id kind{index}; is_a(kind, kind_by_name(family)) && facts_of(kind).name != family
                && facts_of(kind).visible && !record_of(kind).empty()) {
                CAPTURE(facts_of(kind).name);
                CHECK(records->has(record_of(kind)));
            }
    };
    has_record("npc_human_parent", "npc");
    has_record("enemy_mutant_parent", "npc");
    has_record("chest_general", "chests");
    CHECK(facts_of(kind_by_name("car")).sprite == sprite_by_name("s_car_all"));
    CHECK(is_a(kind_by_name("truck"), kind_by_name("solid")));
    CHECK_FALSE(is_a(kind_by_name("tree"), kind_by_name("solid")));
}

TEST_CASE("on a raid only what is near the player lives")
{
    running_game game;
    game.enter_menu();
    go_to_room(test_room);
    game.step(2);
    controller* room = the_controller();
    REQUIRE(room);
    const instance& near = create(kind_by_name("tree"), {room->x() + 400, room->y()});
    const instance& far = create(kind_by_name("tree"), {room->x() + 900, room->y()});
    const instance& service = create(kind_by_name("news"), {9000, 9000});
    // Switched on only after the three have been created, so they start out awake and the frames
    // below decide who sleeps.
    this_room().disattiva = true;
    game.step(70);
    CHECK(near.is_active());
    CHECK(far.is_asleep());
    CHECK(service.is_active());
    // Shortens the way to the far tree by 600, which must wake it. It was asleep and not
    // destroyed, so the reference to it still holds.
    local_player()->move_by(600, 0);
    game.step(70);
    CHECK(far.is_active());
}
