/*
 * Starts the use of one unit of a stack. `player_use_item` looks up the item's category in `uses`,
 * takes the unit and calls the function of that row. Medicine, grenades and usually food raise a
 * `class_player_arms`, which finishes the job over the next frames, while injectors start
 * directly. Afterwards the unit is either kept in the hands or forgotten, and only then are the
 * slots refreshed, mods told and the vitals saved.
 */
#include "player/item_use.h"

#include "core/find.h"
#include "core/random.h"
#include "core/text.h"
#include "foundation/language.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "items/item_getters.h"
#include "items/loot_accessors.h"
#include "mods/mod_events.h"
#include "player/injectors.h"
#include "player/item_arms.h"
#include "player/loadout.h"
#include "player/player.h"
#include "world/location.h"

namespace {

// `raise_arms` relies on this check: it overwrites `arms_holder`, which would drop a use in
// progress without ending it.
bool has_free_hands(const player& who)
{
    return !who.reloading && !who.arms_holder && who.state != player_state::weapon_look && who.state != player_state::dead;
}

class_player_arms& raise_arms(player& who, const loot& unit, sprite_id animation)
{
    who.arms_holder = std::make_shared<class_player_arms>(who, unit, animation);
    return *who.arms_holder;
}

void apply_medicine(player& who, const loot& unit) { raise_arms(who, unit, item_med_get_animation(unit.item())); }
void inject(player&, const loot& unit) { injector_start(unit.item()); }

// Worked out when the use begins. The share scales all four values alike: with 0.5, an energy of
// 40 gives 20.
nourishment nourishment_of(const loot& unit)
{
    const item_id food = unit.item();
    const double factor = loot_get_share_gained(unit);
    return {item_consumable_get_energy(food) * factor, item_consumable_get_thirst(food) * factor,
        item_consumable_get_fatigue(food) * factor, item_consumable_get_radiation(food) * factor};
}

void consume(player& who, const loot& unit)
{
    const item_id food = unit.item();
    // With the bunker animation turned off, a meal in the hub takes effect at once and raises no
    // arms.
    if (is_in_hub() && !settings_get(setting::bunker_animation)) {
        nourishment_of(unit).give_to(who);
        draw_text_with_box(
            replace_all(language_get_string("player.action.item_consumed"), "[ITEM_NAME]", item_get_name(food)), false);
    } else {
        // The reward only waits in the arms until the last loop ends, so a cancelled meal gives
        // nothing.
        raise_arms(who, unit, item_consumable_get_animation(food)).reward = nourishment_of(unit);
    }
}

void pull_pin(player& who, const loot& unit)
{
    static constexpr const char* pin_sounds[] = {"snd_grenade_pin_1", "snd_grenade_pin_2", "snd_grenade_pin_3"};
    // The grenade itself is created by the arms at the end of their animation. Until then it can
    // be cancelled.
    raise_arms(who, unit, item_grenade_get_animation(unit.item()));
    play_sound(sound_by_name(*cosmetic_random().pick(pin_sounds)), 18, false, 1, 1, &who.emitter_walk);
}

// Makes one item category usable. Items of a category without a row are refused by
// `player_use_item`.
struct use_row {
    std::string_view category;
    void (*begin)(player& who, const loot& unit);
};
// clang-format off
constexpr use_row uses[] = {
    {"medication", apply_medicine}, {"consumable", consume}, {"injector", inject}, {"grenade", pull_pin},
};
// clang-format on

void tell_mods(const player& who, item_id item, key from)
{
    const instance_id user = who.id();
    mods_perform_event("item_removed", item, 1);
    // Sent only when the last unit has left the slot: going from 3 to 2 sends just "item_removed".
    // The unit in use must have its new placement by now, or it could still be found in the slot.
    if (inventory_position_is_quick_slot(from) && !inventory_find_loot(from))
        mods_perform_event("equipment_changed", user, from, item, no_item);
    if (item_fits_category(item, "consumable"))
        mods_perform_event("item_consumed", value_of(item), user);
}

}

bool player_use_item(const loot& stack, const std::function<void()>& begun)
{
    player* const who = local_player();
    if (!who || !has_free_hands(*who) || stack.quantity() <= 0)
        return false;
    const item_id item = stack.item();
    const auto* use = find_in(uses, item_get_category(item).view(), &use_row::category);
    if (!use || (use->category == "grenade" && is_in_hub()))
        return false;

    // Remembered for `class_player_arms::cancel`, which puts the unit back there. Anything not
    // used from a quick slot counts as coming from the grid.
    const key from = inventory_position_is_quick_slot(stack.placement()) ? stack.placement() : placement::grid;
    last_quick_slot_pressed() = from;
    const db_batch batch;  // so that no saved game lacks both the unit and its effect
    const loot unit = inventory_take_unit(stack);
    use->begin(*who, unit);
    // True for food and grenades in the arms. False for medicine, which is spent from the start,
    // and for whatever took effect without arms.
    const bool stays_in_hand = who->arms_holder && !who->arms_holder->is_medication();
    if (begun)
        begun();
    if (stays_in_hand)
        unit.set_placement(placement::hands);
    else
        inventory_forget_stack(unit);
    // After the placement change above, because the slots are filled from the placements in the
    // inventory.
    if (inventory_position_is_quick_slot(from))
        player_loadout_update();
    tell_mods(*who, item, from);
    // Saves only if no arms were raised. Otherwise the arms call it themselves when they are done.
    player_save_item_effect();
    return true;
}

void inventory_use_quick_slot(key placement) { player_use_item(inventory_find_loot(placement)); }
