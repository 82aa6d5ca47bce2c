/*
 * Turns rooms into binary template files and lists them in an index. A serializer writes a header
 * and then a row of named chunks: things by position, layers by cell. Each thing is taken off a
 * list when its chunk is prepared, so the order of those steps decides which chunk it lands in.
 * Counts and chunk ends that aren't known in advance are written as 0 and patched later.
 * export_templates does this for each room, and saves the index last.
 */
#include "exporter.h"

#include "core/bytes.h"
#include "core/files.h"
#include "core/json.h"
#include "world/families.h"
#include "worldgen/steps/cells.h"
#include "worldgen/tables/decor_table.h"
#include "worldgen/templates/template_format.h"
#include "worldgen/templates/template_index.h"

#include <algorithm>
#include <cctype>
#include <functional>
#include <limits>

using namespace worldgen;

namespace {

using thing = template_room::thing;

// The order is part of the format: the place in this list plus 1 is the number stored for a post.
constexpr std::string_view fence_markers[] = {"editor_fence_wood_big", "editor_fence_concrete1", "editor_fence_military"};

// Callers also use the result as a yes or no, so 0 means that the kind has no row. The :: reaches
// the global function that takes a name; a plain call would find only this one.
int decor_id_of(kind_id kind) { return ::decor_id_of(facts_of(kind).name); }

int fence_kind_of(kind_id marker)
{
    const auto found = std::ranges::find(fence_markers, facts_of(marker).name);
    return found == std::end(fence_markers) ? 0 : int(found - fence_markers) + 1;
}

struct filled_cell {
    int column, row;
    tile content;
};

// Good for one call of write, which uses up the list of things and appends to the same bytes.
class serializer {
public:
    explicit serializer(const template_room& room) : room_(room), unwritten_(room.things) {}

    std::string write(export_mode mode, const value& metadata)
    {
        out_.text(template_magic);
        out_.u64(template_version);
        out_.text(room_.name);
        out_.text(json_write_compact(metadata));
        const std::size_t count_place = out_.tell();
        // Empty chunks are left out, so their number is known only at the end.
        out_.u16(0);
        if (mode == export_mode::full)
            write_everything();
        else
            write_instances_only();
        patch(count_place, chunks_);
        return out_.bytes();
    }

private:
    void write_everything()
    {
        // Ways out and fence posts are taken first, because take_named_things would claim those
        // that fit its families or are placeable. The posts are then held back for write_fences.
        const std::vector<thing> ways_out = take([](kind_id kind) { return kind == way_out_kind; });
        const std::vector<thing> fence_posts = take([](kind_id kind) { return fence_kind_of(kind) != 0; });
        write_instances(take_named_things());
        if (!ways_out.empty())
            write_things("tele", ways_out, [](const thing&) {});
        write_solids();
        write_fences(fence_posts);
        if (const std::vector<thing> scenery = take(decor_id_of); !scenery.empty())
            write_things("decor", scenery, [&](const thing& piece) { out_.u16(decor_id_of(piece.kind)); });
        write_grids();
        write_tiles("grid_map", "grid_map", [] {});
        write_way("road", "strada", 1);
        write_tiles("water", "water", [] {});
        write_way("parking", "parking", 1);
        write_way("railroad", "railroad", 2);
        for (const std::string_view layer : template_layer_names)
            write_tiles(layer, "tiles", [&] {
                out_.text(layer);
                out_.u8(1);
            });
    }

    void write_instances_only()
    {
        // Here scenery goes by name in the same chunk as solids and NPCs, not by id. Things of
        // other kinds are left out.
        std::vector<thing> all = take(decor_id_of);
        for (const kind_ref& head : {family::solid, family::npc_parent})
            std::ranges::copy(take([&](kind_id kind) { return is_a(kind, head); }), std::back_inserter(all));
        write_instances(all);
    }

    // What was taken is gone from the list, so nothing is written twice.
    std::vector<thing> take(const std::function<bool(kind_id)>& wanted)
    {
        // Unwanted things move to the front and the returned range holds the wanted ones, both in
        // their old order: from a, B, c, D with capitals wanted, a and c stay on the list and B
        // and D are taken.
        const auto taken = std::ranges::stable_partition(unwritten_, [&](const thing& t) { return !wanted(t.kind); });
        std::vector<thing> things(taken.begin(), taken.end());
        unwritten_.erase(taken.begin(), taken.end());
        return things;
    }

