/*
 * Fetches the game's latest announcements from Steam's news service and keeps the parsed reply.
 * The news object sends its one request when it is created and looks for the answer in each step,
 * while the free function news_get_recent() reads from the first news object.
 */
#include "online/news.h"

#include "core/json.h"
#include "core/log.h"
#include "engine/system/http.h"
#include "online/online_settings.h"
#include "platform/platform.h"

namespace {

constexpr std::size_t longest_reply = 1 << 20;  // bytes; the reply is parsed within one frame

constinit kind_ref news_kind{"news"};

}

void news::on_create()
{
    steam_client* const store = platform_steam();
    if (!platform_news_available() || !store)
        return;
    const std::string address =
        join_text({read_online_settings().news_host, "/ISteamNews/GetNewsForApp/v0002/?appid=", store->app_id(),
            "&count=", news_count, "&maxlength=0&format=json&feeds=steam_community_announcements"});
    http_news_request_ = http_get(address, {}, longest_reply);
}

void news::on_begin_step()
{
    for (const http_event& event : http_events())
        if (event.id == http_news_request_ && event.status == http_status::complete)
            if (const json_result reply = json_parse(event.text); reply.ok())
                news_json_ = reply.content;
}

ref<array> news::news_get_recent() const
{
    const ref<array> items(news_json_["appnews"]["newsitems"].as_array());
    // Before the reply has come, or when it has no such list, callers get a new empty array and
    // needn't test for null.
    return items ? items : make_ref<array>();
}

void setup_news()
{
    trace("Setting up news feed");
    create(news_kind, {});
}

ref<array> news_get_recent()
{
    const auto* const feed = static_cast<const news*>(first(news_kind));
    return feed ? feed->news_get_recent() : make_ref<array>();
}
