#pragma once
// The names that exist in the game's content, by kind.

#include "core/value.h"

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

// One game-data file: {usage, data}.
struct data_file {
    std::string path, usage;
    value data;
};

class catalogue {
public:
    // `content` is the game's working directory, without a slash at the end.
    explicit catalogue(std::string content);

    const std::vector<data_file>& data_files() const { return data_files_; }
    bool knows(const std::string& kind) const { return kind == "file" || names_.contains(kind); }
    bool has(const std::string& kind, const std::string& name) const;
    std::set<std::string> all(const std::string& kind) const;
    // Code may add a number or an ending to a name: "snd_drip", "snd_walk_".
    bool has_beginning(const std::string& kind, const std::string& name) const;
    // "ui.continue" looks like a key when the table has other keys of "ui".
    bool looks_like_text_key(const std::string& word) const;

    std::vector<std::string> unreadable;
    std::vector<std::pair<std::string, std::string>> repeated;  // a table, and a name that has two rows in it

private:
    void read_sources();
    void read_game_data(const std::string& folder);

    std::string content_;
    std::map<std::string, std::set<std::string>> names_;
    std::set<std::string> text_groups_;
    std::vector<data_file> data_files_;
};
