#pragma once
// How the game tells mods what happens. Their functions run inside the call, in the order of loading, and may destroy
// instances or change the lists that they are given.
//
//     mods_perform_event("item_acquired", item, quantity);
//     mods_perform_event_about(*this, "npc_spawned", id(), npc_id);

#include "engine/world/instance.h"

#include <array>
#include <functional>
#include <span>
#include <string_view>

// clang-format off
constexpr std::string_view mod_event_names[] = {
    "enter_hub", "enter_raid", "exit_train", "player_spawn", "player_death", "trade_completed", "player_damaged", "npc_died",
    "quest_completed", "item_consumed", "raid_extracted", "quest_accepted", "quest_ready_to_turn_in", "craft_completed",
    "weapon_changed", "mod_unload", "item_acquired", "item_removed", "equipment_changed", "item_dropped", "skill_level_up",
    "reputation_changed", "experience_gained", "map_generated", "weather_changed", "day_changed", "player_healed",
    "armor_broken", "npc_damaged", "npc_spawned", "loot_generated", "container_opened", "item_repaired", "medication_used",
    "grenade_thrown", "sleep_completed", "item_bought", "item_sold", "quest_abandoned", "base_module_built",
    "base_module_upgraded", "dialogue_started", "dialogue_ended", "extraction_started", "extraction_cancelled", "npc_despawned",
    "roaming_group_arrived", "roaming_body_claimed", "roaming_body_looted",
};
// clang-format on

// One of those names. A misspelt one doesn't compile.
struct mod_event {
    consteval mod_event(const char* name)
    {
        while (mod_event_names[index] != name)
            ++index;
    }
    constexpr explicit mod_event(std::size_t place) : index(place) {}

    std::size_t index = 0;  // in mod_event_names
};

// Code that is no mod can listen too, and hears an event before the mods do.
using mod_listener = std::function<void(std::span<const value> given)>;
void mods_listen(mod_event event, mod_listener listener);
bool mods_are_listening(mod_event event);  // ask first where an argument is costly to make
void mods_forget_listeners();
void mods_dispatch(mod_event event, std::span<const value> given, const instance_id* stop);

template <typename T> value mod_argument(const T& given)
{
    if constexpr (std::is_base_of_v<instance, T>)
        return given.id();
    else if constexpr (std::is_same_v<T, instance_id>)
        return field_value(given);  // scripts know "no instance" as -1
    else if constexpr (std::is_constructible_v<value, const T&> && !std::is_enum_v<T>)
        return value(given);
    else
        return field_value(given);
}

// The arguments become values only when there is a listener.
template <typename... Given> void mods_perform_event(mod_event event, const Given&... given)
{
    if (mods_are_listening(event))
        mods_dispatch(event, std::array<value, sizeof...(Given)>{mod_argument(given)...}, nullptr);
}

// The same, but only as long as `stop` exists.
template <typename... Given> void mods_perform_event_about(instance_id stop, mod_event event, const Given&... given)
{
    if (mods_are_listening(event))
        mods_dispatch(event, std::array<value, sizeof...(Given)>{mod_argument(given)...}, &stop);
}

// Scripts on the handlers of an object, run at the end of the handler's own work. An instance's object id is its field
// "object_id", else the name of its kind. True when a script ran.
enum class object_event { create, step_begin, step_normal, step_end, draw_normal, draw_end, destroy, cleanup, count };
bool mods_object_perform_event(const instance& self, object_event event);
void mods_listen_to_object(key object_id, object_event event, mod_listener listener);

// Scripts on a weapon, by its item id. The argument is the last bullet of a shot, the shooter, or the reloading player.
enum class weapon_event { bullet_spawn, weapon_fire, weapon_reload, count };
void mods_weapon_perform_event(key weapon, weapon_event event, instance_id argument);
void mods_listen_to_weapon(key weapon, weapon_event event, mod_listener listener);
