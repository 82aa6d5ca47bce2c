#include "plan_file.h"

#include "core/files.h"
#include "core/log.h"
#include "core/text.h"
#include "plan_sheet.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <optional>
#include <set>

namespace {

// What a character paints out of doors. Indoors '.' and ',' are the two floors and '#' is a wall with its tiles.
// clang-format off
const std::map<char, std::string_view> outdoor_paints{
    {',', "dirt"}, {':', "paving"}, {';', "shingle"}, {'!', "fallout"}, {'~', "water"},
    {'+', "wood_fence"}, {'%', "concrete_fence"}, {'*', "wire_fence"}, {'#', "blocked"}, {'=', "railing"},
};
// clang-format on
constexpr std::string_view grounds = ".,:;!";  // what can lie under a thing

struct line_range {
    std::size_t first = 0, end = 0;
};

class plan_reader {
public:
    plan_reader(const std::string& file, std::string_view text) : file_(file), lines_(split(text, "\n")) {}

    std::vector<template_room> read()
    {
        try {
            run({0, lines_.size()});
            finish_template();
        } catch (const plan_mistake& mistake) {
            trace_error(file_, ":", double(line_ + 1), ": ", mistake.what());
        }
        return std::move(rooms_);
    }

private:
    using keys = std::map<char, std::vector<std::string_view>>;

    void run(line_range range)
    {
        for (line_ = range.first; line_ < range.end; ++line_) {
            words_ = split_words(std::string_view(lines_[line_]).substr(0, lines_[line_].find('#')));
            if (!words_.empty())
                obey(words_[0]);
        }
    }

    void obey(std::string_view order)
    {
        // clang-format off
        static const std::map<std::string_view, void (plan_reader::*)()> orders{
            {"template", &plan_reader::begin_template}, {"part", &plan_reader::note_part}, {"use", &plan_reader::use_part},
            {"key", &plan_reader::note_key}, {"interior", &plan_reader::choose_interior}, {"draw", &plan_reader::draw},
            {"put", &plan_reader::put}, {"row", &plan_reader::put_row}, {"scatter", &plan_reader::scatter},
            {"area", &plan_reader::paint_area}, {"line", &plan_reader::paint_line}, {"path", &plan_reader::paint_path},
            {"carpet", &plan_reader::lay_carpet},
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
        if (!(std::abs(read) <= largest))
            throw plan_mistake(std::string(word(place)) + " is no number of cells");
        return read;
    }

    int whole(std::size_t place) const { return static_cast<int>(number(place)); }
    point place_at(std::size_t place) const { return {number(place), number(place + 1)}; }
    cell_area area_at(std::size_t place) const { return {whole(place), whole(place + 1), whole(place + 2), whole(place + 3)}; }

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

    void begin_template()
    {
        finish_template();
        sheet_.emplace(std::string(word(1)), whole(2), whole(3));
        keys_ = file_keys_;
    }

    // A part runs up to the next part or template, and only where it is used.
    void note_part()
    {
        finish_template();
        line_range& part = parts_[word(1)];
        part.first = line_ + 1;
        while (
            line_ + 1 < lines_.size() && !lines_[line_ + 1].starts_with("template ") && !lines_[line_ + 1].starts_with("part "))
            ++line_;
        part.end = line_ + 1;
    }

    void use_part()
    {
        const auto found = parts_.find(word(1));
        const std::size_t here = line_;
        if (found == parts_.end() || found->second.end > here)
            throw plan_mistake("no part above is called " + std::string(word(1)));
        run(found->second);
        line_ = here;
    }

    void note_key()
    {
        if (word(1).size() != 1 || !std::isalnum(static_cast<unsigned char>(word(1)[0])))
            throw plan_mistake("a key is one letter or digit");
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
        const point corner = words_.size() > 1 ? place_at(1) : point{};
        for (int row = static_cast<int>(corner.y); ++line_ < lines_.size(); ++row) {
            const std::string& line = lines_[line_];
            if (trim(line) == "end")
                return;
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
        paint_character(plan_sheet::hangs_on_wall(key->second.front()) ? '#' : ground_beside(line, at), column, row);
        for (const std::string_view what : key->second)
            sheet().put(what, {double(column), double(row)});
    }

    // A thing stands on the ground that is drawn next to it, on its left before its right.
    static char ground_beside(const std::string& line, std::size_t at)
    {
        for (const int step : {-1, 1}) {
            std::size_t beside = at;
            while (beside < line.size() && std::isalnum(static_cast<unsigned char>(line[beside])))
                beside += step;
            if (beside < line.size() && grounds.find(line[beside]) != grounds.npos)
                return line[beside];
        }
        return '.';
    }

    void paint_character(char mark, int column, int row)
    {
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
            sheet().put(word(1), place);
    }

    void put_row()
    {
        for (int done = 0; done < whole(2); ++done)
            sheet().put(word(1), place_at(3) + place_at(5) * done);
    }

    void scatter() { sheet().scatter(word(1), whole(2), area_at(3)); }
    void paint_area() { sheet().paint_area(word(1), area_at(2)); }
    void paint_path() { sheet().paint_path(word(1), number(2), places_from(3)); }
    void lay_carpet() { sheet().carpet(word(1), area_at(2)); }

    void paint_line()
    {
        const std::vector<point> corners = places_from(2);
        for (std::size_t leg = 1; leg < corners.size(); ++leg) {
            const point from = corners[leg - 1], to = corners[leg];
            if (from.x != to.x && from.y != to.y)
                throw plan_mistake("a line runs across or down");
            sheet().paint_area(word(1),
                {int(std::min(from.x, to.x)), int(std::min(from.y, to.y)), int(std::max(from.x, to.x)),
                    int(std::max(from.y, to.y))});
        }
    }

    const std::string& file_;
    const std::vector<std::string> lines_;  // all views below look into these
    std::size_t line_ = 0;
    std::vector<std::string_view> words_;
    std::map<std::string_view, line_range> parts_;
    keys file_keys_, keys_;
    std::string_view floor_, second_floor_;
    std::optional<plan_sheet> sheet_;
    std::vector<template_room> rooms_;
};

}

std::vector<template_room> read_plans(const std::string& file, std::string_view text) { return plan_reader(file, text).read(); }

std::vector<template_room> read_plan_folder(const std::string& folder)
{
    std::vector<template_room> rooms;
    const folder_list list = list_folder(folder);
    for (const std::string& inner : list.folders)
        std::ranges::move(read_plan_folder(folder + "/" + inner), std::back_inserter(rooms));
    for (const std::string& file : list.files)
        if (const std::string path = folder + "/" + file; file.ends_with(".txt"))
            std::ranges::move(read_plans(path, read_file(path).value_or("")), std::back_inserter(rooms));
    std::set<std::string_view> names;
    for (const template_room& room : rooms)
        if (!names.insert(room.name).second)
            trace_error("Two plans are named \"", room.name, "\"");
    return rooms;
}
