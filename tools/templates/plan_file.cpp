/*
 * Turns the lines of plans into finished template rooms. A `plan_reader` walks over the lines,
 * looks up the first word of an order in a table and calls the method found there, which works on
 * the sheet of the open template. Parts, rooms and groups are just noted as ranges of lines when
 * they are met; `run` goes through such a range later, once for each use, with the reader's text
 * and line switched over to it. A sheet is finished when the next section begins or the text ends.
 * A mistake is thrown from wherever it is found and caught in `read`, which ends the reading.
 */
#include "plan_file.h"

#include "core/files.h"
#include "core/log.h"
#include "core/text.h"
#include "plan_sheet.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <deque>
#include <optional>
#include <set>
#include <tuple>

namespace {

// What a character paints out of doors. Indoors '.' and ',' are the two floors and '#' is a wall with its tiles.
// clang-format off
const std::map<char, std::string_view> outdoor_paints{
    {',', "dirt"}, {':', "paving"}, {';', "shingle"}, {'!', "fallout"}, {'~', "water"},
    {'+', "wood_fence"}, {'%', "concrete_fence"}, {'*', "wire_fence"}, {'#', "blocked"}, {'=', "railing"},
};
// clang-format on
constexpr std::string_view grounds = ".,:;!";  // what can lie under a thing

using keys = std::map<char, std::vector<std::string_view>>;

// Owns the text that the line ranges and the words point into.
struct source {
    std::string file;
    std::vector<std::string> lines;
};

// Lines are counted from 0 and `end` is one past the last, so a section without lines has `first`
// equal to `end`.
struct line_range {
    const source* text = nullptr;
    std::size_t first = 0, end = 0;
};

// A furnished room, or without walls a group of things. It has the keys of its own file, wherever it is placed.
struct piece {
    line_range lines;
    // A copy of the keys that its file knew when the piece was noted.
    keys legend;
    int columns = 0, rows = 0;
    // Empty walls are what marks a group; its floors are empty as well.
    std::string_view walls, floor, second_floor;
    bool is_being_drawn = false;
};

// Where the piece that is being drawn lies on the sheet.
struct placement {
    const piece* drawn = nullptr;
    point corner;
    bool mirrored = false, unlit = false;
};

// The word must stand at the very start of the line with a space behind it, so an indented one
// doesn't end the section above. Whatever follows a section's first line belongs to it, which is
// why keys meant for a whole file stand before its first section.
bool begins_a_section(std::string_view line)
{
    return line.starts_with("template ") || line.starts_with("part ") || line.starts_with("room ") || line.starts_with("group ");
}

class plan_reader {
public:
    plan_reader(const std::string& file, std::string_view text) : sources_{{file, split(text, "\n")}}, text_(&sources_.front()) {}

    std::vector<template_room> read()
    {
        try {
            run({text_, 0, text_->lines.size()});
            finish_template();
        } catch (const plan_mistake& mistake) {
            // When a mistake is thrown, `run` doesn't restore `text_` and `line_`, so they still
            // tell the included file, or the line inside a part, where it happened, not the line
            // that used it. Lines count from 0 inside and from 1 in the message.
            trace_error(text_->file, ":", double(line_ + 1), ": ", mistake.what());
        }
        return std::move(rooms_);
    }

private:
    // Obeys the lines of a range, then goes back to the caller's text and line. It is entered
    // again from within itself by the orders "use", "place" and "include".
    void run(line_range range)
    {
        const source* const caller = std::exchange(text_, range.text);
        const std::size_t here = line_;
        // The counter is a member because `draw` and `skip_section` move it over the lines they
        // take. They leave it on the last of these, and the loop steps to the one after.
        for (line_ = range.first; line_ < range.end; ++line_) {
            const std::string_view line = text_->lines[line_];
            // A '#' begins a remark in an order. In a drawing it is a wall, which works because
            // `draw` reads those lines itself, uncut.
            words_ = split_words(line.substr(0, line.find('#')));
            if (!words_.empty())
                obey(words_[0]);
        }
        if (caller == text_ && range.first == 0)
            return;  // a mistake that shows only when the last template is finished belongs to the file's end
        text_ = caller;
        line_ = here;
    }

