// Figures on the screen: recoil and damage in the shooting range, and the overlays that developers can switch on.

#include "ai/roaming/roaming.h"
#include "combat/bullets/bullet.h"
#include "combat/bullets/glance.h"
#include "core/text.h"
#include "devtools/debug_menu.h"
#include "devtools/debug_spawner.h"
#include "devtools/debug_switches.h"
#include "engine/input/input.h"
#include "engine/space/paths.h"
#include "engine/text/text_layout.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/control_glyphs.h"
#include "game_ui/hud/hud_parts.h"
#include "game_ui/hud/look.h"
#include "game_ui/hud/screen_space.h"
#include "game_ui/world_texts.h"
#include "items/armed_weapon.h"
#include "items/weapons.h"
#include "npc/actors/npc.h"
#include "player/input/gamepad.h"
#include "player/loadout.h"
#include "player/player.h"
#include "progression/masteries.h"
#include "progression/skill_factor_table.h"
#include "progression/skills.h"
#include "ui/drawing_helpers.h"
#include "world/debug_mode.h"
#include "world/families.h"
#include "world/location.h"
#include "world/room_services.h"
#include "world/seeds.h"
#include "worldgen/step_times.h"

namespace {

using lines = std::vector<std::string>;

constexpr double row_height = 10;

std::string figure(double number) { return format_number(number, 2); }
std::string labelled(const char* label, const std::string& figures) { return language_get_string(label) + " " + figures; }

// Draws some rows of text on a background. Returns where the next block begins.
double draw_block(double top, const lines& rows)
{
    // The height is fixed, whatever the number of rows. Five rows of 10 after a gap of 4 end at
    // 54, inside the 58 that are painted; a sixth would run into the next block.
    constexpr double left = 18, height = 60;  // beside the cartridges
    // Has to come before the loop, since the widths are measured in the current font.
    use_hud_font(horizontal::left, vertical::top);
    // The background is at least 100 wide and grows with the longest row, with 4 units to spare on
    // either side.
    double width = 100;
    for (const std::string& row : rows)
        width = std::max(width, text_width(row) + 8);
    {
        // This scope closes before the rows are drawn, so that black applies to the background
        // alone.
        const draw_scope scope;
        drawing().colour = black;
        draw_rectangle(left, top, left + width, top + height - 2);
    }
    point at = point{left + 4, top + 4} + language_font_offset();
    for (const std::string& row : rows) {
        draw_text(at, row);
        at.y += row_height;
    }
    return top + height;
}

lines recoil_figures(const player& who)
{
    return {language_get_string("ui.shootingrange.recoil"), labelled("ui.shootingrange.move", figure(who.recoil_from_movement)),
        labelled("ui.shootingrange.shot", figure(who.recoil_from_shooting)),
        labelled("ui.shootingrange.total", figure(who.recoil_total)),
        labelled("ui.shootingrange.precision", figure(who.total_precision))};
}

lines damage_figures(const player& who)
{
    // A running product: each row shows the damage before its factor is applied. With a base of 50
    // and factors of 1.1, 1.5 and 1, the rows pair 50 with 1.1, 55 with 1.5 and 82.5 with 1.
    double damage = item_weapon_get_modded_stats(who.arma_now, player_loadout_get_mod_container(who, who.weapon_slot_now)).damage;
    lines rows{labelled("ui.shootingrange.base_dmg", figure(damage))};
    const std::pair<const char*, double> factors[] = {
        {"ui.shootingrange.mastery", get_mastery_bonus(item_weapon_get_type(who.arma_now), "damage")},
        {"ui.shootingrange.scoped", who.scoped_damage_multiplier}, {"ui.shootingrange.skills", who.skills_damage_multiplier}};
    for (const auto& [label, factor] : factors) {
        rows.push_back(labelled(label, figure(damage) + " x " + figure(factor)));
        damage *= factor;
    }
    // Taken from the player and not from the product above, so an influence on `now_damage` that
    // has no row here shows up as a difference between the two.
    rows.push_back(labelled("ui.shootingrange.final_dmg", figure(who.now_damage)));
    return rows;
}

void draw_dummy_hint()
{
    constexpr point at{hud_width / 2, 230};  // above the quick bar
    use_hud_font(horizontal::centre, vertical::middle);
    const std::string text = language_get_string("ui.shootingrange.to_place_a_dummy");
    // The keyboard text names its key literally, while the gamepad text gets the control that
    // belongs to the rotate action.
    if (last_input_keyboard())
        draw_text_outlined(at, "[SPACE] " + text, white);
    else
        draw_text_outlined_with_control(at, text, input_action::inventory_rotate_item);
}

void draw_blocked_cells()
{
    constexpr double cell = path_grid::cell_size;
    const draw_scope scope;
    drawing().colour = rgb(255, 0, 0);
    drawing().alpha = 0.5;
    const rectangle seen = visible_area();
    // Only cells in view are looked up. Both ends are included, so that cells cut by the edge of
    // the view are drawn too. Each square stops one unit short of the next cell, which keeps
    // neighbours apart: with cells of 16, column 3 would run from 48 to 63.
    for (int row = cell_of(seen.top, cell); row <= cell_of(seen.bottom, cell); ++row)
        for (int column = cell_of(seen.left, cell); column <= cell_of(seen.right, cell); ++column)
            if (this_room().grid_motion.get(column, row) != 0)
                draw_rectangle(column * cell, row * cell, (column + 1) * cell - 1, (row + 1) * cell - 1);
}

void draw_debug_lines(const player& who)
{
    lines rows;
    if (!debug_menu_is_open())
        rows.push_back("DEBUG [F1]");
    if (debug_switches().show_debug_position) {
        rows.push_back("seed: " + std::to_string(map_seed()));
        rows.push_back("player: " + to_text(std::floor(who.x())) + "," + to_text(std::floor(who.y())));
    }
    // The text is aligned to the right, so x is its right edge. The place changes while the debug
    // menu is open.
    const point at = debug_menu_is_open() ? point{470, 185} : point{400, 1};
    const std::string text = join(rows, "\n");
    use_hud_font(horizontal::right, vertical::top);
    draw_text(at, text);
    // The roaming text starts below the rows above, by their measured height, so it moves down
    // when the seed and position are shown.
    if (debug_switches().show_roaming_debug && is_in_raid())
        draw_text(at + point{0, text_height(text)}, ai_roaming_debug_text(), {.x_scale = 0.5, .y_scale = 0.5, .outline = 0.5});
}

void draw_sheet(const lines& rows)
{
    constexpr int rows_a_column = 26;
    constexpr double column_width = 140, line = 8;
    draw_box("s_box_testo2", 25, 25, 430, 220, 1);
    use_hud_font(horizontal::left, vertical::top);
    // Fills a column from top to bottom before starting the next; the integer division gives the
    // column and the remainder the row. Row 30 lands in column 1, row 4, at 170, 62. Three columns
    // hold 78 rows; one more would start a fourth at x 450, only 30 units from the right edge of
    // the GUI.
    for (int i = 0; i < std::ssize(rows); ++i)
        draw_text({30 + column_width * (i / rows_a_column), 30 + line * (i % rows_a_column)}, rows[i]);
}

lines skill_factor_lines()
{
    lines rows;
    for (int i = 0; i < sk_k_count; ++i)
        rows.push_back(std::string(sk_na(sk(i))) + " " + figure(sk_k(sk(i))));
    return rows;
}

lines skill_lines()
{
    lines rows;
    for (int id = 0; id < legacy_skill_count; ++id)
        rows.push_back(figure(skill_get_level(legacy_skill(id))) + "  " + skill_get_name(legacy_skill(id)));
    return rows;
}

lines generation_lines()
{
    // Gives the sheet a line to show before any steps have been timed, instead of a lone total of
    // zero.
    if (worldgen::step_times().empty())
        return {"No map has been generated yet"};
    lines rows;
    double total = 0;
    for (const auto& [step, milliseconds] : worldgen::step_times()) {
        rows.push_back(std::string(step) + ": " + figure(milliseconds) + " ms");
        total += milliseconds;
    }
    rows.push_back("Total: " + figure(total) + " ms");
    return rows;
}

}

