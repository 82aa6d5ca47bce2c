/*
 * Puts finished sprites and the colour ramps onto pictures for the eye. write_contact_sheets sorts
 * the album's sprites by subject, and contact_sheet packs one such group into rows on a canvas of
 * fixed width, which is then written as one PNG. write_palette needs no album and draws straight
 * from the global ramps.
 */
#include "look.h"

#include "binder.h"

#include <algorithm>

namespace {

constexpr int sheet_width = 1600;
constexpr rgba backdrop = hex(0x36503a), caption = hex(0xe2eaea);

// Large pictures as they are, small ones enlarged.
int enlargement(const sheet& s) { return s.width > 480 ? 1 : s.width > 160 ? 2 : s.width > 48 ? 3 : 4; }

struct entry {
    const sheet* shown;
    int x, y;
};

// Two passes: the first finds a place for each sprite and so the height, which the canvas needs
// before anything can be drawn; the second draws. Both work out scale and columns by the same
// formula, and the two must stay alike.
canvas contact_sheet(const std::vector<const sheet*>& sprites)
{
    std::vector<entry> entries;
    int x = 8, y = 8, row = 0;
    for (const sheet* s : sprites) {
        // A sprite 20 px wide is enlarged 4 times, so a frame takes 84 px and 1584 / 84 = 18 fit
        // side by side; 30 frames then need two rows. At least one column keeps a very wide sprite
        // from a division by zero below.
        const int scale = enlargement(*s),
                  columns = std::max(1, std::min(s->frame_count, (sheet_width - 16) / (s->width * scale + 4)));
        const int width = std::max(columns * (s->width * scale + 4), canvas::text_width(s->name) + 8);
        const int height = (s->frame_count + columns - 1) / columns * (s->height * scale + 4) + 12;
        if (x + width > sheet_width) {
            x = 8;
            y += row;
            row = 0;
        }
        entries.push_back({s, x, y});
        x += width + 8;
        row = std::max(row, height);
    }
    // The last row's height is still in row, not yet in y.
    canvas result(sheet_width, y + row + 8);
    result.box(0, 0, result.width(), result.height(), backdrop);
    for (const auto& [s, left, top] : entries) {
        const int scale = enlargement(*s),
                  columns = std::max(1, std::min(s->frame_count, (sheet_width - 16) / (s->width * scale + 4)));
        result.text(left, top, s->name, caption);
        for (int i = 0; i < int(s->frames.size()); ++i)
            result.draw(s->frames[std::size_t(i)].scaled(scale), left + i % columns * (s->width * scale + 4),
                top + 8 + i / columns * (s->height * scale + 4));
    }
    return result;
}

}

void write_contact_sheets(const album& art, const std::string& folder, std::string_view only)
{
    std::map<std::string, std::vector<const sheet*>> by_subject;
    for (const auto& [name, s] : art.sheets())
        if (!s.subject.empty() && !s.frames.empty() && (only.empty() || s.subject == only))
            by_subject[s.subject].push_back(&s);
    for (const auto& [subject, sprites] : by_subject)
        write_png(folder + "/" + subject + ".png", contact_sheet(sprites));
}

void write_palette(const std::string& path)
{
    struct named {
        const char* name;
        const ramp& colours;
    };
    const named ramps[] = {{"moss", moss}, {"pine", pine}, {"birch", birch}, {"bark", bark}, {"earth", earth}, {"stone", stone},
        {"snow", snow}, {"water", water}, {"steel", steel}, {"gunmetal", gunmetal}, {"rust", rust}, {"wood", wood},
        {"brick", brick}, {"paint", paint}, {"brass", brass}, {"olive", olive}, {"khaki", khaki}, {"leather", leather},
        {"wool", wool}, {"crimson", crimson}, {"blue", blue}, {"linen", linen}, {"skin", skin}, {"fur", fur}, {"flesh", flesh},
        {"blood", blood}, {"lamp", lamp}, {"fire", fire}, {"rot", rot}, {"violet", violet}};
    // 30 ramps in two columns give 15 rows, or 15 * 18 + 4 = 274 px; the + 1 makes room for the
    // last of an odd number.
    canvas result(2 * 200, int(std::size(ramps) + 1) / 2 * 18 + 4);
    result.box(0, 0, result.width(), result.height(), ink);
    for (int i = 0; i < int(std::size(ramps)); ++i) {
        const int x = 4 + i % 2 * 200, y = 4 + i / 2 * 18;
        result.text(x, y + 5, ramps[i].name, caption);
        for (int step = 0; step < 7; ++step)
            result.box(x + 36 + step * 22, y, 22, 16, ramps[i].colours[step]);
    }
    write_png(path, result.scaled(3));
}
