/*
 * Turns an NPC's execution record into debug output: a short label, a panel of text, and lines and
 * circles drawn around the NPC. The label and the text only read the record, while the drawing
 * functions work through the shared `drawing()` state, so the colour and alpha set before a call
 * matter. `ai_human_debug_details` joins most of the parts and draws the panel last, over the
 * other marks. Both the label and the text ask `running_data()` for the current action and have
 * their own wording for when it gives none.
 */
#include "ai/core/overlay.h"

#include "ai/behaviours/moving/relocation.h"
#include "ai/core/execution.h"
#include "core/find.h"
#include "engine/graphics/draw.h"
#include "engine/text/text_layout.h"
#include "engine/world/camera.h"
#include "foundation/language.h"

#include <cstdio>

using namespace ai;

namespace {

// clang-format off
constexpr std::pair<action, std::string_view> plain_labels[] = {
    {action::choose_tactic, "Decide"},        {action::shoot, "Shoot"},               {action::reload, "Reload"},
    {action::scatter, "Scatter"},             {action::relocation, "Relocate"},       {action::peek_reposition, "Relocate"},
    {action::find_angle, "Find angle"},       {action::flank, "Flank"},               {action::hit_reaction, "Hit cover"},
    {action::suppression_cover, "Cover"},     {action::panic, "Panic"},               {action::defensive_reposition, "Fall back"},
    {action::hold_angle, "Hold"},             {action::hold_position, "Hold"},        {action::reload_push, "Push"},
    {action::heal_push, "Push"},              {action::flash_push, "Push"},           {action::covering_fire, "Cover fire"},
    {action::grenade, "Grenade"},             {action::interception, "Intercept"},    {action::chase, "Chase"},
    {action::investigate, "Investigate"},     {action::search, "Search"},             {action::return_assignment, "Return"},
    {action::assignment, "Assigned"},         {action::scene_assignment, "Scripted"}, {action::aim_reaction, "Warn"},
};
// clang-format on

template <typename Enum>
std::string_view label_for(
    Enum which, std::initializer_list<std::pair<Enum, std::string_view>> labels, std::string_view otherwise)
{
    // Searches the pairs by their first member. The returned view must refer to text that outlives
    // the list, such as the literals in the calls below, not to a temporary string.
    const auto* found = find_in(labels, which, &std::pair<Enum, std::string_view>::first);
    return found ? found->second : otherwise;
}

// Each action keeps its state in a different part of the record, so the switch picks the field to
// read: phase, mode, tactic, withdrawal or routine. Actions with one fixed label come from
// `plain_labels`, and an action listed in neither place still gets "Act".
std::string_view label_of_action(const execution_record& e, const action_data& data)
{
    const bool scans = e.now < e.routines.scan_until;
    const routine_kind routine = e.routines.kind;
    switch (e.running()) {
    case action::shoot_retreat:
        return label_for(data.phase, {{action_phase::fire, "Fire burst"}, {action_phase::settle, "Settle"}}, "Retreat");
    case action::withdraw:
        return label_for(e.withdrawal.phase, {{withdrawal_phase::fight, "Fight"}, {withdrawal_phase::hold, "Hide"}}, "Flee");
    case action::prepare_advance:
        return label_for(data.mode, {{prepare_mode::reload, "Reload"}, {prepare_mode::grenade, "Grenade"}}, "Prepare");
    case action::combat_move: return data.tactic == tactic::strafe ? "Strafe" : "Space out";
    case action::position: return e.combat.tactic == tactic::cover ? "Cover" : "Reposition";
    case action::peek:
        // `data.fire` matters only in the exposed phase, where it tells shooting from looking. A
        // phase outside these three falls back to "Peek wait".
        return label_for(data.phase,
            {{action_phase::returning, "Peek back"}, {action_phase::out, "Peek out"},
                {action_phase::exposed, data.fire ? "Peek fire" : "Peek look"}},
            "Peek wait");
    case action::danger:
        return label_for(e.compat.mode, {{danger_mode::flash, "Flashed"}, {danger_mode::emission, "Shelter"}}, "Evade");
    case action::idle: return e.now < e.combat.blocked_until ? "Retry" : "Idle";
    case action::route: return scans ? "Scan" : "Patrol";
    case action::routine:
        // A scan replaces the label of patrol and idle routines only. With `scan_until` at 12 and
        // the time at 10, a patrol reads "Scan", while another kind of routine keeps its own
        // label.
        return scans && (routine == routine_kind::patrol || routine == routine_kind::idle) ? "Scan" : label_of(routine);
    default: break;
    }
    for (const auto& [which, label] : plain_labels)
        if (which == e.running())
            return label;
    return "Act";
}

bool has_just_failed(const execution_record& e)
{
    // Both conditions count: `last_result` may still hold an earlier failure while an action runs,
    // and that is no longer worth showing.
    return e.running() == action::none && e.tree_context.last_result == bt_status::failure;
}

std::string seconds_text(double seconds, int decimals)
{
    char text[32];
    // `snprintf` cuts the text at 31 characters and ends it with a null, so a huge value cannot
    // overrun the buffer. A value of 3.14159 with one decimal gives "3.1s".
    std::snprintf(text, sizeof text, "%.*fs", decimals, seconds);
    return text;
}

std::string action_text(const execution_record& e)
{
    const action_data* const data = e.running_data();
    if (!data)
        return "transition";
    // In route mode the progress is in `route_phase`, so that one is shown. A phase with an empty
    // name drops the slash too.
    const std::string_view phase = data->route_mode ? name_of(data->route_phase) : name_of(data->phase);
    return join_text({name_of(e.running()), phase.empty() ? "" : " / ", phase});
}

std::string contact_text(const execution_record& e)
{
    // A target out of sight shows the age of the last observation: observed at 10.0, now 12.5,
    // gives "memory 2.5s".
    if (e.knowledge.valid)
        return e.knowledge.visible ? "sees target" : "memory " + seconds_text(e.now - e.knowledge.observed_at, 1);
    // The lower limit of 1 prevents a division by zero, and the clamp keeps the result within 0
    // and 100%. An alert of 30 out of 120 gives 25%, and 150 out of 120 gives 100%.
    const double alert = std::clamp(e.perception.alert / std::max(1.0, e.npc.alert_player_max), 0.0, 1.0);
    return join_text({"unaware / alert ", nearest_whole(alert * 100), "%"});
}

std::string_view reason_to_hold(const execution_record& e)
{
    const lost_contact_record& lost = e.combat.lost_contact;
    // The tests run in order of precedence, so a refused chase hides both timers. "ally advancing"
    // is reached by elimination, when the chase is allowed and both times have passed; no ally is
    // looked up here.
    if (!lost.chase_allowed)
        return "chase declined";
    if (e.now < lost.hold_until)
        return "watching";
    return e.now < lost.next_advance ? "advance pause" : "ally advancing";
}

// The panel stands to the right of the NPC, or to its left when there is no room, and never below the view.
void draw_panel(point npc_place, const std::string& text)
{
    constexpr point margin{4, 3}, offset{18, 14};
    const draw_scope scope;
    language_set_font(0);
    const text_options options{.separation = 10, .wrap_width = 224, .tint = white, .alpha = 1};
    // `reach` runs from the corner of the text to the far edge of the box, so it includes one
    // margin. The margin on the near side is taken off in `from`.
    const point reach = text_size(text, options) + margin;
    const rectangle screen = camera_view();
    point corner = npc_place + offset;
    // With the NPC at x 600, a text 100 wide and the view ending at 700, the box would reach 600 +
    // 18 + 104 = 722. The corner then moves to 600 - 18 - 104 = 478, and the box ends at 582, 18
    // short of the NPC.
    if (corner.x + reach.x > screen.right)
        corner.x = npc_place.x - offset.x - reach.x;
    corner.y = std::min(corner.y, screen.bottom - reach.y);
    const point from = corner - margin, to = corner + reach;
    // The box has to come before the text, or it would cover it. The text brings its own tint and
    // alpha in `options`.
    drawing().colour = black;
    drawing().alpha = 0.85;
    draw_rectangle(from.x, from.y, to.x, to.y);
    drawing().align_x = horizontal::left;
    drawing().align_y = vertical::top;
    draw_text(corner, text, options);
}

}

