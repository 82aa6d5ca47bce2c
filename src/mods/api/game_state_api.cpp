/*
 * Lets mods read the state of the player, the place and the clock. Most entries put an existing
 * function of the game straight into the table through mod_call. The small functions here cover
 * what such a function doesn't answer by itself, such as a maximum without a player or a date
 * without a clock. is_walkable reads its own arguments, because a point takes two of them.
 */
#include "mods/api/mod_api.h"

#include "engine/world/rooms.h"
#include "environment/time/time_played.h"
#include "mods/api/mod_arguments.h"
#include "player/local_player.h"
#include "player/vitals.h"
#include "progression/experience.h"
#include "world/location.h"
#include "worldgen/raid_map.h"

namespace {

// Without a player the answer comes from a default player_vitals. The table promises 0 for that
// case, so the default of hp_max has to stay 0.
double player_hp_max() { return player_get_vitals().value_or(player_vitals{}).hp_max; }
// The clock is tested first, so the date is asked for only while it runs.
int year() { return time_clock_runs() ? time_get_date().year : 0; }
// Since months count from 1, a 0 can't be mistaken for January.
int month() { return time_clock_runs() ? time_get_date().month : 0; }

value is_walkable(const value&, arguments given)
{
    // The point takes x from argument 0 and y from argument 1.
    const point place = point_argument(given, 0);
    return check_position_free(place);
}

// clang-format off
constexpr mod_function game_state_functions[] = {
    {"PlayerExists()", "True when there is a player.", mod_call<player_exists_local>},
    {"PlayerGetHP()", "The player's hit points; 0 without a player.", mod_call<player_get_local_hp>},
    {"PlayerGetMaxHP()", "The most hit points that the player's wounds allow; 0 without a player.", mod_call<player_hp_max>},
    {"PlayerGetMoney()", "The player's money.", mod_call<player_money>},
    {"PlayerGetExperience()", "The experience collected towards the next level.", mod_call<experience_get>},
    {"PlayerGetLevel()", "The level of experience. It begins at 0; screens show one more.", mod_call<experience_get_level>},
    {"GameIsInHub()", "True in the bunker and its yard.", mod_call<is_in_hub>},
    {"GameIsInRaid()", "True on a raid, also while its map is being built.", mod_call<is_in_raid>},
    {"RoomGetCurrent()", "The name of the room: \"r_menu\", \"r_hub\", or \"room1\" on every raid; \"r_boot\" while the game starts.", mod_call<current_room_name>},
    {"CollisionWalkable(x, y)", "True when the point is open ground on a raid, where something may be spawned. Always true elsewhere.", is_walkable},
    {"TimeGetYear()", "The year of the game's clock; 0 where no clock runs, as in the menu.", mod_call<year>},
    {"TimeGetMonth()", "The month, 1 to 12; 0 without a clock.", mod_call<month>},
    {"TimeGetDay()", "The day of the month; 10 without a clock.", mod_call<time_get_days>},
    {"TimeGetHour()", "The hour with the minutes as a fraction, 14.5 at 14:30; 10 without a clock.", mod_call<time_get_hours_fraction>},
    {"TimeGetMinute()", "The minute; 0 without a clock.", mod_call<time_get_minutes>},
    {"TimeGetSecond()", "The second; 0 without a clock.", mod_call<time_get_seconds>},
};
// clang-format on

}

extern constexpr mod_api_family game_state_api{"The player, the place and the clock",
    "These only read. The game's clock runs 18 seconds in a real one.", game_state_functions};
