#include "worldgen/objects/entrance.h"

#include "core/log.h"
#include "engine/audio/audio.h"
#include "engine/graphics/draw.h"
#include "engine/world/camera.h"
#include "foundation/language.h"
#include "game_ui/control_glyphs.h"
#include "player/input/input_actions.h"
#include "player/local_player.h"
#include "world/interactions.h"
#include "world/room_services.h"

namespace {

constexpr double reach = 20;

}

void entrance::on_create()
{
    NOT_BUILT("what else the player can do with things beside him");
    visible = true;  // its prompt is
    depth = 50 - y();
}

void entrance::list_fields(field_table& fields)
{
    fields.add("tele_x", &entrance::tele_x);
    fields.add("tele_y", &entrance::tele_y);
    fields.add("custom_text", &entrance::custom_text);
}

bool entrance::offered() const
{
    const instance* player = find_instance(player_get_local());
    return player && player->is_active() && (tele_x != 0 || tele_y != 0) && distance(player->position(), position()) < reach;
}

void entrance::on_step() { is_used_ = kb_pressed(input_action::interact) && offered(); }

// Only now: the same press would take him back through the other door.
void entrance::on_end_step()
{
    if (!is_used_)
        return;
    play_sound(sound_by_name("snd_npp_door_open"), 9);
    find_instance(player_get_local())->set_position({tele_x, tele_y});
    set_controller_timer(timer_culling, 1);
}

void entrance::on_gui_draw() const
{
    if (!offered())
        return;
    constexpr double above_the_head = 28;
    const draw_scope scope;
    const gui_scope hud(480, 270);
    const point place = room_to_gui(find_instance(player_get_local())->position(), 480, 270);
    drawing().align_x = horizontal::centre;
    language_set_font(0);
    draw_text_outlined_with_control(place.x, place.y - above_the_head,
        language_get_string(custom_text.empty() ? std::string(p_int_text(enum_p_int::enter)) : custom_text),
        input_action::interact);
}
