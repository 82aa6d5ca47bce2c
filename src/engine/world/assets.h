#pragma once
// The categories of `asset_id`: what scripts hold when they hold a sprite, a sound or a kind.

#include "core/value.h"

enum class asset_category : std::uint32_t { sprite, sound, kind, font, room };

constexpr asset_id no_asset(asset_category category) { return {static_cast<std::uint32_t>(category), -1}; }
constexpr bool is_asset(const asset_id& id, asset_category category)
{
    return id.category == static_cast<std::uint32_t>(category) && id.index >= 0;
}
