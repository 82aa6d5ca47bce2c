/*
 * Holds the table of menu screens and the steps that bring the game to a known place. Going to a
 * stop means going to its starting place, making its clicks in order and, where it names a screen,
 * laying that on top. The starting place is always entered afresh, through the menu room or a new
 * game, so a stop needs no tidying up by the one before. go_on_raid instead takes the game as it
 * stands, and its callers first bring it to the bunker and resume it.
 */
#include "tour.h"

#include "core/log.h"
#include "engine/world/rooms.h"
#include "foundation/save_files.h"
#include "game/menu/pause.h"
#include "game/raid/departure.h"
#include "game/saves/save_slots.h"
#include "player/player.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "world/location.h"
#include "worldgen/map_generator.h"

// The table is static, so the span stays valid after the return. Each click is made on the screen
// that the one before has left open: new game and then slot 1 lead to the question with yes. The
// stops that click slot 3 stand before those that start from a pause, because a pause begins a
// game in that slot.
std::span<const tour_stop> menu_tour()
{
    // clang-format off
    static const tour_stop stops[] = {
        {"title", {}, "new game"},
        {"load", {"load"}, "slot 2"},
        {"new_game_slot", {"new game"}, "slot 3"},
        {"overwrite", {"new game", "slot 1"}, "yes"},
        {"language", {"language"}, "russian"},
        {"settings_sound", {"settings"}, "radiation volume"},
        {"settings_graphics", {"settings", "menu.settings.graphics"}, "resolution"},
        {"settings_game", {"settings", "menu.settings.game"}, "auto_switch_ammo"},
        {"settings_controls", {"settings", "menu.settings.controls"}, "key 3"},
        {"new_game", {"new game", "slot 3"}, "survivor"},
        {"difficulty", {"new game", "slot 3", "custom"}, "pro_min_carry_weight"},
        {"help", {"help"}, "help.armour"},
        {"mods", {"mods"}, "reload"},
        {"credits", {"credits"}, "back"},
        {"pause", {}, "settings", tour_start::pause},
        {"pause_difficulty", {"difficulty"}, "custom", tour_start::pause},
        {"pause_preset", {"difficulty", "custom", "difficulty.page.enemies", "smart_ai", "back", "survivor"}, "yes", tour_start::pause},
        {"pause_modifiers", {"difficulty", "custom", "difficulty.page.death"}, "hardcore_perma_death", tour_start::pause},
        {"leave_hunt", {}, "yes", tour_start::pause, "modal_leave_hunt.ui"},
        {"cloud_conflict", {}, "keep", tour_start::menu, "modal_cloud_conflict.ui"},
        {"update", {}, "continue", tour_start::menu, "modal_update.ui"},
        {"survey", {}, "open", tour_start::menu, "modal_exit_survey.ui"},
        {"sequel", {}, "exit", tour_start::menu, "modal_mv2_exit.ui"},
        {"prologue_complete", {}, "continue", tour_start::prologue_done},
        {"prologue_difficulty", {"continue"}, "survivor", tour_start::prologue_done},
    };
    // clang-format on
    return stops;
}

void go_to(running_game& game, tour_start place)
{
    if (place == tour_start::menu) {
        go_to_room(menu_room);
        return game.step(60);  // out of the dark that follows the boot
    }
    saveslot_assign(3);
    saveslot_new();
    if (!game.reach(hub_room))
        trace_error("The game never came to the bunker");
    game.step(10);
    // The leave_hunt stop lays its question on top directly, without choosing this menu entry, so
    // the entry is filled in by hand.
    uiGetData().set("leave_hunt_by", "menu.exit_to_menu");
    // All that tells the end of the prologue from a plain pause, and set before game_pause for
    // that reason.
    uiGetData().set("difficulty_post_prologue", place == tour_start::prologue_done);
    game_pause();
    game.step(2);
}

void go_to(running_game& game, const tour_stop& stop)
{
    go_to(game, stop.from);
    // Stops at the first name that is not there and reports it, as the later clicks count on the
    // screen it would have opened.
    for (const char* name : stop.clicks)
        if (!game.choose(name))
            trace_error("No \"", name, "\" on the top screen");
    // After the clicks, so that nothing they open can cover it.
    if (stop.screen)
        uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/" + std::string(stop.screen), key(stop.screen));
    game.step(2);
}

void go_on_raid(running_game& game)
{
    go_to_map(area_id::forest);
    // The generator has to be waiting for the player before space is pressed, or the key would
    // come too early to send him on. The second press, five frames after the raid is playable, is
    // a separate one.
    game.until([] { return raid_map() && raid_map()->state == map_generator::waiting_for_player; });
    game.press(keys::space);
    game.until(raid_is_playable);
    game.step(5);
    game.press(keys::space);  // skips the ride
    game.until([] { return player_local_state_is(player_state::move); }, 3000);
}

// The time is in seconds: 3900 stands for one hour and five minutes, 45000 for twelve and a half
// hours.
void save_played_game(int slot, double seconds)
{
    aggiorna_save_slot(slot);
    db_load("shared");
    db_clear("shared");
    db_write_ext("general", "Real time played", "seconds", seconds);
}
