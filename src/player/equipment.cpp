#include "player/equipment.h"

#include "inventory/carry_weight.h"
#include "inventory/inventory.h"
#include "player/loadout.h"
#include "player/player.h"
#include "player/player_steps.h"

namespace {

// Switches off the lamp and the night vision of the old headset, as the headset key works only the one that is worn.
void put_on_headset(player& who, item_id headset)
{
    if (headset == who.headset_now)
        return;
    who.headset_now = headset;
    player_put_out_head_lamp(who);
    night_vision() = false;
}

}

void player_init_load_items()
{
    player* const who = local_player();
    if (!who)
        return;
    if (const loot unit = inventory_find_loot(placement::hands); unit && !who->arms_holder)
        inventory_put_back_unit(unit);  // left over from a use that the end of the room or of the game interrupted
    player_loadout_update();
    who->backpack_now = player_loadout_get_item(*who, placement::backpack);
    who->armor_now = player_loadout_get_item(*who, placement::armor);
    put_on_headset(*who, player_loadout_get_item(*who, placement::headset));
    who->arma_now = player_loadout_get_item(*who, who->weapon_slot_now);
    inventory_check_weight();
}
