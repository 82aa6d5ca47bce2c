/*
 * Builds the list of tip keys for a loading screen from a table for all devices, a repeated
 * community tip and a table for keyboards. It returns keys, not texts, so the caller has to look
 * them up in the language.
 */
#include "game/raid/loading_tips.h"

namespace {

// clang-format off
constexpr std::string_view tips_for_all[] = {
    "tips.loading.weapons_can_be_modded_only_in_the_bunker", "tips.loading.hunger_and_thirst_do_not_decrease_in",
    "tips.loading.weight_carried_and_running_influence", "tips.loading.the_doctor_can_heal_you",
    "tips.loading.shooting_with_a_scope_grants_100", "tips.loading.weapons_durability_influence_the",
    "tips.loading.before_using_a_kit_for_a_module_you", "tips.loading.use_a_repair_kit_restore_the",
    "tips.loading.you_move_slowly_if_overencumbered", "tips.loading.to_increase_the_number_of_stashes_in",
    "tips.loading.you_can_die_quickly_choose_wisely_when", "tips.loading.you_can_only_die_of_radiation_when_the",
    "tips.loading.enemies_have_reduced_vision_at_night", "tips.loading.wounds_decrease_your_max_hp",
    "tips.loading.press_fire_button_to_end_an_animation", "tips.loading.you_can_mitigate_your_weapons_recoil",
    "tips.loading.reticle_placement_matters_reduce", "tips.loading.swapping_to_a_pistol_is_faster_than",
    "tips.loading.be_vigilant_some_enemies_are_tougher", "tips.loading.grenades_are_high_value_items",
    "tips.loading.speak_to_the_networker_in_the_bunker", "tips.loading.knowing_your_effective_range_is",
    "tips.loading.grenades_are_a_great_way_to_make_an", "tips.loading.attaching_a_reflex_sight_to_your",
    "tips.loading.don_t_peek_the_same_corner_enemies", "tips.loading.landmines_are_an_effective_tool_to",
    "tips.loading.specialist_ammo_types_can_alter_a", "tips.loading.enemies_will_remember_your_last",
    "tips.loading.shotguns_and_smgs_offer_unmatched", "tips.loading.snipers_dmr_s_have_the_longest",
    "tips.loading.counter_incoming_flashbangs_by_looking",
};
// clang-format on
constexpr std::string_view community = "tips.loading.join_the_discord_server_to_stay_up_to";
// clang-format off
constexpr std::string_view tips_for_keyboards[] = {
    "tips.loading.you_can_add_a_marker_on_the_minimap_by", "tips.loading.hold_ctrl_while_dragging_an_item_to",
    "tips.loading.scroll_mouse_wheel_to_select_a", "tips.loading.hold_ctrl_and_click_an_item_to_move_it",
    "tips.loading.hold_ctrl_and_click_an_item_to_move_it", "tips.loading.holding_rmb_to_aim_your_weapon_will",
};
// clang-format on

}

// The views point at string literals, so they stay valid after the call. The list is never empty:
// it holds 31 keys on a Steam Deck, otherwise 40 with a keyboard and 34 without.
std::vector<std::string_view> loading_tips(bool keyboard, bool steam_deck)
{
    std::vector<std::string_view> tips(std::begin(tips_for_all), std::end(tips_for_all));
    // This check comes first, so a Steam Deck gets neither the community tip nor the keyboard
    // tips, even when `keyboard` is true.
    if (steam_deck)
        return tips;
    // In an even draw three copies triple the chance: 3 in 40 with a keyboard, against 1 in 40 for
    // a key that stands there once.
    tips.insert(tips.end(), 3, community);
    // One key stands twice in this table, which gives it double weight.
    if (keyboard)
        tips.insert(tips.end(), std::begin(tips_for_keyboards), std::end(tips_for_keyboards));
    return tips;
}
