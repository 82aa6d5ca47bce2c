#include "engine/graphics/draw.h"
#include "engine/input/input.h"
#include "engine/text/text_layout.h"
#include "foundation/language.h"
#include "game/raid/loading_screen.h"
#include "game/raid/raid_result.h"
#include "items/item_getters.h"
#include "player/input/gamepad.h"
#include "world/location.h"
#include "world/raid_tally.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace {

constexpr colour alive = rgb(0x5c, 0xb8, 0x4a), dead = rgb(0xc0, 0x2c, 0x2c);
constexpr rectangle bar{140, 100, 340, 108};
constexpr point button_next{240, 225};
constexpr double button_height = 24, line = 15;

void write(
    horizontal side, double x, double y, const std::string& text, colour tint = white, double scale = 1, double outline = 1)
{
    const draw_scope scope;
    drawing().align_x = side;
    drawing().align_y = vertical::middle;
    const point offset = language_font_offset();
    draw_text(x + offset.x, y + offset.y, text, {.x_scale = scale, .y_scale = scale, .tint = tint, .outline = outline});
}

void centred(double x, double y, const std::string& text, colour tint = white, double scale = 1, double outline = 1)
{
    write(horizontal::centre, x, y, text, tint, scale, outline);
}

void glow_row(double left, double right, double y, colour tint, double alpha)
{
    const draw_scope scope;
    drawing().blending = blending::additive;
    for (double x = left; x <= right; x += 24)
        draw_sprite("s_glow_wall_lamp", 0, x, y, 1, 0.6, 0, tint, alpha);
}

std::string with(std::string_view text, const std::string& content) { return language_get_string(text) + ": " + content; }
std::string whole(double number) { return to_text(std::floor(number)); }

std::string_view cause_text(std::string_view source)
{
    // clang-format off
    static constexpr std::pair<std::string_view, std::string_view> causes[] = {
        {"anomaly", "ui.death_cause_anomaly"}, {"grenade", "ui.death_cause_explosion"},
        {"quest_explosion", "ui.death_cause_explosion"}, {"emission", "ui.death_cause_blowout"},
        {"crush", "ui.death_cause_crush"}, {"instakill_interact", "ui.death_cause_environment"},
        {"instakill_void", "ui.death_cause_environment"}, {"bleed", "ui.death_cause_bled_out"}};
    // clang-format on
    const auto found = std::ranges::find(causes, source, [](const auto& cause) { return cause.first; });
    return found == std::end(causes) ? "ui.death_cause_unknown" : found->second;
}

bool was_killed(const raid_tally& raid)
{
    const std::string_view source = raid.last_damage_source;
    return (source == "human_gunfire" || source == "mutant_ranged" || source == "mutant_melee")
        && !raid.who_killed_player.npc_name.empty();
}

std::vector<std::string> death_lines()
{
    const raid_tally& raid = raid_tally_now();
    const killer_record& killer = raid.who_killed_player;
    std::vector<std::string> lines;
    if (was_killed(raid)) {
        lines.push_back(with("ui.killed_by", language_get_string(killer.npc_name)));
        for (const auto& [title, id] :
            {std::pair("general.weapon", killer.weapon_id), std::pair("chest.ammo_title", killer.ammo_id)})
            if (item_exists_in_db(id))  // what is spat or thrown has neither
                lines.push_back(with(title, item_get_name(id)));
    } else {
        lines.push_back(language_get_string(cause_text(raid.last_damage_source)));
    }
    const int seconds = static_cast<int>(raid.last_run_survival / 1000);
    char time[32];
    std::snprintf(time, sizeof time, "  %d:%02d", seconds / 60, seconds % 60);
    lines.push_back(language_get_string("ui.death_survival_time") + time);
    return lines;
}

std::string button_text(bool next) { return language_get_string(next ? "general.next" : "ui.skip"); }

}

void exit_screen::on_gui_draw() const
{
    const draw_scope scope;
    const gui_scope hud(480, 270);
    drawing().colour = black;
    drawing().alpha = a;
    draw_rectangle(0, 0, 480, 270);
    if (const auto area = get_map_now())
        draw_map_picture(*area, 0.35 * a);
    if (a < 1)
        return;
    language_set_font(0);
    const colour outcome = survived ? alive : dead;
    centred(240, 35, language_get_string(survived ? "ui.survived" : "ui.killed_in_action"), outcome, 3, 3);
    centred(240, 70, "+" + to_text(nearest_whole(exp_numero_)), outcome, 2, 2);
    draw_experience();
    if (!survived)
        draw_cause_of_death();
    else if (!map_is(area_id::prologue))
        centred(240, 160, with("ui.approx_roubles_made", to_text(value_made_)));
    draw_button();
    if (last_input_keyboard()) {
        const point pointer = mouse_gui(480, 270);
        draw_sprite("s_menu_cursor", 0, pointer.x, pointer.y);
    }
}

void exit_screen::draw_experience() const
{
    const double xp = experience_get();
    const int level = experience_get_level();
    const auto needed = experience_get_for_level(level);
    const std::string most = language_get_string("stats.experience.max");
    glow_row(bar.left, bar.right, bar.centre().y, survived ? alive : dead, 0.25);
    centred(240, 90, language_get_string("ui.experience"));
    const draw_scope scope;
    drawing().colour = black;  // or the glow would look like experience
    draw_rectangle(bar.left, bar.top, bar.right - 1, bar.bottom - 1);
    drawing().colour = white;
    draw_rectangle(bar.left - 1, bar.top - 1, bar.right, bar.bottom, true);
    if (const double share = needed && *needed > 0 ? std::clamp(xp / *needed, 0.0, 1.0) : needed ? 0 : 1; share > 0)
        draw_rectangle(bar.left, bar.top, bar.left + bar.width() * share - 1, bar.bottom - 1);
    centred(bar.left - 14, bar.centre().y, to_text(needed ? level + 1 : level));
    centred(bar.right + 14, bar.centre().y, needed ? to_text(level + 2) : most);
    write(horizontal::left, bar.left, bar.bottom + 10, with("ui.current_lower", needed ? whole(xp) : "0"));
    write(horizontal::right, bar.right, bar.bottom + 10, with("ui.next_level_lower", needed ? to_text(*needed) : most));
}

void exit_screen::draw_cause_of_death() const
{
    const std::vector<std::string> lines = death_lines();
    const double top = bar.bottom + 18, bottom = button_next.y - button_height / 2;
    double y = (top + bottom) / 2 - line * (double(lines.size()) - 1) / 2;
    for (const std::string& text : lines) {
        centred(240, y, text);
        y += line;
    }
}

bool exit_screen::button_hovered() const
{
    language_set_font(0);
    const double half = text_width(button_text(can_go_hub_)) + 12;
    const rectangle area{
        button_next.x - half, button_next.y - button_height / 2, button_next.x + half, button_next.y + button_height / 2};
    return area.contains(mouse_gui(480, 270));
}

void exit_screen::draw_button() const
{
    const bool hovered = button_hovered();
    const std::string text = button_text(can_go_hub_);
    const double half = text_width(text);
    glow_row(button_next.x - half, button_next.x + half, button_next.y, white, hovered ? 0.9 : 0.2);
    centred(button_next.x, button_next.y, text, hovered ? black : white, 2);
}
