/*
 * Keeps track of the selected save slot and takes the game into and out of the slots' files.
 * Starting and loading both point the group "shared" at the slot's file, load it, fill or migrate
 * its content and go to the hub. A refused load returns to the slot selected before. Separately,
 * facts about all slots are gathered for the menu, and the newest sound slot is noted for
 * resuming. save_slots_start_up has to run first, since it supplies the record that the other
 * functions read and write.
 */
#include "game/saves/save_slots.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "core/text.h"
#include "engine/world/rooms.h"
#include "foundation/cloud_sync.h"
#include "foundation/difficulty.h"
#include "foundation/language.h"
#include "foundation/player_messages.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "foundation/version.h"
#include "game/saves/save_migrations.h"
#include "game/saves/slot_files.h"
#include "game/saves/slot_repair.h"
#include "game/saves/weapon_parts.h"
#include "inventory/inventory_target.h"
#include "inventory/stash_pages.h"
#include "items/loot_update.h"
#include "mods/enabled_mods.h"
#include "npc/alert_barks.h"
#include "player/new_game.h"
#include "progression/hub_base.h"
#include "quests/quest_state.h"
#include "ui/layers.h"
#include "world/location.h"

#include <array>
#include <cmath>
#include <limits>
#include <numeric>

namespace {

// Takes the place of the patch number in the version test, so that only major and minor count:
// with a game at 1.4.2, a save from 1.4.9 still loads, and one from 1.5.0 is refused.
constexpr double any_patch = std::numeric_limits<double>::infinity();
constexpr const char* first_loadout = "equipment_1";

// Slots are counted from 1 and the array from 0, so the facts of slot 1 are at index 0.
struct slots_state {
    ref<record> data_store;
    int selected = 1;
    std::array<slot_facts, save_slot_count> facts;  // as the menu saw them last
    std::optional<int> most_recent;
};

run_state<slots_state> state;

// Scripts may pass anything, and the number becomes part of a file name.
std::optional<int> slot_number(const value& slot)
{
    // A value that is no number becomes 0 and fails the range below. 2.5 is in range but differs
    // from its whole part, so it fails too.
    const double number = slot.is_number() ? slot.number() : 0;
    if (number >= 1 && number <= save_slot_count && number == std::trunc(number))
        return static_cast<int>(number);
    trace("There is no save slot ", slot);
    return std::nullopt;
}

void set_most_recent(std::optional<int> slot)
{
    // Kept twice: here for most_recent_save, and in the shared record, where saveslot_resume
    // looks. Without a slot the record gets an empty value, so resuming finds no number.
    state->most_recent = slot;
    state->data_store->set("most_recent_save", slot ? value(*slot) : value());
}

void enter_hub()
{
    db_cloud_sync_stop();  // already in this frame: an answer that just came would replace the game
    uiDefaultOnion().Clear();
    go_to_room(hub_room);
}

bool is_newer_than_the_game() { return db_version_newer_than("shared", version_major, version_minor, any_patch); }

// Undoes an attempted load. The group already points at the refused file, so the former slot has
// to be selected and opened again. The result is false for the caller to pass on.
bool refuse(int previous, const char* reason)
{
    state->selected = previous;
    saveslot_open_selected();
    if (reason)
        tell_player(reason);
    return false;
}

// Returns true when it has taken out goods that the game doesn't know.
bool update_loot()
{
    bool took_out = false;
    if (const ref<array> items(db_read_ext(inventory_target_db(), "Inventory", "items").as_array()); items)
        took_out = loot_array_update_to_mv32(*items, "player inventory");
    // The call stands to the right of |=, so each page is updated even after an earlier one has
    // lost goods. A short-circuiting "or" would skip the rest.
    for_each_stash_page(
        [&](const ref<array>& stacks, std::string_view) { took_out |= loot_array_update_to_mv32(*stacks, "player stash"); });
    return took_out;
}

// The mods of these goods may only have been forgotten, as when the game was put into a new folder. So the player is told, and
// the slot's file, which still has the goods, is kept.
void report_unknown_goods()
{
    std::string warning = language_get_string("message.unknown_goods_removed");
    // The copy is made first, and the message mentions it only if that worked.
    if (db_keep_copy("shared", "with_mods"))
        warning += " " + language_get_string("message.copy_has_unknown_goods");
    if (const std::vector<std::string> mods = mods_gone_since_save(); !mods.empty())
        warning += "\n" + replace_all(language_get_string("message.mods_gone"), "[MODS]", join(mods, ", "));
    warn_player(warning);
}

}

void save_slots_start_up(ref<record> data_store)
{
    *state = {};
    // A missing record is replaced by an empty one, so the other functions can use it without a
    // check.
    state->data_store = data_store ? std::move(data_store) : make_ref<record>();
}

int slot_selected() { return state->selected; }

void saveslot_assign(const value& slot)
{
    if (const auto number = slot_number(slot))
        state->selected = *number;
}

void aggiorna_save_slot(int slot) { db_set_filename("shared", slot_file_name(slot)); }
void clear_save_slot() { db_clear("shared"); }

void saveslot_open_selected()
{
    // What belongs to the former slot goes before the data of another file comes in.
    drop_state(lifetime::slot);
    aggiorna_save_slot(state->selected);
    const load_result result = db_load("shared");
    if (result == load_result::missing || is_newer_than_the_game())
        db_seal("shared");
}

