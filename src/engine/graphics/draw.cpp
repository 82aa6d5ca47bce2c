/*
 * Turns sprites, surfaces and parts of them into textured quads for the drawing queue. A call
 * looks up its picture, works out four corners and the matching part of the texture page, notes
 * the draw when a recording runs, and hands both to put_picture. There a shader's contour may
 * widen them, what lies outside the view is dropped, and the rest becomes four vertices. Upright
 * sprites without a shader or a recording take a shorter way, and draw_quad serves callers with
 * corners and a texture of their own. Nothing is kept here between calls: opacity, depth and
 * shader come from drawing() and the view from current_canvas(), so a change to either counts only
 * for later calls.
 */
#include "engine/graphics/draw.h"

#include "engine/graphics/graphics.h"
#include "engine/graphics/recording.h"
#include "engine/world/rooms.h"

namespace {

// A picture as it can be drawn: a frame of a sprite or a surface.
struct picture {
    // A reference into the store of sprites or surfaces, so a picture has to be used up before
    // that store changes.
    const page_place& place;
    double width = 0, height = 0;
    // In unscaled pixels from the top left of the picture, like width and height.
    point origin;
    std::string_view name;
    // Frame and kind don't affect what is drawn; they are passed on to a recording.
    double frame = 0;
    drawn::what kind = drawn::what::sprite;
    const rectangle* filled = nullptr;  // see sprite_picture
};

picture picture_of(sprite_id sprite, double frame)
{
    // These names stand for the references inside the returned value, so the place put into the
    // picture outlives this function.
    const auto& [facts, place, filled] = find_picture(sprite, frame);
    return {place, double(facts.width), double(facts.height), facts.origin, facts.name, frame, drawn::what::sprite, filled};
}

picture picture_of(surface_id surface)
{
    // Origin zero puts the top-left corner on the point. `filled` stays null, so a surface is
    // never trimmed to its opaque pixels.
    return {find_surface_place(surface), double(surface_width(surface)), double(surface_height(surface)), {}, "surface", 0,
        drawn::what::surface};
}

// Corners of a rectangle given relative to a point and turned about it.
corner_points place_corners(point at, double left, double top, double right, double bottom, double angle)
{
    // Gives the same corners as the turn below, without the sine and cosine.
    if (angle == 0)
        return {{at + point{left, top}, at + point{right, top}, at + point{right, bottom}, at + point{left, bottom}}};
    const double c = std::cos(angle * degrees_to_radians), s = std::sin(angle * degrees_to_radians);
    // Angles are in degrees and turn counter-clockwise on the screen, where y grows downwards: at
    // 90, a corner 10 to the right of the point ends up 10 above it.
    const auto turn = [&](double dx, double dy) { return point{at.x + dx * c + dy * s, at.y - dx * s + dy * c}; };
    return {turn(left, top), turn(right, top), turn(right, bottom), turn(left, bottom)};
}

// Looks at all four corners, because turning or a negative scale can make any of them the leftmost
// or topmost.
rectangle bounds_of(const corner_points& c)
{
    return {std::min({c[0].x, c[1].x, c[2].x, c[3].x}), std::min({c[0].y, c[1].y, c[2].y, c[3].y}),
        std::max({c[0].x, c[1].x, c[2].x, c[3].x}), std::max({c[0].y, c[1].y, c[2].y, c[3].y})};
}

// Errs on the side of drawing: it compares the upright box around the corners, so a turned picture
// may pass although only its box touches the view. Touching edges count as seen.
bool can_be_seen(const corner_points& c)
{
    const rectangle& view = current_canvas().view;
    const rectangle area = bounds_of(c);
    return area.left <= view.right && area.right >= view.left && area.top <= view.bottom && area.bottom >= view.top;
}

// Makes room for what a shader draws around the picture.
void widen(corner_points& corners, rectangle& part, const page_place& place, double texels)
{
    // The size of the part in texels. An empty part has no scale to derive the border from and
    // would divide by zero below.
    const double columns = part.width() / place.texel_width, rows = part.height() / place.texel_height;
    if (columns == 0 || rows == 0)
        return;
    // One border's width along each edge of the quad, so it follows scaling and turning. With 16
    // texels across and a border of 2, each side moves out by 2/16 of the top edge.
    const point right = (corners[1] - corners[0]) * (texels / columns), down = (corners[3] - corners[0]) * (texels / rows);
    corners = {corners[0] - right - down, corners[1] + right - down, corners[2] + right + down, corners[3] - right + down};
    // The texture part grows by the same number of texels as the corners, which keeps the picture
    // itself in place and at its size.
    part = {part.left - texels * place.texel_width, part.top - texels * place.texel_height,
        part.right + texels * place.texel_width, part.bottom + texels * place.texel_height};
}

// Corners and texture part belong together by index: corner 0 gets the part's left and top
// wherever it lies. A picture is therefore mirrored by swapping its corners or the sides of its
// part.
void put(texture_id page, const corner_points& corners, const rectangle& part, const std::array<std::uint32_t, 4>& colours)
{
    // The four colours combined with AND give all ones only if each is opaque white, the one case
    // in which the quad may count as untinted.
    quad_vertex* v = queue_quad(page, (colours[0] & colours[1] & colours[2] & colours[3]) != ~0u);
    const float z = float(drawing().depth);
    const float u1 = float(part.left), v1 = float(part.top), u2 = float(part.right), v2 = float(part.bottom);
    const auto x = [&](int corner) { return float(corners[corner].x + off_the_edge); };
    const auto y = [&](int corner) { return float(corners[corner].y + off_the_edge); };
    v[0] = {x(0), y(0), z, u1, v1, colours[0]};
    v[1] = {x(1), y(1), z, u2, v1, colours[1]};
    v[2] = {x(2), y(2), z, u2, v2, colours[2]};
    v[3] = {x(3), y(3), z, u1, v2, colours[3]};
}

void put_picture(const picture& what, corner_points corners, rectangle part, const std::array<std::uint32_t, 4>& colours)
{
    // A texel width of 0 marks a place with nothing to draw. It must be caught before widen(),
    // which divides by it.
    if (!what.place.texel_width)
        return;
    // The order matters. The shader is told the part before it is widened, so it knows where the
    // frame ends, and visibility is tested on the widened corners, so a contour still shows when
    // only it reaches into the view.
    if (const double contour = drawing().shader ? shader_contour() : 0) {
        set_frame_part(part);
        widen(corners, part, what.place, contour);
    }
    if (can_be_seen(corners))
        put(what.place.page, corners, part, colours);
}

void put_picture(const picture& what, const corner_points& corners, const rectangle& part, colour tint, double alpha)
{
    const std::uint32_t c = vertex_colour(tint, alpha);
    put_picture(what, corners, part, {c, c, c, c});
}

// Callers note a draw before the view is tested, so a recording also holds pictures outside the
// view. The bounds are those without a shader's contour.
void note(const picture& what, point position, const corner_points& corners, colour tint, double alpha)
{
    if (recording())
        record_draw({what.kind, std::string(what.name), what.frame, position, bounds_of(corners), tint, alpha});
}

// The quick way for most sprites: those without an angle or a shader.
void draw_upright(const page_place& place, double x1, double y1, double x2, double y2, colour tint, double alpha)
{
    if (!place.texel_width)
        return;
    // A negative scale puts x1 to the right of x2, hence min and max. The test comes before
    // queue_quad, since a quad once queued has to be filled in.
    const rectangle& view = current_canvas().view;
    if (std::min(x1, x2) > view.right || std::max(x1, x2) < view.left || std::min(y1, y2) > view.bottom
        || std::max(y1, y2) < view.top)
        return;
    const std::uint32_t c = vertex_colour(tint, alpha);
    quad_vertex* v = queue_quad(place.page, c != ~0u);
    const float z = float(drawing().depth);
    const float left = float(x1 + off_the_edge), top = float(y1 + off_the_edge);
    const float right = float(x2 + off_the_edge), bottom = float(y2 + off_the_edge);
    const rectangle& part = place.part;
    const float u1 = float(part.left), v1 = float(part.top), u2 = float(part.right), v2 = float(part.bottom);
    v[0] = {left, top, z, u1, v1, c};
    v[1] = {right, top, z, u2, v1, c};
    v[2] = {right, bottom, z, u2, v2, c};
    v[3] = {left, bottom, z, u1, v2, c};
}

// The part of the texture that shows (left, top, right, bottom) of the picture, in its pixels.
rectangle part_of(const picture& what, double left, double top, double right, double bottom)
{
    // Counts from the picture's own corner on the page. With the part starting at 0.25 and texels
    // 1/1024 wide, column 16 lies at 0.25 + 16/1024 = 0.265625.
    const page_place& p = what.place;
    return {p.part.left + left * p.texel_width, p.part.top + top * p.texel_height, p.part.left + right * p.texel_width,
        p.part.top + bottom * p.texel_height};
}

// Where depth is written, clear pixels are left out. So the shader needn't look at those around a picture, which are most of a
// young tree's.
bool leaves_out_clear_pixels(const picture& what) { return drawing().depth_write && what.filled; }

// Measures each edge from the origin before scaling. For a picture 32 wide with its origin at 16
// and a scale of -1, the left edge lands 16 to the right of the point and the right edge 16 to the
// left: mirrored about the origin.
void draw_whole(const picture& what, point at, double x_scale, double y_scale, double angle, colour tint, double alpha)
{
    const auto corners_of = [&](const rectangle& part) {
        const auto [left, top, right, bottom] = part;
        return place_corners(at, (left - what.origin.x) * x_scale, (top - what.origin.y) * y_scale,
            (right - what.origin.x) * x_scale, (bottom - what.origin.y) * y_scale, angle);
    };
    const corner_points corners = corners_of({0, 0, what.width, what.height});
    // Notes the whole picture even when only its filled part is drawn, so the recorded bounds
    // don't depend on whether the page has been read.
    note(what, at, corners, tint, alpha);
    if (!leaves_out_clear_pixels(what))
        return put_picture(what, corners, what.place.part, tint, alpha);
    // Corners and texture part are both cut to the same rectangle, so what remains stays exactly
    // where the whole picture would show it.
    const auto [left, top, right, bottom] = *what.filled;
    put_picture(what, corners_of(*what.filled), part_of(what, left, top, right, bottom), tint, alpha);
}

void draw_part(const picture& what, double left, double top, double width, double height, point at, double x_scale,
    double y_scale, double angle, const corner_colours& tints, double alpha)
{
    // Requests are clipped to the picture, or to its filled pixels where clear ones are left out.
    const rectangle all = leaves_out_clear_pixels(what) ? *what.filled : rectangle{0, 0, what.width, what.height};
    const double right = std::min(left + width, all.right), bottom = std::min(top + height, all.bottom);
    const double cut_left = std::max(left, all.left), cut_top = std::max(top, all.top);
    // Nothing is left after clipping, so nothing is drawn or noted.
    if (cut_left >= right || cut_top >= bottom)
        return;
    // What was cut off on the left or top still counts as distance from the point. Asking for 16
    // columns from -4 leaves columns 0 to 12, drawn from 4 to 16 beside the point at scale 1.
    const corner_points corners = place_corners(
        at, (cut_left - left) * x_scale, (cut_top - top) * y_scale, (right - left) * x_scale, (bottom - top) * y_scale, angle);
    note(what, at, corners, tints[0], alpha);
    // The four tints sit on the corners of the clipped part, so a gradient spans what is left of
    // it.
    put_picture(what, corners, part_of(what, cut_left, cut_top, right, bottom),
        {vertex_colour(tints[0], alpha), vertex_colour(tints[1], alpha), vertex_colour(tints[2], alpha),
            vertex_colour(tints[3], alpha)});
}

// Draws a sprite whose borders keep their size; the rest is stretched. When the area is too small, the
// borders shrink in proportion.
void draw_slices(const picture& what, const sprite_facts& facts, const rectangle& area, colour tint, double alpha)
{
    const auto cuts = [](double size, double first, double last, double target, std::array<double, 4>& from,
                          std::array<double, 4>& to) {
        // Two borders of 10 in a target of 10 shrink by half, giving cuts at 0, 5, 5 and 10. In a
        // target of 100 they keep their size, with cuts at 0, 10, 90 and 100. The lower limit of 1
        // avoids dividing by zero without borders.
        const double shrink = std::min(1.0, target / std::max(first + last, 1.0));
        from = {0, first, size - last, size};
        to = {0, first * shrink, target - last * shrink, target};
    };
    std::array<double, 4> from_x, from_y, to_x, to_y;
    cuts(what.width, facts.slice_left, facts.slice_right, area.width(), from_x, to_x);
    cuts(what.height, facts.slice_top, facts.slice_bottom, area.height(), from_y, to_y);
    // Slices without any extent are skipped, such as missing borders or a middle that the borders
    // have used up.
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            if (to_x[column] < to_x[column + 1] && to_y[row] < to_y[row + 1])
                put_picture(what,
                    place_corners({area.left, area.top}, to_x[column], to_y[row], to_x[column + 1], to_y[row + 1], 0),
                    part_of(what, from_x[column], from_y[row], from_x[column + 1], from_y[row + 1]), tint, alpha);
}

// A negative width or height mirrors the picture to the other side of the point.
void draw_stretched(const picture& what, double x, double y, double width, double height, colour tint, double alpha)
{
    const corner_points corners = place_corners({x, y}, 0, 0, width, height, 0);
    note(what, {x, y}, corners, tint, alpha);
    put_picture(what, corners, what.place.part, tint, alpha);
}

}

