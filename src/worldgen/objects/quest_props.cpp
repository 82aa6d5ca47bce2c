/*
 * Ties props to the progress of quests and of the prologue. Gates and barriers ask for that
 * progress on a timer or on each step and destroy themselves once it is reached, while the hazard
 * strip falls idle. The lighthouse and the doors of the plant are worked from outside, through
 * switch_on and npp_doors_try_to_open, and carry the change out in their own on_step. Whatever
 * stops blocking the way also has to free its cells in the motion grid.
 */
#include "worldgen/objects/quest_props.h"

#include "dialogue/prologue_director.h"
#include "engine/audio/audio.h"
#include "engine/graphics/draw.h"
#include "environment/effects/particle_registry.h"
#include "environment/light/static_shadows.h"
#include "game_ui/hud/speech_text.h"
#include "player/local_player.h"
#include "player/player.h"
#include "quests/last_quest.h"
#include "quests/quest_database.h"
#include "quests/quest_state.h"
#include "world/debug_mode.h"
#include "world/families.h"
#include "world/raid_tally.h"
#include "worldgen/motion_grid.h"
#include "worldgen/steps/cells.h"
#include "worldgen/templates/building_templates.h"

#include <algorithm>

namespace {

constinit kind_ref npp_door_sx{"npp_door_sx"}, npp_door_dx{"npp_door_dx"}, spot{"quest_spot_parent"};

constexpr struct {
    std::string_view kind;
    // Compared with <, so the order of the stages in prologue_director matters.
    prologue_director::stage opens_at;
} prologue_gates[] = {{"solid_prologue_wolves", prologue_director::player_look_for_medical_box},
    {"solid_prologue_find_letter", prologue_director::player_look_for_letter},
    {"solid_prologue_letter_found", prologue_director::player_looted_body}};

constexpr double last_quest_npp_door_slide = 32;  // px
constexpr double slide_frames = 54;

// How far the hazard strip reaches up and down from its place, in px.
constexpr double strip_above = 15, strip_below = 76;

// Finds the first quest with this kind among its objectives and decides by that quest alone. The
// place of the objective is also the index into amount_now: for the third one, amount_now[2] has
// to reach its amount_max. A completed quest counts even if it holds no slot. False if no quest
// asks for the kind.
bool was_turned_off(kind_id control)
{
    for (const quest_def& quest : quest_database()) {
        const auto asked = std::ranges::find(quest.objective, control, &quest_objective::object);
        if (asked == quest.objective.end())
            continue;
        const class_quest_state* const held = quest_find_slot(quest.id);
        return quest_is_complete(quest.id) || (held && held->amount_now[asked - quest.objective.begin()] >= asked->amount_max);
    }
    return false;
}

}

void outpost_barrier::on_timer(int number)
{
    decor::on_timer(number);
    if (quest_is_active("kill_orel") || quest_is_complete("kill_orel"))
        destroy(*this);
}

void army_gate::on_create()
{
    decor::on_create();
    set_timer(timer_look, 60);
}

void army_gate::on_timer(int number)
{
    if (number != timer_look)
        return decor::on_timer(number);
    // Asks again every 120 frames until the quest is complete; general_debug opens the gate
    // without it.
    if (!quest_is_complete("unlock_makeshift_camp") && !general_debug())
        return set_timer(timer_look, 120);
    // Otherwise the motion grid would go on treating the place as blocked after the gate has gone.
    free_motion_cell(position());
    destroy(*this);
    repaint_static_shadows();
}

void prologue_gate::on_create()
{
    decor::on_create();
    for (const auto& [name, opens_at] : prologue_gates)
        if (name == facts_of(kind()).name)
            opens_at_ = opens_at;
}

void prologue_gate::on_step()
{
    const prologue_director* const story = the_prologue();
    // With no prologue director the gate stays shut.
    if (!story || story->state < opens_at_)
        return;
    free_motion_cell(position());
    destroy(*this);
}

