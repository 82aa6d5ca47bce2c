#pragma once
// People: an NPC with a gun, a backpack and a torch, who leaves a body to be looted.

#include "npc/actors/npc.h"

#include <optional>

struct gun_hold;

class human : public npc {
public:
    void on_create() override;  // sets it up as the definition that its kind names
    void on_timer(int number) override;
    void on_step() override;
    void on_end_step() override;
    void on_draw() const override;
    void on_draw_end() const override;
    void on_destroy() override;

private:
    void keep_torch_awake();
    void recover_from_kick();
    std::optional<gun_hold> gun_in_hands() const;
    bool has_foe() const;
    void draw_gun(const gun_hold& gun) const;
    void draw_body(const std::optional<gun_hold>& gun) const;
    void leave_body();

    handle<> torch_;
};

bool has_drawn_tier(kind_id kind);  // true for a kind whose tier the raid draws; only a raid can create it

// A boss, who notices the player four and a half times as fast as others do.
class human_boss : public human {
public:
    void on_create() override;
};

// A person of any definition. The code that creates it has to set it up, as npc_create_by_id() does.
class mod_npc : public human {
public:
    void on_create() override;
};

// A soldier who defends the lighthouse in the swamp. He never has to reload.
class swamp_soldier : public human {
public:
    void on_step() override;
};

// The trader in the forest. Once the player has brought him his supplies, a container with a gift lies beside him.
class forest_trader : public human {
public:
    void on_create() override;
};

// The prologue's companion stays near the camp, and can't die: the prologue waits for his speeches.
class prologue_companion : public human {
public:
    void on_create() override;
    void on_step() override;
};
