/*
 * Collects the tables of all families into one list and reports the mistakes of mods. A new family
 * needs both a declaration and an entry in the array, in the place where it should appear in the
 * reference.
 */
#include "mods/api/mod_api.h"

#include "foundation/helpers.h"
#include "mods/mod_data.h"
#include "mods/mod_errors.h"

// Each family is defined in the file with its name. They appear in this order in docs/modding.md.
// clang-format off
extern const mod_api_family
    events_api, objects_api, instances_api, scripts_api, timers_api, file_data_api, game_state_api,
    items_api, item_categories_api, inventory_api, weapons_api, sprites_api, sounds_api, recipes_api, chests_api,
    npcs_api, roaming_api, speakers_api, factions_api, quests_api, traders_api, loadouts_api, languages_api,
    values_api, maths_api, input_api, drawing_api, particles_api;

std::span<const mod_api_family* const> mod_api_families()
{
    // The array has to be static, because the returned span only points to it.
    static constexpr const mod_api_family* families[] = {
        &events_api, &objects_api, &instances_api, &scripts_api, &timers_api, &file_data_api, &game_state_api,
        &items_api, &item_categories_api, &inventory_api, &weapons_api, &sprites_api, &sounds_api, &recipes_api, &chests_api,
        &npcs_api, &roaming_api, &speakers_api, &factions_api, &quests_api, &traders_api, &loadouts_api, &languages_api,
        &values_api, &maths_api, &input_api, &drawing_api, &particles_api,
    };
    return families;
}
// clang-format on

value mods_report_misuse(std::string_view what)
{
    // `what` continues the sentence after the name, so it begins with a verb, such as "tried to"
    // or "gave".
    mods_trace_error(concat("Mod \"", mods_current_name(), "\" ", what));
    return {};
}
