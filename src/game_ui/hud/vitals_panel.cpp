// The top left of the HUD: health, stamina and bleeding, the four statuses, running injections, and warnings about worn gear
// and too heavy a load. The icons have tooltips, except for those of injections and of sprinting.

#include "combat/weapons/trigger.h"
#include "core/clock.h"
#include "core/text.h"
#include "engine/input/input.h"
#include "engine/text/text_layout.h"
#include "foundation/difficulty.h"
#include "foundation/settings.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/hud/hud_parts.h"
#include "game_ui/hud/look.h"
#include "game_ui/hud/screen_space.h"
#include "game_ui/world_texts.h"
#include "inventory/placements.h"
#include "items/item_definitions.h"
#include "player/injectors.h"
#include "player/loadout.h"
#include "player/movement.h"
#include "player/player.h"
#include "player/player_status.h"
#include "ui/drawing_helpers.h"

namespace {

constexpr double bar_length = 37, bar_left = 29, bar_right = 66;
constexpr double icon_y = 6, icon_size = 16, icon_pitch = 18;
constexpr double injectors_x = 160, injector_pitch = 20;

struct bar_place {
    double top, bottom;  // in the GUI
    double sprite_top;   // in s_hp_bar, whose frame 1 holds the fills
};
constexpr bar_place health_bar{7, 18, 2}, stamina_bar{23, 27, 18};

void fill(double left, const bar_place& bar, colour tint)
{
    drawing().colour = tint;
    draw_rectangle(left, bar.top, bar_right, bar.bottom);
    drawing().colour = white;
}

void draw_fill(const bar_place& bar, double amount, double most)
{
    constexpr double body_column = 24, cap_column = 61;
    if (most <= 0)
        return;
    const double height = bar.bottom - bar.top + 1;
    const double length = round_up(bar_length * std::clamp(amount / most, 0.0, 1.0));
    draw_sprite_part("s_hp_bar", 1, body_column, bar.sprite_top, 1, height, {bar_left, bar.top}, length, 1);
    if (amount >= most)
        draw_sprite_part("s_hp_bar", 1, cap_column, bar.sprite_top, 1, height, {bar_right, bar.top});
}

void draw_bars(const player& who)
{
    for (const bar_place& bar : {health_bar, stamina_bar})
        fill(bar_left - 1, bar, rgb(128, 128, 128));
    if (who.wound >= 1 && who.hp_max_total > 0)
        fill(bar_right - bar_length * std::min(who.wound / who.hp_max_total, 1.0), health_bar, rgb(64, 64, 64));
    draw_sprite("s_hp_bar", 0, {5, 5});
    draw_fill(health_bar, who.hp, who.hp_max_total);
    draw_fill(stamina_bar, who.stamina, who.stamina_max_total);
}

bool is_hovered(double icon_x)
{
    const point from = gui_space_to_world_space({icon_x, icon_y});
    const point to = gui_space_to_world_space({icon_x + icon_size, icon_y + icon_size});
    return mouse_over_hud({from.x, from.y, to.x, to.y});
}

// True when the tooltip of an icon has to open. It stays closed while the player aims with the right mouse button.
bool is_asked_about(double icon_x) { return is_hovered(icon_x) && !button_held(buttons::right); }

void draw_tooltip(double icon_x, const std::string& title, const std::string& detail = {})
{
    constexpr double top = 34, line = 12, screen_margin = 6;
    use_hud_font(horizontal::centre, vertical::middle);
    const double width = 4 + std::max(text_width(title), text_width(detail));
    const double left = std::round(std::max(screen_margin, icon_x + icon_size / 2 - width / 2));
    draw_box("s_box_testo_pop_up", left, top, width, detail.empty() ? line : 2 * line, 1);
    const point at = point{left + std::round(width / 2), top + line / 2} + language_font_offset();
    draw_text(at, title);
    draw_text(at + point{0, line}, detail);
}

void draw_bleeding(const player& who)
{
    constexpr double x = 70;
    if (who.bleed <= 0)
        return;
    draw_sprite("s_bleed_icon", 0, {x, icon_y}, 1, 1, 0, rgb(224, 48, 48));
    use_hud_font(horizontal::centre, vertical::middle);
    draw_text_outlined({x + icon_size / 2, 16}, to_text(std::ceil(who.bleed)), white);
    if (is_hovered(x))
        draw_tooltip(x, language_get_string("ui.bleeding") + " [" + to_text(std::floor(who.bleed)) + "]");
}

// The worst level is dark red. On the panel it is hard to see, and to one man in twelve it looks like the green of the best one.
void draw_alarm_ground(double x)
{
    const draw_scope scope;
    drawing().colour = rgb(236, 230, 210);
    draw_rectangle(x, status_y + 1, x + status_w - 1, status_y + status_w - 2);
}

// The statuses have a panel behind them, because their green can't be seen in a green forest.
void draw_statuses(const player& who)
{
    constexpr double across = 2, down = 3;  // from the icons' edges to those of the panel's filling
    constexpr double width = player_status_count * (status_w + status_off) - status_off;
    draw_box("s_box_testo_pop_up", status_x + across, status_y + down, width - 2 * across, status_w - 2 * down, 1);
    const double values[] = {
        nearest_whole(who.fatigue), nearest_whole(who.energy), nearest_whole(who.thirst), std::abs(who.radiation_accumulata)};
    for (int i = 0; i < player_status_count; ++i) {
        const status_row& row = status_of(player_status(i));
        const int level = player_status_levels()[i];
        const double x = status_x + (status_w + status_off) * i;
        if (level == status_level_count - 1)
            draw_alarm_ground(x);
        draw_sprite(row.sprite, 0, {x, status_y}, 1, 1, 0, status_color[level]);
        if (is_asked_about(x))
            draw_tooltip(x,
                language_get_string(row.texts[level]) + " " + format_number(values[i], 2) + "/" + to_text(row.value_max),
                status_effect_text(player_status(i), level));
    }
}

// Returns the x at which the row of icons goes on.
double draw_injectors()
{
    double x = injectors_x;
    use_hud_font(horizontal::centre, vertical::top);
    for (const running_injector& injector : injector_active()) {
        draw_sprite(item_get_sprite_inv(injector.id), 0, {x, icon_y});
        draw_text_outlined({x + icon_size / 2, icon_y + 3}, to_text(std::floor(injector.timer / frames_a_second)), white);
        x += injector_pitch;
    }
    return x;
}

std::string with_one_decimal(double number)
{
    const std::string text = format_number(number, 1);
    return text.find('.') == text.npos ? text + ".0" : text;
}

std::string weapon_wear_effect(double durability)
{
    if (!difficulty_get(difficulty::weapon_jam_enabled))
        return language_get_string("hud.durability.reduced_accuracy");
    return replace_all(
        language_get_string("hud.durability.jam_chance"), "[VAL]", with_one_decimal(weapon_jam_chance(durability)));
}

std::string armour_wear_effect(double durability)
{
    const double percent = std::clamp(-std::log10(std::max(durability, 1.0) / 100) * 200, 0.0, 100.0);
    return replace_all(language_get_string("hud.durability.penetration_chance"), "[VAL]", to_text(nearest_whole(percent)));
}

struct wear_warning {
    struct band {
        double below;
        colour tint;
        const char* title;
    };
    const char* sprite;
    band bands[3];  // the worst first
    std::string (*effect)(double durability);
};
constexpr colour failing = rgb(224, 48, 48), damaged = rgb(255, 144, 18), worn = rgb(255, 220, 25);
// clang-format off
constexpr wear_warning weapon_warning{"s_status_weapon", {
    {20, failing, "hud.durability.weapon_failing"},
    {35, damaged, "hud.durability.weapon_damaged"},
    {50, worn, "hud.durability.weapon_worn"}}, weapon_wear_effect};
constexpr wear_warning armour_warning{"s_status_armor", {
    {35, failing, "hud.durability.armor_broken"},
    {50, damaged, "hud.durability.armor_damaged"},
    {70, worn, "hud.durability.armor_worn"}}, armour_wear_effect};
// clang-format on

// Draws the warning for worn gear. Returns false when there is nothing to warn of.
bool draw_wear(const wear_warning& warning, const loot& gear, double x)
{
    const double durability = gear.durability();
    const auto band = std::ranges::find_if(warning.bands, [&](const wear_warning::band& b) { return durability < b.below; });
    if (item_is_null(gear.item()) || band == std::end(warning.bands))
        return false;
    draw_sprite(warning.sprite, 0, {x, icon_y}, 1, 1, 0, band->tint);
    if (is_asked_about(x))
        draw_tooltip(x, replace_all(language_get_string(band->title), "[DUR]", to_text(std::floor(durability))),
            warning.effect(durability));
    return true;
}

// Draws the warning for a heavy load. It is orange when the player can't run with it, and red when he can't even walk.
void draw_overload(const player& who, double x)
{
    const bool pinned = player_walk_factor(who) == 0;
    draw_sprite("s_status_overloaded", 0, {x, icon_y}, 1, 1, 0, pinned ? failing : damaged);
    if (is_asked_about(x))
        draw_tooltip(x, language_get_string(pinned ? "hud.load.cannot_walk" : "hud.load.cannot_run"),
            with_one_decimal(who.player_weight) + " / " + with_one_decimal(who.max_weight) + " "
                + language_get_string("pda.kilograms"));
}

void draw_warnings(const player& who, double x)
{
    if (settings_get(setting::show_durability)) {
        const loot weapon = player_loadout_get_loot(who, who.weapon_slot_now);
        if (item_fits_category(weapon.item(), "weapon") && draw_wear(weapon_warning, weapon, x))
            x += icon_pitch;
        if (draw_wear(armour_warning, player_loadout_get_loot(who, placement::armor), x))
            x += icon_pitch;
    }
    if (player_is_overloaded(who))
        draw_overload(who, x);
    else if (settings_get(setting::toggle_sprint) && who.state == player_state::move && who.sprint_is_active)
        draw_sprite("s_status_sprint", 0, {x, icon_y});
}

}

void draw_vitals_panel(const player& who)
{
    draw_bars(who);
    draw_bleeding(who);
    draw_statuses(who);
    draw_warnings(who, draw_injectors() + 2);
}
