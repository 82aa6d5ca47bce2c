/*
 * Does the work of small placed objects, on creation or when a timer runs out. What they create or
 * add comes from the words of their kind's name, from a table or from fixed numbers. Two of them
 * remove themselves by timer, while the weather one asks again until its condition holds.
 */
#include "environment/hazards/markers.h"

#include "core/random.h"
#include "core/text.h"
#include "environment/hazards/radiation.h"
#include "environment/weather/forecast.h"
#include "npc/spawning/spawning.h"
#include "player/player.h"
#include "worldgen/tables/decor_table.h"

void radiation_source::on_create()
{
    constexpr int life = 300;
    decor::on_create();
    need_to_check = false;
    decor_id = decor_id_of(facts_of(kind()).name);
    set_timer(timer_end, life);
}

void radiation_source::on_timer(int number)
{
    // Only its own timer ends it; the numbers below belong to the base class.
    if (number == timer_end)
        destroy(id());
    else
        decor::on_timer(number);
}

void anomaly_spawner::on_create()
{
    constexpr double uncertain_chance = 25;
    constexpr int life = 10;
    set_timer(0, life);
    // The words of its name: spawner, anomaly, fire or gas, the size, and perhaps chance.
    const std::vector<std::string> words = split(facts_of(kind()).name, "_");
    // A name with "gas" as its third word and "x" as its fourth gives `anomaly_gas_generator_x`.
    // With fewer than four words, `at` throws.
    const kind_id generator = kind_by_name("anomaly_" + words.at(2) + "_generator_" + words.at(3));
    spawner_spawn(*this, words.back() == "chance" ? uncertain_chance : 100, generator);
}

void weather_station_spawner::on_timer(int)
{
    // The timer is not set again after the station is created, so there is only one.
    if (weather_get_kit_built())
        create(kind_by_name("weather_station"), position(), 0);
    else
        set_timer(0, 60);
}

void tree_special::on_create()
{
    constexpr int zombies = 6, disks = 3;
    constexpr double spread = 96, radiation = 88;
    decor::on_create();
    need_to_check = false;
    decor_id = 44;
    for (int i = 0; i < zombies; ++i) {
        const point place = position() + point{game_random().real(-spread, spread), game_random().real(-spread, spread)};
        create(kind_by_name("enemy_zombie"), place, -y());
    }
    set_radiation_disk(position(), radiation, disks);
}

void tree_special::on_step()
{
    constexpr double crown = 32;
    const player* who = local_player();
    // Half transparent while the player stands close behind the tree, so that he stays visible.
    // Without a player it is opaque.
    alpha = who && who->y() < y() && distance(who->position(), position()) < crown ? 0.5 : 1;
}
