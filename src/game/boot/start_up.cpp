/*
 * Brings the game up and takes it down again. The platform starts first, then the steps run in the
 * order of their table, and the last one enters the boot room, where the boot screen carries on.
 * Later steps build on earlier ones, so their order matters.
 */
#include "game/boot/start_up.h"

#include "core/lifetime.h"
#include "engine/audio/audio.h"
#include "engine/graphics/sprites.h"
#include "engine/system/window.h"
#include "engine/text/fonts.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "foundation/callback_queue.h"
#include "foundation/difficulty.h"
#include "foundation/game_databases.h"
#include "foundation/language.h"
#include "foundation/player_messages.h"
#include "foundation/settings.h"
#include "game/folders.h"
#include "game/menu/leaving.h"
#include "game/raid/departure.h"
#include "game/raid/raid_result.h"
#include "game/rooms.h"
#include "game/saves/save_slots.h"
#include "game_ui/message_box.h"
#include "game_ui/screen_host.h"
#include "ui/state.h"
#include "world/kind_register.h"
#include "world/location.h"
#include "world/room_exits.h"
#include "world/seeds.h"

namespace {

void start_up_sounds() { load_sound_list("sounds/sounds.json"); }

void start_up_foundation()
{
    db_init();  // the saves lie in the account's folder, so the platform has to be started already
    settings_start_up();
    language_start_up();
    set_player_message_box([](const std::string& text) { draw_text_with_box(text); });
}

// The data that screens share is one record, which also holds some of the player's choices.
void start_up_choices()
{
    // Both calls get the same record, so the choices end up beside the data of the screens.
    const ref<record> shared(&uiGetData());
    difficulty_start_up(shared);
    save_slots_start_up(shared);
}

void start_up_rooms()
{
    start_up_world();
    // Empties both registers before they are filled, so that a second start in the same process
    // doesn't meet old entries.
    forget_kinds();
    forget_rooms();
    register_kinds(game_folders());
    register_rooms();
    the_exits() = {go_to_map, end_raid};
    // Comes last, as the room and its kinds have to be registered first.
    go_to_room(boot_room);
}

// clang-format off
constexpr start_up_step steps[] = {
    {"sprites", [] { load_sprites(); }}, {"fonts", start_up_fonts}, {"sounds", start_up_sounds},
    {"saves and settings", start_up_foundation}, {"screens", start_up_screens}, {"choices", start_up_choices},
    {"tables of the game data", register_gamedata_usages}, {"kinds and rooms", start_up_rooms},
};
// clang-format on

}

// The span points to an array with static lifetime, so it stays valid for the caller.
std::span<const start_up_step> start_up_steps() { return steps; }

void start_up_game(platform_set_up platform)
{
    // Clears what an earlier run in this process left behind, before anything new is set up.
    drop_state(lifetime::run);
    seed_from_clock();
    platform_start_up(std::move(platform));
    for (const start_up_step& step : steps)
        step.body();
    every_frame(platform_pump);
    every_frame(callback_process);
    on_window_close([](close_request request) { request == close_request::by_hand ? game_close_by_hand() : game_close(); });
}

// Goes the opposite way to the start: the world ends first and the platform last.
void shut_down_game()
{
    shut_down_world();
    drop_state(lifetime::run);  // while the devices that it may hold are still there
    platform_shutdown();
}
