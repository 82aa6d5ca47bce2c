#include "game/menu/main_menu.h"

#include "core/files.h"
#include "core/lifetime.h"
#include "devtools/screenshots.h"
#include "engine/audio/audio.h"
#include "engine/graphics/draw.h"
#include "engine/input/input.h"
#include "engine/world/camera.h"
#include "engine/world/depth_pictures.h"
#include "engine/world/rooms.h"
#include "foundation/difficulty.h"
#include "foundation/language.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/menu/pause.h"
#include "game/saves/save_slots.h"
#include "game_ui/data_store.h"
#include "game_ui/game_version.h"
#include "game_ui/input_mapping.h"
#include "inventory/inventory_target.h"
#include "inventory/pre_raid_backup.h"
#include "items/loot_drawing.h"
#include "npc/alert_barks.h"
#include "online/analytics.h"
#include "platform/platform.h"
#include "player/input/key_bindings.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "ui/widgets/text.h"
#include "world/debug_mode.h"
#include "world/location.h"

#include <algorithm>
#include <utility>

namespace {

constexpr const char* screens = "ZU_vuvudad/ui/";
constexpr const char* root_layer = "root";
constexpr const char* sound_groups[] = {"main", "rad buttons", "PDA opening", "PDA"};
constexpr double music_priority = 20;
constexpr double dark_for_input = 0.6, dark_for_news = 0.5;
run_state<bool> from_boot;

}

void menu_comes_from_boot() { *from_boot = true; }

bool open_screen(const std::string& file, const char* layer)
{
    if (!file_exists(screens + file)) {
        trace("There is no screen ", file);
        return false;
    }
    return static_cast<bool>(uiDefaultOnion().LayerAddTop(screens + file, key(layer)));
}

bool replace_element(const char* layer, const char* element, const std::string& file)
{
    uiClassRoot* const root = uiLayerGetRoot(key(layer));
    uiClassCommon* const found = root ? uiFindRelaxed(root, element) : nullptr;
    if (!found || !file_exists(screens + file))
        return false;
    found->ReplaceFromFile(screens + file);
    return true;
}

void main_menu::on_create()
{
    pause_role_ = !is_in_menu();
    hold_depth_pictures(pause_role_);
    black_overlay_alpha_ = std::exchange(*from_boot, false) ? 1 : 0;
    for (const char* group : sound_groups)
        load_sound_group(group);
    for (const char* volume : {"master volume", "radiation volume", "heart volume", "main volume", "ui rad button volume"})
        settings_apply(volume);
    load_slot();
    difficulty_set_sandbox(true);
    difficulty_sandbox_load();
    set_camera(camera_view().left, camera_view().top, 480, 270);
    open_root();
    open_pending_questions();
    load_key_bindings();
    window_focused_ = game_in_focus();
    record_version();
    if (!pause_role_)  // it would outlive the pause, and every pause would add one
        create(kind_by_name("ugc_steamworks_checker"), {});
    set_timer(0, 3);
}

// In a pause nothing is loaded. The databases of the running game count, and its files are only as new as the last save.
void main_menu::load_slot()
{
    if (pause_role_) {
        mm_clear_slot_metadata();
    } else {
        mm_init_slot_metadata();
        inventory_set_target_db_to_pre_raid();  // a raid that was left for the menu had switched saving off
        saveslot_open_selected();
        npc_bark_reset();
    }
}

void main_menu::open_root()
{
    record& shared = uiGetData();
    const std::string sidebar = pause_role_ ? "mm_sidebar_pause.ui" : "mm_sidebar_main.ui";
    shared.set("start_sidebar_path", screens + sidebar);
    shared.set("menu_line", value());  // A gamepad begins on the first line, not on the one that an earlier menu ended with.
    uiDefaultOnion().Clear();
    ui_forget_selections();  // the controller does this when a room ends, but sleeps in a pause
    if (!open_screen("mm_root.ui", root_layer))
        return;
    uiInputButtonConsume(*uiLayerGetRoot(key(root_layer)), key("pause"));  // this press has opened the menu
    if (shared.get("difficulty_post_prologue").truthy()) {
        replace_element(root_layer, "main frame", "mm_difficulty_simple.ui");
        open_screen("modal_prologue_complete.ui", "prologue_complete");
    } else {
        replace_element(root_layer, "main frame", "mm_sidebar.ui");
        replace_element(root_layer, "sidebar frame", sidebar);
    }
}

void main_menu::open_pending_questions()
{
    // The other questions lie above this one. Without a store nothing could be shared, so nobody is asked.
    if (!pause_role_ && platform_ready() && db_read_ext("shared settings", "Game analytics", "pop_up", true).truthy())
        open_screen("modal_data_collection.ui", "data collection");
    conflict_ = database_cloud_conflict();
    ask_about_cloud();
    const std::string version = game_version();
    if (db_read_ext("local settings", "game_version", "version", version).text() != version)
        open_screen("modal_update.ui", "game update");
}

void main_menu::ask_about_cloud()
{
    if (conflict_ == cloud_conflict::none || pause_role_)
        return;
    uiGetData().set("cloud_conflict", static_cast<int>(conflict_));
    open_screen("modal_cloud_conflict.ui", "cloud conflict");
}

