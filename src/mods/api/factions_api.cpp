/*
 * Lets mods create factions, name them and set how two of them stand with each other. A faction
 * has to exist before it can get a name or a relationship, so the functions check the id before
 * they change anything. Wrong use is thrown as mod_misuse, which is why the functions that change
 * something are wrapped in reporting_misuse in the table, while the plain question isn't.
 */
#include "foundation/helpers.h"
#include "mods/api/misuse.h"
#include "quests/factions.h"

namespace {

bool is_a_faction(const value& id) { return faction_exists(id_in(id)); }

value faction_is_known(const value&, arguments given) { return is_a_faction(argument(given, 0)); }

value create_faction(arguments given)
{
    const key id = required_id(argument(given, 0), "the ID of a faction");
    // The check comes before the creation, so a repeated id leaves the existing faction as it is.
    if (faction_exists(id))
        throw mod_misuse{concat("tried creating a faction that already exists, \"", id, "\"")};
    faction_create(id);
    return {};
}

value set_faction_name(arguments given)
{
    const value id = argument(given, 0);
    if (!is_a_faction(id))
        throw mod_misuse{concat("tried setting the name for a faction that doesn't exist, \"", id, "\"")};
    faction_set_name(id_in(id), required_text(argument(given, 1), "the name of a faction"));
    // True tells the script that the name was handed on. After a misuse it doesn't get this far.
    return true;
}

value set_relationship(arguments given)
{
    const value a = argument(given, 0), b = argument(given, 1);
    // The loop reports instead of throwing, so that two unknown ids give two reports in one call.
    // The test below is needed because the loop doesn't stop the function.
    for (const value& id : {a, b})
        if (!is_a_faction(id))
            mods_report_misuse(concat("tried setting the relationship value for a faction that doesn't exist, \"", id, "\""));
    if (!is_a_faction(a) || !is_a_faction(b))
        return {};
    // The same id may stand on both sides, which sets how a faction treats its own members.
    faction_force_rep(id_in(a), id_in(b), number_between(argument(given, 2), "a relationship", -largest_sum, largest_sum));
    return true;
}

// clang-format off
constexpr mod_function faction_functions[] = {
    {"FactionExists(id)", "True when there is such a faction.", faction_is_known},
    {"FactionCreate(id)", "Makes a faction. It is hostile to everybody, also to itself, until you set its relationships.", reporting_misuse<create_faction>},
    {"FactionSetName(id, name)", "The name that the player reads: a language key or plain words. The PDA doesn't list a mod's factions.", reporting_misuse<set_faction_name>},
    {"FactionSetRelationship(a, b, value)", "Sets how the two stand, in both directions: hostile below 250, friendly above 600. It fires no event.", reporting_misuse<set_relationship>},
};
// clang-format on

}

extern constexpr mod_api_family factions_api{"Factions",
    "The game has \"Player\", \"Loners\", \"Green Army\", \"Crimson Corporation\", \"Scientists\", \"Bandits\", \"Mutants\", "
    "\"Watcher\", \"Horizon\", \"All Enemy\" and \"All Friend\", to which the people of the hub belong. Relationships are saved with "
    "the slot: what `init.script` sets is where a pair begins, and what a slot has stored for that pair wins over it.",
    faction_functions, init_factions};
