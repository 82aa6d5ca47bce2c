/*
 * Drives save slots through real files: rotating backups, batches, damaged or blocked files, soft
 * saves and the file layout. Most tests store one number, "Amount", and compare what memory gives
 * with what the slot and its numbered backups hold on disk. Closing a database normally saves its
 * group, so each save_amount is one write unless a batch, a switch or a refused file holds it
 * back.
 */
#include "save_area.h"

#include "core/clock.h"
#include "core/json.h"
#include "core/random.h"
#include "core/text.h"
#include "foundation/version.h"

#include <doctest/doctest.h>

#include <fstream>

namespace {

const std::string first_slot = "save_shared_1.dat";

std::string backup(int number) { return "backup/backup_" + std::to_string(number) + "_" + first_slot; }

void save_amount(int amount) { store("general", "Exp", "Amount", amount); }
int amount() { return db_read_ext("general", "Exp", "Amount", -1).whole(); }
// Parses the file itself instead of asking the database, so a check can tell a written state from
// one that is only in memory. Falls back to -1 when no amount is found.
int amount_in(const save_area& area, const std::string& file)
{
    return json_parse(area.text(file)).content["data"]["general"]["Exp"]["Amount"].whole(-1);
}

void put(const save_area& area, const std::string& file, const std::string& text) { REQUIRE(write_file(area.path(file), text)); }

}

TEST_CASE("a slot is read back as it was written, with five older states beside it")
{
    save_area area;
    for (int i = 1; i <= 7; ++i)
        save_amount(i);
    area.restart();
    CHECK(amount() == 7);
    // After seven saves the slot holds 7 and backups 1 to 5 hold 6 down to 2; state 1 has dropped
    // off the end.
    for (int i = 1; i <= 5; ++i)
        CHECK(amount_in(area, backup(i)) == 7 - i);
    CHECK_FALSE(file_exists(area.path(backup(6))));
}

TEST_CASE("backups move on from where they lie")
{
    save_area area;
    save_amount(10);
    put(area, backup(1), "one");
    put(area, backup(3), "three");
    // Backup 1 goes to 2 and 3 goes to 4. As there was no 2 to overwrite it, 3 also keeps its
    // text.
    save_amount(11);
    CHECK(amount_in(area, backup(1)) == 10);
    CHECK(area.text(backup(2)) == "one");
    CHECK(area.text(backup(3)) == "three");
    CHECK(area.text(backup(4)) == "three");
    CHECK_FALSE(file_exists(area.path(backup(5))));
}

TEST_CASE("a batch writes once, with the last state, and makes one backup")
{
    save_area area;
    save_amount(1);
    {
        const db_batch outer;
        save_amount(2);
        {
            const db_batch inner;
            save_amount(3);
            // Neither a forced save nor the end of the inner batch writes; the file waits for the
            // outermost batch to end.
            db_force_save("pre_raid");
        }
        CHECK(amount_in(area, first_slot) == 1);
        save_amount(4);
    }
    CHECK(amount_in(area, first_slot) == 4);
    // States 2 and 3 never reached the file, so the only backup is of state 1.
    CHECK(amount_in(area, backup(1)) == 1);
    CHECK_FALSE(file_exists(area.path(backup(2))));

    // doctest runs the test from its top again for each subcase, so both begin with 4 in the slot.
    SUBCASE("what it owes is written before another slot takes its place")
    {
        {
            const db_batch batch;
            save_amount(5);
            // Changing slots inside a batch must write the owed 5 to slot 1 first, otherwise it
            // would be lost or end up in slot 2.
            area.open_slot(2);
            save_amount(6);
        }
        CHECK(amount_in(area, first_slot) == 5);
        CHECK(amount_in(area, "save_shared_2.dat") == 6);
    }
    SUBCASE("half an action is not written")
    {
        try {
            const db_batch batch;
            save_amount(5);
            // The error leaves the block while the batch is open, and a batch ended by an
            // exception must not write the 5.
            trace_error("the other half fails");
        } catch (const fatal_error&) {
        }
        CHECK(amount_in(area, first_slot) == 4);
    }
}

