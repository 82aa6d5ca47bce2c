/*
 * Drives the shared work of a frame in a played room. The begin step rates the player's statuses,
 * the step runs the screens and queued functions, and the end step handles pausing and the offer
 * of a difficulty. The steps share can_pause: on_step withdraws it while a screen takes input, and
 * on_end_step gives it back last. Drawing is handed on to the raid HUD and the screen layers.
 */
#include "game/controller.h"

#include "ai/core/ai_world.h"
#include "ai/roaming/roaming.h"
#include "crafting/crafting_modes.h"
#include "devtools/debug_menu.h"
#include "devtools/debug_spawner.h"
#include "devtools/debug_switches.h"
#include "devtools/screenshots.h"
#include "dialogue/end_game.h"
#include "dialogue/service_prices.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/presentation.h"
#include "engine/input/input.h"
#include "engine/space/paths.h"
#include "engine/world/camera.h"
#include "engine/world/layers.h"
#include "engine/world/rooms.h"
#include "environment/time/restock.h"
#include "environment/time/time_played.h"
#include "foundation/language.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/culling.h"
#include "game/menu/pause.h"
#include "game/raid/loading_tips.h"
#include "game/raid/raid_result.h"
#include "game/saves/slot_loading.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/data_store.h"
#include "game_ui/hud/raid_hud.h"
#include "game_ui/input_mapping.h"
#include "game_ui/inventory/action_prompts.h"
#include "game_ui/inventory/item.h"
#include "items/loot_drawing.h"
#include "npc/off_screen.h"
#include "online/analytics.h"
#include "player/input/gamepad.h"
#include "player/local_player.h"
#include "player/player_upkeep.h"
#include "progression/achievements.h"
#include "progression/experience.h"
#include "progression/skill_factors.h"
#include "quests/quest_dialogue.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "world/debug_mode.h"
#include "world/families.h"
#include "world/location.h"
#include "world/room_time.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <utility>

namespace {

constexpr double drawing_depth = -15960;

// Empties the queue before the first body runs. A body may therefore add to the same queue without
// disturbing the loop, and what it adds waits for the next call.
void run_once(std::vector<std::function<void()>>& queue)
{
    for (const auto& body : std::exchange(queue, {}))
        body();
}

}

controller* the_controller() { return first_as<controller>(family::controller, who::asleep_too); }

void controller::on_create()
{
    prepare_played_room();  // a mod's room has not done it yet
    if (is_in_hub() && db_read_ext("general", "Christman", "lights built").truthy())
        show_layer("Natale_luci", true);
    // While a difficulty is still to be chosen in the hub, the prices wait too;
    // offer_difficulty_after_prologue settles them later.
    awaits_difficulty_ = is_in_hub() && difficulty_awaits_choice();
    if (!awaits_difficulty_)
        service_prices_now();  // settles them, before the player can change the difficulty
    uiDefaultOnion().Clear();

    constexpr double cell = path_grid::cell_size;
    create_room_path_grid();
    // One cell for each whole path cell. The casts cut off a remainder at the right and lower
    // edges.
    this_room().grid_motion = grid<std::int8_t>(int(room_width() / cell), int(room_height() / cell), 0, -1);
    this_room().debris_decal_map.emplace(room_width(), room_height());
    suggerimento_text = loading_tips(last_input_keyboard(), is_steamdeck());
    debug_spawner_initialize();
    crafting_initialize();
    arm_timers();
}

void controller::on_begin_step()
{
    room_time_step();
    ai_world_begin_step();
    record& shared = uiGetData();
    // Loses one every frame and isn't stopped at zero here, so it runs on into negative numbers.
    shared.set("quickmove_menu_wasopen", shared.get("quickmove_menu_wasopen").number() - 1);
    if (player_exists_local())
        rate_player();
}

// Stores the new levels through the reference first, because the factors and the radiation below
// are worked out from them. A status without a factor adds nothing in the loop.
void controller::rate_player()
{
    status_levels& status_state_now = player_status_levels();
    status_state_now = player_rate_statuses();
    lista_skill_factor();
    for (int status = 0; status < player_status_count; ++status)
        if (const auto factor = status_of(player_status(status)).factor)
            sk_k_add(*factor, status_effect(player_status(status), status_state_now[status]));
    player_suffer_radiation(status_state_now[static_cast<int>(player_status::radiation)]);
    player_check_weight();
}

