/*
 * Sets up, steps and cleans up the player of this machine and a puppet, and lets a marker create
 * the former. The local player restores his vitals and items from the save on creation, then runs
 * the `player_step_...` functions once a frame in a fixed order around the handler of his state.
 * They pass results to one another through the player's fields, so their order matters. Mods are
 * told of an event after the player's own work for it is done. The puppet runs a part of the same
 * steps, with an aim point that circles around it.
 */
#include "player/player_kinds.h"

#include "combat/weapons/shooting_range.h"
#include "combat/weapons/trigger.h"
#include "combat/weapons/weapon_in_hand.h"
#include "combat/weapons/weapon_lights.h"
#include "core/clock.h"
#include "dialogue/guidance.h"
#include "engine/space/collision.h"
#include "engine/world/camera.h"
#include "engine/world/rooms.h"
#include "foundation/difficulty.h"
#include "foundation/save_database.h"
#include "inventory/inventory_target.h"
#include "mods/mod_events.h"
#include "player/equipment.h"
#include "player/harm_barks.h"
#include "player/interact/interact.h"
#include "player/loadout.h"
#include "player/player_steps.h"
#include "player/state_handlers.h"
#include "player/vitals.h"
#include "progression/masteries.h"
#include "world/families.h"
#include "world/location.h"

namespace {

constinit kind_ref fog_setup_kind{"fog_setup"}, ghost_kind{"player_ghost"}, army_gate{"solid_bunker_green_army"};
constexpr double fog_depth = 75;
constexpr double starting_money = 8000;
constexpr point first_place_in_hub{591, 911};

// `otherwise` is given twice: to the read, for an entry that the save lacks, and to the
// conversion, for one that holds no number.
double stored(const char* section, const char* name, double otherwise)
{
    return db_read_ext(inventory_target_db(), section, name, otherwise).number(otherwise);
}

}

void player_local::list_fields(field_table& fields)
{
    // The common fields come first, then those of the guidance, which the puppet doesn't have.
    player::list_fields(fields);
    ftue_list_fields(fields);
}

void player_local::on_create()
{
    // The order counts: the vitals are loaded before the harm barks are primed with this player,
    // and the mods hear of him last, when vitals, items and map position are in place.
    player::on_create();
    // An instance that is asleep counts as existing too, or a second one would be made.
    if (is_in_hub_or_in_raid() && kind_id(fog_setup_kind) && !exists(fog_setup_kind, who::asleep_too))
        create(fog_setup_kind, position(), fog_depth);
    if (is_in_hub_or_in_raid() && kind_id(ghost_kind) && !exists(ghost_kind, who::asleep_too))
        create(ghost_kind, position());
    skills_update_masteries();
    load_vitals();
    player_harm_barks_prime(*this);
    player_init_load_items();
    player_step_position_tracking(*this);
    initialise_ftue();
    // Gives mods the name of the player's kind as a field of the instance.
    set_field(*this, key("object_id"), value(facts_of(kind()).name));
    if (is_in_hub())
        mods_perform_event("enter_hub");
    mods_object_perform_event(*this, object_event::create);
    mods_perform_event("player_spawn");
}

void player_local::load_vitals()
{
    // Each value falls back on the one before it: without a save, `hp_max` is the total of the
    // difficulty, rounded up, and `hp` is `hp_max`.
    hp_max_total = std::ceil(difficulty_get(difficulty::pro_player_health));
    hp_max = stored("player", "hp_max", hp_max_total);
    hp = stored("player", "hp", hp_max);
    // A save with no health left would kill the player in his first step, so he starts with the
    // full `hp_max`: a stored 0 with a maximum of 80 gives 80.
    if (hp <= 0)
        hp = hp_max;
    // Just the maximum is read from the save, and the player starts with his stamina filled up to
    // it.
    stamina = stamina_max = stored("player", "stamina_max", stamina_max);
    wound = stored("player", "wound", wound);
    fatigue = stored("player", "fatigue", fatigue);
    energy = stored("player", "energy", energy);
    thirst = stored("player", "thirst", thirst);
    radiation_accumulata = stored("player", "radiation", radiation_accumulata);
    player_money = stored("stats", "money", starting_money);
}

void player_local::on_begin_step()
{
    player::on_begin_step();
    mods_object_perform_event(*this, object_event::step_begin);
}

