#pragma once
// Small tables of the playing rooms: marks on the minimap, tips while a map loads, prices in the hub, who counts as a friend.

#include "core/geometry.h"

#include <span>
#include <string_view>
#include <vector>

struct marker_kind { int frame; std::string_view text; };
std::span<const marker_kind> marker_kinds();
constexpr colour marker_color = rgb(0xff, 0x87, 0x00);

// A tip that matters more stands in the list more often.
std::vector<std::string_view> loading_tips(bool keyboard, bool steam_deck);

// What the hub takes for one point.
struct service_prices { double heal_hp_k, heal_wound_k, heal_rad_k, refill_hunger_k, refill_thirst_k; };
service_prices service_prices_now();               // by the difficulty

// Reputations of 0 to 1000: hostile below the first, friendly above the second.
constexpr double faction_min = 250, faction_max = 600;
