// check_content ROOT
// Names everything that code, screens or game data refer to and that does not exist. rules.cpp says what refers to what.

#include "catalogue.h"
#include "core/files.h"
#include "font_letters.h"
#include "rules.h"
#include "translations.h"
#include "words.h"

#include <algorithm>
#include <iostream>

namespace {

// Follows each name that code, screens and game data refer to and looks it up in the catalogue.
// What the walks find comes down to expect(), which counts it and decides, and report(), which
// prints a fault and counts it. The walk over the source folders also fills quoted_, which the
// check of templates reads afterwards.
class content_check {
public:
    explicit content_check(const std::string& root) : root_(root), names_(root + "/content") {}

    // Returns 1 when at least one fault was reported and 0 otherwise. Kinds without a list are
    // printed but don't make the run fail.
    int run()
    {
        for (const std::string& problem : names_.unreadable)
            report(problem, "can't be read");
        for (const auto& [table, name] : names_.repeated)
            report(table, "has two rows for " + name);
        for (const data_file& file : names_.data_files()) {
            check_data(file);
            if (file.usage == "languages") {
                check_letters(file);
                check_translations(file);
            }
        }
        check_folder("content/ZU_vuvudad/ui");
        check_folder("src");
        // Has to come after both calls of check_folder: with quoted_ still empty, every template
        // would be reported.
        check_templates();
        check_pictures();

        for (const auto& [kind, count] : unchecked_)
            std::cout << "Not checked, there is no list yet: " << kind << " (" << count << " names)\n";
        std::cout << checked_ << " names checked, " << missing_ << " missing\n";
        return missing_ > 0;
    }

private:
    // Cuts the root off a path, so with the root "game" the path "game/content/a.csv" prints as
    // "content/a.csv". Other places, such as a template's name, print as they are.
    void report(const std::string& where, const std::string& what)
    {
        std::cout << (where.starts_with(root_ + "/") ? where.substr(root_.size() + 1) : where) << ": " << what << '\n';
        ++missing_;
    }

    // `may_go_on`: code can add an ending.
    void expect(const std::string& kind, const std::string& name, const std::string& where, bool may_go_on = false)
    {
        const auto spans = exception_rules();
        // These names leave before a counter moves, so they appear neither as checked nor as
        // missing.
        if (name.empty() || name[0] == '{'
            || std::any_of(spans.begin(), spans.end(), [&](const exception_rule& e) { return e.kind == kind && e.word == name; }))
            return;
        // A kind that the catalogue has no names for is no fault; run() lists it with the number
        // of references to it.
        if (!names_.knows(kind)) {
            ++unchecked_[kind];
            return;
        }
        ++checked_;
        // With may_go_on it is enough that the catalogue knows a longer name: "snd_walk_" passes
        // when there is a "snd_walk_1".
        if (!names_.has(kind, name) && !(may_go_on && names_.has_beginning(kind, name)))
            report(where, "no " + kind + " \"" + name + "\"");
    }

    // The first row that fits ends the search, even when its kind is empty. Only a word that fits
    // no row is tried as the key of a text.
    void check_word(const std::string& word, const std::string& where, bool may_go_on)
    {
        // The word must be longer than beginning and ending together. So "s_" doesn't fit the row
        // "s_"; it goes on to the row that ends in "_" and names nothing.
        for (const word_rule& rule : word_rules())
            if (word.size() > rule.begins.size() + rule.ends.size() && word.starts_with(rule.begins) && word.ends_with(rule.ends)
                && word.find_first_of(" <*%") == std::string::npos) {
                // Names found by their ending are looked up without folders: "a/b/pda.ui" becomes
                // "pda.ui". Without a slash, find_last_of gives npos, and adding 1 makes it 0,
                // which keeps the whole word.
                const bool in_folder = !rule.ends.empty();  // its folder is known
                if (!rule.kind.empty())
                    expect(std::string(rule.kind), in_folder ? word.substr(word.find_last_of('/') + 1) : word, where, may_go_on);
                return;
            }
        if (names_.looks_like_text_key(word))
            expect("text", word, where, may_go_on);
    }

    // Goes down into inner folders first. Paths stay relative to the root, and the root is added
    // only for reading.
    void check_folder(const std::string& folder)
    {
        const folder_list list = list_folder(root_ + "/" + folder);
        for (const std::string& inner : list.folders)
            check_folder(folder + "/" + inner);
        for (const std::string& file : list.files) {
            const bool screen = file.ends_with(".ui");
            if (!screen && !file.ends_with(".cpp") && !file.ends_with(".h"))
                continue;
            const std::string path = folder + "/" + file;
            // A file that can't be read counts as empty and yields no words.
            for (const source_word& found : words_of(read_file(root_ + "/" + path).value_or(""))) {
                // Collected whether or not a rule fits, because check_templates needs all the
                // quoted words.
                if (found.quoted)
                    quoted_.insert(found.word);
                const std::string where = path + ":" + std::to_string(found.line);
                const auto calls = call_rules();
                const auto rule =
                    std::find_if(calls.begin(), calls.end(), [&](const call_rule& r) { return r.function == found.call; });
                // The function decides before the look of the word does. Bare words count only in
                // screens, as in C++ they are identifiers, and only code may leave an ending open.
                if (found.quoted && rule != calls.end())
                    expect(std::string(rule->kind), found.word, where, true);
                else if (found.quoted || screen)
                    check_word(found.word, where, !screen);
            }
        }
    }

