/*
 * Draws the result screen of a raid and tells the step whether the pointer is on its button. The
 * scene fades in first; then a report for survival or death supplies the title, tint and lines,
 * and the experience bar and button are drawn around them. The report is built anew for every
 * frame from the raid tally, while the bar reads the live experience, so it moves as the step pays
 * out points. Positions are in a 480 x 270 grid.
 */
#include "core/find.h"
#include "engine/graphics/draw.h"
#include "engine/input/input.h"
#include "engine/text/text_layout.h"
#include "foundation/language.h"
#include "game/raid/raid_result.h"
#include "items/item_getters.h"
#include "player/input/gamepad.h"
#include "world/location.h"
#include "world/raid_tally.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace {

constexpr colour alive = rgb(0x5c, 0xb8, 0x4a), dead = rgb(0xd2, 0x38, 0x32);
constexpr colour glow_alive = rgb(0x22, 0x8c, 0x34), glow_dead = rgb(0x8c, 0x20, 0x2c);  // deep enough for any sky
// The inside of the bar without its frame. It is 200 px wide, so one pixel stands for half a
// percent of the level.
constexpr rectangle bar{140, 100, 340, 108};
constexpr double text_under_bar = bar.bottom + 10;
constexpr point button_next{240, 225};
constexpr double button_height = 24, line = 15, title_scale = 3;
constexpr double frame_width = 3;

void write(
    horizontal side, double x, double y, const std::string& text, colour tint = white, double scale = 1, double outline = 1)
{
    const draw_scope scope;
    drawing().align_x = side;
    drawing().align_y = vertical::middle;
    draw_text(point{x, y} + language_font_offset(), text, {.x_scale = scale, .y_scale = scale, .tint = tint, .outline = outline});
}

void centred(double x, double y, const std::string& text, colour tint = white, double scale = 1, double outline = 1)
{
    write(horizontal::centre, x, y, text, tint, scale, outline);
}

void fill(const rectangle& area, colour tint, double alpha = 1)
{
    const draw_scope scope;
    drawing().colour = tint;
    drawing().alpha = alpha;
    // One pixel comes off the right and bottom, so an area from y to y + 1 reaches
    // draw_rectangle() as the single row y.
    draw_rectangle(area.left, area.top, area.right - 1, area.bottom - 1);
}

// A dark field in a frame, which is drawn for 1920 x 1080 like those of all screens.
void draw_field(const rectangle& area)
{
    constexpr double scale = 4;
    {
        const gui_scope screen(1920, 1080);
        draw_sprite_stretched(
            "s_hud_slider_bar_9slice_thick", 0, area.left * scale, area.top * scale, area.width() * scale, area.height() * scale);
    }
    // Callers that pass an area grown by frame_width get exactly their own area filled. It has to
    // be painted before any content, which it would cover.
    fill(area.grown(-frame_width), black);
}

// The sprite has both ends of the row, and between them the part that is repeated until it is long enough.
void glow_row(double left, double right, double y, colour tint, double alpha)
{
    constexpr double part = 16, height = 32;
    // Rounded up, so the repeated part covers at least the asked width. From 140 to 340 it takes
    // 200 / 16 = 12.5, hence 13 repeats or 208 px; they begin at 136, and the left end piece at
    // 120.
    const int repeats = std::max(1, int(std::ceil((right - left) / part)));
    const double start = std::round((left + right - part * repeats) / 2) - part, top = std::round(y - height / 2);
    for (int i = 0; i < repeats + 2; ++i) {
        const int column = i == 0 ? 0 : i <= repeats ? 1 : 2;
        draw_sprite_part("s_result_glow", 0, column * part, 0, part, height, {start + part * i, top}, 1, 1, tint, alpha);
    }
}

std::string with(std::string_view text, const std::string& content) { return language_get_string(text) + ": " + content; }
// Rounded down, so that 99.7 of 100 points reads as 99 and not as a level already reached.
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
    const auto* found = find_in(causes, source, [](const auto& cause) { return cause.first; });
    return found ? found->second : "ui.death_cause_unknown";
}

bool was_killed(const raid_tally& raid)
{
    // Both conditions are needed. A grenade is reported by its cause even if a killer is on
    // record, and gunfire without a name falls through to cause_text(), which has no entry for it
    // and answers "unknown".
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
    // The tally holds milliseconds: 754321 becomes 754 seconds and is shown as 12:34. Minutes
    // aren't split into hours, so 3700 seconds give 61:40.
    const int seconds = static_cast<int>(raid.last_run_survival / 1000);
    char time[32];
    std::snprintf(time, sizeof time, "  %d:%02d", seconds / 60, seconds % 60);
    lines.push_back(language_get_string("ui.death_survival_time") + time);
    return lines;
}

// What the screen says besides the experience.
struct raid_report {
    std::string title;
    colour tint;
    std::vector<std::string> lines;
    double first_line;
};

raid_report report_of_survival(double value_made)
{
    raid_report report{language_get_string("ui.survived"), alive, {}, 160};
    // The prologue leaves the list empty, and then on_gui_draw() omits the second rule as well.
    if (!map_is(area_id::prologue))
        report.lines.push_back(with("ui.approx_roubles_made", to_text(value_made)));
    return report;
}

raid_report report_of_death()
{
    const std::vector<std::string> lines = death_lines();
    const double top = text_under_bar + 8, bottom = button_next.y - button_height / 2;
    // Centres the block between the bar's text and the button, from 126 to 213. Four lines start
    // at 147 and end at 192; two stand at 162 and 177. Both blocks have their middle at 169.5.
    const double first_line = (top + bottom - line * (double(lines.size()) - 1)) / 2;
    return {language_get_string("ui.killed_in_action"), dead, lines, first_line};
}

