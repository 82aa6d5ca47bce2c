#pragma once
// A small world without window, files or devices, for tests and benchmarks of everything above the engine.
//
//     test_world world({{.name = "solid", .barrier = true}, {.name = "wolf", .behaviour = class_of<wolf>}});
//     instance& w = create(kind_by_name("wolf"), {100, 100});
//     world.step(60);
//     CHECK(w.x() > 100);

#include "engine/space/collision.h"
#include "engine/world/frame.h"
#include "engine/world/instance.h"
#include "engine/world/layers.h"
#include "engine/world/rooms.h"
#include "engine/world/sleep.h"

#include <initializer_list>

class test_world {
public:
    // Forgets kinds, rooms and instances and enters an empty room. Without rows the kinds that are registered stay.
    explicit test_world(std::initializer_list<kind_row> rows = {}, double width = 480, double height = 270);
    ~test_world();
    test_world(const test_world&) = delete;

    void step(int frames = 1);
};
