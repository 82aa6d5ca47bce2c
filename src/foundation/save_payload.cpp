/*
 * Packs a database's data into the text of its file and unpacks it again. The data goes into a
 * root record beside the format, time and version fields. On the way back, root and data are
 * handed out only after the text has parsed and no part was found damaged, so a caller that gets
 * neither can turn to a backup.
 */
#include "foundation/save_payload.h"

#include "core/clock.h"
#include "core/json.h"
#include "core/text.h"
#include "foundation/version.h"

#include <fmt/format.h>

namespace {

// True when `section` can hold item stacks. One of a wrong type means a damaged file: it would be read as empty, and after five
// more saves no backup would have the items any more.
bool holds_stacks(const value& section)
{
    const value items = section["items"];
    return section.is_undefined() || (section.is_record() && (items.is_undefined() || items.is_array()));
}

std::optional<std::string> damaged_goods(const record& data)
{
    if (!holds_stacks(data.get("pre_raid")["Inventory"]))
        return "Inventory";
    if (const record* stash = data.get("chest").as_record())
        for (const record::member& page : stash->members())
            if (page.name.view().starts_with("chest_") && !holds_stacks(page.content))
                return page.name.str();
    return std::nullopt;
}

}

std::optional<std::string> write_payload(const ref<record>& data, bool pretty)
{
    // The time is stored as text with ten decimals of a day, which gives steps of 0.0000000001 *
    // 86400 s, about 9 microseconds.
    const ref<record> root(new record{
        {"data", data},
        {"format", "json"},
        {"timestamp", fmt::format("{:.10f}", days_of(game_clock().now()))},
        {"save_version", save_version},
        {"version_major", version_major},
        {"version_minor", version_minor},
        {"version_patch", version_patch},
    });
    return json_write_whole(root, pretty);
}

read_payload_result read_payload(std::string_view text, const std::vector<std::string>& group_names)
{
    const json_result parsed = json_parse(text);
    if (!parsed.ok())
        return {.error = parsed.error_text()};
    const ref<record> root(parsed.content.as_record());
    const ref<record> data(parsed.content["data"].as_record());
    if (!data)
        return {.error = "There is no \"data\" in it"};
    // A missing member passes, since db_load puts an empty record in its place. One of a wrong
    // type would count as present there and stay.
    for (const std::string& member : group_names)
        if (const value* content = data->find(key(member)); content && !content->is_record())
            return {.error = "\"" + member + "\" is damaged"};
    if (const auto section = damaged_goods(*data))
        return {.error = "\"" + *section + "\" is damaged"};
    return {.root = root, .data = data};
}

double payload_time(const record& root)
{
    // write_payload stores a text, but a plain number is accepted too.
    const value time = root.get("timestamp");
    return time.is_text() ? parse_number(time.text()) : time.number();
}