rectangle visible_area() { return current_canvas().view.grown(current_canvas().overhang); }

std::uint32_t vertex_colour(colour tint, double alpha)
{
    const draw_state& now = drawing();
    const bool adds = now.blending == blending::additive && !now.shader;
    // The opacity in steps of 1/255, rounded and held in range; 0.5 becomes 128. share_seen is
    // applied here, so it also fades draws that bring their own alpha.
    const auto share = std::uint32_t(std::clamp(alpha * now.share_seen, 0.0, 1.0) * 255 + 0.5);
    if (share == 255)
        return (tint & 0xffffff) | (adds ? 0 : 0xff000000u);
    // Multiplies by share / 255 with rounding but no division, as 257/65536 is very nearly 1/255.
    // Channel 200 at share 128 gives 100. The largest product, 255 * 255 * 257 + 32768, fits into
    // 32 bits.
    const auto part = [&](int channel) { return (channel * share * 257 + 32768) >> 16; };
    return part(red(tint)) | part(green(tint)) << 8 | part(blue(tint)) << 16 | (adds ? 0 : share << 24);
}

// Makes no note for a recording and adds no contour; the caller answers for the texture and its
// part.
void draw_quad(texture_id page, const corner_points& corners, const rectangle& part, colour tint, double alpha)
{
    const std::uint32_t c = vertex_colour(tint, alpha);
    if (can_be_seen(corners))
        put(page, corners, part, {c, c, c, c});
}

