/*
 * Builds small language tables in a scratch folder and checks how texts, fonts and damaged files
 * are handled, then checks the game's own tables against each other. The tables fixture points the
 * working file root at its folder and puts it back when destroyed, so the last test, which uses a
 * plain save_area, reads the real content. With tables, choosing a language comes before
 * gamedata_build_languages, because the build loads the language that the setting names.
 */
#include "save_area.h"

#include "core/json.h"
#include "core/text_map.h"
#include "engine/graphics/draw.h"
#include "engine/text/fonts.h"
#include "foundation/difficulty_table.h"
#include "foundation/settings_table.h"
#include "foundation/string_table.h"

#include <doctest/doctest.h>

#include <set>

namespace {

// What the game fills in, such as "[ITEM_NAME]". A text that is nothing but brackets names a button.
std::multiset<std::string> placeholders(const std::string& text)
{
    // A multiset counts repeats and ignores order: "[A] or [A]" gives "[A]" twice, and a
    // translation may swap two different placeholders. When no '[' is left, the search for ']'
    // starts at npos, finds nothing and ends the loop.
    std::multiset<std::string> found;
    for (std::size_t from = text.find('['), to; (to = text.find(']', from)) != text.npos; from = text.find('[', to))
        found.insert(text.substr(from, to + 1 - from));
    // A text such as "[ITEM_NAME]" with nothing around it yields itself as its only match and so
    // counts as having no placeholders.
    if (found.contains(text))
        found.clear();
    return found;
}

// A working directory with tables of its own.
struct tables : save_area {
    tables()
    {
        // The save_area base has already run a whole start on the usual working root; from here
        // on, content is read from this fixture's folder.
        start_up_fonts();
        set_file_root(file_root::working, folder + "content/");
        create_folder(folder + "content/ZU_vuvudad/gamedata");
        write("font.otb", "no font, but a file");
        write("ZU_vuvudad/gamedata/alias_map.csv", "Hello there,greeting\ngoodbye,parting\n");
        // The byte order mark and a column order other than in german.csv make the loader go by
        // the header's names. "bad_1" has four digits and "bad_2" a letter straight after its
        // five, so neither row is taken, while "00014_x" is. The backslash and n in "lines" are
        // two characters in the file and become a line break when shown.
        write("english.csv",
            "\xef\xbb\xbfOther,Text,Number,Descriptor\n"
            ",Hello,00012,greeting\n,Bye,00013,parting\n,\"One\\ntwo, three\",00014_x,lines\n,Zone,00015,zone\n"
            ",no,1234,bad_1\n,no,12345x,bad_2\n");
        // The empty text for "parting" makes German fall back on the English "Bye".
        write("german.csv", "Number,Descriptor,Text\n00012,greeting,Hallo\n00013,parting,\n");
        language_set_data(languages({"english", "german"}));
    }
    // Runs before the base's destructor deletes the folder, so the working root doesn't go on
    // pointing at a deleted place.
    ~tables() { set_file_root(file_root::working, "./"); }

    void write(const std::string& file, const std::string& text) { REQUIRE(write_file(folder + "content/" + file, text)); }
    // Each id gets the table "<id>.csv" whether or not such a file was written, which is how a
    // language without a table is made.
    static ref<record> languages(std::initializer_list<const char*> ids)
    {
        const auto records = make_ref<record>();
        for (const std::string id : ids)
            records->set(id, ref<record>(new record{{"csv", id + ".csv"}, {"font", "font.otb"}}));
        return ref<record>(new record{{"languages", records}});
    }
};

}

TEST_CASE("a text is found by its key, its wording, or in English")
{
    tables t;
    settings_set("language", "german");
    gamedata_build_languages();
    CHECK(language_current() == "german");
    // "Goodbye" matches the alias "goodbye" whatever its case, leads to "parting", finds no German
    // text and ends at "Bye". A number joined to a descriptor works only if all five digits are
    // there, and what can't be resolved comes back as it was asked.
    struct {
        const char* asked;
        const char* shown;
    } cases[] = {
        {"greeting", "Hallo"},
        {"parting", "Bye"},
        {"zone", "Zone"},
        {"lines", "One\ntwo, three"},
        {"Hello there", "Hallo"},
        {"hello there", "Hallo"},
        {"Goodbye", "Bye"},
        {"00012_greeting", "Hallo"},
        {"0012_greeting", "0012_greeting"},
        {"00012_nothing", "00012_nothing"},
        {"bad_1", "bad_1"},
        {"bad_2", "bad_2"},
        {"", ""},
        {"   ", "   "},
    };
    // The second round asks for the same texts again, so an earlier lookup must not change a later
    // answer.
    for (int round = 0; round < 2; ++round)
        for (const auto& c : cases)
            CHECK(language_get_string(c.asked) == c.shown);
    // Words are looked up one by one: the double space shrinks to one, and "x", which has no
    // entry, is passed through.
    CHECK(language_get_string_iterative("greeting  zone x") == "Hallo Zone x");
    CHECK(language_get_string_multiline("greeting\nHello there") == "Hallo\nHallo");

    language_dump_missing();
    const std::string missing = read_file(t.folder + "Missing_Translations.txt").value();
    // The four-digit form is reported as missing; the five-digit one without a row is not,
    // although both came back unchanged.
    CHECK(missing.find("0012_greeting\n") != std::string::npos);
    CHECK(missing.find("00012_nothing") == std::string::npos);
}

