// From a plan to a file and back, and what a damaged file does.

#include "core/bytes.h"
#include "core/files.h"
#include "core/random.h"
#include "places/exported_plan.h"
#include "running_game.h"
#include "template_check.h"
#include "test_folder.h"
#include "worldgen/templates/template_format.h"
#include "worldgen/templates/template_index.h"

#include <doctest/doctest.h>

#include <cmath>

using namespace std::string_literals;
using namespace worldgen;

namespace {

// A small plan with something for many kinds of chunk. Some areas are chosen to fill exactly one
// cell of a coarser grid: the open one covers 2 by 2 tiles, the road 6 by 6.
constexpr std::string_view every_chunk = R"(
template r_test 12 12
key w chest_wood_box
key t tree
key X way_out
draw
.w.t.X
++,,#=
end
area no_spawn 1 1 1 1
area open 2 2 3 3
area water 6 0 7 1
area road 0 6 5 11
area parking 6 6 6 6
area rails 6 6 6 6
put cable 4 4
put solid_crismon_base_ingresso 1 5
)";

// Writes each call of the reader as one line, so that order, repeats and omissions all show in a
// single comparison. The place of a decor, the layer of a tile and the tile of a way are not
// written down, so the tests don't cover them.
struct transcript : template_listener {
    std::string lines;

    template <typename... Parts> void note(const Parts&... parts) { lines += join_text({value(parts)...}) + "\n"; }
    void on_instance(kind_id kind, point at) override { note(facts_of(kind).name, " ", at.x, " ", at.y); }
    void on_way_out(point at) override { note("way out ", at.x, " ", at.y); }
    void on_decor(int id, point) override { note("decor ", id); }
    void on_tile(template_layer, int, int x, int y, tile t) override { note("tile ", x, " ", y, " ", int(t)); }
    void on_fence(int x, int y, int kind) override { note("fence ", x, " ", y, " ", kind); }
    void on_grid_cell(template_grid which, int x, int y, int v) override { note("grid ", int(which), " ", x, " ", y, " ", v); }
    void on_way(template_way way, int x, int y, int v, tile) override { note("way ", int(way), " ", x, " ", y, " ", v); }
    void on_ground(int x, int y, bool) override { note("ground ", x, " ", y); }
    void on_water(int x, int y, tile t) override { note("water ", x, " ", y, " ", int(t)); }
};

// Empty when it could be read.
std::string error_of(std::string_view bytes)
{
    try {
        transcript heard;
        read_template("r_test", "test.bin", bytes, heard);
        return "";
    } catch (const fatal_error& error) {
        return error.what();
    }
}

// The literals need their s suffix: without it a string would end at its first null byte. The name
// starts at byte 11, which the mismatch test relies on when it cuts the header there. one_entry is
// a count of 1 in two bytes, low byte first.
const std::string header = "MV\0\1\0\0\0\0\0\0\0r_test\0{}\0"s, one_entry = "\1\0"s, terminator(8, '\0');

// A file with a single chunk: the count, the chunk's name with its null, two more zero bytes, then
// the payload. The terminator is always added, so a payload that is too short runs into it.
std::string with_chunk(const std::string& name, const std::string& payload)
{
    return header + one_entry + name + "\0\0\0"s + payload + terminator;
}

// The start of a list with one entry: the count and the two coordinates as 64-bit floats. For an
// instance the caller appends the name and its null.
std::string entry_at(double x, double y)
{
    byte_writer out;
    out.f64(x);
    out.f64(y);
    return one_entry + out.bytes();
}

struct template_folder : running_game {
    // folder has to be declared before index, whose initial value is built from it.
    std::string folder = new_test_folder(), index = folder + "/template_index.json";
    ~template_folder() { delete_folder(folder); }

    // Returns the error, or an empty string when the index was loaded.
    std::string load(const std::string& text)
    {
        write_file(index, text);
        return building_index_try_load(index).value_or("");
    }
};

}

