#include "worldgen/objects/decor.h"

#include "core/log.h"
#include "core/random.h"
#include "engine/graphics/sprites.h"
#include "engine/world/kinds.h"
#include "world/location.h"
#include "worldgen/tables/decor_table.h"

#include <algorithm>

namespace {

bool may_be_mirrored(const instance& thing)
{
    const auto found = std::ranges::find(decor_rows(), std::string_view(facts_of(thing.kind()).name), &decor_row::kind);
    return found != decor_rows().end() && found->traits.mirrored;
}

}

void decor::on_timer(int)
{
    if (is_in_raid())
        NOT_BUILT("scenery that makes way for water, roads and houses");
    const sprite_facts& picture = sprite_info(sprite());
    if (!has_looks_) {
        has_looks_ = true;
        frame = static_cast<double>(cosmetic_random().whole(0, picture.frames - 1));
        if (may_be_mirrored(*this) && game_random().chance(50)) {
            set_scale(-1, 1);
            move_by(picture.width - 2 * picture.origin.x, 0);  // covers the same ground as before
        }
    }
    depth = -(y() - picture.origin.y + picture.height);
}
