// write_mod_reference PAGE, run in content/: writes the reference at the end of that page anew.

#include "core/files.h"
#include "reference.h"
#include "running_game.h"

#include <cstdio>

int main(int count, char** arguments)
{
    const std::optional<std::string> page = count == 2 ? read_file(arguments[1]) : std::nullopt;
    if (!page) {
        std::fputs("usage: write_mod_reference ../docs/modding.md\n", stderr);
        return 2;
    }
    const running_game game;
    if (write_file(arguments[1], with_mod_reference(*page)))
        return 0;
    std::fprintf(stderr, "%s can't be written\n", arguments[1]);
    return 1;
}
