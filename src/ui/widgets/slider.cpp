/*
 * Turns pointer drags, pad pushes and values from a callback into one value on the slider's steps
 * and one handle rectangle. Every path ends in UpdateHandle, which aligns the value, places the
 * handle and reports a change. finish_building has to run first, since it fills in the handle's
 * size that track() reads. After that, grab and hold follow the pointer, push moves by steps, and
 * each draw first asks the callback whether the value has moved.
 */
#include "ui/widgets/slider.h"

#include "ui/host.h"
#include "ui/layers.h"

void uiClassSlider::list_members(ui_class& m)
{
    uiClassButton::list_members(m);
    m.add<&uiClassSlider::current>("value");
    m.add<&uiClassSlider::valueMin>("valueMin");
    m.add<&uiClassSlider::valueMax>("valueMax");
    m.add<&uiClassSlider::valueIncrement>("valueIncrement");
    m.add<&uiClassSlider::pushIncrement>("pushIncrement");
    m.add<&uiClassSlider::handlePosition>("handlePosition");
    m.add<&uiClassSlider::handleWidth>("handleWidth");
    m.add<&uiClassSlider::handleHeight>("handleHeight");
    m.callback<ui_slot::on_value_change>("onValueChange");
    m.callback<ui_slot::value_update>("valueUpdate");
}

uiClassSlider::uiClassSlider(bool upright) : upright_(upright)
{
    focusable = true;
    CallbackSet(ui_slot::can_hover, [](uiClassCommon& e, const value& by_pad, const value&) {
        return static_cast<uiClassSlider&>(e).can_grab(by_pad.boolean(true));
    });
    // Here the pad's flag is the second argument, while `can_hover` passes it as the first.
    CallbackSet(ui_slot::button_can_capture, [](uiClassCommon& e, const value&, const value& by_pad) {
        return static_cast<uiClassSlider&>(e).can_grab(by_pad.boolean(true));
    });
    CallbackSet(ui_slot::button_start, ui_method<&uiClassSlider::grab>);
    CallbackSet(ui_slot::button, ui_method<&uiClassSlider::hold>);
    CallbackSet(ui_slot::push, ui_method<&uiClassSlider::push>);
    CallbackSet(ui_slot::on_close, ui_method<&uiClassSlider::finish_building>);
    CallbackSet(ui_slot::draw, ui_method<&uiClassSlider::draw>);
}

void uiClassSlider::UpdateHandle(bool from_handle)
{
    const double range = valueMax - valueMin;
    // The distance from `valueMin`. Without a value yet, the handle's position stands in for it.
    const double above = from_handle || !current ? range * handlePosition : *current - valueMin;
    // From 0 to 10 with steps of 4, a handle at 0.5 gives 5, which is 1.25 steps, so the value
    // becomes 4 and the handle goes back to 0.4.
    const double aligned = valueMin + (valueIncrement > 0 ? valueIncrement * nearest_whole(above / valueIncrement) : above);
    // The lower bound avoids a division by zero when both ends of the range are equal.
    handlePosition = std::clamp((aligned - valueMin) / std::max(0.0001, range), 0.0, 1.0);
    // Rounding can pass the end: from 0 to 11 with steps of 4, the value 11 is aligned to 12 and
    // cut to 11 here. The inner max keeps the bounds in order if `valueMax` lies below `valueMin`.
    current = std::clamp(aligned, valueMin, std::max(valueMin, valueMax));

    const double wide = handleWidth.value_or(0), high = handleHeight.value_or(0);
    const double left = upright_ ? (width() - wide) / 2 : handlePosition * std::max(0.0, width() - wide);
    const double top = upright_ ? handlePosition * std::max(0.0, height() - high) : (height() - high) / 2;
    handle = {left, top, left + wide, top + high};

    if (reported_ != current) {
        // Stored before the call, so that a callback which updates the handle again with the same
        // value is not called once more. It starts empty, so the first value is reported too.
        reported_ = current;
        Call(ui_slot::on_value_change, *current);
    }
}

void uiClassSlider::finish_building()
{
    constexpr double share = 0.1;
    if (!handleWidth)
        handleWidth = upright_ ? width() : width() * share;
    if (!handleHeight)
        handleHeight = upright_ ? height() * share : height();
    // An undefined answer keeps the value that the screen has set.
    if (const value given = Call(ui_slot::value_update); !given.is_undefined())
        current = given.number();
    UpdateHandle(false);
}

