#pragma once
// The small gestures that the states of people are made of.

#include "npc/actors/npc.h"

inline constinit kind_ref lighthouse_gunner{"green_quest_swamp"};

// Lets the gun sway for a frame. With a chance of `percent` the sway is drawn anew, as `angle` degrees to either side or as 0.
// The aim then turns by `factor` times the sway.
void move_arma_random(npc& self, double percent, double angle, double factor);
void sway(npc& self);                                 // one frame of an idle aim
void sway(npc& self, double least, double greatest);  // the same, kept between two directions
void point_at(npc& self, point place);                // gun and body
void face_like_a_stroller(npc& self);                 // for the hub: it faces the way it walks, with the gun lowered
void walk_the_beat(npc& self);                        // one frame of a patrol: it wanders and looks about
bool is_spoken_to(const instance& self);              // by the player, in the dialogue that is open

// The numbers of their lines; see dialogue/npc_texts.h.
enum class npc_line : int {
    die = 0,
    cover = 1,
    hurt = 2,
    greeting = 3,
    put_down_that_weapon = 4,
    reloading = 6,
    must_reload = 7,
    chasing = 8,
    where = 9,
    need_help = 10,
    coming = 11,
    here = 12,
    silencer = 13,
    gunshots = 14,
    man_down = 15,
    get_out = 16,
    blinded = 17,
    fire_in_the_hole = 18,
    lower_your_weapon = 29,
    interesting = 117,
    stop_right_there = 119,
    make_no_mess = 120,
    hey_you = 127,
    oh_hello = 129,
    startled = 134,
    hands_off_the_treasure = 139,
    fresh_meat = 144,
    no_way = 151,
    oh = 159,
    pay_to_pass = 162,
    welcome_back = 164,
    hey_hunter = 168,
};
void say(const npc& self, npc_line line);
void say_once(npc& self, npc_line line);  // and no more until `can_talk` is set again, as a change of state does

// Silences the NPC. With `reset` it may talk again after so many frames.
void npc_reset_talk(npc& self, bool reset = false, double frames = 120);

// Searches for a target and keeps it in `target`.
const instance* look_for_target(npc& self);
void stop_and_enter(npc& self, npc_state state);
void shoot_at_enemies(npc& self);  // looks for a target, and enters the fight when it is hostile
