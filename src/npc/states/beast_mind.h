#pragma once
// What the states of monsters and animals keep about their NPC, as `npc::beast`. Any NPC can have it, because data and mods may
// send any NPC into any state. Mods know the members as fields of the NPC itself.

struct beast_mind {
    double dir_attack = 0;
    bool can_attack = true;
    double attack_recovery = 70;
    int tick = 0, tick_max = 6;
    double wolf_alert_raggio2 = 64;  // sight of a wolf that eats or sleeps
    double wolf_ululato = 0, wolf_ululato_max = 0;
    int ghoul_2_buff_timer = 0, ghoul_2_buff_timer_max = 60;
    int ghoul_buffed_timer = 0, ghoul_buffed_timer_max = 120;
    double ghoul_buffed_mult_speed = 1.2, ghoul_buffed_mult_damage = 1.5;
    double frenata_step = 0, frenata_step_max = 65, frenata_dir = 0;  // a boar's slide
    double start_frenata_x = 0, start_frenata_y = 0;
    double timer_ruggito = 0, timer_ruggito_max = 0;              // the devourer's roar
    double prob_attac = 1, damage_bullet = 10, bullet_spd = 2.5;  // bolts of fire: percent a frame
    double prob_attack1 = 5, dmg_attack1 = 2;                     // lightning
    int timer_bullet_now = 0, timer_bullet_max = 45;              // a crystal's shards
    int nest_timer = 0, nest_timer_max = 30, spawn_amount = 1, spawn_max = 15, spawned = 0;
    int bark_cooldown = 0;
    bool ani_end = false;  // the latch of animation_end
};