void hazard_strip::on_step()
{
    if (quest_is_complete("machinery"))
        return;
    burst_particles(
        particle_slot::block_dust, {x() - 5, y() - strip_above, x() + 7, y() + strip_below}, 5, emitter_shape::diamond);
    // Half as wide as the dust, 6 px against 12. A strip at y 100 is deadly from 85 to 176.
    const rectangle deadly{x() - 3, y() - strip_above, x() + 3, y() + strip_below};
    if (player_exists_local() && deadly.contains(local_player()->position())) {
        // Set before the damage is dealt, so that the tally already holds the cause if the player
        // dies of it.
        raid_tally_now().last_damage_source = "crush";
        player_damage_local(999);
    }
}

// A thin bright beam between the jaws, with a soft halo.
void hazard_strip::on_draw_end() const
{
    if (quest_is_complete("machinery"))
        return;
    constexpr double reach = 8;
    constexpr colour halo = rgb(70, 24, 96), flank = rgb(96, 34, 124), core = rgb(255, 206, 255);
    const double beam = x() + 1, top = y() - strip_above, bottom = y() + strip_below, middle = (top + bottom) / 2;
    const draw_scope scope;
    drawing().blending = blending::additive;
    // In additive blending black adds nothing, so each of these four rectangles glows only towards
    // its one halo corner, next to the beam at half height. The corners go clockwise from the top
    // left.
    draw_rectangle(beam - reach, top, beam - 1, middle, {black, black, halo, black});
    draw_rectangle(beam - reach, middle + 1, beam - 1, bottom, {black, halo, black, black});
    draw_rectangle(beam + 1, top, beam + reach, middle, {black, black, black, halo});
    draw_rectangle(beam + 1, middle + 1, beam + reach, bottom, {halo, black, black, black});
    draw_rectangle(beam - 1, top, beam + 1, bottom, {flank, flank, flank, flank});
    draw_rectangle(beam, top, beam, bottom, {core, core, core, core});
}

void lighthouse::list_fields(field_table& fields)
{
    decor::list_fields(fields);
    fields.add("light_on", &lighthouse::light_on);
    fields.add("light_start", &lighthouse::light_start);
}

bool lighthouse::can_be_lit(point from) const
{
    constexpr point switch_box{48, 0};
    return !light_on && distance(from, position() + switch_box) < 16 && quest_is_active("clear_swamp");
}

void lighthouse::switch_on()
{
    constexpr int text_they_are_coming = 121;
    if (light_on)
        return;
    // Only a request: the next on_step creates the light and sets light_on, which makes can_be_lit
    // refuse from then on.
    light_start = true;
    // Spawners that are asleep have to start as well, so they are asked for explicitly.
    for (instance& wave : each(kind_by_name("spawner_ghoul_quest_swamp"), who::asleep_too))
        wave.set_timer(0, 480);
    set_timer(timer_sweep, 90);
    for (const instance& leader : each(kind_by_name("green_quest_swamp_leader")))
        draw_npc_text(leader, text_they_are_coming);
}

void lighthouse::on_step()
{
    if (!light_start)
        return;
    create(kind_by_name("light_faro_swamp"), {x() + 8, y() - 16}, 0);
    light_start = false;
    light_on = true;
}

void lighthouse::on_timer(int number)
{
    if (number == timer_sweep)
        play_sound(sound_by_name("snd_sweep_quest_swamp"), 15);
    else
        decor::on_timer(number);
}

void main_switch::on_timer(int number)
{
    constexpr double within_reach = 24;
    constexpr int frames_between_looks = 10;
    decor::on_timer(number);
    const instance* const control = nearest(spot, bounding_box().centre(), nullptr, who::asleep_too);
    // With no spot in reach the sprite stays as it is, but the look is still repeated.
    if (control && distance(control->position(), bounding_box().centre()) < within_reach)
        set_sprite(was_turned_off(control->kind()) ? "s_main_switch_off" : "s_main_switch");
    set_timer(timer_look, frames_between_looks);
}

