// Writing and reading a slot of 5 MB, as the game does it, and the reads that rules make all the time.

#include "core/files.h"
#include "core/log.h"
#include "foundation/difficulty.h"
#include "foundation/game_databases.h"
#include "foundation/save_files.h"
#include "foundation/save_payload.h"
#include "foundation/settings.h"
#include "measure.h"
#include "platform/platform.h"

#include <filesystem>

namespace {

// A stack that varies with n, so that the slot isn't one item repeated. For n = 41 it is
// assault_rifle_1, quantity 2, at x 16 and y 80, turned by 90, with durability 44.1.
ref<record> stack(int n)
{
    return ref<record>(new record{{"item", "assault_rifle_" + std::to_string(n % 40)}, {"quantity", 1 + n % 5}, {"x", n % 8 * 16},
        {"y", n / 8 % 11 * 16}, {"rotation", n % 2 * 90}, {"placement", "player stash"}, {"durability", 40 + n % 600 / 10.0},
        {"mods",
            ref<record>(new record{{"stock", "no_item"}, {"grip", "no_item"}, {"magazine", "mag_30"}, {"scope", "reflex_1"}})}});
}

void fill_slot(std::size_t bytes)
{
    const auto items = make_ref<array>();
    // Taking away the size of an empty record leaves what one stack adds, without the part that a
    // payload has anyway. With 250 bytes a stack, 5,000,000 bytes would take 20,000 of them.
    const std::size_t one = write_payload(stack(1), false)->size() - write_payload(make_ref<record>(), false)->size();
    for (std::size_t n = 0; n * one < bytes; ++n)
        items->push(stack(static_cast<int>(n)));
    db_open("chest");
    db_write("chest_0", "items", items);
    db_close(true);
}

void hot_reads()
{
    constexpr int times = 1'000'000;
    settings_start_up();
    difficulty_start_up();
    difficulty_reset_all("survivor");
    difficulty_sandbox_save();
    settings_set("fog of war alpha", 0.5);
    double sum = 0;
    const auto nanoseconds = [&](const char* name, auto read) {
        // One read is too short for the clock, so a million are timed together. The result is in
        // milliseconds: 5 ms for a million reads is 5 * 1e6 / 1e6 = 5 ns each.
        const double all = median_milliseconds([&] {
            for (int i = 0; i < times; ++i)
                sum += read();
        });
        print_figure(name, all * 1e6 / times, "ns");
    };
    nanoseconds("saves.settings_get", [] { return settings_get(setting::fog_of_war_alpha); });
    nanoseconds("saves.settings_get_by_name", [] { return settings_get("fog of war alpha").number(); });
    nanoseconds("saves.difficulty_get", [] { return difficulty_get(difficulty::enemy_human_damage); });
    // The read that follows is the same as the one before, so the two figures differ only by what
    // the sandbox changes.
    difficulty_set_sandbox(false);
    nanoseconds("saves.difficulty_get_from_slot", [] { return difficulty_get(difficulty::enemy_human_damage); });
    if (sum < 0)
        std::puts("");  // keeps the reads
}

}

int main()
{
    begin_benchmark();
    // mkdtemp writes the real name over the X's in this string, so the folder that is deleted at
    // the end is the one that was made. That's why the string can't be const.
    std::string folder = (std::filesystem::temp_directory_path() / "morvast_bench_XXXXXX").string();
    // Set before the databases start, so that what they keep under the save root goes to the
    // temporary folder.
    set_file_root(file_root::save, mkdtemp(folder.data()));
    platform_start_up();
    db_init();
    setup_save_databases();
    db_set_filename("shared", "save_shared_1.dat");
    db_load("shared");
    fill_slot(5'000'000);

    const ref<record> data = db_get_record("shared").data;
    print_figure("saves.size", write_payload(data, false)->size() / 1e6, "MB");
    print_figure("saves.serialise", median_milliseconds([&] { write_payload(data, false); }), "ms");
    print_figure("saves.save", median_milliseconds([] { db_force_save("shared"); }), "ms, with its backup and flushed to disk");
    // Comes after the timed saves, so the file that it reads holds the full slot.
    print_figure("saves.load", median_milliseconds([] { db_load("shared"); }), "ms");
    db_load("shared settings");
    db_load("local settings");
    hot_reads();
    delete_folder(folder);
}