TEST_CASE_FIXTURE(running_game, "templates: what a plan draws is read back, each thing once")
{
    // The smallest file, byte for byte: even an empty plan gets an inst chunk, with no entries in
    // it.
    CHECK(exported("template r_test 1 1") == header + one_entry + "inst\0\x20\0\0\0"s + terminator);

    transcript heard;
    read_template("r_test", "", exported(every_chunk), heard);
    // The box in column 1 of the first row stands at 16 + 8 = 24, and the way out in column 5 at 5
    // * 16 = 80. The open tiles 2 to 3 become ground cell 1, 1, and the road tiles 0 to 5, 6 to 11
    // become way cell 0, 1. The four water tiles differ because each is another corner of the
    // pool.
    CHECK(heard.lines == R"(chest_wood_box 24 14
way out 80 0
solid 64 16
solid_can_see 80 16
fence 0 1 1
fence 1 1 1
decor 1
decor 292
grid 0 2 1 0
grid 0 3 1 0
grid 1 1 1 1
ground 1 1
way 0 0 1 1
water 6 0 66
water 6 1 71
water 7 0 68
water 7 1 73
way 1 1 1 1
way 2 1 1 2
tile 4 4 776
)");

    transcript few;
    read_template("r_test", "", exported(every_chunk, export_mode::instances_only), few);
    // In this mode the tree and the named solid are instances, which the full transcript doesn't
    // show, and the chest is left out.
    CHECK(few.lines.starts_with("tree 56 14\nsolid_crismon_base_ingresso"));
    CHECK(few.lines.find("chest") == std::string::npos);

    const std::string large = exported("template r_test 200 200\narea dirt 0 0 199 199");
    // Past the range of 16 bits, so a size or position kept in two bytes would overflow here.
    CHECK(large.size() > 65535);
    CHECK(error_of(large) == "");
}

TEST_CASE_FIXTURE(running_game, "templates: a mistake in a plan names its line")
{
    for (const char* line : {"put nobody 1 1", "put controller 1 1", "put tree 9 9", "put tree 1", "area lava 0 0 1 1", "use me",
             "line road 0 0 2 2", "jump"})
        CHECK_THROWS_WITH_AS(
            read_plans("plan.txt", "template r_test 4 4\n"s + line), doctest::Contains("plan.txt:2: "), fatal_error);
    CHECK_THROWS_WITH_AS(read_plans("plan.txt", R"(group crates 2 2
place barrels 0 0
group barrels 2 2
place crates 0 0
template r_test 4 4
place crates 1 1)"),
        doctest::Contains("plan.txt:4: there is no room or group crates"), fatal_error);
}

TEST_CASE_FIXTURE(running_game, "templates: a hostile file is an error with the file's name")
{
    // Each file is paired with a part of the message it must cause. NaN is among them because it
    // fails every ordinary comparison and could slip through a range check, and 1e300 because it
    // is finite but far too large for a place. The water chunk announces 65535 entries and has
    // only the terminator behind it.
    const std::pair<std::string, const char*> cases[] = {
        {"MZ" + header.substr(2), "Building header corrupted"},
        {"MV\0\2"s + header.substr(4), "expected 1 vs. found 2"},
        {header.substr(0, 11) + "other\0{}\0\0\0"s, R"(Building name mismatch (expected "r_test" vs. found "other"))"},
        {with_chunk("tiles", "roof\0\1\0\0"s), R"(Unhandled tilemap layer name "roof")"},
        {with_chunk("tiles", "boat\0\0\0\0"s), "Unhandled tile scale 0"},
        {with_chunk("fence grid", one_entry + "\0\0\0\0\4"s), R"(Unhandled fence id "4")"},
        {with_chunk("grid", "snow\0\0\0"s), R"(Unhandled grid name "snow")"},
        {with_chunk("grid", "floor2\0\1\0\0\0\0\0\x60\0"s), "Unhandled floor kind 96"},
        {with_chunk("grid + tiles", "canal\0\0\0\0\0"s), R"(Unhandled grid+tiles name "canal")"},
        {with_chunk("music", "loud"), R"(Terminating null missing for chunk (name="music", index=0))"},
        {with_chunk("inst", entry_at(0, 0) + "nobody\0"s), R"("nobody" doesn't exist)"},
        {with_chunk("inst", entry_at(0, 0) + "map_generator\0"s), "can't be placed"},
        {with_chunk("inst", entry_at(0, 0) + "hub_cc_base\0"s), "can't be placed"},
        {with_chunk("inst", entry_at(0, 0) + "train\0"s), "can't be placed"},
        {with_chunk("inst", entry_at(0, 0) + std::string(5000, 'a') + '\0'), "too long"},
        {with_chunk("decor", entry_at(0, 0) + "\xff\xff"), "Unhandled decor id 65535"},
        {with_chunk("tele", entry_at(NAN, 0)), "out of range"},
        {with_chunk("tele", entry_at(0, 1e300)), "out of range"},
        {with_chunk("water", "\xff\xff"), "ends too early"},
    };
    for (const auto& [bytes, message] : cases) {
        const std::string error = error_of(bytes);
        CAPTURE(error);
        CHECK(error.find(message) != std::string::npos);
        CHECK(error.find("test.bin") != std::string::npos);
    }
    // A count of zero chunks is valid, and then no terminator is needed.
    CHECK(error_of(header + "\0\0"s) == "");

    const std::string whole = exported(every_chunk);
    // Every shorter beginning of the file must be refused, from the empty one to the one that
    // lacks just the last byte.
    for (std::size_t length = 0; length < whole.size(); ++length)
        REQUIRE(error_of(whole.substr(0, length)).starts_with("Building:"));
}

