/*
 * Paints the ponds in view from the bottom up. draw_ponds makes a painter, which holds the map's
 * look and the lists of what is in view, and calls its layers in order: water and ice, mirrored
 * trees, sky, evening sun, things adrift, what stands far out, and plants last. On ice, the
 * mirrored trees, the drifting things and the lilies and ripples of narrow ponds are left out. The
 * moon's pass draws the sky layer alone.
 */
#include "worldgen/ground/pond_drawing.h"

#include "engine/graphics/draw.h"
#include "engine/graphics/shaders.h"
#include "engine/world/frame.h"
#include "engine/world/tiles.h"
#include "environment/light/light_controller.h"
#include "environment/time/day_cycle.h"
#include "environment/time/time_played.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/ponds_in_view.h"
#include "worldgen/raid_map.h"
#include "worldgen/steps/cells.h"
#include "worldgen/steps/water_tiles.h"

#include <cmath>
#include <vector>

using namespace worldgen;

namespace {

constexpr tile below_depths = natural_shore + tiles_a_block - 1;  // plain water, which no map shows by itself
constexpr double calm = 0.4;                                      // the pace of the sky on the water
constexpr int phases = 4;  // of everything that moves: each shape has a frame for each of them

// Meant to live for one pass, since it keeps references and reads the frame number and the snow
// once, when it is made. The layers of a pass thus agree on phase and ice.
class pond_painter {
public:
    explicit pond_painter(const tile_map& water)
        : water_(water), phases_shown_(double(frame_number()) * sprite_info(water.tile_set()).speed)
    {
    }

    bool is_frozen() const { return is_frozen_; }

    // A layer goes over the pools in view before the next begins, or the mud of one pool would
    // cover the water of its neighbour. A look with a rim has still water and no face; one without
    // has moving water, and plain tiles on the open cells.
    void draw_water() const
    {
        static const sprite_id mud("s_pool_mud"), face("s_pool_face"), scum("s_pool_scum"), shallows("s_pool_shallows");
        constexpr colour rusty = rgb(214, 132, 96);
        const sprite_id murk = look_.murk, rim = look_.rim;
        for (const pool& p : seen_.pools)
            if (!p.lies_in_a_small_pond)  // whose mud would be a ring
                draw_still(mud, p.looks, p.middle);
        if (!rim)  // which shows a bank of its own
            lay_everywhere(face);
        for (const pool& p : seen_.pools)
            if (meander(p.middle * 0.4) > 0.5)  // algae line a fifth of the shores
                draw_still(scum, p.looks, p.middle);
        if (look_.stain)
            for (const pool& p : seen_.pools)
                if (meander(p.middle * 0.5) > 0)
                    draw_still(look_.stain, p.looks, p.middle, rusty, 0.7);
        for (const sprite_id layer : {rim, look_.edge})
            if (layer)
                lay_everywhere(layer);
        for (const pool& p : seen_.pools)
            draw_moving(shallows, p.looks, p.middle);
        for (const pool& p : seen_.pools)
            if (rim)
                draw_still(murk, p.looks, p.middle);
            else
                draw_moving(murk, p.looks, p.middle);
        for (const cell c : seen_.open)
            if (rim)
                draw_still(murk, looks_at(c), c.middle());
            else
                draw_tile(water_.tile_set(), below_depths, c.corner(), tile_size);
        if (look_.gravel)
            for (const pool& p : seen_.pools)
                if (!is_reedy(p.middle))
                    draw_still(look_.gravel, p.looks, p.middle);
        // The ice goes below the deep patches, which is what leaves the middle of a large pond
        // open.
        if (is_frozen_)
            draw_ice();
        for (const on_a_pond& patch : seen_.deep)
            draw_still(patch.picture, patch.looks, patch.at);
        for (const on_a_pond& patch : seen_.deepest)
            draw_still(patch.picture, patch.looks, patch.at, look_.darkest);
    }

    // Ice lies along the banks. It leaves the middle of a large pond open.
    void draw_ice() const
    {
        static const sprite_id ice("s_pool_ice"), thin("s_pool_thin_ice");
        lay_everywhere(ice);
        lay_everywhere(thin);
    }

    void draw_mirrored() const
    {
        const double share = look_.rim ? 0.45 : 0.75;  // teal water is lighter
        for (const on_a_pond& tree : seen_.mirrored)
            draw_still(tree.picture, tree.looks, tree.at, white, share);
    }

    void draw_sky() const
    {
        for (const on_a_pond& patch : seen_.sky)
            draw_moving(patch.picture, patch.looks, patch.at, calm);
    }

    // While a low sun shines, the sky on the water is golden.
    void draw_evening_sun() const
    {
        // A lowness of 0.3 gives 0.45, and from 0.5 on the value is held at 0.75. The share of sun
        // then scales it, so half the sun turns 0.45 into 0.225.
        const double gold = std::min(0.75, 1.5 * lowness_of_sun(time_get_hours_fraction())) * share_of_sun_now();
        if (gold <= 0)
            return;
        const shader_scope shader("shd_silhouette");
        set_uniform("colour", {1, 0.62, 0.36});
        // These are the same patches at the same pace as in draw_sky, so the gold lies exactly on
        // them.
        for (const on_a_pond& patch : seen_.sky)
            draw_moving(patch.picture, patch.looks, patch.at, calm, gold);
    }

    void draw_adrift() const
    {
        for (const on_a_pond& one : seen_.adrift)
            if (one.moves)
                draw_moving(one.picture, one.looks, one.at);
            else
                draw_still(one.picture, one.looks, one.at, look_.leaves);
    }

    void draw_far_out() const
    {
        for (const on_a_pond& one : seen_.far_out)
            draw_still(one.picture, one.looks, one.at);
    }

