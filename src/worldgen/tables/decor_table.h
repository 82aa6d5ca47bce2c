#pragma once
// All scenery: trees, cars, furniture, whole buildings. Templates and areas refer to it by id, so an id never changes its
// meaning.

#include <span>
#include <string_view>

// Decides the sound of a bullet that hits the scenery.
enum class impact_material { none, concrete, wood, metal, dirt, glass, glass_and_metal, flesh };

struct decor_traits {
    std::string_view sprite = {};  // else "s_" and the kind's name
    bool solid = true;             // blocks movement and bullets
    int radiation = 0;             // its strength on the piece itself; a raid adds it twice
    impact_material material = impact_material::wood;
    bool building = false;  // can be entered
    bool mirrored = false;  // at random
    int height = 5;         // thrown things fly over what is lower than 18
};

struct decor_row {
    int id;
    std::string_view kind;
    decor_traits traits = {};
};
std::span<const decor_row> decor_rows();
const decor_row* find_decor(int id);          // null for ids without a row
const decor_traits& decor_traits_of(int id);  // without a row: no material, no height, no radiation
int decor_id_of(std::string_view kind);       // the lowest id of its rows; 0 when it has none
