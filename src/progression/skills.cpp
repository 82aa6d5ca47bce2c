/*
 * Keeps the level and the last announced level of each book skill in the slot's state, and moves
 * them to and from the save. The amount of a book passes through `skill_gain`, raises the base
 * skill or its chosen specialisation, and is then announced if it reached a new whole level. The
 * choice has no field of its own: a specialisation is chosen when its level is 0 or more, and
 * `skill_not_chosen` otherwise. Code that clamps or resets levels has to keep that mark intact.
 */
#include "progression/skills.h"

#include "core/lifetime.h"
#include "core/text.h"
#include "engine/audio/audio.h"
#include "foundation/difficulty.h"
#include "foundation/language.h"
#include "foundation/save_database.h"
#include "game_ui/message_box.h"
#include "mods/mod_events.h"
#include "progression/figures.h"
#include "progression/hub_base.h"
#include "progression/skill_factor_table.h"
#include "progression/skill_factors.h"
#include "progression/skill_table.h"
#include "progression/stored_numbers.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr double above_max = 0.001;  // a level may stay this far above its maximum
constexpr int never_announced = -1;

bool is_base(legacy_skill skill) { return legacy_skill_table(skill).base == skill; }
double first_level(legacy_skill skill) { return is_base(skill) ? 0 : skill_not_chosen; }
// For a maximum of 10 this is 10.001, which is still level 10 once the fraction is cut off.
double highest_level(legacy_skill skill) { return skill_get_max_level(skill) + above_max; }

struct learnt_skill {
    double sk_lvl = 0;
    int sk_last_level = never_announced;
};

struct learnt_skills {
    learnt_skills()
    {
        for (int id = 0; id < legacy_skill_count; ++id)
            by_id[id].sk_lvl = first_level(legacy_skill(id));
    }

    std::array<learnt_skill, legacy_skill_count> by_id;
};
slot_state<learnt_skills> skills;

learnt_skill& learnt(legacy_skill skill) { return skills->by_id[static_cast<int>(skill)]; }

void announce(legacy_skill skill)
{
    // The fraction is cut off, so a rise from 2.9 to 3.1 is announced as level 3, and one from 3.1
    // to 3.6 isn't announced.
    const int level = static_cast<int>(skill_get_level(skill));
    if (level <= learnt(skill).sk_last_level)
        return;
    const int before = std::exchange(learnt(skill).sk_last_level, level);
    mods_perform_event("skill_level_up", skill, before, level);
    play_sound(sound_by_name("snd_level_up"), 20);
    const std::string named =
        replace_all(language_get_string("skill.level_up_skill"), "[SKILL_NAME]", language_get_string(skill_get_name(skill)));
    draw_text_with_box(replace_all(named, "[SKILL_LEVEL]", std::to_string(level)), false);
}

}

void skills_reset() { *skills = {}; }

void skills_load()
{
    for (int id = 0; id < legacy_skill_count; ++id) {
        const auto skill = legacy_skill(id);
        const std::string name = std::to_string(id);
        const double level = stored_number("skill", name, first_level(skill), first_level(skill), highest_level(skill));
        // The range of a specialisation starts at -1, so a stored -0.5 gets through. It becomes
        // exactly `skill_not_chosen` here, because `skills_clamp_levels` tests for equality and
        // would otherwise raise it to 0, which means chosen.
        learnt(skill).sk_lvl = level < 0 ? skill_not_chosen : level;
        learnt(skill).sk_last_level =
            stored_whole("skill last level", name, never_announced, never_announced, skill_get_max_level(skill));
    }
}

void skills_write()
{
    skills_clamp_levels();
    for (int id = 0; id < legacy_skill_count; ++id) {
        db_write("skill", std::to_string(id), skills->by_id[id].sk_lvl);
        // Stores the whole part of the level and not `sk_last_level`, so a level that was set
        // silently counts as announced after loading. For a specialisation not chosen this gives
        // -1, the same as `never_announced`.
        db_write("skill last level", std::to_string(id), std::floor(skills->by_id[id].sk_lvl));
    }
}

void skills_clamp_levels()
{
    // Levels of specialisations not chosen are skipped, as clamping them to 0 would choose them.
    for (int id = 0; id < legacy_skill_count; ++id)
        if (double& level = skills->by_id[id].sk_lvl; level != skill_not_chosen)
            level = std::clamp(level, 0.0, highest_level(legacy_skill(id)));
}

