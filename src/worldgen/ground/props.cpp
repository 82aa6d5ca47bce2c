/*
 * Moves still decor out of its instances into the scenery list and draws it from there. `batching`
 * sorts kinds and sprites into props and trees. `on_step` waits until the room stands, bakes once,
 * and from then on updates how thin the trees are. `on_draw` collects the numbers of the pieces in
 * view in `seen_` and hands them first to the props, then to the trees, which read the thinness
 * that the last step left.
 */
#include "worldgen/ground/props.h"

#include "core/lifetime.h"
#include "core/text.h"
#include "devtools/debug_switches.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/shaders.h"
#include "engine/world/camera.h"
#include "engine/world/scenery.h"
#include "environment/light/static_shadows.h"
#include "environment/weather/wetness.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/ground/places/park_stones.h"
#include "worldgen/ground/places/rare_crystals.h"
#include "worldgen/ground/swamp/leftovers.h"
#include "worldgen/ground/town/painted_walls.h"
#include "worldgen/ground/town/rim_fence.h"
#include "worldgen/ground/wild/wind.h"
#include "worldgen/objects/decor.h"
#include "worldgen/raid_map.h"

#include <algorithm>
#include <functional>

namespace {

constexpr std::string_view tree_fade = "tree tree_snow tree_dead tree_dead_snow tree_distrutto tree_distrutto_snow tree_swamp";
// Kinds that are never batched: they move, glow or are looked for during the raid.
constexpr std::string_view batch_exclude = R"(
    cristallo_viola cristallo_viola_dopo_missione faro flies_1 barrel_acciaio_fire wall_lamp wall_lamp_2 headquarter_block_down
    headquarter_block_up npp_door_dx npp_door_sx train tree_special water_h water_v water_h2 nastro_fine_dx nastro_fine_giu
    nastro_fine_su nastro_fine_sx innaffiatore erba_alta_swamp swamp_erba_alta swamp_erba_bassa mod_generic_solid)";
constexpr const char* prop_group = "Dynamic_props";
constexpr const char* tree_group = "Dynamic_trees";

constinit kind_ref anomaly_emitter_parent{"anomaly_emitter_parent"}, shadows{"object_shadow"};

// `none` has to stay first, as the lists in `batching` start out filled with zeros.
enum class batch : std::uint8_t { none, props, trees };

struct batching {
    std::vector<batch> by_kind, by_sprite;

    batching() : by_kind(kind_count()), by_sprite(sprite_count())
    {
        // A kind with a class of its own has a rule that needs its instance.
        for (kind_id kind{0}; kind.index < kind_count(); ++kind.index)
            if (facts_of(kind).behaviour == &class_of<decor>() && !is_a(kind, anomaly_emitter_parent))
                by_kind[kind.index] = batch::props;
        // The lists overrule the class test above, and the later one wins where a name is in both.
        // Names are matched whole, so `tree` doesn't bring in `tree_special`.
        assign(batch_exclude, batch::none);
        assign(tree_fade, batch::trees);
        for (const sprite_id sprite : texture_group_sprites(prop_group))
            by_sprite[sprite.index] = batch::props;
        for (const sprite_id sprite : texture_group_sprites(tree_group))
            by_sprite[sprite.index] = batch::trees;
    }