void player_local::on_timer(int number)
{
    player::on_timer(number);
    // The check for a blocked place waits for this timer instead of running in `on_create`.
    if (number == timer_appear)
        leave_blocked_place();
}

// The bunker may have changed since the game was saved, so that something solid stands at the stored place now. The army's gate
// doesn't count: once it has been opened for the player, it vanishes by itself a second after his arrival.
void player_local::leave_blocked_place()
{
    if (overlap(*this, {family::solid, family::solid_can_see}) && !overlap(*this, army_gate))
        player_arrive_at(*this, first_place_in_hub);
}

void player_local::on_step()
{
    // Goes first, because the weapon's direction and the player's facing are derived from this
    // point further down.
    player_step_set_aim_point(*this);
    player_step_update_sprite(*this);
    player_step_update_building_exit(*this);
    player_step_update_weapon_stats(*this);
    // May change the state and the position; the steps below work with the result.
    player_execute_state(*this);
    player_step_handle_torch(*this);
    player_step_misc_globals(*this);
    player_step_injector_values();
    player_step_personal_stats(*this);
    player_step_emission_riparato(*this);
    player_step_freeze_shooting(*this);
    // This step and the prologue's raise the health, so they must run before
    // `player_step_grim_reaper`, which kills at 0 or less.
    player_step_debug_prevent_death(*this);
    player_step_prologue(*this);
    player_step_grim_reaper(*this);
    player_step_debug_keys();
    player_step_shooting_range(*this);
    player_step_weapon_direction(*this);
    player_step_update_xscale(*this);
    player_step_skill_cooldown(*this);
    // Follows the state handler, so that the map gets this frame's position.
    player_step_position_tracking(*this);
    player_step_ftue();
    player_step_void_bug(*this);
    mods_object_perform_event(*this, object_event::step_normal);
}

void player_local::on_end_step()
{
    player::on_end_step();
    mods_object_perform_event(*this, object_event::step_end);
}

void player_local::on_draw() const
{
    const exact_view scope;
    player::on_draw();
    // After the player's own drawing, so that mods draw on top of him.
    mods_object_perform_event(*this, object_event::draw_normal);
}

void player_local::on_draw_end() const { mods_object_perform_event(*this, object_event::draw_end); }
void player_local::on_destroy() { mods_object_perform_event(*this, object_event::destroy); }

void player_local::on_clean_up()
{
    player::on_clean_up();
    // The sound of radiation belongs to this player and must not outlast him.
    stop_sound(radiation_voice);
    mods_object_perform_event(*this, object_event::cleanup);
}

void player_puppet::on_create()
{
    player::on_create();
    player_init_load_items();
    // Takes the weapon from the slot in hand, so the items must have been loaded before.
    arma_now = player_loadout_get_item(*this, weapon_slot_now);
}

void player_puppet::on_step()
{
    constexpr double aim_radius = 20, milliseconds_a_degree = 10;
    // The aim point turns by a degree in 10 ms, so it goes round the puppet in 3.6 seconds, 20 px
    // away from it.
    const point aim = position() + step_towards(milliseconds() / milliseconds_a_degree, aim_radius);
    aim_point_x = aim.x;
    aim_point_y = aim.y;
    player_step_update_sprite(*this);
    player_step_update_building_exit(*this);
    player_puppet_execute_state();
    player_step_handle_torch(*this);
    player_step_emission_riparato(*this);
    player_step_weapon_direction(*this);
    player_step_update_xscale(*this);
}

void player_puppet::player_puppet_execute_state()
{
    // Just these two states are reported. The others apart from `move` do nothing here, silently.
    if (state == player_state::pda || state == player_state::dummy)
        trace_error("Player state \"", player_state_name(state), "\" unhandled");
    if (state != player_state::move)
        return;
    // The shot comes before the laser and the lights are brought up to date.
    player_action_shoot(*this);
    player_position_laser(*this);
    player_update_weapon_torch(*this);
    player_update_weapon_laser(*this);
}

void player_puppet::on_clean_up()
{
    trace("Player puppet destroyed (room=", current_room_name(), ", index=", mp_index, ")");
    player::on_clean_up();
}

void player_room_spawn::on_create()
{
    point place = position();
    // Outside the hub the marker's own position holds. In the hub, a coordinate that the save
    // lacks is replaced by that of the first place.
    if (is_in_hub())
        place = {stored("player", "x", first_place_in_hub.x), stored("player", "y", first_place_in_hub.y)};
    player_create(place, player_get_local_index());
}
