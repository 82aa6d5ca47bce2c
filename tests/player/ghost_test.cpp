/*
 * Hides the player behind a tank in a small room and checks through the alpha of player_ghost that
 * he shows through it, and that this ends once he stands in the open.
 */
#include "player/player.h"
#include "scene.h"

#include <doctest/doctest.h>

TEST_CASE("The player shows through scenery that hides all of him, and only then")
{
    scene room(R"(
        ........
        ........
        ...P....
        .t......
        ........
        ...b....)");
    const instance& ghost = room.put("player_ghost", 'P');
    instance& tank = room.put("ind_tank1", 't');
    tank.depth = -tank.y();  // a raid does this when it finishes its scenery
    room.step(10);
    CHECK(ghost.alpha > 0.3);

    local_player()->set_position(room.place('b'));
    // The ghost must be gone entirely within these ten frames, not merely fainter.
    room.step(10);
    CHECK(ghost.alpha == 0);
}