void draw_quad(texture_id page, const corner_points& corners, const rectangle& part, const corner_colours& tints, double alpha)
{
    if (can_be_seen(corners))
        put(page, corners, part,
            {vertex_colour(tints[0], alpha), vertex_colour(tints[1], alpha), vertex_colour(tints[2], alpha),
                vertex_colour(tints[3], alpha)});
}

void draw_sprite(sprite_id sprite, double frame, point at) { draw_sprite(sprite, frame, at, 1, 1, 0, white, drawing().alpha); }

void draw_sprite(
    sprite_id sprite, double frame, point at, double x_scale, double y_scale, double angle, colour tint, double alpha)
{
    // draw_upright can't turn, widen for a contour or make a note, so any of these needs the
    // longer way.
    if (angle != 0 || drawing().shader || recording())
        return draw_whole(picture_of(sprite, frame), at, x_scale, y_scale, angle, tint, alpha);
    const auto& [facts, place, filled] = find_picture(sprite, frame);
    const double left = at.x - facts.origin.x * x_scale, top = at.y - facts.origin.y * y_scale;
    draw_upright(place, left, top, left + facts.width * x_scale, top + facts.height * y_scale, tint, alpha);
}

void draw_sprite_stretched(sprite_id sprite, double frame, double x, double y, double width, double height)
{
    draw_sprite_stretched(sprite, frame, x, y, width, height, white, drawing().alpha);
}

