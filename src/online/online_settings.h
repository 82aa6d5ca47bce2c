#pragma once
// The addresses and keys of the web services. They are read from "online.json" in the save area. No key is part of the program.
// None is written to the log, except that the address of a failed request names `messages_domain_key`.

#include <string>

struct online_settings {
    std::string news_host;  // begins with "https://"
    std::string messages_host, messages_domain_key, messages_game_key;
    std::string analytics_game_key, analytics_secret_key;
    std::string sequel_trailer;  // the address of a page; empty until there is one
};

online_settings read_online_settings();
