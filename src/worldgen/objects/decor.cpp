/*
 * Creates scenery from rows of the decor table and takes each piece through its first frames.
 * Creation only starts timers; a frame later the piece is checked against its place if need be,
 * and then finished, which gives it its looks, depth and radiation. That delay lets whoever
 * creates a piece set its fields first. Queries about occupied ground must look at instances and
 * at batched pieces alike, because a batched piece is drawn apart from its solid.
 */
#include "worldgen/objects/decor.h"

#include "core/lifetime.h"
#include "engine/space/collision.h"
#include "engine/world/scenery.h"
#include "world/families.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"
#include "worldgen/tables/decor_table.h"

#include <algorithm>

namespace {

constinit kind_ref train{"train"}, tree_special{"tree_special"}, city_building_A_2{"city_building_A_2"},
    city_office_A_3{"city_office_A_3"};

// The names of the decor table, looked up once.
struct resolved_rows {
    struct row {
        kind_id kind;
        sprite_id sprite;
    };
    std::vector<row> by_id;

    // The vector is indexed by id and sized by the last row, so that row must have the highest id.
    // Gaps stay empty: ids 1, 2 and 5 make six slots, of which 0, 3 and 4 hold no kind.
    resolved_rows() : by_id(decor_rows().back().id + 1)
    {
        for (const decor_row& written : decor_rows()) {
            const kind_id kind = kind_by_name(written.kind);
            by_id[written.id] = {kind, written.traits.sprite.empty() ? facts_of(kind).sprite : sprite_id(written.traits.sprite)};
        }
    }
    row of(int id) const { return id > 0 && id < std::ssize(by_id) ? by_id[id] : row(); }
};
run_state<resolved_rows> rows;

bool is_plain_wall(kind_id kind) { return kind == family::solid || kind == family::solid_can_see; }

}

kind_id decor_obj(int decor_id) { return rows->of(decor_id).kind; }
sprite_id decor_sprite(int decor_id) { return rows->of(decor_id).sprite; }

decor& place_obj_map(int decor_id, point at)
{
    if (!decor_obj(decor_id))
        trace_error("There is no decor ", decor_id, ".");
    decor& piece = create_as<decor>(decor_obj(decor_id), at);
    piece.decor_id = decor_id;
    // The caller has settled the place. This also keeps a replacement put down by passes_check()
    // from being judged again.
    piece.need_to_check = false;
    return piece;
}

void decor::on_create()
{
    if (is_plain_wall(kind()))
        return;
    // Several frames are variants, unless the sprite has a speed of its own.
    if (const sprite_facts& picture = sprite_info(sprite()); picture.frames == 1 || picture.speed == 0)
        set_frame_speed(0);
    set_timer(timer_finish, 1);
    set_timer(timer_after_finish, 2);
}

void decor::on_timer(int number)
{
    if (number != timer_finish || is_plain_wall(kind()) || kind() == train || kind() == tree_special)
        return;
    // The hub's plan names kinds, so their rows are looked up here. Two houses of the city also need their rows, for their
    // doors, whether a plan named their kind or their id.
    if ((is_in_hub() && decor_id == 0) || kind() == city_building_A_2 || kind() == city_office_A_3)
        decor_id = decor_id_of(facts_of(kind()).name);
    // A failed check may have destroyed this piece and put another in its place, so nothing may be
    // done to it afterwards.
    if (!need_to_check || passes_check())
        finish();
}

void decor::on_destroy() { remove_scenery(baked_piece); }

void decor::list_fields(field_table& fields)
{
    fields.add("decor_id", &decor::decor_id);
    fields.add("need_to_check", &decor::need_to_check);
    fields.add("decor_randomised", &decor::decor_randomised);
    fields.add("my_height", &decor::my_height);
}

// With `drawn_` at -1 and the piece marked as randomised, finish() neither draws a frame nor
// mirrors it. Call this before the finish timer fires, or the piece may have been mirrored
// already.
void decor::fix_frame(int number)
{
    frame = number;
    drawn_ = -1;
    decor_randomised = true;
}

// The ground below the piece and the first ring of cells around it get the whole strength, each further ring a share less.
void decor::radiate() const
{
    constexpr int ring = map_generator::radiation_cell;
    const int strength = decor_traits_of(decor_id).radiation;
    map_generator* map = strength > 0 ? raid_map() : nullptr;
    if (!map)
        return;
    const sprite_facts& picture = sprite_info(sprite());
    // With its origin at 0 a sprite starts at x(); any other origin counts as the middle of its
    // width.
    const double left = picture.origin.x == 0 ? x() : x() - picture.width / 2.0, top = y() - picture.origin.y;
    const int rings = std::min(strength / 10 + 1, 10);
    // The rectangles overlap and their shares add up. Strength 25 makes 3 rings of about 8.3 each:
    // the innermost lies in all three and gets 25, the next about 16.7, the outermost 8.3. From
    // strength 90 on there are 10 rings.
    for (int reach = ring * rings; reach > 0; reach -= ring)
        map->grid_radiation.add(int((left - reach) / ring), int((top - reach) / ring), int((left + picture.width + reach) / ring),
            int((y() + ground_below_origin(picture) + reach) / ring), float(strength) / float(rings));
}

double ground_below_origin(const sprite_facts& picture)
{
    constexpr double past_its_ground = 2;
    const double below = picture.height - picture.origin.y;
    return picture.origin.x == 0 && below == past_its_ground ? 0 : below;
}

bool decor_stands_in(const rectangle& corners)
{
    if (in_rectangle(corners, family::decor_parent, {.seen = who::asleep_too}))
        return true;
    // The corners are the outermost pixels themselves, so 0 to 15 becomes the span 0 to 16.
    const rectangle area{corners.left, corners.top, corners.right + 1, corners.bottom + 1};
    std::vector<int> pieces;
    scenery_in(area, pieces);
    return std::ranges::any_of(pieces, [&](int number) {
        const scenery_piece& piece = *scenery(number);
        const rectangle& box = sprite_box(piece.sprite);
        // A mirrored piece has its box measured from the right edge. In an area from 100 to 164, a
        // box from 10 to 40 starts at 110, or mirrored at 164 - 40 = 124.
        const double left = piece.x_scale < 0 ? piece.area.right - box.right : piece.area.left + box.left;
        return area.overlaps({left, piece.area.top + box.top, left + box.width(), piece.area.top + box.bottom});
    });
}
