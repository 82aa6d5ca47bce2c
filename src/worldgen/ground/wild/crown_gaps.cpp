#include "worldgen/ground/wild/crown_gaps.h"

#include "engine/graphics/draw.h"
#include "engine/graphics/shaders.h"
#include "environment/light/light_controller.h"
#include "inventory/containers/chest_types.h"
#include "inventory/containers/container.h"
#include "player/local_player.h"
#include "world/families.h"
#include "worldgen/raid_map.h"

#include <algorithm>

namespace {

constexpr double opening = 0.1, closing = 0.02;  // a frame
constinit kind_ref mouse{"mouse"};

// How far crowns open over somebody. They never do over what the player doesn't see, or they would give it away.
double share_open(const instance& who)
{
    constexpr double over_bodies = 0.6;
    if (!who.visible || who.alpha <= 0)
        return 0;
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
        if (who)
            one.place = who->position();
        one.open = wanted > 0 ? std::min(wanted, one.open + opening) : one.open - closing;
    }
    std::erase_if(gaps_, [](const gap& one) { return one.open <= 0; });
    for (const kind_id family : {kind_id(family::npc_parent), kind_id(family::chest_general)})
        for (const instance& who : each(family))
            if (share_open(who) > 0 && std::ranges::find(gaps_, who.id(), &gap::who) == gaps_.end())
                gaps_.push_back({who, who.position(), opening});
    if (const instance* const player = first(family::player))
        std::ranges::stable_sort(gaps_, {}, [&](const gap& one) {
            const instance* const who = one.who.active();
            return who && who->is_a(family::npc_parent) ? -1 : distance(one.place, player->position());
        });
}

void crown_gaps::draw_trees(double radius, bool open_at_the_crosshair, const std::function<void(const crown_gaps*)>& draw) const
{
    find_shown(radius, open_at_the_crosshair);
    const draw_scope scope;
    drawing().depth_test = true;
    drawing().depth_write = true;
    drawing().blending = blending::off;
    {
        const shader_scope shader("shd_tree");
        tell_shader(radius);
        draw(nullptr);
    }
    if (shown_.empty())
        return;
    drawing().depth_write = false;
    drawing().blending = blending::normal;
    const shader_scope shader("shd_tree_veil");
    tell_shader(radius);
    draw(this);
}

void crown_gaps::find_shown(double radius, bool open_at_the_crosshair) const
{
    constexpr std::size_t most = 8;  // that the shaders take
    shown_.clear();
    const auto add = [&](point place, double open) {
        if (open > 0 && shown_.size() < most)
            shown_.push_back({place, open, {place.x - radius, place.y - radius, place.x + radius, place.y + radius}});
    };
    for (const kind_id kind : {kind_id(family::player), kind_id(mouse)})
        if (const instance* who = first(kind); who && (open_at_the_crosshair || kind != mouse))
            add(who->position(), players_gap_);
    // Some are awake beyond the view, and would use up the gaps.
    const rectangle view = visible_area();
    for (const gap& one : gaps_)
        if (view.contains(one.place))
            add(one.place, one.open);
}

void crown_gaps::tell_shader(double radius) const
{
    std::vector<float> places, open;
    for (const shown_gap& one : shown_) {
        places.insert(places.end(), {float(one.place.x), float(one.place.y)});
        open.push_back(float(one.open));
    }
    set_uniform("occluders", places);
    set_uniform("occ_open", open);
    set_uniform("occ_count", {double(shown_.size())});
    set_uniform("fade_radius", {radius});
    set_uniform("snow", {snow_in_view()});
    set_uniform("high_light", {1});
}

rectangle crown_gaps::around(const rectangle& picture, double depth) const
{
    rectangle all;
    for (const shown_gap& one : shown_)
        if (depth < -one.place.y && picture.overlaps(one.area))
            all = all == rectangle() ? one.area
                                     : rectangle{std::min(all.left, one.area.left), std::min(all.top, one.area.top),
                                         std::max(all.right, one.area.right), std::max(all.bottom, one.area.bottom)};
    return all;
}
