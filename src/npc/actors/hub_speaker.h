#pragma once
// Simple figures that wander about in the hub. They have a speaker but no NPC definition, so the player can't talk to them.

#include "dialogue/speakers.h"
#include "engine/world/instance.h"
#include "inventory/traders/trader_stock.h"

class hub_speaker : public instance {
public:
    enum timer : int { timer_quest_offers = 10, timer_stock = 11 };

    static void list_fields(field_table& fields);
    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;
    void on_end_step() override;

    void reread_tables();

    key speaker_id{"no_speaker"};
    bool is_trader = false, is_quest_giver = false;
    ref<array> quest_array = make_ref<array>();  // 0 in a free place; [-1] for a speaker that gives no quests
    int quest_max = 0;
    double hspd = 0, vspd = 0, spd = 0.2, ims = 0.2, last_hspd = 0;

protected:
    speaker_def speaker_;

private:
    void build_offers();

    point before_step_;
    double heading_for_x_ = 0;
};

// Such a figure that has a stock of goods, on a single page.
class hub_trader : public hub_speaker, public trader_counter {
public:
    static void list_fields(field_table& fields);
    void on_create() override;
    void on_timer(int number) override;
    void on_draw() const override;

    key trader_id;
};

void hub_speakers_refresh();  // called at a new level: in the next frame they read their speaker and their offers anew
