/*
 * Translates keys and English wording into the current language and supplies the fonts to draw
 * them with. Records name a string table and a font file for each language; `use_language` loads
 * both and replaces those in use. A lookup tries the cached answers, the language's texts, the
 * aliases and the English texts in turn, and returns the text itself when nothing fits. After
 * `language_start_up`, the records must be set and mods' languages added before
 * `gamedata_build_languages` loads the chosen one. The cache has to be emptied whenever the texts
 * change.
 */
#include "foundation/language.h"

#include "core/files.h"
#include "core/find.h"
#include "core/json.h"
#include "core/log.h"
#include "core/text.h"
#include "engine/graphics/draw.h"
#include "engine/system/system.h"
#include "engine/text/text_layout.h"
#include "foundation/save_database.h"
#include "foundation/settings.h"
#include "foundation/string_table.h"
#include "platform/platform.h"

#include <algorithm>
#include <array>
#include <memory>
#include <utility>

namespace {

constexpr const char* english = "english";
constexpr const char* alias_file = "ZU_vuvudad/gamedata/alias_map.csv";
// One size for each font slot, used where a language's "font_sizes" gives none.
constexpr std::array design_sizes{8, 12, 16, 24, 32, 64};
constexpr std::size_t most_answers = 4096;  // texts with numbers in them never stop coming
constexpr std::size_t most_missing = 10000;

struct design_font {
    const char* name;
    // The index into `design_sizes` and into the fonts, offsets and line heights of the state.
    // Names that share a slot share one font.
    int slot;
};
// clang-format off
constexpr design_font design_fonts[] = {
    {"font_credits_small", 0}, {"font_munro_8px", 0}, {"font_quest", 0},
    {"font_credits_big", 1}, {"font_minuscolo_16px", 1}, {"font_name_speaker", 1},
    {"font_main_menu", 2}, {"font_munro_12px", 2},
    {"font_munro_24", 3},
    {"font_credits_32px", 4}, {"font_munro_32px", 4}, {"font_quest_32px", 4},
    {"font_credits_64px", 5}, {"font_munro_64px", 5},
};
// clang-format on

// A language tag as store launchers write it, in lower case and with "-".
struct locale {
    const char* tag;
    const char* language;
};
// clang-format off
constexpr locale locales[] = {
    {"en-us", "english"}, {"en-gb", "english"}, {"en", "english"},
    {"es-es", "spanish_es"}, {"es", "spanish_es"}, {"es-mx", "spanish_latam"},
    {"zh-hans", "chinese_simplified"}, {"zh", "chinese_simplified"},
    {"pt-br", "pt_br"}, {"pt", "pt_br"},
    {"de", "german"}, {"fr", "french"}, {"it", "italian"}, {"ja", "japanese"}, {"ko", "korean"}, {"pl", "polish"},
    {"ru", "russian"}, {"tr", "turkish"},
};
// clang-format on

// Kept for the whole run; a change of language replaces texts and fonts.
struct language_state {
    ref<record> data = make_ref<record>();
    std::string current = english;
    // Lets `gamedata_build_languages` skip work that is already done; "unknown" forces it to build
    // again.
    std::string last_built = "unknown";
    string_table texts, english_texts, aliases;
    // These two tables serve every language, so they are loaded once. After a failure the flag
    // stays false and the next change of language tries again.
    bool english_loaded = false, aliases_loaded = false;
    string_table answers;  // the latest translations, by the text that was asked for
    // Texts that no table knew, gathered for `language_dump_missing`; `most_missing` limits their
    // number.
    text_set missing;
    text_set files_of_mods;  // the only ones that may lie outside the game's folder
    // Tells `language_set_data` that the texts in use came from a mod, whose files it is about to
    // forget.
    bool current_is_from_a_mod = false;
    std::array<font_id, language_font_slots> fonts;
    std::array<point, language_font_slots> offsets;
    std::array<double, language_font_slots> line_heights{-1, -1, -1, -1, -1, -1};  // -1: the font's own
    // Belongs to the font that `draw_set_font_language` selected last.
    point offset;
};

std::unique_ptr<language_state> state;

std::string content_path(std::string_view path)
{
    // A path that a mod registered is used as it stands. Any other must resolve inside the working
    // folder, or the result is an empty path.
    if (state->files_of_mods.contains(path))
        return std::string(path);
    return resolve_inside(file_root_path(file_root::working), path).value_or("");
}

// Returns what is wrong with the language's string table, or an empty text.
std::string load_texts(const value& language, string_table& into)
{
    const std::string file = content_path(language["csv"].text());
    if (!file_exists(file))
        return "Missing translation: " + file;
    auto table = load_string_table(file);
    if (!table)
        return "Language CSV missing Number/Descriptor/Text header: " + file;
    // Reached only on success, so a failed load leaves the caller's table as it was.
    into = std::move(*table);
    return {};
}

void load_english_master()
{
    const value language = language_get_records()->get(english);
    if (state->english_loaded || !language.is_record())
        return;
    const std::string problem = load_texts(language, state->english_texts);
    state->english_loaded = problem.empty();
    if (!problem.empty())
        error_box("Missing english master: " + std::string(language["csv"].text()));
}

void load_aliases()
{
    if (state->aliases_loaded)
        return;
    auto aliases = load_alias_map(content_path(alias_file));
    if (!aliases)
        return error_box(std::string("Missing alias map: ") + alias_file);
    state->aliases = std::move(*aliases);
    state->aliases_loaded = true;
}

// Returns what is wrong with the language's font, or an empty text. Letters are made when they are first drawn, so every script
// works at once.
std::string make_fonts(const value& language)
{
    const std::string file = content_path(language["font"].text());
    if (!file_exists(file))
        return "Missing font: " + file;
    for (int slot = 0; slot < language_font_slots; ++slot) {
        // Every change of language frees the old fonts, so a font id must not be kept across it;
        // ask again by name or slot.
        free_font(state->fonts[slot]);
        const int size = language["font_sizes"].at(slot).whole(design_sizes[slot]);
        // Keeps a size from the data within 4 to 256: 300 becomes 256.
        state->fonts[slot] = add_font(file, std::clamp(size, 4, 256));
        const value offset = language["font_offset"].at(slot);
        state->offsets[slot] = {offset["x"].number(), offset["y"].number()};
        state->line_heights[slot] = offset["linebreak_height"].number(-1);
    }
    return {};
}

// Returns an empty text, or what is wrong with the language, which is not used then.
std::string use_language(const std::string& id)
{
    const value language = language_get_records()->get(id);
    if (!language.is_record())
        return "Missing language: " + id;
    // Whatever can fail comes before anything in use is replaced: the texts are read into a local
    // table, and `make_fonts` looks for its file before it frees a font. A language that can't be
    // used therefore leaves the running one intact.
    string_table texts;
    std::string problem = load_texts(language, texts);
    if (problem.empty())
        problem = make_fonts(language);
    if (!problem.empty())
        return problem;
    state->texts = std::move(texts);
    state->current = id;
    state->current_is_from_a_mod = state->files_of_mods.contains(language["csv"].text());
    // The cached answers are in the previous language.
    state->answers.clear();
    load_aliases();
    load_english_master();
    return {};
}

// English is the last resort. Without its texts the game shows their keys; without its font it can't show any text and ends.
void use_english()
{
    const value language = language_get_records()->get(english);
    state->current = english;
    state->answers.clear();
    if (!language.is_record())
        return trace("Loc: there is no record for \"english\"");
    if (const std::string problem = load_texts(language, state->texts); !problem.empty())
        error_box(problem);
    load_aliases();
    load_english_master();
    if (const std::string problem = make_fonts(language); !problem.empty())
        trace_error(problem);
}

void apply_launcher_locale()
{
    const std::string& given = platform_launcher_options().epiclocale;
    // The launcher's language is only a first suggestion: once the shared settings hold a
    // language, that one stands.
    const bool chosen = !db_read_ext("shared settings", "settings", "language").is_undefined();
    if (chosen || given.empty() || !platform_is(platform_kind::epic))
        return;
    // Brings the tag into the form of `locales`: "pt_BR" becomes "pt-br", which selects the
    // language "pt_br".
    const std::string tag = replace_all(lower(given), "_", "-");
    const auto* found = find_in(locales, tag, &locale::tag);
    if (!found)
        return;
    settings_set("language", found->language);
    platform_log("[platform] epic: initial language from -epiclocale=" + given + " -> " + found->language);
}

// A gap in a translation shows the English text.
const std::string* value_of(std::string_view key)
{
    // Null means that the current language lacks the key. English fills in here only for a key
    // that is present but empty; `look_up` deals with absent keys after it has tried the aliases.
    // If English has nothing either, the empty text is returned.
    const std::string* text = find_in(state->texts, key);
    if (!text || !text->empty())
        return text;
    const std::string* master = find_in(state->english_texts, key);
    return master && !master->empty() ? master : text;
}

const std::string* alias_of(std::string_view wording)
{
    // The wording is tried as given, then with its first letter raised and lowered, so "open door"
    // also finds an alias written "Open door".
    if (const std::string* key = find_in(state->aliases, wording))
        return key;
    if (const std::string* key = find_in(state->aliases, string_make_first_uppercase(wording)))
        return key;
    return find_in(state->aliases, string_make_first_lowercase(wording));
}

bool is_blank(std::string_view text) { return text.find_first_not_of(' ') == std::string_view::npos; }

std::string look_up(std::string_view text)
{
    // A key may carry a number in front, six characters long and ending in "_". If `is_key_number`
    // accepts "_0042_door", the key looked up is "door". When that is unknown, the whole text
    // comes back, number included, and isn't noted as missing.
    if (text.size() > 6 && text[5] == '_' && is_key_number(text)) {
        const std::string* found = value_of(text.substr(6));
        return std::string(found ? *found : text);
    }
    const std::string* found = value_of(text);
    // The text may be English wording instead of a key; the alias map then gives the key that
    // belongs to it.
    if (!found)
        if (const std::string* key = alias_of(text))
            found = value_of(*key);
    if (found)
        return *found;
    // The current language knows neither the text nor its alias. English is shown if it has the
    // key, and the log gets one line for each text and language, not one for each frame.
    if (const std::string* master = find_in(state->english_texts, text); master && !master->empty()) {
        const std::string line = join_text({"Loc: descriptor \"", text, "\" absent from language_data_current for language \"",
            state->current, "\"; rendering English master text"});
        if (first_time(line))
            trace(line);
        return *master;
    }
    // The text is returned unchanged, which is how `in_pieces` recognises that no translation was
    // found.
    if (state->missing.size() < most_missing)
        state->missing.emplace(text);
    return std::string(text);
}

// Translates the text as a whole. If that changes nothing, translates each piece of it.
std::string in_pieces(std::string_view text, std::string_view whole, const char* separator)
{
    // `whole` is what gets looked up first, while `text` is what gets split; they differ when the
    // caller has tidied the spaces. If "Ammo  full" with two spaces is unknown, "Ammo" and "full"
    // are translated singly and joined with one space.
    std::string translated = language_get_string(whole);
    if (translated != whole)
        return translated;
    std::vector<std::string> pieces = split(text, separator);
    for (std::string& piece : pieces)
        piece = language_get_string(piece);
    return join(pieces, separator);
}

}

