#include "worldgen/ground/props.h"

#include "core/lifetime.h"
#include "core/text.h"
#include "devtools/debug_switches.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/shaders.h"
#include "engine/world/scenery.h"
#include "environment/light/light_controller.h"
#include "environment/light/static_shadows.h"
#include "environment/weather/wetness.h"
#include "player/local_player.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/ground/town/rim_fence.h"
#include "worldgen/ground/wild/wind.h"
#include "worldgen/objects/decor.h"
#include "worldgen/raid_map.h"

#include <algorithm>

namespace {

constexpr std::string_view tree_fade = "tree tree_snow tree_dead tree_dead_snow tree_distrutto tree_distrutto_snow tree_swamp";
// Kinds that are never batched: they move, glow or are looked for during the raid.
constexpr std::string_view batch_exclude = R"(
    cristallo_viola cristallo_viola_dopo_missione faro flies_1 barrel_acciaio_fire wall_lamp wall_lamp_2 headquarter_block_down
    headquarter_block_up npp_door_dx npp_door_sx train tree_special water_h water_v water_h2 nastro_fine_dx nastro_fine_giu
    nastro_fine_su nastro_fine_sx innaffiatore erba_alta_swamp swamp_erba_alta swamp_erba_bassa mod_generic_solid)";
constexpr const char* prop_group = "Dynamic_props";
constexpr const char* tree_group = "Dynamic_trees";

constinit kind_ref mouse{"mouse"}, anomaly_emitter_parent{"anomaly_emitter_parent"}, shadows{"object_shadow"};

enum class batch : std::uint8_t { none, props, trees };

struct batching {
    std::vector<batch> by_kind, by_sprite;

    batching() : by_kind(kind_count()), by_sprite(sprite_count())
    {
        // A kind with a class of its own has a rule that needs its instance.
        for (kind_id kind{0}; kind.index < kind_count(); ++kind.index)
            if (facts_of(kind).behaviour == &class_of<decor>() && !is_a(kind, anomaly_emitter_parent))
                by_kind[kind.index] = batch::props;
        assign(batch_exclude, batch::none);
        assign(tree_fade, batch::trees);
        for (const sprite_id sprite : texture_group_sprites(prop_group))
            by_sprite[sprite.index] = batch::props;
        for (const sprite_id sprite : texture_group_sprites(tree_group))
            by_sprite[sprite.index] = batch::trees;
    }

    void assign(std::string_view kinds, batch which)
    {
        for (const std::string_view name : split_words(kinds))
            if (const kind_id kind = kind_by_name(name))
                by_kind[kind.index] = which;
    }
    // Kinds and sprites that mods have added later are not in these lists.
    batch of(kind_id kind) const { return std::size_t(kind.index) < by_kind.size() ? by_kind[kind.index] : batch::none; }
    batch of(sprite_id sprite) const
    {
        return std::size_t(sprite.index) < by_sprite.size() ? by_sprite[sprite.index] : batch::none;
    }
};
run_state<batching> batches;

double share_seen(const instance& npc)
{
    return npc.visible && npc.alpha > 0 ? npc.alpha * share_seen_by_night(npc.position()) : 0;
}

}

bool is_tree(const scenery_piece& piece) { return batches->of(piece.kind) == batch::trees; }

void draw_piece(const scenery_piece& piece, const crowns_in_wind& wind)
{
    drawing().depth = piece.depth;
    if (is_tree(piece))
        wind.draw(piece.sprite, piece.frame, piece.place, piece.x_scale, piece.y_scale, piece.tint);
    else
        draw_sprite(
            piece.sprite, piece.frame, piece.place.x, piece.place.y, piece.x_scale, piece.y_scale, piece.angle, piece.tint);
}

veil_scope::veil_scope()
{
    drawing().depth_write = false;
    drawing().blending = blending::normal;
    set_uniform("veil", {0.5});
}
veil_scope::~veil_scope() { set_uniform("veil", {0}); }

void vertex_props::on_step()
{
    if (!built && debug_switches().batch_props && room_stands())
        bake();
    if (built)
        open_crowns();
}

// Only NPCs that the player sees get a gap: it would give away a hidden one. On the train neither he nor his crosshair is seen.
void vertex_props::open_crowns()
{
    constexpr double opening = 0.1, closing = 0.02;  // a frame
    players_gap_ = std::clamp(players_gap_ + (player_local_state_is(player_state::start) ? -closing : opening), 0.0, 1.0);
    for (crown_gap& gap : gaps_) {
        const instance* const who = gap.who.active();
        if (who)
            gap.place = who->position();
        const double seen = who ? share_seen(*who) : 0;
        gap.open = seen > 0 ? std::min(seen, gap.open + opening) : gap.open - closing;
    }
    std::erase_if(gaps_, [](const crown_gap& gap) { return gap.open <= 0; });
    for (const instance& npc : each(family::npc_parent))
        if (std::ranges::find(gaps_, npc.id(), &crown_gap::who) == gaps_.end() && share_seen(npc) > 0)
            gaps_.push_back({npc, npc.position(), opening});
}

