#pragma once
// Pieces of furniture. Each fills its canvas: the top is seen from above, the front below it.

#include "masonry.h"

// A box with a lid: `depth` px of its top are seen from above.
void crate(canvas& c, int depth, const ramp& colours);
void clasps(canvas& c, int y, std::initializer_list<int> places, rgba colour = brass[5]);
// One that was emptied: `lid` px of its raised lid stand behind `depth` px of dark inside and the front.
void emptied_crate(canvas& c, int x, int foot, int width, int lid, int depth, int height, const ramp& colours);

enum class on_shelf { nothing, books, food, last_books, last_food, boxes, bottles, shoes, guns, medicine, tools, bread, meat };
void shelf(canvas& c, const ramp& frame, on_shelf what);

enum class on_table { nothing, papers, computer, robbed_till, meal, tools, bottles, cloth, weapons, medicine, plants };
// A top with legs; without legs it is a counter with a closed front.
void table(canvas& c, const ramp& colours, on_table what, bool legs = true);

enum class front_kind { emptied_arms, carton, waste, drawers_gone, doors, door_gone, glass, empty, fallen_books, sink };
void cupboard(canvas& c, const ramp& colours, front_kind what);

enum class facing { down, up, left, right };
void chair(canvas& c, const ramp& colours, facing way);
void sofa(canvas& c, const ramp& colours, facing way);
void bed(canvas& c, const ramp& frame, const ramp& blanket, facing way, bool occupied = false);