    void obey(std::string_view order)
    {
        // clang-format off
        static const std::map<std::string_view, void (plan_reader::*)()> orders{
            {"template", &plan_reader::begin_template}, {"part", &plan_reader::note_part}, {"use", &plan_reader::use_part},
            {"key", &plan_reader::note_key}, {"interior", &plan_reader::choose_interior}, {"draw", &plan_reader::draw},
            {"put", &plan_reader::put}, {"row", &plan_reader::put_row}, {"scatter", &plan_reader::scatter}, {"strew", &plan_reader::scatter},
            {"area", &plan_reader::paint_area}, {"line", &plan_reader::paint_line}, {"path", &plan_reader::paint_path},
            {"carpet", &plan_reader::lay_carpet}, {"include", &plan_reader::include}, {"room", &plan_reader::note_piece},
            {"group", &plan_reader::note_piece}, {"place", &plan_reader::place_piece}, {"windows", &plan_reader::put_windows},
        };
        // clang-format on
        const auto found = orders.find(order);
        if (found == orders.end())
            throw plan_mistake("no line begins with " + std::string(order));
        (this->*found->second)();
    }

    std::string_view word(std::size_t place) const
    {
        if (place >= words_.size())
            throw plan_mistake("the line ends too early");
        return words_[place];
    }

    double number(std::size_t place) const
    {
        constexpr double largest = 1000;  // no map has so many cells
        const double read = parse_number(word(place), NAN);
        // Written with a negation so that NAN, the result for a word that is no number, fails too.
        // Numbers below zero pass: a room's back wall lies at row -1.
        if (!(std::abs(read) <= largest))
            throw plan_mistake(std::string(word(place)) + " is no number of cells");
        return read;
    }

    // Drops the fraction. The limit in `number` keeps the value well within an int.
    int whole(std::size_t place) const { return static_cast<int>(number(place)); }
    point place_at(std::size_t place) const { return {number(place), number(place + 1)}; }

    // Mirroring turns the left end into the right one, so the two are swapped back to keep left <=
    // right. Columns 2 to 4 of a mirrored piece 10 wide become 7 and 5, and the area runs from 5
    // to 7. The plan itself must name the upper left corner first.
    cell_area area_at(std::size_t place) const
    {
        const point one = on_sheet(place_at(place)), other = on_sheet(place_at(place + 2));
        const bool swapped = placed_.mirrored;
        return {int(swapped ? other.x : one.x), int(one.y), int(swapped ? one.x : other.x), int(other.y)};
    }

    // From a place in the piece being drawn to one on the sheet. The width matters when mirrored,
    // since the thing's right end becomes its left: 2 cells at column 1 of a piece 10 wide, placed
    // at column 20, start at 20 + 10 - 2 - 1 = 27.
    point on_sheet(point place, double width = 1) const
    {
        return placed_.corner + point{placed_.mirrored ? placed_.drawn->columns - width - place.x : place.x, place.y};
    }

    // What the template places itself goes down by `put` and clears furniture in its way; what a
    // piece places goes down by `furnish`, which notes it as furniture that may have to go.
    void put_thing(std::string_view what, point place)
    {
        if (!placed_.drawn)
            return sheet().put(what, place);
        if (placed_.unlit && what == "lamp")
            return;
        const std::string seen = placed_.mirrored ? plan_sheet::mirror_image(what) : std::string(what);
        sheet().furnish(seen, on_sheet(place, plan_sheet::width_of(seen)));
    }

    // Reads pairs of numbers up to the end of the line. There is at least one place in the result,
    // and a number without its partner is a mistake.
    std::vector<point> places_from(std::size_t first) const
    {
        std::vector<point> places{place_at(first)};
        for (std::size_t place = first + 2; place < words_.size(); place += 2)
            places.push_back(place_at(place));
        return places;
    }

    plan_sheet& sheet()
    {
        if (!sheet_)
            throw plan_mistake("this line belongs to no template");
        return *sheet_;
    }

    void finish_template()
    {
        if (sheet_)
            rooms_.push_back(sheet_->finish());
        sheet_.reset();
    }

    // The template before has to be finished first, as the new sheet replaces it. Its keys start
    // as a copy of the file's, so what it adds is gone with the next template.
    void begin_template()
    {
        finish_template();
        sheet_.emplace(std::string(word(1)), whole(2), whole(3));
        keys_ = file_keys_;
    }

