/*
 * Joins two sources: the offers of the game data, which say at what mastery rank a skill becomes
 * available, and the placements, which live in the player's skills. `gun_skills_set_up` fills the
 * room's tables and has to run before the queries mean anything. Assigning and clearing change
 * only the player's skills, so the queries work out pips, free points and active skills anew at
 * each call. Combat code asks by the index of a skill in `gun_skill_names`, which leads straight
 * to a prepared entry instead of a search by name.
 */
#include "progression/gun_skills.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "items/weapons.h"
#include "player/player.h"
#include "progression/masteries.h"
#include "progression/player_skills.h"
#include "world/debug_mode.h"
#include "world/gamedata.h"
#include "world/location.h"

#include <algorithm>
#include <array>

namespace {

struct mastery_to_ability_data {
    key ability_string, mastery_string;
    int rank;  // from 1
};

struct known_skill {
    // Null until the set-up has filled in the place, and also while the skill's value is 0, so
    // callers need one test for both.
    const skill_system_skill* owned() const
    {
        const skill_system_skill* skill = place ? &player_skills().all()[*place] : nullptr;
        return skill && skill->value > 0 ? skill : nullptr;
    }

    std::optional<std::size_t> place;  // in the player's set
    value definition;
};

struct gun_skill_tables {
    std::vector<mastery_to_ability_data> ability_data;
    // In the order of `gun_skill_names`, so that `gun_skill::index` fits both.
    std::array<known_skill, std::size(gun_skill_names)> known;
};
room_state<gun_skill_tables> tables;

bool is_placed_for(const skill_system_skill& skill, item_id weapon)
{
    return contains(skill.meta_skill_mastery, item_weapon_get_type(weapon), &skill_placement::gun_type);
}

// The rank has to be at least 1, since `get_abilities_array_count` uses rank - 1 as an index. The
// upper limit also bounds how far that function can stretch its result.
void add_ability(key mastery, int rank, key skill)
{
    const int taken = std::clamp(rank, 1, most_skill_ranks);
    if (taken != rank)
        trace("Warning! The gun skill \"", skill.view(), "\" is offered at rank ", rank, ", taken as ", taken);
    tables->ability_data.push_back({skill, mastery, taken});
}

}

// Starts from empty tables, so a second call doesn't double the offers.
void gun_skills_set_up()
{
    *tables = {};
    const value offers = gamedata("skills_masteries").records->get("abilities")["arr"];
    for (std::size_t i = 0; i < offers.size(); ++i) {
        const value offer = offers.at(i);
        add_ability(key(offer["mastery_skill"].text()), offer["rank"].whole(), key(offer["skill"].text()));
    }
    for (std::size_t i = 0; i < std::size(gun_skill_names); ++i) {
        const key id(gun_skill_names[i]);
        tables->known[i] = {player_skills().create(id), gamedata("skills").records->get(id)};
    }
}

// The placement is compared by weapon type, so a skill placed only on one type's mastery stops
// working as soon as the player takes another type in hand.
bool skill_active(gun_skill skill)
{
    const skill_system_skill* owned = tables->known[skill.index].owned();
    return owned && local_player() && is_placed_for(*owned, local_player()->arma_now);
}

bool skill_active_slot(gun_skill skill, int slot)
{
    // A slot number other than 1 is taken as slot 2.
    const skill_system_skill* owned = tables->known[skill.index].owned();
    return owned && is_placed_for(*owned, inventory_find_loot(slot == 1 ? placement::weapon_1 : placement::weapon_2).item());
}

gun_skill_record skills_data(gun_skill skill)
{
    static const key value_1{"value_1"}, value_2{"value_2"}, value_3{"value_3"};
    const value& numbers = tables->known[skill.index].definition;
    return {numbers[value_1].number(), numbers[value_2].number(), numbers[value_3].number()};
}

// Rank 2 opens pips 0 and 1. A negative pip is never open.
bool mastery_pip_is_open(key mastery, int pip) { return pip >= 0 && player_skills().get_value(mastery) > pip; }

// Pip 1 gets the offers of ranks 1 and 2, in the order of the game data. Whether the pip is open,
// or a skill is already placed, plays no part here.
std::vector<key> get_abilities(key mastery, int pip)
{
    std::vector<key> offered;
    for (const mastery_to_ability_data& offer : tables->ability_data)
        if (offer.mastery_string == mastery && offer.rank - 1 <= pip)
            offered.push_back(offer.ability_string);
    return offered;
}

