/*
 * Gives mod scripts the functions that define quests with their texts, rewards and objectives. An
 * objective takes two steps: a `QuestObjectiveType` function packs its arguments into a plain
 * record, following the table of forms, and QuestAddObjective later checks that record and turns
 * it into a quest_objective. Scripts can change the record in between, so the checks belong to the
 * second step. The functions that change a quest work directly on its definition, and they throw
 * mod_misuse for reporting_misuse to report.
 */
#include "core/find.h"
#include "foundation/helpers.h"
#include "mods/api/instance_arguments.h"
#include "mods/api/misuse.h"
#include "mods/mod_host.h"
#include "mods/mod_warnings.h"
#include "quests/quest_database.h"
#include "quests/quest_state.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double widest_marker = 100, last_map = 100, farthest_approach = 1e6;

// The fields of an objective of this type. Scripts handle objectives as records, which are checked when they are
// added to a quest.
struct objective_form {
    objective_type type;
    // Six places are enough for the longest form, that of `kill`. Shorter forms leave the rest
    // null, and new_objective stops at the first null.
    std::array<const char*, 6> fields;  // in the order of the arguments
};

// clang-format off
constexpr objective_form forms[] = {
    {objective_type::kill,          {"amount_max", "faction", "map", "array_kill", "marker_radius", "text"}},
    {objective_type::collect,       {"item", "amount_max", "marker_radius", "text"}},
    {objective_type::survive,       {"map", "amount_max", "marker_radius", "text"}},
    {objective_type::survive_money, {"map", "amount_max", "money_amount", "marker_radius", "text"}},
    {objective_type::survive_exp,   {"map", "amount_max", "exp_amount", "marker_radius", "text"}},
    {objective_type::approach,      {"object", "distance", "map", "marker_radius", "text"}},
};
// clang-format on

value default_of(std::string_view field)
{
    // Built anew in each call, so every objective gets its own empty list for array_kill and a
    // script that adds to one doesn't change another. Fields that aren't listed, such as "item" or
    // "distance", have no default; leaving them out shows up when objective_from checks the
    // record.
    const record defaults{
        {"faction", "Player"}, {"map", any_map}, {"array_kill", make_ref<array>()}, {"marker_radius", 0}, {"text", ""}};
    return defaults.get(field);
}

// Goes through the form of its type and stores argument i under the name of field i. The values
// themselves aren't checked yet.
template <objective_type Type> value new_objective(const value&, arguments given)
{
    // The amount of 1 is meant for `approach`, the one form without an amount_max. In the other
    // forms the loop below writes over it.
    const ref<record> made(new record{{"type", name_of(Type)}, {"amount_max", 1}});
    // The result of the search is used without a test, so each type that this template is used
    // with needs a row in `forms`.
    const auto& fields = std::ranges::find(forms, Type, &objective_form::type)->fields;
    for (std::size_t i = 0; i < fields.size() && fields[i]; ++i) {
        // Tells a map that was passed but is undefined from one that was left out. In
        // QuestObjectiveTypeApproach(object, 50, MAP_X) with an unknown constant, three arguments
        // are given and number 2 is undefined, so the mod is warned. With only two arguments, "any
        // map" is the ordinary default and nothing is said. The stored value is the same in both
        // cases.
        if (i < given.size() && given[i].is_undefined() && std::string_view(fields[i]) == "map")
            mods_warn("the map of this objective is undefined, so it counts on any");  // a misspelt constant
        made->set(fields[i], argument_or(given, i, default_of(fields[i])));
    }
    return made;
}

// Turns the script's list into keys, dropping repeats and keeping the order of first appearance:
// "a", "b", "a" becomes "a", "b". Something other than a list is refused, while an empty list only
// brings a warning, though no kill can then count.
std::vector<key> kill_targets(const value& ids)
{
    if (!ids.is_array())
        refuse_value(ids, "the targets of an objective", "a list of NPC IDs");
    std::vector<key> targets;
    if (ids.size() == 0)
        mods_warn("no kill counts for this objective: its list of NPC ids is empty");
    for (const value& id : ids.as_array()->items) {
        mods_expect(mod_subject::npc, id);
        if (const key target = required_id(id, "the ID of an NPC"); !contains(targets, target))
            targets.push_back(target);
    }
    return targets;
}

// Returns the kind of the object that the player has to approach. Scripts must be able to create it, because the game adds one
// to a map that has none.
kind_id approached_object(const value& object)
{
    const kind_id kind = mods_kind_of(object);
    if (!scripts_may_create(kind))
        refuse_value(object, "what to approach", "an object, such as enemy_infestation");
    return kind;
}