void saveslot_new()
{
    drop_state(lifetime::slot);
    const db_batch batch;  // one write, and the game that was here becomes one backup
    aggiorna_save_slot(state->selected);
    db_load("shared");
    clear_save_slot();
    // Must precede the writing of the loadout, which opens the database that this call selects.
    inventory_set_target_db_to_pre_raid();
    difficulty_set_sandbox(false);
    difficulty_sandbox_save();
    npc_bark_set(settings_get(setting::npc_alert_bark));  // the main menu's switch is what new games begin with

    // Only text counts as a choice; anything else in the record gives the first loadout.
    const value loadout = state->data_store->get("loadout");
    db_open(inventory_target_db());
    db_write("loadout", "id", loadout.is_text() ? loadout : value(first_loadout));
    db_close();
    const bool prologue = state->data_store->get("play_prologue").truthy();
    // With the prologue, a new game gets no items here, but its skills and base are set up either
    // way.
    if (!prologue) {
        player_init_new_game_items();
        player_init_event_items();
    }
    player_init_new_game_skills();
    player_init_new_game_base();
    save_skill_and_base();
    db_force_save("shared");
    mods_save_enabled_mods();

    // Follows the forced save but still belongs to the same batch, which lasts until the function
    // returns.
    db_open("general");
    db_write("prologue", "play", prologue);
    db_close();
    enter_hub();
}

bool saveslot_load(const value& slot)
{
    const auto number = slot_number(slot);
    if (!number)
        return false;
    // The new slot is selected from here on, and the old number is kept for refuse.
    const int previous = std::exchange(state->selected, *number);
    aggiorna_save_slot(*number);
    if (!db_file_exists("shared"))
        return refuse(previous, "No file found");
    if (const load_result result = db_load("shared"); result == load_result::damaged || result == load_result::unreadable)
        return refuse(previous, nullptr);  // the load has told the player
    // The version is compared in the loaded data, so this test can't come before db_load.
    if (is_newer_than_the_game())
        return refuse(previous, "Savedata is from a newer version of the game");
    // The migrations start changing the data here, so each refusal has to stand above.
    saveslot_reload();
    enter_hub();
    return true;
}

bool saveslot_resume()
{
    const value slot = state->data_store->get("most_recent_save");
    // Checked here because saveslot_load would only log a missing number, without telling the
    // player.
    if (slot.is_number())
        return saveslot_load(slot);
    tell_player("No file found");
    return false;
}

void saveslot_reload()
{
    drop_state(lifetime::slot);
    const db_batch batch;
    if (db_version_older_than("shared", version_major, version_minor, version_patch))
        quest_set_load_version_has_changed();
    // The inventory migrations and update_loot read through inventory_target_db, so the target is
    // set before them.
    inventory_set_target_db_to_pre_raid();
    hotfix_move_npc_to_pre_raid();
    hotfix_inventory_clean_up_all_positions();
    hotfix_chest_clean_up_all_positions();
    hotfix_remove_invalid_quantity_loot();
    hotfix_convert_quest_objects();
    difficulty_sandbox_load();
    npc_bark_load();
    // An exact comparison of text: a save of another version, older or newer, skips both steps.
    if (db_meta_read("shared", "save_version").text() == "0.31 production") {
        hotfix_npc_quest_array();
        hotfix_remove_completed_quests();
    }
    // Collected before update_loot takes out goods that the game doesn't know, and put away only
    // after the repair.
    const std::vector<loot> parts = parts_of_unknown_weapons();
    if (update_loot())
        report_unknown_goods();  // now, as the file may be replaced when the batch ends
    repair_slot();
    stow_parts(parts);
}

void saveslot_delete_cloud()
{
    for (int slot = 1; slot <= save_slot_count; ++slot)
        db_cloud_wipe(slot_file_name(slot));
    db_unload("general");
    // Read again after the wipe, so that the menu doesn't go on with facts from before it.
    mm_init_slot_metadata();
}

void mm_init_slot_metadata()
{
    std::optional<int> most_recent;
    // Lies below zero so that a sound slot with a time of 0 can still win.
    double latest = -1;
    for (int slot = 1; slot <= save_slot_count; ++slot) {
        slot_facts& facts = state->facts[slot - 1];
        facts = read_slot_facts(slot);
        // Strictly later, so the lower slot wins a tie: times of 50, 80 and 80 give slot 2. A slot
        // that isn't sound keeps its facts but is never chosen.
        if (facts.is_sound && facts.saved_at > latest) {
            latest = facts.saved_at;
            most_recent = slot;
        }
    }
    if (most_recent)
        trace("Main Menu: Most recent save is slot ", *most_recent);
    else
        trace("Main Menu: No recent save found");
    set_most_recent(most_recent);
}

void mm_clear_slot_metadata()
{
    state->facts = {};
    set_most_recent(state->selected);
}

std::optional<int> most_recent_save() { return state->most_recent; }

double seconds_played_in_all_slots()
{
    // The start value sets the type of the sum, and an integer 0 would cut off fractions at each
    // step.
    return std::accumulate(state->facts.begin(), state->facts.end(), 0.0,
        [](double sum, const slot_facts& facts) { return sum + facts.seconds_played; });
}

std::string saveslot_get_time(int slot)
{
    // Checked before the array is indexed. The answer is the same empty text as for a slot without
    // a file.
    if (slot < 1 || slot > save_slot_count)
        return {};
    const slot_facts& facts = state->facts[slot - 1];
    if (!facts.exists)
        return {};
    const double seconds = std::max(0.0, facts.seconds_played);
    // The cap keeps the cast within an int however large the stored time is. 7500 seconds are 125
    // minutes, which gives "2H 5M".
    const int minutes = static_cast<int>(std::min(seconds, 1e9) / 60);
    return std::to_string(minutes / 60) + "H " + std::to_string(minutes % 60) + "M";
}
