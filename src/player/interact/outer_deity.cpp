/*
 * Moves the player into the lair and out again through player_arrive_at, and keeps the flag that
 * quest_outer_deity_sound reports, set on arrival and cleared on leaving.
 */
#include "player/interact/outer_deity.h"

#include "core/lifetime.h"
#include "game_ui/hud/screen_fades.h"
#include "player/interact/interact.h"
#include "player/player.h"
#include "quests/quest_state.h"
#include "world/room_services.h"

namespace {

room_state<bool> hums_everywhere;

}

void enter_outer_deity(player& self, const instance& portal)
{
    player_arrive_at(
        self, {get_field(portal, key("tele_x")).number(self.x()), get_field(portal, key("tele_y")).number(self.y())});
    show_outer_deity_fade(hud_outer_deity::arrival);
    *hums_everywhere = true;
    // Has to come last: the portal itself is among those destroyed, and its fields are read above.
    destroy_all(portal.kind());
}

void leave_outer_deity()
{
    constexpr point outside{4222, 448};
    if (player* who = local_player())
        player_arrive_at(*who, outside);
    this_room().can_pause = true;
    *hums_everywhere = false;
    complete_quest("outer_deity");
}

bool quest_outer_deity_sound() { return *hums_everywhere; }
