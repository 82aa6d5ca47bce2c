#pragma once
// The content of a database's file: the data, the version of the game that saved it, and the time.

#include "core/value.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Returns nothing when the data can't be written whole, because it contains itself or is too deep or too large.
std::optional<std::string> write_payload(const ref<record>& data, bool pretty);

// For a text that is no payload, or has a damaged part, `root` and `data` are null, and `error` says why.
struct read_payload_result {
    ref<record> root = {};
    ref<record> data = {};
    std::string error = {};

    explicit operator bool() const { return static_cast<bool>(root); }
};
read_payload_result read_payload(std::string_view text, const std::vector<std::string>& group_names = {});

// When it was saved, as days since 30 December 1899; 0 when it does not say.
double payload_time(const record& root);