// Checks a record field by field, since a script may have built or altered it by hand. The fields
// that the types share come first, then those of the one type. The caller gets a complete
// objective or none.
quest_objective objective_from(const value& given)
{
    const std::optional<objective_type> type = objective_type_by_name(given["type"].text());
    // Knowing the name isn't enough: a type without a form can't have come from one of the
    // functions here, so it is refused as well.
    if (!type || !contains(forms, *type, &objective_form::type))
        refuse_value(given, "an objective", "the answer of a QuestObjectiveType function");
    // Builds the name for the message from the field, such as "the distance of an objective", so
    // that the mod's author can see which one is out of range.
    const auto number = [&](const char* field, double least, double most) {
        return number_between(given[field], concat("the ", field, " of an objective"), least, most);
    };
    quest_objective objective{.type = *type};
    // Rounded up, so a fraction never makes the task easier than asked: 2.3 becomes 3 and 0.5
    // becomes 1.
    objective.amount_max = std::ceil(number("amount_max", 0, largest_count));
    // The cast drops the fraction, so 3.9 cells become 3.
    objective.marker_radius = static_cast<int>(number("marker_radius", 0, widest_marker));
    objective.text = required_text(given["text"], "the text of an objective");
    // The form of `collect` has no map, so its record lacks the field and reading it as a number
    // would fail. The objective then keeps the map it was initialised with.
    if (*type != objective_type::collect)
        objective.map = static_cast<int>(number("map", any_map, last_map));

    switch (*type) {
    case objective_type::kill:
        objective.faction = required_text(given["faction"], "the name of an objective's targets");
        objective.array_kill = kill_targets(given["array_kill"]);
        break;
    case objective_type::collect:
        objective.item = required_id(given["item"], "the item of an objective");
        mods_expect(mod_subject::item, given["item"]);
        break;
    case objective_type::survive_money: objective.money_amount = number("money_amount", 0, largest_sum); break;
    case objective_type::survive_exp: objective.exp_amount = number("exp_amount", 0, largest_sum); break;
    case objective_type::approach:
        // approached_object refuses an object that scripts can't create, so the quest never holds
        // a target that the game couldn't add to a map.
        objective.object = approached_object(given["object"]);
        objective.distance = number("distance", 0, farthest_approach);
        break;
    // Reached by `survive`, which needs nothing beyond the shared fields.
    default: break;
    }
    return objective;
}

// Returns the definition itself and not a copy, so the callers' assignments take effect at once.
// `attempt` is a phrase such as "setting the name for" that completes the message.
quest_def& existing_quest(arguments given, std::string_view attempt)
{
    const value id = argument(given, 0);
    quest_def* const quest = quest_definition(id.text());
    if (!quest)
        throw mod_misuse{concat("tried ", attempt, " a quest that doesn't exists, \"", id, "\"")};
    return *quest;
}

value quest_exists(const value&, arguments given) { return quest_definition(argument(given, 0).text()) != nullptr; }

value create_quest(arguments given)
{
    const std::string id = required_id(argument(given, 0), "the ID of a quest").str();
    // The id also serves as the first name, so a quest has a title before QuestSetName is called.
    // A false answer from quest_add means that the id is taken.
    if (!quest_add({.id = id, .name = id}))
        throw mod_misuse{concat("tried creating a quest with the id, \"", id, "\", a quest with that name already exists.")};
    return {};
}

value set_quest_name(arguments given)
{
    quest_def& quest = existing_quest(given, "setting the name for");
    quest.name = required_text(argument(given, 1), "the name of a quest");
    return true;
}

value set_text(arguments given)
{
    quest_def& quest = existing_quest(given, "setting the text for");
    quest.text = required_text(argument(given, 1), "the text of a quest");
    return true;
}

// Adds one more reward to choose from and leaves the earlier ones in place. The arguments are read
// and checked before the list is touched.
value add_reward(arguments given)
{
    quest_def& quest = existing_quest(given, "adding a reward to");
    const item_id item = required_id(argument_or(given, 1, value_of(no_item)), "the item of a reward");
    const double amount = number_between(argument_or(given, 2, 0), "the amount of a reward", 0, largest_count);
    mods_expect(mod_subject::item, argument(given, 1));
    // Amounts are rounded down below, so 0.9 of an item would become 0. This only warns, and the
    // reward is added all the same. "no_item" is left out, because there a missing amount is
    // normal.
    if (amount < 1 && item != no_item)
        mods_warn("this reward gives nothing: it needs an amount");
    quest.reward = std::make_shared<quest_reward_list>(*quest.reward);  // other quests may share the list
    // Has to follow the copy above, or the entry would appear in every quest that shares the list.
    // 2.7 becomes 2 here, while the amount of an objective is rounded up.
    quest.reward->push_back({item, std::floor(amount)});
    return true;
}

