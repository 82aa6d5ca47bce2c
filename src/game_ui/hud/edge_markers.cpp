// Marks at the edge of the view, which point to things outside it: NPCs, the player's pins, and the people of the bunker.

#include "core/lifetime.h"
#include "dialogue/prologue.h"
#include "engine/text/text_layout.h"
#include "engine/world/camera.h"
#include "foundation/settings.h"
#include "game_ui/hud/hud_parts.h"
#include "game_ui/hud/look.h"
#include "game_ui/hud/radial_menu.h"
#include "game_ui/hud/screen_space.h"
#include "game_ui/hud/speech_text.h"
#include "game_ui/minimap/markers.h"
#include "game_ui/world_texts.h"
#include "npc/actors/npc.h"
#include "player/player.h"
#include "progression/skill_factors.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/objects/entrance.h"
#include "worldgen/objects/hub_places.h"
#include "worldgen/raid_map.h"

namespace {

constinit kind_ref door_kind{"indoor"};

constexpr double walk_margin = 10, hub_margin = 16;  // from the edge of the view
constexpr double bunker_bottom = 1146;

struct npc_marker {
    const char* text;
    point at;                            // of the pin's tip, over somebody's head
    std::optional<point> drawn_at = {};  // its place on the edge of the view; none before it was outside for the first time
};
struct hub_marker_list {
    // clang-format off
    npc_marker arr_npc_marker[6] = {
        {"Barman", {590, 872}}, {"Doctor", {973, 1018}}, {"Networker", {480, 1026}},
        {"Green Army", {304, 551}}, {"Crimson Corporation", {768, 794}}, {"Train", {702, 1322}},
    };
    // clang-format on
    std::optional<point> door_to_yard;
};
room_state<hub_marker_list> hub_markers;

point clamp_into_view(point place, double margin)
{
    const rectangle view = camera_view();
    return {std::clamp(place.x, view.left + margin, view.right - margin),
        std::clamp(place.y, view.top + margin, view.bottom - margin)};
}

bool is_in_view(point place, double margin = 0) { return clamp_into_view(place, margin) == place; }

// Moves a mark from one place towards another until it reaches the edge of the view, along which it then slides.
point walk_to_edge(point from, point target)
{
    const point stride = step_towards(direction(from, target), 15);
    for (int i = 0; i < 25; ++i)
        from = clamp_into_view(from + stride, walk_margin);
    return from;
}

bool is_on_vitals(point in_gui) { return in_gui.x < vitals_area.right && in_gui.y < vitals_area.bottom; }

// Moves a mark that would cover the bars and icons at the top left, or the quick slots, to the edge of these.
point beside_panels(point place)
{
    const point at = world_space_to_gui_space(place);
    if (is_on_vitals(at))
        return gui_space_to_world_space({at.x, vitals_area.bottom});
    if (quickbar_area.contains(at) && settings_get(setting::show_quickbar))
        return gui_space_to_world_space({at.x, quickbar_area.top});
    return place;
}

// Returns the area of the GUI that a pin covers. Its tip is at `place` and points in the direction `towards`; 270 is down.
rectangle pin_area(point place, double towards = 270)
{
    constexpr double half_length = 7.5, half_width = 6;
    const point middle = world_space_to_gui_space(place) + step_towards(towards, -half_length);
    return square_around(middle, half_width);
}

void draw_pin(point place, double towards = 270)
{
    const point tip = world_space_to_gui_space(place);
    draw_sprite("s_minimap_marker", 0, tip, 1, 1, towards + 90);
}

struct pin_label {
    const char* text;
    point centre;
    double pin_y;  // the middle of its pin
};

// Finds a free place for a label and adds it to `taken`. When a pin, a label or speech is in the way, the label moves to the
// other side of its pin. When that is taken too, it moves on towards the middle of the screen, line by line.
point claim_room_for_label(point centre, double pin_y, double half_width, std::vector<rectangle>& taken)
{
    constexpr double line_height = 10;
    const auto area = [&](point at) {
        return rectangle{at.x - half_width, at.y - line_height / 2, at.x + half_width, at.y + line_height / 2 - 1};
    };
    const auto is_free = [&](point at) {
        return std::ranges::none_of(taken, [&](const rectangle& other) { return other.overlaps(area(at)); });
    };
    const point away{0, centre.y < hud_height / 2 ? line_height : -line_height}, other_side{centre.x, 2 * pin_y - centre.y};
    if (!is_free(centre) && is_free(other_side))
        centre = other_side;
    while (!is_free(centre))
        centre = centre + away;
    taken.push_back(area(centre));
    return centre;
}

int frame_of(relation stance) { return stance == relation::hostile ? 1 : stance == relation::friendly ? 2 : 0; }

std::optional<point> find_door_to_yard()
{
    for (const instance& thing : each(door_kind, who::asleep_too))
        if (const auto* door = dynamic_cast<const entrance*>(&thing);
            door && door->y() < bunker_bottom && door->tele_y >= bunker_bottom)
            return door->position();
    return {};
}

// Returns the place to which a pin leads. While the player is inside the bunker, pins for the yard lead to the door to the
// yard, because the door isn't in the direction of the yard.
point goal_of(const npc_marker& marker)
{
    constexpr point above_it{8, -20};
    if (marker.at.y < bunker_bottom || !is_inside_bunker())
        return marker.at;
    return hub_markers->door_to_yard ? *hub_markers->door_to_yard + above_it : marker.at;
}

bool is_shown(const npc_marker& marker, const player& who)
{
    constexpr double room_for_prompt = 40;  // nearer than this, the pin would cover the prompt for talking
    return distance(who.position(), goal_of(marker)) > room_for_prompt && is_in_hub() && who.state == player_state::move
        && !is_in_shooting_range() && settings_get(setting::display_npc_marker)
        && (is_inside_bunker() || marker.at.y >= bunker_bottom) && teleport_allowed(marker.text);
}

}

