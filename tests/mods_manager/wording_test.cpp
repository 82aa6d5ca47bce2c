// The manager's texts in their places, in both languages: names of mods can be long, and the store has much to say.

#include "misfits.h"
#include "mod_menu.h"

#include "foundation/language.h"
#include "foundation/string_table.h"
#include "ui/state.h"

namespace {

// Empty when everything fits; otherwise one line for each misfit, which the failing check then
// prints.
std::string misfits()
{
    std::string found;
    for (const std::vector<drawn>& calls : drawn_screens())
        for (const std::string& misfit : find_misfits(calls, whole_screen))
            found += misfit + "\n";
    record_drawing(false);
    return found;
}

}

TEST_CASE_FIXTURE(mod_menu, "a long list of mods and all that the workshop says fit the manager in both languages")
{
    connect();
    const string_table texts = load_string_table("ZU_vuvudad/texts/english.csv").value();
    const std::string name(60, 'W');
    // Twelve mods, 10 to 21. add supplies the icon, and the write after it replaces meta.ini with
    // a name of sixty wide letters and a description of 121 characters, two names and a space.
    for (int i = 10; i < 22; ++i) {
        add(std::to_string(i), "");
        mods.write(std::to_string(i), "meta.ini",
            "[mod]\nname=" + name + "\ndescription=" + name + " " + name + "\nversion=1.2.3.4567890\nauthor=" + name + "\n");
    }
    mods.load();
    for (const char* language : {"english", "russian"}) {
        CAPTURE(language);
        REQUIRE(language_set_new_language(language));
        REQUIRE(game.choose("mods"));
        game.step(2);
        CHECK(misfits() == "");
        REQUIRE(game.choose("delete 1"));
        game.step(2);
        CHECK(misfits() == "");
        REQUIRE(game.choose("no"));
        REQUIRE(game.choose("upload 1"));
        game.step(2);
        CHECK(misfits() == "");
        REQUIRE(game.choose("yes"));
        // The status is given the key and not the English wording, so one loop serves both
        // languages. Each text has a frame to appear before it is measured.
        for (const auto& [key_of_text, english] : texts) {
            if (!key_of_text.starts_with("mods.upload."))
                continue;
            uiGetData().get("ugc_upload_status").as_record()->set("error_string", key_of_text);
            game.step();
            CHECK(misfits() == "");
        }
        // Back to the main menu, where the round for the next language begins with its choice of
        // "mods".
        REQUIRE(game.choose("close"));
        REQUIRE(game.choose("back"));
    }
}
