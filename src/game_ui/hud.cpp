#include "game_ui/hud.h"

#include "core/log.h"
#include "engine/input/input.h"
#include "ui/layers.h"

void raid_hud_draw() { NOT_BUILT("the display of a raid"); }
bool mouse_over_hud(const rectangle& room_area)
{
    return room_area.contains(mouse_room()) && !uiDefaultOnion().HasInputReceiver();
}
void draw_npc_text(instance_id, int) { NOT_BUILT("lines above people's heads"); }
void minimap_add_interesting(int, int, int) { NOT_BUILT("the small map"); }
