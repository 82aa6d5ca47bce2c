#include "subjects.h"

void items(album& art);
void people(album& art);
void trees(album& art);

std::span<const subject> subjects()
{
    static constexpr subject list[] = {
        {"items", items},
        {"people", people},
        {"trees", trees},
    };
    return list;
}
