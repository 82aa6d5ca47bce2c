#pragma once
// The marks for places on the PDA's map.

#include "core/geometry.h"

#include <string_view>

// The kinds of places of interest. Code and templates name a kind by its index in `marker_kinds`, so the order must stay.
struct marker_kind {
    int frame;  // of the markers' sprite
    std::string_view text;
};
constexpr marker_kind marker_kinds[] = {{3, "Normal"}, {3, "Igor's house"}, {3, "Mr. Junk"}, {15, "Air drop"},
    {4, "Crimson outpost"}, {9, "Santa Claus"}, {13, "Christmas Airdrop"}, {3, "Find the letter"}, {6, "Phantom's Stash"},
    {4, "Old Bunker"}};
constexpr const marker_kind& marker_kind_of(int kind)
{
    return marker_kinds[kind >= 0 && kind < std::ssize(marker_kinds) ? kind : 0];
}
constexpr colour marker_color = rgb(0xff, 0x87, 0x00);
