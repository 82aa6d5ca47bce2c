/*
 * Sets up a fresh world with one room for a test, steps it by whole frames, and starts the world
 * anew when the test ends.
 */
#include "engine/world/test_world.h"

#include "engine/world/world_parts.h"

test_world::test_world(std::initializer_list<kind_row> rows, double width, double height)
{
    start_up_world();
    forget_rooms();
    if (rows.size() > 0) {
        forget_kinds();
        add_kinds({rows.begin(), rows.size()});
    }
    // The request alone enters nothing; change_room() carries it out before the first step.
    go_to_room(add_room({.name = "test", .width = width, .height = height}));
    change_room();
}

test_world::~test_world() { start_up_world(); }

void test_world::step(int frames)
{
    while (frames-- > 0)
        step_frame();
}
