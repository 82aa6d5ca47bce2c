/*
 * Builds each listed area with seeds 1 to 50 and prints, for the object kinds named beside it, the
 * sum of what exists() answered after each build. It checks nothing and is marked to be skipped,
 * so it runs just when skipped tests are asked for.
 */
#include "player/survivor.h"
#include "survey.h"
#include "engine/world/frame.h"
#include <cstdio>
TEST_CASE("look" * doctest::skip())
{
    map_survey g;
    set_drawing(false);
    std::pair<area_id, std::vector<const char*>> wants[] = {{area_id::forest, {"quest_find_usb_sawmill", "forest_trader", "lair_ghoul", "door_stazione_polizia_villaggio"}},
      {area_id::makeshift_camp, {"door_lab_elevator", "quest_psy_helmet_circuit_spawner", "junk_trader", "dcm_motel_2"}}, {area_id::industrial_area, {"door_oil_blue", "crimson_trader_1"}},
      {area_id::swamp, {"door_sewer", "quest_open_gate_sewer", "chest_grigoriy_ring"}}, {area_id::mall, {"door_mall_guns_store", "door_mall_u_office"}}};
    for (auto& [area, kinds] : wants) {
        // A new tally for each area, parallel to kinds: n[i] belongs to kinds[i].
        std::vector<int> n(kinds.size());
        for (int seed = 1; seed <= 50; ++seed) {
            g.build(area, seed);
            for (size_t i = 0; i < kinds.size(); ++i) n[i] += exists(kind_by_name(kinds[i]));
        }
        for (size_t i = 0; i < kinds.size(); ++i) std::printf("HAS %s %d\n", kinds[i], n[i]);
    }
}
