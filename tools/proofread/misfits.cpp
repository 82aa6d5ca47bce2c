#include "misfits.h"

#include "core/text.h"
#include "engine/graphics/surfaces.h"
#include "ui/building.h"
#include "ui/layers.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double side_slack = 2;                                     // the blank column after the last letter
constexpr double line_slack = 12;                                    // the room that a line keeps above and below its letters
constexpr double least_ground_width = 72, least_ground_height = 28;  // smaller things are icons and rules

bool is_text(const drawn& call)
{
    return call.kind == drawn::what::text && call.alpha > 0 && call.name.find_first_not_of(" \n") != std::string::npos;
}

bool holds(const rectangle& area, point p)
{
    return p.x >= area.left && p.x <= area.right && p.y >= area.top && p.y <= area.bottom;
}

// The middle of the first line, a little way in from where the text is anchored: this much is in place however long it grows.
point foothold(const drawn& text)
{
    const rectangle& area = text.area;
    const double across = std::min(area.width() / 2, line_slack), down = std::min(area.height() / 2, line_slack);
    return {std::clamp(text.position.x, area.left + across, area.right - across),
        std::clamp(text.position.y, area.top + down, area.bottom - down)};
}

bool is_ground_for(const drawn& text, const drawn& call)
{
    return call.kind != drawn::what::text && call.kind != drawn::what::surface && call.target == text.target
        && call.area.width() >= least_ground_width && call.area.height() >= least_ground_height;
}

bool lies_under(const drawn& ground, const drawn& text)
{
    return is_ground_for(text, ground) && holds(ground.area, foothold(text));
}

// Whether a panel that is drawn later hides one end of the lines. A text that is hidden as a whole is meant to be.
bool cuts_off(const drawn& panel, const drawn& text)
{
    const double across = std::min(text.area.right, panel.area.right) - std::max(text.area.left, panel.area.left);
    const double down = std::min(text.area.bottom, panel.area.bottom) - std::max(text.area.top, panel.area.top);
    return panel.kind == drawn::what::sprite && is_ground_for(text, panel) && down > line_slack && across > side_slack
        && across < text.area.width() - side_slack;
}

// In pixels; 0 for a text that fits.
double excess(const rectangle& text, const rectangle& room)
{
    return std::max({0.0, room.left - text.left - side_slack, text.right - room.right - side_slack,
        room.top - text.top - line_slack, text.bottom - room.bottom - line_slack});
}

bool is_figure(const drawn& text) { return text.name.find_first_not_of("0123456789") == std::string::npos; }

bool collide(const drawn& a, const drawn& b)
{
    const double across = std::min(a.area.right, b.area.right) - std::max(a.area.left, b.area.left);
    const double down = std::min(a.area.bottom, b.area.bottom) - std::max(a.area.top, b.area.top);
    const bool is_outline = a.name == b.name;
    const bool is_fraction = is_figure(a) && is_figure(b);  // figures have no descenders, and may stand closer than lines
    return a.target == b.target && !is_outline && across > 0 && down > (is_fraction ? 2 : 1) * line_slack;
}

std::string quoted(const drawn& text)
{
    constexpr std::size_t shown = 48;
    return "\"" + replace_all(substring(text.name, 0, shown), "\n", " ") + "\"";
}

}

std::vector<std::vector<drawn>> drawn_screens()
{
    std::vector<std::vector<drawn>> screens;
    for (const ui_layer& layer : uiDefaultOnion().layers()) {
        record_drawing(true);
        uiDraw(*layer->root);
        screens.push_back(recorded());
    }
    return screens;
}

std::vector<std::string> find_misfits(std::span<const drawn> calls, const rectangle& screen)
{
    std::vector<std::string> found;
    for (std::size_t i = 0; i < calls.size(); ++i) {
        const drawn& text = calls[i];
        if (!is_text(text))
            continue;
        const auto keep_inside = [&](const rectangle& room, const std::string& what) {
            if (const double pixels = excess(text.area, room); pixels > 0)
                found.push_back(quoted(text) + " leaves " + what + " by " + std::to_string(std::lround(pixels)) + " px");
        };
        if (text.target == surface_id{})
            keep_inside(screen, "the screen");
        else
            keep_inside({0, -HUGE_VAL, double(surface_width(text.target)), HUGE_VAL}, "its scroll box");

        for (const drawn& later : calls.subspan(i + 1))
            if (cuts_off(later, text))
                found.push_back(quoted(text) + " is cut off by " + later.name);

        // What was drawn before the ground is covered by it.
        for (std::size_t earlier = i; earlier-- > 0;) {
            const drawn& other = calls[earlier];
            if (is_text(other) && collide(text, other))
                found.push_back(quoted(text) + " runs into " + quoted(other));
            if (lies_under(other, text)) {
                keep_inside(other.area, other.name);
                break;
            }
        }
    }
    return found;
}
