#include "npc/actors/hub_speaker.h"

#include "dialogue/speakers.h"
#include "items/item_id.h"
#include "world/kind_register.h"

void hub_speaker::list_fields(field_table& fields)
{
    fields.add("speaker_id", &hub_speaker::speaker_id);
    fields.add("trader_id", &hub_speaker::trader_id);
    fields.add("is_trader", &hub_speaker::is_trader);
    fields.add("is_quest_giver", &hub_speaker::is_quest_giver);
}

void hub_speaker::on_create()
{
    speaker_id = key(record_of(kind()));
    if (speaker_id == "random_trader")
        trader_id = speaker_id;
    is_trader = speaker_id != "guy" && speaker_is_trader(speaker_id);
    is_quest_giver = speaker_id == "guy" || speaker_is_quest_giver(speaker_id);
    NOT_BUILT("the strolls, offers and stock of the hub's oldest speakers");
}
