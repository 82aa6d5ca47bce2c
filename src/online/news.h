#pragma once
// The latest announcements on the game's store page. The game asks for them once, while it boots.

#include "engine/world/instance.h"

constexpr int news_count = 2;  // the number that the menu shows

class news final : public instance {
public:
    void on_create() override;
    void on_begin_step() override;

    ref<array> news_get_recent() const;  // the items as the store sent them; empty until they have arrived

private:
    int http_news_request_ = -1;
    value news_json_;
};

void setup_news();
ref<array> news_get_recent();  // empty without the news object
