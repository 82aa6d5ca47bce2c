/*
 * Judges how much solid cover surrounds a contact, or a pocket where a hidden one may be, in small
 * portions spread over many steps. The record moves through its phases: pocket picks the place,
 * cache looks for a recent sampling of it, cells samples a grid, and done waits for the refresh.
 * Solid cells are joined into pieces, and their distance and span decide the kind of cover. The
 * geometry is shared by the NPCs through the cache, while the verdict is reached for each with its
 * own rules.
 */
#include "ai/behaviours/tactics/cover_assessment.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/core/execution.h"
#include "ai/spatial/places.h"
#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/space/collision.h"
#include "engine/text/text_layout.h"
#include "engine/world/rooms.h"
#include "world/families.h"

#include <array>

using ai::cover_kind;
using ai::cover_phase;

namespace {

constexpr double anchor_slack_px = 16, clearance_px = 4, longest_assessment = 2;
// One step handles at most 4 units, and so at most 32 cells for one NPC.
constexpr int units_a_step = 4, cells_a_unit = 8;

// A group of solid cells that touch each other at their edges.
struct cover_piece {
    double distance = 0, span = 0;
    bool wraps = false;  // it reaches round the point on all four sides
};

struct cover_geometry {
    point place = {};
    double radius = 0;
    bool invalid = false;  // the point lies in a solid
    int solid_cells = 0;
    std::vector<cover_piece> pieces = {};
    int frame = 0;
};

// Keeps the latest results, so that a squad that assesses one point samples it only once.
struct geometry_cache {
    std::array<std::optional<cover_geometry>, 16> slots;
    std::size_t cursor = 0;  // the slot to overwrite next
};
room_state<geometry_cache> cache;

rectangle square_of(const ai::cover_grid& samples, int cell)
{
    // Cells are numbered row by row: with 5 columns, cell 7 is column 2 of row 1.
    const int column = cell % samples.columns, row = cell / samples.columns;
    const point corner = samples.corner + point{column * samples.cell_size, row * samples.cell_size};
    return {corner.x, corner.y, corner.x + samples.cell_size, corner.y + samples.cell_size};
}

// Collects the piece to which a cell belongs, and clears its cells so that they are not collected again.
cover_piece take_piece(ai::cover_grid& samples, int first_cell, point place)
{
    rectangle box = square_of(samples, first_cell);
    double nearest_px = gap(box, place);
    std::vector<int> open;
    const auto reach = [&](int column, int row) {
        if (column < 0 || row < 0 || column >= samples.columns || row >= samples.rows)
            return;
        const int cell = row * samples.columns + column;
        // A cell is cleared when it is put on the list, not when it is taken off. Otherwise
        // several neighbours could add the same cell.
        if (std::exchange(samples.solid[static_cast<std::size_t>(cell)], 0))
            open.push_back(cell);
    };
    reach(first_cell % samples.columns, first_cell / samples.columns);
    while (!open.empty()) {
        const int cell = open.back(), column = cell % samples.columns, row = cell / samples.columns;
        open.pop_back();
        const rectangle square = square_of(samples, cell);
        nearest_px = std::min(nearest_px, gap(square, place));
        box = {std::min(box.left, square.left), std::min(box.top, square.top), std::max(box.right, square.right),
            std::max(box.bottom, square.bottom)};
        reach(column - 1, row);
        reach(column + 1, row);
        reach(column, row - 1);
        reach(column, row + 1);
    }
    // The box has to reach more than one cell beyond the point on each side. With cells of 16 px,
    // reaches of 40, 40, 40 and 16 are not enough. The box alone is tested, so a U-shaped piece
    // can wrap too.
    const double least_reach = std::min({place.x - box.left, box.right - place.x, place.y - box.top, box.bottom - place.y});
    return {nearest_px, std::max(box.width(), box.height()), least_reach > samples.cell_size};
}

void end_assessment(ai::execution_record& e, ai::cover_assessment_record& work)
{
    // The grid is no longer needed and frees its memory here. An assessment that runs out of time
    // also ends this way, but without a result, which only `finish` stores.
    work.samples = {};
    work.phase = cover_phase::done;
    work.next_at = e.now + e.config().cover_assessment.refresh_seconds;
}

void finish(ai::execution_record& e, ai::cover_assessment_record& work, const cover_geometry& geometry)
{
    const auto& rules = e.config().cover_assessment;
    ai::cover_result result{.kind = geometry.invalid ? cover_kind::unclear : cover_kind::open,
        .place = work.place,
        .frame = geometry.frame,
        .solid_cells = geometry.solid_cells,
        .pocket = work.pocket};
    for (const cover_piece& piece : geometry.pieces) {
        // Distant pieces still count in `solid_cells`, but have no say in the kind.
        if (piece.distance > rules.near_radius_px)
            continue;
        ++result.near_components;
        result.largest_span = std::max(result.largest_span, piece.span);
        // The kind only rises, from open to isolated to continuous. With a limit of 64 px, near
        // pieces of 20 and 100 px give continuous in either order. A point inside a solid has no
        // pieces and stays unclear.
        if (piece.span >= rules.continuous_span_px || piece.wraps)
            result.kind = cover_kind::continuous;
        else if (result.kind == cover_kind::open)
            result.kind = cover_kind::isolated;
    }
    work.result = result;
    end_assessment(e, work);
}

bool is_inside_the_room(const rectangle& box)
{
    return box.left >= 0 && box.top >= 0 && box.right <= room_width() && box.bottom <= room_height();
}

void try_pocket(ai::execution_record& e, ai::cover_assessment_record& work)
{
    const point pocket = ai_investigation_pocket(work.anchor, work.direction, e.config().cover_assessment.radius_px, work.cursor);
    // A pocket must have room for the clearance, be hidden from where the NPC stood at the start,
    // and not have been checked already. One in plain view couldn't hide the contact.
    if (is_inside_the_room(square_around(pocket, clearance_px)) && !in_circle(pocket, clearance_px, family::solid)
        && !ai_spatial_clear_line(work.origin, pocket) && !ai_investigation_checked(e, pocket)) {
        work.place = pocket;
        work.pocket = true;
    }
    // One pocket is tried for each unit. If all 18 fail, `place` is still the last known place and
    // `pocket` stays false, so the assessment goes on there.
    if (work.pocket || ++work.cursor >= investigation_pockets)
        work.phase = cover_phase::cache;
}

void sample_cells(ai::execution_record& e, ai::cover_assessment_record& work)
{
    ai::cover_grid& samples = work.samples;
    const double radius = e.config().cover_assessment.radius_px;
    const int cells = samples.columns * samples.rows;
    // `last` is fixed before the loop, and the cursor lives in the record, so the next unit goes
    // on where this one stopped.
    for (const int last = std::min(cells, work.cursor + cells_a_unit); work.cursor < last; ++work.cursor) {
        const rectangle square = square_of(samples, work.cursor);
        samples.solid[static_cast<std::size_t>(work.cursor)] = distance(square.centre(), work.place) <= radius
            && is_inside_the_room(square)
            && in_rectangle({square.left, square.top, square.right - 1, square.bottom - 1}, family::solid);
    }
    // The pieces can be joined only when the whole grid is sampled, or a wall might be split at
    // the last sampled row.
    if (work.cursor < cells)
        return;

    cover_geometry geometry{.place = work.place,
        .radius = radius,
        .solid_cells = static_cast<int>(std::ranges::count(samples.solid, 1)),
        .frame = ai_world_frame()};
    // Each call takes out a whole piece, so the loop passes over its other cells and stores every
    // piece once.
    for (int cell = 0; cell < cells; ++cell)
        if (samples.solid[static_cast<std::size_t>(cell)])
            geometry.pieces.push_back(take_piece(samples, cell, work.place));
    // The verdict is reached before the geometry is moved into the cache, since the move takes its
    // pieces away.
    finish(e, work, geometry);
    cache->slots[cache->cursor] = std::move(geometry);
    // The slots are filled in a circle: after the sixteenth, the one written longest ago is
    // replaced.
    cache->cursor = (cache->cursor + 1) % cache->slots.size();
}

ai::cover_grid grid_round(point place, double radius)
{
    // Cells grow with the radius so that the grid stays small: a radius of 100 gives cells of 16
    // px, and 200 gives 32. There are never more than 17 columns or rows.
    const double size = 16 * std::max(1.0, std::ceil(radius / 128));
    // The corner is rounded down to a multiple of the cell size. For x = 100 and a radius of 100
    // it lies at 0, and 200 / 16 rounds up to 13 columns.
    const point corner{std::floor((place.x - radius) / size) * size, std::floor((place.y - radius) / size) * size};
    const int columns = static_cast<int>(std::ceil((place.x + radius - corner.x) / size));
    const int rows = static_cast<int>(std::ceil((place.y + radius - corner.y) / size));
    return {corner, size, columns, rows, std::vector<std::uint8_t>(static_cast<std::size_t>(columns * rows))};
}

void ask_cache(ai::execution_record& e, ai::cover_assessment_record& work)
{
    const auto& rules = e.config().cover_assessment;
    if (in_circle(work.place, clearance_px, family::solid))
        return finish(e, work, {.invalid = true, .frame = ai_world_frame()});
    // Only the very same place and radius will do, as the distances of the pieces are measured
    // from that point. The result keeps the frame of the sampling, so reuse doesn't make it look
    // newer.
    for (const std::optional<cover_geometry>& kept : cache->slots)
        if (kept && kept->radius == rules.radius_px && kept->place == work.place
            && ai_world_age(kept->frame) <= rules.refresh_seconds)
            return finish(e, work, *kept);
    work.samples = grid_round(work.place, rules.radius_px);
    work.phase = cover_phase::cells;
    // The cursor has counted pockets until now; from here on it counts cells.
    work.cursor = 0;
    sample_cells(e, work);
}

ai::cover_assessment_record new_assessment(const ai::execution_record& e)
{
    const ai::knowledge_record& known = e.knowledge;
    ai::cover_assessment_record work{.target = known.target,
        .anchor = known.place,
        .place = known.place,
        .origin = e.npc.position(),
        .phase = known.visible ? cover_phase::cache : cover_phase::pocket,
        .until = e.now + longest_assessment,
        .direction = ai_contact_direction(e, known)};
    const std::optional<ai::spatial_result>& goal = e.investigation.goal;
    // When the investigation already watches a pocket near the contact, that one is assessed and
    // the choice among the 18 is skipped.
    if (!known.visible && goal && distance(goal->watch, known.place) <= e.config().cover_assessment.radius_px) {
        work.place = goal->watch;
        work.pocket = true;
        work.phase = cover_phase::cache;
    }
    return work;
}

bool has_evidence(const ai::execution_record& e)
{
    const auto& rules = e.config().cover_assessment;
    return rules.enabled && e.knowledge.valid && ai_human_contact_age(e) <= rules.evidence_seconds;
}

bool concerns_the_contact(const ai::execution_record& e)
{
    const std::optional<ai::cover_assessment_record>& work = e.cover_assessment;
    // Small shifts of the contact don't throw the work away: 10 px keeps it, 20 px starts it anew.
    return work && work->target == e.knowledge.target && distance(work->anchor, e.knowledge.place) <= anchor_slack_px;
}

}

