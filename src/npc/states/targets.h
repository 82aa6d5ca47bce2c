#pragma once
// How people outside the behaviour-tree AI choose their target.

#include "core/geometry.h"

class instance;
class npc;
class player;

// Returns the most hostile player or NPC in view, but keeps to the present target as long as that is more hostile. Null when
// there is nobody, in the hub, and when the target is beyond the NPC's leash. Sets `target_relation` to match, and fills the
// meter by which the player is noticed. The caller stores the result in `target`.
instance* find_target_for_human(npc& self);

bool has_enemy(const npc& self);  // true when its target is awake and an enemy
bool enemy_target_inside_cone(const npc& self);

struct player_on_screen {
    bool player = false;                  // the target is a player
    bool inscreen = false, both = false;  // it is, and the NPC can be seen on the screen
};
player_on_screen target_player_and_inscreen(const npc& self);

// Sends the NPC hunting the player, wherever he is. In the prologue it hunts his companion.
void npc_force_moving_towards_player(npc& self);

// Returns how far NPCs see at this hour, as a share of their sight by day. At night that is 1 / `night_divisor`.
double sight_by_hour(double night_divisor);

// People see less far up and down than sideways, as the player does on a wide screen.
double npc_oval_view(double distance, double direction);

struct view_triangle {
    point eye, left, right;
    double length;

    bool contains(point p) const { return point_in_triangle(p, eye, left, right); }
};
view_triangle npc_view_triangle(const npc& self, double night_divisor = 1.25);

player* noticeable_player_near(point place);  // the nearest; null while he arrives or uses the free camera
bool is_beyond_the_view(point a, point b);    // a view centred on one would not show the other
