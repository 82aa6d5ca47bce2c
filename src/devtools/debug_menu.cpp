/*
 * Opens and closes the debug menu, runs the hot keys and resets the toggles. Whether the menu is
 * open is read from its layer, so there is no second flag to keep in step. While it is open the
 * player is in the state `item_spawn`, and closing it returns him to `move`.
 */
#include "devtools/debug_menu.h"

#include "devtools/debug_entries.h"
#include "engine/input/input.h"
#include "foundation/helpers.h"
#include "game_ui/message_box.h"
#include "player/local_player.h"
#include "ui/layers.h"

namespace {

const key menu_layer("debug menu layer");

void run_hot_keys()
{
    for (const debug_menu_entry& entry : debug_menu_entries()) {
        if (!debug_menu_entry_key_pressed(entry))
            continue;
        debug_menu_entry_run(entry);
        // Read after the run, so the message names the new state. Other rows have to show their
        // own message.
        if (entry.flag)
            draw_text_with_box(concat("DEBUG ", entry.label, ": ", debug_menu_entry_is_on(entry) ? "ON" : "OFF"), false);
    }
}

}

void debug_menu_handle_keys()
{
    if (!key_pressed(keys::f1)) {
        if (!debug_menu_is_open())
            run_hot_keys();
    } else if (debug_menu_is_open()) {
        debug_menu_close();
    } else {
        debug_menu_open();
    }
}

void debug_menu_open()
{
    if (debug_menu_is_open())
        return;
    if (!player_local_state_is(player_state::move))
        return draw_text_with_box("Cannot open the debug menu when the player is busy", false);
    // The state changes only if the layer was added. Otherwise the player would be held in it
    // without a menu to close.
    if (uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/debug_menu.ui", menu_layer))
        player_set_local_state(player_state::item_spawn);
}

void debug_menu_close()
{
    if (!debug_menu_is_open())
        return;
    uiDefaultOnion().LayerDelete(menu_layer);
    // If something else has changed the state meanwhile, that state is kept.
    if (player_local_state_is(player_state::item_spawn))
        player_set_local_state(player_state::move);
}

bool debug_menu_is_open() { return uiDefaultOnion().LayerExists(menu_layer); }

void debug_menu_reset_flags()
{
    for (const debug_menu_entry& entry : debug_menu_entries())
        if (debug_menu_entry_is_on(entry) != entry.default_on)
            debug_menu_entry_set_on(entry, entry.default_on);
}