void main_menu::record_version()
{
    const db_batch batch;
    db_write_ext("local settings", "game_version", "version", game_version());
    record_cloud();
}

// Stores whether the cloud is in use. If it isn't, the next start that finds it asks the player which saves to keep.
void main_menu::record_cloud()
{
    if (database_cloud_conflict() == cloud_conflict::none)
        db_write_ext("local settings", "cloud", "using_cloud", db_cloud_enabled());
}

// Shows the news as soon as the menu has faded in far enough.
void main_menu::on_timer(int)
{
    if (uiGetData().get("difficulty_post_prologue").truthy())
        return;
    if (black_overlay_alpha_ < dark_for_news)
        replace_element(root_layer, "mm news", "mm_news.ui");
    else
        set_timer(0, 1);
}

void main_menu::on_step()
{
    if (keybind_active()) {
        keybind_update();
        ui_swallow_held_input();
    } else if (black_overlay_alpha_ <= dark_for_input && game_in_focus()) {
        ui_handle_input();
    }
    play_music();
    uiDefaultOnion().Step();
    if (pause_role_)
        return;  // a paused game goes on with the saves that it has loaded
    look_at_saves();
    look_at_test_room_keys();
}

void main_menu::play_music()
{
    if (sound_group_loaded("main") && !is_playing(music_))
        music_ = play_sound(sound_by_name("snd_main_menu"), music_priority, true);
}

// Shows the saves anew when others have come from the cloud, and when the player comes back to the window, as the files may
// have changed meanwhile.
void main_menu::look_at_saves()
{
    // A slow login may end while the menu is open.
    const bool came = !std::exchange(cloud_enabled_, db_cloud_enabled()) && cloud_enabled_;
    if (came && db_cloud_awaits_sync())
        db_cloud_sync_all();
    const bool syncing = db_cloud_sync_in_progress();
    if (syncing)
        db_cloud_sync_step();
    const cloud_conflict before = std::exchange(conflict_, database_cloud_conflict());
    const bool came_back = !std::exchange(window_focused_, game_in_focus()) && window_focused_;
    if (before != conflict_ || (syncing && db_cloud_sync_is_done())) {
        take_synced_saves();
    } else if (came_back) {
        mm_init_slot_metadata();
        show_saves();
    }
    if (before == cloud_conflict::none)
        ask_about_cloud();
}

void main_menu::take_synced_saves()
{
    record_cloud();
    load_slot();  // but not the slot's difficulty, because the player may be choosing that of a new game
    gamedata_build_languages();
    ui_retranslate_open_screens();
    show_saves();
}

void main_menu::show_saves()
{
    uiClassRoot* const root = uiLayerGetRoot(key(root_layer));
    const bool offers_saves = uiFindRelaxed(root, "continue") != nullptr;
    const value lit = root && root->hover ? value(root->hover->identifier) : value();  // where a gamepad's selection stays
    if (uiFindRelaxed(root, "saveslot frame")) {
        uiGetData().set("kept_line", lit);
        replace_element(root_layer, "sidebar frame", "mm_sidebar_saveslots.ui");
    } else if (uiFindRelaxed(root, "new game") && offers_saves != most_recent_save().has_value()) {
        uiGetData().set("menu_line", lit);
        replace_element(root_layer, "sidebar frame", "mm_sidebar_main.ui");
    }
}

void main_menu::look_at_test_room_keys()
{
    if (!general_debug() || !key_held(keys::control) || !key_pressed(keys::f1 + 4))
        return;
    saveslot_assign(1);
    saveslot_open_selected();
    saveslot_reload();
    inventory_handle_pre_raid_backup(true);
    inventory_set_target_db_to_raid();
    uiDefaultOnion().Clear();
    go_to_room(test_room);
}

void main_menu::on_end_step()
{
    black_overlay_alpha_ = std::max(0.0, black_overlay_alpha_ - 0.02);
    screenshot_handle();
    surface_cache_prune();
    uiDefaultOnion().StepNewLayers();
}

void main_menu::on_gui_draw() const
{
    clear_target(black);
    uiDefaultOnion().Draw();
}

void main_menu::on_gui_end() const
{
    if (black_overlay_alpha_ > 0) {
        const draw_scope scope;
        drawing().colour = black;
        drawing().alpha = black_overlay_alpha_;
        draw_rectangle(0, 0, gui_size().x, gui_size().y);
    }
    if (!uiPointerIsDirectional()) {
        const point pointer = mouse_gui(gui_size().x, gui_size().y);
        draw_sprite("s_menu_cursor", 0, pointer, 4, 4);
    }
}

void main_menu::on_game_end() { analytics_game_quits(); }

void main_menu::on_clean_up()
{
    hold_depth_pictures(false);
    if (!pause_role_) {
        db_cloud_sync_stop();
        gamedata_build_languages();  // the language may have come from the cloud, though the sync wasn't over
    }
    stop_sound(music_);
    uiDefaultOnion().LayerDelete(key(root_layer));
}
