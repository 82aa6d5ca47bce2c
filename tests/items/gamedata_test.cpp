/*
 * Loads small JSON files from a folder of the test's own, then looks at the resulting table or at
 * the text of the fatal error. The fixture points the working file root at that folder, the tests
 * fill it through index and write, and the load comes last. The file root and the registered
 * usages outlive a test, so the fixture sets both again when it ends.
 */
#include "world/gamedata.h"

#include "core/files.h"
#include "core/log.h"
#include "core/text.h"
#include "game/folders.h"
#include "test_folder.h"

#include <doctest/doctest.h>

namespace {

// A working directory of its own with the files that a test writes.
struct data_folder {
    data_folder()
    {
        set_log_echo(false);
        register_gamedata_usages();
        set_file_root(file_root::working, folder);
    }
    ~data_folder()
    {
        register_gamedata_usages();
        set_file_root(file_root::working, before);
        delete_folder(folder);
    }

    void index(const std::string& files, const std::string& path = "gamedata_order.json")
    {
        write(path, R"({"version":0,"usage":"index","data":)" + files + "}");
    }
    void write(const std::string& path, const std::string& text)
    {
        // Without a slash find_last_of gives npos, and npos + 1 wraps to 0, so just the folder
        // itself is created; "more/two.json" gives "more/".
        create_folder(folder + "/" + path.substr(0, path.find_last_of('/') + 1));
        write_file(folder + "/" + path, text);
    }

    // Read before the constructor's body moves the working root, so that the destructor can put it
    // back.
    std::string before = file_root_path(file_root::working);
    std::string folder = new_test_folder();
};

std::string ids(std::string_view usage)
{
    std::string text;
    for (const key id : gamedata(usage).ids)
        text += id.str() + " ";
    return text;
}

std::string load_error()
{
    try {
        gamedata_initialize_and_load();
    } catch (const fatal_error& error) {
        return std::string(trim(error.what()));
    }
    return "";
}

}

TEST_CASE("indexes lead to files beside them, later files replace records and move ids")
{
    data_folder files;
    files.index(R"(["one.json", "more\\index.json"])");
    files.index(R"(["two.json"])", "more/index.json");
    files.write("one.json", R"({"version":0,"usage":"caliber","data":{"a":{"name":"A","old":1},"b":{},"c":{}}})");
    // The byte order mark needs a literal of its own, as a raw string would keep the escapes as
    // plain characters.
    files.write("more/two.json",
        "\xEF\xBB\xBF"
        R"({"version":0,"usage":"caliber","data":{"a":{"name":"new A"}},"order":["b","a"]})");
    static int loaded = 0;
    gamedata_register({.name = "caliber", .loaded = [](gamedata_table& table) { loaded += int(table.ids.size()); }});
    gamedata_initialize_and_load();
    // From a b c, the order in two.json moves b to the end and then a: a c b, then c b a.
    CHECK(ids("caliber") == "c b a ");
    // 3 and not 6: the callback ran once on the finished table, not after each file.
    CHECK(loaded == 3);
    const ref<record> a(gamedata("caliber").records->get("a").as_record());
    CHECK(a->get("name").text() == "new A");
    CHECK_FALSE(a->has("old"));

    gamedata_initialize_and_load();
    CHECK(ids("caliber") == "c b a ");
}

TEST_CASE("a data file that can't be used stops the game with its name")
{
    const struct {
        const char* file;
        std::string message;
    } cases[] = {
        {nullptr, "\"file.json\" doesn't exist"},
        {R"({"version":1,"usage":"item","data":{}})", "Gamedata:\nVersion mismatch for \"file.json\""},
        {R"({"version":1,"usage":"npc","data":{}})", ""},
        {R"({"version":0,"usage":"ai_barks","data":{}})", "Gamedata:\nUnrecognised usage \"ai_barks\""},
        {R"({"version":0,"usage":"item"})", "Gamedata:\n\"file.json\" needs \"version\", \"usage\" and \"data\""},
        {R"({"version":0,"usage":"index","data":["gamedata_order.json"]})",
            "Gamedata:\nThe index \"gamedata_order.json\" lists itself"},
    };
    for (const auto& each : cases) {
        // A new folder for each case, so the first one really lacks its file.
        data_folder files;
        files.index(R"(["file.json"])");
        if (each.file)
            files.write("file.json", each.file);
        CHECK(load_error() == each.message);
    }
}