TEST_CASE("a file is only replaced by what belongs to it")
{
    save_area area;
    save_amount(1);

    SUBCASE("not by a slot that was never loaded")
    {
        put(area, "save_shared_2.dat", area.text(first_slot));
        // Only the name changes here, with no load, so memory still holds slot 1's game. Neither
        // closing nor a forced save may put that into slot 2.
        db_set_filename("shared", "save_shared_2.dat");
        save_amount(99);
        db_force_save("general");
        CHECK(amount_in(area, "save_shared_2.dat") == 1);
    }
    SUBCASE("not by a game that was deleted")
    {
        db_file_delete("shared");
        save_amount(2);
        CHECK_FALSE(file_exists(area.path(first_slot)));
        // Loading the empty place is what allows writing again; until then, saves of the deleted
        // game don't bring its file back.
        CHECK(area.open_slot(1) == load_result::missing);  // a new game may take the place
        save_amount(3);
        CHECK(amount_in(area, first_slot) == 3);
    }
    SUBCASE("not while saving on close is off, as on a raid")
    {
        db_set_save_on_close("shared", false);
        save_amount(2);
        CHECK(amount_in(area, first_slot) == 1);
        // The change to "general" shows on the whole group and waits there.
        CHECK(db_get_changed("shared"));
        db_set_save_on_close("shared", true);
        // Closing any member saves the group's waiting changes, even if nothing was written to
        // that member.
        db_open("chest");
        db_close();
        CHECK(amount_in(area, first_slot) == 2);
    }
}

TEST_CASE("a damaged slot gives way to its newest good backup")
{
    save_area area;
    for (int i = 1; i <= 3; ++i)
        save_amount(i);
    // At this point the slot holds 3, backup 1 holds 2 and backup 2 holds 1. Each round spoils the
    // slot and backup 1, so the restored amount is 1.
    const std::string good = area.text(first_slot);

    // clang-format off
    const std::string damages[] = {
        "", "{}", "nonsense", good.substr(0, good.size() / 2), "[1, 2]", R"({"data": 5})", R"({"data": {"general": "text"}})",
        std::string(200, '\0'),
    };
    // clang-format on
    for (const std::string& damage : damages) {
        CAPTURE(damage);
        put(area, first_slot, damage);
        put(area, backup(1), "also damaged");
        // Messages from earlier rounds must go, so that the count below covers this load alone.
        area.told_and_warned().clear();
        CHECK(area.open_slot(1) == load_result::restored);
        CHECK(amount() == 1);
        CHECK(amount_in(area, first_slot) == 1);
        CHECK(area.told_and_warned().size() == 1);
    }
    // Eight damages give ten files: the two numbered backups and one kept copy for each damage.
    // Restoring therefore adds no numbered backup.
    CHECK(list_folder(area.path("backup")).files.size() == 2 + std::size(damages));  // every bad file was kept

    // Without any good backup it stays untouched until the player begins a new game in it.
    put(area, first_slot, "damaged");
    // Backup 1 still holds "also damaged", so nothing good is left to restore.
    delete_file(area.path(backup(2)));
    CHECK(area.open_slot(1) == load_result::damaged);
    // The load ended as damaged, so this save stays in memory and the file keeps its content.
    save_amount(5);
    CHECK(area.text(first_slot) == "damaged");
    // The stream writes into the existing file instead of replacing it, so a kept copy that was
    // merely a hard link to the slot would change along with it.
    std::ofstream(area.path(first_slot)) << "an older state, copied by hand into the same file";
    const auto is_kept = [&](const std::string& file) { return area.text("backup/" + file) == "damaged"; };
    CHECK(std::ranges::count_if(list_folder(area.path("backup")).files, is_kept) == 1);
    db_clear("shared");
    save_amount(6);
    CHECK(amount_in(area, first_slot) == 6);
}

TEST_CASE("without a backup folder the player is told once, and a damaged save is kept beside its slot")
{
    save_area area;
    save_amount(1);
    delete_folder(area.path("backup"));
    put(area, "backup", "a file");  // stands in the way, also of root
    save_amount(2);
    save_amount(3);
    // Two saves fail to make a backup, but the player hears of it once.
    CHECK(area.told_and_warned().size() == 1);

    put(area, first_slot, "damaged");
    CHECK(area.open_slot(1) == load_result::damaged);
    db_clear("shared");  // a new game begins in the slot
    save_amount(4);
    CHECK(amount_in(area, first_slot) == 4);
    const auto is_kept = [&](const std::string& file) { return area.text(file) == "damaged"; };
    // The slot has been overwritten by now, so the one file still reading "damaged" is the copy
    // kept beside it.
    CHECK(std::ranges::count_if(list_folder(area.path("")).files, is_kept) == 1);
}

