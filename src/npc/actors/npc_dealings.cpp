#include "npc/actors/npc_dealings.h"

#include "dialogue/speakers.h"
#include "foundation/save_database.h"
#include "inventory/inventory_target.h"
#include "inventory/traders/trader_stock.h"
#include "npc/actors/npc.h"
#include "quests/quest_dialogue.h"
#include "quests/quest_offers.h"

void npc_load_quest_offers(npc& self)
{
    self.speaker_tables = lista_text();
    const speaker_def speaker = speaker_get(self.npc_speaker_id, self.speaker_tables);
    if (!speaker.is_a_quest_giver)
        return self.quest_array->set(0, -1);
    self.quest_max = speaker.speaker_quest_max;
    self.quest_array = quest_offers_load(self.npc_id.view(), speaker);
    npc_dialogue_offers_changed(self);
}

void npc_load_trader_stock(npc& self)
{
    if (npc_get_trader_id(self.npc_id) != "no_trader")
        trader_load_stock(trading_partner_of(self.id()), false);
}
