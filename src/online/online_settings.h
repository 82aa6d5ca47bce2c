#pragma once
// Addresses and keys of the web services, from "online.json" in the save area. No key is built in, and none is ever logged.

#include <string>

struct online_settings {
    std::string news_host;  // with its scheme
    std::string messages_host, messages_domain_key, messages_game_key;
    std::string analytics_game_key, analytics_secret_key;
    std::string sequel_trailer;  // a page; empty until there is one
};

online_settings read_online_settings();