void draw_sprite_stretched(
    sprite_id sprite, double frame, double x, double y, double width, double height, colour tint, double alpha)
{
    const picture what = picture_of(sprite, frame);
    const sprite_facts& facts = sprite_info(sprite);
    // The slices need an area with a positive size; otherwise the sprite is stretched as a whole,
    // which also copes with mirrored sizes.
    if (!facts.nine_slice || width <= 0 || height <= 0)
        return draw_stretched(what, x, y, width, height, tint, alpha);
    // One note for the whole area, as draw_slices makes none for its up to nine pieces.
    note(what, {x, y}, place_corners({x, y}, 0, 0, width, height, 0), tint, alpha);
    draw_slices(what, facts, {x, y, x + width, y + height}, tint, alpha);
}

void draw_sprite_part(sprite_id sprite, double frame, double left, double top, double width, double height, point at)
{
    draw_sprite_part(sprite, frame, left, top, width, height, at, 1, 1, white, drawing().alpha);
}

void draw_sprite_part(sprite_id sprite, double frame, double left, double top, double width, double height, point at,
    double x_scale, double y_scale, colour tint, double alpha)
{
    draw_part(picture_of(sprite, frame), left, top, width, height, at, x_scale, y_scale, 0, {tint, tint, tint, tint}, alpha);
}