// In the hub and in a raid this turns true before the first culling, while all scenery is awake.
bool vertex_props::room_stands()
{
    constexpr int steps_in_the_hub = 8;
    if (is_in_hub())
        return ++steps_ >= steps_in_the_hub;
    const object_shadow* shadow = first_as<object_shadow>(shadows);
    return is_in_raid() && shadow && shadow->can_draw_surface;
}

void vertex_props::bake()
{
    int baked = 0, loose = 0, solids = 0, unbatched = 0;
    each_as<decor>(family::decor_parent, [&](decor& piece) {
        const batch wanted = batches->of(piece.kind());
        if (wanted == batch::none || !piece.visible || !piece.sprite() || piece.frame_speed() != 0)
            return;
        const bool blocks = piece.is_a(family::solid);
        ++(blocks ? solids : loose);
        if (batches->of(piece.sprite()) != wanted) {
            ++unbatched;
            return;
        }
        ++baked;
        const int number = add_scenery(piece);
        if (blocks) {
            piece.visible = false;
            piece.baked_piece = number;
        } else {
            destroy(piece);
        }
    });
    built = true;
    trace("[ATLAS] baked ", baked, " props (", loose, " decor/trees, ", solids, " solids), ", unbatched,
        " left unbatched (not in texture group) -> Dynamic_props=", texture_group_pages(prop_group),
        " page(s), Dynamic_trees=", texture_group_pages(tree_group), " page(s)");
}

void vertex_props::on_draw() const
{
    if (!built || !debug_switches().batch_props)
        return;
    scenery_in(visible_area(), seen_);
    const draw_scope scope;
    drawing().depth_test = true;
    drawing().depth_write = true;
    drawing().blending = blending::off;
    {
        constexpr double wet_edge = 0.4;
        const double wet = view_is_indoors() ? 0 : wetness_of_ground();
        const shader_scope shader(wet > 0 ? "shd_wet_props" : "shd_props");
        if (wet > 0)
            set_uniform("wet", {wet_edge * wet});
        set_uniform("snow", {snow_in_view()});
        set_uniform("high_light", {1});
        draw_pieces(false);
        if (const map_generator* map = raid_map())
            draw_rim_fence(*map);
    }
    const shader_scope shader("shd_tree");
    set_uniform("snow", {snow_in_view()});
    set_uniform("high_light", {1});
    set_occluders(40, true);
    draw_pieces(true);
    const veil_scope veil;
    draw_pieces(true, true);
}

void vertex_props::set_occluders(double radius, bool crosshair_too) const
{
    constexpr std::size_t most_points = 8;
    std::vector<float> points, open;
    gaps_shown_.clear();
    const auto add = [&](point place, double share) {
        if (open.size() == most_points)
            return;
        gaps_shown_.push_back({place.x - radius, place.y - radius, place.x + radius, place.y + radius});
        points.insert(points.end(), {float(place.x), float(place.y)});
        open.push_back(float(share));
    };
    for (const kind_id kind : {kind_id(family::player), kind_id(mouse)})
        if (const instance* who = first(kind); who && players_gap_ > 0 && (crosshair_too || kind != mouse))
            add(who->position(), players_gap_);
    // NPCs beyond the view are awake too, and would use up the points.
    const rectangle view = visible_area();
    for (const bool lives : {true, false})
        for (const crown_gap& gap : gaps_) {
            const instance* const who = gap.who.active();
            const point place = who ? who->position() : gap.place;
            if ((who != nullptr) == lives && view.contains(place))
                add(place, gap.open);
        }
    set_uniform("occluders", points);
    set_uniform("occ_open", open);
    set_uniform("occ_count", {double(open.size())});
    set_uniform("fade_radius", {radius});
}

bool vertex_props::is_near_a_gap(const rectangle& area) const
{
    return std::ranges::any_of(gaps_shown_, [&](const rectangle& gap) { return gap.overlaps(area); });
}

// The draw queue merges all sprites of one texture page into one call.
void vertex_props::draw_pieces(bool trees, bool only_at_gaps) const
{
    const crowns_in_wind wind;
    for (const int number : seen_) {
        const scenery_piece& piece = *scenery(number);
        if (is_tree(piece) != trees || (only_at_gaps && !is_near_a_gap(piece.area)))
            continue;
        draw_piece(piece, wind);
    }
}
