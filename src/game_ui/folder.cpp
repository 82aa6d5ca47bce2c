/*
 * Describes the game's interface objects to the rest of the program: their kinds, the classes that
 * give them behaviour, the screen functions and the data table to set up. Nearly all of it is
 * constant tables, which game_ui_folder() gathers into one description. A kind gets its class
 * either in its own entry, as `warning_box` does, or from the separate list of classes, which is
 * matched by name. Names in one text are separated by spaces, so a renamed kind has to be changed
 * in each table that mentions it.
 */
#include "foundation/language.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/hud/crosshair.h"
#include "game_ui/hud/overlays.h"
#include "game_ui/hud/radial_menu.h"
#include "game_ui/hud/screen_fades.h"
#include "game_ui/hud/speech_text.h"
#include "game_ui/message_box.h"
#include "game_ui/minimap/map_page.h"
#include "game_ui/minimap/minimap.h"
#include "game_ui/warning_box.h"
#include "world/game_folder.h"

// Each is defined in its own file of screen functions. A table reaches the screens through this
// folder only if it is also listed in `screen_functions`.
function_table basic_functions();
function_table text_functions();
function_table device_functions();
function_table option_functions();

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    {{.sprite = "none", .depth = -16000, .persistent = true, .behaviour = class_of<warning_box>}, "warning_box"},
    {{}, R"(
        hud_get_hit hud_get_hit_absorb hud_get_hit_flesh hud_effect_flash hud_white_fade hud_cristallo_viola
        hud_outer_deity sleep_fade blood)"},
    {{}, "npc_draw_text draw_something radial_menu aim_pointer_ani"},
    {{.sprite = "none"}, "minimap surface_aim mouse"},
    {{.sprite = "none", .persistent = true}, "cursor action_prompt"},
};
// clang-format on

void setup_languages(gamedata_table& languages)
{
    language_set_data(languages.records);
    gamedata_build_languages();
}

// clang-format off
constexpr kind_class classes[] = {
    {"draw_something", class_of<draw_something>},
    {"cursor", class_of<aim_cursor>},
    {"mouse", class_of<crosshair>},
    {"npc_draw_text", class_of<speech_text>},
    {"radial_menu", class_of<radial_menu>},
    {"minimap", class_of<minimap>},
    {"hud_get_hit hud_get_hit_absorb hud_get_hit_flesh", class_of<hit_overlay>},
    {"hud_effect_flash", class_of<hud_effect_flash>},
    {"hud_white_fade", class_of<hud_white_fade>},
    {"hud_cristallo_viola", class_of<hud_cristallo_viola>},
    {"hud_outer_deity", class_of<hud_outer_deity>},
};
// clang-format on

constexpr function_table (*screen_functions[])() = {
    basic_functions,
    text_functions,
    device_functions,
    option_functions,
    minimap_functions,
};

constexpr gamedata_usage usages[] = {
    {.name = "languages", .loaded = setup_languages},
};

}

const game_folder& game_ui_folder()
{
    // Static, as the caller gets a reference that must outlive the call. The tables it points to
    // are constants of the file and last as long.
    static constexpr game_folder folder{
        .kinds = kinds,
        .classes = classes,
        .never_culled = "mouse minimap surface_aim",
        .never_asleep = "warning_box cursor action_prompt",
        .screen_functions = screen_functions,
        .usages = usages,
    };
    return folder;
}