std::string_view ai_human_debug_label(const execution_record& e)
{
    const action_data* const data = e.running_data();
    if (!data)
        return has_just_failed(e) ? "Retry" : "Decide";
    // A fight takes precedence over the action's own label, whether the action itself is fighting
    // or its route has gone into the fight phase.
    return data->fighting || (data->route_mode && data->route_phase == route_phase::fight) ? "Fight" : label_of_action(e, *data);
}

std::string ai_human_debug_text(const execution_record& e)
{
    const command_record& commands = e.commands;
    std::string text = join_text({ai_profile_training_name(e.config().training), " / ", e.profile.personality.style});
    // Each added line brings its newline in front, so optional lines can be left out without
    // leaving a gap or a trailing newline.
    const auto add_line = [&](const auto&... parts) { text += join_text({"\n", parts...}); };
    add_line("Action: ", action_text(e));
    add_line("Contact: ", contact_text(e), " / path: ", name_of(commands.path_status));
    add_line("Choice: ", e.combat.decision_reason);
    if (e.withdrawal.active)
        add_line("Escape: ", name_of(e.withdrawal.phase), " / ", e.withdrawal.reason);
    if (!e.perception.previous.empty())
        add_line("Previous contacts: ", e.perception.previous.size());
    if (e.investigation.active)
        add_line("Search: ", name_of(e.investigation.phase), " / ", e.investigation.reason);
    if (e.running() == action::hold_position)
        add_line("Hold: ", reason_to_hold(e));
    if (e.knowledge.valid)
        add_line("Grenade: ", e.grenade.reason, " / cover: ", e.combat.defense.reason);
    // `reflex_required` is counted in frames, and the division turns it into seconds: half of
    // `frames_a_second` prints as "0.50s".
    if (e.knowledge.visible)
        add_line("Reaction: ", commands.reflex_reason, " / ", seconds_text(commands.reflex_required / frames_a_second, 2));
    if (e.knowledge.valid && commands.camera_fire.reason != "not_player")
        add_line("Camera fire: ", commands.camera_fire.reason);
    if (has_just_failed(e))
        add_line("Retry: ", e.tree_context.last_reason);
    return text;
}

