/*
 * Draws one pip of a mastery for two widgets, a button and a sprite, which share draw_pip and
 * differ in how they choose the colours. Both ask the host for the mastery's state in each draw,
 * so no progress is stored here. The rank then decides between a full, a filling and an empty pip.
 */
#include "ui/widgets/mastery_pip.h"

#include "ui/host.h"

namespace {

constexpr double art_scale = 4;
constexpr colour golden = rgb(241, 199, 0), green = rgb(0, 255, 0);

struct pip_look {
    colour tint;
    bool plain;  // a rank that takes no ability
    std::optional<colour> hovered;
};

void draw_pip(const rectangle& area, std::string_view mastery, int level, const pip_look& look)
{
    const sprite_id filled = "s_hud_skills_pip_filled", empty = "s_hud_skills_pip_empty";
    const ui_host::mastery state = uiHost().mastery_of(mastery, level);
    const sprite_facts& facts = sprite_info(filled);
    const rectangle picture{area.left, area.top, area.left + art_scale * facts.width, area.top + art_scale * facts.height};
    const rectangle inside = picture.grown(-art_scale);

    colour tint = look.tint, progress = tint;
    // A plain rank keeps the widget's own tint; otherwise the ability state picks the colours, and
    // a hover colour replaces them last.
    if (!look.plain) {
        if (state.has_ability) {
            tint = green;
        } else {
            tint = golden;
            progress = state.progress >= 1 ? golden : white;
            ui_fill(inside, ui_dark_grey);
        }
        if (look.hovered)
            tint = progress = *look.hovered;
    }
    // Levels count from 0: at rank 2 the pips 0 and 1 are full and pip 2 is filling. With the
    // inside from y 10 to 50, a progress of 0.25 starts the bar at 40.
    if (state.rank == level)
        ui_fill({inside.left, mix(inside.bottom, inside.top, std::clamp(state.progress, 0.0, 1.0)), inside.right, inside.bottom},
            progress);
    draw_sprite_stretched(state.rank > level ? filled : empty, 0, area.left, area.top, area.width(), area.height(), tint);
}

template <typename Pip> void list_pip(ui_class& m)
{
    m.add<&Pip::mastery>("mastery");
    m.add<&Pip::level>("level");
}

}

void uiClassMasteryPipButton::list_members(ui_class& m)
{
    uiClassSpriteButton::list_members(m);
    list_pip<uiClassMasteryPipButton>(m);
}

void uiClassMasteryPipSprite::list_members(ui_class& m)
{
    uiClassSprite::list_members(m);
    list_pip<uiClassMasteryPipSprite>(m);
}

uiClassMasteryPipButton::uiClassMasteryPipButton() { CallbackSet(ui_slot::draw, ui_method<&uiClassMasteryPipButton::draw>); }
uiClassMasteryPipSprite::uiClassMasteryPipSprite() { CallbackSet(ui_slot::draw, ui_method<&uiClassMasteryPipSprite::draw>); }

void uiClassMasteryPipButton::draw()
{
    const colour hovered = hoverColor.value_or(color);
    const colour now = GetButton() ? heldColor.value_or(hovered) : GetHover() ? hovered : color;
    // A white color marks the rank as plain. The hover colour is passed separately because the
    // ability colours replace the tint.
    draw_pip(drawn, mastery, level, {blended(now), color == white, GetHover() ? std::optional(hovered) : std::nullopt});
}

void uiClassMasteryPipSprite::draw() { draw_pip(drawn, mastery, level, {blended(color), color == white, {}}); }
