#pragma once
// Effects that cover the screen for a moment: the white of a flash grenade and the pulse of a hit. Each is an instance that
// destroys itself at the end.

#include "core/geometry.h"
#include "engine/world/instance.h"

void cover_screen(colour tint, double alpha);  // draws over the whole GUI

// `a` is the opacity. It stays at 1 while the timer runs, then sinks by `a_k` a frame.
class hud_effect_flash : public instance {
public:
    static constexpr int timer_hold = 0;

    static void list_fields(field_table& fields);

    void on_timer(int) override;
    void on_step() override;
    void on_gui_draw() const override;

    double a = 1, a_k = 0.05;
    bool stop = false;  // `a` sinks, as the timer has ended or the raid's result is shown
    instance_id affected_player;
};
hud_effect_flash& show_flash(double hold_frames);

// The pulse over the screen at a hit, for the kinds `hud_get_hit`, `hud_get_hit_absorb` and `hud_get_hit_flesh`. Its opacity
// `a` rises to `a_max` and sinks again.
class hit_overlay : public instance {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_step() override;
    void on_draw() const override;
    void on_gui_draw() const override;

    double a = 0.5, a_max = 0.8, a_increase = 0.025, a_factor = 1;
};
// Each starts one pulse. Harm that comes many times a second uses the two that do nothing while a pulse runs.
void show_hit();           // for a blocked bullet, or a monster's attack
void show_shock();         // for a spark of an electric field; does nothing while a pulse of show_hit runs
void show_lasting_hit();   // for harm in every frame; does nothing while a pulse of show_flesh_hit runs
void show_absorbed_hit();  // for a bullet that the armour stopped completely
void show_flesh_hit();     // for a wound. Call it after the damage: the less health is left, the redder it is
