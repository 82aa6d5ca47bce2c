#pragma once
// Makes up calls of the functions for mods. Most arguments at random would be refused at the first test, so it learns which ones
// a function accepts and spoils those, one at a time.

#include "core/random.h"
#include "mods/api/mod_api.h"

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

class call_maker {
public:
    // Runs a call as a script. False when that reported an error.
    using runner = std::function<bool(const std::string& call)>;

    explicit call_maker(std::uint32_t seed);

    void sweep(const mod_function& row, int spoilt_calls, const runner& run);

    const std::set<std::string>& named() const { return named_; }  // every text that an accepted call had as an argument
    std::vector<std::string> never_accepted() const;               // functions that were tried only with what they refuse

private:
    using argument_list = std::vector<std::string>;

    bool try_call(const mod_function& row, const argument_list& given, const runner& run);
    argument_list make_up(const mod_function& row);
    std::string plausible(std::string_view parameter);

    random_source dice_;
    std::vector<std::string> ids_;     // the game's own, and what calls have made
    std::vector<std::string> recent_;  // first arguments that were accepted: neighbours in a table take the same
    std::map<std::string_view, std::vector<argument_list>> accepted_;
    std::set<std::string> named_;
    int fresh_ids_ = 0;
};