void language_start_up() { state = std::make_unique<language_state>(); }

void language_set_data(ref<record> data)
{
    state->data = data ? std::move(data) : make_ref<record>();
    // The list belongs to the old records, so mods have to add their languages again after this
    // call.
    state->files_of_mods.clear();
    if (std::exchange(state->current_is_from_a_mod, false))
        state->last_built = "unknown";  // the mod of the current language may be gone now
}

void language_add(key id, const ref<record>& language)
{
    // Registering both paths lets `content_path` accept them outside the game's folder, so a mod's
    // language must be added before it is loaded.
    for (const char* file : {"csv", "font"})
        state->files_of_mods.emplace(language->get(file).text());
    language_get_records()->set(id, language);
}

bool language_load_data(const std::string& file)
{
    const json_result parsed = json_read(content_path(file));
    const ref<record> data(parsed.content["data"].as_record());
    if (!data)
        trace("Loc: \"", file, "\" can't be used: ", parsed.ok() ? "it has no \"data\"" : parsed.error_text());
    // Also called when the file is unusable: the old records are dropped and an empty record takes
    // their place.
    language_set_data(data);
    return static_cast<bool>(data);
}

ref<record> language_get_records()
{
    const ref<record> records(state->data->get("languages").as_record());
    // Callers get an empty record when there are no languages, so they can look one up without
    // checking for null.
    return records ? records : make_ref<record>();
}

