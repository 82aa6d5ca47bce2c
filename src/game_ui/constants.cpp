// The constants and sprites that every screen can use by name.

#include "game_ui/registrations.h"

#include "core/log.h"
#include "engine/graphics/sprites.h"
#include "player/input/input_actions.h"
#include "ui/environment.h"

namespace {

// A colour under the name by which screens ask for it. Several names may share a tint: `c_gray`
// and `c_grey` both give 128, 128, 128, so a change to one spelling has to be made to the other as
// well.
struct named_colour {
    const char* name;
    colour tint;
};
// clang-format off
constexpr named_colour colours[] = {
    {"c_accent", rgb(255, 200, 90)},  // the amber of the menus' frames
    {"c_selected", rgb(255, 252, 64)}, {"c_aqua", rgb(0, 255, 255)}, {"c_black", rgb(0, 0, 0)}, {"c_blue", rgb(0, 0, 255)},
    {"c_dkgray", rgb(64, 64, 64)}, {"c_dkgrey", rgb(64, 64, 64)}, {"c_fuchsia", rgb(255, 0, 255)},
    {"c_gray", rgb(128, 128, 128)}, {"c_grey", rgb(128, 128, 128)}, {"c_green", rgb(0, 128, 0)}, {"c_lime", rgb(0, 255, 0)},
    {"c_ltgray", rgb(192, 192, 192)}, {"c_ltgrey", rgb(192, 192, 192)}, {"c_silver", rgb(192, 192, 192)},
    {"c_maroon", rgb(128, 0, 0)}, {"c_navy", rgb(0, 0, 128)}, {"c_olive", rgb(128, 128, 0)}, {"c_orange", rgb(255, 160, 64)},
    {"c_purple", rgb(128, 0, 128)}, {"c_red", rgb(255, 0, 0)}, {"c_teal", rgb(0, 128, 128)}, {"c_white", rgb(255, 255, 255)},
    {"c_yellow", rgb(255, 255, 0)},
    {"c_accept_green", rgb(103, 155, 91)}, {"c_stat_green", rgb(147, 214, 147)}, {"c_stat_red", rgb(236, 89, 89)},
    {"c_diff_panel_bg", rgb(54, 54, 54)}, {"c_diff_panel_border", rgb(23, 24, 23)},
    {"c_diff_panel_bg_sel", rgb(80, 77, 66)}, {"c_diff_panel_border_sel", rgb(255, 220, 25)},
};
// clang-format on

struct map_description {
    // The whole name that a screen writes, with `MAP_` and `_desc`; nothing is added to it when it
    // is exposed.
    const char* name;
    const char* text;
};
// clang-format off
constexpr map_description maps[] = {
    {"MAP_forest_desc", "The first step into the wasteland"},
    {"MAP_makeshift_camp_desc", "An open area of tents, debris, and ruined vehicles"},
    {"MAP_industrial_area_desc", "Steel and concrete have become the perfect hunting ground"},
    {"MAP_swamp_desc", "Low visibility, high danger, nowhere to hide"},
    {"MAP_mall_desc", "Don't trust the quiet corridors"},
    {"MAP_city_desc", "Urban warfare at its deadliest, only the best survive here"},
    {"MAP_npp_desc", "Zazuz Nuclear power plant"},
};
// clang-format on

// Makes every sprite known to screens under its own name. One that is named like a function is left out: it would replace it.
void expose_sprites(script_environment& names)
{
    for (int i = 0; i < sprite_count(); ++i) {
        const sprite_id sprite(i);
        const std::string& name = sprite_name(sprite);
        // Null when the name is still free. Only a function holds a sprite back; a constant of the
        // same name doesn't, so the sprite is exposed over it.
        const value* taken = names.find(key(name));
        if (taken && taken->is_function())
            trace("Screens can't name the sprite \"", name, "\": there is a function of that name");
        else if (!name.empty())
            names.expose(name, value(sprite));
    }
}

}

// Fills the screens' environment in one pass. Functions have to be in it before this runs, as the
// check in expose_sprites() sees only what is there at that moment. The sprites have to be loaded
// too, as the loop there ends at the present sprite count.
void ui_initialize_constants_and_assets()
{
    script_environment& names = uiScriptGetEnvironment();
    // Screens get the action as a plain number, the form in which functions such as
    // `GetBindingName` take an action back.
    names.expose("kb_cancel", static_cast<int>(input_action::cancel));
    names.expose("GUI_SCALE", 4);  // screen pixels for one sprite pixel
    for (const map_description& map : maps)
        names.expose(map.name, map.text);
    for (const named_colour& c : colours)
        names.expose(c.name, c.tint);
    expose_sprites(names);
}
