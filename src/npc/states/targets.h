#pragma once
// Whom a person outside the behaviour-tree AI has an eye on.

#include "core/geometry.h"

class instance;
class npc;
class player;

// The most hostile one in view, or the target that it has while no worse one shows up; null for nobody. Sets `target_relation`
// to match, and fills the meter by which the player is noticed. The caller stores the answer in `target`.
instance* find_target_for_human(npc& self);

bool enemy_target_inside_cone(const npc& self);

struct player_on_screen {
    bool player = false;                  // the target is one
    bool inscreen = false, both = false;  // and the NPC stands in the view
};
player_on_screen target_player_and_inscreen(const npc& self);

void npc_force_moving_towards_player(npc& self);

// The share of the day's sight that is left at this hour; at night it is 1 / `night_divisor`.
double sight_by_hour(double night_divisor);

// People see less far up and down than sideways, as the player does on a wide screen.
double npc_oval_view(double distance, double direction);

struct view_triangle {
    point eye, left, right;
    double length;

    bool contains(point p) const { return point_in_triangle(p, eye, left, right); }
};
view_triangle npc_view_triangle(const npc& self, double night_divisor = 1.25);

player* noticeable_player_near(point place);  // the nearest, unless it is arriving or only a camera
bool is_beyond_the_view(point a, point b);    // a view centred on one would not show the other
