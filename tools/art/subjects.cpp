#include "subjects.h"

void beasts(album& art);
void grass(album& art);
void ground(album& art);
void houses(album& art);
void items(album& art);
void people(album& art);
void trees(album& art);

std::span<const subject> subjects()
{
    static constexpr subject list[] = {
        {"beasts", beasts},
        {"grass", grass},
        {"ground", ground},
        {"houses", houses},
        {"items", items},
        {"people", people},
        {"trees", trees},
    };
    return list;
}