    // The lines up to the next template, part, room or group. They run only where they are used.
    line_range skip_section()
    {
        finish_template();
        const std::size_t first = line_ + 1;
        while (line_ + 1 < text_->lines.size() && !begins_a_section(text_->lines[line_ + 1]))
            ++line_;
        // The counter now stands on the section's last line, so `run` goes on with the next
        // section. With its first line at 4 and the next section at 9, the range is 5 to 9 and the
        // counter 8.
        return {text_, first, line_ + 1};
    }

    void note_part() { parts_[word(1)] = skip_section(); }

    void note_piece()
    {
        piece noted{{}, file_keys_, whole(2), whole(3), {}, {}, {}};
        if (word(0) == "room") {
            noted.walls = word(4);
            noted.floor = word(5);
            noted.second_floor = words_.size() > 6 ? word(6) : noted.floor;
        }
        if (pieces_.contains(word(1)))
            throw plan_mistake("two rooms are called " + std::string(word(1)));
        // Runs after the words have been used, since it can throw a mistake of the template above.
        // The views in `noted` stay good because they look into the source.
        noted.lines = skip_section();
        pieces_[word(1)] = std::move(noted);
    }

    void include()
    {
        // The path counts from the folder of the including file: "plans/town.txt" with
        // "shared.txt" gives "plans/shared.txt". Without a slash the folder part is empty.
        const std::string path = text_->file.substr(0, text_->file.find_last_of('/') + 1) + std::string(word(1));
        const std::optional<std::string> text = read_file(path);
        // Just the first text may include others, so includes can't nest or go round in a circle.
        if (!text || text_ != &sources_.front())
            throw plan_mistake(path + " can't be included");
        const source& included = sources_.emplace_back(path, split(*text, "\n"));
        // The included file starts without keys for the whole file, and those it sets don't reach
        // this one. Its parts and pieces stay known and bring their own keys.
        keys own = std::exchange(file_keys_, {});
        run({&included, 0, included.lines.size()});
        file_keys_ = std::move(own);
    }

    // Lays the room if the piece has walls, notes its doors, then runs its lines with places, keys
    // and floors switched to the piece, and switches them back.
    void place_piece()
    {
        const auto found = pieces_.find(word(1));
        // A room can't be placed inside another piece, while a group can stand in a room or in
        // another group.
        if (found == pieces_.end() || (placed_.drawn && !found->second.walls.empty()) || found->second.is_being_drawn)
            throw plan_mistake("there is no room or group " + std::string(word(1)) + " to be placed here");
        piece& drawn = found->second;
        // Both words may stand anywhere in the line. They are taken out so that the words from the
        // fifth on are doors.
        const bool mirrored = std::erase(words_, "mirrored") > 0, unlit = std::erase(words_, "unlit") > 0;
        // Takes the whole width of the piece, so that a group inside a mirrored room moves to the
        // other side as one block and `corner` is still its upper left.
        const point corner = on_sheet(place_at(2), drawn.columns);
        const cell_area cells = worldgen::area_of({int(corner.x), int(corner.y)}, drawn.columns, drawn.rows);
        const auto outer = std::tuple(placed_, keys_, floor_, second_floor_);
        if (!drawn.walls.empty()) {
            sheet().lay_room(cells, drawn.walls, drawn.floor);
            floor_ = drawn.floor;
            second_floor_ = drawn.second_floor;
        }
        // Must come before the lines run, because `run` overwrites `words_`.
        for (std::size_t door = 4; door < words_.size(); ++door)
            note_door(word(door), cells, mirrored);
        // Mirroring twice cancels out: a mirrored group in a mirrored room is drawn as it was
        // written.
        placed_ = {&drawn, corner, mirrored != placed_.mirrored, unlit};
        keys_ = drawn.legend;
        drawn.is_being_drawn = true;  // groups that hold each other would never end
        run(drawn.lines);
        drawn.is_being_drawn = false;
        std::tie(placed_, keys_, floor_, second_floor_) = outer;
    }

