/*
 * Opens the player's screens and returns false when nothing was opened. The inventory variants go
 * through open_inventory_screen, which writes title, chest and trader into the record from
 * uiGetData() and then calls open_screen; the other screens call open_screen directly. That adds
 * the layer, changes the player's state and consumes the digit keys. Sounds, the filling of the
 * other side and mod events come after success, so a refused screen causes none of them.
 * player_action_quick_slot uses an item without any screen.
 */
#include "player/interact/screen_actions.h"

#include "combat/weapons/reload.h"
#include "core/find.h"
#include "dialogue/guidance.h"
#include "dialogue/prologue.h"
#include "dialogue/speakers.h"
#include "dialogue/story_actions.h"
#include "foundation/language.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/inventory/trade_screen.h"
#include "inventory/containers/chest_types.h"
#include "inventory/containers/container.h"
#include "inventory/traders/trader_data.h"
#include "mods/mod_events.h"
#include "npc/actors/npc.h"
#include "player/input/input_actions.h"
#include "player/interact/hub_devices.h"
#include "player/item_use.h"
#include "player/loadout.h"
#include "player/player.h"
#include "player/sleep.h"
#include "progression/achievements.h"
#include "progression/base_slots.h"
#include "progression/statistics.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "world/location.h"
#include "world/raid_tally.h"

namespace {

// Ties a container kind to the statistic that its first opening raises; several kinds may share
// one. A kind without a row still gives loot experience.
struct counted_container {
    std::string_view kind, statistic;
};
// clang-format off
constexpr counted_container counted_containers[] = {
    {"chest_tool_box", "tool_box"},
    {"chest_electronic_box", "electronic"},
    {"chest_cabinet", "cabinet"},
    {"chest_vending_machine", "vending_machine"},
    {"chest_safe", "safe"},
    {"chest_wood_box", "wood_box"},
    {"chest_map", "hidden_stash"},
    {"chest_medication_box", "medication"},
    {"chest_bag", "bag"},
    {"chest_attachment", "attachment_box"},
    {"weapon_box_common", "weapon_box"},
    {"weapon_box_rare", "weapon_box"},
    {"chest_cristallo_blu", "crystal"},
    {"chest_cristallo_red", "crystal"},
    {"chest_cristallo_verde", "crystal"},
    {"chest_air_drop", "air_drop"},
    {"chest_air_drop_med", "air_drop"},
    {"chest_air_drop_supplies", "air_drop"},
    {"chest_air_drop_ammo", "air_drop"},
    {"chest_phantom_stash", ""},
};
// clang-format on

const key pda_layer("pda layer");

std::string screen_file(std::string_view name) { return "ZU_vuvudad/ui/" + std::string(name) + ".ui"; }

// Null, with the player's state unchanged, when the screen could not be opened, or when the player is dead or sees nothing yet.
uiClassRoot* open_screen(std::string_view name, key layer, player_state state)
{
    const player* const who = local_player();
    if (!who || who->state == player_state::dead || prologue_is_black())
        return nullptr;
    // An empty key means failure. The player's state is set after this test, or he would be left
    // in the state of a screen that doesn't exist.
    const key opened = uiDefaultOnion().LayerAddTop(screen_file(name), layer);
    if (!opened)
        return nullptr;
    player_set_local_state(state);
    uiClassRoot* const root = uiLayerGetRoot(opened);
    // Digits choose a line of the screen. The one that has opened it doesn't.
    for (int digit = 0; digit < 10; ++digit)
        uiInputButtonConsume(*root, key("teleport hotkey " + std::to_string(digit)));
    return root;
}

// The side of the inventory screen that lies opposite the player's own items.
struct other_side {
    std::string title;
    // Left empty for the ground, the stash and traders.
    value chest = {};
    bool is_looted = false;  // a container or the ground
    value trader = {}, trader_page = {};
};

bool open_inventory_screen(std::string_view name, const other_side& other)
{
    player* const who = local_player();
    // A second request is refused while an inventory layer exists, instead of replacing it.
    if (!who || uiDefaultOnion().LayerExists(inventory_layer))
        return false;
    player_cancel_reload(*who);  // the cartridges that it takes would vanish from the stacks on the screen
    record& shared = uiGetData();
    // The six fields are written on each opening, empty ones too, so that no chest or trader of an
    // earlier screen remains in the shared record.
    shared.set("loot_name", other.title);
    shared.set("chest_target", other.chest);
    shared.set("chest_using", other.is_looted);
    shared.set("stash_page", value());
    shared.set("trader_target", other.trader);
    shared.set("trader_page", other.trader_page);
    if (!open_screen(name, inventory_layer, player_state::inventory))
        return false;
    ui_player_inventory_populate(other.trader.is_undefined());
    return true;
}

void count_first_opening(const container& chest)
{
    raid_tally_now().xp_loot += xp_da_looting;
    note_container_opened(chest);
    const auto* row = find_in(counted_containers, facts_of(chest.kind()).name, &counted_container::kind);
    if (!row)
        return;
    if (row->kind == "chest_phantom_stash")
        deaddrop_achievement();
    else
        stat_increment(row->statistic);
    // A first chest_map raises three counters: hidden_stash, containersopened and
    // hiddenstasheslooted. A chest_phantom_stash gives the achievement and containersopened.
    steam_stat_increment("containersopened");
    if (row->kind == "chest_map")
        steam_stat_increment("hiddenstasheslooted");
}

}

