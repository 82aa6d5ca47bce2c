// item_sheet FILE.png [WORD]
// Draws all items whose id or category holds the word, as inventories show them: weapons composed with their usual attachments.
// Run it in content/, after a build.

#include "core/log.h"
#include "engine/graphics/images.h"
#include "engine/system/window.h"
#include "engine/text/text_layout.h"
#include "game/folders.h"
#include "items/item_definitions.h"
#include "items/loot_drawing.h"
#include "world/gamedata.h"

#include <iostream>

namespace {

// 1800 / 200 puts nine cells in a row; the code takes the width to be a multiple of the cell
// width.
constexpr int sheet_width = 1800, cell_width = 200, cell_height = 96, scale = 2;
constexpr colour ground = rgb(38, 40, 42), lines = rgb(60, 63, 66);

// Keeps the order of item_ids(). An empty word is found in every id, so leaving out WORD draws
// everything.
std::vector<key> wanted_items(std::string_view word)
{
    std::vector<key> wanted;
    for (const key id : item_ids())
        if (id.view().find(word) != std::string_view::npos || item_fits_category(id, word))
            wanted.push_back(id);
    return wanted;
}

void draw_sheet(const std::vector<key>& items)
{
    clear_target(ground);
    for (std::size_t i = 0; i < items.size(); ++i) {
        // Both divisions are between integers, so they give whole columns and rows before the
        // cast: item 10 stands at 10 % 9 = 1 and 10 / 9 = 1, thus x = 200, y = 96.
        const double x = double(i % (sheet_width / cell_width)) * cell_width,
                     y = double(i / (sheet_width / cell_width)) * cell_height;
        drawing().colour = lines;
        draw_rectangle(x, y, x + cell_width - 1, y + cell_height - 1, true);
        drawing().colour = white;
        loot_draw(class_loot(items[i], 1), x + 4, y + 16, {.scale = scale});
        draw_text({x + 4, y + 2}, items[i].view());
    }
}

}

int main(int count, char** words)
{
    if (count < 2) {
        std::cerr << "item_sheet FILE.png [WORD]\n";
        return 2;
    }
    open_window({.mode = display_mode::headless});
    start_up_fonts();
    load_sprites();
    register_gamedata_usages();
    gamedata_register({.name = "languages"});
    gamedata_initialize_and_load();

    const std::vector<key> items = wanted_items(count > 2 ? words[2] : "");
    // Rounds up: 10 items give (10 + 8) / 9 = 2 rows. No items give 0, which the next line raises
    // to 1 so that the surface has a height.
    const int rows = int(items.size() + sheet_width / cell_width - 1) / (sheet_width / cell_width);
    const owned_surface sheet(create_surface(sheet_width, std::max(rows, 1) * cell_height));
    {
        // The inner block ends this scope before the surface is read and saved.
        const target_scope target(sheet);
        draw_sheet(items);
    }
    return !save_image(words[1], surface_width(sheet), surface_height(sheet), read_surface(sheet).data());
}
