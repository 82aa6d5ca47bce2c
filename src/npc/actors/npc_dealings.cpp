#include "npc/actors/npc_dealings.h"

#include "dialogue/speakers.h"
#include "foundation/save_database.h"
#include "inventory/inventory_target.h"
#include "inventory/traders/trader_stock.h"
#include "npc/actors/npc.h"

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
    self.speaker_tables = lista_text();
    const speaker_def speaker = speaker_get(self.npc_speaker_id, self.speaker_tables);
    if (!speaker.is_a_quest_giver)
        return self.quest_array->set(0, -1);
    self.quest_max = speaker.speaker_quest_max;
    const std::string name = self.npc_id.str() + "_quest";
    const value saved = db_read_ext(inventory_target_db(), "NPC", name);
    if (saved.is_undefined()) {
        const ref<array> first_offers = make_ref<array>();
        for (const std::string& id : speaker.speaker_quest)
            first_offers->push(id);
        self.quest_array = offers_from(first_offers, self.quest_max);
        return db_write_ext(inventory_target_db(), "NPC", name, deep_copy(self.quest_array));
    }
    self.quest_array = offers_from(saved, self.quest_max);
    if (self.npc_id == "daily_quest_giver")
        self.quest_array = dailies_in_their_places(*self.quest_array);
}

void npc_load_trader_stock(npc& self)
{
    if (npc_get_trader_id(self.npc_id) != "no_trader")
        trader_load_stock(trading_partner_of(self.id()), false);
}
