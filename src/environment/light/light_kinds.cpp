#include "environment/light/light_kinds.h"

#include "core/find.h"

#include <utility>

namespace {

constexpr colour plain = rgb(255, 255, 255), warm = rgb(231, 178, 119), flame = rgb(255, 207, 111), electric = rgb(141, 224, 255),
                 yellow = rgb(255, 255, 0);

// Muzzles and sparks don't shine: in a fight at night they would make a large part of the view flash brightly ten times a second,
// which can give players a seizure.
// clang-format off
constexpr light_kind kinds[] = {
    {"general",            "s_glow_general",      1,    0.25, 0,    plain},
    {"player_torch",       "s_glow_torch",        0.75, 0.2,  0.5,  warm},
    {"headset_lamp_1",     "s_glow_torch_3",      0.5,  0.2,  0.5,  warm},
    {"headset_lamp_2",     "s_glow_128x128_2",    2,    0.2,  0.5,  warm},
    {"mod_torch_1",        "s_glow_torch",        0.75, 0.2,  0.5,  warm},
    {"enemy_torch",        "s_glow_torch",        0.75, 0.2,  0.5,  warm},
    {"fire_barrel",        "s_glow_256x256",      1,    0.5,  0.5,  warm, 0.005, 0.1},
    {"weapon_shoot",       "s_glow_256x256",      0.4,  0.3,  0.5,  warm, 0, 0, 4, false},
    {"wall_lamp_bulb",     "s_glow_wall_lamp",    0.25, 0.3,  0.9,  rgb(255, 198, 106)},
    {"wall_lamp_light",    "s_glow_256x256",      1,    0.3,  0.2,  warm},
    {"ceiling_lamp",       "s_glow_256x256",      0.7,  0.3,  0.6,  warm, 0.002, 0.02},
    {"wraith_fire",        "s_glow_256x256",      0.5,  0.4,  0.9,  flame, 0.005, 0.1},
    {"wraith_fire_dead",   "s_glow_256x256",      1,    0.4,  0.7,  flame, 0.01, 0.15},
    {"wraith_electricity", "s_glow_256x256",      0.5,  0.4,  0.9,  electric, 0.005, 0.1},
    {"anomaly_electric",   "s_glow_256x256",      0.5,  0.4,  0.9,  electric, 0.005, 0.1},
    {"electric_spark",     "s_glow_256x256",      0.2,  0.3,  0.4,  electric, 0.01, 0, 0, false},
    {"faro_swamp",         "s_glow_faro_swamp",   1,    0.8,  0.1,  rgb(242, 251, 167)},
    {"cristallo_viola",    "s_glow_256x256",      2,    0.8,  0.7,  rgb(232, 0, 255)},
    {"lampione_2",         "s_glow_256x256",      1,    0.9,  0.2,  plain},
    {"square_80x80",       "s_glow_square_80x80", 1,    1,    0,    plain},
    {"black_128",          "s_glow_128x128_2",    1,    1,    1,    rgb(0, 0, 0)},
    {"natale_luci",        "s_glow_128x128_2",    1,    0.8,  1,    yellow},
    {"flashbang",          "s_glow_256x256",      1,    0.8,  0.5,  plain, 0, 0, 9},
    {"hs_pumpkin",         "s_glow_pumpkin",      1,    1,    0.4,  yellow},
    {"extraction_point",   "s_glow_256x256",      0.75, 0.4,  0.65, rgb(63, 178, 93), 0.005, 0.1},
    {"doorway",            "s_glow_256x256",      0.36, 0.3,  0.45, rgb(255, 176, 92), 0.002, 0.02},
    {"carriage",           "s_glow_256x256",      0.65, 0.3,  0.4,  flame},
    {"headlamp",           "s_glow_torch",        0.9,  0.4,  0.5,  flame},
    {"embers",             "s_glow_256x256",      0.24, 0.3,  0.14, rgb(255, 150, 84), 0.004, 0.03},
    {"sparks",             "s_glow_256x256",      0.26, 0.2,  0.1,  electric, 0.01, 0.06},
    {"fumes",              "s_glow_256x256",      0.2,  0.26, 0.1,  rgb(176, 214, 90)},
};

// Every other object is named "light_" and its id.
constexpr std::pair<std::string_view, std::string_view> objects[] = {
    {"light", "none"}, {"light_torch", "player_torch"}, {"light_black_128x128", "black_128"},
    {"light_natale_parent", "natale_luci"}, {"light_natale_1", "natale_luci"}, {"light_natale_2", "natale_luci"},
};
// clang-format on

}

const light_kind* find_light_kind(std::string_view light_id) { return find_in(kinds, light_id, &light_kind::light_id); }

std::string_view light_id_of_object(std::string_view kind)
{
    constexpr std::string_view prefix = "light_";
    for (const auto& [object, light_id] : objects)
        if (object == kind)
            return light_id;
    return kind.starts_with(prefix) ? kind.substr(prefix.size()) : "none";
}