    void assign(std::string_view kinds, batch which)
    {
        // A name that gives no kind is passed over.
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

void draw_prop(const scenery_piece& piece)
{
    drawing().depth = piece.depth;
    draw_sprite(piece.sprite, piece.frame, piece.place, piece.x_scale, piece.y_scale, piece.angle, piece.tint);
}

}

// Only the kind counts here, because `bake` has already turned away pieces whose sprite belongs to
// another batch.
bool is_tree(const scenery_piece& piece) { return batches->of(piece.kind) == batch::trees; }

void draw_piece(const scenery_piece& piece, const crowns_in_wind& wind)
{
    if (is_tree(piece))
        wind.draw(piece);
    else
        draw_prop(piece);
}

void vertex_props::on_step()
{
    if (!built && debug_switches().batch_props && room_stands())
        bake();
    if (!built)
        return;
    // `thin_trees` asks `thinning` about each tree, so that has to follow the view first.
    thinning.follow();
    thin_trees();
}

// They fade in and out, or they would flicker when the aim sweeps over a wood.
void vertex_props::thin_trees()
{
    // A tree that should be 0.25 thin goes through 0.1 and 0.2 to 0.25. When nothing is behind it
    // any more, it goes back through 0.15 and 0.05 to 0 and is forgotten.
    constexpr double fastest = 0.1;  // a frame
    const auto wanted = [&](int number) {
        // A number without a piece counts as wanting 0, so its entry fades out and is erased as
        // well.
        const scenery_piece* tree = scenery(number);
        return tree && is_tree(*tree) ? thinning.thinness(*tree, tree_thinning::behind::people_and_aim) : 0;
    };
    scenery_in(camera_view(), in_view_);
    // Only trees in view are added, starting from 0, while those already known keep their value
    // and go on fading out of view. Without the test for more than 0, untouched trees would be
    // added and erased again at each step.
    for (const int number : in_view_)
        if (wanted(number) > 0)
            thin_trees_.try_emplace(number);
    for (auto& [number, thinness] : thin_trees_)
        thinness += std::clamp(wanted(number) - thinness, -fastest, fastest);
    std::erase_if(thin_trees_, [](const auto& thin) { return thin.second <= 0; });
}

// In the hub and in a raid this turns true before the first culling, while all scenery is awake.
bool vertex_props::room_stands()
{
    constexpr int steps_in_the_hub = 8;
    // The count goes up only while `on_step` still waits to bake, so the first seven calls say no
    // and the eighth says yes.
    if (is_in_hub())
        return ++steps_ >= steps_in_the_hub;
    const object_shadow* shadow = first_as<object_shadow>(shadows);
    return is_in_raid() && shadow && shadow->can_draw_surface;
}

void vertex_props::bake()
{
    // These come before the walk over the decor, so that it bakes the pieces as they leave them.
    // The hub has no raid map and skips them.
    if (const map_generator* map = raid_map()) {
        thin_out_crystals(*map);
        furnish_park(*map);
        tell_leftovers_apart(*map);
    }
    int baked = 0, loose = 0, solids = 0, unbatched = 0;
    each_as<decor>(family::decor_parent, [&](decor& piece) {
        const batch wanted = batches->of(piece.kind());
        if (wanted == batch::none || !piece.visible || !piece.sprite() || piece.frame_speed() != 0)
            return;
        const bool blocks = piece.is_a(family::solid);
        // Counted before the sprite is tested, so that in the trace `loose` and `solids` together
        // equal `baked` and `unbatched`.
        ++(blocks ? solids : loose);
        // A tree whose sprite lies in the group of the props stays an instance that draws itself,
        // as it would otherwise bring a foreign texture page into the batch.
        if (batches->of(piece.sprite()) != wanted) {
            ++unbatched;
            return;
        }
        ++baked;
        // The piece must be copied before it is hidden or destroyed: the copy would otherwise be
        // made from an invisible piece or a dead one. The number links a solid to its picture in
        // the scenery.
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
    // Until `bake` has run, the pieces still draw themselves.
    if (!built || !debug_switches().batch_props)
        return;
    scenery_in(visible_area(), seen_);
    const draw_scope scope;
    drawing().depth_test = true;
    drawing().depth_write = true;
    drawing().blending = blending::off;
    draw_props();
    draw_trees();
}

// The draw queue merges all sprites of one texture page into one call.
void vertex_props::draw_props() const
{
    constexpr double wet_edge = 0.4;
    const double wet = view_is_indoors() ? 0 : wetness_of_ground();
    const shader_scope shader(wet > 0 ? "shd_wet_props" : "shd_props");
    // `wet` is set only where the wet shader was chosen. Indoors and on dry ground the plain one
    // is used; at a wetness of 0.5 the edge gets 0.2.
    if (wet > 0)
        set_uniform("wet", {wet_edge * wet});
    set_uniform("snow", {snow_in_view()});
    set_uniform("high_light", {1});
    for (const int number : seen_)
        if (const scenery_piece& piece = *scenery(number); !is_tree(piece))
            draw_prop(piece);
    if (wet > 0)
        set_uniform("wet", {0});  // or a bright line would part the pieces of a fence that runs up the view
    // The fence and the walls are drawn while the shader of the props is still in force, so they
    // share its snow.
    if (const map_generator* map = raid_map()) {
        draw_rim_fence(*map);
        draw_painted_walls(*map);
    }
}

void vertex_props::draw_trees() const
{
    // This throws the props out of `seen_`, so `draw_props` must have run before. Afterwards the
    // solid trees stand in front and the thin ones from `thin_from` on: of 4, 7 and 9 with 7 thin,
    // the order becomes 4, 9, 7.
    std::erase_if(seen_, [](int number) { return !is_tree(*scenery(number)); });
    const auto thin_from =
        std::ranges::stable_partition(seen_, [&](int number) { return !thin_trees_.contains(number); }).begin();
    // One sees the far ones through the near ones.
    std::ranges::stable_sort(thin_from, seen_.end(), std::greater(), [](int number) { return scenery(number)->depth; });
    const crowns_in_wind wind;
    thinning.draw_trees([&](bool are_thin) {
        // `at` finds each of these trees, because the partition picked them by the same map, which
        // doesn't change while drawing.
        if (are_thin)
            for (auto tree = thin_from; tree != seen_.end(); ++tree)
                wind.draw(*scenery(*tree), tree_thinning::opacity(thin_trees_.at(*tree)));
        else
            for (auto tree = seen_.begin(); tree != thin_from; ++tree)
                wind.draw(*scenery(*tree));
    });
}
