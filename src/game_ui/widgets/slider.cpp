/*
 * Draws the slider and the scrollbar with the game's sprites. Both constructors set two callbacks:
 * one fixes the size of the handle and the other draws. Both draw() methods call follow_source()
 * first, then choose their colours and pass them in a slider_look to draw_slider(), which serves
 * either direction. The horizontal slider changes colour while it is selected; the scrollbar keeps
 * its own colour.
 */
#include "game_ui/widgets/slider.h"

#include "game_ui/widgets/look.h"
#include "ui/layers.h"

namespace {

constexpr double handle_length = 24, handle_breadth = 60;
constexpr colour selected_track = rgb(204, 201, 50);

// True while the slider is held or the mouse is on it.
bool is_selected(const uiClassSlider& slider) { return slider.GetButton() || (slider.GetHover() && !uiPointerIsDirectional()); }

struct slider_look {
    colour track, handle;
    double alpha;
};

void draw_slider(const uiClassSlider& slider, const slider_look& look)
{
    const rectangle& track = slider.drawn;
    const auto stretched = [&](const char* sprite, const rectangle& area) {
        draw_sprite_stretched(sprite, 0, area.left, area.top, area.width(), area.height(), look.track, look.alpha);
    };
    // The thin frame shows under a directional pointer, grown by 14 beyond the track, or by 10
    // while the slider is held. It is drawn before the track, which then covers its middle.
    if (uiPointerIsDirectional() && slider.GetHover())
        stretched("s_hud_slider_bar_9slice_thin", track.grown(slider.GetButton() ? 10 : 14));
    stretched("s_hud_slider_bar_9slice_thick", track);
    const point at = ui_moved(slider.handle, track.left, track.top).centre();
    draw_sprite("s_hud_slider_point", is_selected(slider), at, art_scale, art_scale, slider.is_upright() ? 90 : 0, look.handle,
        look.alpha);
}

// Gives the handle its size in the game's look, and ignores the one that the screen has set.
template <int Width, int Height> value size_handle(uiClassCommon& element, const value&, const value&)
{
    auto& slider = static_cast<uiClassSlider&>(element);
    slider.handleWidth = Width;
    slider.handleHeight = Height;
    return uiCallInherited();
}

}

class_ui_horizontal_slider::class_ui_horizontal_slider()
{
    CallbackSet(ui_slot::on_close, size_handle<int(handle_length), int(handle_breadth)>);
    CallbackSet(ui_slot::draw, ui_method<&class_ui_horizontal_slider::draw>);
}

void class_ui_horizontal_slider::draw()
{
    follow_source();
    const bool selected = is_selected(*this);
    draw_slider(*this, {selected ? selected_track : blended(color), selected ? selected_colour : blended(color), opacity()});
}

class_ui_vertical_scrollbar::class_ui_vertical_scrollbar()
{
    // The two sizes swap places: this handle is 60 wide and 24 high, the horizontal one 24 wide
    // and 60 high.
    CallbackSet(ui_slot::on_close, size_handle<int(handle_breadth), int(handle_length)>);
    CallbackSet(ui_slot::draw, ui_method<&class_ui_vertical_scrollbar::draw>);
}

void class_ui_vertical_scrollbar::draw()
{
    follow_source();
    draw_slider(*this, {blended(color), blended(color), opacity()});
}
