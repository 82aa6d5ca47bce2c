#include "player/equipment.h"

#include "inventory/carry_weight.h"
#include "inventory/inventory.h"
#include "player/player.h"

void player_init_load_items()
{
    player* const who = local_player();
    if (!who)
        return;
    who->armor_now = inventory_find_loot(placement::armor).item();
    who->headset_now = inventory_find_loot(placement::headset).item();
    who->arma_now = inventory_find_loot(who->weapon_slot_now == 2 ? placement::weapon_2 : placement::weapon_1).item();
    inventory_check_weight();  // and the backpack
}
