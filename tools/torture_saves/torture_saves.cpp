// Kills the game while it saves, again and again: torture_saves [KILLS] [SEED]
// After each kill the slot must open with the last state that was saved or the one that was being written, whole, without
// needing a backup, and every backup must be whole too.

#include "jobs.h"

#include "core/files.h"
#include "core/log.h"
#include "core/random.h"
#include "foundation/game_databases.h"
#include "foundation/save_files.h"
#include "foundation/save_payload.h"
#include "platform/platform.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>

#include <unistd.h>

namespace {

constexpr const char* slot = "save_shared_1.dat";
constexpr int stacks = 4000;  // about half a megabyte, so that many kills meet a file half written

load_result start_game()
{
    platform_start_up();
    db_init();
    setup_save_databases();
    db_set_filename("shared", slot);
    return db_load("shared");
}

// State n has n in every stack.
void save_state(int n)
{
    const auto items = make_ref<array>();
    for (int i = 0; i < stacks; ++i)
        items->push(ref<record>(
            new record{{"item", "medikit_long"}, {"quantity", n}, {"x", i % 8 * 16}, {"y", i / 8 * 16}, {"durability", 99.5}}));
    const db_batch batch;
    db_open("general");
    db_write("Exp", "Amount", n);
    db_close();
    db_open("pre_raid");
    db_write("Inventory", "items", items);
    db_close();
}

// -1: the parts belong to different states.
int state_in(const record& data)
{
    const value number = data.get("general")["Exp"]["Amount"], items = data.get("pre_raid")["Inventory"]["items"];
    for (std::size_t i = 0; i < items.size(); ++i)
        if (!(items.at(i)["quantity"] == number))
            return -1;
    return items.size() == (number.number() > 0 ? stacks : 0) ? number.whole() : -1;
}

// Saves until it is killed and tells the number of every state that is safe.
[[noreturn]] void play(int first, int tell)
{
    start_game();
    for (int n = first;; ++n) {
        save_state(n);
        if (write(tell, &n, sizeof n) != sizeof n)
            _exit(1);
    }
}

// The last state that was safe.
int play_and_kill(int first, double microseconds)
{
    int ends[2];
    if (pipe(ends) != 0)
        std::abort();
    job player([&] {
        close(ends[0]);
        play(first, ends[1]);
    });
    close(ends[1]);
    int safe = first - 1, n;
    const bool started = read(ends[0], &n, sizeof n) == sizeof n;
    if (started)
        safe = n;
    usleep(static_cast<useconds_t>(microseconds));
    player.kill();
    while (read(ends[0], &n, sizeof n) == sizeof n)
        safe = n;
    close(ends[0]);
    return safe;
}

bool backups_are_whole()
{
    for (int number = 1; number <= db_backup_count; ++number) {
        const auto text = read_file(db_backup_path(number, slot));
        if (!text)
            continue;
        const read_payload_result backup = read_payload(*text);
        if (!backup || state_in(*backup.data) < 0)
            return false;
    }
    return true;
}

}

int main(int count, char** arguments)
{
    const int kills = count > 1 ? std::atoi(arguments[1]) : 300;
    random_source random(count > 2 ? std::atoi(arguments[2]) : 1);
    std::string folder = (std::filesystem::temp_directory_path() / "morvast_torture_XXXXXX").string();
    if (!mkdtemp(folder.data()))
        return 1;
    set_file_root(file_root::save, folder);
    set_log_echo(false);

    int safe = 0, half_written = 0;
    for (int round = 1; round <= kills; ++round) {
        safe = play_and_kill(safe + 1, random.real(30000));
        half_written += file_exists(db_path(std::string(slot) + ".tmp"));
        const load_result result = start_game();
        const int found = state_in(*db_get_record("shared").data);
        if (result != load_result::loaded || (found != safe && found != safe + 1) || !backups_are_whole()) {
            std::printf("Kill %d: state %d was safe, state %d was found. See %s\n", round, safe, found, folder.c_str());
            return 1;
        }
        safe = found;
    }
    std::printf("%d kills, %d of them in the middle of a file, %d states saved: nothing lost.\n", kills, half_written, safe);
    delete_folder(folder);
}