    void draw_water_plants() const
    {
        static const sprite_id mirrored("s_pond_plants_mirrored"), reeds("s_pond_reeds");
        constexpr colour withered = rgb(246, 194, 186);
        if (is_frozen_) {  // only dry reeds are left
            for (const on_a_pond& plant : seen_.water_plants)
                draw_still(reeds, plant.looks, plant.at, withered);
            return;
        }
        // These come first, so that the plants stand over what the water mirrors of them.
        for (const on_a_pond& plant : seen_.foremost_plants)
            draw_still(mirrored, plant.looks, plant.at);
        for (const on_a_pond& plant : seen_.water_plants)
            draw_still(plant.picture, plant.looks, plant.at, sun_on_plants(plant.at));
    }

    // A narrow pond has room for a few lilies only.
    void draw_on_narrow_ponds() const
    {
        constexpr unsigned with_lilies = 35, without_ripples = 70;
        static const sprite_id ripples("s_pond_ripples"), lilies("s_pond_lilies");
        for (const pool& p : seen_.banks) {
            // Different divisors draw several choices from one number. Looks of 5000 give 156 %
            // 100 = 56 here, which lies between the two limits, so the pond gets neither lilies
            // nor ripples.
            const std::uint32_t share = p.looks / 32 % 100;
            if (p.outwards != point{})
                continue;
            if (share < with_lilies)
                draw_still(lilies, p.looks / 16, p.middle, look_.leaves);
            else if (share > without_ripples)
                draw_moving(ripples, p.looks, p.middle);
        }
    }

    void draw_bank_growth() const
    {
        constexpr double before_a_far_bank = 13;  // in px, or reeds would hide where the water begins
        constexpr unsigned with_verge = 45;
        static const sprite_id reeds("s_pool_reeds"), bulrushes("s_pool_bulrushes"), verge("s_pool_verge");
        for (const pool& p : seen_.banks) {
            if (p.outwards == point{})
                continue;
            // On the screen, y grows downwards, so a bank on the upper side has a negative y: -1
            // moves the reeds 13 px down into the water, 0 or more doesn't move them.
            const double off_shore = before_a_far_bank * std::max(0.0, -p.outwards.y);
            const point place =
                p.bank + point{double(p.looks / 512 % 11) - 5, double(p.looks / 8192 % 9) - 4 + std::round(off_shore)};
            // The verge needs land beyond the bank, so water in this cell rules it out.
            const cell beyond = cell_at(p.bank + p.to_land * tile_size);
            if (p.looks / 32 % 100 < with_verge && !water_.get(beyond))
                draw_still(verge, p.looks / 16, p.bank + point{0, 2});
            // In the look of the woods, about 60 in 100 places get a plant where the bank is
            // reedy, and 6 in 100 elsewhere.
            if (p.looks / 64 % 100 < (is_reedy(p.middle) ? look_.reedy : look_.bare))
                draw_still(p.looks / 8 % 3 ? bulrushes : reeds, p.looks, place);
        }
    }

private:
    void lay_everywhere(sprite_id layer) const
    {
        for (const pool& p : seen_.pools)
            draw_still(layer, p.looks, p.middle);
    }

    // Broad patches of light and shade lie on them.
    static colour sun_on_plants(point at)
    {
        // A meander of 0 gives a share of 0.6. From about 0.44 up, the share is held at 1, and
        // from about -0.67 down at 0.
        constexpr colour shade = rgb(150, 178, 184);
        return mix_colours(shade, white, std::clamp(0.6 + 0.9 * meander(at * 1.3 + point{20, 90}), 0.0, 1.0));
    }

    static void draw_still(sprite_id picture, std::uint32_t looks, point at, colour tint = white, double alpha = 1)
    {
        draw_sprite(picture, double(looks % std::uint32_t(sprite_info(picture).frames)), at, 1, 1, 0, tint, alpha);
    }
    void draw_moving(sprite_id picture, std::uint32_t looks, point at, double pace = 1, double alpha = 1) const
    {
        // Frames lie shape by shape, with four phases each. 12 frames make 3 shapes, so looks of 7
        // in phase 2 show frame 7 % 3 * 4 + 2 = 6. A picture needs at least four frames, or there
        // would be no shape to divide by.
        const auto shapes = std::uint32_t(sprite_info(picture).frames / phases);
        // After 25 phases, the full pace is in phase 1, while the sky's pace of 0.4 has reached 10
        // and is in phase 2.
        const auto phase = std::uint64_t(phases_shown_ * pace) % phases;
        draw_sprite(picture, double(looks % shapes * phases + phase), at, 1, 1, 0, white, alpha);
    }

    // Members are set up in the order of their declaration, and seen_ is built from water_ and
    // look_, so it must stay below them.
    const tile_map& water_;
    const pond_look& look_ = look_of_ponds();
    double phases_shown_;  // since the game began
    const ponds_in_view& seen_ = ponds_seen(water_, look_);
    bool is_frozen_ = snow_in_view() > 0.3;
};

}

void draw_ponds(const tile_map& water)
{
    const pond_painter ponds(water);
    ponds.draw_water();
    if (!ponds.is_frozen())
        ponds.draw_mirrored();
    ponds.draw_sky();
    ponds.draw_evening_sun();
    if (!ponds.is_frozen()) {
        ponds.draw_adrift();
        ponds.draw_on_narrow_ponds();
    }
    ponds.draw_far_out();
    ponds.draw_water_plants();
    ponds.draw_bank_growth();
}

// Ice isn't asked for here, so the moon's light falls on frozen ponds as well.
void draw_moon_on_ponds(const tile_map& water) { pond_painter(water).draw_sky(); }
