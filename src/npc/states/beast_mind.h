#pragma once
// The data that the states of monsters and animals keep about an NPC, in `npc::beast`. Any NPC can have it, because game data
// and mods may send any NPC into any state. Mods know the members as fields of the NPC itself.

struct beast_mind {
    double dir_attack = 0;  // degrees
    bool can_attack = true;
    double attack_recovery = 70;
    int tick = 0, tick_max = 6;                                // frames between two decisions of a wolf
    double wolf_alert_raggio2 = 64;                            // px that a wolf sees by day while it eats or sleeps
    double wolf_ululato = 0, wolf_ululato_max = 0;             // frames of its howl
    int ghoul_2_buff_timer = 0, ghoul_2_buff_timer_max = 60;   // at its end a greater ghoul rouses the ghouls nearby
    int ghoul_buffed_timer = 0, ghoul_buffed_timer_max = 120;  // how long a ghoul has been roused; 0 while it isn't
    double ghoul_buffed_mult_speed = 1.2, ghoul_buffed_mult_damage = 1.5;
    double frenata_step = 0, frenata_step_max = 65, frenata_dir = 0;  // a boar's slide
    double start_frenata_x = 0, start_frenata_y = 0;
    double timer_ruggito = 0, timer_ruggito_max = 0;              // the devourer's roar
    double prob_attac = 1, damage_bullet = 10, bullet_spd = 2.5;  // bolts of fire; the chance is percent a frame
    double prob_attack1 = 5, dmg_attack1 = 2;                     // lightning
    int timer_bullet_now = 0, timer_bullet_max = 45;              // a crystal's shards
    // `nest_timer` runs while an infestation has prey. The first time that it is up, the infestation creates three ghouls, and
    // `spawn_amount` each later time, until there were `spawn_max`.
    int nest_timer = 0, nest_timer_max = 30, spawn_amount = 1, spawn_max = 15, spawned = 0;
    int bark_cooldown = 0;  // frames until a ghoul may cry again
    bool ani_end = false;   // animation_end() has reported the end of this run already
};