// Input

// The pointer takes the handle only, never the track beside it.
value uiClassSlider::can_grab(bool by_pad) const
{
    const rectangle place = world_handle();
    const point p = uiPointer();
    return by_pad || (place.left <= p.x && p.x <= place.right && place.top <= p.y && p.y <= place.bottom);
}

// The handle may stick out of the track.
rectangle uiClassSlider::pointer_area() const
{
    const rectangle grip = world_handle();
    return {std::min(world.left, grip.left), std::min(world.top, grip.top), std::max(world.right, grip.right),
        std::max(world.bottom, grip.bottom)};
}

void uiClassSlider::grab(const value&)
{
    uiCallInherited();
    const rectangle place = world_handle();
    // Kept so that the handle does not jump under the pointer: if it begins at 100 and is taken at
    // 112, hold subtracts 12 from then on.
    grabbed_at_ = along(uiPointer()) - along({place.left, place.top});
}

void uiClassSlider::hold(const value&, const value& by_pad)
{
    uiClassRoot* top = root();
    // The upright test comes first, so a vertical slider never takes the cancel away from others.
    // Cancelling ends the drag but keeps the value reached so far.
    if (!upright_ && top && uiHost().take_cancel()) {
        if (uiOnionCurrent())
            uiOnionCurrent()->InputButtonForget(key("back"));
        top->set_dragged(nullptr);
        uiCaptureSet(*top, nullptr);
        return;
    }
    if (!by_pad.truthy()) {
        const double position = along(uiPointer()) - grabbed_at_ - along({world.left, world.top});
        // A handle as long as the slider leaves no track, hence the lower bound of 1 for the
        // divisor.
        handlePosition = std::clamp(position / std::max(1.0, track()), 0.0, 1.0);
        UpdateHandle(true);
    }
}

void uiClassSlider::push(const value& direction)
{
    // The mask wraps whole turns: 360 degrees give 4 and then 0, and -90 gives -1 and then 3.
    const ui_side side = static_cast<ui_side>(static_cast<int>(nearest_whole(direction.number() / 90)) & 3);
    const ui_side more = upright_ ? ui_side::down : ui_side::right;
    if ((side != more && side != opposite(more)) || !current)
        return;
    *current += (side == more ? 1 : -1) * std::max(valueIncrement, pushIncrement);
    // Brings the sum back into the range. The larger increment is used above because a push of
    // less than half a step would be rounded away here: 3 + 0.05 with steps of 1 is 3 again.
    UpdateHandle(false);
}

// Drawing

// Follows the value that the slider stands for, since that and its range may have changed elsewhere.
void uiClassSlider::follow_source()
{
    if (!CallbackExists(ui_slot::value_update))
        return;
    // Remembered because the callback may itself change the range, which moves the handle even
    // when the value stays.
    const double lowest = valueMin, highest = valueMax;
    const value given = Call(ui_slot::value_update);
    const bool changed = !given.is_undefined() && current != given.number();
    if (changed)
        current = given.number();
    if (changed || lowest != valueMin || highest != valueMax)
        UpdateHandle(false);
}

void uiClassSlider::draw()
{
    follow_source();
    const rectangle place = ui_moved(handle, drawn.left, drawn.top);
    const double x = std::floor(drawn.centre().x), y = std::floor(drawn.centre().y);
    if (upright_) {
        // The track is drawn in two pieces that stop at the handle. Where the handle touches an
        // end, the piece there is empty and ui_fill skips it.
        ui_fill({x, drawn.top, x + 1, place.top}, blended(color), opacity());
        ui_fill({x, place.bottom, x + 1, drawn.bottom}, blended(color), opacity());
    } else {
        ui_fill({drawn.left, y, place.left, y + 1}, blended(color), opacity());
        ui_fill({place.right, y, drawn.right, y + 1}, blended(color), opacity());
    }
    ui_fill(place, black);
    // Over the black ground the tint shows at half strength while held, at a quarter under the
    // pointer, and otherwise not at all.
    ui_fill(place, blended(color), GetButton() ? opacity() / 2 : GetHover() ? opacity() / 4 : 0);
    ui_outline(place, blended(color), opacity());
}
