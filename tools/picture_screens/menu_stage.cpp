#include "menu_stage.h"

#include "core/files.h"
#include "core/log.h"
#include "engine/devices.h"
#include "engine/draw.h"
#include "engine/frame.h"
#include "engine/input_feed.h"
#include "engine/instance.h"
#include "engine/rooms.h"
#include "engine/sprites.h"
#include "engine/window.h"
#include "foundation/difficulty.h"
#include "foundation/game_databases.h"
#include "foundation/language.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/save_slots.h"
#include "game_ui/input_mapping.h"
#include "game_ui/registrations.h"
#include "game_ui/screen_host.h"
#include "items/gamedata.h"
#include "items/gamedata_setup.h"
#include "items/item_definitions.h"
#include "platform/platform.h"
#include "player/gamepad_service.h"
#include "player/key_bindings.h"
#include "ui/building.h"
#include "ui/environment.h"
#include "ui/files.h"
#include "ui/layers.h"
#include "ui/state.h"

#include <filesystem>

namespace {

constexpr const char* screens = "ZU_vuvudad/ui/";
bool in_title_menu = true;

class menu_on_stage : public instance {
public:
    void on_step() override
    {
        if (keybind_active())
            return keybind_update();
        ui_handle_input();
        uiDefaultOnion().Step();
    }
    void on_draw() override {}
    void on_gui_draw() override
    {
        clear_target(black);
        uiDefaultOnion().Draw();
    }
};

constexpr kind_row kinds_on_stage[] = {
    {.name = "gamepad", .behaviour = class_of<gamepad>},
    {.name = "menu_on_stage", .behaviour = class_of<menu_on_stage>},
};

void start_up_content()
{
    load_sprites();
    start_up_fonts();
    load_sound_list("sounds/sounds.json");
    gamedata_start_up();
    gamedata_setup_start_up();
    items_start_up();
}

void start_up_options()
{
    platform_start_up();
    db_init();
    setup_save_databases();
    db_load("local settings");
    db_load("shared settings");
    settings_start_up();
    language_start_up();
}

void start_up_menu()
{
    start_up_screens();
    ui_initialize_debug_behaviours();
    ui_initialize_functions();
    uiAddFunction("IsMainMenu", [](arguments) -> value { return in_title_menu; });
    ui_initialize_constants_and_assets();
    ui_initialize_data_struct();
    const ref<record> shared(&uiGetData());
    difficulty_start_up(shared);
    save_slots_start_up(shared);
    gamedata_initialize_and_load();
    gamedata_build_languages();
}

}

menu_stage::menu_stage(int width, int height)
{
    std::string folder = (std::filesystem::temp_directory_path() / "morvast_stage_XXXXXX").string();
    saves_ = mkdtemp(folder.data());
    set_file_root(file_root::save, saves_ + "/");
    set_log_echo(false);
    set_log_listener([this](const std::string& line) { complaints.push_back(line); });
    if (window_mode() != display_mode::headless)
        open_window({.width = width, .height = height, .mode = display_mode::headless});
    set_window_size(width, height);
    start_up_devices(sound_output::silent);
    feed_pad(0, true);
    start_up_content();
    start_up_options();
    start_up_menu();
    forget_kinds();
    add_kinds(kinds_on_stage);
    forget_rooms();
    add_room({.name = "r_menu", .placed = {{"gamepad"}, {"menu_on_stage"}}});
    start_up_world();
    go_to_room("r_menu");
    step_frame();
}

menu_stage::~menu_stage()
{
    set_log_listener({});
    set_log_echo(true);
    std::filesystem::remove_all(saves_);
}

void menu_stage::open(bool paused)
{
    in_title_menu = !paused;
    mm_init_slot_metadata();
    const std::string sidebar = std::string(screens) + (paused ? "mm_sidebar_pause.ui" : "mm_sidebar_main.ui");
    uiGetData().set("start_sidebar_path", sidebar);
    uiDefaultOnion().Clear();
    uiDefaultOnion().LayerAddTop(std::string(screens) + "mm_root.ui", key("root"));
    uiClassRoot* root = uiLayerGetRoot(key("root"));
    uiFind(root, "main frame").ReplaceFromFile(std::string(screens) + "mm_sidebar.ui");
    uiFind(root, "sidebar frame").ReplaceFromFile(sidebar);
    uiFind(root, "mm news").ReplaceFromFile(std::string(screens) + "mm_news.ui");
    frames(2);
}

void menu_stage::open_screen(const std::string& file)
{
    uiDefaultOnion().LayerAddTop(screens + file, key(file));
    frames(2);
}

void menu_stage::save_game(int slot, double seconds_played)
{
    aggiorna_save_slot(slot);
    db_load("shared");
    db_clear("shared");
    db_open("general");
    db_write("Real time played", "seconds", seconds_played);
    db_close();
}

void menu_stage::speak(const std::string& language) { language_set_new_language(language); }

void menu_stage::frames(int count)
{
    while (count--)
        step_frame();
}

uiClassCommon* menu_stage::find(std::string_view identifier) const
{
    const uiClassOnionLayer* top = uiDefaultOnion().GetTopLayer();
    return top ? uiFindRelaxed(top->root.get(), value(identifier)) : nullptr;
}

uiClassCommon* menu_stage::hovered() const
{
    const uiClassOnionLayer* top = uiDefaultOnion().GetTopLayer();
    return top ? top->root->hover.get() : nullptr;
}

void menu_stage::point_at(std::string_view identifier)
{
    const uiClassCommon* element = find(identifier);
    if (!element)
        trace_error("No \"", identifier, "\" on the top screen");
    const rectangle picture = picture_rectangle();
    const point at = element->world.centre();
    feed_pointer({picture.left + 1, picture.top + 1});             // a mouse that moves tells that it is in use
    frames(2);
    feed_pointer({picture.left + at.x * picture.width() / 1920, picture.top + at.y * picture.height() / 1080});
    frames(2);
}

void menu_stage::click(std::string_view identifier)
{
    point_at(identifier);
    for (const bool down : {true, false}) {
        feed_button(buttons::left, down);
        frames(2);
    }
}

void menu_stage::push(int dx, int dy)
{
    const pad_button button = dx > 0 ? pad_button::right : dx < 0 ? pad_button::left : dy > 0 ? pad_button::down : pad_button::up;
    for (const bool down : {true, false}) {
        feed_pad_button(0, button, down);
        frames(2);
    }
}

void menu_stage::press(char name)
{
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

bool menu_stage::save_picture(const std::string& file) const { return save_screenshot(file); }
