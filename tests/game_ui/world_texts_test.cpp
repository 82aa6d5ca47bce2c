#include "game_ui/world_texts.h"

#include "core/files.h"
#include "engine/graphics/recording.h"
#include "engine/world/frame.h"
#include "engine/world/kinds.h"
#include "test_folder.h"

#include <doctest/doctest.h>

// Hung from its top or standing on its base: the shadow begins at the feet.
TEST_CASE("flat shadows lie at the feet of what stands there")
{
    const std::string folder = new_test_folder();
    write_file(folder + "/sprites.json", R"({"groups": {"main": {"pages": []}}, "sprites": {
        "s_hung": {"group": "main", "page": 0, "size": [10, 20], "origin": [0, 0], "frames": [[0, 0]]},
        "s_standing": {"group": "main", "page": 0, "size": [10, 20], "origin": [0, 20], "frames": [[0, 0]]}}})");
    load_sprites(folder + "/sprites.json");
    const kind_row rows[] = {{.name = "hung", .sprite = "s_hung", .behaviour = class_of<instance>},
        {.name = "standing", .sprite = "s_standing", .behaviour = class_of<instance>}};
    forget_kinds();
    add_kinds(rows);
    start_up_world();
    record_drawing(true);
    draw_shadow_decor(create_as<instance>(kind_by_name("hung"), 100, 80));
    draw_shadow_decor(create_as<instance>(kind_by_name("standing"), 100, 100));
    CHECK(recorded()[0].area == rectangle{100, 96, 110, 104});
    CHECK(recorded()[1].area == rectangle{100, 97, 110, 105});
    record_drawing(false);
    start_up_world();
    delete_folder(folder);
}