TEST_CASE("a language that can't be used leaves the game in one that can")
{
    tables t;
    // "no_table" has no file behind it, and the table of "no_columns" lacks the Descriptor column.
    language_set_data(t.languages({"english", "german", "no_table", "no_columns"}));
    t.write("no_columns.csv", "Number,Text\n00012,x\n");
    gamedata_build_languages();
    REQUIRE(language_set_new_language("german"));
    for (const char* id : {"no_table", "no_columns", "unknown"}) {
        // A refused switch must leave both the loaded texts and the stored setting at German.
        CHECK_FALSE(language_set_new_language(id));
        CHECK(language_get_string("greeting") == "Hallo");
        CHECK(settings_get("language").text() == "german");

        // As if a mod had gone between two starts.
        settings_set("language", id);
        gamedata_build_languages();
        // At a start there is no earlier language to stay in, so an unusable setting leads to
        // English.
        CHECK(language_get_string("greeting") == "Hello");
        // The next round expects to begin in German.
        language_set_new_language("german");
    }
    // Each of the three rounds fails twice, once in the switch and once in the build, yet only
    // three texts are shown in all.
    CHECK(shown_texts().size() == 3);
}

TEST_CASE("damaged language files never stop the start")
{
    // In turn: an empty file, a header cut short, a lone quote, bytes that are not UTF-8, and a
    // quoted field that is never closed.
    const std::string damages[] = {"", "Number", "\"", std::string(300, '\xff'), "Number,Descriptor,Text\n\"00012,greeting"};
    for (const std::string& damage : damages) {
        tables t;
        t.write("english.csv", damage);
        t.write("ZU_vuvudad/gamedata/alias_map.csv", damage);
        gamedata_build_languages();
        // With no usable row left, the key itself is shown.
        CHECK(language_get_string("greeting") == "greeting");
        t.write("languages.json", damage);
        CHECK_FALSE(language_load_data("languages.json"));
        language_start_up();
        gamedata_build_languages();
    }
    tables t;
    // This is well-formed JSON with wrong types, a number for a file name and a word for the font
    // sizes, so the parser accepts it and the language code has to cope.
    const value odd = json_parse(R"({"languages": {"english": {"csv": 5, "font": "font.otb", "font_sizes": "big"}}})").content;
    language_set_data(ref<record>(odd.as_record()));
    gamedata_build_languages();
    CHECK(language_get_string("greeting") == "greeting");
}

TEST_CASE("design fonts stand for the language's six")
{
    tables t;
    gamedata_build_languages();
    CHECK(language_resolve_font("font_munro_32px") == language_get_font(4));
    // The size comes out as 32 although the font.otb of these tables holds plain words.
    CHECK(font_size(language_get_font(4)) == 32);
    CHECK(language_resolve_font("font_of_nobody") == no_font);
    draw_set_font_language(language_get_font(2));
    CHECK(drawing().font == language_get_font(2));
}

TEST_CASE("the game's own texts are whole")
{
    save_area area;
    REQUIRE(language_load_data());
    const auto english = load_string_table("ZU_vuvudad/texts/english.csv");
    const auto russian = load_string_table("ZU_vuvudad/texts/russian.csv");
    const auto aliases = load_alias_map("ZU_vuvudad/gamedata/alias_map.csv");
    // The tables are dereferenced below, so the test must end here if one didn't load. doctest
    // can't take a bare && apart, hence the second pair of parentheses.
    REQUIRE((english && russian && aliases));
    for (const auto& [wording, key] : *aliases)
        CHECK_MESSAGE(english->contains(key), key);
    for (const auto& [key, text] : *russian)
        CHECK_MESSAGE(english->contains(key), key);
    for (const auto& [key, text] : *english) {
        // Together with the loop above, this makes both languages have exactly the same keys.
        REQUIRE_MESSAGE(russian->contains(key), key);
        CHECK_MESSAGE(placeholders(text) == placeholders(russian->find(key)->second), key);
        if (key.starts_with("map.generation."))  // the loading screen adds three dots
            CHECK_MESSAGE((!text.ends_with('.') && !russian->find(key)->second.ends_with('.')), key);
    }

    // Every label and description of the menus has words in both languages.
    const auto translated = [&](const std::string& text) {
        const auto alias = aliases->find(text);
        const std::string& key = alias != aliases->end() ? alias->second : text;
        return text.empty() || (english->contains(key) && russian->contains(key));
    };
    for (const setting_definition& s : settings_table)
        CHECK_MESSAGE(translated(s.description), s.name);
    for (const difficulty_definition& d : difficulty_table)
        CHECK_MESSAGE((translated(d.label) && translated(d.description)), d.name);
}
