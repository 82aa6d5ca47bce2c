/*
 * Draws text and shapes over NPCs: a readout for people and for monsters while npc_glance_readout
 * gives an angle, and overlays for developers behind the debug switches. What is shown of a person
 * comes from the record of the tree AI while that is in control, and otherwise from the weighted
 * mind and the NPC's own fields. The labels share draw_label, which places them by their height
 * above the NPC's position.
 */
#include "npc/actors/npc_overlays.h"

#include "ai/core/ai_human.h"
#include "ai/core/overlay.h"
#include "devtools/debug_switches.h"
#include "engine/graphics/draw.h"
#include "engine/input/input.h"
#include "engine/text/text_layout.h"
#include "foundation/helpers.h"
#include "foundation/language.h"
#include "game_ui/aim_cursor.h"
#include "npc/actors/npc_presence.h"
#include "npc/states/targets.h"
#include "npc/weighted_ai/sub_states.h"
#include "world/families.h"

namespace {

constexpr double label_height = 20;

// By sub-state; empty for numbers without a label.
// clang-format off
constexpr std::string_view sub_state_labels[] = {
    "Patrol", "Idle", "Eat", "Drink", "Smoke", "Work", "Guard", "Campfire", "Guitar", "Return",
    "Patrol", "Shoot", "Cover", "Hit cover", "Relocate", "Reposition", "Chase", "Close in", "Assist", "Search",
    "Reload", "Look", "", "Listen", "Aim", "Aim / move", "Spread out", "Hit cover", "Check body", "Space out",
    "Evade", "Flashed", "Grenade", "Shelter", "", "", "Watch", "Warn",
};
// clang-format on

// Returns the top left corner of the label.
point draw_label(const npc& self, double above, std::string_view text)
{
    const draw_scope scope;
    language_set_font(0);
    drawing().align_x = horizontal::centre;
    drawing().align_y = vertical::top;
    const point at = self.position() + language_font_offset() - point{0, above};
    draw_text(at, text, {.tint = white, .alpha = 1, .outline = 1});
    // The text is centred on `at`, so its left edge is half its width further left: for a text 60
    // px wide at x 200, the corner is at x 170.
    return at - point{text_size(text).x / 2, 0};
}

// The circle of the present radius keeps the colour that was set before; the two limits are red.
// `cross` is an offset from the centre, not a place in the room.
void draw_aim_circle(const class_npcr_recoil& aim)
{
    const draw_scope scope;
    const point centre = aim.cross_center;
    draw_circle(centre, aim.radius_now, true);
    drawing().colour = rgb(255, 0, 0);
    draw_circle(centre, aim.radius_min, true);
    draw_circle(centre, aim.radius_max, true);
    draw_sprite("s_bullet_shell", 0, centre + aim.cross);
}

// Having a record isn't enough, since an NPC keeps it while it is in another state or dead.
// Callers may dereference `ai_execution` once this is true.
bool is_driven_by_tree(const npc& self) { return self.ai_execution && self.hp > 0 && self.state == npc_state::human_general; }

// The tree AI keeps its enemy in a record of its own, and not in `target`.
bool has_enemy_to_aim_at(const npc& self)
{
    return self.target.active() || (is_driven_by_tree(self) && ai_human_debug_knows_contact(*self.ai_execution));
}

// With a record but without the tree in control, an NPC in the state `dummy` with 40 `hp` is
// "Scripted", and one with -100 is "Dead". Without a record, the sub-state of the weighted mind
// gives the label.
std::string_view state_label(const npc& self)
{
    if (is_driven_by_tree(self))
        return ai_human_debug_label(*self.ai_execution);
    if (self.ai_execution)
        return self.hp > 0 ? "Scripted" : "Dead";
    // A negative number would become a huge index here and fail the check of the size. So 16 gives
    // "Chase", while 22, which has an empty label, and 38, which is past the end, both give
    // "Idle".
    const auto code = static_cast<std::size_t>(self.weighted->human_state_now);
    return code < std::size(sub_state_labels) && !sub_state_labels[code].empty() ? sub_state_labels[code] : "Idle";
}

bool is_inspected(const npc& self)
{
    constexpr double reach = 24;
    // Of two people 10 and 18 px from the aim point, the nearer one alone is inspected, so their
    // details don't cover each other. The search for the nearest comes last, and is skipped for
    // those out of reach.
    return key_held(keys::alt) && distance(aim_point(), self.position()) <= reach
        && nearest(family::npc_human_parent, aim_point()) == &self;
}

void draw_state_label(const npc& self)
{
    // Null unless the tree is in control. The way, the details and the colour of the dot depend on
    // it; without it the dot is grey.
    const ai::execution_record* const mind = is_driven_by_tree(self) ? self.ai_execution.get() : nullptr;
    if (mind)
        ai_human_debug_way(*mind);
    if (mind && is_inspected(self))
        ai_human_debug_details(*mind);
    const point corner = draw_label(self, label_height, state_label(self));
    const draw_scope scope;
    drawing().colour = mind ? ai_human_debug_contact_colour(*mind) : rgb(128, 128, 128);
    draw_circle(corner + point{-5, 4}, 2);
}

void draw_reflexes(const npc& self)
{
    // These four labels stand 10 px apart and start above `label_height`, which leaves the place
    // below them to the state label.
    draw_label(self, 28, concat("now: ", nearest_whole(self.riflessi)));
    draw_label(self, 38, concat("max: ", nearest_whole(self.riflessi_max)));
    draw_label(self, 48, concat("dis: ", nearest_whole(self.weighted->reflexes_distance)));
    draw_label(self, 58, concat("angle: ", nearest_whole(self.weighted->reflexes_angle)));
    draw_circle(self.last_seen, self.reflex_min_distance_last_known, true);
    if (ai_human_migrated(self))
        return ai_human_debug_vision(self);
    const view_triangle view = npc_view_triangle(self, 1);
    draw_triangle(view.eye, view.left, view.right, true);
}

}