TEST_CASE("a save with malformed text in it can be read again")
{
    save_area area;
    // The first name ends in a byte that isn't valid UTF-8, and the value ends in the middle of a
    // three-byte character.
    store("general", "mods", "caf\xe9", "name \xe2\x82");
    save_amount(2);
    // The result loaded, not restored, shows that the slot itself was readable and no backup had
    // to step in.
    CHECK(area.open_slot(1) == load_result::loaded);
    CHECK(amount() == 2);
}

TEST_CASE("a save that can't be written says so and uses up no backup")
{
    save_area area;
    save_amount(1);
    save_amount(2);
    // A save first goes to a ".tmp" file beside the slot, so a folder of that name makes the write
    // fail.
    create_folder(area.path(first_slot + ".tmp"));  // stands in the way, also of root
    save_amount(3);
    save_amount(4);
    CHECK(amount_in(area, first_slot) == 2);
    // The two failed saves must not shift the backups, or repeated failures would push out the
    // good older states.
    CHECK(amount_in(area, backup(1)) == 1);
    CHECK(area.told_and_warned().size() == 1);
    CHECK(db_get_changed("general"));

    delete_folder(area.path(first_slot + ".tmp"));
    // The change is still marked, so opening and closing without a write is enough to save the 4.
    db_open("general");
    db_close();
    CHECK(amount_in(area, first_slot) == 4);
}

TEST_CASE("a save that goes on in the last one makes no backup, unless the last one could not be written")
{
    save_area area;
    for (const bool disk_was_full : {false, true}) {
        CAPTURE(disk_was_full);
        save_amount(1);
        save_amount(2);
        if (disk_was_full)
            create_folder(area.path(first_slot + ".tmp"));
        save_amount(3);
        delete_folder(area.path(first_slot + ".tmp"));
        // If 3 was already written, saving over it makes no backup and backup 1 stays at 2. If
        // that write failed, the slot still holds 2, which must now become backup 1. Both ways end
        // with the same two files.
        db_save_over("shared");
        CHECK(amount_in(area, first_slot) == 3);
        CHECK(amount_in(area, backup(1)) == 2);
    }
}

TEST_CASE("saves that can wait are written by the flush and never lost with their room")
{
    save_area area;
    save_amount(1);
    // Alters the section's record directly instead of using db_write, so closing doesn't save it
    // and the soft save has to ask for the write.
    const auto change_in_place = [](int amount) { db_section_read("Exp").as_record()->set("Amount", amount); };
    const auto change = [&](int amount) {
        db_open("general");
        change_in_place(amount);
        db_close();
        db_force_save_soft("general");
        // "general" and "chest" share a file, so asking for both must still cost one write and one
        // backup.
        db_force_save_soft("chest");
    };
    db_soft_saves_begin();
    change(2);
    CHECK(amount_in(area, first_slot) == 1);
    db_force_save_flush_soft();
    CHECK(amount_in(area, first_slot) == 2);
    CHECK_FALSE(file_exists(area.path(backup(2))));  // both names, one write
    change(3);
    // Ending the soft saves also writes what is still owed.
    db_soft_saves_end();
    CHECK(amount_in(area, first_slot) == 3);
    change(4);  // the menu has no controller
    // After the end, a soft save is no longer remembered, so there is nothing to flush and the
    // slot stays at 3.
    db_force_save_flush_soft();
    CHECK(amount_in(area, first_slot) == 3);
}

