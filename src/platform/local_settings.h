#pragma once
// The machine's settings as a backend sees them: one JSON text a section. The save database lies above the platform and fills
// this in; until it has, the settings are never loaded.

#include <map>
#include <memory>
#include <optional>
#include <string>

class local_settings {
public:
    virtual ~local_settings() = default;

    virtual bool loaded() { return false; }
    virtual std::optional<std::string> open_database() { return std::nullopt; }  // nothing can be written while one is open
    virtual std::string read(const std::string& /*section*/) { return {}; }
    virtual void write(const std::map<std::string, std::string>& /*sections*/) {}
};

void platform_set_local_settings(std::unique_ptr<local_settings> settings);
local_settings& platform_local_settings();
