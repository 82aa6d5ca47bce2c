#pragma once
// The base of all widgets: a colour and an opacity, and how animations change them.

#include "engine/graphics/draw.h"
#include "ui/element.h"

constexpr colour ui_grey = rgb(128, 128, 128), ui_dark_grey = rgb(64, 64, 64);

class uiClassWidget : public uiClassCommon {
public:
    static void list_members(ui_class& members);

    colour color = white;
    double alpha = 1;
    double scale = 1;  // for screens to use; nothing is drawn by it

protected:
    void notice_hover();  // for constructors: without it GetHover() is always false
    colour blended(colour c) const { return animBlendAmount == 0 ? c : mix_colours(c, animBlend, animBlendAmount); }
    double opacity() const { return alpha * animAlpha; }
};

// These fill or outline an area, in the coordinates of the surface that is drawn to. When it is transparent or empty, they draw
// nothing.
void ui_fill(const rectangle& area, colour tint, double alpha = 1);
void ui_outline(const rectangle& area, colour tint, double alpha = 1);  // one pixel wide, inside
rectangle ui_moved(const rectangle& area, double dx, double dy);

// Draws the sprite unscaled, from the element's top left corner, or stretched over the element.
void ui_draw_picture(const uiClassCommon& on, sprite_id sprite, double image, bool stretch, colour tint, double alpha);

void ui_size_to_sprite(uiClassCommon& element, sprite_id sprite);
