/*
 * Turns marker instances into NPCs or decor: a marker looks up the name of its own kind in
 * constant tables and acts on the row it finds, or creates nothing when there is none. Enemy
 * spawners and dens act during their creation. Story markers may wait some frames on timer 0 and
 * then look up their row again, so the instance itself stores nothing. Whether a thing is due
 * depends on the raid and on the quests at the moment when the row acts.
 */
#include "npc/spawning/spawners.h"

#include "core/find.h"
#include "foundation/helpers.h"
#include "game_ui/hud/speech_text.h"
#include "npc/spawning/spawning.h"
#include "quests/quest_state.h"
#include "world/location.h"

namespace {

struct spawner_row {
    std::string_view marker, brings;
    double percent;
    // One roll decides for the whole amount: a row with 25 and 3 brings three at once in a quarter
    // of the cases, and otherwise none.
    int amount = 1;
};

struct den_row {
    std::string_view marker, brings;
    int least, most;
    // In px on both axes. With 0 the whole pack starts on the marker's own point.
    int spread = 0;
};

// clang-format off
constexpr spawner_row spawners[] = {
    {"enemy_spawner_bandit",                  "enemy_human_bandit_novice",  33},
    {"enemy_spawner_bandit_regular",          "enemy_human_bandit_regular", 33},
    {"enemy_spawner_big",                     "enemy_big",                  33},
    {"enemy_spawner_blink",                   "enemy_blink",                33},
    {"enemy_spawner_boar",                    "enemy_boar",                 33},
    {"enemy_spawner_crimson",                 "crimson_soldier",            33},
    {"enemy_spawner_electric_anomaly",        "enemy_anomaly_electric",     100},
    {"enemy_spawner_electric_anomaly_chance", "enemy_anomaly_electric",     25},
    {"enemy_spawner_general_bandit",          "enemy_human_bandit_novice",  100},
    {"enemy_spawner_general_crimson",         "crimson_soldier",            100},
    {"enemy_spawner_general_green_army",      "green_army_soldier1",        100},
    {"enemy_spawner_general_horizon",         "horizon_contractor",         100},
    {"enemy_spawner_general_hunter",          "loner_enemy",                100},
    {"enemy_spawner_general_watcher",         "watcher_general",            100},
    {"enemy_spawner_ghoul",                   "enemy_ghoul",                33},
    {"enemy_spawner_ghoul_group",             "enemy_ghoul",                25, 3},
    {"enemy_spawner_green_army",              "green_army_soldier1",        33},
    {"enemy_spawner_horizon",                 "horizon_contractor",         33},
    {"enemy_spawner_infestation",             "enemy_infestation",          33},
    {"enemy_spawner_loner_enemy",             "loner_enemy",                33},
    {"enemy_spawner_loner_enemy2",            "loner_enemy2",               33},
    {"enemy_spawner_rat_v2",                  "rat_v2",                     33},
    {"enemy_spawner_spider",                  "enemy_spider",               33},
    {"enemy_spawner_watcher",                 "watcher_general",            33},
};

// The table doesn't say which packs need a raid. spawn_scattered() decides that from the kind.
constexpr den_row dens[] = {
    {"blink_spawn",      "enemy_blink",         2, 2},
    {"boar_spawn",       "enemy_boar",          1, 3},
    {"devourer_spawn",   "enemy_big",           1, 1},
    {"ghoul_spawn",      "enemy_ghoul",         2, 5},
    {"spider_burrow",    "enemy_spider",        2, 4, 16},
    {"spine_spawn",      "enemy_spine",         3, 5},
    {"wolf_spawn",       "enemy_wolf_brown",    3, 5},
    {"spawn_crimson",    "crimson_soldier",     3, 6},
    {"spawn_green_army", "green_army_soldier1", 3, 6},
};

// The NPCs that two dens create by chance, the first of them in addition to its pack.
constexpr spawner_row strays[] = {
    {"wolf_spawn",    "enemy_human_bandit_novice", 25},
    {"spawner_ghoul", "enemy_ghoul",               30},
};
// clang-format on

constexpr int flocks_of_crows[] = {3, 3, 3, 6, 6, 10};

// Null means that the marker's kind has no row. Callers name the row type themselves, because it
// can't be deduced from an array that is passed as a span.
template <typename Row> const Row* row_for(const instance& marker, std::span<const Row> rows)
{
    return find_in(rows, facts_of(marker.kind()).name, &Row::marker);
}

// Stays true after the quest has ended, unlike quest_is_active() alone.
bool was_taken(const char* quest) { return quest_is_active(quest) || quest_is_complete(quest); }
// The crew stays from the end of the first quest to the end of the second. Both the sick bay and
// the patient ask this function, so that they agree about who is in the hub.
bool helicopter_crew_is_here() { return quest_is_complete("laboratory_document") && !quest_is_complete("the_crystal"); }

void bring_if(bool due, std::string_view kind, point place)
{
    if (due)
        create(kind_by_name(kind), place);
}

// Builds only while the quest is active. Once it is complete, a newly created marker builds
// nothing.
void build_for(const char* quest, int decor_id, point place)
{
    if (is_in_raid() && quest_is_active(quest))
        place_obj_map(decor_id, place);
}

// Ignores the marker's position, because the beds have fixed places in the room.
void set_up_sick_bay(point)
{
    constexpr int letto_branda_quest_elicottero = 312, beds = 5;
    if (!helicopter_crew_is_here())
        return;
    // The beds stand 16 px apart, at x = 544, 560, 576, 592 and 608.
    for (int number = 0; number < beds; ++number)
        place_obj_map(letto_branda_quest_elicottero, {544.0 + 16 * number, 1296}).fix_frame(number);  // each shows somebody else
    // At the x of the third bed, 10 px below the row.
    create(kind_by_name("green_army_branda_elicottero"), {576, 1306});
}

struct story_row {
    std::string_view marker;
    int after_frames;  // 0: at its creation
    // Only on_timer() reads this. A row with 0 frames acts in on_create(), which never destroys
    // the marker.
    bool stays;
    // A plain function pointer, so the lambdas in the table can't capture anything.
    void (*act)(point place);
};

constexpr int quest_machinery_entrance = 619, mall_ghoul_entrance = 614;

// clang-format off
constexpr story_row story[] = {
    {"hub_unknown_spawner",    1,  false, [](point at) { bring_if(was_taken("the_psy_helmet_1"), "unknown_sewer", at); }},
    {"sewer_unknown_spawner",  30, false, [](point at) { bring_if(!was_taken("the_psy_helmet_1"), "unknown_sewer", at); }},
    {"rotking_spawner",        0,  true,  [](point at) { bring_if(is_in_raid() && was_taken("chemical_document"), "boss_rotking", at); }},
    {"spawn_brande_elicottero", 1, false, set_up_sick_bay},
    {"quest_machinery_underground_spawner", 1, true, [](point at) { build_for("machinery", quest_machinery_entrance, at); }},
    {"quest_mall_ghoul_entrance_spawner",   1, true, [](point at) { build_for("bridge_to_zazuz", mall_ghoul_entrance, at); }},
};
// clang-format on

double frames_until_groan() { return static_cast<double>(600 + cosmetic_random().whole(0, 600)); }

}