    // The listed families in their order, then the other markers. Scenery with a row is stored by its id instead.
    std::vector<thing> take_named_things()
    {
        std::vector<thing> all;
        // A thing that belongs to two listed families goes with the first, since take has removed
        // it by the time the second asks.
        for (const kind_ref& head : listed_template_families())
            std::ranges::copy(
                take([&](kind_id kind) { return is_a(kind, head) && !decor_id_of(kind); }), std::back_inserter(all));
        std::ranges::copy(take([](kind_id kind) { return is_placeable(kind) && !decor_id_of(kind); }), std::back_inserter(all));
        return all;
    }

    // Column by column.
    std::vector<filled_cell> cells_of(std::string_view layer) const
    {
        std::vector<filled_cell> cells;
        const auto found = room_.layers.find(layer);
        // A layer that the room lacks gives no cells; the loop checks for that before it touches
        // `found`. Cells with content 0 count as empty and are skipped.
        for (int column = 0; found != room_.layers.end() && column < found->second.columns(); ++column)
            for (int row = 0; row < found->second.rows(); ++row)
                if (const tile content = found->second.get(column, row))
                    cells.push_back({column, row, content});
        return cells;
    }

    // Overwrites a 16-bit placeholder, then returns to the end so that writing goes on there.
    void patch(std::size_t place, std::size_t number)
    {
        const std::size_t end = out_.tell();
        out_.seek(place);
        out_.u16(static_cast<std::uint16_t>(number));
        out_.seek(end);
    }

    void write_count(std::size_t count)
    {
        // 65535 entries still fit the 16-bit count; one more stops the export, where a plain cast
        // would store 0.
        if (count > std::numeric_limits<std::uint16_t>::max())
            building_error("Too many entries in one chunk of building \"", room_.name, "\"");
        out_.u16(static_cast<std::uint16_t>(count));
    }

    void write_chunk(std::string_view name, const std::function<void()>& payload)
    {
        out_.text(name);
        const std::size_t end_place = out_.tell();
        out_.u16(0);
        payload();
        // Stores the position where the payload ends, not its length. The 64-bit zero that follows
        // lies beyond that position.
        patch(end_place, out_.tell());
        out_.u64(0);
        ++chunks_;
    }

    // `rest` writes what follows x and y for each thing: nothing for a way out, an id for scenery,
    // a name for an instance.
    void write_things(std::string_view chunk, const std::vector<thing>& things, const std::function<void(const thing&)>& rest)
    {
        write_chunk(chunk, [&] {
            write_count(things.size());
            for (const thing& one : things) {
                out_.f64(one.at.x);
                out_.f64(one.at.y);
                rest(one);
            }
        });
    }

    void write_instances(const std::vector<thing>& things)
    {
        write_things("inst", things, [&](const thing& one) { out_.text(facts_of(one.kind).name); });
    }

    // Without cells there is no chunk. `before` and `after` write what stands around the count.
    template <typename Number>
    void write_cells(
        std::string_view chunk, const std::vector<filled_cell>& cells, void (byte_writer::*number)(Number),
        const std::function<void()>& before = [] {}, const std::function<void()>& after = [] {})
    {
        if (cells.empty())
            return;
        write_chunk(chunk, [&] {
            before();
            write_count(cells.size());
            after();
            // The member function passed in sets the width of the content, and the cast cuts it to
            // that width, so a caller with a narrow type has to bound its values first.
            for (const filled_cell& one : cells) {
                out_.u16(one.column);
                out_.u16(one.row);
                (out_.*number)(static_cast<Number>(one.content));
            }
        });
    }

    void write_tiles(std::string_view layer, std::string_view chunk, const std::function<void()>& head)
    {
        write_cells(chunk, cells_of(layer), &byte_writer::u32, head);
    }

    void write_way(std::string_view layer, std::string_view way, int content)
    {
        // The way's name stands before the count of cells, and the content number between the
        // count and the cells.
        write_cells(
            "grid + tiles", cells_of(layer), &byte_writer::u32, [&] { out_.text(way); }, [&] { out_.u16(content); });
    }

    void write_solids()
    {
        std::vector<thing> solids;
        // Each filled cell becomes an instance at the corner of its tile, in a further "inst"
        // chunk beside the one for named things.
        for (const auto& [column, row, content] : cells_of("solid_layer"))
            solids.push_back({content == see_through_tile ? family::solid_can_see : family::solid, cell{column, row}.corner()});
        if (!solids.empty())
            write_instances(solids);
    }

