// The recipes against the rest of the game's tables.

#include <doctest/doctest.h>

#include "core/find.h"
#include "looter.h"
#include "training.h"

#include "core/random.h"
#include "crafting/recipe_table.h"
#include "foundation/difficulty.h"
#include "inventory/containers/chest_types.h"
#include "inventory/containers/container.h"
#include "inventory/prices.h"
#include "inventory/scrapping.h"
#include "inventory/traders/trader_data.h"
#include "inventory/traders/trader_stock.h"
#include "items/item_definitions.h"
#include "items/item_getters.h"
#include "items/item_lookups.h"
#include "items/weapons.h"
#include "progression/perks.h"
#include "quests/quest_database.h"
#include "quests/quest_offers.h"
#include "world/families.h"
#include "world/gamedata.h"
#include "worldgen/templates/template_format.h"
#include "worldgen/templates/template_index.h"

#include <algorithm>
#include <map>
#include <set>

namespace {

using price_list = std::map<std::string, double>;  // roubles for one unit; what can't be had is missing

std::vector<crafting_recipe> all_recipes()
{
    std::vector<crafting_recipe> recipes;
    add_built_in_recipes(recipes);
    add_chemical_recipes(recipes);
    return recipes;
}

// The price depends on the item alone and not on the trader, so an item that several traders carry
// is simply written again with the same figure. Rows that name no existing item are left out.
price_list traders_prices()
{
    price_list prices;
    for (const key trader : gamedata("traders").ids)
        for (int row = 0; row < trader_item_get_count(trader); ++row)
            if (const item_id item = trader_item_get_id(trader, row); item_exists(item))
                prices[item.str()] = loot_get_value_diff_multiplier(class_loot(item, 1));
    return prices;
}

// Enters a price and tells whether that was news. A new item counts as news; a known one only if
// the price falls by more than 0.1 percent. With 100 known, 99.95 is stored but returns false,
// while 99 returns true. Without this margin, rounding errors could keep the rounds in cheapest
// going.
bool offer(price_list& prices, item_id item, double price)
{
    const auto [known, is_new] = prices.emplace(item.str(), price);
    const bool is_cheaper = price < known->second * 0.999;
    known->second = std::min(known->second, price);
    return is_new || is_cheaper;
}

// One pass over the recipes. Prices change in place, so a thing made cheaper early in the pass
// already serves the recipes after it. The cost is spread over the output: 3 units at 10 roubles
// that make 2 pieces give a price of 15 each.
bool craft_once(price_list& prices)
{
    bool changed = false;
    for (const crafting_recipe& recipe : all_recipes()) {
        double cost = 0;
        // A single material without a price makes the whole cost infinite, and the recipe is
        // passed over in this round.
        for (const crafting_material& material : recipe.needs.materials)
            cost += prices.contains(material.item.str()) ? prices[material.item.str()] * material.amount : INFINITY;
        if (cost < INFINITY)
            changed |= offer(prices, recipe.output, cost / recipe.amount);
    }
    return changed;
}

bool scrap_once(price_list& prices)
{
    bool changed = false;
    // The loop runs over a copy, so what scrapping yields in this pass is not itself scrapped
    // until the next. A thing at 12 roubles that yields 3 units prices the scrap at 4. The divisor
    // is at least 1, so a yield of zero can't divide by zero.
    for (const auto& [item, price] : price_list(prices))
        if (const key kind = item_get_scrap(item); item_can_be_scrapped(item)) {
            // A yield is rounded up, so nothing beats scrapping one unit at a time.
            changed |= offer(prices, scrap_get_item(kind), price / std::max(1.0, scrap_get_quantity(kind, class_loot(item, 1))));
        }
    return changed;
}

// The least that each thing costs by any way over the workbench and the scrap heap.
price_list cheapest(price_list prices)
{
    constexpr int most_rounds = 20;
    int rounds = 0;
    // Scrapping is tried only in rounds where crafting changed nothing, and the loop ends once
    // neither finds a better price. A circle of recipes that gains goods would push prices down
    // without end, so reaching the limit of 20 rounds is reported as an error.
    while (rounds < most_rounds && (craft_once(prices) || scrap_once(prices)))
        ++rounds;
    CHECK_MESSAGE(rounds < most_rounds, "some round gives more goods than it takes");
    return prices;
}

// The types of the boxes that stand on the maps, and of the bodies that people leave.
std::set<std::string> containers_in_play()
{
    // Receives each instance as a template is read and keeps only the kind, so a box placed many
    // times is created just once below.
    struct : worldgen::template_listener {
        std::set<int> kinds;
        void on_instance(kind_id kind, point) override { kinds.insert(kind.index); }
    } heard;
    for (const auto& [name, file] : building_filename_dict())
        worldgen::read_template(name, file, *building_buffer(name), heard);
    std::set<std::string> types{"map_stash"};  // hidden by the map generator
    // The type is read off a created object. The cast to a reference throws if a kind of this
    // family turns out not to be a container.
    for (const int kind : heard.kinds)
        if (is_a(kind_id{kind}, family::chest_general))
            types.insert(dynamic_cast<container&>(create(kind_id{kind}, {})).tipo.str());
    for (const key person : gamedata("npc").ids)
        types.emplace(gamedata("npc").records->get(person)["chest_dropped"].text());
    return types;
}

// Without the rarities that the chest never draws.
void add_contents(price_list& found, const std::string& chest)
{
    // Whatever a chest can hold is entered at price 0, replacing a trader's price if there was
    // one. A row without a rarity counts as common and needs no chance; any other needs a
    // "chance_" field above zero on the chest.
    const value type = gamedata("chests").records->get(chest);
    for (const ref<array>& rows : {chest_get_item_array(key(chest)), chest_get_special_items_array(key(chest))})
        for (const value& row : rows->items)
            if (const std::string rarity(row["rarity"].text("common"));
                item_exists(row["item"]) && (rarity == "common" || type["chance_" + rarity].number() > 0))
                found[std::string(row["item"].text())] = 0;
}

std::string sold_at_a_profit()
{
    // Returned as text so that a failed check prints the goods with both figures; an empty string
    // means that nothing pays. The map is sorted, so the goods come in the order of their names.
    std::string bargains;
    for (const auto& [item, cost] : cheapest(traders_prices()))
        if (const double proceeds = loot_get_value_sell(class_loot(item, 1));
            proceeds > cost && item_get_can_be_sold(item) != false)
            bargains += join_text({item, " costs ", cost, " and sells for ", proceeds, "; "});
    return bargains;
}

}

