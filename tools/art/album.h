#pragma once
// All pictures of the game, with their rows of the tables in names/ and the functions that draw them.

#include "canvas.h"

#include <functional>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

using frame_drawing = std::function<void(canvas&, int frame)>;

struct sheet {
    std::string name, group, subject;
    int width = 0, height = 0, frame_count = 1, origin_x = 0, origin_y = 0;
    std::optional<double> animation_speed;                           // frames advanced per game frame, see `speed_in_game`
    bool precise = false;                                            // mask: the opaque pixels instead of `box`
    std::optional<std::array<int, 4>> mask, margins;                 // left, top, right, bottom; margins: of a nine-slice
    std::vector<std::pair<std::string, std::array<int, 2>>> points;  // where others are attached, from the upper left corner
    std::string same_as;                                             // shows that sprite's pictures with an origin of its own

    frame_drawing drawing;
    std::vector<canvas> frames;
    bool stand_in = false;

    // These change what the tables say about a sprite, and are called where it is drawn.
    sheet& size(int w, int h)
    {
        width = w;
        height = h;
        return *this;
    }
    sheet& count(int frames)
    {
        frame_count = frames;
        return *this;
    }
    sheet& origin(int x, int y)
    {
        origin_x = x;
        origin_y = y;
        return *this;
    }
    double speed_in_game() const;  // several frames of scenery are variants and stand still, unless somebody says that it moves
    sheet& speed(double s)
    {
        animation_speed = s;
        return *this;
    }
    sheet& box(int left, int top, int right, int bottom)
    {
        mask = {left, top, right, bottom};
        return *this;
    }
    sheet& slices(int left, int top, int right, int bottom)
    {
        margins = {left, top, right, bottom};
        return *this;
    }
    sheet& point(std::string_view what, double x, double y)
    {
        points.push_back({std::string(what), {int(x), int(y)}});
        return *this;
    }
    sheet& in(std::string_view group_name)
    {
        group = group_name;
        return *this;
    }
};

// The same drawing with an edge around it.
frame_drawing edged(frame_drawing draw, rgba edge);

class album {
public:
    // Reads the tables, and throws when there is a mistake in them.
    explicit album(const std::string& names_folder);

    // `drawing` gets an empty canvas of the sprite's size for each frame. Frames are drawn side by side on all cores, so a
    // drawing must depend on nothing but its canvas and the frame's number.
    sheet& draw(std::string_view name, frame_drawing drawing);
    // A frame for each row of a table, which has to outlive the album.
    template <typename Table, typename Draw> sheet& draw_each(std::string_view name, const Table& table, Draw draw_row)
    {
        const std::span rows(table);
        return draw(name, [=](canvas& c, int frame) { draw_row(c, rows[std::size_t(frame)]); }).count(int(rows.size()));
    }
    // Finished pictures, one a frame, set into the middle of the sprite's size; without a row in the tables the first gives
    // the size.
    sheet& draw(std::string_view name, std::vector<canvas> frames);
    sheet& draw(std::string_view name, canvas frame) { return draw(name, std::vector{std::move(frame)}); }
    // The same pictures under another name.
    sheet& same(std::string_view name, std::string_view other);

    // Draws everything; what nobody draws gets a stand-in. With a subject, only that one's pictures.
    void finish(std::string_view subject = {});

    std::string hub_plan;  // the text of content/rooms/hub.txt, from which the hub is painted
    std::string current_subject;
    const std::map<std::string, sheet, std::less<>>& sheets() const { return sheets_; }
    const sheet* find(std::string_view name) const;
    // The names of the tables that begin with `start` and have no picture yet.
    std::vector<std::string> undrawn(std::string_view start) const;

private:
    void read_table(const std::string& path);
    sheet& entry(std::string_view name);

    std::map<std::string, sheet, std::less<>> sheets_;
};

// Runs `work(i)` for every i below `count` on all cores; the first exception comes out here.
void in_parallel(std::size_t count, const std::function<void(std::size_t)>& work);