// Draws in room coordinates, so the figures stay with the bullets and people they describe. The
// blocked cells depend on general debug mode and a held key, the figures on their own switch, so
// either can appear without the other.
void draw_room_readouts(const player& who)
{
    if (general_debug() && key_held('I'))
        draw_blocked_cells();
    if (!debug_switches().hud_damage_sysytem)
        return;
    use_hud_font(horizontal::centre, vertical::middle);
    // `above` is subtracted because y grows downwards. Notes on one thing use offsets 15 apart to
    // keep their rows from overlapping.
    const auto note = [](point at, double above, const std::string& text) { draw_text(at - point{0, above}, text); };
    each_as<bullet_regular>(family::bullet_parent, [&](const bullet_regular& shot) {
        note(shot.position(), 0, to_text(shot.number_of_kills));
        note(shot.position(), 15, figure(shot.skill_improvised_sniper_range_max_multiplier));
    });
    note(aim_point() + point{-10, 10}, 0, to_text(who.hovering_enemy_frames));
    each_as<npc>(family::npc_parent, [&](const npc& other) {
        if (other.hover_frames > 0)
            note(other.position(), 15, to_text(other.hover_frames) + " ~ " + to_text(other.skill_vital_shooting_frames));
        // Shown as a whole percentage, and only when the speed is altered: 1.25 gives "spd:125%".
        // The test is on the exact value, so 1.002 still gets a note, which reads 100%.
        if (other.current_move_speed_multiplier != 1)
            note(other.position(), 30, "spd:" + to_text(nearest_whole(other.current_move_speed_multiplier * 100)) + "%");
    });
}

void draw_developer_overlay(const player& who)
{
    if (!general_debug())
        return;
    // The free camera on a raid and the open spawner hide the corner lines, but not the sheets
    // below.
    const bool flies = is_in_raid() && who.state == player_state::free_camera;
    if (!flies && !debug_spawner_is_open())
        draw_debug_lines(who);
    // The sheets show only while their keys are held: F2, F3 and 1 on the number pad. They share
    // one place, so with several keys held the later sheet is drawn over the earlier.
    if (key_held(keys::f1 + 1))
        draw_sheet(skill_factor_lines());
    if (key_held(keys::f1 + 2))
        draw_sheet(skill_lines());
    if (key_held(keys::numpad_0 + 1))
        draw_sheet(generation_lines());
}

void draw_shooting_readouts(const player& who)
{
    if (who.state != player_state::move)
        return;
    const bool practises = is_in_shooting_range();
    if (practises && !is_stuck(who))
        draw_dummy_hint();
    // `top` is passed from block to block. The recoil block at 96 puts the damage block at 156;
    // without recoil figures the damage block moves up to 96.
    double top = 96;
    if (practises || hud_glance_sysytem())
        top = draw_block(top, recoil_figures(who));
    // The damage figures look up the stats and type of the item in hand, so they need a weapon
    // there.
    if ((practises || debug_switches().hud_damage_sysytem) && item_fits_category(who.arma_now, "weapon"))
        draw_block(top, damage_figures(who));
}
