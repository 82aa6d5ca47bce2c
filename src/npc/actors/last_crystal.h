#pragma once
// The last boss: the violet crystal in the reactor's hall. It waits, speaks, and then fights with shards and ghouls.

#include "engine/audio/audio.h"
#include "npc/actors/monster.h"

#include <vector>

namespace monsters {

class last_crystal : public monster {
public:
    static void list_fields(field_table& fields);
    void on_create() override;
    void on_step() override;
    void on_draw() const override;
    void on_destroy() override;

    bool boss_intro_started = false, boss_intro_text_active = false, boss_combat_started = false;
    double boss_intro_radius = 100;
    int timer_ghoul_spawn_now = 0, timer_ghoul_spawn_max = 240;
    double ghoul_spawn_y_offset = 8;

private:
    void keep_humming();
    void wait_for_combat();
    void call_ghouls();
    void draw_satellites(bool in_front) const;
    void fall_to_dust() const;

    sound_emitter emitter_crystal_sound_;
    voice crystal_sound_loop_;
    std::vector<point> ghoul_spawn_positions_;
    bool ghoul_spawn_positions_cached_ = false;
};

}
