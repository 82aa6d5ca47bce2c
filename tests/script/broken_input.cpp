#include "run_script.h"

#include "core/log.h"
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
