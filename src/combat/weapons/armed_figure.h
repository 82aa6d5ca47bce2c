#pragma once
// A person who holds a gun. The body is a sprite without forearms; those are drawn from the elbows to the gun, wherever it
// points.

#include "engine/graphics/sprites.h"
#include "items/item_definitions.h"

class instance;

// The sprites that the art adds to the sprite of a standing or running person. A sprite without them, such as most of those of
// mods, is drawn as it is.
struct armed_figure {
    sprite_id body;        // NAME_armed
    sprite_id forearm;     // NAME_forearm: a sleeve and a hand
    bool is_pose = false;  // NAME_pose exists: the plain sprite is a pose, which shows its own gun or has no hand free
};
armed_figure armed_figure_of(sprite_id plain);

// The gun's place and angle, as `draw_held_weapon` gets them.
struct gun_hold {
    item_id weapon;
    point grip;
    double angle = 0;
    bool mirrored = false;  // aimed to the left: it is behind the body then, and so is the hand at the trigger
};

// Returns where the grip is drawn. A gun that points down the screen is pulled back along its line of
// fire, because the arms would reach to the ground otherwise.
point drawn_grip(point grip, double angle, bool mirrored);

// Draw the body, which includes the sleeves, before a gun that is held in front of it, and the hands after the gun.
void draw_armed_body(const instance& holder, const gun_hold& gun, double alpha);
void draw_gripping_hands(const instance& holder, const gun_hold& gun);
