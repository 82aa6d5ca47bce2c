/*
 * Serves the player's options from one table. At the start each row of the table gets ready-made
 * keys and a reader for its database; later reads go through that row, and fall back to its
 * standard when nothing usable is stored. A change is written to the database first and then
 * handed to the row's apply function, if it has one. settings_start_up has to run before any
 * option is looked up.
 */
#include "foundation/settings.h"

#include "core/find.h"
#include "core/log.h"
#include "core/text_map.h"
#include "engine/system/system.h"
#include "engine/system/window.h"
#include "foundation/save_database.h"
#include "foundation/save_files.h"
#include "foundation/settings_table.h"

#include <algorithm>
#include <cmath>
#include <memory>

namespace {

constexpr const char* standard_language = "english";

// A row of the table, with what makes reading its value fast.
struct live_setting {
    // Points into settings_table, so the table has to stay in place as long as the rows are used.
    const setting_definition* definition;
    key section, name;
    db_reader database;

    // A row without a standard in the table is a text; standard() then supplies the language.
    bool is_text() const { return !definition->standard; }
    value standard() const { return is_text() ? value(standard_language) : definition->standard.as_value(); }

    // Null when nothing is stored, or something of a wrong type.
    const value* stored() const
    {
        const value* found = database.find(section, name);
        return found && (is_text() ? found->is_text() : is_option(*found)) ? found : nullptr;
    }
    value current() const
    {
        const value* found = stored();
        return found ? *found : standard();
    }
    void apply(const value& content) const
    {
        if (definition->apply)
            definition->apply(content.number());
    }
};

// Built once. The values themselves lie in the databases.
struct settings_state {
    std::vector<live_setting> rows;  // in the order of `enum class setting`
    text_map<int> by_name;
    bool cursor_needs_resync = false;
};

std::unique_ptr<settings_state> settings;

const live_setting& find(std::string_view name)
{
    const auto* found = find_in(settings->by_name, name);
    if (!found)
        trace_error("Setting \"", name, "\" not recognised");
    // Reached only with a known name, because an unknown one is fatal above.
    return settings->rows[*found];
}

}

void settings_start_up()
{
    settings = std::make_unique<settings_state>();
    for (const setting_definition& definition : settings_table) {
        // The index is taken before the row is added: the first name gets 0, the place its row is
        // about to fill.
        settings->by_name.emplace(definition.name, static_cast<int>(settings->rows.size()));
        settings->rows.push_back({&definition, key(definition.section), key(definition.name), db_reader(definition.database)});
    }
}

double settings_get(setting which)
{
    // No name is looked up here, so the table must list its rows in the order of the enum; a row
    // out of place would answer for another setting.
    const live_setting& s = settings->rows[static_cast<int>(which)];
    const value* found = s.stored();
    return found ? found->number() : s.definition->standard.number;
}

value settings_get(std::string_view name) { return find(name).current(); }

void settings_set(std::string_view name, const value& content)
{
    const live_setting& s = find(name);
    // Compares with the value in effect, not the stored one: choosing the standard while nothing
    // is stored writes nothing.
    if (s.current() == content)
        return;
    db_open(s.definition->database);
    db_write(s.section, s.name, content);
    db_close();
    s.apply(content);
}

void settings_apply(std::string_view name) { find(name).apply(settings_get(name)); }

void settings_apply_all()
{
    for (const live_setting& s : settings->rows)
        s.apply(s.current());
}

void settings_reload_and_apply()
{
    settings_determine_resolution();
    if (debugger_attached())
        settings_set("fullscreen", false);
    settings_apply_all();
}

point resolution_size(double resolution)
{
    constexpr point sizes[] = {{1280, 720}, {1920, 1080}, {2560, 1440}, {3840, 2160}};
    // Fractions and numbers outside 0 to 3 are refused before the cast, which would otherwise cut
    // 1.5 down to 1 or index past the table.
    const bool known = resolution >= 0 && resolution < std::size(sizes) && resolution == std::trunc(resolution);
    return known ? sizes[static_cast<int>(resolution)] : point{};
}

// Goes down from the stored size to the first one that fits, or to the smallest. A size fits when it takes at most 90 % of the
// display's width, or at most 90 % of the height that the window has now.
void settings_determine_resolution()
{
    double resolution = settings_get(setting::resolution);
    if (resolution_size(resolution).x == 0)
        resolution = 1;
    // With 3 stored, a display 2560 wide and a window 720 high, the limits are 2304 and 648. 3840
    // and 2560 are too wide, 1920 fits, so 1 is stored. Size 0 is not tested, as nothing smaller
    // is left.
    for (; resolution > 0; --resolution) {
        const point size = resolution_size(resolution);
        if (0.9 * display_size().x >= size.x || 0.9 * window_size().y >= size.y)
            break;
    }
    settings_set("resolution", resolution);
}

std::string_view settings_get_type(std::string_view name)
{
    // Texts are sorted out first, because they have no standard whose kind could tell.
    const live_setting& s = find(name);
    if (s.is_text())
        return "string";
    return s.definition->standard.kind == option_value::type::toggle ? "toggle" : "range";
}

value settings_get_min(std::string_view name) { return find(name).definition->min.as_value(); }
value settings_get_max(std::string_view name) { return find(name).definition->max.as_value(); }
std::string_view settings_get_description(std::string_view name) { return find(name).definition->description; }

void settings_set_write_to_disk(bool write)
{
    // Changes made while writing was off have left their database marked as changed, so switching
    // it on saves just those. Both databases need their filenames by then, and inside a db_batch
    // the files are written when the batch ends.
    for (const char* database : {"local settings", "shared settings"}) {
        db_set_save_on_close(database, write);
        if (write)
            db_save_if_changed(database);
    }
}

bool cursor_needs_resync() { return settings->cursor_needs_resync; }
void set_cursor_needs_resync(bool needed) { settings->cursor_needs_resync = needed; }