int npp_door::side() const { return is_a(npp_door_sx) ? -1 : 1; }

void npp_door::on_create()
{
    decor::on_create();
    closed_x_ = x();
}

void npp_door::on_timer(int number)
{
    if (number != timer_finish)
        return;
    // The setup in decor runs on the first ring only, and before update_state, whose sprite has to
    // be the one that lasts.
    if (!std::exchange(setup_done_, true))
        decor::on_timer(number);
    // False refreshes the picture and leaves an open door open.
    update_state(false);
    set_timer(timer_finish, 30);
}

bool npp_door::update_state(bool open)
{
    const std::array<bool, 4> done = last_quest_npp_switches();
    const int first_switch = side() < 0 ? 0 : 2;
    const std::string wing = side() < 0 ? "s_npp_door_sx" : "s_npp_door_dx";
    // The two switches of a wing make a number from 0 to 3: the first alone gives 2, the second
    // alone 1, both 3.
    set_sprite(wing + "_" + std::to_string(2 * done[first_switch] + done[first_switch + 1]));
    // One mask serves all four pictures, so the outline that collides doesn't change with the
    // switches.
    set_mask(wing);
    // Happens once, while the wing still stands where it was closed, so the bounding box covers
    // the cells that it is about to leave. The sliding itself is left to on_step.
    if (open && !std::exchange(is_open_, true))
        free_motion_cells(bounding_box());  // or nobody behind the door would find the way to the player
    return is_open_;
}

void npp_door::on_step()
{
    // 32 px in 54 frames is about 0.593 px a step. The dust lets the last step arrive even if
    // rounding has left a rest slightly longer than one step.
    constexpr double speed = last_quest_npp_door_slide / slide_frames, dust = 1e-9;
    const double target = closed_x_ + (is_open_ ? last_quest_npp_door_slide * side() : 0);
    if (x() == target)
        return;
    const bool arrives = std::abs(target - x()) <= speed + dust;
    // Landing on the target exactly makes the comparison above true from then on, so the shadows
    // are repainted only once per slide.
    set_x(arrives ? target : x() + std::copysign(speed, target - x()));
    if (arrives)
        repaint_static_shadows();
}

bool last_quest_npp_doors_update_state(bool open)
{
    // A request to open is granted only when all four switches are on; otherwise the wings just
    // refresh their pictures. The result tells whether this call opened them, so a call with false
    // returns false even if they stand open.
    const bool opens = open && std::ranges::all_of(last_quest_npp_switches(), std::identity());
    for (const kind_id wing : {kind_id(npp_door_sx), kind_id(npp_door_dx)})
        for (instance& door : each(wing, who::asleep_too))
            static_cast<npp_door&>(door).update_state(opens);
    return opens;
}

void npp_doors_try_to_open(instance& opener)
{
    constexpr int text_how_do_i_open_this = 326;
    if (last_quest_npp_doors_update_state(true)) {
        play_sound(sound_by_name("snd_npp_door_open"), 10);
        // After a failed try the opener remains, so the player can come back once the switches are
        // done.
        destroy(opener);
    } else {
        draw_npc_text(player_get_local(), text_how_do_i_open_this);
    }
}

void crimson_corner::on_create()
{
    if (!quest_is_complete("new_arrivals"))
        return;
    const rectangle site{x() - 3, y() - 3, x() + 131, y() + 131};
    // Clearing comes before building, or the new decor would go with the old. Pieces of exactly
    // the kind solid stay, while kinds derived from it are removed. The site is a square of 128 px
    // with a margin of 3 on each side.
    for (instance& old : each(family::decor_parent))
        if (!is_exactly(old.kind(), family::solid) && site.contains(old.position()))
            destroy(old);
    const worldgen::cell corner = worldgen::cell_at(position());
    building_deserialize("r_i_cc_bunker", corner.column, corner.row);
}
