/*
 * Keeps a picture of the whole room in chunks that are painted on demand. draw() visits the chunks
 * in view, paints those whose surface is new, and frees at most one old chunk for each it paints.
 * repaint() only frees surfaces, so the painter runs at the next draw() that shows them.
 */
#include "engine/graphics/room_pictures.h"

#include "engine/graphics/draw.h"

namespace {

// Enough for a view of two screens in each direction; 4 MB each.
constexpr int chunks_kept = 12;

// A length of 2500 gives 3 chunks, and 0 still gives one.
int chunks_along(double length) { return std::max(1, int(std::ceil(length / room_picture::chunk_size))); }

}

room_picture::room_picture(double room_width, double room_height, painter paint)
    : width_(room_width), height_(room_height), paint_(std::move(paint)), columns_(chunks_along(room_width)),
      rows_(chunks_along(room_height)), chunks_(std::size_t(columns_) * rows_)
{
}

template <typename Visit> void room_picture::each_chunk(const rectangle& area, Visit visit)
{
    // An area from 0 to 1024 visits column 0 alone, as column 1 begins where the area ends. In a
    // room 2500 wide, column 2 is cut to 2048 to 2500.
    const int left = std::max(0, cell_of(area.left, chunk_size)), top = std::max(0, cell_of(area.top, chunk_size));
    for (int row = top; row < rows_ && row * chunk_size < area.bottom; ++row)
        for (int column = left; column < columns_ && column * chunk_size < area.right; ++column) {
            const double x = column * chunk_size, y = row * chunk_size;
            visit(chunks_[std::size_t(row) * columns_ + column],
                rectangle{x, y, std::min(x + chunk_size, width_), std::min(y + chunk_size, height_)});
        }
}

void room_picture::draw()
{
    ++draws_;
    each_chunk(visible_area(), [&](chunk& piece, const rectangle& area) {
        if (shows_anything && !shows_anything(area))
            return;
        // Marked before anything is freed, so that the chunk being painted can't be chosen as the
        // oldest.
        piece.seen = draws_;
        if (piece.picture.ensure(int(std::ceil(area.width())), int(std::ceil(area.height())))) {
            paint_into(piece, area, paint_);
            free_longest_unseen();
        }
        draw_surface(piece.picture, {area.left, area.top});
    });
}

void room_picture::paint_into(const chunk& chunk, const rectangle& area, const painter& paint)
{
    const target_scope target(chunk.picture);
    const int width = surface_width(chunk.picture), height = surface_height(chunk.picture);
    // Takes the size of the surface, which was rounded up, and not that of the area. Thus a room
    // pixel stays exactly one surface pixel.
    set_target_view({area.left, area.top, area.left + width, area.top + height});
    const draw_scope scope;
    drawing() = {};
    paint(area);
}

void room_picture::free_longest_unseen()
{
    int kept = 0;
    chunk* oldest = nullptr;
    for (chunk& piece : chunks_)
        if (piece.picture.exists()) {
            ++kept;
            if (piece.seen != draws_ && (!oldest || piece.seen < oldest->seen))
                oldest = &piece;
        }
    // If 13 chunks exist and all were marked in this draw, `oldest` is null and the limit is
    // exceeded for now.
    if (kept > chunks_kept && oldest)
        oldest->picture.free();
}

void room_picture::repaint() { repaint({0, 0, width_, height_}); }

void room_picture::repaint(const rectangle& area)
{
    each_chunk(area, [](chunk& piece, const rectangle&) { piece.picture.free(); });
}

void room_picture::paint_over(const rectangle& area, const painter& paint)
{
    each_chunk(area, [&](chunk& piece, const rectangle& part) {
        if (piece.picture.exists())
            paint_into(piece, part, paint);
    });
}
