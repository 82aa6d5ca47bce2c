/*
 * Reads every building template and reports what a player couldn't reach in it and what the game's
 * tables don't know. A template_content collects what the reader calls out, a walk floods a fine
 * grid from the ways in, and template_check questions both. The contents of all templates stay in
 * contents_, since interiors, building sites and the quest check look across the whole set; they
 * must come after the loop that fills it.
 */
#include "template_check.h"

#include "flood_fill.h"
#include "quest_check.h"
#include "world/families.h"
#include "world/gamedata.h"
#include "world/kind_register.h"
#include "worldgen/objects/decor.h"
#include "worldgen/steps/cells.h"
#include "worldgen/tables/area_table.h"
#include "worldgen/tables/building_table.h"
#include "worldgen/templates/stamp_objects.h"
#include "worldgen/templates/template_format.h"
#include "worldgen/templates/template_index.h"

#include <algorithm>
#include <map>

using namespace worldgen;

namespace {

constinit kind_ref paired_entrance{"indoor_specific_parent"}, arrival_by_scene{"quest_outer_deity_teleport_position"};

struct found_thing {
    kind_id kind;
    point at;
    // Stays 0 for whatever doesn't come in through on_decor.
    int decor_id = 0;
};

struct template_content : template_listener {
    std::vector<found_thing> things;
    std::vector<point> ways_out;
    std::vector<cell> obstacles;  // fences and water
    int columns = 0, rows = 0;    // as far as anything reaches
    bool has_floor = false, has_ground = false, has_layout = false;

    void reach(cell c)
    {
        // The size is one past the farthest cell: a thing in cell 4, 2 makes at least 5 columns
        // and 3 rows.
        columns = std::max(columns, c.column + 1);
        rows = std::max(rows, c.row + 1);
    }
    void note_ground(int column, int row)
    {
        has_ground = true;
        reach({column, row});
    }
    void note_obstacle(int column, int row)
    {
        note_ground(column, row);
        obstacles.push_back({column, row});
    }

    void on_instance(kind_id kind, point at) override
    {
        things.push_back({kind, at});
        reach(cell_at(at));
    }
    void on_decor(int id, point at) override
    {
        things.push_back({decor_obj(id), at, id});
        const sprite_facts& picture = sprite_info(decor_sprite(id));
        // With an origin right of the left edge, just the cell of the position counts. Otherwise
        // the far corner of the picture does: 64 x 48 pixels with origin y 16, placed at 32, 32,
        // reach pixel 95, 63 and so cell 5, 3. The - 1 keeps a picture that ends on a cell's
        // border out of the next cell.
        reach(cell_at(picture.origin.x > 0 ? at : at + point{picture.width - 1.0, picture.height - picture.origin.y - 1}));
    }
    void on_way_out(point at) override { ways_out.push_back(at); }
    void on_tile(template_layer layer, int, int column, int row, tile) override
    {
        has_floor = has_floor || layer == template_layer::indoor_floor;
        note_ground(column, row);
    }
    void on_fence(int column, int row, int) override { note_obstacle(column, row); }
    void on_water(int column, int row, tile) override { note_obstacle(column, row); }
    void on_grid_cell(template_grid, int column, int row, int) override { note_ground(column, row); }
    // Leaves the size alone, so fitted() doesn't measure roads and the like.
    void on_way(template_way, int, int, int, tile) override { has_layout = true; }
    void on_ground(int, int, bool) override { has_layout = true; }
};

rectangle box_of(const found_thing& one)
{
    const kind_facts& facts = facts_of(one.kind);
    const sprite_id mask = facts.mask ? facts.mask : facts.sprite;
    // Steps back from the origin to the picture's corner, to which the box is relative: at 40, 40
    // with origin 8, 16 and a box from 2, 10, the result begins at 34, 34.
    const point corner = one.at - sprite_info(mask).origin;
    const rectangle& box = sprite_box(mask);
    return {corner.x + box.left, corner.y + box.top, corner.x + box.right, corner.y + box.bottom};
}

rectangle cell_box(point corner) { return {corner.x, corner.y, corner.x + tile_size, corner.y + tile_size}; }

// Where a player can stand who comes from the template's ways in, or from outside when it has no walls. Doors count as open.
class walk {
public:
    // Obstacles must be blocked before anything spreads, since the flood stops at them and its
    // marks aren't taken back. The rim lets it run around the template: 10 columns make 80 places,
    // and 48 more for the rim on both sides.
    walk(const template_content& content, bool is_open)
        : places_(content.columns * tile_size / step + 2 * rim, content.rows * tile_size / step + 2 * rim, unseen, blocked)
    {
        for (const found_thing& one : content.things)
            if ((is_a(one.kind, family::solid) || is_a(one.kind, family::solid_can_see)) && !opens(one, content))
                block(box_of(one));
        for (const cell obstacle : content.obstacles)
            block(cell_box(obstacle.corner()));
        if (is_open)
            spread({});
        for (const point way : content.ways_out)
            spread(place_of(way + point{8, 5}));
        for (const found_thing& one : content.things)
            if (is_a(one.kind, paired_entrance) || is_a(one.kind, arrival_by_scene))
                spread(place_of(one.at + point{8, 8}));
    }

