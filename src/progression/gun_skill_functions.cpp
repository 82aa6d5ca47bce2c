// Screen functions about masteries and gun skills. Outside a played room most of them return undefined.

#include "world/screen_call.h"

#include "foundation/helpers.h"
#include "foundation/language.h"
#include "progression/figures.h"
#include "progression/gun_skills.h"
#include "progression/masteries.h"
#include "progression/player_skills.h"
#include "ui/text_fitting.h"
#include "world/gamedata.h"

#include <cmath>

namespace {

constexpr colour out_of_reach = rgb(128, 128, 128), on_this_pip = rgb(255, 255, 0), free_to_choose = rgb(255, 255, 255),
                 begun = rgb(147, 214, 147);

// The check runs at each call, so one table serves before and after the player's skills are
// loaded. Rows bound with plain `call` skip it: their functions either bring their own check or
// are reached directly.
template <auto Function> value in_play(const value& self, arguments given)
{
    return player_skills_loaded() ? call<Function>(self, given) : value();
}

value definition(key skill) { return gamedata("skills").records->get(skill); }
value icon_of(key skill) { return definition(skill)["icon"]; }
std::string name_of(key skill) { return language_get_string(definition(skill)["name"].text()); }
std::string description_of(key skill) { return description_with_figures(definition(skill)); }

// The number of pips is the highest rank of the mastery's skill. A mastery that the player's set
// doesn't have gives 0, so that a screen draws no pips for it.
double pip_count(key mastery)
{
    const skill_system_skill* ranks = player_skills().get_data(mastery);
    return ranks ? ranks->value_max : 0;
}

template <typename T> value as_array(const std::vector<T>& items)
{
    return make_ref<array>(value_list(items.begin(), items.end()));
}

// Element i tells how many skills belong to exactly rank i + 1. A screen can read 0 as "nothing
// new on this pip".
value skills_by_pip(key mastery) { return as_array(get_abilities_array_count(mastery)); }
value offered_ids(key mastery, int pip) { return as_array(get_abilities(mastery, pip)); }

// Walks the same list as `offered_ids`, in the same order, so an icon and an id at the same index
// belong to one skill. Changing the order or filtering in one of them alone would mix them up.
value offered_icons(key mastery, int pip)
{
    auto icons = make_ref<array>();
    for (const key skill : get_abilities(mastery, pip))
        icons->push(icon_of(skill));
    return icons;
}

// A skill that already sits on the mastery can't be selected, so it falls through to the second
// test. With the skill on pip 1, asking for pip 1 gives yellow, and asking for pip 2 gives grey.
colour colour_of_skill(key skill, key mastery, int pip)
{
    if (gun_skill_can_select(skill, mastery, pip))
        return free_to_choose;
    // An unplaced skill has no pip, and an empty optional never equals a number, so it ends up
    // grey as well.
    return mastery_pip_is_open(mastery, pip) && gun_skill_pip(skill, mastery) == pip ? on_this_pip : out_of_reach;
}

colour colour_of_mastery(key mastery) { return player_skills().get_value(mastery) == 0 ? out_of_reach : begun; }

// Shows the pip's number among those that bring skills, not its index. With counts of 1, 0 and 2
// skills by pip, a skill on pip 2 gets the numeral for 2. A skill that isn't on the mastery gives
// empty text.
std::string placement_numeral(key skill, key mastery)
{
    // This row is bound without `in_play`, so the function has to check for itself, and answers
    // with a text instead of undefined.
    if (!player_skills_loaded())
        return "Not loaded";
    const auto pip = gun_skill_pip(skill, mastery);
    return pip ? number_to_roman(skills_pip_to_skill_number(*pip, mastery)) : "";
}

// Makes one row per placement: a skill placed on two masteries appears twice, and an unplaced one
// not at all. The name is the language key as the data has it, not the translated text, and the
// pip is counted from 1 here.
value all_placements()
{
    auto rows = make_ref<array>();
    for (const key id : gamedata("skills").ids)
        if (const skill_system_skill* skill = player_skills().get_data(id))
            for (const skill_placement& placed : skill->meta_skill_mastery)
                rows->push(ref(new record{{"id", id}, {"name", definition(id)["name"]}, {"level", to_text(skill->value)},
                    {"gun_type", placed.gun_type}, {"mastery_pip", std::to_string(placed.mastery_pip + 1)}}));
    return rows;
}

// A factor is shown as its distance from 1: 0.85 becomes "-15%", 1.2 becomes "+20%", and exactly 1
// becomes "0%" without a sign. The sign is chosen separately because the number itself is made
// absolute.
std::string passive_lines(key mastery)
{
    std::string lines;
    for (const auto& [name, factor] : get_mastery_name_and_value_array(mastery)) {
        const char* sign = factor > 1 ? "+" : factor < 1 ? "-" : "";
        lines += concat(skill_mastery_passive_id_to_name(name), " = ", sign, nearest_whole(std::abs(1 - factor) * 100), "%\n");
    }
    return lines;
}

// Turns the empty name of an unknown type into undefined, so that scripts can tell it from a real
// name.
value name_of_type(key weapon_type)
{
    const std::string name = weapon_type_name(weapon_type);
    return name.empty() ? value() : value(name);
}

// clang-format off
constexpr ui_exposed_function gun_skill_rows[] = {
    {"UiSkillsMasteryPipCount", call<pip_count>},
    {"UiSkillsMasteryPipHasSkills", in_play<skills_by_pip>},
    {"UiSkillsMasteryArrayIDs", in_play<offered_ids>},
    {"UiSkillsMasteryArrayIcons", in_play<offered_icons>},
    {"UiSkillsMasteryPipSelectedSkillID", in_play<gun_skill_on_pip>},
    {"UiSkillsMasteryPipColour", [](const value&, arguments) { return value(); }},
    {"UiSkillsNameFromID", in_play<name_of>},
    {"UiSkillsDescFromID", in_play<description_of>},
    {"UiSkillsIconFromID", in_play<icon_of>},
    {"UiSkillsCanSelect", in_play<gun_skill_can_select>},
    {"UiSkillsColourFromID", in_play<colour_of_skill>},
    {"UiSkillsAssign", call<gun_skill_assign>},
    {"UiSkillsReset", call<gun_skill_clear>},
    {"UiSkillsReturnPlacement", call<placement_numeral>},
    {"UiSkillsDisplayAllOn", in_play<all_placements>},
    {"UiSkillsGunTypeMasteryName", in_play<mastery_gun_type>},
    {"UiSkillsGunTypeMasteryDesc", in_play<passive_lines>},
    {"UiSkillsGunTypeMasteryColour", in_play<colour_of_mastery>},
    {"UiGunTypeToHumanString", call<name_of_type>},
    {"skill_gun_get_points", call<skill_gun_get_points>},
};
// clang-format on

}

function_table gun_skill_functions() { return gun_skill_rows; }
