// The fields of an NPC as mods see them.

#include "npc/actors/npc.h"
#include "npc/states/beast_mind.h"
#include "npc/weighted_ai/weighted_mind.h"

namespace {

// Chooses by the member's type how mods reach it: sprites and references need a conversion or a
// check, and the rest is added as a plain member. `Block` is deduced as the class that declares
// the member, because `&npc::x` has the type of the base when `x` is inherited; the cast turns it
// into a pointer to a member of `npc`.
template <typename Block, typename Member> void add_field(field_table& fields, std::string_view name, Member Block::*member)
{
    // Mods read a sprite as its asset id, and may write a name or an asset.
    if constexpr (std::is_same_v<Member, sprite_id>)
        fields.compute<npc>(
            name, [member](const npc& self) { return asset_id(self.*member); },
            [member](
                npc& self, const value& v) { self.*member = v.is_text() ? sprite_by_name(v.text()) : sprite_id(v.asset()); });
    else if constexpr (std::is_same_v<Member, ref<record>> || std::is_same_v<Member, ref<array>>)
        fields.compute<npc>(
            name, [member](const npc& self) { return self.*member; },
            [member](npc& self, const value& v) {
                // Read into a local first, so that a value which yields no object leaves the
                // present one in place. The next read then still returns the old object.
                Member given;
                read_field(v, given);
                if (given)  // the game relies on there being one
                    self.*member = given;
            });
    else
        fields.add(name, static_cast<Member npc::*>(member));
}

// `at` is a member of `npc`, or a function that returns the point of an NPC.
template <typename At> void add_point(field_table& fields, const std::string& name, At at)
{
    // One point becomes two fields: "move_point" gives "move_point_x" and "move_point_y", and
    // writing one leaves the other coordinate alone. std::invoke() takes a pointer to a member and
    // a function alike. The lambdas hold copies of `at` and `axis`, since they run after this loop
    // has ended.
    for (const auto& [suffix, axis] : {std::pair{"_x", &point::x}, std::pair{"_y", &point::y}})
        fields.compute<npc>(
            name + suffix, [at, axis = axis](const npc& self) { return std::invoke(at, self).*axis; },
            [at, axis = axis](npc& self, const value& v) { std::invoke(at, self).*axis = v.number(); });
}

// Mods see a list of points as two parallel arrays, one for each coordinate, both computed from
// the same vector.
void add_point_list(field_table& fields, const std::string& name, std::vector<point> npc::*member)
{
    for (const auto& [suffix, axis] : {std::pair{"_x", &point::x}, std::pair{"_y", &point::y}})
        fields.compute<npc>(
            name + suffix,
            [member, axis = axis](const npc& self) {
                // A new array for each read: changing its elements doesn't move the NPC's points,
                // so a mod must assign the whole array back.
                const ref<array> numbers = make_ref<array>();
                for (const point& p : self.*member)
                    numbers->push(p.*axis);
                return numbers;
            },
            [member, axis = axis](npc& self, const value& v) {
                (self.*member).resize(v.size());
                // The list has just taken the length of the given array, for both coordinates.
                // With the points (1, 2) and (3, 4), writing 5, 6, 7 to "_x" gives (5, 2), (6, 4)
                // and a third point with x 7 and the default y. A shorter array drops points
                // together with their other coordinate.
                for (std::size_t i = 0; i < v.size(); ++i)
                    (self.*member)[i].*axis = v.at(i).number();
            });
}

// Until the NPC has that mind, reading gives the default. Writing makes the mind.
template <typename Mind, typename Member>
void add_field_of_mind(field_table& fields, const std::string& name, lazy_mind<Mind> npc::*mind, Member Mind::*member)
{
    // `self` is a const NPC when a field is read and a mutable one when it is written, which is
    // how the mind can tell the two apart. The return type must stay a reference, or writing would
    // change only a copy.
    const auto at = [ mind, member ](auto& self) -> auto& { return (*(self.*mind)).*member; };
    // A point of a mind takes the same road as a point of the NPC, with `at` in place of the
    // pointer to a member. Writing either coordinate is enough to make the mind.
    if constexpr (std::is_same_v<Member, point>)
        add_point(fields, name, at);
    else
        fields.compute<npc>(name, at, [at](npc& self, const value& v) { read_field(v, at(self)); });
}

}

