// Writing and reading a slot of 5 MB, as the game does it.

#include "core/files.h"
#include "core/log.h"
#include "foundation/game_databases.h"
#include "foundation/save_files.h"
#include "foundation/save_payload.h"
#include "measure.h"
#include "platform/platform.h"

#include <filesystem>

namespace {

ref<record> stack(int n)
{
    return ref<record>(new record{{"item", "assault_rifle_" + std::to_string(n % 40)}, {"quantity", 1 + n % 5}, {"x", n % 8 * 16},
        {"y", n / 8 % 11 * 16}, {"rotation", n % 2 * 90}, {"placement", "player stash"}, {"durability", 40 + n % 600 / 10.0},
        {"mods", ref<record>(new record{{"stock", "no_item"}, {"grip", "no_item"}, {"magazine", "mag_30"}, {"scope", "reflex_1"}})}});
}

void fill_slot(std::size_t bytes)
{
    const auto items = make_ref<array>();
    const std::size_t one = write_payload(stack(1), false).size() - write_payload(make_ref<record>(), false).size();
    for (std::size_t n = 0; n * one < bytes; ++n)
        items->push(stack(static_cast<int>(n)));
    db_open("chest");
    db_write("chest_0", "items", items);
    db_close(true);
}

}

int main()
{
    keep_freed_memory();
    std::string folder = (std::filesystem::temp_directory_path() / "morvast_bench_XXXXXX").string();
    set_file_root(file_root::save, mkdtemp(folder.data()));
    set_log_echo(false);
    platform_start_up();
    db_init();
    setup_save_databases();
    db_set_filename("shared", "save_shared_1.dat");
    db_load("shared");
    fill_slot(5'000'000);

    const ref<record> data = db_get_record("shared").data;
    print_figure("saves.size", write_payload(data, false).size() / 1e6, "MB");
    print_figure("saves.serialise", median_milliseconds([&] { write_payload(data, false); }), "ms");
    print_figure("saves.save", median_milliseconds([] { db_force_save("shared"); }), "ms, with its backup and flushed to disk");
    print_figure("saves.load", median_milliseconds([] { db_load("shared"); }), "ms");
    delete_folder(folder);
}