    // A side's letter, a capital for a wide opening; then the first cell along that side, unless the door lies in its middle.
    void note_door(std::string_view door, cell_area room, bool mirrored)
    {
        constexpr int narrow = 2, wide = 5;
        const std::size_t side = std::string_view("nsweNSWE").find(door[0]);
        if (side == std::string_view::npos)
            throw plan_mistake(std::string(door) + " is no door");
        // In the order of the letters n, s, w, e. The letters mean sides of the sheet and aren't
        // swapped for a mirrored room.
        constexpr worldgen::cell outwards[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}};
        const worldgen::cell way = outwards[side % 4];
        const int width = side < 4 ? narrow : wide;
        const int length = way.row ? room.right - room.left + 1 : room.bottom - room.top + 1;
        // When the door can't lie exactly in the middle, a mirrored room rounds the other way so
        // that it stays a true mirror image. On a side of 9 a door of 2 starts at (7 + 1) / 2 = 4,
        // mirrored at 7 / 2 = 3.
        const int middle = (length - width + !(mirrored && way.row)) / 2;
        const worldgen::cell corner{way.column > 0 ? room.right : room.left, way.row > 0 ? room.bottom : room.top};
        // The number is only a wish; `place_for` chooses the final place once the rooms are all
        // laid.
        sheet().note_door({corner, way, length, width, int(parse_number(door.substr(1), middle))});
    }

    void use_part()
    {
        const auto found = parts_.find(word(1));
        // A part of the same text must have ended above this line. This also keeps a part from
        // using itself, since its end lies below its own lines.
        if (found == parts_.end() || (found->second.text == text_ && found->second.end > line_))
            throw plan_mistake("no part above is called " + std::string(word(1)));
        run(found->second);
    }

    void note_key()
    {
        if (word(1).size() != 1 || !std::isalnum(static_cast<unsigned char>(word(1)[0])))
            throw plan_mistake("a key is one letter or digit");
        // Called for its mistake alone: a key needs at least one thing, as `draw_cell` looks at
        // the first without asking.
        word(2);
        (sheet_ ? keys_ : file_keys_)[word(1)[0]].assign(words_.begin() + 2, words_.end());
    }

    void choose_interior()
    {
        sheet().set_walls(word(1));
        floor_ = word(2);
        second_floor_ = words_.size() > 3 ? word(3) : floor_;
    }

    void draw()
    {
        const bool is_room = placed_.drawn && !placed_.drawn->walls.empty();  // whose drawing begins with its back wall
        const point corner = words_.size() > 1 ? place_at(1) : point{0, is_room ? -1.0 : 0};
        // The rows are read raw from the line after the order up to "end", where the counter stays
        // for `run`.
        for (int row = static_cast<int>(corner.y); ++line_ < text_->lines.size(); ++row) {
            const std::string& line = text_->lines[line_];
            if (trim(line) == "end")
                return;
            if (placed_.drawn && (corner.x + double(line.size()) > placed_.drawn->columns || row >= placed_.drawn->rows))
                throw plan_mistake("the drawing is larger than its room");
            for (std::size_t at = 0; at < line.size(); ++at)
                draw_cell(line, at, static_cast<int>(corner.x + at), row);
        }
        throw plan_mistake("the drawing has no end");
    }

    void draw_cell(const std::string& line, std::size_t at, int column, int row)
    {
        if (!std::isalnum(static_cast<unsigned char>(line[at])))
            return paint_character(line[at], column, row);
        const auto key = keys_.find(line[at]);
        if (key == keys_.end())
            throw plan_mistake(std::string("there is no key for ") + line[at]);
        // The ground goes down before the things. A window or sign gets a wall under it, other
        // things the ground next to them.
        paint_character(plan_sheet::hangs_on_wall(key->second.front()) ? '#' : ground_beside(line, at), column, row);
        for (const std::string_view what : key->second)
            put_thing(what, {double(column), double(row)});
    }

    // A thing stands on the ground that is drawn next to it, on its left before its right.
    static char ground_beside(const std::string& line, std::size_t at)
    {
        for (const int step : {-1, 1}) {
            std::size_t beside = at;
            // Skips over neighbouring things to the nearest ground. Going left from 0 wraps to a
            // huge number, so the one comparison with the size covers both ends. In "#ab:" the 'b'
            // meets '#' on the left, which is no ground, and takes ':' from the right.
            while (beside < line.size() && std::isalnum(static_cast<unsigned char>(line[beside])))
                beside += step;
            if (beside < line.size() && grounds.find(line[beside]) != grounds.npos)
                return line[beside];
        }
        return '.';
    }