void controller::on_step()
{
    depth = drawing_depth;
    // Has to be asked before the layers step. A screen that closes itself in Step would no longer
    // be found afterwards, and its key could count a second time.
    if (uiDefaultOnion().HasInputReceiver())
        this_room().can_pause = false;  // the Escape that closes a screen does nothing else
    ui_handle_input();
    record& shared = uiGetData();
    shared.set("tooltip_open", false);
    action_prompts_begin_frame();
    uiDefaultOnion().Step();
    // The request is cleared before it is carried out, so one request finishes the credits once.
    if (shared.get("end_game_credits_finish_requested").truthy()) {
        shared.set("end_game_credits_finish_requested", false);
        end_game_finish_credits();
    }
    // Runs after the screens, so that what they queue in Step is done in the same frame.
    run_once(this_room().function_queue_step);
    time_played_advance();
    time_restock_if_forced();
    // This controller's position is the centre of the active area, both below and in the culling,
    // so it follows the player before either uses it.
    player_follow_local(*this);
    if (!player_exists_local())
        return;
    if (raid_is_playable())
        npc_off_screen_step(active_area_around(position()));
    look_at_debug_keys();
    if (settings_get(setting::show_quickbar))
        fade_quickbar();
    check_level();
}

void controller::look_at_debug_keys()
{
    // Ctrl+Alt+P switches debug mode. Switching it off also closes the menu and resets its flags,
    // so that no debug setting from there outlives the mode.
    if (key_held(keys::control) && key_held(keys::alt) && key_pressed('P')) {
        general_debug() = !general_debug();
        if (!general_debug()) {
            debug_menu_close();
            debug_menu_reset_flags();
        }
    }
    // Ten keys after F1, which is F11. It works outside debug mode as well.
    if (key_pressed(keys::f1 + 10))
        show_frame_rate(!frame_rate_shown());
}

// The quickbar fades while the pointer is over it.
void controller::fade_quickbar()
{
    const rectangle view = camera_view();
    const rectangle bar{view.left + 120, view.bottom - 30, view.left + 360, view.bottom + 30};
    // Moves by 0.1 a frame, so a full fade takes about ten frames. The clamp keeps the value from
    // 0 to 1 however long the pointer stays or is away.
    this_room().show_quickbar_alpha = std::clamp(this_room().show_quickbar_alpha + (mouse_over_hud(bar) ? -0.1 : 0.1), 0.0, 1.0);
}

// The order matters towards the end: queued functions, then the pause, then the offer of a
// difficulty, which reads can_pause, and only then can_pause is set for the next frame.
void controller::on_end_step()
{
    screenshot_handle();
    ui_item_drag_skip_placement() = false;
    surface_cache_prune();
    raid_hud_step();
    achievement_step();
    const instance* player = find_instance(player_get_local());
    if (debug_switches().roaming_enabled && player && is_in_raid() && raid_is_playable())
        ai_roaming_step(player->position());
    // Before a pause, or the instances that a door wakes would stay awake under the menu.
    run_once(this_room().function_queue_end_step);
    const bool wants_pause = key_pressed(keys::escape) || gamepad_get(gamepad_input::start).pressed;
    // A screen that takes input keeps Escape and Start for itself.
    if (wants_pause && !uiDefaultOnion().HasInputReceiver()) {
        npc_dialogue_forget_reward();
        game_pause();
    }
    offer_difficulty_after_prologue();
    uiDefaultOnion().StepNewLayers();
    this_room().can_pause = true;
}

void controller::offer_difficulty_after_prologue()
{
    // The offer waits for a frame in which no pause, input screen or exit screen is in the way.
    if (!awaits_difficulty_ || game_is_paused() || !this_room().can_pause || exists(family::exit_screen))
        return;
    // Passes here twice. The first time the flag is false, so the offer is marked as made and the
    // game pauses. The next time the game is running again, the flag is true, and the prices are
    // settled with the chosen difficulty.
    if (std::exchange(offered_difficulty_, true)) {  // only the choice ends that pause
        awaits_difficulty_ = false;
        service_prices_now();
        return difficulty_was_chosen();
    }
    uiGetData().set("difficulty_post_prologue", true);
    game_pause();
}

void controller::on_draw() const { raid_hud_draw_room(); }

void controller::on_gui_draw() const
{
    // The order of the calls is the order of stacking: the screens cover the first part of the
    // HUD, and the prompts and the second part cover the screens.
    raid_hud_draw_under_screens();
    uiDefaultOnion().Draw();
    action_prompts_draw();
    raid_hud_draw_over_screens();
}

void controller::on_room_end()
{
    save_exp();
    ui_forget_selections();
    if (general_debug())
        language_dump_missing();
}

void controller::on_game_end() { analytics_game_quits(); }

// The path grid that on_create made for this room goes with it.
void controller::on_clean_up()
{
    db_soft_saves_end();
    remove_room_path_grid();
}
