/*
 * Runs the game headless and plays it by feeding input events and stepping frames. The constructor
 * directs saves to a fresh folder, starts devices and game, and waits for the menu; the destructor
 * takes all this down and deletes the folder. In between, callers move to a place with enter or
 * go_to, then point, click and press, and after each event some frames pass so that the game can
 * take it in. Elements are looked up in the top layer alone, so an answer holds for the screen
 * that is open at that moment.
 */
#include "menu_stage.h"

#include "core/files.h"
#include "core/log.h"
#include "engine/devices.h"
#include "engine/frame.h"
#include "engine/input_feed.h"
#include "engine/rooms.h"
#include "engine/window.h"
#include "foundation/save_database.h"
#include "foundation/save_files.h"
#include "game/location.h"
#include "game/pause.h"
#include "game/save_slots.h"
#include "game/start_up.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "ui/state.h"

#include <filesystem>

namespace {

constexpr int longest_way = 3000;                  // frames

std::string new_folder()
{
    // mkdtemp writes over the six X in the buffer it is given, so the path has to be a string that
    // can be changed.
    std::string name = (std::filesystem::temp_directory_path() / "morvast_stage_XXXXXX").string();
    return mkdtemp(name.data());
}

}

menu_stage::menu_stage() : saves_(new_folder())
{
    // Has to come before start_up_game, so that the start already finds its saves in the empty
    // folder.
    set_file_root(file_root::save, saves_ + "/");
    set_log_echo(false);
    // The listener holds this object's address, which is why the destructor has to take it off
    // again.
    set_log_listener([this](const std::string& line) { complaints.push_back(line); });
    if (window_mode() != display_mode::headless)
        open_window({.mode = display_mode::headless});
    start_up_devices(sound_output::silent);
    feed_pad(0, true);
    set_drawing(false);
    start_up_game();
    until("the menu", is_in_menu);
    set_drawing(true);
    enter(tour_start::menu);
}

menu_stage::~menu_stage()
{
    // The game goes before the devices it runs on. The listener stays until both are down, so
    // their last lines are still gathered, and the folder is deleted when the game no longer uses
    // it.
    shut_down_game();
    shut_down_devices();
    set_log_listener({});
    set_log_echo(true);
    std::filesystem::remove_all(saves_);
}

void menu_stage::save_game(int slot, double seconds_played)
{
    aggiorna_save_slot(slot);
    db_load("shared");
    db_clear("shared");
    // The write names no database of its own, so it depends on the db_open before it.
    db_open("general");
    db_write("Real time played", "seconds", seconds_played);
    db_close();
}

void menu_stage::enter(tour_start place)
{
    if (place == tour_start::menu) {
        go_to_room(menu_room);
        return frames(60);                         // out of the dark that follows the boot
    }
    saveslot_assign(3);
    saveslot_new();
    until("the bunker", is_in_hub);
    frames(10);
    // A pause and the end of the prologue take the same way here and differ in this flag alone. It
    // is set before game_pause, so that it is there when the pause begins.
    uiGetData().set("difficulty_post_prologue", place == tour_start::prologue_done);
    game_pause();
    frames(2);
}

void menu_stage::go_to(const tour_stop& stop)
{
    enter(stop.from);
    for (const char* step : stop.clicks)
        click(step);
    if (stop.screen)
        uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/" + std::string(stop.screen), key(stop.screen));
    frames(2);
}

void menu_stage::until(const char* place, bool (*arrived)())
{
    // Arrival is tested before the limit: a place already reached costs no frame, and one reached
    // on the 3000th step still counts.
    for (int frame = 0; !arrived(); ++frame) {
        if (frame == longest_way)
            trace_error("The game never came to ", place);
        step_frame();
    }
}

void menu_stage::frames(int count)
{
    while (count--)
        step_frame();
}

uiClassCommon* menu_stage::find(std::string_view identifier) const
{
    const uiClassOnionLayer* top = uiDefaultOnion().GetTopLayer();
    // Null without a top layer, so callers have to test the answer as point_at does.
    return top ? uiFindRelaxed(top->root.get(), value(identifier)) : nullptr;
}

std::string menu_stage::hovered() const
{
    const uiClassOnionLayer* top = uiDefaultOnion().GetTopLayer();
    const uiClassCommon* element = top ? top->root->hover.get() : nullptr;
    return element ? std::string(element->identifier.text()) : "";
}

void menu_stage::point_at(std::string_view identifier)
{
    const uiClassCommon* element = find(identifier);
    if (!element)
        trace_error("No \"", identifier, "\" on the top screen");
    const rectangle picture = picture_rectangle();
    const point at = element->world.centre();
    feed_pointer({picture.left + 1, picture.top + 1});             // a mouse that moves is in use
    frames(2);
    // Screens are laid out in 1920 by 1080 and scaled to the picture: if that is 960 wide and
    // starts at 100, an element at x 480 is pointed at with 100 + 480 * 960 / 1920 = 340.
    feed_pointer({picture.left + at.x * picture.width() / 1920, picture.top + at.y * picture.height() / 1080});
    frames(2);
}

void menu_stage::click(std::string_view identifier)
{
    point_at(identifier);
    // Press and release get frames of their own, or the game could miss that the button was ever
    // down.
    for (const bool down : {true, false}) {
        feed_button(buttons::left, down);
        frames(2);
    }
}

void menu_stage::push(int dx, int dy)
{
    // Sideways wins over up and down: (1, 1) goes right. (0, 0) goes up.
    const pad_button button = dx > 0 ? pad_button::right : dx < 0 ? pad_button::left : dy > 0 ? pad_button::down : pad_button::up;
    for (const bool down : {true, false}) {
        feed_pad_button(0, button, down);
        frames(2);
    }
}

void menu_stage::press(char name)
{
    // Whatever is neither A nor B, a small letter too, becomes Start.
    const pad_button button = name == 'A' ? pad_button::south : name == 'B' ? pad_button::east : pad_button::start;
    for (const bool down : {true, false}) {
        feed_pad_button(0, button, down);
        frames(2);
    }
}

void menu_stage::tap_key(int key)
{
    for (const bool down : {true, false}) {
        feed_key(key, down);
        frames(2);
    }
}
