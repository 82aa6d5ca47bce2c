/*
 * Turns the tables that bind names for mods into Markdown and puts it behind the part of the page
 * that comes before the reference. with_mod_reference strings the sections together in the order
 * that contents() lists them: events, functions family by family, constants, game objects, fields.
 * A section brings its own heading and ends in an empty line, so sections can simply be appended.
 * Nothing is kept between them, but the fields are read from the kinds, which a running game has
 * to have set up.
 */
#include "reference.h"

#include "core/find.h"
#include "core/json.h"
#include "core/text.h"
#include "engine/world/instance.h"
#include "foundation/helpers.h"
#include "mods/api/exposed_names.h"
#include "mods/api/mod_api.h"
#include "mods/event_reference.h"
#include "mods/field_reference.h"
#include "mods/mod_fields.h"

#include <algorithm>
#include <cctype>
#include <set>

namespace {

// Counted in bytes, so a line with letters beyond ASCII breaks earlier than it looks. A single
// longer word still gets a line to itself.
constexpr std::size_t line_width = 130;

struct field_owner {
    std::string_view title;
    std::string_view kind;
    std::string_view beyond;  // the kind whose fields were listed before
    // Fields named in these rows get a †. People and mutants repeat the rows of the NPCs, because
    // fields() compares names together with their marks.
    std::span<const mod_overwritten_fields> overwritten = {};
};
// clang-format off
constexpr field_owner field_owners[] = {
    {"The player", "player", "", mod_overwritten_player_fields},
    {"Every NPC", "npc_parent", "", mod_overwritten_npc_fields},
    {"People, besides", "npc_human_parent", "npc_parent", mod_overwritten_npc_fields},
    {"Mutants, besides", "enemy_mutant_parent", "npc_parent", mod_overwritten_npc_fields},
    {"Bullets", "bullet_parent", ""},
    {"Grenades", "grenade_parent", ""},
    {"Containers", "chest_general", ""},
    {"The map generator", "map_generator", ""},
    {"The train of a raid", "train", "decor_parent"},
};
// clang-format on

std::string code(std::string_view text) { return text.empty() ? "" : concat("`", text, "`"); }
// A bar would end the cell and a line break the row: a|b becomes a\|b.
std::string cell(std::string_view text) { return replace_all(replace_all(text, "|", "\\|"), "\n", " "); }

// Breaks each line at blanks, so that the page reads well in an editor too.
std::string paragraph(std::string_view text)
{
    std::string wrapped;
    for (const std::string& line : split(text, "\n")) {
        std::size_t width = 0;
        for (const std::string_view word : split_words(line)) {
            if (width > 0) {
                // The 1 is the blank. At width 125 a word of 4 still fits (125 + 1 + 4 = 130); one
                // of 5 starts a new line, where the count begins again at 0.
                const bool fits = width + 1 + word.size() <= line_width;
                wrapped += fits ? ' ' : '\n';
                width = fits ? width + 1 : 0;
            }
            wrapped += word;
            width += word.size();
        }
        wrapped += '\n';
    }
    // The second line break makes the empty line that ends a paragraph in Markdown.
    return wrapped + '\n';
}

std::string link_to(std::string_view heading)
{
    // Blanks become hyphens before the rest is sifted, or they would be erased too: "Game objects"
    // gives game-objects. The result has to equal the anchor that a viewer derives from the
    // heading, or the link leads nowhere.
    std::string anchor = replace_all(lower(heading), " ", "-");
    std::erase_if(anchor, [](unsigned char c) { return !std::isalnum(c) && c != '-'; });
    return concat("[", heading, "](#", anchor, ")");
}

std::string contents()
{
    std::vector<std::string> links{link_to("What a mod can hear")};
    for (const mod_api_family* family : mod_api_families())
        links.push_back(link_to(family->title));
    // These repeat the headings that constants(), objects() and fields() write; one renamed there
    // has to be renamed here.
    for (const char* heading : {"Constants", "Game objects", "Fields"})
        links.push_back(link_to(heading));
    return join(links, " ·\n") + "\n\n";
}

std::string events()
{
    std::string text = "## What a mod can hear\n\n| event | arguments | when |\n| --- | --- | --- |\n";
    for (const mod_event_row& event : mod_event_reference)
        text += concat("| `\"", event.name, "\"` | ", code(event.arguments), " | ", cell(event.when), " |\n");
    return text + '\n';
}

std::string functions(const mod_api_family& family)
{
    std::string text = concat("## ", family.title, "\n\n");
    if (!family.introduction.empty())
        text += paragraph(family.introduction);
    text += "| function | |\n| --- | --- |\n";
    // Escaped before it is put in backticks, since a bar splits a table's cell even inside code.
    for (const mod_function& row : family.functions)
        text += concat("| ", code(cell(row.signature)), " | ", cell(row.about), " |\n");
    return text + '\n';
}

std::string constants()
{
    std::string text = "## Constants\n\n";
    for (const mod_constant_group& group : mod_constant_groups()) {
        std::vector<std::string> entries;
        for (const mod_constant& constant : group.constants)
            entries.push_back(concat(code(constant.name), "=", json_write_compact(constant.as_value())));
        text += paragraph(concat("**", group.title, ".** ", group.taken_by)) + paragraph(join(entries, ", "));
    }
    return text;
}

std::string objects()
{
    std::vector<std::string> names;
    for (const std::string_view name : mod_exposed_objects())
        names.push_back(code(name));
    return "## Game objects\n\nScripts know these by their bare names, as they know every sprite.\n\n"
        + paragraph(join(names, " "));
}

std::string overwritten_fields(std::span<const mod_overwritten_fields> rows)
{
    std::string text = "| overwritten in every frame | what works instead |\n| --- | --- |\n";
    for (const mod_overwritten_fields& row : rows) {
        std::vector<std::string> names;
        for (const std::string_view name : split_words(row.names))
            names.push_back(code(name));
        text += concat("| ", join(names, " "), " | ", cell(row.instead), " |\n");
    }
    return text + '\n';
}

std::set<std::string> fields_of(std::string_view kind_name, std::span<const mod_overwritten_fields> overwritten)
{
    // A set, because set_difference in fields() needs both of its inputs sorted.
    std::set<std::string> names;
    if (kind_name.empty())
        return names;
    const kind_id kind = kind_by_name(kind_name);
    if (!kind)
        trace_error("There is no kind \"", kind_name, "\" whose fields the reference could list");
    for (const auto& [name, field] : facts_of(kind).behaviour->fields.all()) {
        // Without a setter, or barred to mods: either gives a °, which wins over a † when both
        // would apply.
        const bool is_read_only = !field.set || mods_field_is_read_only(key(name->view()));
        const bool is_lost = std::ranges::any_of(
            overwritten, [&](const mod_overwritten_fields& row) { return contains(split_words(row.names), name->view()); });
        names.insert(code(name->view()) + (is_read_only ? "°" : is_lost ? "†" : ""));
    }
    return names;
}

std::string fields()
{
    std::string text = "## Fields\n\n"
        + paragraph(
            "Beside those that [every instance has](#instances-and-their-fields). Those with a ° can only be read. The game works out "
            "those with a † anew in every frame, so a script writes them in vain; the tables below say what works instead.");
    for (const field_owner& owner : field_owners) {
        std::vector<std::string> names;
        // Takes away what the parent kind has. Both sets are marked by the same rows: were the
        // parent's left unmarked, a field would be x† in one and x in the other, and be listed
        // again. An empty parent takes nothing away.
        std::ranges::set_difference(
            fields_of(owner.kind, owner.overwritten), fields_of(owner.beyond, owner.overwritten), std::back_inserter(names));
        if (!names.empty())
            text += paragraph(concat("**", owner.title, ":** ", join(names, " ")));
        // The table goes with the parent alone, or that of the NPCs would appear three times.
        if (owner.beyond.empty() && !owner.overwritten.empty())
            text += overwritten_fields(owner.overwritten);
    }
    return text;
}

}

std::string with_mod_reference(std::string_view page)
{
    // Without the heading, find gives npos and substr keeps the whole page, so the reference lands
    // at its end. Otherwise all from the first match on is dropped, so a second run gives the same
    // page. No earlier heading may therefore end in the same words.
    std::string text = concat(page.substr(0, page.find(mod_reference_heading)), mod_reference_heading,
        "\n<!-- From here on the page is written by tools/mod_reference, from the tables in src/mods. Change those. -->\n\n",
        "An argument with `=` may be left out and then has that value.\n\n", contents(), events());
    for (const mod_api_family* family : mod_api_families())
        text += functions(*family);
    text += constants() + objects() + fields();
    text.pop_back();  // the empty line after the last paragraph
    return text;
}
