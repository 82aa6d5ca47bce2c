#include "npc/actors/npc_dealings.h"

#include "dialogue/speakers.h"
#include "inventory/traders/trader_stock.h"
#include "npc/actors/npc.h"
#include "quests/quest_dialogue.h"
#include "quests/quest_offers.h"

void npc_load_quest_offers(npc& self)
{
    self.speaker_tables = lista_text();
    const speaker_def speaker = speaker_get(self.npc_speaker_id, self.speaker_tables);
    // A mod may give an NPC such as the barman a speaker that gives no quests. He goes on giving his own, or the story would
    // stop.
    const bool goes_on_giving = speaker.is_from_a_mod && quest_has_offers(self.npc_id.view());
    if (!speaker.is_a_quest_giver && !goes_on_giving)
        return self.quest_array->set(0, -1);
    quest_offers_mend(self.npc_id.view(), speaker);
    self.quest_array = quest_offers(self.npc_id.view(), speaker);
    self.quest_max = int(self.quest_array->size());
    npc_dialogue_offers_changed(self);
}

void npc_load_trader_stock(npc& self)
{
    if (npc_get_trader_id(self.npc_id) != "no_trader")
        trader_load_stock(trading_partner_of(self.id()), false);
}
