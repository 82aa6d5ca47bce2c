/*
 * Turns the death of an NPC into rewards, in two independent steps that `credit_kill` starts once
 * per victim. The first goes by the NPC's id and works only in a raid: it adds experience to the
 * raid's tally, credits the class of the held weapon, brings the masteries up to date and tells
 * the quests. The second goes by the victim's kind and works anywhere: it looks the kind up in a
 * table of groups and raises the matching statistics and achievements. The flag `bullet_checked`
 * on the NPC is what prevents a second credit.
 */
#include "progression/kills.h"

#include "core/find.h"
#include "core/text.h"
#include "items/weapons.h"
#include "npc/actors/npc.h"
#include "player/player.h"
#include "progression/achievements.h"
#include "progression/masteries.h"
#include "progression/skill_factors.h"
#include "progression/statistics.h"
#include "quests/quest_progress.h"
#include "world/location.h"
#include "world/raid_tally.h"

#include <algorithm>

namespace {

// The kinds are names parted by white space, so a long list can run over several lines. The first
// group that has the name wins, so a kind listed in two groups would count for the earlier one
// only.
struct kill_group {
    std::string_view statistic, platform_statistic;  // each may be empty
    void (*achievement)();                           // or null
    std::string_view kinds;                          // exactly these, not their descendants
};

// clang-format off
constexpr kill_group kill_groups[] = {
    {"bandit", "", nullptr, R"(
        bandit_preset_expert bandit_preset_intermediate bandit_preset_master bandit_preset_rookie bandit_preset_skilled
        bandit_preset_veteran enemy_human_bandit_regular enemy_human_bandit_novice enemy_human_bandit_boss_guard)"},
    {"green_army", "", nullptr, R"(
        green_army_soldier1 green_army_preset_expert green_army_preset_intermediate green_army_preset_master
        green_army_preset_rookie green_army_preset_skilled green_army_preset_veteran green_army_cyclops)"},
    {"crimson", "", nullptr, R"(
        crimson_soldier crimson_preset_expert crimson_preset_intermediate crimson_preset_master crimson_preset_rookie
        crimson_preset_skilled crimson_preset_veteran crimson_cyclops crimson_guardia_ingresso)"},
    {"scientist", "", nullptr, "scientist scientist_2"},
    {"watcher", "", nullptr, R"(
        watcher_cyclops watcher_general watcher_preset_expert watcher_preset_intermediate watcher_preset_master
        watcher_preset_rookie watcher_preset_skilled watcher_preset_veteran)"},
    {"horizon", "", nullptr, "horizon_contractor horizon_contractor_machine_gun horizon_contractor_sniper"},
    {"loner", "", nullptr, R"(
        loner_novice loner_regular loner_enemy loner_enemy2 hunter_cyclops hunter_preset_expert hunter_preset_intermediate
        hunter_preset_master hunter_preset_rookie hunter_preset_skilled hunter_preset_veteran)"},

    {"",                    "",              crystalclear_achievement,          "enemy_crystal_violet"},
    {"",                    "",              innerdeity_achievement,            "enemy_crystal_violet_npp"},
    {"boss_lazar",          "",              lostinthewoods_achievement,        "enemy_human_bandit_boss"},
    {"boss_arman",          "",              campereliminated_achievement,      "boss_arman"},
    {"boss_killa",          "",              canispeaktothemanager_achievement, "boss_killa"},
    {"boss_phantom",        "",              beataroundthebush_achievement,     "boss_phantom"},
    {"boss_rotking",        "",              hailtotherotking_achievement,      "boss_rotking"},
    {"boss_orel",           "",              waycleared_achievement,            "enemy_human_bandit_boss_outpost"},
    {"boss_valentin",       "",              mybloodyvalentine_achievement,     "boss_city"},
    {"boss_devil",          "",              madedevilcry_achievement,          "watcher_devil"},
    {"boss_commander_voss", "",              expandyourhorizons_achievement,    "horizon_commander_voss"},
    {"wolf",                "animalskilled", nullptr,                           "enemy_wolf_brown"},
    {"boar",                "animalskilled", nullptr,                           "enemy_boar enemy_boar_zombie"},
    {"ghoul",               "ghoulskilled",  nullptr,                           "enemy_ghoul"},
    {"blink",               "blinkskilled",  nullptr,                           "enemy_blink"},
    {"spider",              "animalskilled", nullptr,                           "enemy_spider"},
    {"rat_v2",              "animalskilled", nullptr,                           "rat_v2"},
    {"rat",                 "animalskilled", nullptr,                           "enemy_rat"},
    {"big",                 "",              abigwin_achievement,               "enemy_big"},
    {"rabbit",              "animalskilled", nullptr,                           "enemy_rabbit"},
};
// clang-format on

void count_for_weapon_in_hand(double experience)
{
    const player* const killer = local_player();
    // Without a local player the type stays empty, which avoids reading a weapon from null.
    const key type = killer ? item_weapon_get_type(killer->arma_now) : key();
    // The position in `weapon_class_names` is also the index into the tally's classes.
    // `total_experience` of the masteries reads the counters by the same rule, so both must keep
    // using this one list.
    const auto found = std::ranges::find(weapon_class_names, type.view());
    // An unknown type costs only the class counter. The raid's experience has been added before,
    // and the caller goes on to masteries and quests.
    if (found == weapon_class_names.end())
        return trace("Warning: We should never be here, an enemy was killed by a weapon and we didnt know the type");
    // The experience is stored here without a factor. The masteries multiply it by the difficulty
    // when they read it, so applying that here would count it twice.
    auto& counters = raid_tally_now().classes[found - weapon_class_names.begin()];
    counters.kill_count += 1;
    counters.exp += experience;
}

}

