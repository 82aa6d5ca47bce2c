#pragma once

#include "engine/world/instance.h"

// The hub's oldest figures: they have a speaker, but no NPC definition. Only mods still place them.
class hub_speaker : public instance {
public:
    static void list_fields(field_table& fields);
    void on_create() override;

    key speaker_id, trader_id;
    bool is_trader = false, is_quest_giver = false;
};