void enemy_spawner::on_create()
{
    constexpr double life = 10;
    // Set before the lookup, so that a marker without a row disappears too, as does one whose roll
    // fails.
    set_timer(0, life);
    if (const spawner_row* const row = row_for<spawner_row>(*this, spawners))
        spawner_spawn_group(*this, row->percent, kind_by_name(row->brings), row->amount);
}

void den::on_create()
{
    // The same depth as -y gives to something that stands 64 px higher up in the room.
    depth = -y() + 64;  // of the spiders' burrow, the only one that can be seen
    // The three tests are independent, so one den can pass more than one of them.
    if (const den_row* const row = row_for<den_row>(*this, dens))
        spawn_scattered(
            kind_by_name(row->brings), position(), static_cast<int>(game_random().whole(row->least, row->most)), row->spread);
    // A "wolf_spawn" has a row in both tables and may add a bandit to its wolves. A
    // "spawner_ghoul" has a row only here, so this roll is all that it does.
    if (const spawner_row* const row = row_for<spawner_row>(*this, strays); row && chance(row->percent))
        spawn_scattered(kind_by_name(row->brings), position(), row->amount);
    // Repeated entries weight the draw: of the six, three say 3 crows, two say 6 and one says 10.
    // The whole flock starts on one point.
    if (facts_of(kind()).name == "crow_spawn")
        spawn_scattered(kind_by_name("enemy_crow"), position(), *game_random().pick(flocks_of_crows));
}

void story_spawner::on_create()
{
    const story_row* const row = row_for<story_row>(*this, story);
    // A delay lets the rest of the room be created first. Rows without one act now and set no
    // timer.
    if (row && row->after_frames > 0)
        set_timer(0, row->after_frames);
    else if (row)
        row->act(position());
}

void story_spawner::on_timer(int)
{
    const story_row* const row = row_for<story_row>(*this, story);
    if (!row)
        return;
    // Acts before the marker is destroyed, since the row needs its position.
    row->act(position());
    if (!row->stays)
        destroy(id());
}

void patient::on_create()
{
    decor::on_create();
    // This timer and the next have the numbers 3 and 4. on_timer() leaves all other numbers to
    // decor.
    set_timer(timer_groan, frames_until_groan());
    set_timer(timer_make_way, 5);
}

void patient::on_timer(int number)
{
    constexpr int lines_of_pain = 21, letto_medic_persona_elicottero = 307;
    switch (number) {
    case timer_groan:
        // Timers run once, so each groan sets the next, 600 to 1200 frames later.
        set_timer(timer_groan, frames_until_groan());
        draw_npc_text(*this, lines_of_pain);
        return;
    case timer_make_way:
        // Asked once, 5 frames after the creation. If the quests change later, a patient who is
        // already in the bed stays there.
        if (helicopter_crew_is_here()) {
            place_obj_map(letto_medic_persona_elicottero, position());
            destroy(id());
        }
        return;
    default: return decor::on_timer(number);
    }
}
