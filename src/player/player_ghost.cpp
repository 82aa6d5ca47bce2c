#include "player/player_ghost.h"

#include "engine/space/masks.h"
#include "engine/world/camera.h"
#include "engine/world/scenery.h"
#include "player/player.h"
#include "player/player_drawing.h"
#include "world/families.h"

#include <algorithm>

namespace {

constexpr double above_the_roofs = -15880;  // and below the darkness
constexpr double shown_alpha = 0.5, fade_a_frame = 0.1;
constexpr point to_the_head{0, -6};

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

// True when something hides the player's head. A crate or a fence that covers only the legs doesn't count.
bool player_ghost::is_covered(const player& who)
{
    const point head = who.position() + to_the_head;
    scenery_in({head.x, head.y, head.x + 1, head.y + 1}, pieces_);
    if (std::ranges::any_of(pieces_, [&](int piece) { return scenery(piece)->depth < who.depth; }))
        return true;
    for (const instance& piece : each(family::decor_parent))
        if (piece.visible && piece.depth < who.depth && piece.sprite() && picture_area(piece).contains(head))
            return true;
    return false;
}

void player_ghost::on_draw() const
{
    const player* who = local_player();
    if (!who || alpha <= 0)
        return;
    const exact_view scope;
    draw_player_figure(*who, alpha);
}
