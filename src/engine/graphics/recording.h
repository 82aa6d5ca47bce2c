#pragma once
// Draw calls as a list, for tests of logic that want to know what would be seen. Works with and without graphics.

#include "engine/graphics/draw.h"

#include <string>
#include <vector>

struct drawn {
    enum class what { sprite, surface, shape, text, quads, tiles, buffer } kind = what::sprite;
    std::string name;  // of the sprite or shape; the text itself
    double frame = 0;
    point position;  // as the caller gave it
    rectangle area;  // what it covers, in the coordinates of its target
    colour tint = white;
    double alpha = 1;
    // Filled in by record_draw():
    double depth = 0;
    ::blending blending = ::blending::normal;
    std::string shader = {};
    surface_id target = {};  // none for the room, the window and the GUI
};

void record_drawing(bool on);  // switching it on forgets what was recorded
inline bool& recording_switch()
{
    static constinit bool on = false;
    return on;
}
inline bool recording() { return recording_switch(); }
void record_draw(drawn call);
const std::vector<drawn>& recorded();
void forget_recorded();  // every picture begins with this

bool was_drawn(std::string_view name);  // a sprite or a text of exactly this name