// Bright in the middle, and gone at both ends.
void draw_rule(double y, double half, colour tint)
{
    constexpr int steps = 12;
    for (int i = 1; i <= steps; ++i) {
        // The strips share one centre and reach 10, 20 and so on up to 120 px for a half of 120.
        // All twelve overlap in the middle, where their faint opacities add up, but only the
        // longest reaches the ends.
        const double reach = std::round(half * i / steps);
        fill({240 - reach, y, 240 + reach, y + 1}, tint, 0.14);
    }
}

// The place of the raid, which is the forest for the prologue: one stands on a hill before it, or one's grave does.
void draw_place(area_id area, bool survived, double alpha)
{
    draw_sprite("s_result_" + std::string(from_map_enum_to_map_macro(area)), survived ? 0 : 1, {}, 1, 1, 0, white, alpha);
}

std::string button_text(bool next) { return language_get_string(next ? "general.next" : "ui.skip"); }

rectangle area_of_button(const std::string& text)
{
    // The text is drawn at double scale, so its plain width is half of what it takes up. A width
    // of 40 gives an area 104 wide around a text of 80, with 12 px to spare on either side.
    const double half = text_width(text) + 12;
    return area_around(button_next, half, button_height / 2);
}

}

void exit_screen::on_gui_draw() const
{
    const draw_scope scope;
    const gui_scope hud(480, 270);
    drawing().colour = black;
    drawing().alpha = a;
    draw_rectangle(0, 0, 480, 270);
    if (const auto area = get_map_now())
        draw_place(*area, survived, a);
    // The opacity is capped at exactly 1, so this test ends. With 0.015 a step the report appears
    // after 67 steps, or at once when the opacity was set to 1 from outside.
    if (a < 1)
        return;
    language_set_font(0);
    const raid_report report = survived ? report_of_survival(value_made_) : report_of_death();
    constexpr double under_title = 53, half_rule = 120;
    draw_rule(under_title, half_rule, report.tint);
    if (!report.lines.empty())
        draw_rule(std::round((text_under_bar + report.first_line) / 2), half_rule, rgb(0x8a, 0x94, 0x9c));
    centred(240, 35, report.title, report.tint, title_scale);
    centred(240, 70, "+" + to_text(nearest_whole(exp_numero_)), report.tint, 2);
    draw_experience();
    for (std::size_t i = 0; i < report.lines.size(); ++i)
        centred(240, report.first_line + line * double(i), report.lines[i]);
    draw_button();
    // Drawn last, so that the cursor lies over everything else.
    if (last_input_keyboard()) {
        const point pointer = mouse_gui(480, 270);
        draw_sprite("s_menu_cursor", 0, pointer);
    }
}

void exit_screen::draw_experience() const
{
    const double xp = experience_get();
    const int level = experience_get_level();
    // Empty when there is no further level; the code below takes that as the highest one.
    const auto needed = experience_get_for_level(level);
    const std::string most = language_get_string("stats.experience.max");
    glow_row(bar.left, bar.right, bar.centre().y, survived ? glow_alive : glow_dead, 0.36);
    centred(240, 90, language_get_string("ui.experience"));
    draw_field(bar.grown(frame_width));
    // No further level gives a full bar, and a need of 0 gives an empty one without a division.
    // With 150 of 400 points the share is 0.375, so the white part ends at 140 + 75 = 215.
    const double share = needed && *needed > 0 ? std::clamp(xp / *needed, 0.0, 1.0) : needed ? 0 : 1;
    if (const double end = bar.left + std::floor(bar.width() * share); end > bar.left) {
        fill({bar.left, bar.top, end, bar.bottom}, white);
        fill({bar.left, bar.bottom - 2, end, bar.bottom}, rgb(0xb8, 0xbd, 0xc2));
    }
    // Levels count from 0 but are shown from 1: level 4 puts 5 on the left and 6 on the right. At
    // the highest level the left shows the stored number itself, and the right a word, aligned to
    // start beside the bar.
    centred(bar.left - 14, bar.centre().y, to_text(needed ? level + 1 : level));
    if (needed)
        centred(bar.right + 14, bar.centre().y, to_text(level + 2));
    else
        write(horizontal::left, bar.right + 7, bar.centre().y, most);
    write(horizontal::left, bar.left, text_under_bar, with("ui.current_lower", needed ? whole(xp) : "0"));
    write(horizontal::right, bar.right, text_under_bar, with("ui.next_level_lower", needed ? to_text(*needed) : most));
}

bool exit_screen::button_hovered() const
{
    // The width of the text depends on the font, and read_button() calls this from the step, where
    // on_gui_draw() hasn't just set it.
    language_set_font(0);
    return area_of_button(button_text(can_go_hub_)).contains(mouse_gui(480, 270));
}

void exit_screen::draw_button() const
{
    const bool hovered = button_hovered();
    // The same text and area serve button_hovered(), so the place that reacts is the one that is
    // drawn, also when the wording changes once the result is stored.
    const std::string text = button_text(can_go_hub_);
    const double half = text_width(text);
    draw_field(area_of_button(text));
    {
        const draw_scope scope;
        drawing().blending = blending::additive;  // its frame stays visible
        glow_row(button_next.x - half, button_next.x + half, button_next.y, white, hovered ? 0.9 : 0.2);
    }
    centred(button_next.x, button_next.y, text, hovered ? black : white, 2, hovered ? 0 : 1);  // black in black can't be read
    // The button's edge is at half + 12, so the symbol is placed 12 px outside it and moves with
    // the length of the text.
    if (!last_input_keyboard())
        draw_sprite("s_gamepad_button_face_south_standard", gamepad_manufacturer(), {button_next.x - half - 24, button_next.y});
}
