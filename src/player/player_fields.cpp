// The player's fields as screens and mods see them, by name.

#include "player/player.h"

namespace {

// The fields belong to base classes of `player` that are no instances, so the pointers to them need a cast.
template <typename Base, typename Member> void add_member(field_table& fields, std::string_view name, Member Base::*member)
{
    // `&player::hp` has the type `double player_body::*`, so `Base` is deduced as `player_body`,
    // and the cast turns the pointer into `double player::*`, the form in which it is handed to
    // the table.
    fields.add(name, static_cast<Member player::*>(member));
}

// Indexed by the value of `player_hit_shader`, both when the field is read and when it is set, so
// the order must follow the enum.
constexpr std::string_view hit_shader_names[] = {"BULLET_HIT_NONE", "BULLET_HIT_SHADER_NORMAL", "BULLET_HIT_SHADER_GLANCE"};
// Catches a missing or an extra name, but not two names in the wrong order.
static_assert(std::size(hit_shader_names) == std::size_t(player_hit_shader::count));

// Falls back to 0, "BULLET_HIT_NONE", when the text is none of the names.
// "BULLET_HIT_SHADER_GLANCE" is found at index 2 and becomes the enum's value 2.
void set_hit_shader(player& who, const value& name)
{
    const auto found = std::ranges::find(hit_shader_names, name.text());
    who.hit_shader = player_hit_shader(found == std::end(hit_shader_names) ? 0 : found - std::begin(hit_shader_names));
}

// Takes a state by its name or its number, and ignores anything else.
void set_state(player& who, const value& wanted)
{
    // The number 3 and the text "player_state_pda" both choose `pda`. The fallback -1 equals no
    // state, because the loop starts at 0, and neither does a fraction such as 2.5, so `who.state`
    // then stays as it was.
    for (int state = 0; state < static_cast<int>(player_state::count); ++state)
        if (wanted.is_text() ? wanted.text() == player_state_name(player_state(state)) : wanted.number(-1) == state)
            who.state = player_state(state);
}

}

// The name for mods is the member's own identifier, so renaming a member breaks the mods that use
// it.
#define FIELD(name) add_member(fields, #name, &player::name)

void player::list_fields(field_table& fields)
{
    // An enum is shown to mods as text, so it needs a getter and a setter instead of a plain
    // member pointer.
    fields.compute<player>(
        "state", [](const player& who) { return std::string(player_state_name(who.state)); }, set_state);
    fields.compute<player>(
        "hit_shader", [](const player& who) { return std::string(hit_shader_names[int(who.hit_shader)]); }, set_hit_shader);
    // clang-format off
    FIELD(mp_index); FIELD(faction); FIELD(hit);

    // The sound, the voice and the loudness flag of the radiation aren't listed.
    FIELD(hp); FIELD(hp_max); FIELD(hp_max_total); FIELD(hp_regen); FIELD(wound); FIELD(bleed); FIELD(stamina);
    FIELD(stamina_max); FIELD(stamina_max_total); FIELD(fatigue); FIELD(fatigue_start); FIELD(fatigue_max); FIELD(energy);
    FIELD(thirst); FIELD(radiation_accumulata); FIELD(radiation_nella_pos_attuale); FIELD(emission_riparato);

    // The flags and waiting times by channel and the queue of speech texts stay out of the table.
    FIELD(harm_bark_bleed_tier); FIELD(harm_bark_wound_band); FIELD(harm_bark_armor_state); FIELD(harm_bark_weapon_state);

    FIELD(hspd); FIELD(vspd); FIELD(spd_walk); FIELD(spd_run); FIELD(current_spd); FIELD(stamina_run_drain);
    FIELD(mutant_slow_multiplier); FIELD(image_speed_move_current); FIELD(walk_time); FIELD(sprint_is_toggled_now);
    FIELD(sprint_suppressed); FIELD(sprint_is_active); FIELD(can_run_after_exit_building);
    FIELD(can_run_after_exit_building_timer); FIELD(is_indoor); FIELD(update_position); FIELD(teleport_used_frames);

    // `loot_in_slot` is left out; what is listed are the items now in use.
    FIELD(arma_now); FIELD(armor_now); FIELD(backpack_now); FIELD(headset_now); FIELD(weapon_slot_now); FIELD(player_weight);
    FIELD(max_weight); FIELD(check_max_weight_timer); FIELD(player_money);

    FIELD(shooting); FIELD(shoot_input); FIELD(shooting_triggered); FIELD(shoot_stop_ani); FIELD(shoot_input_delay);
    FIELD(shooting_frames); FIELD(aiming); FIELD(now_precision); FIELD(now_recoil); FIELD(now_damage); FIELD(now_ergo);
    FIELD(now_reload_time); FIELD(skills_damage_multiplier); FIELD(scoped_damage_multiplier); FIELD(recoil_from_movement);
    FIELD(recoil_from_shooting); FIELD(recoil_total); FIELD(total_ergo); FIELD(total_precision);
    FIELD(weapon_pointing_direction); FIELD(aim_point_x); FIELD(aim_point_y); FIELD(laser_startx); FIELD(laser_starty);
    FIELD(hovering_enemy); FIELD(hovering_enemy_frames); FIELD(shell_shot_count);

    FIELD(reloading); FIELD(reload_cocking); FIELD(state_reload);

    FIELD(switching_weapon); FIELD(switching_fase); FIELD(switching_weapon_now); FIELD(switching_weapon_max);
    FIELD(switching_weapon_max_now); FIELD(next_weapon_slot); FIELD(weapon_slot_before_switch);

    // Just the general switches and the two handles are listed, not the lasers and torches by
    // weapon slot.
    FIELD(laser_on_general); FIELD(torch_on_general); FIELD(torch_holder); FIELD(ai_flash_effect);

    FIELD(adrenalinerush_cooldown); FIELD(adrenalinerush_movement_speed_timer); FIELD(nojamthanks_timer);
    FIELD(frames_left_steady_sniper); FIELD(rolling_start_frames_cooldown); FIELD(frames_left_of_killer_reload);
    FIELD(frames_since_last_swap_weapon); FIELD(frames_since_standing_still); FIELD(immortal_used);

    FIELD(timer_cristallo_viola); FIELD(timer_cristallo_viola_max); FIELD(timer_cristallo_viola_max2);
    FIELD(debug_void_extraction_create);
    // clang-format on
}