void draw_sprite_general(sprite_id sprite, double frame, double left, double top, double width, double height, point at,
    double x_scale, double y_scale, double angle, const corner_colours& tints, double alpha)
{
    draw_part(picture_of(sprite, frame), left, top, width, height, at, x_scale, y_scale, angle, tints, alpha);
}

// The corners are taken as they are and the origin is ignored. A recording gets the top-left
// corner as the position.
void draw_sprite_corners(sprite_id sprite, double frame, const corner_points& corners, double alpha, colour tint)
{
    const picture what = picture_of(sprite, frame);
    note(what, corners[0], corners, tint, alpha);
    put_picture(what, corners, what.place.part, tint, alpha);
}

void draw_sprite_tiled(sprite_id sprite, double frame, point at, double x_scale, double y_scale, colour tint, double alpha)
{
    // In the room the pattern ends at the room's borders, even where the view reaches beyond them.
    const rectangle room{0, 0, room_width(), room_height()};
    draw_sprite_tiled(sprite, frame, at, x_scale, y_scale, tint, alpha, current_canvas().room ? room : visible_area());
}

void draw_sprite_tiled(
    sprite_id sprite, double frame, point at, double x_scale, double y_scale, colour tint, double alpha, const rectangle& area)
{
    const picture what = picture_of(sprite, frame);
    const double width = what.width * std::abs(x_scale), height = what.height * std::abs(y_scale);
    // Tiny copies would make the loops below run almost without end, and a scale of 0 would divide
    // by zero.
    if (width < 0.01 || height < 0.01)
        return;
    note(what, at, place_corners({area.left, area.top}, 0, 0, area.width(), area.height(), 0), tint, alpha);

    // The corner of the copy on the point; the others stand whole widths away. Those on the rim of the area are cut.
    const double left = at.x - (x_scale < 0 ? what.width - what.origin.x : what.origin.x) * std::abs(x_scale);
    // A mirrored copy has its origin at the mirrored distance. With height 32, origin 8 and scale
    // -2, the top lies (32 - 8) * 2 = 48 above the point.
    const double top = at.y - (y_scale < 0 ? what.height - what.origin.y : what.origin.y) * std::abs(y_scale);
    const rectangle view = visible_area();
    const rectangle shown{std::max(area.left, view.left), std::max(area.top, view.top), std::min(area.right, view.right),
        std::min(area.bottom, view.bottom)};
    // The last copy that begins at or before `from`. With start 10 and step 32, 100 gives 74;
    // rounding down also works to the left of the start, where -5 gives -22.
    const auto first = [](double from, double start, double step) { return start + std::floor((from - start) / step) * step; };
    for (double tile_y = first(shown.top, top, height); tile_y < shown.bottom; tile_y += height)
        for (double tile_x = first(shown.left, left, width); tile_x < shown.right; tile_x += width) {
            // Copies are cut at the area's rim only. Those that cross the edge of the view are
            // drawn whole.
            const double x1 = std::max(tile_x, area.left), y1 = std::max(tile_y, area.top);
            const double x2 = std::min(tile_x + width, area.right), y2 = std::min(tile_y + height, area.bottom);
            // Turns a drawn position back into a column of the picture. Mirrored, it counts from
            // the far side: 32 columns at scale -2 give 32 at the copy's left edge and 0 at its
            // right, so the texture part runs backwards while the corners stay in order.
            const auto column = [&](double x) {
                return x_scale < 0 ? what.width - (x - tile_x) / -x_scale : (x - tile_x) / x_scale;
            };
            const auto row = [&](double y) {
                return y_scale < 0 ? what.height - (y - tile_y) / -y_scale : (y - tile_y) / y_scale;
            };
            put_picture(what, place_corners({x1, y1}, 0, 0, x2 - x1, y2 - y1, 0),
                part_of(what, column(x1), row(y1), column(x2), row(y2)), tint, alpha);
        }
}

