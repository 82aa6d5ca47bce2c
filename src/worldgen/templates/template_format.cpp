/*
 * Reads the binary form of a template and reports each entry to a listener, in the order of the
 * file. After a header come chunks, each with a name, an end offset, a payload and a terminator of
 * zeros. Entries are checked one by one and passed on at once, so those before an error have
 * already reached the listener. Every read moves the same position forward, and a field read with
 * the wrong width would spoil all that follows. `is_placeable` decides which kinds a template may
 * create.
 */
#include "worldgen/templates/template_format.h"

#include "core/bytes.h"
#include "worldgen/tables/decor_table.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace worldgen {
namespace {

// clang-format off
constinit kind_ref listed_families[] = {
    kind_ref{"extraction_point"}, kind_ref{"npc_parent"}, kind_ref{"enemy_spawner_parent"}, kind_ref{"chest_general"},
    kind_ref{"spawner_chest_parent"}, kind_ref{"solid"}, kind_ref{"solid_can_see"}, kind_ref{"light"},
    kind_ref{"indoor_specific_parent"}, kind_ref{"spawner_ghoul"}, kind_ref{"spawner_ghoul_quest_swamp"},
    kind_ref{"quest_object_parent"}, kind_ref{"quest_approach_parent"}, kind_ref{"door_parent"},
    kind_ref{"solid_crismon_base_ingresso"}, kind_ref{"anomaly_electric_generator"}, kind_ref{"anomaly_fire_generator_big"},
    kind_ref{"anomaly_fire_generator_medium"}, kind_ref{"anomaly_fire_generator_small"}, kind_ref{"anomaly_gas_generator_big"},
    kind_ref{"anomaly_gas_generator_medium"}, kind_ref{"anomaly_gas_generator_small"}, kind_ref{"grenade_mine_pmn"},
    kind_ref{"deserialize_parent"}, kind_ref{"spawner_extraction"}, kind_ref{"spawner_extraction_npp"},
    kind_ref{"spawner_player_100"}, kind_ref{"spawner_extraction_quest_bridge_to_zazuz"}, kind_ref{"interact_parent"},
    kind_ref{"sewer_unknown_spawner"}, kind_ref{"prologue"},
};
// Accepted by `is_placeable` like the families above, but not part of what
// `listed_template_families` returns.
constinit kind_ref other_families[] = {
    kind_ref{"decor_parent"}, kind_ref{"prevent_spawn_48"}, kind_ref{"stick"}, kind_ref{"radio_tower"}, kind_ref{"spider_burrow"},
    kind_ref{"infestation_crystal"},
};
// clang-format on
constinit kind_ref train{"train"};

// Many dens, spawners and placeholders belong to none of the families above, so they are recognised by their names.
bool is_named_like_a_marker(std::string_view name)
{
    // "wolf_spawn" passes by its ending; "spawner" may stand anywhere in the name.
    return name.find("spawner") != name.npos || name.ends_with("_spawn") || name.starts_with("quest_") || name.starts_with("dcm_")
        || name.starts_with("prologue_anomaly_box");
}

// Good for one pass over one template. It keeps views of the names and a reference to the
// listener, which have to outlive it.
class template_reader {
public:
    template_reader(std::string_view name, std::string_view file, std::string_view bytes, template_listener& listener)
        : name_(name), file_(file), in_(bytes), listener_(listener)
    {
    }

    void read()
    {
        const int chunks = read_header();
        for (int index = 0; index < chunks; ++index) {
            const std::string chunk = text();
            checked(in_.u16());  // the end offset, which wraps in large files
            read_payload(chunk);
            // Also shows when a payload was read with the wrong length, because the next eight
            // bytes would then hardly all be zero.
            if (checked(in_.u64()) != 0)
                fail("Error in building \"", name_, "\": Terminating null missing for chunk (name=\"", chunk, "\", index=", index,
                    ")");
        }
    }

private:
    template <typename... Parts> [[noreturn]] void fail(const Parts&... parts) const
    {
        building_error(parts..., "\nFile: ", file_);
    }

    // Callers often check just the last of several reads. That relies on the reader staying failed
    // once it has run past the end.
    template <typename T> T checked(T read) const
    {
        if (!in_.ok())
            fail("The file of building \"", name_, "\" ends too early");
        return read;
    }

    std::string text()
    {
        constexpr std::size_t longest_name = 255;
        std::string read = checked(in_.text());
        if (read.size() > longest_name)
            fail("A name in building \"", name_, "\" is too long");
        return read;
    }

    point place()
    {
        constexpr double furthest = 65536 * 16;  // as far as cells can count
        const double x = in_.f64();
        const double y = checked(in_.f64());
        // Written as a negated test so that NaN fails as well: its comparisons are false, and the
        // negation turns that into an error.
        if (!(std::abs(x) <= furthest && std::abs(y) <= furthest))
            fail("A position in building \"", name_, "\" is out of range");
        return {x, y};
    }

    // The index of the name becomes the value of the enum, so the names have to stand in the order
    // of its values.
    template <typename Enum> Enum named(std::span<const std::string_view> names, std::string_view what)
    {
        const std::string name = text();
        const auto found = std::ranges::find(names, name);
        if (found == names.end())
            fail("Unhandled ", what, " name \"", name, "\"");
        return Enum(found - names.begin());
    }

    template <typename Entry> void entries(Entry entry)
    {
        // A count of 0 is valid and reads nothing.
        for (int left = checked(in_.u16()); left > 0; --left)
            entry();
    }