TEST_CASE_FIXTURE(looter, "what is useful can be come by, and every recipe can be made from what is found or bought")
{
    price_list found = traders_prices();
    for (const std::string& chest : containers_in_play())
        if (chest_type_exists(key(chest)))
            add_contents(found, chest);
    const price_list to_be_had = cheapest(found);
    for (const crafting_recipe& recipe : all_recipes())
        for (const crafting_material& material : recipe.needs.materials)
            CHECK_MESSAGE(to_be_had.contains(material.item.str()), material.item.str(), " for ", recipe.output.str());

    for (const key weapon : item_all_weapon_array())
        CHECK_MESSAGE(to_be_had.contains(item_weapon_get_ammo(weapon).str()), "nobody has cartridges for ", weapon.str());

    // Quest rewards join only after the recipes and cartridges have been checked: a material that
    // comes from quests alone doesn't count as obtainable there.
    price_list gained = to_be_had;
    for (const quest_def& quest : quest_database())
        for (const class_quest_reward& reward : *quest.reward)
            gained[reward.item.str()] = 0;
    constexpr std::string_view useful[] = {"weapon", "headset", "backpack", "medication", "injector", "consumable", "grenade",
        "book", "book_r", "repair_weapon", "repair_armor", "container", "upgrade_base_kit", "base_storage_use"};
    constexpr std::string_view seasonal[] = {"santa_ak", "backpack_santa", "grenade_christmas"};
    for (const key item : gamedata("item").ids)
        if (contains(useful, item_get_category(item).view()) && !contains(seasonal, item.view()))
            CHECK_MESSAGE(gained.contains(item.str()), "nobody comes by ", item.str());
}

TEST_CASE_FIXTURE(looter, "nothing that is bought, scrapped and crafted sells for more than it cost")
{
    // The unskilled round has to come first, since the skills and the module stay in place once
    // they are granted.
    for (const bool is_skilled : {false, true}) {
        if (is_skilled) {
            skill_set_level(legacy_skill::charisma, skill_get_max_level(legacy_skill::charisma));
            skill_hunter_grant(key("eyeforvalue"));
            skill_hunter_grant(key("scraplord"));
            build_module(base_component::recycling, base_module_get_max_level(base_component::recycling));
            step();
        }
        for (const char* preset : {"rookie", "standard", "survivor", "hunter"}) {
            difficulty_reset_all(preset);
            CHECK_MESSAGE(sold_at_a_profit() == "", std::string(preset), " with skills: ", is_skilled);
        }
    }
    // Proves that the search can find something at all: at this value the cartridge must show up
    // as a bargain. It runs with the skills and the difficulty that the loop left behind. Being
    // first in the text, it also shows that nothing earlier in the alphabet pays.
    item_set("ammo_9x39_bp", "basic", "value", 500);
    CHECK(sold_at_a_profit().starts_with("ammo_9x39_bp"));
}

TEST_CASE_FIXTURE(looter, "a trader's page has room for all that the trader may stock")
{
    constexpr int restocks = 200;
    for (const quest_def& quest : quest_database())
        quest_complete(quest.id);
    // The fixed seed makes the 200 restocks the same on each run, so the check can't fail by
    // chance now and then.
    random_source dice(5);
    for (const key trader : gamedata("traders").ids) {
        std::map<std::string, int> stocked;
        // The reference in the loop head keeps the stock alive while its stacks are visited.
        // Stacks are counted here, not units.
        for (int i = 0; i < restocks; ++i)
            for (const ref<array> stock = trader_unpack_to_loot_array(trader, false, true, dice); const value& stack : *stock)
                ++stocked[loot(stack).item().str()];
        for (int row = 0; row < trader_item_get_count(trader); ++row) {
            const item_id item = trader_item_get_id(trader, row);
            // Half the expected count must be exceeded: at a chance of 30, 200 restocks should
            // bring 60 stacks, and more than 30 are required. Rows that are squeezed off a full
            // page fall short of this.
            CHECK_MESSAGE(
                stocked[item.str()] > restocks * trader_item_get_chance(trader, row) / 100 / 2, trader.str(), ": ", item.str());
        }
    }
}
