#include "game_ui/inventory/screen.h"

#include "core/log.h"
#include "inventory/carry_weight.h"
#include "player/local_player.h"
#include "ui/layers.h"

uiClassRoot* ui_inventory_root() { return uiLayerGetRoot(inventory_layer); }
void ui_player_inventory_populate(bool) { NOT_BUILT("inventory screens"); }
void ui_chest_populate(container&) { NOT_BUILT("inventory screens"); }
void ui_stash_populate(int) { NOT_BUILT("inventory screens"); }
bool ui_stash_is_open() { return false; }
void ui_inventory_close_all() { uiDefaultOnion().LayerDelete(inventory_layer); }
void ui_pda_close() { uiDefaultOnion().Clear(); }
void ui_inventory_check_weight() { inventory_check_weight(); }
