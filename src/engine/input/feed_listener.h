#pragma once
// The listener gets everything that is fed to keyboard and mouse, as lines of a script
// (engine/system/scripted_run.h): "key 087 down".

#include <functional>
#include <string>

void set_feed_listener(std::function<void(const std::string&)> listener);
