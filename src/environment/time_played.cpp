/*
 * Stands in for the game clock and reports zero time played.
 */
#include "environment/time_played.h"

#include "core/log.h"

time_played get_time_played()
{
    NOT_BUILT("game clock");
    return {};
}
