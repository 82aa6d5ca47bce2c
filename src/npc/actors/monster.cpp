/*
 * Gives animals and monsters what they share on top of an NPC: setup by kind, calls, a way out of
 * walls, turning, rearing, a shadow and a carcass. Creation picks a row of habits and a
 * definition, which later steps and drawing rely on. A step frees the monster from walls before
 * the NPC's own step moves it. The end of the step compares the new position with the previous one
 * to choose the side it faces, then decides whether it rears, and drawing only shows the result.
 */
#include "npc/actors/monster.h"

#include "core/find.h"
#include "core/random.h"
#include "engine/graphics/draw.h"
#include "engine/space/collision.h"
#include "engine/world/camera.h"
#include "environment/light/light_controller.h"
#include "foundation/difficulty.h"
#include "inventory/containers/container.h"
#include "npc/actors/npc_overlays.h"
#include "npc/actors/npc_presence.h"
#include "npc/actors/npc_setup.h"
#include "npc/states/beast_mind.h"
#include "npc/states/monster_moves.h"
#include "npc/states/motion_cells.h"
#include "world/families.h"
#include "world/kind_register.h"
#include "worldgen/raid_map.h"

#include <algorithm>

// A kind without a row in the table gets these defaults: a shadow of normal size and no calls,
// since `variants` is 0.
struct monster_habits {
    std::string_view kind;
    double shadow = 1;            // the scale of its shadow; 0 for none
    std::string_view calls = {};  // the names of its sounds without the number at the end
    int variants = 0;
    // In percent, not a fraction: 0.833 makes a call about once in 120 frames.
    double call_percent = 0;  // a frame, while it is alert
    bool calls_at_rest = false, treads_heavily = false;
};

namespace {

// clang-format off
constexpr monster_habits habits[] = {
    {"enemy_wolf_brown",         1,    "snd_wolf_bark",   5, 50.0 / 81 * 5 / 8},  // and it pants
    {"enemy_boar",               1.5,  "snd_boar_grunt",  5, 0.833},
    {"enemy_boar_zombie",        1.5,  "snd_boar_grunt",  5, 0.833},
    {"enemy_ghoul",              1,    "snd_ghoul_call",  4, 0.333},
    {"enemy_ghoul_2",            1,    "snd_ghoul_call",  4, 0.333},
    {"enemy_blink",              1,    "snd_blink_call",  3, 0.333},
    {"enemy_spider",             1.25, "snd_spider_call", 4, 0.833},
    {"rat_v2",                   0.75, "snd_rat_call",    3, 0.833, true, true},
    {"enemy_big",                2,    "",                0, 0,     false, true},
    {"enemy_rat",                0.5},
    {"enemy_rabbit",             0.5},
    {"enemy_crow",               0.5},
    {"enemy_anomaly_electric",   0},
    {"enemy_crystal_violet",     0},
    {"enemy_crystal_violet_npp", 0},
};
// clang-format on
constexpr monster_habits plain_habits{};

}

void monster::list_fields(field_table& fields)
{
    npc::list_fields(fields);
    fields.add("damage_on_hit", &monster::damage_on_hit);
}

// The parent kind itself has no definition. It gives an empty key, at which on_create() skips
// npc_setup().
npc_key monster::definition() const { return kind() == family::enemy_mutant_parent ? npc_key() : npc_key(record_of(kind())); }

void monster::on_create()
{
    constexpr falloff heavy_steps{96, 200, 1};
    // The habits are chosen before anything can return early, because on_step() and draw_shadow()
    // read them without a test for null.
    const auto* own = find_in(habits, facts_of(kind()).name, &monster_habits::kind);
    habits_ = own ? own : &plain_habits;
    npc::on_create();
    if (has_gone())  // by a mod's handler
        return;
    // The hit points are scaled in on_timer() and not here, so that npc_setup() and the handlers
    // of derived classes have finished by then.
    set_timer(timer_settle, 1);
    if (const npc_key id = definition())
        npc_setup(*this, id);
    sprite_rearing_ = sprite_by_name(sprite_name(sprite_move) + "_rearing");
    if (habits_->treads_heavily)
        emitter_walk.set_falloff(heavy_steps);
    target_for_image_scale = x() + 1;
}

void monster::on_timer(int number)
{
    switch (number) {
    case timer_recovery: beast->can_attack = true; return;
    case timer_settle: scale_hp_once(difficulty_get(difficulty::enemy_mutant_hp)); [[fallthrough]];
    default: return npc::on_timer(number);
    }
}

void monster::on_step()
{
    if (raid_is_playable())
        keep_out_of_walls();
    npc::on_step();
    if (!has_gone() && habits_->variants > 0 && cosmetic_random().chance(habits_->call_percent)
        && (habits_->calls_at_rest || is_alert()))
        call_out();
}

void monster::call_out() const { cry(*this, any_sound(habits_->calls, habits_->variants), 5); }