    // Entries of a column, a row and one number, which `content` reads.
    template <typename Content, typename Entry> void cells(int count, Content (byte_reader::*content)(), Entry entry)
    {
        for (; count > 0; --count) {
            // Column and row are read into variables first, because the order in which arguments
            // of a call are evaluated isn't fixed.
            const int column = in_.u16();
            const int row = in_.u16();
            entry(column, row, checked((in_.*content)()));
        }
    }

    int read_header()
    {
        // Unchecked, since a file too short for the magic differs from it anyway.
        if (in_.text() != template_magic)
            fail("Building header corrupted");
        if (const std::uint64_t version = checked(in_.u64()); version != template_version)
            fail("Building version mismatch (expected ", std::to_string(template_version), " vs. found ", std::to_string(version),
                ")");
        // Catches a file whose contents belong to another template than the one asked for.
        if (const std::string found = text(); found != name_)
            fail("Building name mismatch (expected \"", name_, "\" vs. found \"", found, "\")");
        // Read past without the limit on the length of names. Should it run over the end, the
        // check of the next line notices.
        in_.text();  // metadata
        return checked(in_.u16());
    }

    // A chunk of another name has no payload that could be read: its terminator has to follow at once.
    void read_payload(std::string_view chunk)
    {
        if (chunk == "inst")
            entries([&] { read_instance(); });
        else if (chunk == "tele")
            entries([&] { listener_.on_way_out(place()); });
        else if (chunk == "decor")
            entries([&] { read_decor(); });
        else if (chunk == "tiles")
            read_tiles();
        else if (chunk == "fence grid")
            read_fences();
        else if (chunk == "grid")
            read_grid();
        else if (chunk == "grid + tiles")
            read_way();
        else if (chunk == "grid_map")
            read_ground();
        else if (chunk == "water")
            cells(checked(in_.u16()), &byte_reader::u32, [&](int x, int y, tile t) { listener_.on_water(x, y, t); });
    }

    void check_placeable(kind_id kind) const
    {
        if (!is_placeable(kind))
            fail("\"", facts_of(kind).name, "\" can't be placed by a building");
    }

    void read_instance()
    {
        const point at = place();
        const std::string name = text();
        const kind_id kind = kind_by_name(name);
        if (!kind)
            trace_error("\"", name, "\" doesn't exist\nFile: ", file_);
        check_placeable(kind);
        listener_.on_instance(kind, at);
    }

    void read_decor()
    {
        const point at = place();
        const int id = checked(in_.u16());
        const decor_row* row = find_decor(id);
        // Trains are refused here as they are in `is_placeable`, so neither scenery nor instances
        // can bring one.
        if (!row || row->kind == train.name())
            fail("Unhandled decor id ", id);
        listener_.on_decor(id, at);
    }

    void read_tiles()
    {
        const auto layer = named<template_layer>(template_layer_names, "tilemap layer");
        const int scale = checked(in_.u8());
        // The stamp divides by the scale, so a 0 must not get through.
        if (scale != 1 && scale != 6)
            fail("Unhandled tile scale ", scale);
        cells(checked(in_.u16()), &byte_reader::u32, [&](int x, int y, tile t) { listener_.on_tile(layer, scale, x, y, t); });
    }

    void read_fences()
    {
        cells(checked(in_.u16()), &byte_reader::u8, [&](int x, int y, int kind) {
            // Fences count from 1, and the stamp uses `kind - 1` as an index. A 0 would reach
            // before the start of the array.
            if (kind < 1 || kind > std::ssize(fence_sprites))
                fail("Unhandled fence id \"", kind, "\"");
            listener_.on_fence(x, y, kind);
        });
    }

    void read_grid()
    {
        constexpr int last_floor_kind = 10;
        const auto which = named<template_grid>(template_grid_names, "grid");
        cells(checked(in_.u16()), &byte_reader::u16, [&](int x, int y, int content) {
            // The limit applies to this grid alone, whose content is a floor kind from 0 to 10.
            // The other one takes any number.
            if (which == template_grid::floor2 && content > last_floor_kind)
                fail("Unhandled floor kind ", content);
            listener_.on_grid_cell(which, x, y, content);
        });
    }

    void read_way()
    {
        const auto way = named<template_way>(template_way_names, "grid+tiles");
        // Unlike in the other chunks, one content applies to all entries and stands between their
        // count and the first of them.
        const int count = in_.u16();
        const int content = checked(in_.u16());
        cells(count, &byte_reader::u32, [&](int x, int y, tile t) { listener_.on_way(way, x, y, content, t); });
    }

    void read_ground()
    {
        cells(checked(in_.u16()), &byte_reader::u32, [&](int x, int y, tile content) {
            // Other contents are passed over without an error. The entry has been read in full by
            // then, so the next one starts at the right place.
            if (content == open_ground || content == closed_ground)
                listener_.on_ground(x, y, content == open_ground);
        });
    }

    std::string_view name_, file_;
    byte_reader in_;
    template_listener& listener_;
};

}

void read_template(std::string_view name, std::string_view file, std::string_view bytes, template_listener& listener)
{
    template_reader(name, file, bytes, listener).read();
}

std::span<const kind_ref> listed_template_families() { return listed_families; }

bool is_placeable(kind_id kind)
{
    // Has to come before the families, since a match with one of them would let a train through.
    if (is_a(kind, train))
        return false;
    const auto holds_it = [&](const kind_ref& family) { return is_a(kind, family); };
    if (std::ranges::any_of(other_families, holds_it) || std::ranges::any_of(listed_families, holds_it))
        return true;
    const std::string& name = facts_of(kind).name;
    // "player_room_spawn" ends in "_spawn" and would otherwise pass as a marker.
    return name != "player_room_spawn" && is_named_like_a_marker(name);
}

}
