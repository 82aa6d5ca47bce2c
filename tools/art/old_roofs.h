#pragma once
// What years outdoors have left on the roof of a container that lies alongside us: moss, rain, rust, a mended place, leaves.

#include "canvas.h"

struct container_roof {
    int x, y, width, depth;
    spot middle() const { return {x + width / 2.0, y + depth / 2.0}; }
};

void mossy_roof(canvas& c, const container_roof& at);
void wet_roof(canvas& c, const container_roof& at);
void rusty_roof(canvas& c, const container_roof& at);
void mended_roof(canvas& c, const container_roof& at);
void leaves_on_roof(canvas& c, const container_roof& at);
void bleached_roof(canvas& c, const container_roof& at);
