/*
 * Tells whether the local player sees a point, testing the field of view first and the walls only
 * if that passes.
 */
#include "player/line_of_sight.h"

#include "engine/space/collision.h"
#include "environment/light/fog_of_war.h"
#include "foundation/settings.h"
#include "player/player.h"
#include "world/families.h"

namespace {

bool is_in_field_of_view(point eye, point place)
{
    static constinit kind_ref fog_setup_kind{"fog_setup"};
    if (!settings_get(setting::fog_fow) || distance(eye, place) <= fow_minimun_dis || !exists(fog_setup_kind))
        return true;
    // The field of view is the triangle between the eye and the two corners that the fog keeps.
    return point_in_triangle(place, eye, field_of_view().corner_1, field_of_view().corner_2);
}

}

bool player_line_of_sight(point place, const instance* asking_wall)
{
    const player* const who = local_player();
    return who && is_in_field_of_view(who->position(), place)
        && !blocked(place, who->position(), family::solid, {.except = asking_wall});
}
