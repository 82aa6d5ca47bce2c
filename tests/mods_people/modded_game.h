#pragma once

#include "modder.h"
#include "quest_walker.h"

#include "npc/actors/npc.h"
#include "player/local_player.h"
#include "player/player.h"

#include <doctest/doctest.h>

// A new game in the hub, with the mods that have been written so far.
class modded_game : public quest_walker {
public:
    using quest_walker::quest_walker;

    // The newest of that definition.
    static npc* person(std::string_view id)
    {
        npc* found = nullptr;
        for (npc& someone : each_npc(who::asleep_too))
            if (someone.npc_id == id)
                found = &someone;
        return found;
    }

    static std::string beside_the_player(double pixels = 12)
    {
        return to_text(local_player()->x() + pixels) + ", " + to_text(local_player()->y());
    }
};