// Starts with one count per rank of the mastery, and grows when an offer lies beyond that. With 3
// ranks and offers at ranks 1, 1 and 4 the result is 2, 0, 0, 1.
std::vector<int> get_abilities_array_count(key mastery)
{
    const skill_system_skill* ranks = player_skills().get_data(mastery);
    std::vector<int> counts(ranks ? static_cast<std::size_t>(ranks->value_max) : 0);
    for (const mastery_to_ability_data& offer : tables->ability_data) {
        if (offer.mastery_string != mastery)
            continue;
        counts.resize(std::max<std::size_t>(counts.size(), offer.rank));
        ++counts[offer.rank - 1];
    }
    return counts;
}

// With counts 2, 0, 1 the pips 0, 1 and 2 give 1, 0 and 2: a pip without skills of its own gets 0
// and isn't counted for later ones.
int skills_pip_to_skill_number(int pip, key mastery)
{
    const std::vector<int> counts = get_abilities_array_count(mastery);
    if (pip < 0 || pip >= std::ssize(counts) || counts[pip] == 0)
        return 0;
    return static_cast<int>(std::count_if(counts.begin(), counts.begin() + pip + 1, [](int offered) { return offered > 0; }));
}

std::optional<int> gun_skill_pip(key skill, key mastery)
{
    if (const skill_system_skill* found = player_skills().get_data(skill))
        for (const skill_placement& placed : found->meta_skill_mastery)
            if (placed.mastery_type == mastery)
                return placed.mastery_pip;
    return std::nullopt;
}

// Searches only the skills offered for this pip, so a placement of a skill that isn't offered
// there is not found.
key gun_skill_on_pip(key mastery, int pip)
{
    for (const key skill : get_abilities(mastery, pip))
        if (gun_skill_pip(skill, mastery) == pip)
            return skill;
    return {};
}

// A pip counts only when its own rank brings skills, even if skills of lower ranks would fit on
// it. At rank 3 with counts 1, 0, 2 and pip 0 taken, the result is 1, for pip 2.
int skill_gun_get_points()
{
    int open = 0;
    for (const key mastery : all_masteries()) {
        const std::vector<int> counts = get_abilities_array_count(mastery);
        for (int pip = 0; pip < std::ssize(counts); ++pip)
            open += counts[pip] > 0 && mastery_pip_is_open(mastery, pip) && !gun_skill_on_pip(mastery, pip);
    }
    return open;
}

// A skill can sit on one pip of a mastery at a time, but a placement on another mastery doesn't
// block it. Whether the skill is offered for the pip is checked by `gun_skill_assign`.
bool gun_skill_can_select(key skill, key mastery, int pip)
{
    return mastery_pip_is_open(mastery, pip) && !(player_skills().get_value(skill) >= 1 && gun_skill_pip(skill, mastery));
}

bool gun_skill_assign(key skill, key mastery, int pip)
{
    skill_system_skill* const chosen = player_skills().get_data(skill);
    if (!chosen || !gun_skill_can_select(skill, mastery, pip) || !contains(get_abilities(mastery, pip), skill))
        return false;
    // Comes after the silent checks, so the message appears only for a choice that would otherwise
    // have worked.
    if (!is_in_hub() && !general_debug()) {
        draw_text_with_box("Gun skills can only be freely changed in the Bunker.");
        return false;
    }
    // Has to come before the next two lines: it empties the pip, and it sets the chosen skill's
    // value to 0 if that has no placement left.
    gun_skill_clear(skill, mastery, pip);
    chosen->value = 1;
    chosen->meta_skill_mastery.push_back({mastery_gun_type(mastery), mastery, pip});
    return true;
}

// The other skills offered here lose only their placement on this pip, while the named one loses
// its placements on any pip of this mastery. A skill that isn't offered for the pip is left as it
// is.
void gun_skill_clear(key skill, key mastery, int pip)
{
    for (const key id : get_abilities(mastery, pip)) {
        skill_system_skill* const offered = player_skills().get_data(id);
        if (!offered)
            continue;
        std::erase_if(offered->meta_skill_mastery, [&](const skill_placement& placed) {
            return placed.mastery_type == mastery && (placed.mastery_pip == pip || id == skill);
        });
        // A skill still placed on another mastery keeps its value and goes on working there.
        if (offered->meta_skill_mastery.empty())
            offered->value = 0;
    }
}