    void paint_character(char mark, int drawn_column, int drawn_row)
    {
        if (placed_.drawn && placed_.drawn->walls.empty() && mark == '.')
            return;  // a group stands on whatever lies there
        const point place = on_sheet({double(drawn_column), double(drawn_row)});
        const int column = int(place.x), row = int(place.y);
        // Asked before the outdoor paints, which give ',', '=' and '#' another meaning. Indoors a
        // railing stands on floor, so both are painted.
        if (sheet().is_interior() && (mark == '.' || mark == ',' || mark == '=')) {
            sheet().paint(mark == ',' ? second_floor_ : floor_, column, row);
            if (mark == '=')
                sheet().paint("railing", column, row);
        } else if (sheet().is_interior() && mark == '#') {
            sheet().paint("wall", column, row);
        } else if (outdoor_paints.contains(mark)) {
            sheet().paint(outdoor_paints.at(mark), column, row);
        } else if (mark != '.' && mark != ' ' && mark != '\r') {
            throw plan_mistake(std::string("nothing is drawn as ") + mark);
        }
    }

    void put()
    {
        for (const point place : places_from(2))
            put_thing(word(1), place);
    }

    void put_row()
    {
        // Starts at the first place and adds the step: count 3, start 2 4 and step 2 0 give 2 4, 4
        // 4 and 6 4.
        for (int done = 0; done < whole(2); ++done)
            put_thing(word(1), place_at(3) + place_at(5) * done);
    }

    // "strew" lets things lie on painted ground and parking too.
    void scatter() { sheet().scatter(word(1), whole(2), area_at(3), word(0) == "strew"); }
    void paint_area() { sheet().paint_area(word(1), area_at(2)); }
    void paint_path() { sheet().paint_path(word(1), number(2), places_from(3)); }
    void put_windows() { sheet().put_windows(whole(1)); }
    void lay_carpet() { sheet().carpet(word(1), area_at(2)); }

    void paint_line()
    {
        const std::vector<point> corners = places_from(2);
        for (std::size_t leg = 1; leg < corners.size(); ++leg) {
            const point from = corners[leg - 1], to = corners[leg];
            if (from.x != to.x && from.y != to.y)
                throw plan_mistake("a line runs across or down");
            // The ends are sorted because a leg may run left or up, while an area needs its upper
            // left corner first. Neighbouring legs share their corner cell.
            sheet().paint_area(word(1),
                {int(std::min(from.x, to.x)), int(std::min(from.y, to.y)), int(std::max(from.x, to.x)),
                    int(std::max(from.y, to.y))});
        }
    }

    // A deque, because adding an included file at its end leaves the earlier elements in place. In
    // a vector they could move, and `text_` and the ranges would point to nothing.
    std::deque<source> sources_;  // all views below look into these
    const source* text_;
    std::size_t line_ = 0;
    std::vector<std::string_view> words_;
    std::map<std::string_view, line_range> parts_;
    std::map<std::string_view, piece> pieces_;
    placement placed_;
    keys file_keys_, keys_;
    std::string_view floor_, second_floor_;
    std::optional<plan_sheet> sheet_;
    std::vector<template_room> rooms_;
};

}

std::vector<template_room> read_plans(const std::string& file, std::string_view text) { return plan_reader(file, text).read(); }

// Goes into the inner folders first. A file that can't be read counts as empty and gives no rooms.
std::vector<template_room> read_plan_folder(const std::string& folder)
{
    std::vector<template_room> rooms;
    const folder_list list = list_folder(folder);
    for (const std::string& inner : list.folders)
        std::ranges::move(read_plan_folder(folder + "/" + inner), std::back_inserter(rooms));
    for (const std::string& file : list.files)
        if (const std::string path = folder + "/" + file; file.ends_with(".txt"))
            std::ranges::move(read_plans(path, read_file(path).value_or("")), std::back_inserter(rooms));
    // Views into the rooms' names, which is sound because the list doesn't grow any more.
    std::set<std::string_view> names;
    for (const template_room& room : rooms)
        if (!names.insert(room.name).second)
            trace_error("Two plans are named \"", room.name, "\"");
    return rooms;
}
