#include "run_script.h"

#include "core/log.h"
#include "fuzz/json_mutation.h"
#include "fuzz/mutation.h"

TEST_CASE("broken scripts and JSON end with an error or a value")
{
    set_log_echo(false);
    mutation fuzz(2026);
    for (int i = 0; i < 400; ++i)
        fuzz.run(fuzz.next());
    set_log_echo(true);
    CHECK(fuzz.ended() > 0);
}

TEST_CASE("broken JSON is refused with a place, and what is read survives being written")
{
    random_source random(1);
    for (int input = 0; input < 5000; ++input) {
        const std::string text = broken_json(random);
        REQUIRE_MESSAGE(json_survives(text), text);
    }
}
