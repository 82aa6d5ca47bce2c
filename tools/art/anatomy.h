#pragma once
// The parts of beasts and monsters: tapering limbs between joints, and stances that blend into each other.

#include "album.h"

#include <span>

inline spot operator+(spot a, spot b) { return {a.x + b.x, a.y + b.y}; }
inline spot between(spot a, spot b, double share) { return {a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share}; }

struct joint {
    spot at;  // in pixel edges
    double radius;
};

// Draws a round limb through the joints, in the steps `middle` - 1 to `middle` + 1 of the ramp.
// `seam` adds a dark line between the limb and what it covers.
void limb(canvas& c, std::initializer_list<joint> joints, const ramp& colours, int middle, bool seam = false);

// The knee or elbow of a limb of that length; a positive `side` bends a hanging limb forwards.
spot bend(spot from, spot to, double length, double side);

// A pointed tooth, claw or quill, one pixel wide.
void thorn(canvas& c, spot root, spot tip, rgba root_colour, rgba tip_colour);

// A crystal that grows out of flesh.
void shard(canvas& c, spot root, spot tip, double width, const ramp& colours);

// A glowing spot, which is brightest in the middle. On a dead body it is a dull patch.
void glow(canvas& c, spot at, double rx, double ry, const ramp& colours, bool alive = true);

// Draws an edge around the body, and a pool of that colour under it.
void lay_in_pool(canvas& c, const ramp& colours);

// Where the parts of a body are. On four legs the hands are the forefeet.
struct stance {
    spot hip, chest, head, hand, far_hand, foot, far_foot;
    double rage = 0;  // 0 to 1: jaws open, sacs swell, hackles rise
};

struct key_stance {
    double frame;
    stance is;
};

// The stance at a frame, which lies between the two keys around it.
stance stance_at(std::span<const key_stance> keys, double frame);

stance breathing(stance s, int frame);  // of 4
// Frame of 6. Hands swing by `hand_reach` against the feet.
stance striding(stance s, int frame, double reach, double hand_reach, double lift);
// Frame of 6: both hind legs push, then both forelegs catch.
stance galloping(stance s, int frame, double reach, double lift);

void put(canvas& c, const canvas& part, spot middle);

// A creature is one function that draws any stance, without an edge; these make its sprites.
using drawing = void (*)(canvas&, const stance&, bool alive);
void animate(album& art, const std::string& name, drawing draw, std::function<stance(int frame)> at);
void act(album& art, const std::string& name, drawing draw, std::vector<key_stance> keys);
void fell(album& art, const std::string& name, drawing draw, const stance& lying, const ramp& pool);
