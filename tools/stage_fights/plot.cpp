/*
 * Turns a finished fight into the text of an SVG picture. area_of finds the part of the room to
 * show, and a plot maps room places onto the picture and appends one element after another to its
 * body. Later elements cover earlier ones, so plot_fight draws the walls first, then shots,
 * grenades and ways, and the words last. The walls are read from the current room, the rest comes
 * from the story.
 */
#include "fights.h"

#include "core/find.h"
#include "engine/space/collision.h"
#include "foundation/helpers.h"
#include "world/families.h"

namespace {

using ai::action;

constexpr double margin_px = 70, picture_width = 1100, header_height = 52;

struct way_colour {
    std::string_view label, colour;
    std::vector<action> actions;
};

// The last is for all others.
// clang-format off
const way_colour way_colours[] = {
    {"cover, peek",  "#1f77d0", {action::position, action::peek, action::peek_reposition, action::combat_move, action::scatter}},
    {"goes round",   "#e08000", {action::flank, action::relocation, action::find_angle, action::interception}},
    {"pushes",       "#d01818", {action::reload_push, action::heal_push, action::flash_push, action::chase}},
    {"looks for",    "#109030", {action::investigate, action::search}},
    {"gives ground", "#9030c0", {action::withdraw, action::hit_reaction, action::panic, action::suppression_cover, action::reload,
                                 action::defensive_reposition, action::shoot_retreat, action::danger, action::prepare_advance}},
    {"at ease",      "#909090", {}},
};
// clang-format on

std::string_view colour_of(action doing)
{
    // The first row that lists the action wins. The last row lists none, so it is reached through
    // the return below.
    for (const way_colour& row : way_colours)
        if (contains(row.actions, doing))
            return row.colour;
    return std::end(way_colours)[-1].colour;
}

// Needs at least one place, since minmax has no answer for an empty list. The player's trail
// counts only when the player took part. The width before the margin is at least 1.4 times the
// height: ways 100 px wide and 200 px high give 280 / 2 + 70, a half width of 210, so an area of
// 420 by 340 px.
rectangle area_of(const fight_result& fight)
{
    std::vector<point> places = fight.kind == fight_kind::against_the_player ? fight.story.player_trail : std::vector<point>();
    for (const fighter_story& fighter : fight.story.fighters)
        for (const trail_point& step : fighter.trail)
            places.push_back(step.place);
    const auto [west, east] = std::ranges::minmax(places, {}, &point::x);
    const auto [north, south] = std::ranges::minmax(places, {}, &point::y);
    const double half_width = std::max(east.x - west.x, 1.4 * (south.y - north.y)) / 2 + margin_px,
                 middle = (west.x + east.x) / 2;
    return {middle - half_width, north.y - margin_px, middle + half_width, south.y + margin_px};
}

class plot {
public:
    explicit plot(const rectangle& area) : area_(area), scale_(picture_width / area.width()) {}

    // Joins neighbouring solid cells of a row into one rectangle: cells at 10, 12 and 14 become
    // one of length 6. The inner loop stops at a cell already found free, so the outer step past
    // it misses nothing.
    void walls(kind_id kind, std::string_view colour)
    {
        constexpr double grain = 2;
        for (double y = area_.top; y < area_.bottom; y += grain)
            for (double x = area_.left; x < area_.right; x += grain) {
                const point corner = on_picture({x, y});
                double length = 0;
                for (; x < area_.right && at_point({x + grain / 2, y + grain / 2}, kind); x += grain)
                    length += grain;
                // Rounding up closes the seams between rows. At a scale of 2.6 the rows start 5 or
                // 6 pixels apart, and each is 6 high.
                if (length > 0)
                    body_ += concat("<rect x='", corner.x, "' y='", corner.y, "' width='", std::ceil(length * scale_),
                        "' height='", std::ceil(grain * scale_), "' fill='", colour, "'/>\n");
            }
    }

    void line(point from, point to, std::string_view colour, double width)
    {
        const point a = on_picture(from), b = on_picture(to);
        body_ += concat("<line x1='", a.x, "' y1='", a.y, "' x2='", b.x, "' y2='", b.y, "' stroke='", colour, "' stroke-width='",
            width, "'/>\n");
    }

