/*
 * Builds script text for the sweeps by pairing field names with values. The names are the built-in
 * ones and those that the kind's behaviour lists; the values are a fixed set, widened with the
 * known state names for the state of an NPC or a player. The kind must have a behaviour, which is
 * read without a check.
 */
#include "assignments.h"

#include "core/text.h"
#include "npc/actors/npc.h"
#include "player/player.h"
#include "world/families.h"

#include <algorithm>

namespace {

// clang-format off
constexpr const char* values[] = {
    "0 / 0", "1 / 0", "1000000000", "-1000000000", "-1", "0", "999", "\"nonsense\"", "undefined", "[7, \"x\", {item: \"y\"}]",
    "{scope: 3}", "player.id", "player",
};
constexpr const char* built_in_fields =
    "x y depth speed direction sprite_index mask_index image_index image_speed image_xscale image_angle image_alpha image_tint persistent";
// clang-format on

// Every state is tried too, also those of other kinds of NPC.
std::vector<std::string> values_for(kind_id object, const std::string& field)
{
    // These 13 values go to each field, so the 14 built-in fields alone give 182 assignments.
    std::vector<std::string> texts(std::begin(values), std::end(values));
    // The quotes make the script read a state's name as a string.
    const auto add = [&](std::string_view state) { texts.push_back('"' + std::string(state) + '"'); };
    if (field == "state" && is_a(object, family::npc_parent))
        for (std::size_t state = 0; state < npc_state_count; ++state)
            add(npc_state_name(npc_state(state)));
    if (field == "state" && is_a(object, kind_by_name("player_parent")))
        for (int state = 0; state < int(player_state::count); ++state)
            add(player_state_name(player_state(state)));
    return texts;
}

}

std::vector<std::string> own_fields_of(kind_id object)
{
    std::vector<std::string> names;
    for (const auto& field : facts_of(object).behaviour->fields.all())
        names.emplace_back(field.first->view());
    // The world sweep compares these lists with std::ranges::includes, which needs them sorted.
    std::ranges::sort(names);
    return names;
}

std::vector<std::string> assignments_for(kind_id object)
{
    std::vector<std::string> assignments;
    for (const std::vector<std::string>& fields : {split(built_in_fields, " "), own_fields_of(object)})
        for (const std::string& field : fields)
            for (const std::string& content : values_for(object, field))
                assignments.push_back(".`" + field + "` = " + content);
    return assignments;
}
