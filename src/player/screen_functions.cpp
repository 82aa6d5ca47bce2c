// Screen functions about the player: his statuses as text and colour, his money, sleep, and opening his screens.

#include "world/screen_call.h"

#include "core/clock.h"
#include "core/text.h"
#include "environment/time/time_played.h"
#include "foundation/language.h"
#include "player/interact/screen_actions.h"
#include "player/player.h"
#include "player/player_upkeep.h"
#include "player/sleep.h"
#include "player/vitals.h"

namespace {

// The status serves as an index, so the enumeration must keep the order in which
// player_rate_statuses fills its list: fatigue, hunger, thirst, radiation. Every call rates the
// vitals afresh.
int level_of(player_status status) { return player_rate_statuses()[static_cast<int>(status)]; }
std::string level_name(player_status status) { return language_get_string(status_of(status).texts[level_of(status)]); }

// "64/100  (Not tired)"
template <player_status Status, double player_body::*Value> value rated(const value&, arguments)
{
    const player* who = local_player();
    if (!who)
        return "";
    // Radiation is kept between 0 and 15, too narrow a range for whole numbers, so it gets
    // decimals and no maximum. The others are rounded: 63.6 of 100 reads "64/100".
    const std::string number = Status == player_status::radiation
        ? format_number(who->*Value, 2)
        : to_text(nearest_whole(who->*Value)) + "/" + to_text(status_of(Status).value_max);
    return number + "  (" + level_name(Status) + ")";
}

// The level is the index here, so status_color needs an entry for every level that a status can
// reach.
template <player_status Status> value tint(const value&, arguments) { return status_color[level_of(Status)]; }

// A line for each status that helps or hinders the player.
std::string bonuses()
{
    std::string lines;
    // Radiation is left out, so it adds no line whatever its level. An effect of 0 adds none
    // either, and the text is empty if all three are neutral.
    for (const player_status status : {player_status::fatigue, player_status::hunger, player_status::thirst})
        if (status_effect(status, level_of(status)) != 0)
            lines += status_effect_text(status, level_of(status)) + "\n\n";
    return lines;
}

void leave_screen() { player_set_local_state(player_state::move); }

// The minutes of sleep in an ordinary bed that would restore all fatigue.
value minutes_to_rest(const value&, arguments)
{
    // Leaves out the factor of the player's own bed, which player_minutes_until_rested includes.
    // With a maximum of 100 and a fatigue of 73, this gives 27 / 0.27 = 100 minutes. Without a
    // player the answer is infinite.
    const player* who = local_player();
    return who ? (status_of(player_status::fatigue).value_max - who->fatigue) / rest_a_minute : HUGE_VAL;
}

value minutes_of_day(const value&, arguments)
{
    const calendar_date now = date_of(get_time_played().game_date);
    // Half past two in the afternoon gives 14 * 60 + 30 = 870.
    return now.hour * 60 + now.minute;
}

// clang-format off
constexpr ui_exposed_function rows[] = {
    {"PlayerActionOpenInventory", call<player_action_open_inventory>},
    {"PlayerActionOpenMinimap", call<player_action_open_minimap>},
    {"PlayerStateSetMove", call<leave_screen>},
    {"Sleep", call<player_sleep>},
    {"SleepGetMinutesUntilRested", call<player_minutes_until_rested>},
    {"PlayerGetMoney", call<player_money>},
    {"PlayerGetFatigueString", rated<player_status::fatigue, &player::fatigue>},
    {"PlayerGetHungerString", rated<player_status::hunger, &player::energy>},
    {"PlayerGetThirstString", rated<player_status::thirst, &player::thirst>},
    {"PlayerGetRadiationString", rated<player_status::radiation, &player::radiation_accumulata>},
    {"PlayerGetFatigueColor", tint<player_status::fatigue>},
    {"PlayerGetHungerColor", tint<player_status::hunger>},
    {"PlayerGetThirstColor", tint<player_status::thirst>},
    {"PlayerGetRadiationColor", tint<player_status::radiation>},
    {"PlayerGetBonusStatusesString", call<bonuses>},
    {"GetMinutesToRestoreFatigue", minutes_to_rest},
    {"GetPlaytimeDayMinutes", minutes_of_day},
};
// clang-format on

}

// The rows have static storage, so the table stays valid after this call.
function_table player_functions() { return rows; }