void draw_human_readout(const npc& self)
{
    if (const std::optional<double> angle = npc_glance_readout(self)) {
        const double sweet_angle = npc_get_sweet_angle(self.npc_id);
        // An angle of 3 with a sweet angle of 12 gives 25. A sweet angle of 0 or less gives 0
        // instead of a division by zero.
        const double percent = sweet_angle > 0 ? nearest_whole(*angle / sweet_angle * 100) : 0;
        draw_label(self, label_height, concat(language_get_string("ui.shootingrange.hit"), " ", percent));
    }
}

void draw_human_debug_overlays(const npc& self)
{
    const debug_switch_set& switches = debug_switches();
    const draw_scope scope;
    // Without the depth test, things nearer to the viewer don't hide the overlays.
    drawing().depth_test = false;
    if (switches.show_npc_recoil && has_enemy_to_aim_at(self))
        draw_aim_circle(self.NPCrecoil);
    if (switches.show_npc_state)
        draw_state_label(self);
    if (switches.show_reflexes_npc)
        draw_reflexes(self);
}

void draw_monster_overlays(const npc& self)
{
    constexpr double state_height = 18;
    // This label doesn't depend on a debug switch, unlike the state below. It shows the angle
    // itself, where people get a percentage of their sweet angle.
    if (const std::optional<double> angle = npc_glance_readout(self))
        draw_label(self, label_height, concat("Angle: ", nearest_whole(*angle)));
    if (!debug_switches().show_npc_state)
        return;
    switch (self.state) {
    case npc_state::mutant_alert: draw_label(self, state_height, "alert"); return;
    case npc_state::mutant_patrol: draw_label(self, state_height, "patrol"); return;
    case npc_state::human_encounter_chase: draw_label(self, state_height, "force_chase"); return;
    default: return;
    }
}
