#include "environment/light/static_shadows.h"

#include "core/log.h"
#include "engine/graphics/draw.h"
#include "engine/world/rooms.h"
#include "world/families.h"
#include "world/location.h"

#include <initializer_list>

namespace {

using family::decor_parent, family::hub_parent, family::solid;
constinit kind_ref train{"train"};

constexpr double below_everything = 100, darkness = 0.5;

bool throws_a_shadow(const instance& thing)
{
    return thing.visible && thing.sprite() && thing.kind() != kind_id(solid) && thing.kind() != kind_id(train);
}

// Its own outline, mirrored at its foot and squashed.
void draw_shadow(const instance& thing, const rectangle& area)
{
    constexpr double length = 0.4, under_the_foot = 3;
    const sprite_facts& picture = sprite_info(thing.sprite());
    const double below_origin = picture.height - picture.origin.y;
    const double foot = thing.y() + below_origin - under_the_foot;
    if (foot > area.bottom || foot + picture.height < area.top || thing.x() + picture.width < area.left
        || thing.x() - picture.width > area.right)
        return;
    draw_sprite(thing.sprite(), thing.frame, thing.x(), foot + length * below_origin, thing.x_scale(), -length, 0, black);
}

void paint(const rectangle& area)
{
    for (const kind_id parent : std::initializer_list<kind_id>{hub_parent, decor_parent})
        for (const instance& thing : each(parent, who::asleep_too))
            if (throws_a_shadow(thing))
                draw_shadow(thing, area);
}

}

void object_shadow::on_create()
{
    depth = below_everything;
    shadows_ = std::make_unique<room_picture>(room_width(), room_height(), paint);
    if (is_in_hub())
        set_timer(0, 2);
    else
        NOT_BUILT("shadows of a raid's walls");
}

void object_shadow::on_draw() const
{
    if (can_draw_surface)
        shadows_->draw(darkness);
}

void object_shadow::repaint() { shadows_->repaint(); }

void draw_walkers_shadow(const instance& who)
{
    if (who.alpha > 0)
        draw_sprite("s_shadow", 0, who.x(), who.y() + 8, 1, 1, 0, black, 0.5 * who.alpha);
}