bool ai_human_debug_knows_contact(const execution_record& e) { return e.knowledge.valid; }

colour ai_human_debug_contact_colour(const execution_record& e)
{
    // Grey stands for no contact, green for a target in sight and orange for a remembered one.
    if (!e.knowledge.valid)
        return rgb(128, 128, 128);
    return e.knowledge.visible ? rgb(0, 255, 0) : rgb(255, 160, 64);
}

// Draws in whatever colour and alpha the caller has set.
void ai_human_debug_vision(const npc& self)
{
    constexpr int segments = 24;
    const view sight = ai_perception_view(self);
    if (!sight.enabled)
        return;
    // The pen starts at the NPC, so the first pass draws one straight side of the sector. The
    // later passes draw the arc, and the line after the loop closes the shape.
    point pen = self.position();
    for (int i = 0; i <= segments; ++i) {
        // The cast prevents an integer division, which would give 0 for every `i` below 24. With
        // an angle of 90, the bearing goes from -45 at `i` = 0 through 0 at 12 to +45 at 24,
        // relative to the weapon's direction.
        const double bearing = self.weapon_pointing_direction + sight.angle * (static_cast<double>(i) / segments - 0.5);
        const point on_arc = self.position() + step_towards(bearing, sight.distance);
        // `std::exchange` hands over the old pen position as the start of the line and moves the
        // pen to its end.
        draw_line(std::exchange(pen, on_arc), on_arc);
    }
    draw_line(pen, self.position());
    draw_circle(self.position(), sight.minimum, true);
}

void ai_human_debug_way(const execution_record& e)
{
    constexpr colour cyan = rgb(0, 255, 255);
    const draw_scope scope;
    if (const action_data* const data = e.running_data();
        data && data->route_mode && data->route_phase != route_phase::fight && data->route_plan)
        ai_human_route_draw(*e.tree_context.active_slot());
    const command_record& c = e.commands;
    // Yielding and deferred paths count as well as movement, so an NPC that is waiting still shows
    // where it is bound. Commands that their token no longer owns are left out.
    if (!ai_commands_owned(e, c.token)
        || !(c.moving || c.path_status == path_status::yielding || c.path_status == path_status::deferred))
        return;
    drawing().colour = cyan;
    drawing().alpha = 0.35;
    draw_line(e.npc.position(), c.goal);
    drawing().alpha = 1;
    // The larger black circle goes first, so that the cyan one lies on top of it.
    drawing().colour = black;
    draw_circle(c.goal, 4);
    drawing().colour = cyan;
    draw_circle(c.goal, 2.5);
}

void ai_human_debug_details(const execution_record& e)
{
    const draw_scope scope;
    const point here = e.npc.position();
    // Set before the call because `ai_human_debug_vision` chooses no colour itself; the low alpha
    // keeps the sector faint.
    drawing().colour = white;
    drawing().alpha = 0.25;
    ai_human_debug_vision(e.npc);
    drawing().alpha = 1;
    ai_investigation_draw(e);
    ai_cover_draw(e);
    ai_hearing_draw(e);
    ai_tracking_draw(e);
    if (e.knowledge.valid) {
        const point focus = ai_contact_focus(e).place;
        drawing().colour = ai_human_debug_contact_colour(e);
        drawing().alpha = 0.5;
        draw_line(here, focus);
        drawing().alpha = 1;
        draw_circle(focus, 4, true);
    }
    // Back to white, or the colour of the contact would carry over to the NPC's own circle.
    drawing().colour = white;
    draw_circle(here, 12, true);
    draw_panel(here, ai_human_debug_text(e));
}
