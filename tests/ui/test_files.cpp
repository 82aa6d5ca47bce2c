/*
 * Checks how screen files are found, compiled, kept and run, and what scripts can call. Loading
 * compiles a file and reports errors through the log and its result, while executing runs the
 * compiled form and builds the elements. The cases write their files into the folder of
 * screen_test, except the first, which reads the game's own screens.
 */
#include "screen_test.h"

TEST_CASE("screens: every one of the game can be read")
{
    set_file_root(file_root::working, "");
    std::string errors;
    set_log_listener([&](const std::string& line) { errors += line + "\n"; });
    start_up_ui();
    for (const std::string& path : ui_list_screens())
        uiFileLoad(path);
    // The listener holds errors by reference, so it has to be taken off before that string goes
    // away.
    set_log_listener({});
    CHECK(errors == "");
}

TEST_CASE("a file is compiled once, and an error in it names file and line")
{
    screen_test test;
    const std::string path = test.write("a", "build UiRoot { Note(1) }");
    uiFileExecute(path);
    test.write("a", "build UiRoot { Note(2) }");
    uiFileExecute(path);
    // The second run still notes 1 although the file now says 2: execution uses what was compiled
    // before, until uiFileLoad reads the file again.
    CHECK(test.noted() == "[1,1]");
    CHECK(uiFileCheckForChanges(path));
    // Loading accepts lists within lists, here [path, [path]].
    CHECK(uiFileLoad(make_ref<array>(std::initializer_list<value>{path, make_ref<array>(std::initializer_list<value>{path})})));
    CHECK_FALSE(uiFileCheckForChanges(path));
    CHECK(ui_element_in(uiFileExecute(path))->file_origin() == value(path));
    CHECK(test.noted() == "[2]");

    test.write("broken", "build UiRoot {\n  x=-1\n}");
    CHECK_FALSE(uiFileLoad(test.path("broken")));
    CHECK(test.logged("UI: ZU_vuvudad/ui/broken.ui: "));
    CHECK(test.logged("line 2"));
    // Loading the broken file logs and returns false, but executing it throws.
    CHECK_THROWS_WITH_AS(uiFileExecute(test.path("broken")), doctest::Contains("line 2"), fatal_error);
    CHECK_THROWS_AS(uiFileExecute(test.path("missing")), fatal_error);
    CHECK(ui_list_screens() == std::vector<std::string>{path, test.path("broken")});
}

TEST_CASE("screens come from their folder, and ask about no files outside the game")
{
    screen_test test;
    write_file(test.folder + "/secret.ui", "Note(\"run\") build UiRoot { }");
    test.write("a", "build UiRoot { }");
    for (const char* path : {"secret.ui", "ZU_vuvudad/ui/../../secret.ui", "/etc/passwd", "ZU_vuvudad/ui/..\\..\\secret.ui"}) {
        CAPTURE(std::string(path));
        // The refusal is quiet: no exception, just undefined here and false from uiFileLoad.
        CHECK(uiFileExecute(path).is_undefined());
        CHECK_FALSE(uiFileLoad(path));
    }
    test.open(R"(build UiRoot { Note(FileExists("secret.ui"), FileExists("../" + "secret.ui"), FileExists("/etc/passwd")) })");
    CHECK(test.noted() == "[true,false,false]");
}

TEST_CASE("box types: the game's win, the framework's give way")
{
    screen_test test;
    // With false the type gives way to a Button that is already there. Without it, the Box below
    // is replaced.
    uiAddBoxType<test_item>("Button", false);
    uiAddBoxType<test_item>("Box");
    const uiClassRoot& root = test.open("build UiRoot { build Button { } build Box { } }");
    CHECK(root.children()[0]->GetType() == "test_button");
    CHECK(root.children()[1]->GetType() == "test_item");
}

TEST_CASE("what every screen can count and ask")
{
    // The array row goes from [1,2,3,4] to [3,4] to [3,9,4]. Popping an empty array gives
    // undefined, noted as null.
    static constexpr struct {
        const char* call;
        const char* gives;
    } cases[] = {
        {"Clamp(5, 1, 3)", "3"},
        {"Lerp(2, 4, 0.5)", "3"},
        {"Round(-2.5)", "-3"},
        {"Sign(-4)", "-1"},
        {"String(2)", "\"2\""},
        {"IsStruct({})", "true"},
        {"var a = [1, 2] ArrayPush(a, 3, 4) ArrayDelete(a, 0, 2) ArrayInsert(a, 1, 9) a", "[3,9,4]"},
        {"var b = [1] ArrayPop(b) ArrayPop(b)", "null"},
        {"ArrayDelete([], 5, 5)", "null"},
        {"GetPointerX() > 99999", "true"},
    };
    for (const auto& [call, gives] : cases) {
        CAPTURE(std::string(call));
        screen_test test;
        const std::string path = test.write("a", "var f = fn { " + std::string(call) + " } Note(f()) build UiRoot { }");
        uiFileExecute(path);
        CHECK(test.noted() == "[" + std::string(gives) + "]");
    }
}