    bool gets_outside() const { return places_.get(0, 0) == reached; }
    // True if a reached place lies in the square around the point. Walls between the two aren't
    // considered, so the far side of a counter can count as near.
    bool comes_within(double pixels, point at) const
    {
        const cell from = place_of(at - point{pixels, pixels}), to = place_of(at + point{pixels, pixels});
        return places_.holds(from.column, from.row, to.column, to.row, reached);
    }

private:
    enum mark : char { unseen, blocked, reached };
    static constexpr int step = 2, rim = 24;  // pixels of a place; places around the template
    static constexpr double half_a_player = 5, down_to_the_feet = 7;

    // Pixel 8, 5 becomes place 4 + 24, 2 + 24. The shift gives a place to positions up to 48
    // pixels left of or above the template.
    static cell place_of(point at) { return cell_at(at, step) + cell{rim, rim}; }

    static bool opens(const found_thing& solid, const template_content& content)
    {
        if (facts_of(solid.kind).name.starts_with("npp_door") || facts_of(solid.kind).name == "barrier_outpost")
            return true;
        // A plain solid on the very spot of a door belongs to that door and can be passed. Kinds
        // derived from solid don't qualify.
        return solid.kind == family::solid && std::ranges::any_of(content.things, [&](const found_thing& door) {
            return door.at == solid.at && is_a(door.kind, family::door_parent);
        });
    }

    void block(const rectangle& box)
    {
        // Without this, a mask with no width would still become an obstacle once it is grown
        // below.
        if (box.width() <= 0)
            return;
        // Grows the box by the player's size, so that the flood can treat the player as a point.
        // For a box from 16 to 32 both ways, the blocked corners are places 30, 29 and 42, 42: 13
        // / 2 gives 6, 11 / 2 gives 5 and 36 / 2 gives 18, each plus the rim of 24.
        const cell from = place_of({box.left - half_a_player + step, box.top - down_to_the_feet + step});
        const cell to = place_of({box.right + half_a_player - 1, box.bottom + half_a_player - 1});
        places_.fill(from.column, from.row, to.column, to.row, blocked);
    }

    void spread(cell start) { flood_fill(places_, {start}, unseen, reached); }

    grid<mark> places_;
};

// Its outer walls are those of the template that holds its stamp object.
bool stands_inside_another(const std::string& name)
{
    // Rows with an indoor_w other than 0 don't count, even if they name the template.
    return std::ranges::any_of(stamp_rows(), [&](const stamp_row& row) {
        const std::vector<std::string> names = row.array_room();
        return row.indoor_w == 0 && std::ranges::find(names, name) != names.end();
    });
}

class template_check {
public:
    std::vector<std::string> run()
    {
        for (const auto& [name, file] : building_filename_dict()) {
            read_template(name, file, *building_buffer(name), contents_[name]);
            check_inside(name, contents_[name]);
        }
        check_interiors();
        check_sites();
        text_set placed;
        for (const auto& [name, content] : contents_)
            for (const found_thing& one : content.things)
                placed.insert(facts_of(one.kind).name);
        std::ranges::copy(check_quests(placed), std::back_inserter(findings_));
        return findings_;
    }

private:
    void report(std::string_view name, const std::string& what) { findings_.push_back(std::string(name) + ": " + what); }
    void report(std::string_view name, const found_thing& one, const std::string& what)
    {
        const cell at = cell_at(one.at);
        report(name, facts_of(one.kind).name + " at " + std::to_string(at.column) + " " + std::to_string(at.row) + " " + what);
    }

