// A 10 MB file of item records into values and back, beside RapidJSON's own document.

#include "core/json.h"
#include "core/random.h"
#include "measure.h"

#include <rapidjson/document.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/stringbuffer.h>

namespace {

// Sets three jobs against RapidJSON: reading a text, writing it compactly and writing it with
// indentation. The text is made here from a fixed seed, record by record until the size is
// reached, so it ends slightly above it. Both libraries parse it once beforehand, and the writing
// jobs use those two documents.
std::string item_file(std::size_t size)
{
    random_source random(1);
    std::string text = "{\"version\":1,\"usage\":\"items\",\"data\":{";
    for (int i = 0; text.size() < size; ++i) {
        const std::string n = std::to_string(i);
        text += (i ? ",\"item_" : "\"item_") + n + "\":{\"basic\":{\"name\":\"The name of item " + n
            + "\",\"category\":\"weapon\",\"weight\":" + std::to_string(random.real(5))
            + ",\"price\":" + std::to_string(random.whole(1, 90000))
            + ",\"stack_max\":1,\"can_be_sold\":true,\"tags\":[\"rifle\",\"rare\"]},\"weapon\":{\"rpm\":"
            + std::to_string(random.whole(300, 900)) + ",\"accuracy\":" + std::to_string(random.real(1))
            + ",\"caliber\":\"5.45x39\",\"recoil\":[0.25,1.5,3],\"reload_sound\":null}}";
    }
    return text + "}}";
}

}

int main()
{
    begin_benchmark();
    const std::string text = item_file(10'000'000);
    const value ours = json_parse(text).content;
    rapidjson::Document peer;
    // Makes RapidJSON round decimal numbers exactly, where its default is faster but may be off in
    // the last digits.
    constexpr unsigned flags = rapidjson::kParseFullPrecisionFlag;
    peer.Parse<flags>(text.data(), text.size());

    // Both sides also destroy their document within the measured time.
    print_ratio(
        "json.read", [&] { json_parse(text); }, [&] { rapidjson::Document().Parse<flags>(text.data(), text.size()); });
    print_ratio(
        "json.write", [&] { json_write_compact(ours); },
        [&] {
            // A new buffer for each run, so its growth counts as part of the writing.
            rapidjson::StringBuffer out;
            rapidjson::Writer<rapidjson::StringBuffer> writer(out);
            peer.Accept(writer);
        });
    print_ratio(
        "json.write_pretty", [&] { json_write_pretty(ours); },
        [&] {
            rapidjson::StringBuffer out;
            rapidjson::PrettyWriter<rapidjson::StringBuffer> writer(out);
            peer.Accept(writer);
        });
}
