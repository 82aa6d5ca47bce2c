/*
 * Draws attachments for a weapon in two steps: Generate turns the list of those that fit into
 * tickets for a level, and ChooseAll draws one ticket for each position that it fills. Both steps
 * can use the game's random source, so the order of positions, attachments and draws decides what
 * a seed gives. Lists are matched to positions by their index in mod_positions().
 */
#include "items/random_attachments.h"

#include "core/find.h"
#include "core/random.h"
#include "items/attachments.h"
#include "items/mod_container.h"
#include "items/weapons.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int top_level = 5;
constexpr double silencer_left_out = 80;  // percent, below the top level
constexpr int brake_left_empty = 10;      // tickets

bool is_attachment_point(key position) { return position.view().starts_with("att_"); }

// v to the power of 1.5, in a form that leaves whole results whole.
int tickets_of(double v) { return v <= 0 ? 0 : static_cast<int>(std::ceil(v * std::sqrt(v))); }

}

class_weapon_random_mods::class_weapon_random_mods() : data_(mod_positions().size()) {}

void class_weapon_random_mods::AddMod(std::size_t position, item_id attachment, int tickets)
{
    data_[position].insert(data_[position].end(), tickets, attachment);
}

item_id class_weapon_random_mods::ChooseMod(std::size_t position) const
{
    // Without tickets nothing is drawn, and the place counts as empty.
    const item_id* const drawn = game_random().pick(data_[position]);
    return drawn ? *drawn : no_item;
}

void class_weapon_random_mods::ChooseAll(const ref<record>& mods) const
{
    static const key first_point("att_1");
    const std::vector<key>& positions = mod_positions();
    for (std::size_t i = 0; i < positions.size(); ++i) {
        // Other points whose names start with "att_" are emptied and use up no draw. The first one
        // depends on the handguard in `mods`, so a newly drawn handguard counts only if its
        // position comes earlier in the list. When that handguard lacks the point, its entry stays
        // as it was.
        if (positions[i] != first_point)
            loot_mod_cont_set(*mods, positions[i], is_attachment_point(positions[i]) ? no_item : ChooseMod(i));
        else if (item_mod_handguard_pos_exists(loot_mod_cont_get(mods, mounts::handguard), first_point))
            loot_mod_cont_set(*mods, first_point, ChooseMod(i));
    }
}

class_weapon_possible_mods::class_weapon_possible_mods(item_id weapon) : weapon_id_(weapon), data_(mod_positions().size()) {}

void class_weapon_possible_mods::AddMod(item_id attachment)
{
    const std::vector<key>& positions = mod_positions();
    for (const key position : item_mod_get_position_array(attachment)) {
        // Equals the size of the list when the position is unknown, which must be tested before it
        // is used as an index.
        const auto place = std::find(positions.begin(), positions.end(), position) - positions.begin();
        if (place == std::ssize(positions)) {
            trace("Item \"", attachment, "\" can't be mounted at \"", position, "\": there is no such position");
        } else if (!contains(data_[place], attachment)) {
            data_[place].push_back(attachment);
        }
    }
}

class_weapon_random_mods class_weapon_possible_mods::Generate(int level) const
{
    class_weapon_random_mods result;
    for (std::size_t i = 0; i < data_.size(); ++i) {
        const key position = mod_positions()[i];
        const item_id usual = item_weapon_pos_get_default_id(weapon_id_, position);
        // One ticket whatever its tier, so the usual attachment can come up even above the level.
        // If it is also in the list below, it gets the tickets of its tier on top.
        if (item_exists(usual))
            result.AddMod(i, usual);
        for (const item_id attachment : data_[i]) {
            const double tier = item_mod_get_value(attachment);
            // At level 3, tier 1 gives 3 to the power of 1.5, rounded up to 6 tickets; tier 3
            // gives 1 and tier 4 none. At level 5 the tier itself counts, so tier 4 gives 8.
            int tickets = tickets_of(level == top_level ? tier : 1 + level - tier);
            // Rolls once for each silencer, here and not in ChooseAll. The source must therefore
            // be seeded before Generate.
            if (level != top_level && item_mod_get_type(attachment) == "silencer" && game_random().chance(silencer_left_out))
                tickets = 0;
            result.AddMod(i, attachment, tickets);
        }
        // Empty tickets are left out at the top level, beside a usual attachment and where the
        // weapon takes none.
        if (level == top_level || item_exists(usual) || !item_weapon_pos_get_moddable(weapon_id_, position))
            continue;
        // At an attachment point, four possible attachments bring four empty tickets, so a longer
        // list doesn't crowd out the empty result.
        result.AddMod(i, no_item,
            is_attachment_point(position) ? int(data_[i].size())
                : position == "brake"     ? brake_left_empty
                                          : 1);
    }
    return result;
}
