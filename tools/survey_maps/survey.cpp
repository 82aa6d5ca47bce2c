/*
 * Drives the running game as a player would: through the menu into a new slot and the hub, then
 * off to a map with a given seed, whose generator is stepped up to a wanted state. Story and snow
 * are saved to the slot, so they have to be set before leaving for the map. The fingerprint
 * reduces a built map to one number, so that two builds can be compared.
 */
#include "survey.h"

#include "engine/world/rooms.h"
#include "engine/world/scenery.h"
#include "environment/weather/forecast.h"
#include "game/raid/departure.h"
#include "game/saves/save_slots.h"
#include "player/local_player.h"
#include "player/player.h"
#include "quests/quest_database.h"
#include "quests/quest_state.h"
#include "world/families.h"
#include "world/seeds.h"
#include "worldgen/objects/extraction_point.h"
#include "worldgen/steps/cells.h"

using namespace worldgen;

namespace {

constexpr int frames_for_all_restarts = 3000;

}

map_survey::map_survey(display_mode display) : running_game(display)
{
    enter_menu();
    saveslot_new();
    reach(hub_room);
}

void map_survey::tell_story(int quests_turned_in)
{
    constexpr int held_at_once = 3;
    quest_slots().fill({});
    // Counts up from below zero. With 5 turned in, the first five quests have places -5 to -1 and
    // are completed, the next three fill slots 0 to 2, and the rest stay untouched.
    int place = -quests_turned_in;
    for (const quest_def& quest : quest_database()) {
        if (place < 0)
            quest_mark_complete(quest.id);
        else if (place < held_at_once)
            quest_slots()[std::size_t(place)].id = quest.id;
        ++place;
    }
    quest_save();
}

// A map takes its snow from the slot.
void map_survey::cover_with_snow(double share)
{
    for (weather_map_forecast& forecast : weather().map)
        forecast.snow_accumulation = share;
    weather_save();
}

void map_survey::leave_for(area_id area, std::uint32_t seed)
{
    if (player* surveyor = local_player())
        surveyor->radiation_accumulata = 0;  // radiation sickness draws random numbers between the steps
    // The seed has to be set before the departure that uses it.
    set_next_raid_seed(seed);
    go_to_map(area, is_in_raid());
    step();
}

map_generator& map_survey::build(area_id area, std::uint32_t seed, int state)
{
    leave_for(area, seed);
    return build_until(state);
}

map_generator& map_survey::build_until(int state)
{
    // The state is a minimum: a map already beyond it is returned at once. raid_map() is asked
    // again each time, as there may be none yet.
    if (!until([=] { return raid_map() && raid_map()->state >= state; }, frames_for_all_restarts))
        trace_error("The map never came to state ", state);
    return *raid_map();
}

void map_survey::go_in()
{
    build_until(map_generator::waiting_for_player);
    press(keys::space);
    build_until(map_generator::playable);
}

std::uint64_t map_fingerprint(const map_generator& map)
{
    std::uint64_t print = 0;
    // Order counts, as each number is mixed into the result so far. Without the + 1, zeros at the
    // start would leave the print at 0 and go unnoticed. Fractions are cut off, so 10.2 and 10.7
    // count as the same.
    const auto mix_in = [&](auto... numbers) {
        ((print = (print ^ std::uint64_t(std::int64_t(numbers))) * 0x100000001b3u + 1), ...);
    };
    each_cell(whole(map.grid_tile),
        [&](cell c) { mix_in(map.grid_tile.get(c), map.grid_building.get(c), map.grid_floor2.get(c), map.grid_snow.get(c)); });
    for (int number = 0; number < scenery_count(); ++number)
        if (const scenery_piece* piece = scenery(number))
            mix_in(piece->kind.index, piece->place.x, piece->place.y, piece->frame, piece->x_scale);
    // Sleeping things are included, or the print would depend on what happens to be awake.
    for (const kind_id kind : {kind_id(family::chest_general), kind_id(extraction_point_kind), kind_by_name("indoor")})
        for (const instance& thing : each(kind, who::asleep_too))
            mix_in(thing.kind().index, thing.x(), thing.y());
    mix_in(map.airdrop_x, map.airdrop_y, count(family::npc_parent, who::asleep_too));
    return print;
}
