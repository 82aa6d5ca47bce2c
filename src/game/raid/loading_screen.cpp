/*
 * Draws the cover over a raid while its map is generated, then fades it out. A timer picks one tip
 * a frame after creation. The drawing reads the generator's state, which selects the step text,
 * the length of the bar and whether the prompt appears. Once the raid is playable, the step tells
 * the mods, lowers the opacity and at last destroys the instance, while the drawing is reduced to
 * a plain black sheet.
 */
#include "game/raid/loading_screen.h"

#include "core/random.h"
#include "engine/graphics/draw.h"
#include "engine/text/text_layout.h"
#include "foundation/language.h"
#include "game/continue_prompt.h"
#include "game/controller.h"
#include "mods/mod_events.h"
#include "player/local_player.h"
#include "world/debug_mode.h"
#include "world/location.h"
#include "world/seeds.h"
#include "worldgen/map_generator.h"

namespace {

constexpr double fade = 0.005;  // 200 frames
constexpr double bar_top = 240, tip_bottom = 215;
constexpr point prompt_place{240, 67.5};

// clang-format off
constexpr std::string_view step_texts[] = {
    "map.generation.preparing", "map.generation.generating_tearrain", "map.generation.generating_railroad_and_road",
    "map.generation.generating_terrain_variants", "map.generation.autotiling_of_the_road_and_railroad",
    "map.generation.choosing_train_s_stop_position", "map.generation.general_grid_adjustment",
    "map.generation.generating_water",
    "map.generation.autotiling_of_the_terrain", "map.generation.generating_solid_object",
    "map.generation.placing_building_may_take_a_while", "map.generation.placing_building_may_take_a_while",
    "map.generation.generating_environment", "map.generation.general_adjustment", "misc.insert.quest_generation",
    "map.generation.generating_dynamic_grass", "map.generation.generating_shadows_and_minimap",
    "map.generation.generate_dynamic_npc", "map.generation.calculating_dynamic_npc_path", "map.generation.almost_ready", ""};
// clang-format on
static_assert(std::size(step_texts) == map_generator::waiting_for_player + 1);

void dark_box(double left, double top, double right, double bottom)
{
    const draw_scope scope;
    drawing().colour = black;
    drawing().alpha = 0.5;
    draw_rectangle(left, top, right, bottom);
}

void draw_map_picture(area_id area)
{
    if (area == area_id::prologue)  // it has none
        return;
    // The picture is placed on a grid four times finer than the 480 x 270 one that the caller
    // uses.
    const gui_scope screen(1920, 1080);
    draw_sprite("s_loading_" + std::string(from_map_enum_to_map_macro(area)), 0, {});
}

}

void loading_map::on_create() { set_timer(0, 1); }  // the tips are there when the controller is

void loading_map::on_timer(int)
{
    // The upper bound is the last index, so an empty list has to be kept out: it would give -1.
    // Then tip_ stays 0 and draw_tip() shows nothing.
    if (const controller* room = the_controller(); room && !room->suggerimento_text.empty())
        tip_ = std::size_t(cosmetic_random().whole(0, std::int64_t(room->suggerimento_text.size()) - 1));
}

void loading_map::on_step()
{
    if (raid_is_playable()) {
        if (!enter_raid_event_performed_ && is_in_raid())
            mods_perform_event("enter_raid");
        // Set even when is_in_raid() is false, so the event is sent on the first playable step or
        // not at all.
        enter_raid_event_performed_ = true;
        alpha_screen_ -= fade;
        if (alpha_screen_ <= 0)
            destroy(*this);
    }
    // Far from the player the instance could fall asleep, and the fade would stop.
    player_follow_local(*this);
}

void loading_map::on_gui_draw() const
{
    const map_generator* raid = raid_map();
    if (!raid)
        return;
    const draw_scope scope;
    const gui_scope hud(480, 270);
    // The picture, bar and tip vanish in one frame when play begins. The sheet that replaces them
    // starts at full opacity, so the map shows through only gradually.
    if (raid->state == map_generator::playable) {
        drawing().colour = black;
        drawing().alpha = alpha_screen_;
        draw_rectangle(0, 0, 480, 270);
    } else {
        clear_target(black);
        draw_map_picture(raid->area);
        draw_progress(raid->state);
        draw_tip();
    }
    if (raid->state == map_generator::waiting_for_player)
        draw_prompt();
    if (general_debug()) {
        drawing().align_x = horizontal::right;
        draw_text({400, 1}, "seed: " + to_text(map_seed()));
    }
}

void loading_map::draw_progress(int state) const
{
    const sprite_id bar("s_loading_bar");
    const sprite_facts& facts = sprite_info(bar);
    const double left = 240 - facts.width / 2.0;
    dark_box(0, bar_top - 10.5, 480, bar_top + facts.height + 7);
    draw_sprite(bar, 0, {left, bar_top});
    // The last state has index 20, so state 5 fills a quarter of the bar and state 10 fills half.
    // Dividing by a double keeps the fraction.
    const double built = facts.width * state / double(map_generator::waiting_for_player);
    draw_sprite_part(bar, 1, 0, 0, built, facts.height, {left, bar_top});

    const draw_scope scope;
    language_set_font(0);
    drawing().align_y = vertical::middle;
    draw_text(point{left, bar_top - 8} + language_font_offset(), language_get_string(step_texts[state]) + "...");
}

void loading_map::draw_tip() const
{
    const controller* room = the_controller();
    if (!room || tip_ >= room->suggerimento_text.size())
        return;
    const draw_scope scope;
    language_set_font(0);
    const std::string tip = language_get_string(room->suggerimento_text[tip_]);
    const text_options wrapped{.wrap_width = 400};
    // The text stands on a fixed bottom edge, so the box grows upwards as the tip wraps: a text 20
    // high gets a box from 191 to 215.
    dark_box(0, tip_bottom - text_height(tip, wrapped) - 4, 480, tip_bottom);
    drawing().align_x = horizontal::centre;
    drawing().align_y = vertical::bottom;
    draw_text({240, tip_bottom + language_font_offset().y}, tip, wrapped);
}

void loading_map::draw_prompt() const
{
    const rectangle area = continue_prompt_area(prompt_place);
    dark_box(area.left - 4, area.top - 4, area.right + 4, area.bottom + 4);
    draw_continue_prompt(prompt_place);
}
