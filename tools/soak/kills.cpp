#include "kills.h"

#include "jobs.h"
#include "rehearser.h"
#include "victim.h"

#include "core/files.h"
#include "foundation/game_databases.h"
#include "foundation/save_files.h"

namespace fs = std::filesystem;

namespace {

// "hunter" loses all that is carried, so there the slot changes at the departure too.
constexpr std::string_view presets[] = {"standard", "hunter", "rookie"};
constexpr std::uint32_t kills_a_round = 5;

// Each use of the slot is a start of its own. The process never unwinds, since the save area belongs to its parent.
void in_a_process(const std::string& purpose, const std::function<void()>& work)
{
    job start([&] {
        expect_progress();
        work();
    });
    if (const std::string fault = start.fault(); !fault.empty())
        trace_error(purpose, " failed: ", fault);
}

void replace_folder(const fs::path& replaced, const fs::path& by)
{
    fs::remove_all(replaced);
    fs::copy(by, replaced, fs::copy_options::recursive);
}

}

// The kills of a round all begin with the same slot. The next round goes on with what the last of them left.
void kill_again_and_again(sitting part, const std::function<void()>& after_a_kill)
{
    const std::string_view preset = presets[part.first_seed % std::size(presets)];
    rehearser player(preset);
    const fs::path home = file_root_path(file_root::save), saves = home / "Morvast", before = home / "before";
    const fs::path account = fs::path(db_path("")).parent_path();
    fs::create_directory(saves);
    fs::rename(account, saves / account.filename());
    set_file_root(file_root::save, saves.string() + "/");

    std::map<std::string, int> kills_in;
    int in_a_save = 0;
    for (std::uint32_t kill = 0; kill < std::uint32_t(part.seeds); ++kill) {
        const std::uint32_t seed = part.first_seed + kill;
        const std::string name = "seed " + std::to_string(seed) + ": ";
        expect_progress();
        if (kill % kills_a_round == 0) {
            setenv("MORVAST_SEED", std::to_string(seed).c_str(), 1);
            in_a_process(name + "handing out supplies", [&] { player.take_supplies(seed); });
            replace_folder(before, saves);
            in_a_process(name + "the rehearsal", [&] { write_file(home / "round", player.rehearse(seed)); });
        }
        replace_folder(saves, before);
        const last_words heard = play_and_kill(read_file(home / "round").value(), home, seed);
        player.log = heard.log;
        check_log(player);

        const std::string stage(stage_names[int(heard.made.now)]);
        ++kills_in[stage];
        in_a_save += file_exists(db_backup_path(0, slot_file_name(1)));  // the name of the old state on its way to be a backup
        if (after_a_kill)
            after_a_kill();
        in_a_process(name + "continuing after a kill at the " + stage, [&] { player.check_slot(heard.made); });
    }

    std::string places;
    for (const auto& [stage, kills] : kills_in)
        places += join_text({" ", stage, " ", kills});
    say(join_text({"from seed ", double(part.first_seed), ", ", preset, ": ", part.seeds, " kills, ", in_a_save,
        " of them while files were being replaced;", places}));
}
