#pragma once
// The patches of fire, gas and electricity that hurt players and NPCs on contact. A thrown bolt sets them off without harm.

#include "engine/audio/audio.h"
#include "worldgen/objects/decor.h"

#include <vector>

class player;

class anomaly_emitter : public decor {
public:
    enum timer : int { timer_calm = first_free_timer, timer_check_ground, timer_life };

    void on_create() override;
    void on_timer(int number) override;
    void on_destroy() override;
    void on_step() override;

    bool active = false;  // something touches it, or did a moment ago

protected:
    struct harm {
        double to_player, to_npc;  // in a frame
    };
    virtual harm damage() const = 0;
    virtual void touched_by(player& who);
    virtual bool spares(const instance&) const { return false; }
    virtual void emit_particles() const = 0;              // only near the view
    virtual std::string_view glow() const { return {}; }  // a row of light_kinds.cpp

private:
    void look_for_contact();
    void activate(int frames);

    instance_id glow_;
};

// Fire and gas block the path grid, so that paths lead around them.
class blocking_anomaly : public anomaly_emitter {
public:
    void on_create() override;
    void on_timer(int number) override;
    void on_destroy() override;
    void on_draw() const override;

    void anomaly_grid_block();

protected:
    int look() const;  // which of the sprite's places it shows

private:
    void anomaly_grid_unblock();

    std::vector<std::pair<int, int>> blocked_cells_;
};

class anomaly_fire : public blocking_anomaly {
public:
    void on_step() override;
    void on_draw() const override;

private:
    harm damage() const override { return {1, 0.75}; }
    void emit_particles() const override;
    std::string_view glow() const override { return "embers"; }

    std::optional<sound_emitter> roar_;  // while it is active
};

class anomaly_gas : public blocking_anomaly {
    harm damage() const override { return {1, 0.5}; }
    void touched_by(player& who) override;
    bool spares(const instance& npc) const override;
    void emit_particles() const override;
    std::string_view glow() const override { return "fumes"; }
};

class anomaly_electric : public anomaly_emitter {
    harm damage() const override { return {0.6, 0.25}; }
    void emit_particles() const override;
    std::string_view glow() const override { return "sparks"; }
};

inline constinit kind_ref anomaly_fire_kind{"anomaly_fire"}, anomaly_gas_kind{"anomaly_gas"};
