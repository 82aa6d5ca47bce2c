/*
 * Runs the whole game inside the calling process and plays it by feeding input and running frames.
 * The constructor prepares the environment, the log listener and a temporary save area before it
 * starts the game; a restart keeps that folder, so saves survive it. Fed input takes effect in the
 * frames run after it, which is why the functions that press something also step. Those that take
 * an element's name wait for it on the top layer, then turn its place into mouse points or into
 * pushes of the arrows or the pad.
 */
#include "running_game.h"

#include "core/files.h"
#include "core/log.h"
#include "engine/input/input_feed.h"
#include "engine/system/devices.h"
#include "engine/system/system.h"
#include "engine/world/frame.h"
#include "engine/world/instance.h"
#include "engine/world/rooms.h"
#include "foundation/save_files.h"
#include "game/boot/start_up.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/input_mapping.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "world/gamedata.h"
#include "world/location.h"

#include <stdlib.h>

#include <cmath>
#include <filesystem>

namespace {

constexpr int press_frames = 6;  // as long as a finger takes
constexpr rectangle screen{0, 0, 1920, 1080};

// mkdtemp writes the real name over the six X's in the string's own buffer, so the name has to be
// a mutable copy, and each game gets a folder to itself.
std::string new_folder()
{
    std::string name = (std::filesystem::temp_directory_path() / "morvast_game_XXXXXX").string();
    return mkdtemp(name.data());
}

uiClassRoot* top()
{
    const uiClassOnionLayer* layer = uiDefaultOnion().GetTopLayer();
    return layer ? layer->root.get() : nullptr;
}

uiClassCommon* lit() { return top() ? top()->hover.get() : nullptr; }

}

running_game::running_game(display_mode display) : display_(display), folder_(new_folder())
{
    setenv("MORVAST_SEED", "1", 0);            // unless the caller has chosen one
    setenv("SDL_NO_SIGNAL_HANDLERS", "1", 0);  // or Ctrl+C would only close the game's window, and the program go on
    set_log_echo(false);
    set_log_listener([this](const std::string& line) { log.push_back(line); });
    set_file_root(file_root::save, folder_ + "/");
    keep_shown_texts(true);
    start();
}

running_game::~running_game()
{
    // The game is shut down while the save folder and the log listener still exist, since it may
    // use both on the way out. The listener refers to this object and must be gone before it is.
    stop();
    gamedata_clear();  // other tests know nothing of the real items
    set_log_listener({});
    std::filesystem::remove_all(folder_);
}

void running_game::start()
{
    open_window({.mode = display_});
    if (display_ == display_mode::recorded)
        pretend_window({screen.right, screen.bottom});
    start_up_devices(sound_output::silent);
    feed_pad(0, true);
    start_up_game();
    step_frame();  // into the first room
}

void running_game::stop()
{
    shut_down_game();
    shut_down_devices();
    close_window();
}

void running_game::start_again()
{
    stop();
    start();
}

void running_game::step(int frames)
{
    while (frames-- > 0 && !game_has_ended())
        step_frame();
}

// Asks before the first frame and again after the last, so 0 frames merely tests the condition.
// `done` can be called more than once for the same frame and should change nothing.
bool running_game::until(const std::function<bool()>& done, int frames)
{
    while (!done() && frames-- > 0)
        step_frame();
    return done();
}

bool running_game::reach(const char* room, int frames)
{
    return until([=] { return current_room_name() == room; }, frames);
}

logo_screen* running_game::boot() const { return dynamic_cast<logo_screen*>(first(kind_by_name("logo_screen"))); }

bool running_game::waits_for_player()
{
    return until([this] { return boot() && boot()->phase == logo_screen::final_phase; });
}

void running_game::enter_menu()
{
    if (!waits_for_player())
        trace_error("The start never came to its end");
    press(keys::space);
    if (!reach(menu_room))
        trace_error("The game never came to the menu");
    step(30);  // out of the dark, in which it takes no input
}

