#include "game_ui/aim_cursor.h"

#include "core/log.h"
#include "engine/graphics/draw.h"
#include "engine/input/input.h"
#include "player/input/gamepad.h"
#include "ui/layers.h"
#include "world/families.h"

point aim_cursor_position() { return mouse_room(); }
void move_cursor_room_with_reset(point) { NOT_BUILT("the aim"); }

void crosshair::on_gui_draw() const
{
    if (!last_input_keyboard() || exists(family::exit_screen))  // the result screen has its own pointer
        return;
    const bool on_screen = uiDefaultOnion().HasInputReceiver();  // there it points, in the room it aims
    const gui_scope hud(480, 270);
    const point place = mouse_gui(480, 270);
    draw_sprite(on_screen ? "s_menu_cursor" : "s_mouse", 0, place.x, place.y);
}
