#pragma once
// The names that the game exposes to scripts, and a small interface through which scripts reach instances and assets.

#include "core/value.h"
#include "script/dialect.h"

#include <exception>
#include <functional>
#include <unordered_map>
#include <vector>

class script_file;

// How scripts reach the engine. It reads and writes the members of values that are neither arrays nor records: of instances, of
// assets, and of numbers that name one.
class script_host {
public:
    virtual ~script_host() = default;
    // False when the value has no members at all; a missing member is undefined.
    virtual bool get_field(const value& /*owner*/, key /*name*/, value& /*result*/) { return false; }
    virtual bool set_field(const value& /*owner*/, key /*name*/, const value& /*content*/) { return false; }
    // The instances that `with` visits: every existing one of a kind, or the one instance. Empty when the value names none.
    virtual value_list instances(const value& /*named*/) { return {}; }
    // `with` asks this again before each visit, as an earlier visit may have destroyed the instance.
    virtual bool exists(const value& /*instance*/) { return true; }
};

// The names that files are compiled against. A file keeps what a name meant when it was compiled.
class script_environment final : public counted {
public:
    explicit script_environment(const dialect& language) : language(language) {}

    // A function without a self of its own runs with the caller's. A name that exists gets the new value.
    void expose(std::string_view name, value function_or_constant);
    const value* find(key name) const;  // null when nothing is exposed under the name
    std::size_t size() const { return names_.size(); }

    // After this, exposing a name is a fatal error. A new set of names needs a new environment.
    void seal() { sealed_ = true; }
    bool sealed() const { return sealed_; }

    // A file and the functions in its variables hold each other, so they would never be freed. Code that is done with all files
    // of this environment, as when mods are loaded again, empties them here.
    void forget_files();

    const dialect& language;
    script_host* host = nullptr;
    // Called for a run-time error before it reaches the script's caller, and again in each outer call that it passes through.
    // A `break` or `continue` without a loop is not reported here.
    std::function<void(const std::exception&)> on_error;

private:
    friend class script_file;
    friend struct script_machine;

    std::vector<weak<script_file>> files_;
    std::unordered_map<const shared_text*, value> names_;
    bool sealed_ = false;
    std::size_t memory_left_behind_ = 0;  // bytes of values that calls of its files have made and not freed
};
