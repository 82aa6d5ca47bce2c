/*
 * Works out the rank of each weapon type from experience, and turns ranks into factors on weapon
 * stats. `masteries_set_up` reads the types and their passives from the game data into a list for
 * the room, and notes where each mastery's skill lies in the player's set.
 * `skills_update_masteries` then compares the experience with thresholds that the types share, and
 * writes the ranks into that set. The factors aren't stored: they are computed from the current
 * rank whenever combat code or a screen asks, so a new rank works at once.
 */
#include "progression/masteries.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "core/text.h"
#include "engine/system/system.h"
#include "foundation/difficulty.h"
#include "foundation/helpers.h"
#include "foundation/language.h"
#include "game_ui/message_box.h"
#include "progression/achievements.h"
#include "progression/player_skills.h"
#include "progression/statistics.h"
#include "world/gamedata.h"
#include "world/raid_tally.h"

#include <algorithm>
#include <array>

namespace {

// The factor goes from `worst_dec` at rank 0 to `best_dec` at the highest rank. The defaults of 1
// change nothing.
struct skill_mastery_rank {
    key stat_enum_id;
    double worst_dec = 1, best_dec = 1;
};

// The passives are held twice: `passives` has what the data lists, for the screens, and `by_stat`
// has those that the game reads, by index. A stat without a passive keeps the default entry, whose
// factor is 1 at any rank.
struct weapon_mastery {
    key gun_type, skill;
    std::size_t place;  // of its skill in the player's set
    std::vector<skill_mastery_rank> passives = {};
    std::array<skill_mastery_rank, std::size(mastery_stat_names)> by_stat = {};

    // Moves in equal steps between the two ends: with worst 1, best 0.8 and rank 2 of 4, the
    // factor is 1 - 0.2 * 2 / 4 = 0.9.
    double factor(const skill_mastery_rank& passive) const
    {
        const skill_system_skill& rank = player_skills().all()[place];
        return passive.worst_dec + (passive.best_dec - passive.worst_dec) * rank.value / rank.value_max;
    }
};
room_state<std::vector<weapon_mastery>> masteries;

// A later passive for the same stat replaces the earlier one, in both places. A stat that isn't in
// `mastery_stat_names` is still listed on screens, but `get_mastery_bonus` can't reach it.
void add_passive(weapon_mastery& mastery, const skill_mastery_rank& passive)
{
    std::erase_if(mastery.passives, [&](const skill_mastery_rank& old) { return old.stat_enum_id == passive.stat_enum_id; });
    mastery.passives.push_back(passive);
    if (const auto read = std::ranges::find(mastery_stat_names, passive.stat_enum_id.view());
        read != std::end(mastery_stat_names))
        mastery.by_stat[read - mastery_stat_names] = passive;
}

void add_gun_type(key gun_type, key skill, const value& passives)
{
    // A second entry for a gun type takes the place of the first, so lookups by type have one
    // answer.
    std::erase_if(*masteries, [&](const weapon_mastery& old) { return old.gun_type == gun_type; });
    weapon_mastery mastery{gun_type, skill, player_skills().create(skill)};
    for (std::size_t i = 0; i < passives.size(); ++i) {
        const value passive = passives.at(i);
        add_passive(mastery, {key(passive["stat"].text()), passive["worst"].number(1), passive["best"].number(1)});
    }
    masteries->push_back(std::move(mastery));
}

// The statistic holds the experience of earlier raids, with the difficulty's factor already in it. At the end of a raid the
// raid's counter is added there, after a death only a part of it, and set to 0.
double total_experience(key gun_type)
{
    const auto counted = std::ranges::find(weapon_class_names, gun_type.view());
    const double of_raid =
        counted == weapon_class_names.end() ? 0 : raid_tally_now().classes[counted - weapon_class_names.begin()].exp;
    // With 900 in the statistic, 100 from this raid and a multiplier of 1.5, the total is 1050.
    // Counting the raid in lets a rank rise before the raid is over.
    return stat_get_value(concat(gun_type.view(), "_exp")) + of_raid * difficulty_get(difficulty::pro_exp_multiplier);
}

value thresholds() { return gamedata("skills_masteries").records->get("exp_rank")["total"]; }

// Reaching a threshold exactly is enough: with 100, 300 and 600, a total of 300 gives 2. The loop
// stops at the first threshold that isn't met, so the list has to be in ascending order.
std::size_t thresholds_reached(double total)
{
    const value all = thresholds();
    std::size_t reached = 0;
    while (reached < all.size() && total >= all.at(reached).number())
        ++reached;
    return reached;
}

// Ranks are written under this built name, while the factors read the skill named in the data. For
// a type to work, the data must name its skill in this way.
key mastery_of_type(std::string_view gun_type) { return key(concat("mastery_", gun_type)); }
bool is_at_top(key mastery) { return player_skills().get_value_dec(mastery) == 1; }

void update_rank(key gun_type)
{
    const key mastery = mastery_of_type(gun_type.view());
    const double before = player_skills().get_value(mastery);
    player_skills().set(mastery, static_cast<double>(thresholds_reached(total_experience(gun_type))));
    // Compares the values before and after as the set holds them, so the message appears only for
    // a rise that was really stored, and not again at the next update.
    if (player_skills().get_value(mastery) <= before)
        return;
    const std::string news = language_get_string(is_at_top(mastery) ? "ui.popup.reached_max_x_rank" : "ui.popup.improved_x_rank");
    draw_text_with_box(replace_all(news, "[TYPE]", weapon_type_name(gun_type)), false);
}

}

