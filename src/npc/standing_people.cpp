/*
 * Gives a person who only stands an idle picture, and draws it with a shadow. The picture comes
 * from the person's record or, failing that, from the chain of its presets.
 */
#include "npc/standing_people.h"

#include "core/random.h"
#include "game/kinds.h"
#include "environment/static_shadows.h"
#include "items/gamedata.h"

namespace {

// A record leaves to its preset what it doesn't say.
std::string idle_picture(std::string_view id)
{
    value person = gamedata("npc").records->get(id);
    // The limit ends the loop when presets refer to each other in a circle.
    for (int depth = 0; depth < 8 && person.is_record(); ++depth) {
        if (const std::string_view sprite = person["sprite_idle"].text(); sprite.starts_with("s_"))
            return std::string(sprite);
        person = gamedata("npc_preset").records->get(person["npc_preset"].text());
    }
    return {};
}

}

void standing_person::on_create()
{
    NOT_BUILT("people who do more than stand");
    // Without a picture the instance keeps the sprite it has.
    if (const sprite_id picture = sprite_by_name(idle_picture(record_of(kind()))))
        set_sprite(picture);
    // A random first image keeps neighbours from moving in step.
    frame = cosmetic_random().real(4);
}

void standing_person::on_draw()
{
    depth = -y();
    draw_walkers_shadow(*this);
    draw_self();
}
