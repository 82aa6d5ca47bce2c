#include "game/controller.h"

#include "ai/ai_world.h"
#include "core/random.h"
#include "crafting/crafting.h"
#include "devtools/debug_menu.h"
#include "devtools/screenshots.h"
#include "dialogue/end_game.h"
#include "dialogue/speakers.h"
#include "dialogue/story_actions.h"
#include "engine/camera.h"
#include "engine/draw.h"
#include "engine/input.h"
#include "engine/layers.h"
#include "engine/paths.h"
#include "engine/presentation.h"
#include "engine/rooms.h"
#include "environment/radio.h"
#include "foundation/language.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/debug_mode.h"
#include "game/hub_savers.h"
#include "game/loading_tips.h"
#include "game/location.h"
#include "game/pause.h"
#include "game/player_upkeep.h"
#include "game/raid_result.h"
#include "game/raid_tally.h"
#include "game/save_slots.h"
#include "game_ui/data_store.h"
#include "game_ui/hud.h"
#include "game_ui/input_mapping.h"
#include "items/loot_drawing.h"
#include "player/gamepad.h"
#include "player/local_player.h"
#include "progression/achievements.h"
#include "progression/experience.h"
#include "progression/progress.h"
#include "progression/skill_factors.h"
#include "progression/statistics.h"
#include "quests/daily_quests.h"
#include "quests/factions.h"
#include "quests/quest_state.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int achievement_update_rate = 180;
constexpr double drawing_depth = -15960;

void run_once(std::vector<std::function<void()>>& queue)
{
    for (const auto& body : std::exchange(queue, {}))
        body();
}

void choose_seed()
{
    map_seed() = static_cast<std::uint32_t>(game_random().whole(0, 0xffffffff));
    trace("Map seed chosen = ", map_seed());
    game_random().seed(map_seed());
}

}

controller* the_controller()
{
    static constinit kind_ref kind{"controller"};
    return dynamic_cast<controller*>(first(kind, who::asleep_too));
}

// A mod's room has no slot of its own.
void controller::fall_back_to_first_slot()
{
    if (is_in_hub_or_in_raid() || current_room_name() == test_room || slot_selected() == 1)
        return;
    trace("Warning! Resetting save slot to slot 1");
    saveslot_assign(1);
    saveslot_open_selected();
}

void controller::on_create()
{
    fall_back_to_first_slot();
    if (!raid_map())
        choose_seed();
    load_slot();
    db_clear("all loot");                          // the containers of an earlier raid
    uiDefaultOnion().Clear();

    const int columns = static_cast<int>(room_width() / 16), rows = static_cast<int>(room_height() / 16);
    create_room_path_grid();
    grid_motion = grid<std::int8_t>(columns, rows, 0);
    debris_decal_map.emplace(room_width(), room_height());
    prices = service_prices_now();
    raid_tally_begin();
    suggerimento_text = loading_tips(last_input_keyboard(), is_steamdeck());
    debug_spawner_initialize();
    crafting_initialize();
    db_soft_saves_begin();

    if (!is_in_raid())                             // there the map arms it when it stands
        set_timer(timer_motion_grid, is_in_hub() ? 1 : 10);
    set_timer(timer_quest_items, 60);
    set_timer(timer_air_drop, 9000 + 9000 * static_cast<double>(game_random().whole(1, 4)));
    set_timer(timer_culling, 15);
    set_timer(timer_periodic_spawns, 600);
    set_timer(timer_deferred_saves, 200);
}

// Later ones build on earlier ones: daily quests on level, quests and factions; factors on skills and base.
void controller::load_slot()
{
    experience_load();
    quest_load();
    faction_load();
    radio_load();
    generate_dailies();
    load_unique_action();
    lista_text();
    lista_skill();
    lista_skill_2();
    skills_load();
    lista_base();
    lista_skill_factor();
    lista_craft();
    lista_npc_text();
    quest_line_update();
    load_end_game_choice();
    stat_import(db_read_ext("general", "Statistics", "data"));
    if (is_in_hub() && db_read_ext("general", "Christman", "lights built").truthy())
        show_layer("Natale_luci", true);
}