void running_game::press(int key) { hold(key, press_frames); }
// The frame after the release lets the game see the key up, so that the next press counts as a new
// one. A press of 6 frames thus takes 7.
void running_game::hold(int key, int frames)
{
    feed_key(key, true);
    step(frames);
    feed_key(key, false);
    step();
}
void running_game::press(pad_button button)
{
    feed_pad_button(0, button, true);
    step(press_frames);
    feed_pad_button(0, button, false);
    step(2);
}

void running_game::point_at(point gui)
{
    feed_pointer(area_to_window({1, 1}, screen));  // only a mouse that moves is in use
    step(2);
    feed_pointer(area_to_window(gui, screen));
    step(2);
}

void running_game::aim_at(point room)
{
    move_cursor_room(room);
    step();
}

void running_game::wait_for_mouse()
{
    // Gives up quietly after 20 frames, so a click that follows is fed even if the mouse still
    // waits.
    until([] { return !ui_mouse_waits(); }, 20);
}

void running_game::click(point gui)
{
    point_at(gui);
    wait_for_mouse();
    feed_button(buttons::left, true);
    step(press_frames);
    feed_button(buttons::left, false);
    step(2);
}

void running_game::double_click(point gui)
{
    point_at(gui);
    wait_for_mouse();
    feed_button(buttons::left, true);
    // Down and up are fed with no frame between them, which makes the tap; the second press
    // follows 6 frames later.
    feed_button(buttons::left, false);
    step(press_frames);
    feed_button(buttons::left, true);
    step(20);
    feed_button(buttons::left, false);
    step(2);
}

uiClassCommon* running_game::find(const std::string& name) const { return top() ? uiFindRelaxed(top(), name) : nullptr; }
std::string running_game::hovered() const { return lit() ? std::string(lit()->identifier.text()) : ""; }

uiClassCommon* running_game::wait_for(const std::string& name)
{
    if (!until([&] { return find(name); }, 100))
        return nullptr;
    step(2);  // it stands where it belongs
    // Looked up afresh, because the element may have gone or been replaced during those two
    // frames. The result can still be null.
    return find(name);
}

bool running_game::point_at(const std::string& name)
{
    const uiClassCommon* wanted = wait_for(name);
    if (wanted)
        point_at(wanted->world.centre());
    return wanted;
}

bool running_game::choose(const std::string& name)
{
    const uiClassCommon* wanted = wait_for(name);
    if (wanted)
        click(wanted->world.centre());
    return wanted;
}

bool running_game::choose_by_pad(const std::string& name)
{
    using enum pad_button;
    return steer_to(name, std::array{left, right, up, down, south});
}

bool running_game::choose_by_arrows(const std::string& name)
{
    return steer_to(name, std::array<int, 5>{keys::left, keys::right, keys::up, keys::down, keys::enter});
}

// Steers by places on the screen: each round compares the lit element with the wanted one, pushes
// one step towards it, and confirms once they are the same. The array must hold left, right, up,
// down and confirm in that order, and its type picks the overload of press().
template <typename Button> bool running_game::steer_to(const std::string& name, const std::array<Button, 5>& controls)
{
    const auto [left, right, up, down, confirm] = controls;
    const uiClassCommon* wanted = wait_for(name);
    for (int pushes = 0; wanted && pushes < 40; ++pushes) {
        if (lit() == wanted) {
            press(confirm);
            return true;
        }
        // With nothing lit, {0, 1} makes the push go down.
        const point way = lit() ? wanted->world.centre() - lit()->world.centre() : point{0, 1};
        // Where the nearer way leads nowhere, the other one does, but not to what lies straight above or below.
        const bool upright = way.x == 0 || (std::abs(way.y) > std::abs(way.x)) != (pushes % 5 == 4);
        // While the way stays {300, 100}, four pushes go right and the fifth goes down; for {0,
        // -80} each goes up.
        press(upright ? (way.y > 0 ? down : up) : way.x > 0 ? right : left);
    }
    return false;
}

std::string running_game::file(const std::string& name) const { return read_file(db_path(name)).value_or(""); }