void masteries_set_up()
{
    masteries->clear();
    if (const record* entries = gamedata("skills_gun_passives").records->get("skill_gun_passives").as_record())
        for (const auto& [name, entry] : entries->members())
            if (entry.is_record())
                add_gun_type(key(entry["type"].text()), key(entry["skill"].text()), entry["passives"]);
}

// An unknown weapon type gives 1, so callers can multiply without a test.
double get_mastery_bonus(key weapon_type, mastery_stat stat)
{
    const weapon_mastery* mastery = find_in(*masteries, weapon_type, &weapon_mastery::gun_type);
    return mastery ? mastery->factor(mastery->by_stat[stat.index]) : 1;
}

double mastery_top_rank_experience() { return thresholds().at(thresholds().size() - 1).number(0); }

// Goes through the weapon types of the game data and not only the type just used. The achievement
// checks come after the loop, so that they meet the new ranks.
void skills_update_masteries()
{
    if (!player_skills_loaded())
        return;
    for (const key gun_type : gamedata("weapon_types").ids)
        update_rank(gun_type);
    maxedoutpistol_achievement();
    maxedoutsmg_achievement();
    maxedoutshotgun_achievement();
    maxedoutrifle_achievement();
    maxedoutdmr_achievement();
    maxedoutsniper_achievement();
}

bool mastery_is_at_top(std::string_view weapon_type) { return is_at_top(mastery_of_type(weapon_type)); }

std::vector<key> all_masteries()
{
    std::vector<key> skills;
    for (const weapon_mastery& mastery : *masteries)
        skills.push_back(mastery.skill);
    return skills;
}

// The way back from a mastery's skill to its weapon type. An unknown mastery gives an empty key,
// which `get_mastery_final_pip_dec` tests for.
key mastery_gun_type(key mastery)
{
    const weapon_mastery* found = find_in(*masteries, mastery, &weapon_mastery::skill);
    return found ? found->gun_type : key();
}

// The share of the way from the last reached threshold to the next. With thresholds 100 and 300
// and a total of 150, it is 50 / 200 = 0.25. Below the first threshold the way starts at 0.
double get_mastery_final_pip_dec(key mastery)
{
    const key gun_type = mastery_gun_type(mastery);
    if (!gun_type)
        return 0;
    const double total = total_experience(gun_type);
    const std::size_t next = thresholds_reached(total);
    // Must come before the division, since past the last threshold there is no next one to read.
    if (next == thresholds().size())
        return 1;
    const double from = next == 0 ? 0 : thresholds().at(next - 1).number();
    return (total - from) / (thresholds().at(next).number() - from);
}

// Gives the passives in the order they were added, each with its factor at the current rank. An
// unknown mastery gives an empty list.
std::vector<passive_value> get_mastery_name_and_value_array(key mastery)
{
    std::vector<passive_value> values;
    if (const weapon_mastery* found = find_in(*masteries, mastery, &weapon_mastery::skill))
        for (const skill_mastery_rank& passive : found->passives)
            values.push_back({passive.stat_enum_id, found->factor(passive)});
    return values;
}

// If the data has no name for the stat, its id is looked up as the text instead.
std::string skill_mastery_passive_id_to_name(key stat)
{
    return language_get_string(
        gamedata("skills_gun_passives").records->get("weapon_mastery_stats")[stat]["name"].text(stat.view()));
}

std::string weapon_type_name(key weapon_type)
{
    if (contains(weapon_class_names, weapon_type.view()))
        return language_get_string("weapon.type." + weapon_type.str());
    // The type is part of the mark, so each unknown type is reported once. The empty name is
    // returned every time.
    if (first_time("gun type " + weapon_type.str()))  // screens ask in every frame
        error_box("Didnt know what gun to display");
    return {};
}
