/*
 * Thins the trees that would cover the player, his crosshair, people he can see and things dropped
 * on the ground. Once a frame, follow() eases how far trees open before each of them, sorts them
 * by importance and fills in_view_ with the few that the shader can take. Both thinness() and the
 * drawing read that list, so follow() has to run before them. Trees are then drawn in two passes,
 * solid ones first and thin ones blended over them.
 */
#include "worldgen/ground/wild/tree_thinning.h"

#include "core/find.h"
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

// Trees open within 10 frames and take 50 to close again.
constexpr double thins_by = 0.1, fills_by = 0.02;  // a frame
constinit kind_ref mouse{"mouse"};

// How thin trees turn before somebody. They never do before what the player doesn't see, or they would give it away.
double share_wanted(const instance& who)
{
    constexpr double before_bodies = 0.6;
    if (!who.visible || who.alpha <= 0)
        return 0;
    // Containers are asked first, since they follow a rule of their own: a drop opens trees by at
    // most 0.6, and any other chest not at all.
    if (const auto* const lying = dynamic_cast<const container*>(&who))
        return chest_is_drop(lying->tipo) ? before_bodies * who.alpha : 0;
    return who.alpha * share_seen_by_night(who.position());
}

}

// On the train neither the player nor his crosshair is seen.
void tree_thinning::follow()
{
    players_share_ = std::clamp(players_share_ + (player_local_state_is(player_state::start) ? -fills_by : thins_by), 0.0, 1.0);
    for (hidden_one& one : hidden_) {
        // Whoever is gone keeps the last place and width, so that the trees there close slowly
        // instead of at once.
        const instance* const who = one.who.active();
        const double wanted = who ? share_wanted(*who) : 0;
        if (who) {
            one.place = who->position();
            one.half_width = who->bounding_box().width() / 2;
        }
        // From 0.3 towards 0.9 the next share is 0.4. When nothing is wanted any more, 0.6 sinks
        // by 0.02 a frame and is gone after 30.
        one.share = wanted > 0 ? std::min(wanted, one.share + thins_by) : one.share - fills_by;
    }
    std::erase_if(hidden_, [](const hidden_one& one) { return one.share <= 0; });
    for (const kind_id family : {kind_id(family::npc_parent), kind_id(family::chest_general)})
        for (const instance& who : each(family))
            if (share_wanted(who) > 0 && !contains(hidden_, who.id(), &hidden_one::who))
                hidden_.push_back({who, who.position(), thins_by});
    if (const instance* const player = first(family::player))
        std::ranges::stable_sort(hidden_, {}, [&](const hidden_one& one) {
            // People come before drops, and drops by their distance, because the list in view is
            // cut off when full. The sort is stable, so people, who all have the same key, don't
            // swap places from frame to frame.
            const instance* const who = one.who.active();
            return who && who->is_a(family::npc_parent) ? -1 : distance(one.place, player->position());
        });
    find_those_in_view();
}

void tree_thinning::find_those_in_view()
{
    constexpr std::size_t most = 8;  // that the shader takes
    constexpr double reach = 20, beside_large_ones = 14;
    in_view_.clear();
    // The player and the crosshair are added first and so can't be crowded out. Somebody with a
    // half width of 10 gets a reach of 24, and a slim one the least of 20.
    const auto add = [&](point place, double share, bool is_aim, double half_width = 0) {
        if (share > 0 && in_view_.size() < most)
            in_view_.push_back({place, share, std::max(reach, half_width + beside_large_ones), is_aim});
    };
    for (const kind_id kind : {kind_id(family::player), kind_id(mouse)})
        if (const instance* who = first(kind))
            add(who->position(), players_share_, kind == mouse);
    // Some are awake beyond the view, and would take the places of others.
    const rectangle view = camera_view();
    for (const hidden_one& one : hidden_)
        if (view.contains(one.place))
            add(one.place, one.share, false, one.half_width);
}

double tree_thinning::thinness(const scenery_piece& tree, behind who) const
{
    constexpr double fades_over = 12;               // px
    constexpr rectangle inwards{14, 10, -14, -14};  // from the edges of a picture to the middle of the crown
    const rectangle crown{tree.area.left + inwards.left, tree.area.top + inwards.top, tree.area.right + inwards.right,
        tree.area.bottom + inwards.bottom};
    double thinnest = 0;
    for (const one_in_view& one : in_view_) {
        // Only a tree in front can hide somebody: at y 300, that is one with a depth below -300.
        // The crosshair counts just for callers that ask for it.
        if (tree.depth >= -one.place.y || (one.is_aim && who != behind::people_and_aim))
            continue;
        // The distance to the crown is 0 inside it. With a reach of 20, a tree is fully affected
        // up to 8 px away, by half at 14 and not at all from 20.
        const double beside = std::max({crown.left - one.place.x, one.place.x - crown.right, 0.0}),
                     above = std::max({crown.top - one.place.y, one.place.y - crown.bottom, 0.0}),
                     near = (one.reach - std::hypot(beside, above)) / fades_over;
        // The strongest one counts rather than the sum, so a crowd opens a tree no further than
        // its most visible member.
        thinnest = std::max(thinnest, one.share * std::clamp(near, 0.0, 1.0));
    }
    return thinnest;
}

// Calls draw with false for the solid trees, and again with true for the thin ones if there is
// anybody in view. With an empty list thinness() is 0 for every tree, so the second pass would
// have nothing to show.
void tree_thinning::draw_trees(const std::function<void(bool are_thin)>& draw) const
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
    drawing().depth_write = true;
    drawing().blending = blending::off;
    draw_through("shd_props", false);
    if (in_view_.empty())
        return;
    drawing().depth_write = false;  // or a thin tree would hide those behind it
    drawing().blending = blending::normal;
    draw_through("shd_tree", true);
}

// Needs the tree shader to be set already. Places go in as x and y in turn, so three people make
// six numbers beside three shares, in the same order.
void tree_thinning::tell_shader() const
{
    constexpr double radius = 40;
    std::vector<float> places, open;
    for (const one_in_view& one : in_view_) {
        places.insert(places.end(), {float(one.place.x), float(one.place.y)});
        open.push_back(float(one.share));
    }
    set_uniform("occluders", places);
    set_uniform("occ_open", open);
    set_uniform("occ_count", {double(in_view_.size())});
    set_uniform("fade_radius", {radius});
}
