#include "foundation/save_payload.h"

#include "core/clock.h"
#include "core/json.h"
#include "core/text.h"
#include "foundation/version.h"

#include <fmt/format.h>

std::string write_payload(const ref<record>& data, bool pretty)
{
    const ref<record> root(new record{
        {"data", data},
        {"format", "json"},
        {"timestamp", fmt::format("{:.10f}", days_of(game_clock().now()))},
        {"save_version", save_version},
        {"version_major", version_major},
        {"version_minor", version_minor},
        {"version_patch", version_patch},
    });
    return pretty ? json_write_pretty(root) : json_write_compact(root);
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
    for (const std::string& member : group_names)
        if (const value* content = data->find(key(member)); content && !content->is_record())
            return {.error = "\"" + member + "\" is damaged"};
    return {.root = root, .data = data};
}

double payload_time(const record& root)
{
    const value time = root.get("timestamp");
    return time.is_text() ? parse_number(time.text()) : time.number();
}