void monster::keep_out_of_walls()
{
    // The timer isn't reset while the monster is stuck, so after the first overlap the test runs
    // at each call. Were the limits 60 and 5, a stuck monster would be noticed at call 60, counted
    // again at 61, 62 and 63, and moved at 64. A single free test resets both counts.
    if (++unstuck_counter_timer < unstuck_counter_timer_max)
        return;
    const bool is_in_a_wall = overlap(*this, family::solid);
    if (is_in_a_wall && ++unstuck_counter < unstuck_counter_max)
        return;
    unstuck_counter_timer = 0;
    unstuck_counter = 0;
    if (is_in_a_wall)
        jump_to_free_cell();
}

void monster::jump_to_free_cell()
{
    constexpr int farthest = 4;
    // Searches outwards along eight rays, straight ways before diagonals, and takes the first cell
    // where the mask fits as well. From column 10, row 6, the third way at distance 2 is column
    // 10, row 4. If nothing is free within four cells, the monster stays where it is.
    constexpr motion_cell ways[] = {{1, 0}, {-1, 0}, {0, -1}, {0, 1}, {1, -1}, {-1, -1}, {-1, 1}, {1, 1}};
    const motion_cell here = motion_cell_at(position());
    for (int cells = 0; cells <= farthest; ++cells)
        for (const motion_cell way : ways)
            if (const motion_cell cell{here.column + way.column * cells, here.row + way.row * cells};
                cell.is_free() && !overlap_at(*this, cell.centre(), family::solid))
                return set_position(cell.centre());
}

void monster::on_end_step()
{
    npc::on_end_step();
    turn();
    rears_ = rears_up();
}

// A monster that winds up for an attack on the spot looks at its prey, so that the player can tell what is coming. One that
// jostles for its prey steps to and fro without turning each time, and one that doubles back runs on a little before it turns
// again.
void monster::turn()
{
    constexpr double way_to_turn = 3;
    constexpr int shortest_look = 12;
    using enum npc_state;
    const bool winds_up = state == wolf_ringhio || state == wolf_attack_1 || state == boar_raspare || state == ghoul_attack1;
    double ahead = x() - previous_position().x;
    // Standing still, it leans by the distance to its prey instead, so prey 3 px or more to one
    // side and a neutral lean are enough to turn at once.
    if (const instance* const prey = ahead == 0 && winds_up ? target.active() : nullptr)
        ahead = prey->x() - x();
    // The lean must reach its limit on the other side before a turn. From 3, a monster that runs
    // left at 1 px a frame passes 0 after three frames and turns at -3 after six. The clamp
    // returns the limit exactly, so the comparison below can use equality.
    lean_ = std::clamp(lean_ + ahead, -way_to_turn, way_to_turn);
    frames_since_turn_ = std::min(frames_since_turn_ + 1, shortest_look);
    if (lock_image_xscale || ahead == 0 || std::abs(lean_) != way_to_turn)
        return;
    const double side = lean_ < 0 ? -1 : 1;
    const bool turns = side * x_scale() < 0;
    if (turns && !winds_up && frames_since_turn_ < shortest_look)
        return;
    set_scale(side, y_scale());
    if (turns)
        frames_since_turn_ = 0;
}

void monster::on_draw() const
{
    constexpr double tallest = 128;
    npc::on_draw();
    if (!on_screen && gap(camera_view(), position()) > tallest)
        return;
    if (alpha > 0) {
        const draw_scope scope;
        drawing().share_seen = share_seen_by_night(position());
        draw_shadow();
        // Begins after the shadow is drawn, so that the shadow doesn't flash with the body.
        const hit_flash_scope flash(shader_hit, sprite(), frame);
        if (const sprite_id shown = shown_sprite(); shown != sprite())
            draw_sprite(shown, frame, position(), x_scale(), y_scale(), 0, white, alpha);
        else
            draw_self();
    }
    npc_draw_skill_marks(*this);
    draw_monster_overlays(*this);
}

sprite_id monster::shown_sprite() const { return rears_ ? sprite_rearing_ : sprite(); }

// A monster without an animation for its attack rears up close to its prey, to warn of the bite. It stays up until the prey is
// a little farther away, or it would flicker at the limit.
bool monster::rears_up() const
{
    // At 45 px a monster that is up stays up, and one that is down stays down.
    const double warning_distance = rears_ ? 52 : 40;
    const instance* const prey = sprite_rearing_ && is_alert() ? target.active() : nullptr;
    return prey && distance(position(), prey->position()) < warning_distance;
}

void monster::draw_shadow() const
{
    static const sprite_id shadow("s_shadow");
    if (casts_shadow_ && habits_->shadow > 0)
        draw_sprite(shadow, 0, {x(), bounding_box().bottom - 1}, habits_->shadow, habits_->shadow, 0, black, 0.5 * alpha);
}

void monster::on_destroy()
{
    npc::on_destroy();
    if (!delete_npc)
        leave_carcass();
}

void monster::leave_carcass() const
{
    container& carcass = container_create(position(), npc_get_chest_dropped(npc_id));
    carcass.lie_as(sprite_dead);
    carcass.name_chest = npc_name;
    carcass.create_item_in_chest = create_item_in_chest;
    // A smaller depth is nearer the viewer, so the 10 puts the carcass behind what has a depth of
    // -y at the same height.
    carcass.depth = -y() + 10;
    carcass.set_scale(x_scale(), 1);
}
