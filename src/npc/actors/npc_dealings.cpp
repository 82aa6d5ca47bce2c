#include "npc/actors/npc_dealings.h"

#include "dialogue/speakers.h"
#include "foundation/save_database.h"
#include "inventory/inventory_target.h"
#include "inventory/trader_stock.h"
#include "items/loot_update.h"
#include "npc/actors/npc.h"
#include "progression/skill_factors.h"
#include "world/location.h"

#include <algorithm>

namespace {

// As long as the speaker has places for offers, with "" in the free ones.
ref<array> offers_from(const value& ids, int places)
{
    const ref<array> offers = make_ref<array>();
    for (int i = 0; i < places; ++i)
        offers->push(ids.at(i).text());
    return offers;
}

// Each daily quest has the place of its number.
ref<array> dailies_in_their_places(const array& offers)
{
    constexpr std::size_t daily_count = 8;
    const ref<array> sorted = make_ref<array>();
    for (std::size_t i = 0; i < offers.size(); ++i) {
        const value id = "daily_quest_" + std::to_string(i);
        sorted->push(i < daily_count && std::ranges::count(offers.items, id) > 0 ? id : value(""));
    }
    return sorted;
}

}

void npc_load_quest_offers(npc& self)
{
    if (!speaker_is_quest_giver(self.npc_speaker_id))
        return self.quest_array->set(0, -1);
    self.quest_max = speaker_quest_max(self.npc_speaker_id);
    const std::string name = self.npc_id.str() + "_quest";
    const value saved = db_read_ext(inventory_target_db(), "NPC", name);
    if (saved.is_undefined()) {
        self.quest_array = offers_from(speaker_quest(self.npc_speaker_id), self.quest_max);
        return db_write_ext(inventory_target_db(), "NPC", name, deep_copy(self.quest_array));
    }
    self.quest_array = offers_from(saved, self.quest_max);
    if (self.npc_id == "daily_quest_giver")
        self.quest_array = dailies_in_their_places(*self.quest_array);
}

void npc_load_trader_stock(npc& self)
{
    const key trader = npc_get_trader_id(self.npc_id);
    if (trader == "no_trader")
        return;
    const bool always_fresh = trader == "random_trader";
    if (always_fresh)
        gamedata_trader_calculate_shared_money();

    const std::string section = self.npc_id.str() + "_trader";
    const value saved_items = db_read_ext("general", section, "items");
    if (!always_fresh && saved_items.is_array()) {
        self.money_trader = db_read_ext("general", section, "money").number();
        self.loot_array = ref<array>(saved_items.as_array());
        loot_array_update_to_mv32(*self.loot_array, "trader inventory");
    } else {
        self.money_trader = std::floor(trader_get_money(trader) * sk_k(sk::trader_have_more_money));
        self.loot_array = trader_unpack_to_loot_array(trader, false, true);
        db_open("general");
        db_write(section, "money", self.money_trader);
        db_write(section, "items", self.loot_array);
        db_close();
    }
    if (is_in_hub())  // the traders there share one purse
        self.money_trader = db_read_ext("general", "traders", "money").number(trader_money_all());
}
