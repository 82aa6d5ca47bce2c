#pragma once
// Lets a backend keep data in this machine's settings file, one JSON text in each section. That file belongs to the save
// database, a layer above this one, so foundation/store_settings.cpp implements the class. `loaded` is false until the file
// has been read.

#include <map>
#include <memory>
#include <optional>
#include <string>

class local_settings {
public:
    virtual ~local_settings() = default;

    virtual bool loaded() { return false; }
    // The name of the save database that is open; nothing can be written while there is one.
    virtual std::optional<std::string> open_database() { return std::nullopt; }
    virtual std::string read(const std::string& /*section*/) { return {}; }
    virtual void write(const std::map<std::string, std::string>& /*sections*/) {}
};

void platform_set_local_settings(std::unique_ptr<local_settings> settings);
local_settings& platform_local_settings();
