#include "player/player_ghost.h"

#include "engine/graphics/draw.h"
#include "engine/graphics/shaders.h"
#include "engine/space/masks.h"
#include "engine/world/camera.h"
#include "player/player.h"
#include "player/player_drawing.h"
#include "world/families.h"
#include "worldgen/ground/props.h"

#include <algorithm>

namespace {

constexpr double above_the_roofs = -15880;  // and below the darkness
constexpr double shown_alpha = 1, fade_a_frame = 0.125;
constexpr point to_the_head{0, -6};
constexpr int side = 64;  // of the pictures, whose middle is the player's position; the longest gun fits in

// Code that draws into one of the pictures does so in room coordinates.
class painting {
public:
    painting(owned_surface& picture, const rectangle& area, double filled = 0) : target_((picture.ensure(side, side), picture))
    {
        clear_target(black, filled);
        set_target_view(area);
    }

private:
    target_scope target_;
};

}

void player_ghost::on_create()
{
    depth = above_the_roofs;
    alpha = 0;
}

void player_ghost::on_end_step()
{
    const player* who = local_player();
    const bool is_needed = who && who->visible && !is_out_of_world(who->state) && is_covered(*who);
    alpha = std::clamp(alpha + (is_needed ? fade_a_frame : -fade_a_frame), 0.0, shown_alpha);
    if (who)
        set_position(who->position());
}

// True when the player is hidden from head to feet. A crate or a fence that covers only the legs doesn't count, nor does the beam
// over a door.
bool player_ghost::is_covered(const player& who)
{
    const point head = who.position() + to_the_head, feet = who.position() - to_the_head;
    std::vector<scenery_piece> found;
    each_scenery_in({head.x, head.y, head.x + 1, feet.y + 1}, [&](const scenery_piece& piece) {
        if (piece.depth < who.depth && !is_tree(piece))
            found.push_back(piece);
    });
    for (const instance& piece : each(family::decor_parent))
        if (const rectangle area = piece.sprite() ? picture_area(piece) : rectangle();
            piece.visible && piece.depth < who.depth && (area.contains(head) || area.contains(feet)))
            found.push_back(scenery_like(piece));
    for (const point end : {head, feet})
        if (std::ranges::none_of(found, [&](const scenery_piece& piece) { return piece.area.contains(end); }))
            return false;
    covers_ = std::move(found);
    return true;
}

// The pictures of houses have gaps, in which one sees the player as usual. So only what lies behind them is painted.
void player_ghost::paint(const player& who, const rectangle& area) const
{
    constexpr colour in_the_dark = rgb(84, 92, 104);
    const draw_scope scope;
    {
        const painting target(figure_, area);
        draw_player_figure(who, false);
    }
    {
        const painting target(bare_, area, 1);
        drawing().blending = blending::subtract;
        for (const scenery_piece& piece : covers_)
            draw_sprite(piece.sprite, piece.frame, piece.place, piece.x_scale, piece.y_scale, piece.angle);
    }
    const point corner{area.left, area.top};
    const painting target(ghost_, area);
    drawing().blending = blending::normal;
    {
        const shader_scope edge("shd_silhouette");
        set_uniform("colour", {0.44, 0.81, 0.75});  // the turquoise of the scarf
        for (const point aside : {point{-1, 0}, {1, 0}, {0, -1}, {0, 1}})
            draw_surface(figure_, corner + aside);
    }
    draw_surface(figure_, corner, 1, 1, 0, in_the_dark);
    drawing().blending = blending::subtract;
    draw_surface(bare_, corner);
    // Beside a dome or a crane, one may see the player's head or feet as usual, and then needs no ghost of the rest. So each of
    // these points that nothing covers takes most of the whole ghost away.
    constexpr point head_and_feet[] = {{-2, -6}, {2, -6}, {-2, 6}, {2, 6}};
    constexpr double middle = side / 2.0, share = 0.7;
    for (const point part : head_and_feet)
        draw_surface_part(bare_, middle + part.x, middle + part.y, 1, 1, corner, side, side, white, share);
}

void player_ghost::on_draw() const
{
    const player* who = local_player();
    if (!who || alpha <= 0)
        return;
    const point corner = who->position() - point{side / 2, side / 2};
    paint(*who, {corner.x, corner.y, corner.x + side, corner.y + side});
    const exact_view scope;
    draw_surface(ghost_, corner, 1, 1, 0, white, alpha);
}