void controller::on_begin_step()
{
    ai_world_begin_step();
    record& shared = uiGetData();
    shared.set("quickmove_menu_wasopen", shared.get("quickmove_menu_wasopen").number() - 1);
    if (player_exists_local())
        rate_player();
}

void controller::rate_player()
{
    status_state_now = player_rate_statuses();
    lista_skill_factor();
    for (int status = 0; status < player_status_count; ++status)
        if (const int factor = status_of(player_status(status)).factor; factor >= 0)
            sk_k_add(factor, status_effect(player_status(status), status_state_now[status]));
    player_suffer_radiation(status_state_now[static_cast<int>(player_status::radiation)]);
    player_check_weight();
}

void controller::on_step()
{
    depth = drawing_depth;
    ui_handle_input();
    record& shared = uiGetData();
    shared.set("tooltip_open", false);
    uiDefaultOnion().Step();
    if (shared.get("end_game_credits_finish_requested").truthy()) {
        shared.set("end_game_credits_finish_requested", false);
        end_game_finish_credits();
    }
    run_once(function_queue_step);
    player_follow_local(*this);
    if (!player_exists_local())
        return;
    look_at_debug_keys();
    if (settings_get(setting::show_quickbar))
        fade_quickbar();
    check_level();
}

void controller::look_at_debug_keys()
{
    if (key_held(keys::control) && key_held(keys::alt) && key_pressed('P')) {
        general_debug() = !general_debug();
        if (!general_debug()) {
            debug_menu_close();
            debug_menu_reset_flags();
        }
    }
    if (key_pressed(keys::f1 + 10))
        show_frame_rate(!frame_rate_shown());
}

// It makes way for the aim.
void controller::fade_quickbar()
{
    const rectangle view = camera_view();
    const rectangle bar{view.left + 120, view.bottom - 30, view.left + 360, view.bottom + 30};
    show_quickbar_alpha = std::clamp(show_quickbar_alpha + (mouse_over_hud(bar) ? -0.1 : 0.1), 0.0, 1.0);
}

void controller::on_end_step()
{
    screenshot_handle();
    surface_cache_prune();
    if (++achievement_update_timer_ > achievement_update_rate) {
        achievement_update_timer_ = 0;
        achievement_step();
    }
    const instance* player = find_instance(player_get_local());
    if (player && is_in_raid() && raid_is_playable())
        ai_roaming_step(player->position());
    if (player_wants_pause() && !uiDefaultOnion().HasInputReceiver()) {
        uiGetData().set("reward_item", value());
        game_pause();
    }
    offer_difficulty_after_prologue();
    run_once(function_queue_end_step);
    can_pause = true;
}

// Also by turning to another window.
bool controller::player_wants_pause()
{
    const bool turned_away = std::exchange(focused_, game_in_focus()) && !focused_;
    return key_pressed(keys::escape) || gamepad_get(gamepad_input::start).pressed
        || (turned_away && settings_get(setting::lost_focus_pause));
}

void controller::offer_difficulty_after_prologue()
{
    static constinit kind_ref result{"exit_screen"};
    if (game_is_paused() || !is_in_hub() || !can_pause || exists(result) || !take_difficulty_after_prologue())
        return;
    uiGetData().set("difficulty_post_prologue", true);
    game_pause();
}

void controller::on_gui_draw()
{
    {
        const gui_scope hud(480, 270);
        raid_hud_draw();
    }
    uiDefaultOnion().Draw();
}

void controller::on_room_end()
{
    save_exp();
    ui_forget_selections();
    if (general_debug())
        language_dump_missing();
}

void controller::on_clean_up()
{
    db_soft_saves_end();
    remove_room_path_grid();
}
