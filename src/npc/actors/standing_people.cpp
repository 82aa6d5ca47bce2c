/*
 * Gives a person the idle sprite that its record names, or else one of the presets behind it, and
 * draws it together with a walker's shadow.
 */
#include "npc/actors/standing_people.h"

#include "core/random.h"
#include "environment/light/static_shadows.h"
#include "world/gamedata.h"
#include "world/kind_register.h"

namespace {

// A record leaves to its preset what it doesn't say.
std::string idle_picture(std::string_view id)
{
    // At most eight records are read, so presets that name each other in a circle can't keep the
    // loop running.
    value person = gamedata("npc").records->get(id);
    for (int depth = 0; depth < 8 && person.is_record(); ++depth) {
        // A marker such as "{use_armor}" doesn't begin with "s_", so it counts as no answer and
        // the search goes on to the preset.
        if (const std::string_view sprite = person["sprite_idle"].text(); sprite.starts_with("s_"))
            return std::string(sprite);
        person = gamedata("npc_preset").records->get(person["npc_preset"].text());
    }
    return {};
}

}

void standing_person::on_create()
{
    npc::on_create();
    // When no sprite is found, the person keeps the one it has after npc::on_create(), so that
    // call has to come first.
    if (const sprite_id picture = sprite_by_name(idle_picture(record_of(kind()))))
        set_sprite(picture);
    frame = cosmetic_random().real(4);
    depth = -y();
}

void standing_person::on_draw() const
{
    draw_walkers_shadow(*this);
    draw_self();
}