std::string_view ai::name_of(cover_kind kind)
{
    constexpr std::string_view names[] = {"open", "isolated", "continuous", "unclear"};
    static_assert(std::size(names) == std::size_t(cover_kind::count));
    return names[static_cast<int>(kind)];
}

void ai_cover_step(ai::execution_record& e)
{
    if (!has_evidence(e) || e.npc.grenade_flash || !ai_investigation_player(e))
        return;
    // The new record replaces the old one together with its result, so ai_cover_current gives null
    // until the work is finished.
    if (!concerns_the_contact(e) || (e.cover_assessment->phase == cover_phase::done && e.now >= e.cover_assessment->next_at))
        e.cover_assessment = new_assessment(e);
    ai::cover_assessment_record& work = *e.cover_assessment;
    if (work.phase != cover_phase::done && e.now >= work.until)
        end_assessment(e, work);
    // The candidate is taken last, so none is spent when the work is done. If none is granted, the
    // phase and cursor stay as they are and the next step goes on from there.
    for (int unit = 0; unit < units_a_step && work.phase != cover_phase::done && ai_world_take_candidate(e); ++unit) {
        if (work.phase == cover_phase::pocket)
            try_pocket(e, work);
        else if (work.phase == cover_phase::cache)
            ask_cache(e, work);
        else
            sample_cells(e, work);
    }
}