void gamedata_build_languages()
{
    // Must come before the setting is read, as it may write the language there.
    apply_launcher_locale();
    const std::string chosen(settings_get("language").text());
    // The id is taken as written if it exists, otherwise in lower case: "English" finds "english".
    const std::string wanted = language_get_records()->has(chosen) ? chosen : lower(chosen);
    // An empty text table counts as not built, so the same language is tried again.
    if (state->last_built == wanted && !state->texts.empty())
        return;
    if (const std::string problem = use_language(wanted); !problem.empty()) {
        trace("Loc: ", problem);
        use_english();
    }
    // After a fallback this is "english" and not the wanted language, so the next call tries the
    // wanted one again.
    state->last_built = state->current;
}

bool language_set_new_language(const std::string& id)
{
    // On failure the running language and the stored setting both stay as they were.
    if (const std::string problem = use_language(id); !problem.empty()) {
        error_box(problem);
        return false;
    }
    // Keeps the next `gamedata_build_languages` from loading the same language a second time.
    state->last_built = id;
    settings_set("language", id);
    settings_set_write_to_disk(true);
    return true;
}

const std::string& language_current() { return state->current; }

std::string language_get_string(std::string_view text)
{
    if (is_blank(text))
        return std::string(text);
    if (const std::string* answer = find_in(state->answers, text))
        return *answer;
    std::string answer = look_up(text);
    // A full cache is dropped as a whole, and the new answer starts the next one. Callers get
    // copies, so the clearing can't invalidate a text they hold.
    if (state->answers.size() >= most_answers)
        state->answers.clear();
    state->answers.emplace(text, answer);
    return answer;
}

