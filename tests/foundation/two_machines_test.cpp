/*
 * Plays one game at two machines in turn, against a cloud that delays and fails at random, and
 * checks that no save is replaced by one that knew nothing of it. Each save is a number,
 * recognised by the text of its file. Playing makes the next number, sitting down at a machine
 * syncs and settles conflicts, and both record which saves were knowingly left behind. A later
 * state is accepted only if that record explains it.
 */
#include "epic_machine.h"
#include "platform/scripted_steam.h"

#include <doctest/doctest.h>

namespace {

// One player at two machines in turn, whose saves are numbered.
struct two_machines : epic_machine {
    void sit_down(int machine)
    {
        // Each machine has its own folder, which must be in place before the game starts and reads
        // from it.
        set_file_root(file_root::save, folder + std::to_string(machine) + "/");
        steam ? start({.steam = steam, .backend = nullptr}) : launch();
        wait_for_login();
        const int local = saved(), cloud = in_cloud();
        const value used = db_read_ext("local settings", "cloud", "using_cloud");
        // A machine that never stored an answer passes on none at all, which is not the same as
        // false.
        set_previously_using_cloud_saves(used.is_undefined() ? std::optional<bool>() : used.truthy());
        sync(cloud_sync_mode::ask);
        if (database_cloud_conflict() != cloud_conflict::none) {
            CHECK(saved() == local);
            // While the conflict is open, asking must leave the local save alone. Then the higher
            // number wins: with local 3 and cloud 5 the cloud is taken, and 3 is noted as given up
            // for 5. Without that note the check below would take 5 for a loss.
            sync(cloud > local ? cloud_sync_mode::take_cloud : cloud_sync_mode::keep_local);
            give_up(std::min(local, cloud), std::max(local, cloud));
        }
        CHECK(goes_on(saved(), local));
        if (database_cloud_conflict() == cloud_conflict::none)
            db_write_ext("local settings", "cloud", "using_cloud", db_cloud_enabled());
    }
    void play()
    {
        const int last = saved(), next = static_cast<int>(numbers.size()) + 1;
        give_up(last, next);
        save(next);
        // The text must be known before in_cloud meets it, as its at() throws for a text that
        // isn't listed.
        numbers[text(slot_file)] = next;
    }
    void give_up(int save, int for_the_sake_of)
    {
        std::set<int>& past = pasts[for_the_sake_of];
        past.insert(save);
        // Inherits the older losses: if 1 was given up for 2 and 2 for 3, then 3 covers both. The
        // reference stays valid though pasts[save] may add an entry, because a std::map doesn't
        // move its elements.
        past.insert(pasts[save].begin(), pasts[save].end());
    }
    // With from at 0 there was no save yet, so nothing can have been lost.
    bool goes_on(int save, int from) { return save == from || from == 0 || pasts[save].contains(from); }
    int in_cloud()
    {
        const auto& files = steam ? steam->files : server.files;
        return files.contains(slot_file) ? numbers.at(files.at(slot_file)) : 0;
    }

    std::shared_ptr<scripted_steam> steam;  // null: Epic

    std::map<std::string, int> numbers;  // by the text of the file
    std::map<int, std::set<int>> pasts;  // the saves that the player knowingly left behind for this one
};

}

TEST_CASE("a game that was played at one machine gives way to none that knows nothing of it")
{
    for (unsigned seed = 1; seed <= 12; ++seed) {
        CAPTURE(seed);
        two_machines game;
        std::mt19937 random(seed);
        // Even seeds play on Steam, odd ones on Epic. The same seed also drives the server's
        // random numbers, so a failure can be repeated.
        if (seed % 2 == 0)
            game.steam = std::make_shared<scripted_steam>();
        game.server.random.seed(seed);
        game.server.longest_delay = 4000;
        game.server.trouble = 20;
        for (int run = 0; run < 12; ++run) {
            CAPTURE(run);
            if (game.steam)
                game.steam->cloud = random() % 4 > 0;
            game.sit_down(random() % 2);
            for (int action = 0; action < 5; ++action) {
                if (game.steam)
                    game.steam->write_answer = random() % 4 > 0;
                const int cloud = game.in_cloud();
                game.play();
                game.pass(random() % 12);
                // The cloud may lag behind and still hold the old save, but when it moves, it must
                // move to one that came after it.
                CHECK(game.goes_on(game.in_cloud(), cloud));
            }
            platform_shutdown();
        }
    }
}
