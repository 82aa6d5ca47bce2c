/*
 * Checks the cursor-style database calls: the messages for calls out of order, which writes count
 * as a change, and how databases in one group share a file. Calls follow the order open, read or
 * write, close, and the store helper wraps one such round. Each test starts from a new save_area.
 */
#include "save_area.h"

#include <doctest/doctest.h>

#include <cmath>

namespace {

// Gives the text of the fatal error, or an empty string if the mistake went through, which then
// fails the comparison because each expected message begins with "DB:".
std::string message_of(void (*mistake)())
{
    try {
        mistake();
    } catch (const fatal_error& error) {
        return error.what();
    }
    return "";
}

}

TEST_CASE("mistakes with the cursor say what was forgotten")
{
    struct {
        void (*mistake)();
        const char* message;
    } cases[] = {
        {[] { db_open("nothing"); }, "Database \"nothing\" has not been created with db_create()"},
        {[] {
             db_open("general");
             db_open("chest");
         },
            "Please call db_close() before db_open()"},
        {[] { db_read("a", "b"); }, "Please call db_open() before db_read()"},
        {[] { db_write("a", "b", 1); }, "Please call db_open() before db_write()"},
        {[] { db_key_exists("a", "b"); }, "Please call db_open() before db_key_exists()"},
        {[] { db_section_exists("a"); }, "Please call db_open() before db_section_exists()"},
        {[] {
             // Naming another file without loading it makes the whole group count as not loaded,
             // so reading its member "general" fails.
             db_set_filename("shared", "other.dat");
             db_read_ext("general", "a", "b");
         },
            "\"general\" has not been loaded"},
        {[] { db_force_save("raid"); }, "Trying to save unsaveable database \"raid\""},
        {[] { db_load("tutorial"); }, "Trying to load unloadable database \"tutorial\""},
    };
    for (const auto& c : cases) {
        // A mistake can leave the cursor open, as the second case does with "general", so each
        // case needs a fresh start.
        save_area area;
        CHECK(message_of(c.mistake) == "DB:\n" + std::string(c.message) + "\n ");
    }
}

TEST_CASE("only what differs marks a database changed")
{
    save_area area;
    const auto numbers = ref<array>(new array{1, 2});
    store("general", "a", "number", 5);
    store("general", "a", "list", numbers);
    // Writes one value and tells whether that marked the database. After db_close(true) the flag
    // is still there to be read, and the exchange clears it so that the next call starts from
    // unchanged.
    const auto changes = [](const value& name, const value& content) {
        db_open("general");
        db_write("a", name.text(), content);
        db_close(true);
        return std::exchange(db_get_record("general").changed, false);
    };
    // A difference of 0.000001 counts as equal and one of 0.1 does not; writing undefined to an
    // absent key changes nothing.
    CHECK_FALSE(changes("number", 5));
    CHECK_FALSE(changes("number", 5.000001));
    CHECK(changes("number", 5.1));
    CHECK_FALSE(changes("absent", value()));

    numbers->push(3);
    CHECK_FALSE(changes("list", numbers));  // the same array, changed in place
    CHECK(db_read_ext("general", "a", "list").size() == 3);
    // Arrays are compared by identity: this one has the same three elements as the stored one but
    // is another array, so it counts as a change.
    CHECK(changes("list", ref<array>(new array{1, 2, 3})));

    db_open("general");
    db_key_delete("a", "number");
    db_close(true);
    // Deleting a key does not set the flag.
    CHECK_FALSE(db_get_changed("general"));
    CHECK(changes("infinite", HUGE_VAL));
    // Zero after infinity is no change, so the infinite number already counts as 0.
    CHECK_FALSE(changes("infinite", 0));  // JSON has no word for it
}

TEST_CASE("members of a group share one file and keep apart")
{
    save_area area;
    store("shared", "difficulty", "smart_ai", true);
    store("ftue", "ftue", "seen", 1);
    CHECK(db_read_ext("chest", "ftue", "seen").is_undefined());
    db_open("shared");
    CHECK(db_section_exists("chest"));
    db_close();
    const std::string text = area.text("save_shared_1.dat");
    // A member's data lies under its own alias, then section, then name, while the sections of
    // "shared" itself stand beside the members.
    CHECK(text.find(R"("ftue":{"ftue":{"seen":1}})") != std::string::npos);
    CHECK(text.find(R"("difficulty":{"smart_ai":true})") != std::string::npos);

    // Clearing the group empties its members but leaves the "difficulty" section of "shared".
    db_clear("shared");
    CHECK(db_read_ext("ftue", "ftue", "seen").is_undefined());
    CHECK(db_read_ext("shared", "difficulty", "smart_ai").truthy());
}
