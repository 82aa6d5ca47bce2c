// Functions for screens, about the player's belongings and the weight that he can carry.

#include "world/screen_call.h"

#include "foundation/save_files.h"
#include "inventory/carry_weight.h"
#include "inventory/loadouts.h"
#include "inventory/prices.h"
#include "inventory/stash_pages.h"
#include "player/player.h"
#include "world/location.h"

namespace {

// The player is looked up on each call, and without one the screen gets 0.
double carried() { return local_player() ? local_player()->player_weight : 0; }
// PlayerGetExtremeWeight tests for the player itself instead of relying on this 0, which would
// leave it with the bare margin as the result.
double limit() { return local_player() ? local_player()->max_weight : 0; }
// Joins two lookups, from the page to the index of its picture and from that to the sprite.
// Screens that already have an index use StashGetSpriteDatabase instead.
sprite_id page_picture(int page) { return stash_get_sprite_database(stash_get_sprite_index(page)); }
// Takes the index of a picture, not of a page, and turns its name into a value for the screen.
value picture_name(int picture) { return stash_get_name(picture); }

// Each row ties a name that screens call to its function. Plain functions go through call, while
// the lambdas read their own arguments or return something that is not a function's result. The
// names are what screens use, so renaming one breaks its callers without an error here.
constexpr ui_exposed_function rows[] = {
    {"LoadoutGenerate",
        [](const value&, arguments g) -> value {
            // The arguments are the loadout, the columns and the rows, in that order. The result
            // can hold fewer stacks than the loadout, because those without room are missing.
            return loadout_generate_loot(item_id(argument(g, 0)), argument(g, 1).whole(), argument(g, 2).whole());
        }},
    {"LootGetWeightInBag", call<inventory_weight_in_bag>},
    {"LootGetValue", call<loot_get_value>},
    {"LootGetValuePerUnit", call<loot_get_value_per_unit>},
    {"LootGetValueSell", call<loot_get_value_sell>},
    {"LootGetValueSellPerUnit", call<loot_get_value_sell_per_unit>},
    {"LootGetValueDiffMultiplier", call<loot_get_value_diff_multiplier>},
    {"LootGetValuePerUnitDiffMultiplier", call<loot_get_value_per_unit_diff_multiplier>},
    {"ItemCanBeTraded", [](const value&, arguments g) -> value { return item_can_be_traded(argument(g, 0)); }},

    {"PlayerGetWeight", call<carried>},
    {"PlayerGetMaxWeight", call<limit>},
    {"PlayerGetExtremeWeight", [](const value&, arguments) -> value { return local_player() ? limit() + overweight_margin : 0; }},

    {"StashGetTotalOfAnItem", [](const value&, arguments g) -> value { return stash_get_total_of_item(argument(g, 0)); }},
    {"StashGetSpriteIndex", call<stash_get_sprite_index>},
    {"StashGetSprite", call<page_picture>},
    {"StashGetSpriteDatabase", call<stash_get_sprite_database>},
    {"StashGetSpriteMax", [](const value&, arguments) -> value { return stash_sprite_count; }},
    {"StashGetName", call<picture_name>},
    {"StashSpriteSet", call<stash_sprite_set>},
    {"StashSpriteSync", call<stash_sprite_sync>},
    {"StashLoad", [](const value&, arguments) -> value { return {}; }},  // the icons are read from the slot when asked for
    {"StashSave",
        [](const value&, arguments) -> value {
            // Outside the hub the call does nothing, and the screen gets the same empty value
            // either way, so it can't tell whether a save took place.
            if (is_in_hub())
                db_force_save_soft("chest");
            return value();
        }},
};

}

// The rows have static storage and so outlive every table that is made from them.
function_table inventory_functions() { return rows; }
