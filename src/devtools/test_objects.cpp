/*
 * Marks that start a timer on creation and vanish when it ends, and an object that switches the
 * window border.
 */
#include "devtools/test_objects.h"

#include "engine/graphics/draw.h"
#include "engine/input/input.h"
#include "engine/system/window.h"

void border_switch::on_step()
{
    if (button_pressed(buttons::left))
        set_window_border(!window_border());
}

void faint_mark::on_create()
{
    depth = -99999;
    alpha = 0.4;
    set_timer(0, 45);
}

void brief_mark::on_create()
{
    set_frame_speed(0);
    set_timer(0, 15);
}

void brief_red_mark::on_create()
{
    // Sets the timer, without which the mark would stay.
    brief_mark::on_create();
    tint = rgb(255, 0, 0);
}