void draw_surface(surface_id surface, point at) { draw_whole(picture_of(surface), at, 1, 1, 0, white, drawing().alpha); }

void draw_surface(surface_id surface, point at, double x_scale, double y_scale, double angle, colour tint, double alpha)
{
    draw_whole(picture_of(surface), at, x_scale, y_scale, angle, tint, alpha);
}

void draw_surface_stretched(surface_id surface, double x, double y, double width, double height)
{
    draw_stretched(picture_of(surface), x, y, width, height, white, drawing().alpha);
}

void draw_surface_stretched(surface_id surface, double x, double y, double width, double height, colour tint, double alpha)
{
    draw_stretched(picture_of(surface), x, y, width, height, tint, alpha);
}

void draw_surface_part(surface_id surface, double left, double top, double width, double height, point at)
{
    draw_surface_part(surface, left, top, width, height, at, 1, 1, white, drawing().alpha);
}

void draw_surface_part(surface_id surface, double left, double top, double width, double height, point at, double x_scale,
    double y_scale, colour tint, double alpha)
{
    draw_part(picture_of(surface), left, top, width, height, at, x_scale, y_scale, 0, {tint, tint, tint, tint}, alpha);
}

// Takes tint and alpha as given; the state's alpha and share_seen aren't applied here.
void clear_target(colour tint, double alpha) { clear_canvas(tint, alpha); }