    [[noreturn]] static void unhandled(std::string_view layer, tile content)
    {
        building_error("Unhandled cell type for \"", layer, "\" layer ", double(content));
    }

    // Writes up to two chunks of the same name: first the cells of the layer, then the posts that
    // were placed as things.
    void write_fences(const std::vector<thing>& posts)
    {
        std::vector<filled_cell> cells = cells_of("fence_serialize");
        // Checked before anything is written, since the content is stored in 8 bits.
        for (const filled_cell& one : cells)
            if (one.content > std::size(fence_sprites))
                unhandled("fence_serialize", one.content);
        write_cells("fence grid", cells, &byte_writer::u8);

        cells.clear();
        // Posts keep the order of the room's list, not column by column, and two posts in one tile
        // give two entries.
        for (const thing& post : posts)
            cells.push_back({cell_at(post.at).column, cell_at(post.at).row, tile(fence_kind_of(post.kind))});
        write_cells("fence grid", cells, &byte_writer::u8);
    }

    void write_grids()
    {
        // From the layer's numbers to the stored ones, so 3 becomes 6. Content 1 becomes 0 and is
        // still written, because cells_of dropped the empty cells before this step. A number
        // without an entry stops the export.
        const std::map<tile, tile> floor_kinds{{1, 0}, {2, 1}, {3, 6}, {4, 3}, {5, 8}, {6, 10}};
        std::vector<filled_cell> cells = cells_of("floor2");
        for (filled_cell& one : cells) {
            if (!floor_kinds.contains(one.content))
                unhandled("floor2", one.content);
            one.content = floor_kinds.at(one.content);
        }
        write_cells("grid", cells, &byte_writer::u16, [&] { out_.text("floor2"); });

        // Only whether a cell is filled matters here, so whatever it holds is stored as 1.
        cells = cells_of("layer_prevent_spawn");
        for (filled_cell& one : cells)
            one.content = 1;
        write_cells("grid", cells, &byte_writer::u16, [&] { out_.text("prevent_spawn"); });
    }

    const template_room& room_;
    // A copy, since take removes from it while the room stays unchanged.
    std::vector<thing> unwritten_;
    byte_writer out_;
    int chunks_ = 0;
};

bool is_safe_name(std::string_view name)
{
    // The name becomes part of a path, so a slash or a dot is refused. The parameter is unsigned
    // because std::isalnum is undefined for negative values.
    return !name.empty() && std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '_'; });
}

}

// How many tiles of the room one cell of the layer spans on each side.
int layer_scale(std::string_view layer_name)
{
    if (layer_name == "road" || layer_name == "parking" || layer_name == "railroad")
        return 6;
    return layer_name == "grid_map" ? 2 : 1;
}

grid<tile>& template_room::layer(const std::string& layer_name)
{
    const int scale = layer_scale(layer_name);
    // A room of 60 by 40 tiles gets a road layer of 10 by 6, the remainder dropped, and a grid_map
    // of 30 by 20. A layer that exists already is returned with its content.
    return layers.try_emplace(layer_name, columns / scale, rows / scale, 0, 0).first->second;
}

std::string building_serialize(const template_room& room, export_mode mode, const value& metadata)
{
    return serializer(room).write(mode, metadata);
}

void export_templates(const std::vector<template_room>& rooms, const std::string& folder)
{
    const value no_metadata = make_ref<record>();
    create_folder(folder + "/templates");
    for (const template_room& room : rooms) {
        if (!is_safe_name(room.name))
            building_error("The name \"", room.name, "\" may hold only letters, digits and \"_\"");
        const std::string file = "templates/" + room.name + ".bin", path = folder + "/" + file;
        const std::string bytes = building_serialize(room, export_mode::full, no_metadata);
        // An unchanged template isn't written again, but it still goes into the index below.
        if (read_file(path) != bytes && !write_file(path, bytes))
            building_error("Failed to save \"", path, "\"");
        building_index_add(room.name, file);
    }
    // building_error doesn't return, so a bad name or a failed write above ends the export before
    // the index is saved.
    if (!building_index_save(folder + "/template_index.json", no_metadata))
        building_error("Failed to save the index in \"", folder, "\"");
}