std::optional<legacy_skill> skill_get_index(const value& name)
{
    for (int id = 0; id < legacy_skill_count; ++id)
        if (name.is_number() ? name.whole() == id : name.text() == legacy_skill_table(legacy_skill(id)).sk_name)
            return legacy_skill(id);
    return std::nullopt;
}

std::string skill_get_name(legacy_skill skill) { return std::string(legacy_skill_table(skill).sk_name); }
std::string skill_get_description_a(legacy_skill skill) { return std::string(legacy_skill_table(skill).sk_des); }

std::string skill_get_description_b(legacy_skill skill)
{
    return text_with_figures(
        legacy_skill_table(skill).sk_des_value, [=](std::string_view name) { return skill_figure(skill, name); });
}

double skill_get_level(legacy_skill skill) { return learnt(skill).sk_lvl; }
int skill_get_max_level(legacy_skill skill) { return legacy_skill_table(skill).sk_lvl_max; }
void skill_set_level(legacy_skill skill, double level) { learnt(skill).sk_lvl = level; }

std::optional<legacy_skill> skill_get_specialization_skill(legacy_skill base, int number)
{
    // The bounds are tested before the table is read, and the row's base ends the count at the
    // next base skill. Medicine is 16, so numbers 0 and 1 give 17 and 18, while number 2 reaches
    // 19, which is cooking and its own base, and gives none.
    const int first = static_cast<int>(base) + 1;
    if (number < 0 || number >= legacy_skill_count - first || legacy_skill_table(legacy_skill(first + number)).base != base)
        return std::nullopt;
    return legacy_skill(first + number);
}

int skill_get_specialization_count(legacy_skill skill)
{
    int found = 0;
    while (skill_get_specialization_skill(skill, found))
        ++found;
    return found;
}

legacy_skill skill_get_specialization(legacy_skill base)
{
    // Returns the first specialisation with a level of 0 or more, so it relies on at most one
    // being chosen.
    for (int number = 0; const auto skill = skill_get_specialization_skill(base, number); ++number)
        if (skill_get_level(*skill) >= 0)
            return *skill;
    return base;
}

bool skill_is_specialized(legacy_skill base) { return skill_get_specialization(base) != base; }

bool skill_can_specialize(legacy_skill base)
{
    return is_base(base) && !skill_is_specialized(base) && skill_get_level(base) >= skill_get_max_level(base);
}

void skill_specialize(legacy_skill chosen)
{
    if (is_base(chosen) || !skill_can_specialize(legacy_skill_table(chosen).base))
        return;
    learnt(chosen) = {0, 0};  // level 0 counts as announced, so half a level from the first book isn't
    save_skill_and_base();
}

double skill_gain(legacy_skill base, double amount)
{
    using enum legacy_skill;
    const bool follows_difficulty = base == fitness || base == style || base == shooting || base == charisma;
    return follows_difficulty ? amount * sk_k(sk::exp_rate_all) * difficulty_get(difficulty::pro_exp_multiplier) : amount;
}

bool level_up_skill(legacy_skill base, double amount)
{
    const double gain = skill_gain(base, amount);
    const legacy_skill rising = skill_get_specialization(base);
    if (!is_base(base) || gain <= 0 || skill_get_level(rising) >= skill_get_max_level(rising))
        return false;
    // With a maximum of 10, a level of 9.8 and a gain of 0.5 give 10.001 and not 10.3. The check
    // above then refuses the next book.
    learnt(rising).sk_lvl = std::min(skill_get_level(rising) + gain, highest_level(rising));
    announce(rising);
    return true;
}

bool respec_skill(legacy_skill base)
{
    if (!is_base(base))
        return true;
    if (!skill_is_specialized(base)) {
        draw_text_with_box("You can't use this book yet: no specialisation found");
        return false;
    }
    for (int number = 0; const auto skill = skill_get_specialization_skill(base, number); ++number)
        learnt(*skill) = {skill_not_chosen, never_announced};
    // The highest level is what `skill_can_specialize` asks for, so the player can choose again at
    // once.
    skill_set_level(base, skill_get_max_level(base));
    draw_text_with_box("Skill successfully reset");
    return true;
}
