#pragma once
// A person's body, put together from a look: legs, trunk, two arms and a head. All come with their edge.

#include "wardrobe.h"

namespace wardrobe {

canvas standing_figure(const look& l, int frame = 0);         // 16 x 20; the shoulders sink in frames 2 and 3 of 4
canvas running_figure(const look& l, int frame);              // 16 x 20; they sink in frames 3 to 5 of 6
canvas armed_figure(const look& l, int frame, bool running);  // either of them, with arms that end at the elbow
canvas forearm(const look& l, int frame);                     // 10 x 4, from 2,2 to the right: a sleeve of 6 px, then a hand
canvas fallen_figure(const look& l, bool in_blood = true);    // 24 x 16

}