    void check_inside(const std::string& name, const template_content& content)
    {
        const bool is_open = !content.has_floor || stands_inside_another(name);
        const walk player(content, is_open);
        // In an open template the flood starts outside anyway, so gaps are looked for in closed
        // ones alone.
        if (!is_open && player.gets_outside())
            report(name, "its walls have a gap");
        // The walk started from this same place, so it is unreached when something blocks it.
        for (const point way : content.ways_out)
            if (!player.comes_within(0, way + point{8, 5}))
                report(name, "the player arrives inside something");
        if ((name.starts_with("r_base_") || name == "r_i_cc_bunker") && (content.has_ground || content.has_layout))
            report(name, "the hub takes nothing but things");
        for (const found_thing& one : content.things) {
            check_record(name, one);
            check_reach(name, one, player);
            // The same pairing as in opens(). The two must stay alike, or a door could pass here
            // and still block the walk.
            const auto blocks_it = [&](const found_thing& other) { return other.kind == family::solid && other.at == one.at; };
            if (is_a(one.kind, family::door_parent) && std::ranges::none_of(content.things, blocks_it))
                report(name, one, "stands on no solid");
        }
    }

    void check_record(const std::string& name, const found_thing& one)
    {
        const std::string_view id = record_of(one.kind);
        // A kind without a record id passes; one with an id must be in the table of its family.
        for (const auto& [head, usage] : {std::pair(family::npc_parent, "npc"), std::pair(family::chest_general, "chests")})
            if (is_a(one.kind, head) && !id.empty() && !gamedata(usage).records->has(key(id)))
                report(name, one, "has no record \"" + std::string(id) + "\"");
    }

    void check_reach(const std::string& name, const found_thing& one, const walk& player)
    {
        constexpr double within_reach = 12, within_a_step = 3;
        const std::string& kind = facts_of(one.kind).name;
        // A building is judged by its doors alone, and entrances left empty are skipped.
        if (const building_def* building = find_building(one.decor_id)) {
            for (const std::optional<point> door : building->entrances)
                if (door && !player.comes_within(within_a_step, one.at + *door + point{8, 6}))
                    report(name, one, "has its door blocked");
        } else if (is_a(one.kind, family::npc_parent) || kind.starts_with("enemy_spawner") || is_a(one.kind, paired_entrance)) {
            // In the hub, traders stand still behind counters, and the player talks to them from the other side.
            const double near = name == "r_i_cc_bunker" ? within_reach : within_a_step;
            // A paired entrance is measured from the middle of its cell, where the walk also
            // starts; an NPC or spawner from its own position.
            if (!player.comes_within(near, one.at + (is_a(one.kind, paired_entrance) ? point{8, 8} : point{})))
                report(name, one, "is walled in");
        } else if (is_a(one.kind, family::chest_general) || kind.starts_with("spawner_") || kind.starts_with("dcm_")
            || (kind.starts_with("quest_") && !is_a(one.kind, family::decor_parent))) {
            // The wider reach lets a thing count as reached even if it blocks the place it stands
            // on.
            if (!player.comes_within(within_reach, one.at))
                report(name, one, "can't be reached");
        }
    }

    // Null, and a finding, when there is none of that name.
    const template_content* fitted(std::string_view name, int columns, int rows)
    {
        const auto found = contents_.find(name);
        if (found == contents_.end()) {
            report(name, "there is no such template");
            return nullptr;
        }
        // A width of 0 switches off both limits, the one on rows too. A template that is too large
        // is still returned, so that callers can go on to their own test.
        if (columns > 0 && (found->second.columns > columns || found->second.rows > rows))
            report(name, "is larger than " + std::to_string(columns) + " x " + std::to_string(rows));
        return &found->second;
    }

    void check_interiors()
    {
        for (const building_def& building : building_rows()) {
            // A copy, so that the later interior can be added without touching the table.
            std::vector<std::string_view> names = building.b_list;
            if (!building.later_interior.empty())
                names.push_back(building.later_interior);
            for (const std::string_view name : names)
                if (const template_content* content = fitted(name, building.b_width, building.b_height);
                    content && content->ways_out.empty())
                    report(name, "has no way out");
        }
        // The result is dropped: these rooms have to exist and fit, but no way out is asked of
        // them.
        for (const stamp_row& row : stamp_rows())
            for (const std::string& name : row.array_room())
                fitted(name, row.indoor_w, row.indoor_h);
    }

    void check_sites()
    {
        // Relies on the order of area_id from forest to prologue; numbers without a map are
        // skipped.
        for (int area = int(area_id::forest); area <= int(area_id::prologue); ++area) {
            if (!map_exists(area_id(area)))
                continue;
            for (const area_def::building& site : area_data(area_id(area)).buildings)
                for (const std::string_view name : site.list)
                    if (const template_content* content = fitted(name, site.w, site.h); content && content->has_layout)
                        report(name, "roads, rails and rock belong into layouts");
        }
    }

    // std::less<> lets fitted() look up a string_view without making a string of it.
    std::map<std::string, template_content, std::less<>> contents_;
    std::vector<std::string> findings_;
};

}

std::vector<std::string> check_templates() { return template_check().run(); }