std::string language_get_string_iterative(std::string_view text)
{
    return is_blank(text) ? std::string(text) : in_pieces(replace_all(text, "  ", " "), text, " ");
}

std::string language_get_string_multiline(std::string_view text)
{
    return is_blank(text) ? std::string(text) : in_pieces(text, text, "\n");
}

font_id language_resolve_font(std::string_view name)
{
    if (const auto* found = find_in(design_fonts, name, &design_font::name))
        return state->fonts[found->slot];
    // Reported once for each name, as a screen may ask for the same font in every frame.
    if (const std::string message = "Missing font! " + std::string(name); first_time(message))
        error_box(message);
    return no_font;
}

font_id language_resolve_font(font_id font)
{
    const std::string name = font_name(font);
    // Only fonts named in `design_fonts` have a counterpart in the language; others give
    // `no_font`.
    return contains(design_fonts, name, &design_font::name) ? language_resolve_font(name) : no_font;
}

language_font language_font_of(std::string_view design_font)
{
    const font_id font = language_resolve_font(design_font);
    // Each slot has a font of its own, so the font's position gives the offset and line height
    // that go with it. A font in no slot gets a zero offset.
    const std::size_t slot = std::ranges::find(state->fonts, font) - state->fonts.begin();
    return slot < state->fonts.size() ? language_font{font, state->offsets[slot], state->line_heights[slot]}
                                      : language_font{font, {}};
}

// A slot out of range throws, because of `at`.
font_id language_get_font(int slot) { return state->fonts.at(slot); }

void draw_set_font_language(font_id font)
{
    drawing().font = font;
    if (const auto slot = std::ranges::find(state->fonts, font); slot != state->fonts.end())
        state->offset = state->offsets[slot - state->fonts.begin()];
}

void language_set_font(int slot) { draw_set_font_language(language_get_font(slot)); }
point language_font_offset() { return state->offset; }
double language_string_width(std::string_view text, int slot) { return text_width(text, {.font = language_get_font(slot)}); }

void language_dump_missing()
{
    std::string lines;
    // Texts that begin with "_" are left out. Line breaks are written as a visible \n, so that
    // each line of the file holds one text.
    for (const std::string& text : state->missing)
        if (!text.starts_with('_'))
            lines += replace_all(text, "\n", "\\n") + "\n";
    write_file(file_root_path(file_root::save) + "Missing_Translations.txt", lines);
}
