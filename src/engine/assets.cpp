/*
 * Turns an asset category into a word by its position, or "asset" past the table's end.
 */
#include "engine/assets.h"

std::string_view asset_category_name(asset_category category)
{
    constexpr std::string_view names[] = {"sprite", "sound", "kind", "font", "room", "shader"};
    const auto index = static_cast<std::size_t>(category);
    return index < std::size(names) ? names[index] : "asset";
}
