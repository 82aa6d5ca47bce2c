#pragma once
// Hears what keyboard and mouse are fed, in the words of a script (engine/system/scripted_run.h): "key 87 down".

#include <functional>
#include <string>

void set_feed_listener(std::function<void(const std::string&)> listener);
