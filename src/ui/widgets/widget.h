#pragma once
// What widgets have in common: a colour and an opacity, and how animations change them.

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
    void notice_hover();  // for constructors: GetHover() then tells
    colour blended(colour c) const { return animBlendAmount == 0 ? c : mix_colours(c, animBlend, animBlendAmount); }
    double opacity() const { return alpha * animAlpha; }
};

// In the coordinates of what is drawn to. Nothing when it is transparent or empty.
void ui_fill(const rectangle& area, colour tint, double alpha = 1);
void ui_outline(const rectangle& area, colour tint, double alpha = 1);  // one pixel wide, inside
rectangle ui_inset(const rectangle& area, double by);
rectangle ui_moved(const rectangle& area, double dx, double dy);

// Unscaled with its corner on the element's, or stretched over it.
void ui_draw_picture(const uiClassCommon& on, sprite_id sprite, double image, bool stretch, colour tint, double alpha);

void ui_size_to_sprite(uiClassCommon& element, sprite_id sprite);
