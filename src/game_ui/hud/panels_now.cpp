/*
 * Collects the areas that panels take up, afresh at each call, so that other texts can test a
 * rectangle against them or move a line out of their way.
 */
#include "game_ui/hud/panels_now.h"

#include "dialogue/prologue.h"
#include "foundation/settings.h"
#include "game_ui/hud/radial_menu.h"
#include "game_ui/hud/screen_space.h"
#include "worldgen/objects/extraction_point.h"

#include <algorithm>

std::vector<rectangle> hud_panels_now()
{
    std::vector<rectangle> panels;
    if (settings_get(setting::show_quickbar))
        panels.push_back(quickbar_area);
    for (const std::optional<rectangle>& shown : {prologue_banner_area(), radial_menu_area(), extraction_countdown_area()})
        if (shown)
            panels.push_back(*shown);
    panels.push_back(vitals_area);
    return panels;
}

bool hud_panel_covers(const rectangle& gui)
{
    return std::ranges::any_of(hud_panels_now(), [&](const rectangle& panel) { return panel.overlaps(gui); });
}

double top_beside_panels(const rectangle& line)
{
    rectangle moved = line;
    // The single pass relies on the order of the list: a line pushed up off a low panel is still
    // tested against the higher ones. A panel that starts at the view's upper edge pushes the line
    // down instead.
    for (const rectangle& panel : hud_panels_now())
        if (moved.overlaps(panel)) {
            moved.top = panel.top > 0 ? panel.top - line.height() : panel.bottom;
            moved.bottom = moved.top + line.height();
        }
    return moved.top;
}