    // A template gets onto a map only when code names it. Code may add the ending: "r_city_park_cafe" and "_2", "r_base_bed_" and
    // "1".
    void check_templates()
    {
        // A quoted word that is itself a template stands for that template alone and doesn't vouch
        // for longer names.
        const auto is_stem = [&](const std::string& word) { return quoted_.contains(word) && !names_.has("template", word); };
        for (const std::string& name : names_.all("template")) {
            bool named = quoted_.contains(name);
            // Tries the name up to each underscore, without and with it: "r_base_bed_1" gives "r",
            // "r_", "r_base", "r_base_", "r_base_bed" and "r_base_bed_".
            for (std::size_t line = name.find('_'); !named && line != std::string::npos; line = name.find('_', line + 1))
                named = is_stem(name.substr(0, line)) || is_stem(name.substr(0, line + 1));
            if (!named)
                report(name, "no map has this template, as nothing in src/ names it (docs/templates.md, \"Onto a map\")");
        }
    }

    void check_pictures()
    {
        for (const picture_rule& rule : picture_rules())
            for (const std::string& name : names_.all(std::string(rule.kind)))
                expect("sprite", std::string(rule.sprite) + name, std::string(rule.kind) + " " + name);
    }

    void check_data(const data_file& file)
    {
        // The path begins inside the record. In the file of languages the record "languages" is
        // the id, and the path "english.csv" fits the rule "*.csv".
        const auto each = [&](const value& v, const std::string& id, const std::string& path) { check_value(v, file, id, path); };
        if (const array* list = file.data.as_array())
            for (const value& element : list->items)
                each(element, "", "*");
        if (const record* records = file.data.as_record())
            for (const record::member& member : records->members())
                each(member.content, member.name.str(), "");
    }

    // Every character of a language's texts must show.
    void check_letters(const data_file& file)
    {
        const record* languages = file.data["languages"].as_record();
        for (std::size_t i = 0; languages && i < languages->size(); ++i) {
            const record::member& language = languages->members()[i];
            const std::string table = root_ + "/content/" + std::string(language.content["csv"].text());
            const std::string font = root_ + "/content/" + std::string(language.content["font"].text());
            // An unreadable table counts as empty and lacks no letters here; the field rule for
            // "*.csv" looks after the file itself.
            const std::string lacking = characters_without_letters(font, read_file(table).value_or(""));
            if (!lacking.empty())
                report(table, "its font has no letters for " + lacking);
        }
    }

    void check_translations(const data_file& file)
    {
        const value languages = file.data["languages"];
        const auto table_of = [&](const value& language) { return root_ + "/content/" + std::string(language["csv"].text()); };
        const std::string english = read_file(table_of(languages["english"])).value_or("");
        // English is compared with itself too, where only texts cut by a comma can come up.
        if (const record* all = languages.as_record())
            for (const record::member& language : all->members())
                for (const std::string& fault : translation_faults(english, read_file(table_of(language.content)).value_or("")))
                    report(table_of(language.content), fault);
    }

    // `path` as the rules write it, with "*" for elements and for members that they don't name.
    void check_value(const value& v, const data_file& file, const std::string& id, const std::string& path)
    {
        const auto under = [&](const std::string& name) { return path.empty() ? name : path + "." + name; };
        if (const array* list = v.as_array()) {
            // Elements get "*" instead of their index, so one rule covers a list of any length.
            for (const value& element : list->items)
                check_value(element, file, id, under("*"));
        } else if (const record* members = v.as_record()) {
            for (const record::member& member : members->members())
                check_value(member.content, file, id, under(member.name.str()));
        } else if (v.is_text()) {
            check_text(std::string(v.text()), file, id, path);
        }
    }

    // Compares part by part, and both sides must end together: "arma.*" fits "arma.0" but not
    // "arma", as "*" is left over.
    static bool matches(std::string_view pattern, std::string_view path)
    {
        while (!pattern.empty() && !path.empty()) {
            const std::string_view wanted = pattern.substr(0, pattern.find('.')), given = path.substr(0, path.find('.'));
            if (wanted != "*" && wanted != given)
                return false;
            // The last part has no dot behind it, so min keeps the cut within the view.
            pattern.remove_prefix(std::min(pattern.size(), wanted.size() + 1));
            path.remove_prefix(std::min(path.size(), given.size() + 1));
        }
        return pattern.empty() && path.empty();
    }

    void check_text(const std::string& text, const data_file& file, const std::string& id, const std::string& path)
    {
        const std::string where = file.path + ", " + (id.empty() ? file.usage : id) + (path.empty() ? "" : " " + path);
        // A field rule that fits replaces the word rules, so a text in a known field is checked
        // whatever it looks like.
        for (const field_rule& rule : field_rules())
            if (rule.usage == file.usage && matches(rule.path, path)) {
                expect(std::string(rule.kind), text, where);
                return;
            }
        check_word(text, where, false);
    }

    // Must not end in a slash, as paths are built and shortened with one added.
    std::string root_;
    catalogue names_;
    std::set<std::string> quoted_;  // in code and screens
    std::map<std::string, int> unchecked_;
    int checked_ = 0, missing_ = 0;
};

}

int main(int count, char** words)
{
    // The exit code 2 keeps a wrong call apart from the 1 for faults.
    if (count != 2) {
        std::cerr << "check_content ROOT\n";
        return 2;
    }
    return content_check(words[1]).run();
}