bool credit_kill(npc& victim)
{
    // The order of the two tests matters: `std::exchange` sets the flag and hands back its old
    // value, so it may run only for an NPC without hit points. Asked first, it would mark a living
    // NPC as credited, and its real death would count for nothing. If a bullet and a grenade both
    // report the same dead NPC, the first call returns true and the second false.
    if (victim.hp > 0 || std::exchange(victim.bullet_checked, true))
        return false;
    kill_check_quest(victim.npc_id);
    kill_add_stat(victim.kind());
    return true;
}

// Outside a raid nothing happens here, while `kill_add_stat` still counts the kill.
void kill_check_quest(npc_key id)
{
    if (!is_in_raid())
        return;
    const double experience = npc_get_experience(id);
    // The skill factor enters only the raid's total. For a victim worth 100 and a factor of 1.2,
    // `xp_kill` grows by 120 and the weapon class by 100.
    raid_tally_now().xp_kill += experience * sk_k(sk::exp_rate_shooting);
    count_for_weapon_in_hand(experience);
    // Has to follow the counting above, since the ranks are worked out from the class counter. The
    // other way round, a kill would raise a rank only at the next update.
    skills_update_masteries();
    quest_count_kill(id);
}

// Names are compared as whole words, so `enemy_boar` doesn't match through `enemy_boar_zombie`,
// and a new kind counts for a group only once it is listed. A brown wolf raises `wolf`,
// `enemieskilled`, `animalskilled` and `totalkills` by one each.
void kill_add_stat(kind_id kind)
{
    const std::string_view name = facts_of(kind).name;
    const auto group =
        std::ranges::find_if(kill_groups, [&](const kill_group& g) { return contains(split_words(g.kinds), name); });
    // A kind in no group skips this block, and so raises `totalkills` but not `enemieskilled`.
    if (group != std::end(kill_groups)) {
        // Some groups exist only for their achievement and have no statistic, so the empty name
        // must not be passed on.
        if (!group->statistic.empty())
            stat_increment(group->statistic);
        steam_stat_increment("enemieskilled");
        if (!group->platform_statistic.empty())
            steam_stat_increment(group->platform_statistic);
        if (group->achievement)
            group->achievement();
    }
    // Stands outside the block on purpose, so that kinds without a group are counted as well.
    steam_stat_increment("totalkills");
}
