#include "player/equipment.h"

#include "inventory/carry_weight.h"
#include "inventory/placements.h"
#include "player/loadout.h"
#include "player/player.h"

void player_init_load_items()
{
    player* const who = local_player();
    if (!who)
        return;
    player_loadout_update();
    who->backpack_now = player_loadout_get_item(*who, placement::backpack);
    who->armor_now = player_loadout_get_item(*who, placement::armor);
    who->headset_now = player_loadout_get_item(*who, placement::headset);
    who->arma_now = player_loadout_get_item(*who, who->weapon_slot_now);
    inventory_check_weight();
}
