/*
 * Hooks the finishing steps of four tables into the load of the game data.
 * `gamedata_setup_start_up` only registers them; each runs when its table has been loaded, and
 * again after a later load. They keep no state here: they change the records of the table in place
 * or pass them on to the module that uses them.
 */
#include "items/gamedata_setup.h"

#include "environment/weather_particles.h"
#include "foundation/language.h"
#include "inventory/chest_items.h"
#include "items/gamedata.h"
#include "progression/statistics.h"

namespace {

// Two lists that many containers share stand there as one word.
void setup_chests(gamedata_table& chests)
{
    // A chest whose "items" is neither of the two words is left as it stands.
    for (const record::member& chest : chests.records->members()) {
        record* const type = chest.content.as_record();
        const std::string_view items = chest.content["items"].text();
        if (items == "{hidden_stash}")
            chest_setup_hidden_stash(*type);
        else if (items == "{human_general}")
            chest_setup_human_general(*type);
    }
}

// Both are walked as maps of weathers.
void setup_weather(gamedata_table& weather)
{
    // Otherwise the "id" of the file would be walked as if it were one more weather.
    for (const char* name : {"map", "type"})
        if (record* const entries = weather.records->get(name).as_record())
            entries->erase("id");
    gamedata_weather_particle_array();
}

void setup_languages(gamedata_table& languages)
{
    language_set_data(languages.records);
    gamedata_build_languages();
}

}

void gamedata_setup_start_up()
{
    gamedata_register("chests", {.loaded = setup_chests});
    gamedata_register("languages", {.loaded = setup_languages});
    gamedata_register("stats", {.loaded = [](gamedata_table&) { stat_reset_all_values(); }});
    gamedata_register("weather", {.loaded = setup_weather});
}