    // The place is in room coordinates, but the radius and the offset of the label are in picture
    // pixels and don't grow with the scale.
    void dot(point place, double radius, std::string_view colour, std::string_view label = "")
    {
        const point at = on_picture(place);
        body_ += concat("<circle cx='", at.x, "' cy='", at.y, "' r='", radius, "' fill='", colour, "'/>\n");
        if (!label.empty())
            text(at + point{radius + 2, -radius}, label, "black");
    }

    // Takes picture coordinates, unlike line and dot. The words go in as they are, so they mustn't
    // contain markup characters such as < or &.
    void text(point on_the_picture, std::string_view words, std::string_view colour)
    {
        body_ += concat("<text x='", on_the_picture.x, "' y='", on_the_picture.y, "' font-size='14' fill='", colour, "'>", words,
            "</text>\n");
    }

    std::string svg() const
    {
        const std::string size =
            concat("width='", picture_width, "' height='", std::ceil(header_height + area_.height() * scale_), "'");
        return concat("<svg xmlns='http://www.w3.org/2000/svg' stroke='none' ", size, ">\n<rect ", size, " fill='white'/>\n",
            body_, "</svg>\n");
    }

private:
    point on_picture(point place) const
    {
        return {std::round((place.x - area_.left) * scale_), std::round(header_height + (place.y - area_.top) * scale_)};
    }

    rectangle area_;
    double scale_;
    std::string body_;
};

void draw_way(plot& picture, const fighter_story& fighter)
{
    constexpr std::size_t stride = 3;
    const std::vector<trail_point>& trail = fighter.trail;
    if (trail.empty())
        return;
    // Draws from each third point to the next, and the last piece may be shorter: six points give
    // 0 to 3 and 3 to 5. A single point gives no line, just the dots. The colour is that of the
    // action noted at the far end of the piece.
    for (std::size_t i = 0; i + 1 < trail.size(); i += stride) {
        const trail_point& next = trail[std::min(i + stride, trail.size() - 1)];
        picture.line(trail[i].place, next.place, colour_of(next.doing), 3);
    }
    // One character is enough for a label, as the name begins with the fighter's number and a bout
    // enlists eight at most. The end dot is smaller, so a start beneath it still shows.
    picture.dot(trail.front().place, 6, fighter.side == 0 ? "#00a0a0" : "#705030", fighter.name.substr(0, 1));
    picture.dot(trail.back().place, 4, "black", fighter.name.substr(0, 1) + (fighter.fell ? " falls" : " ends"));
}

}

std::string plot_fight(const fight_result& fight)
{
    const fight_story& story = fight.story;
    plot picture(area_of(fight));
    picture.walls(family::solid_can_see, "#c4dcec");
    picture.walls(family::solid, "#585858");
    for (const fighter_story& fighter : story.fighters)
        for (const shot_line& shot : fighter.shots)
            picture.line(shot.from, shot.to, "#f4dcc8", 1);
    for (const auto& [id, blast] : story.grenades)
        picture.dot(blast, 9, "#f0d000", "grenade");
    if (fight.kind == fight_kind::against_the_player) {
        for (std::size_t i = 1; i < story.player_trail.size(); ++i)
            picture.line(story.player_trail[i - 1], story.player_trail[i], "black", 1.5);
        picture.dot(story.player_trail.front(), 6, "black", "player");
    }
    for (const fighter_story& fighter : story.fighters)
        draw_way(picture, fighter);

    picture.text({10, 20}, concat(fight.title, ", ", story.frames / frames_a_second, " s"), "black");
    double x = 10;
    for (const way_colour& row : way_colours) {
        picture.text({x, 42}, row.label, row.colour);
        x += 130;
    }
    // The names are listed downwards, the first at 60, in the order of their numbers.
    double y = 42;
    for (const fighter_story& fighter : story.fighters)
        picture.text({10, y += 18}, fighter.name, "#c06020");
    return picture.svg();
}