// Builds the table from the members' own names, so renaming a member also renames the field for
// mods and breaks scripts that use it. To keep the old name, add the field by a direct call with
// the name as text, as is done for `nest_timer`.
void npc::list_fields(field_table& fields)
{
// FIELD(hp) becomes a call of add_field() with "hp" and &npc::hp. The semicolon is part of the
// macro, so the lists below need no separators.
#define FIELD(name) add_field(fields, #name, &npc::name);
// POINT(original) adds "original_x" and "original_y". `last_seen_delay_point` can't use it,
// because its fields bear another name than the member.
#define POINT(name) add_point(fields, #name, &npc::name);
// Fields of a mind stand directly on the NPC: a mod reads "tick", with no sign that the value lies
// in `beast`. A new name must therefore differ from those of the other blocks too.
#define BEAST(name) add_field_of_mind(fields, #name, &npc::beast, &beast_mind::name);
// Nothing here looks at the kind of NPC, so writing one of these fields gives even a beast a
// weighted mind.
#define WEIGHTED(name) add_field_of_mind(fields, #name, &npc::weighted, &weighted_mind::name);
    // clang-format off
    // npc_identity
    FIELD(object_id) FIELD(npc_id) FIELD(npc_name) FIELD(npc_speaker_id) FIELD(npc_override) FIELD(faction) FIELD(state)
    FIELD(npc_spawned_event_sent) FIELD(npc_died_event_sent) FIELD(quest_contract_is_me) FIELD(quest_contract_grid_pos)
    // npc_body
    FIELD(hp) FIELD(hp_set) FIELD(can_be_damaged) FIELD(red_blood) FIELD(armor_id) FIELD(backpack_now) FIELD(armor_dur)
    FIELD(hit) FIELD(id_of_the_killer) FIELD(first_shot_from_player) FIELD(bullet_checked) FIELD(delete_npc)
    FIELD(play_sound_death) FIELD(create_item_in_chest) FIELD(dead_outside_game_window)
    // npc_movement
    FIELD(hspd) FIELD(vspd) FIELD(path_is_valid) FIELD(path_timer) FIELD(path_timer_reset) FIELD(leash_to_spawn)
    FIELD(leash_radius) FIELD(follow_path) FIELD(path_create_now) FIELD(path_position_now) FIELD(path_color)
    FIELD(force_moving_towards_player) FIELD(current_move_speed_multiplier) FIELD(move_speed_multiplier_from_skills)
    FIELD(frames_left_of_impaler_shot_1) FIELD(frames_left_of_impaler_shot_2) FIELD(unstuck_counter_timer)
    FIELD(unstuck_counter_timer_max) FIELD(unstuck_counter) FIELD(unstuck_counter_max) POINT(move_point) POINT(original)
    // npc_targeting
    FIELD(target) FIELD(target_relation) FIELD(search_target_id) FIELD(target_seen) FIELD(last_seen_delay)
    FIELD(last_seen_delay_timer) FIELD(last_seen_delay_timer_max) FIELD(hear_target_shoot) FIELD(just_shot)
    FIELD(shooted_first_time) FIELD(mutant_lost_sight_timer) FIELD(no_leash) FIELD(prologue_relentless)
    FIELD(reset_state_to_patrol_time) FIELD(alert_player) FIELD(alert_player_max) FIELD(alert_player_max_value)
    FIELD(find_target_cooldown) FIELD(ask_range_pos_cooldown) FIELD(_ft_npc_r) POINT(last_seen) POINT(last_known)
    POINT(last_shot)
    // npc_armament
    FIELD(arma_now) FIELD(tipo_arma_equipped) FIELD(mod_container) FIELD(weapon_seed) FIELD(ammo_magazine) FIELD(ammo_now)
    FIELD(ammo_id_now) FIELD(shooting) FIELD(reloading) FIELD(have_to_reload) FIELD(recoil_total) FIELD(recoil_arma)
    FIELD(recoil_shooting) FIELD(draw_weapon) FIELD(weapon_pointing_direction) FIELD(weapon_pointing_angle)
    FIELD(weapon_pointing_amount) FIELD(angle_increase_for_target) FIELD(shoot_time) FIELD(shoot_time_max) FIELD(riflessi)
    FIELD(riflessi_max) FIELD(reflexes_minimum) FIELD(reflexes_angle_min) FIELD(reflexes_angle_max) FIELD(reflexes_distance_min)
    FIELD(reflexes_distance_max) FIELD(reflexes_can_change) FIELD(reflexes_shot) FIELD(reflex_min_distance_last_known)
    FIELD(grenade_amount_max) FIELD(grenade_amount_thrown) FIELD(grenade_flash) FIELD(grenade_flash_timer)
    FIELD(grenade_flash_timer_max)
    // npc_tree_ai
    FIELD(ai_is_human) FIELD(ai_equipment_ready) FIELD(ai_prepared) FIELD(ai_dev_requested) FIELD(ai_spawn_override)
    FIELD(ai_team_id) FIELD(ai_status) FIELD(ai_controller_source)
    // beast_mind
    BEAST(dir_attack) BEAST(can_attack) BEAST(attack_recovery) BEAST(tick) BEAST(tick_max) BEAST(wolf_alert_raggio2)
    BEAST(wolf_ululato) BEAST(wolf_ululato_max) BEAST(ghoul_2_buff_timer) BEAST(ghoul_2_buff_timer_max)
    BEAST(ghoul_buffed_timer) BEAST(ghoul_buffed_timer_max) BEAST(ghoul_buffed_mult_speed) BEAST(ghoul_buffed_mult_damage)
    BEAST(frenata_step) BEAST(frenata_step_max) BEAST(frenata_dir) BEAST(start_frenata_x) BEAST(start_frenata_y)
    BEAST(timer_ruggito) BEAST(timer_ruggito_max) BEAST(prob_attac) BEAST(damage_bullet) BEAST(bullet_spd)
    BEAST(prob_attack1) BEAST(dmg_attack1) BEAST(timer_bullet_now) BEAST(timer_bullet_max) BEAST(spawn_amount)
    BEAST(spawn_max) BEAST(spawned) BEAST(bark_cooldown) BEAST(ani_end)
    add_field_of_mind(fields, "timer", &npc::beast, &beast_mind::nest_timer);
    // Both timers of the nest appear without their prefix, so the macro, which takes the member's
    // name, doesn't fit.
    add_field_of_mind(fields, "timer_max", &npc::beast, &beast_mind::nest_timer_max);
    // weighted_mind
    WEIGHTED(human_tick) WEIGHTED(human_tick_max) WEIGHTED(human_tick_max_ref) WEIGHTED(human_state_now)
    WEIGHTED(human_state_before) WEIGHTED(state_finito) WEIGHTED(target_visto) WEIGHTED(target_visto_prima_volta)
    WEIGHTED(chase_new_target_location) WEIGHTED(must_take_cover) WEIGHTED(direction_to_aim) WEIGHTED(angle_min_to_rotate)
    WEIGHTED(dir_to_aim) WEIGHTED(timer_searching_target_max) WEIGHTED(timer_last_state) WEIGHTED(timer_last_state_max)
    WEIGHTED(aim_still_timer) WEIGHTED(alleato_morto_vicino) WEIGHTED(ally_morto) WEIGHTED(id_chest_ally_dead)
    WEIGHTED(counter_target_seen_neutral) WEIGHTED(timer_see_neutral) WEIGHTED(timer_see_neutral_max)
    WEIGHTED(neutral_distance_target) WEIGHTED(counter_target_cover) WEIGHTED(counter_target_cover_max)
    WEIGHTED(counter_target_toggle) WEIGHTED(last_target_cover) WEIGHTED(reflexes_distance) WEIGHTED(reflexes_angle)
    WEIGHTED(can_shoot_uneffective_range) WEIGHTED(precision_uneffective_range) WEIGHTED(timer_shoot_uneffective_range)
    WEIGHTED(timer_shoot_uneffective_range_max) WEIGHTED(timer_recheck_eff_range) WEIGHTED(timer_recheck_eff_range_max)
    WEIGHTED(grenade_close_id) WEIGHTED(grenade_can_cover) WEIGHTED(timer_cover_grenade) WEIGHTED(flash_weapon_dir)
    WEIGHTED(flash_weapon_dir_timer) WEIGHTED(flash_weapon_dir_timer_max)
    // npc_roaming
    FIELD(roaming_group_id) FIELD(roaming_patrol_speed) FIELD(roaming_travel_speed) FIELD(roaming_strip_equipment)
    FIELD(roaming_strip_weapon) FIELD(roaming_strip_armor) FIELD(roaming_strip_backpack) FIELD(carried_loot)
    FIELD(roaming_loot_tier) FIELD(roaming_hostile_target)
    // npc_dealings
    FIELD(can_talk) FIELD(can_talk_reset) FIELD(can_talk_reset_timer) FIELD(can_talk_reset_timer_max) FIELD(money_trader)
    FIELD(loot_array) FIELD(quest_max) FIELD(quest_array)
    // npc_presence
    FIELD(sprite_idle) FIELD(sprite_move) FIELD(sprite_dead) FIELD(sprite_before) FIELD(target_for_image_scale)
    FIELD(lock_image_xscale) FIELD(shader_hit) FIELD(on_screen) FIELD(walk_time) FIELD(timer_visible) FIELD(timer_visible_max)
    FIELD(a_gain) FIELD(remain_visible_frames) FIELD(frames_left_of_prolonged_vision) FIELD(hover_frames)
    FIELD(skill_vital_shooting_frames)
    add_point(fields, "last_seen_delay", &npc::last_seen_delay_point);
    // clang-format on
#undef FIELD
#undef POINT
#undef BEAST
#undef WEIGHTED
    add_point_list(fields, "path_goto", &npc::path_goto);
    add_point_list(fields, "lista_path", &npc::lista_path);
    // Given without a setter. Reading yields the number when there is one, with 0 counting as a
    // real index, and an empty value otherwise.
    fields.compute<npc>(
        "ai_roster_index", [](const npc& self) { return self.ai_roster_index ? value(*self.ai_roster_index) : value(); });
}
