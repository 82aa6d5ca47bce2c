// The fields of the record `data`, which the game and all screens share. They keep their values from room to room, except for
// those that ui_forget_selections() clears. Screens may add more.

#include "game_ui/data_store.h"
#include "game_ui/registrations.h"

#include "engine/graphics/sprites.h"
#include "foundation/game_databases.h"
#include "game_ui/game_version.h"
#include "ui/state.h"

#include <initializer_list>

namespace {

struct field {
    const char* name;
    value start;
};

// Each call makes a record of its own. The upload and the download must not share one, or
// `in_progress` set for the one would show up in the other.
value no_transfer() { return ref<record>(new record{{"in_progress", false}}); }

// Overwrites the listed fields and leaves the others in `data` alone, so fields added by screens
// outlast it.
void set_fields(const std::initializer_list<field>& fields)
{
    for (const field& f : fields)
        uiGetData().set(f.name, f.start);
}

}

// Gives the fields their start values. A second call would throw away what has been set since: the
// chosen map, for example, would go back to 1.
void ui_initialize_data_struct()
{
    // `none` is the undefined value, for fields where nothing is chosen yet; `nothing` is an empty
    // text, for fields that count as text from the start.
    const value none, nothing = "";
    // A field that should survive a change of room belongs in this list; one that names something
    // in the room belongs in ui_forget_selections(). If a field stood in both, the value given
    // there would win, as that call comes last.
    set_fields({
        // Menu
        {"version", game_version()},
        {"most_recent_save", none},
        {"max_save_slots", save_slot_count},
        {"saveslot", none},
        {"start_sidebar_path", none},
        {"cloud_conflict", none},
        {"tutorial_title", "Movement"},
        {"tutorial_sprite", value(sprite_id("s_tutorial_crosshair"))},
        {"tutorial_ui_path", "ZU_vuvudad/ui/mm_tutorial.ui"},
        {"settings_title", "Settings - Audio"},
        {"settings_content", make_ref<array>()},
        {"loadout", none},
        {"play_prologue", false},
        {"difficulty_new_game", false},
        {"difficulty_post_prologue", false},
        {"difficulty_title", nothing},
        {"difficulty_name", nothing},
        {"difficulty_content", make_ref<array>()},
        {"difficulty_custom_selected", none},
        {"modding_menu_current", none},
        {"modding_menu_needs_refresh", false},
        {"ugc_upload_status", no_transfer()},
        {"ugc_download_status", no_transfer()},

        // Tooltips; the corners are those of the open one, on the screen
        {"tooltip_text", nothing},
        {"tooltip_column_x", 200},
        {"tooltip_open", false},
        {"tooltip_tl_x", 0},
        {"tooltip_tl_y", 0},
        {"tooltip_br_x", 0},
        {"tooltip_br_y", 0},

        // The player
        {"sleep_minutes", 0},
        {"pda_back_is_close", true},
        {"player_got_hit", false},
        {"skill_display_mastery_type", none},
        {"skill_display_mastery_rank", none},
        {"skill_select_hover", none},
        {"skill_pip_hover", none},
        {"skill_gun_type_hover", none},
        {"skill_chosen", none},
        {"base_slot_selected", none},
        {"base_module_selected", none},
        {"marker_popup_text", "???"},
        {"quickmove_menu_frames", 0},
        {"quickmove_menu_wasopen", 0},  // in frames; it goes on below 0 while the menu is closed

        // Talks and tasks
        {"npc_question_index", none},
        {"map_selected", 1},
        {"quest_open", false},
        {"quest_reward_hover", false},

        // Items
        {"loot_name", "Ground"},
        {"stash_sprite_array", none},
        {"stash_page_index", none},
        {"debug_spawner_category", "weapon"},
        {"crafting_mode", "medication"},

        {"end_game_credits_active", false},
        {"end_game_credits_finished", false},
        {"end_game_credits_finish_requested", false},
    });
    // Those fields get their start values only there, so that the start and the later clearing
    // can't drift apart.
    ui_forget_selections();
}

// Sets the fields back instead of removing them, so a screen that reads one finds it undefined, 0
// or false. `map_selected` and `base_slot_selected` aren't among them and keep their values.
void ui_forget_selections()
{
    const value none;
    set_fields({
        {"npc_instance", none},
        {"npc_quest_index", none},
        {"reward_item", none},
        {"reward_item_quantity", 0},
        {"reward_only_cash", false},
        {"chest_target", none},
        {"chest_using", false},
        {"stash_page", none},
        {"trader_target", none},
        {"trader_page", none},
        {"tooltip_loot", none},
        {"context_menu_loot", none},
        {"crafting_loot", none},
        {"modding_loot", none},
        {"modding_mod_pos", none},
        {"marker_id", none},
    });
}