bool player_action_open_chest(instance_id which)
{
    container* const chest = handle<container>(which).active();
    if (!chest)
        return false;
    chest->generate_loot();  // one that appeared in the last two frames is still empty
    if (!open_inventory_screen("inventory_chest", {.title = chest->name(), .chest = which, .is_looted = true}))
        return false;
    const key type = chest->tipo;
    // exchange sets the flag and returns the old value: false at the first opening, which makes
    // first_opening true. It stands after the screen has opened, because a refused try mustn't
    // mark the container; player_choose_interaction tells by this flag whether to move the
    // selection.
    const bool first_opening = !std::exchange(chest->already_looted, true);
    play_sound(chest_get_open_sound(type), 10);
    if (first_opening && type != "discard")  // items that the player has dropped himself are no find
        count_first_opening(*chest);
    ui_chest_populate(*chest);
    mods_perform_event_about(which, "container_opened", which, type, first_opening);
    return true;
}

bool player_action_open_inventory()
{
    if (!open_inventory_screen("inventory_player", {.title = "Ground", .is_looted = true}))
        return false;
    play_sound(sound_by_name("snd_inventory_open"), 2);
    return true;
}

bool player_action_open_stash()
{
    if (!open_inventory_screen("inventory_stash", {.title = "Stash"}))
        return false;
    ui_stash_populate(0);
    return true;
}

bool player_action_open_trader(instance_id which)
{
    const key page = trader_pages_default_alias();
    // The partner is tested first, so that no screen opens for somebody who can't trade.
    if (!trading_partner_of(which)
        || !open_inventory_screen("inventory_trader", {.title = "", .trader = which, .trader_page = page}))
        return false;
    ui_trader_populate(which, page);
    return true;
}

bool player_action_open_pda()
{
    if (uiDefaultOnion().LayerExists(pda_layer) || !open_screen("pda", pda_layer, player_state::pda))
        return false;
    play_sound(sound_by_name("snd_ui_pda_open"), 10);
    play_sound(sound_by_name("snd_ui_pda_open_finish"), 10);
    return true;
}

bool player_action_open_minimap()
{
    // The map is the PDA with another frame, so this fails when the PDA is already open.
    if (!player_action_open_pda())
        return false;
    uiGetData().set("pda_back_is_close", false);
    uiClassRoot* const root = uiLayerGetRoot(pda_layer);
    uiFind(root, "pda frame").ReplaceFromFile(screen_file("pda_map"));
    // Consumed for the same reason as the digits in open_screen: the key that opened the map
    // mustn't act on it as well.
    uiInputButtonConsume(*root, key("map shortcut"));
    return true;
}

bool player_action_talk_to_npc()
{
    // The caller has to set speaker_nearest() before, as talk_to does; without an active npc
    // there, nothing opens.
    npc* const speaker = handle<npc>(speaker_nearest()).active();
    if (!speaker)
        return false;
    speaker_looks_for_letter(speaker->speaker_tables);
    uiGetData().set("npc_instance", speaker->id());
    if (speaker->npc_speaker_id == "scientist_cristallo_viola")
        story_actions_done()[story_crystal_scientist_met] = true;
    uiClassRoot* const root = open_screen("npc", key("npc"), player_state::talk);
    if (!root)
        return false;
    uiFind(root, "left frame").ReplaceFromFile(screen_file("npc_left_talk"));
    uiFind(root, "right frame").ReplaceFromFile(screen_file("npc_right_talk"));
    ftue_talking_to_npc(*speaker);
    // Runs when the screen is destroyed, and the npc may be gone by then. So both ids are copied,
    // and a vanished npc is reported with an empty instance id, while the speaker id still tells
    // who it was.
    root->after_destroy = [who = speaker->id(), speaker_id = speaker->npc_speaker_id] {
        mods_perform_event("dialogue_ended", field_value(is_gone(who) ? instance_id{} : who), speaker_id);
    };
    mods_perform_event_about(*speaker, "dialogue_started", *speaker, speaker->npc_speaker_id);
    return true;
}

bool player_action_teleport_to_npc()
{
    constexpr int frames_since_closing = 5;  // the key that closed the menu doesn't open it again
    const player* const who = local_player();
    // The field has to be at -5 or lower; -4 still refuses. open_screen stands last, so a failed
    // condition opens nothing.
    return is_in_hub() && !player_is_falling_asleep() && who && !who->arms_holder
        && uiGetData().get("quickmove_menu_wasopen").number() <= -frames_since_closing
        && open_screen("modal_teleport", {}, player_state::teleport);
}

// The pointer becomes the result: null turns into false.
bool player_action_open_sleep_screen() { return open_screen("sleep", {}, player_state::sleep); }
bool player_action_open_crafting() { return open_screen("crafting", key("crafting layer"), player_state::craft); }

bool player_action_quick_slot()
{
    const player* const who = local_player();
    if (!who || who->teleport_used_frames > 0)
        return false;
    // Slot 2, for example, belongs to the action qs1 + 2 and the loadout code
    // first_quick_slot_code + 2, so both series have to stay in order and without gaps. With two
    // keys pressed in one frame, the lower slot wins and the other is ignored.
    for (int slot = 0; slot < quick_slot_count; ++slot)
        if (kb_pressed(input_action(int(input_action::qs1) + slot))) {
            inventory_use_quick_slot(loadout_slot(first_quick_slot_code + slot).placement());
            return true;
        }
    return false;
}
