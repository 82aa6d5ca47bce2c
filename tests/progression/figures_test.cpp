/*
 * Builds the description of every perk, skill and base module and checks that no opening bracket
 * is left in it, the sign of a figure that was not filled in. It then compares a few texts word
 * for word. The loop over the modules leaves each at its highest level, and the later checks of
 * module texts depend on that.
 */
#include "looter.h"
#include "progression/figures.h"
#include "progression/hub_base.h"
#include "progression/skills.h"
#include "world/gamedata.h"

#include <doctest/doctest.h>

TEST_CASE("the texts of perks, skills and modules take their numbers from the tables")
{
    looter hunter;
    const auto described = [](const char* table, key id) { return description_with_figures(gamedata(table).records->get(id)); };

    std::vector<std::string> texts;
    for (const char* table : {"skills", "skills_hunter"})
        for (const key id : gamedata(table).ids)
            texts.push_back(described(table, id));
    for (int skill = 0; skill < legacy_skill_count; ++skill)
        texts.push_back(skill_get_description_b(legacy_skill(skill)));
    for (int kind = 1; kind < base_module_count(); ++kind)
        for (int level = 0; level <= base_module_get_max_level(base_component(kind)); ++level) {
            // The description is asked for by component alone, so the level has to be set first.
            base_module_set_level(base_component(kind), level);
            texts.push_back(base_module_get_description_level(base_component(kind)));
        }
    for (const std::string& text : texts)
        CHECK_MESSAGE(text.find('[') == text.npos, text);

    // Agrees with the row "Mule" in effects_test.cpp: at level 10, 5 + 10 * 0.6 = 11 more to
    // carry.
    CHECK(skill_get_description_b(legacy_skill::mule) == "+5 max carry weight (+0.6 a level)");
    CHECK(base_module_get_description_level(base_component::storage) == "12 stash pages");
    CHECK(base_module_get_description_level(base_component::med_station)
        == "Hits make you bleed 30% less often\nHealth +10, and 5 come back every minute\nRadiation falls by 0.2 every minute");
    CHECK(described("skills", key("empowered_backup")) == "25% more damage for 2.5 s after changing weapons.");

    // A record made on the spot, with 11 where the shipped perk adds 8, shows that the figure
    // comes from the record handed in and is not fixed in the text.
    const value changed = ref(new record{{"desc", "perk.desc.mule"}, {"carry_weight_bonus", 11}});
    CHECK(description_with_figures(changed).starts_with("Carry 11 kg more"));
}
