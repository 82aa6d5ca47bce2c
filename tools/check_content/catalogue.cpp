/*
 * Collects the names that exist in a content folder, sorted by kind, and answers whether a name is
 * among them. The constructor first follows the source rules, then reads the game data of two
 * folders; both add to `names_`, and problems met on the way are gathered in `unreadable` and
 * `repeated`. The questions afterwards change nothing.
 */
#include "catalogue.h"

#include "core/data_formats.h"
#include "core/files.h"
#include "core/find.h"
#include "core/json.h"
#include "rules.h"

#include <algorithm>
#include <cctype>

namespace {

std::set<std::string> member_names(const value& v)
{
    std::set<std::string> names;
    if (const record* r = v.as_record())
        for (const record::member& member : r->members())
            names.insert(member.name.str());
    return names;
}

// A multiset, so that names which occur twice reach the caller twice. Without such a column the
// index equals the length of the head, and rows no longer than that add nothing.
std::multiset<std::string> column(const std::vector<std::vector<std::string>>& table, std::string_view name)
{
    std::multiset<std::string> names;
    const auto head = table.empty() ? std::vector<std::string>() : table[0];
    const std::size_t index = std::find(head.begin(), head.end(), name) - head.begin();
    for (std::size_t row = 1; row < table.size(); ++row)
        if (index < table[row].size())
            names.insert(table[row][index]);
    return names;
}

}

catalogue::catalogue(std::string content) : content_(std::move(content))
{
    read_sources();
    read_game_data("");
    read_game_data("/ZU_vuvudad/gamedata");
}

void catalogue::read_sources()
{
    for (const source_rule& rule : source_rules()) {
        const std::string path = content_ + "/" + std::string(rule.where);
        if (rule.how == holder::files) {
            for (const std::string& file : list_folder(path).files)
                if (file.ends_with(rule.detail))
                    names_[std::string(rule.kind)].insert(file);
            continue;
        }
        // A source that cannot be read is passed over and gives its kind no names.
        const auto text = read_file(path);
        if (!text)
            continue;
        std::set<std::string>& names = names_[std::string(rule.kind)];
        if (rule.how == holder::csv_column) {
            // The set may already hold names from an earlier rule of the same kind, so repeats
            // across files are reported as well. Empty cells may repeat.
            for (const std::string& name : column(parse_csv(*text), rule.detail))
                if (!names.insert(name).second && !name.empty())
                    repeated.push_back({path, name});
            continue;
        }
        const json_result json = json_parse(*text);
        if (!json.ok())
            unreadable.push_back(path + ": " + json.error_text());
        // Replaces what earlier rules gave this kind. An empty detail takes the members at the
        // top, otherwise those inside the named member.
        names = member_names(rule.detail.empty() ? json.content : json.content[rule.detail]);
    }
    // "menu.start" gives the group "menu"; a name without a dot is a group as a whole.
    for (const std::string& name : names_["text"])
        text_groups_.insert(name.substr(0, name.find('.')));
}

void catalogue::read_game_data(const std::string& folder)
{
    for (const std::string& file : list_folder(content_ + folder).files) {
        if (!file.ends_with(".json"))
            continue;
        const std::string path = content_ + folder + "/" + file;
        const json_result json = json_read(path);
        if (!json.ok()) {
            unreadable.push_back(path + ": " + json.error_text());
            continue;
        }
        // JSON without a usage is not taken as game data.
        const std::string usage(json.content["usage"].text());
        if (usage.empty())
            continue;
        const value data = json.content["data"];
        data_files_.push_back({path, usage, data});
        // Merged, so several files can share a usage.
        names_[usage].merge(member_names(data));
        if (const record* records = data.as_record())
            for (const record::member& member : records->members())
                names_[usage + " " + member.name.str()].merge(member_names(member.content));
    }
}

bool catalogue::has(const std::string& kind, const std::string& name) const
{
    // Asked of the disk at the time of the call, not of the collected names.
    if (kind == "file")
        return file_exists(content_ + "/" + name);
    const auto* found = find_in(names_, kind);
    return found && found->contains(name);
}

std::set<std::string> catalogue::all(const std::string& kind) const
{
    const auto* found = find_in(names_, kind);
    return found ? *found : std::set<std::string>();
}

bool catalogue::has_beginning(const std::string& kind, const std::string& name) const
{
    const auto* found = find_in(names_, kind);
    if (!found)
        return false;
    // In sorted order the longer names that begin with `name` follow right after it, so one look
    // is enough. An exact match does not count.
    const auto next = found->upper_bound(name);
    if (next == found->end() || !next->starts_with(name))
        return false;
    // "step" passes if "step1" comes next, but not if "step_a" does; "step_" would. The next name
    // is longer than `name`, so the index is valid.
    return name.ends_with('_') || name.ends_with('.') || std::isdigit(static_cast<unsigned char>((*next)[name.size()]));
}

bool catalogue::looks_like_text_key(const std::string& word) const
{
    // With a group "menu", "menu.start" passes, while "menu." and "menu.Start" do not.
    const std::size_t dot = word.find('.');
    return dot != std::string::npos && dot + 1 < word.size() && text_groups_.contains(word.substr(0, dot))
        && std::all_of(
            word.begin(), word.end(), [](unsigned char c) { return std::islower(c) || std::isdigit(c) || c == '_' || c == '.'; });
}