value add_objective(arguments given)
{
    quest_def& quest = existing_quest(given, "adding an objective to");
    // The record is checked in full before the quest is changed, so a faulty objective leaves the
    // quest as it was. A false answer means that the quest already holds as many as
    // quest_objective_limit allows.
    if (!quest.add_objective(objective_from(argument(given, 1))))
        throw mod_misuse{concat("tried adding more than ", quest_objective_limit, " objectives to a quest, \"", quest.id, "\"")};
    return true;
}

// clang-format off
constexpr mod_function quest_functions[] = {
    {"QuestExists(id)", "True when there is such a quest.", quest_exists},
    {"QuestCreate(id)", "Makes a quest without objectives and rewards. `SpeakerAddQuest` offers it to the player.", reporting_misuse<create_quest>},
    {"QuestSetName(id, name)", "Its title: a language key or plain words.", reporting_misuse<set_quest_name>},
    {"QuestSetText(id, text)", "What the giver says about it.", reporting_misuse<set_text>},
    {"QuestAddReward(id, item = \"no_item\", amount = 0)", "Adds a reward. The player picks one of them. Money comes as a stack of notes, the item \"roubles\", for which any trader pays in full.", reporting_misuse<add_reward>},
    {"QuestAddObjective(id, objective)", "Adds what a `QuestObjectiveType` function has made. A quest holds up to seven.", reporting_misuse<add_objective>},
    {"QuestIsComplete(id)", "True when the player has turned the quest in.", mod_call<quest_is_complete>},
    {"QuestObjectiveTypeKill(amount, faction = \"Player\", map = -1, array_kill = [], marker_radius = 0, text = \"\")", "Kill so many NPCs whose ids stand in `array_kill`. `faction` is only what the line calls them; with \"\" it names the first.", new_objective<objective_type::kill>},
    {"QuestObjectiveTypeCollect(item, amount, marker_radius = 0, text = \"\")", "Bring so many of an item. They are taken at the turn-in.", new_objective<objective_type::collect>},
    {"QuestObjectiveTypeSurviveMap(map, amount, marker_radius = 0, text = \"\")", "Come back alive from that map so many times.", new_objective<objective_type::survive>},
    {"QuestObjectiveTypeSurviveMinimumMoney(map, amount, money, marker_radius = 0, text = \"\")", "The same, with loot worth at least so much each time.", new_objective<objective_type::survive_money>},
    {"QuestObjectiveTypeSurviveMinimumExperience(map, amount, experience, marker_radius = 0, text = \"\")", "The same, with at least so much experience each time.", new_objective<objective_type::survive_exp>},
    {"QuestObjectiveTypeApproach(object, distance, map = -1, marker_radius = 0, text = \"\")", "On a raid, come within so many pixels of the object and investigate. A named map that lacks the object gets one. Give it a `text`: it has no line of its own.", new_objective<objective_type::approach>},
};
// clang-format on

}

extern constexpr mod_api_family quests_api{"Quests",
    "Create quests in `init.script`: a slot stores only the progress, so a quest must be there at every start. "
    "It counts objectives by their order, so add new ones at the end. In an objective, "
    "`map` is a `MAP_` constant or -1 for any, `marker_radius` the size of its circle on the PDA in cells, and `text` replaces "
    "the line that the game would write. For a quest that follows another, call `SpeakerAddQuest` in \"enter_hub\" and "
    "\"quest_completed\", once `QuestIsComplete` says that the first is done. When its mod is switched off, a quest stays in the "
    "log as \"???\" and may be abandoned.\n\n"
    "A quest can also lead to a place of your own. Name `mod_generic_solid` in `QuestObjectiveTypeApproach`, and the map of the "
    "task gets one such object. Use `ObjectAddScript` to give it a script for \"create_event\", which sets its sprite and creates whatever is to "
    "stand beside it. The player may fulfil the task at any object of that type. So don't take `mod_generic`: most objects of mods "
    "are of that type, such as one that draws your display.",
    quest_functions, init_quest};
