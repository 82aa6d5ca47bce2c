/*
 * Restarts the program, goes through the menu into the hub, then lets 70 frames pass.
 */
#include "returning.h"

#include "core/log.h"
#include "world/location.h"

void continue_after_crash(running_game& game)
{
    constexpr int frames_until_all_have_settled = 70;
    game.start_again();
    game.enter_menu();
    if (!game.choose("continue") || !game.reach(hub_room))
        trace_error("The game could not be continued");
    game.step(frames_until_all_have_settled);
}
