#pragma once
// Finds out what kind of cover the player has. The solids round the player, or round the pocket where the player may hide, are
// sampled in a grid and grouped into pieces, a little in every step.

#include "engine/world/instance.h"

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace ai {

struct execution_record;

enum class cover_kind {
    open,
    isolated,    // a crate or a pillar: go round it, or throw
    continuous,  // a long wall, or one that wraps the point: hold an angle
    unclear,     // the point lies in a solid
    count
};
std::string_view name_of(cover_kind kind);

struct cover_result {
    cover_kind kind = cover_kind::open;
    point place = {};
    int frame = 0;  // in which the solids were sampled
    int solid_cells = 0, near_components = 0;
    double largest_span = 0;
    bool pocket = false;  // `place` is a guess, not where the contact was
};

struct cover_grid {
    point corner;
    double cell_size = 16;
    int columns = 0, rows = 0;
    std::vector<std::uint8_t> solid;
};

enum class cover_phase { pocket, cache, cells, done };

struct cover_assessment_record {
    handle<> target = {};
    point anchor = {};  // where the contact was
    point place = {};   // what is assessed
    point origin = {};  // where the NPC stood
    bool pocket = false;
    int cursor = 0;  // the next pocket, then the next cell
    cover_phase phase = cover_phase::pocket;
    double until = 0, next_at = 0;
    double direction = 0;  // pockets are looked for in this direction first
    cover_grid samples = {};
    std::optional<cover_result> result = {};
};

}

void ai_cover_step(ai::execution_record& e);
const ai::cover_result* ai_cover_current(const ai::execution_record& e);  // null when there is none, or an outdated one
void ai_cover_draw(const ai::execution_record& e);