TEST_CASE_FIXTURE(template_folder, "templates: the index loads what it lists, and nothing outside its folder")
{
    export_templates(read_plans("plan", "template r_b 1 1\ntemplate r_a 1 1"), folder);
    building_index_load(index);
    CHECK(building_buffer("r_a"));
    // A new index replaces the old one, so r_a is forgotten although its file is still there.
    CHECK(load(R"({"building_index": {"r_b": "templates/r_b.bin"}})") == "");
    CHECK(building_buffer("r_b"));
    CHECK_FALSE(building_buffer("r_a"));

    CHECK(load("[]").starts_with("Contents of"));
    CHECK(load(R"({"building_index": []})") == R"(Member variable "building_index" is corrupted)");
    // A missing file, a folder, a full path, and a path that leaves the folder and comes back. The
    // last one names a file that exists and is still refused, because of the ".." in it.
    for (const std::string& file :
        {"gone.bin"s, "templates"s, index, "../" + folder.substr(folder.rfind('/') + 1) + "/templates/r_a.bin"})
        CHECK(load(R"({"building_index": {"r_a": ")" + file + "\"}}").starts_with("Failed to load"));
    CHECK_THROWS_AS(building_index_load(folder + "/none.json"), fatal_error);
    // The name of a template becomes part of a path, so one that climbs out of the folder is
    // refused on export too.
    CHECK_THROWS_AS(export_templates(read_plans("plan", "template ../r_a 1 1"), folder), fatal_error);
}

TEST_CASE_FIXTURE(template_folder, "templates: the check finds what would not work in the game")
{
    enter_menu();
    load(R"({"building_index": {}})");
    // The way out stands on the boards of columns 1 to 3 and the chest on those of columns 6 to 7.
    // Nothing joins them over columns 4 and 5, so the chest is out of reach. The template is also
    // 9 wide where 8 is the limit.
    export_templates(read_plans("plan", R"(
template r_i_forest_trader 9 8
interior cottage boards
area boards 1 2 3 5
area boards 6 2 7 5
put way_out 2 5
put chest_safe 7 3
template r_b_lair_ghoul 5 5
put lair_ghoul 0 2
put rock_big 1 3
)"),
        folder);
    building_index_load(index);
    std::string findings;
    for (const std::string& line : check_templates())
        findings += line + "\n";
    for (const char* expected : {"chest_safe at 7 3 can't be reached", "r_i_forest_trader: is larger than 8 x 8",
             "lair_ghoul at 0 3 has its door blocked", "r_i_mall: there is no such template"})
        CHECK_MESSAGE(findings.find(expected) != std::string::npos, std::string(expected));
}

TEST_CASE_FIXTURE(running_game, "templates: rooms bring their walls, and doors find a way through walls and furniture")
{
    const std::string rooms = R"(key h chair_dx
key c chest_safe
room cell 5 5 ward tiles
draw
#####
h....
.....
....c
end
template r_test 13 20
interior flat boards
)";
    // The rooms fill columns 1 to 5 and 7 to 11, which leaves column 6 for the wall between them.
    // The eastern door opens it at 6, 5, the middle row. The southern door would be in column 9,
    // the middle of the second room, but the corridor lies under columns 10 and 11.
    template_room plan = read_plans("plan", rooms + "place cell 1 3 e\nplace cell 7 3 mirrored s\narea lino 10 11 11 12").front();
    const grid<tile>&floors = plan.layer("indoor_floor"), &solids = plan.layer("solid_layer");
    CHECK((floors.get(6, 5) && !solids.get(6, 5)));
    CHECK((solids.get(6, 4) && plan.layer("indoor_wall_below").get(6, 4)));
    CHECK((floors.get(10, 9) && floors.get(11, 9) && !floors.get(9, 9)));  // moved to where the corridor lies

    // Both safes stood in the doorway between the rooms.
    REQUIRE(plan.things.size() == 2);
    CHECK(facts_of(plan.things[0].kind).name == "chair_dx");
    CHECK(facts_of(plan.things[1].kind).name == "chair_sx");
    // Mirrored, the chair moves from the room's first column to its last, 7 + 4 = 11, and becomes
    // the kind that faces the other way.
    CHECK(plan.things[1].at.x == 11 * 16);

    // In turn: a southern door with nothing beyond it, a room whose last column would be 13 in a
    // plan that ends at 12, two rooms without a free column between them, and an unknown name.
    for (const auto& [lines, mistake] : {std::pair{"place cell 1 3 s", "leads nowhere"}, {"place cell 9 3", "outside"},
             {"place cell 1 3\nplace cell 6 3", "no space for the wall"}, {"place hall 1 3", "no room or group"}})
        CHECK_THROWS_WITH_AS(read_plans("plan", rooms + lines), doctest::Contains(mistake), fatal_error);
}
