/*
 * Reads the web services' settings from a JSON file, anew at each call, so callers that need them
 * often should keep the result.
 */
#include "online/online_settings.h"

#include "core/files.h"
#include "core/json.h"

online_settings read_online_settings()
{
    const value file = json_read(file_root_path(file_root::save) + "online.json").content;
    // A missing name gives the fallback, which is empty for every field but `news_host`.
    const auto text = [&](const char* name, std::string_view otherwise = {}) { return std::string(file[name].text(otherwise)); };
    return {
        .news_host = text("news_host", "https://api.steampowered.com"),
        .messages_host = text("messages_host"),
        .messages_domain_key = text("messages_domain_key"),
        .messages_game_key = text("messages_game_key"),
        .analytics_game_key = text("analytics_game_key"),
        .analytics_secret_key = text("analytics_secret_key"),
        .sequel_trailer = text("sequel_trailer"),
    };
}
