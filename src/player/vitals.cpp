#include "player/vitals.h"

#include "core/log.h"

std::optional<player_vitals> player_get_vitals()
{
    NOT_BUILT("the player's vitals");
    return std::nullopt;
}

double player_money()
{
    NOT_BUILT("the player's money");
    return 0;
}
