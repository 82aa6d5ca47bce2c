#include "player/item_use.h"

#include "core/random.h"
#include "core/text.h"
#include "foundation/language.h"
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

bool has_free_hands(const player& who)
{
    return !who.reloading && !who.arms_holder && who.state != player_state::weapon_look && who.state != player_state::dead;
}

class_player_arms& raise_arms(player& who, const loot& stack, sprite_id animation)
{
    who.arms_holder = std::make_shared<class_player_arms>(who, stack, animation);
    return *who.arms_holder;
}

nourishment nourishment_of(const loot& stack)
{
    const item_id food = stack.item();
    const double factor = loot_get_share_gained(stack);
    return {item_consumable_get_energy(food) * factor, item_consumable_get_thirst(food) * factor,
        item_consumable_get_fatigue(food) * factor, item_consumable_get_radiation(food) * factor};
}

void consume(player& who, const loot& stack)
{
    const item_id food = stack.item();
    if (is_in_hub() && !settings_get(setting::bunker_animation)) {
        nourishment_of(stack).give_to(who);
        draw_text_with_box(
            replace_all(language_get_string("player.action.item_consumed"), "[ITEM_NAME]", item_get_name(food)), false);
    } else {
        raise_arms(who, stack, item_consumable_get_animation(food)).reward = nourishment_of(stack);
    }
}

void pull_pin(player& who, const loot& stack)
{
    static constexpr const char* pin_sounds[] = {"snd_grenade_pin_1", "snd_grenade_pin_2", "snd_grenade_pin_3"};
    raise_arms(who, stack, item_grenade_get_animation(stack.item()));
    play_sound(sound_by_name(*cosmetic_random().pick(pin_sounds)), 18, false, 1, 1, &who.emitter_walk);
}

}

bool player_use_item(const loot& stack, const std::function<void()>& begun)
{
    player* const who = local_player();
    if (!who || !has_free_hands(*who) || stack.quantity() <= 0)
        return false;
    const item_id item = stack.item();
    const key category = item_get_category(item);
    if (category == "medication")
        raise_arms(*who, stack, item_med_get_animation(item));
    else if (category == "consumable")
        consume(*who, stack);
    else if (category == "injector")
        injector_start(item);
    else if (category == "grenade" && !is_in_hub())
        pull_pin(*who, stack);
    else
        return false;

    last_quick_slot_pressed() = inventory_position_is_quick_slot(stack.placement()) ? stack.placement() : placement::grid;
    const instance_id user = who->id();
    if (begun)
        begun();
    loot_decrement(stack);
    if (inventory_position_is_quick_slot(last_quick_slot_pressed()))
        player_loadout_update();
    if (category == "consumable")
        mods_perform_event("item_consumed", value_of(item), user);
    player_save_item_effect();
    return true;
}

void inventory_use_quick_slot(key placement) { player_use_item(inventory_find_loot(placement)); }
