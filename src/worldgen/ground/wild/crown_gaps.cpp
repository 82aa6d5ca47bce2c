/*
 * Once per step, open_and_close moves the gaps towards how well their owners are seen, drops
 * closed ones, adds new ones and sorts them, and find_shown then picks up to eight. Both thinness
 * and tell_shader work from that list until the next step. The `draw` given to draw_trees runs
 * once or twice, and has to split the trees between the passes by whether their thinness is above
 * 0.
 */
#include "worldgen/ground/wild/crown_gaps.h"

#include "engine/graphics/draw.h"
#include "engine/graphics/shaders.h"
#include "engine/world/camera.h"
#include "engine/world/scenery.h"
#include "environment/light/light_controller.h"
#include "inventory/containers/chest_types.h"
#include "inventory/containers/container.h"
#include "player/local_player.h"
#include "world/families.h"
#include "worldgen/raid_map.h"

#include <algorithm>
#include <cmath>

namespace {

// A gap opens fully in 10 steps but takes 50 to close, so a short loss of sight hardly changes it.
constexpr double opening = 0.1, closing = 0.02;  // a frame
constinit kind_ref mouse{"mouse"};

// How far crowns open over somebody. They never do over what the player doesn't see, or they would give it away.
double share_open(const instance& who)
{
    constexpr double over_bodies = 0.6;
    if (!who.visible || who.alpha <= 0)
        return 0;
    // Containers that aren't drops give 0 and so get no gap. Night doesn't count for bodies: at
    // alpha 0.5 one gives 0.3.
    if (const auto* const lying = dynamic_cast<const container*>(&who))
        return chest_is_drop(lying->tipo) ? over_bodies * who.alpha : 0;
    return who.alpha * share_seen_by_night(who.position());
}

}

// On the train neither the player nor his crosshair is seen.
void crown_gaps::open_and_close()
{
    players_gap_ = std::clamp(players_gap_ + (player_local_state_is(player_state::start) ? -closing : opening), 0.0, 1.0);
    for (gap& one : gaps_) {
        const instance* const who = one.who.active();
        const double wanted = who ? share_open(*who) : 0;
        // When the handle finds nobody, the last place and width stay, and the gap closes there.
        if (who) {
            one.place = who->position();
            one.half_width = who->bounding_box().width() / 2;
        }
        // A share that falls but stays above 0 holds at once: from 0.8, a share of 0.3 gives 0.3,
        // but a share of 0 gives 0.78.
        one.open = wanted > 0 ? std::min(wanted, one.open + opening) : one.open - closing;
    }
    std::erase_if(gaps_, [](const gap& one) { return one.open <= 0; });
    // The search by id keeps anybody from getting two gaps. A new one has no half width until the
    // loop above measures it in the next step.
    for (const kind_id family : {kind_id(family::npc_parent), kind_id(family::chest_general)})
        for (const instance& who : each(family))
            if (share_open(who) > 0 && std::ranges::find(gaps_, who.id(), &gap::who) == gaps_.end())
                gaps_.push_back({who, who.position(), opening});
    // The order decides who is left out when there are too many. As -1 lies before any distance,
    // the living come first, in the order they were found.
    if (const instance* const player = first(family::player))
        std::ranges::stable_sort(gaps_, {}, [&](const gap& one) {
            const instance* const who = one.who.active();
            return who && who->is_a(family::npc_parent) ? -1 : distance(one.place, player->position());
        });
    find_shown();
}

void crown_gaps::find_shown()
{
    constexpr std::size_t most = 8;  // that the shader takes
    constexpr double reach = 20, beside_large_ones = 14;
    shown_.clear();
    const auto add = [&](point place, double open, bool is_aim, double half_width = 0) {
        if (open > 0 && shown_.size() < most)
            shown_.push_back({place, open, std::max(reach, half_width + beside_large_ones), is_aim});
    };
    // These are added first, so that the other gaps can't crowd them out.
    for (const kind_id kind : {kind_id(family::player), kind_id(mouse)})
        if (const instance* who = first(kind))
            add(who->position(), players_gap_, kind == mouse);
    // Some are awake beyond the view, and would use up the gaps.
    const rectangle view = camera_view();
    for (const gap& one : gaps_)
        if (view.contains(one.place))
            add(one.place, one.open, false, one.half_width);
}

double crown_gaps::thinness(const scenery_piece& tree, behind who) const
{
    constexpr double fades_over = 12;             // px
    constexpr rectangle clear{14, 10, -14, -14};  // between the edges of a picture and the middle of the crown
    const rectangle crown{
        tree.area.left + clear.left, tree.area.top + clear.top, tree.area.right + clear.right, tree.area.bottom + clear.bottom};
    double thinnest = 0;
    for (const shown_gap& one : shown_) {
        // A smaller depth is nearer to the viewer: a tree at depth -101 stands before somebody at
        // y 90, but not before one at y 110.
        if (tree.depth >= -one.place.y || (one.is_aim && who != behind::people_and_aim))
            continue;
        // Both distances are 0 inside the crown. With a reach of 20, thinning is full up to 8 px
        // away, half at 14 and gone at 20.
        const double beside = std::max({crown.left - one.place.x, one.place.x - crown.right, 0.0}),
                     above = std::max({crown.top - one.place.y, one.place.y - crown.bottom, 0.0}),
                     near = (one.reach - std::hypot(beside, above)) / fades_over;
        thinnest = std::max(thinnest, one.open * std::clamp(near, 0.0, 1.0));
    }
    return thinnest;
}

void crown_gaps::draw_trees(const std::function<void(bool are_thin)>& draw) const
{
    const draw_scope scope;
    drawing().depth_test = true;
    const auto draw_through = [&](const char* name, bool are_thin) {
        const shader_scope shader(name);
        if (are_thin)
            tell_shader();
        set_uniform("snow", {snow_in_view()});
        set_uniform("high_light", {1});
        draw(are_thin);
    };
    // Whole trees go first, as their depth hides thin ones behind them, and thin ones blend with
    // what is already drawn.
    drawing().depth_write = true;
    drawing().blending = blending::off;
    draw_through("shd_props", false);
    if (shown_.empty())
        return;
    drawing().depth_write = false;  // or it would hide them
    drawing().blending = blending::normal;
    draw_through("shd_tree", true);
}

void crown_gaps::tell_shader() const
{
    constexpr double radius = 40;
    std::vector<float> places, open;
    for (const shown_gap& one : shown_) {
        // Two floats for each gap, in the same order as its single value in `open`.
        places.insert(places.end(), {float(one.place.x), float(one.place.y)});
        open.push_back(float(one.open));
    }
    set_uniform("occluders", places);
    set_uniform("occ_open", open);
    set_uniform("occ_count", {double(shown_.size())});
    set_uniform("fade_radius", {radius});
}