TEST_CASE("settings files are laid out for people")
{
    const auto clock = std::make_shared<manual_clock>();
    // The timestamp counts days with 30 December 1899 as zero: 1 January 1900 is day 2, and noon
    // adds a half, giving 2.5.
    clock->date = {1900, 1, 1, 12, 0, 0};
    const auto real = set_game_clock(clock);
    save_area area;
    store("local settings", "Key \"binding\"", "fire", ref<array>(new array{1, 0.25}));
    std::string laid_out = R"({
	"data" : {
		"Key \"binding\"" : {
			"fire" : [
				1,
				0.25
			]
		}
	},
	"format" : "json",
	"save_version" : "VERSION",
	"timestamp" : "2.5000000000",
	"version_major" : MAJOR,
	"version_minor" : MINOR,
	"version_patch" : PATCH
})";
    // Each capitalised word occurs once in the layout, so replacing the first match is enough.
    for (const auto& [word, now] :
        {std::pair<const char*, std::string>{"VERSION", save_version}, {"MAJOR", std::to_string(version_major)},
            {"MINOR", std::to_string(version_minor)}, {"PATCH", std::to_string(version_patch)}})
        laid_out = replace_first(laid_out, word, now);
    CHECK(area.text("settings.json") == laid_out);
    // The clock is shared by the whole program, so later tests need the earlier one back.
    set_game_clock(real);
}

TEST_CASE("versions compare by major, minor and patch")
{
    save_area area;
    struct {
        const char* versions;
        bool newer, older;
    } cases[] = {
        {"", false, false},
        {R"(, "version_major": 1, "version_minor": 4, "version_patch": 99)", true, false},
        {R"(, "version_major": 0, "version_minor": 9, "version_patch": 0)", false, true},
        {R"(, "version_major": 2, "version_minor": 0, "version_patch": 0)", true, false},
        {R"(, "version_major": "1")", false, false},
    };
    for (const auto& c : cases) {
        CAPTURE(c.versions);
        put(area, first_slot, std::string(R"({"data": {})") + c.versions + "}");
        area.open_slot(1);
        CHECK(db_version_newer_than("shared", 1, 4, 2) == c.newer);
        CHECK(db_version_older_than("shared", 1, 4, 2) == c.older);
    }
}

TEST_CASE("no file, however damaged, stops the start")
{
    save_area area;
    save_amount(1);
    settings_set("main volume", 0.25);
    settings_set("fog of war", false);
    const std::string files[] = {first_slot, "settings.json", "settings_shared.json"};
    const std::string pieces[] = {
        "null", "[]", "{", "\"", "1e999", "\\u12", "-", ",", std::string(1, '\0'), "\xff\xfe", "{\"data\":{}}", ""};
    // The fixed seed brings the same damage on every run, so a failure can be repeated.
    random_source random(5);
    for (const std::string& file : files) {
        const std::string good = area.text(file);
        for (int round = 0; round < 100; ++round) {
            std::string text = good;
            // Makes one to three changes, each putting a piece in place of 0 to 12 characters;
            // with 0 the piece is inserted. replace cuts off a length that runs past the end.
            for (int change = 0; change < 1 + round % 3; ++change)
                text.replace(random.whole(0, text.size() - 1), random.whole(0, 12), *random.pick(pieces));
            put(area, file, text);
            // The loop has no checks of its own: the test passes if none of these calls throws,
            // including a store after the start.
            area.restart();
            difficulty_sandbox_load();
            gamedata_build_languages();
            settings_apply_all();
            store("general", "Exp", "Amount", round);
        }
        // Puts the intact text back before the next file is damaged.
        put(area, file, good);
    }
}

TEST_CASE("a file that claims more than the memory holds neither stops the start nor is replaced")
{
    save_area area;
    // 2 to the power of 40 bytes is 1 TiB. resize_file only sets the length, which takes up no
    // such room where the file system keeps sparse files.
    constexpr std::uintmax_t claimed = std::uintmax_t(1) << 40;
    for (const std::string file : {"settings.json", "settings_shared.json", "save_shared_1.dat"}) {
        CAPTURE(file);
        put(area, file, "");
        std::filesystem::resize_file(area.path(file), claimed);
        area.told_and_warned().clear();
        area.restart();
        CHECK(area.told_and_warned().size() == 1);
        settings_set("main volume", 0.25);
        settings_set("fog of war", false);
        save_amount(1);
        // The settings and the slot have all been changed by now, and the oversized file must
        // still have its full length.
        CHECK(std::filesystem::file_size(area.path(file)) == claimed);
        delete_file(area.path(file));
    }
}