void draw_enemy_markers(const player& who)
{
    if (!sk_k(sk::en_out_camera))
        return;
    const sprite_id marks = "s_spot_enemies";
    for (const instance& npc : each(family::npc_parent)) {
        if (is_in_view(npc.position()))
            continue;
        const point at = beside_panels(walk_to_edge(who.position(), npc.position()));
        draw_sprite(marks, frame_of(get_relation(faction_of(npc), factions::player)), at);
    }
}

void draw_pin_arrows(const player& who)
{
    constexpr double above_goal = 8;  // so that the pin doesn't hide the prologue's goal
    constexpr double at_hand = 24;    // no pin is needed so close to it
    if (!raid_map() || who.state != player_state::move || is_indoors(who.position()) || !who.can_run_after_exit_building)
        return;
    const auto point_to = [&](point target) {
        if (is_in_view(target, walk_margin))
            draw_pin(target);
        else
            draw_pin(beside_panels(walk_to_edge(who.position(), target)), direction(who.position(), target));
    };
    for (const minimap_markers::pin& pin : minimap_markers_now().pins)
        point_to(pin.at * room_pixels_a_minimap_pixel);
    if (const instance* const goal = prologue_goal(); goal && distance(goal->position(), who.position()) >= at_hand)
        point_to(goal->position() - point{0, above_goal});
}

void move_hub_markers(const player& who)
{
    if (!is_in_hub())
        return;
    if (!hub_markers->door_to_yard)
        hub_markers->door_to_yard = find_door_to_yard();
    for (npc_marker& marker : hub_markers->arr_npc_marker) {
        const point goal = goal_of(marker);
        if (!is_shown(marker, who) || is_in_view(goal))
            continue;
        const point edge = beside_panels(clip_to_view_edge(who.position(), goal, camera_view(), hub_margin));
        const bool can_glide = marker.drawn_at && is_in_view(*marker.drawn_at);  // false when the view has jumped
        marker.drawn_at = can_glide ? *marker.drawn_at + (edge - *marker.drawn_at) * 0.25 : edge;
    }
}

// Draws the pin and returns its label. There is neither while the person speaks, as they would cover the words, and no pin
// where the bars and icons are.
std::optional<pin_label> draw_hub_pin(const npc_marker& marker, const player& who, std::vector<rectangle>& taken)
{
    constexpr double room_for_speech = 28;
    const point goal = goal_of(marker);
    if (is_in_view(goal)) {
        if (speech_shown_near(goal, room_for_speech))
            return {};
        const point label = world_space_to_gui_space(goal) - point{0, 20};
        if (is_on_vitals(label)) {
            const double below = std::max(vitals_area.bottom, world_space_to_gui_space(goal).y + 28);
            return pin_label{marker.text, {label.x, below}, below};
        }
        draw_pin(goal);
        taken.push_back(pin_area(goal));
        return pin_label{marker.text, label, taken.back().centre().y};
    }
    if (!marker.drawn_at)
        return {};
    // The tip of the pin points to the goal. The label stands below a pin that points up, and above any other.
    const double towards = direction(who.position(), goal);
    const rectangle pin = pin_area(*marker.drawn_at, towards);
    if (speech_covers(pin))
        return {};
    draw_pin(*marker.drawn_at, towards);
    taken.push_back(pin);
    const point back = step_towards(towards, -1);
    const point label = world_space_to_gui_space(*marker.drawn_at) + point{back.x * 8, back.y > 0.3 ? 20 : -20.0};
    return pin_label{marker.text, label, taken.back().centre().y};
}

void draw_hub_markers(const player& who)
{
    if (is_stuck(who) || radial_menu_is_open())
        return;  // labels would cover the advice on getting out, or the menu's pictures
    std::vector<rectangle> taken = speech_areas();
    std::vector<pin_label> labels;
    for (const npc_marker& marker : hub_markers->arr_npc_marker)
        if (is_shown(marker, who))
            if (const std::optional<pin_label> label = draw_hub_pin(marker, who, taken))
                labels.push_back(*label);

    use_hud_font(horizontal::centre, vertical::middle);
    for (const pin_label& label : labels) {
        const std::string text = language_get_string(label.text);
        const double half = text_width(text) / 2 + 4;
        const point in_view{std::clamp(label.centre.x, half, hud_width - half), std::clamp(label.centre.y, 8.0, hud_height - 32)};
        const point at = claim_room_for_label(in_view, label.pin_y, half, taken);
        draw_text_outlined(at, text, white);
    }
}