const ai::cover_result* ai_cover_current(const ai::execution_record& e)
{
    if (!has_evidence(e) || !concerns_the_contact(e) || !e.cover_assessment->result)
        return nullptr;
    const ai::cover_result& result = *e.cover_assessment->result;
    // With a refresh of 0.5 seconds, a result sampled 0.9 seconds ago still serves, and one from
    // 1.1 seconds ago doesn't. The pointer leads into the record and must not be kept beyond the
    // next ai_cover_step.
    return ai_world_age(result.frame) <= 2 * e.config().cover_assessment.refresh_seconds ? &result : nullptr;
}

void ai_cover_draw(const ai::execution_record& e)
{
    // The colours are looked up by the value of `cover_kind`, and must keep its order.
    constexpr colour of_kind[] = {rgb(90, 220, 90), rgb(255, 170, 50), rgb(255, 80, 80), rgb(160, 160, 160)};
    const ai::cover_result* const result = ai_cover_current(e);
    if (!result)
        return;
    const draw_scope scope;
    drawing().colour = of_kind[static_cast<int>(result->kind)];
    drawing().align_x = horizontal::centre;
    draw_circle(result->place, e.config().cover_assessment.radius_px, true);
    draw_text(result->place + point{0, 12},
        "cover: " + std::string(name_of(result->kind)) + (result->pocket ? " ?" : "") + " ["
            + std::to_string(result->near_components) + " nearby]");
}
