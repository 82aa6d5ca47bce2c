/*
 * Counts the frames that the local player spends near an exit, and ends the raid when there are
 * enough. on_step asks counts whether the frame qualifies, raises or clears timer_exit, and hands
 * over to fire at the limit. The drawing side only reads that counter: countdown turns it into
 * text, which on_gui_draw paints and extraction_countdown_area measures, so both agree on when
 * something is shown.
 */
#include "worldgen/objects/extraction_point.h"

#include "core/clock.h"
#include "dialogue/story_actions.h"
#include "engine/graphics/draw.h"
#include "engine/text/text_layout.h"
#include "engine/world/camera.h"
#include "environment/effects/particle_registry.h"
#include "foundation/language.h"
#include "mods/mod_events.h"
#include "player/camera.h"
#include "player/local_player.h"
#include "player/player.h"
#include "progression/achievements.h"
#include "world/families.h"
#include "world/location.h"
#include "world/room_exits.h"
#include "world/room_services.h"

#include <cstdio>

namespace {

constexpr double smoke_seen_from = 600;

constexpr point countdown_place{187, 95};  // the middle of its left edge
constexpr double countdown_scale = 2;

// Mods get -1 for the area when there is no current map.
int area_for_mods() { return get_map_now() ? static_cast<int>(*get_map_now()) : -1; }

}

void extraction_point::on_create()
{
    depth = -9999;
    create(kind_by_name("light_extraction_point"), {x() + 8, y() - 8});
}

void extraction_point::list_fields(field_table& fields)
{
    fields.add("timer_exit", &extraction_point::timer_exit);
    fields.add("timer_exit_max", &extraction_point::timer_exit_max);
    fields.add("uscito", &extraction_point::uscito);
    fields.add("minimum_dis_exit", &extraction_point::minimum_dis_exit);
    fields.add("draw_timer", &extraction_point::draw_timer);
    fields.add("draw_smoke", &extraction_point::draw_smoke);
}

void extraction_point::on_step()
{
    if (uscito || !player_exists_local())
        return;
    player& who = *local_player();
    if (draw_smoke && distance(who.position(), centre()) < smoke_seen_from)
        create_particle(particle_slot::extraction_smoke, centre());

    // Kept from before the update, so that mods hear of a start or a cancellation only in the
    // frame where the count leaves 0 or returns to it. The frame that reaches the limit reports
    // neither.
    const bool was_counting = timer_exit > 0;
    // One frame that doesn't count throws away the whole wait: after 299 of 300, a step out of
    // range starts again from 0.
    timer_exit = counts(who) ? timer_exit + 1 : 0;
    if (timer_exit >= timer_exit_max)
        fire(who);
    else if (!was_counting && timer_exit > 0)
        mods_perform_event_about(*this, "extraction_started", who, *this, area_for_mods());
    else if (was_counting && timer_exit == 0)
        mods_perform_event_about(*this, "extraction_cancelled", who, *this, area_for_mods());
}

// True while the player's time here counts. It doesn't while the inventory is open, after the player's death, when the raid has
// ended already, or on the train that brings the player: some exits lie beside the rails.
bool extraction_point::counts(const player& who) const
{
    return distance(who.position(), centre()) < minimum_dis_exit && who.state != player_state::inventory
        && !is_out_of_world(who.state) && who.hp > 0 && !exists(family::exit_screen);
}

void extraction_point::fire(player& who)
{
    // on_step tests this before anything else, so no later step can end the raid a second time.
    uscito = true;
    // The prologue ends through the same code, but neither tells mods of an extraction nor marks
    // the first one in the story.
    const bool is_a_real_raid = get_map_now() && !map_is(area_id::prologue);
    if (is_a_real_raid) {
        mods_perform_event("raid_extracted", who, area_for_mods());
        story_actions_done()[story_first_extraction] = true;
    }
    player_set_local_state(player_state::start);
    the_exits().end_raid(raid_end::extracted);
    tutorial_achievement();
    camera_set_mode(camera_mode::player);
    set_camera(camera_view().left, camera_view().top, 480, 270);
    destroy(who.torch_holder);
    set_controller_timer(timer_culling, timer_never);
    destroy(*this);
}

std::string extraction_point::countdown() const
{
    if (timer_exit <= 0 || !draw_timer || player_get_local_hp() <= 0)
        return {};
    constexpr std::string_view placeholder = "[TIME_REMAINING]";
    char seconds[32];
    // The cast keeps the fraction: with 300 frames for five seconds, a count of 150 gives 2.50.
    std::snprintf(seconds, sizeof seconds, "%.2f", double(timer_exit_max - timer_exit) / frames_a_second);
    std::string text = language_get_string("ui.extract_time");
    // A translation without the placeholder is shown as it stands, without the number.
    if (const std::size_t at = text.find(placeholder); at != text.npos)
        text.replace(at, placeholder.size(), seconds);
    return text;
}

void extraction_point::on_gui_draw() const
{
    const std::string text = countdown();
    if (text.empty())
        return;
    const draw_scope scope;
    const gui_scope hud(480, 270);
    language_set_font(0);
    // extraction_countdown_area relies on this alignment when it reaches equally far up and down
    // from the place.
    drawing().align_y = vertical::middle;
    const point place = countdown_place + language_font_offset();
    draw_text(place, text,
        {.x_scale = countdown_scale,
            .y_scale = countdown_scale,
            .tint = rgb(0, 255, 0),
            .outline = 2,
            .outline_colour = rgb(25, 27, 25)});
}

std::optional<rectangle> extraction_countdown_area()
{
    constexpr double half_height = 10;
    std::optional<rectangle> area;
    // If several exits are counting, the last one visited gives the area. A text 60 wide at scale
    // 2 spans 187 to 307 across and 85 to 105 down.
    each_as<extraction_point>(extraction_point_kind, [&](const extraction_point& exit) {
        const point from = countdown_place;
        if (const std::string text = exit.countdown(); !text.empty())
            area = {
                from.x, from.y - half_height, from.x + language_string_width(text, 0) * countdown_scale, from.y + half_height};
    });
    return area;
}
