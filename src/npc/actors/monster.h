#pragma once
// Animals and monsters: an NPC that bites, faces the way it runs, and leaves a carcass. What single kinds add is in
// monster_kinds.h.

#include "npc/actors/npc.h"

struct monster_habits;

class monster : public npc {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;
    void on_end_step() override;
    void on_draw() const override;
    void on_destroy() override;

    bool damage_on_hit = true;

protected:
    virtual npc_key definition() const;      // the one that its kind names
    virtual sprite_id shown_sprite() const;  // the one to draw; mask and frames stay those of `sprite()`
    bool is_alert() const { return state == npc_get_state_alert(npc_id); }
    void call_out() const;
    void turn();

    bool casts_shadow_ = true;

private:
    void keep_out_of_walls();
    void jump_to_free_cell();
    bool rears_up() const;
    void draw_shadow() const;
    void leave_carcass() const;

    const monster_habits* habits_ = nullptr;
    double lean_ = 0;               // px that it has gone to the right; negative to the left
    int frames_since_turn_ = 1000;  // the count ends where more makes no difference
    bool rears_ = false;
    sprite_id sprite_rearing_;  // only kinds without an animation for their attack have one
};
