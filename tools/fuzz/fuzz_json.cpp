// Feeds broken JSON to the reader, best in a build with the sanitizers (./check --sanitize makes one):
//
//     build/sanitize/tools/fuzz/fuzz_json INPUTS [SEED]

#include "fuzz/json_mutation.h"

#include <cstdio>
#include <cstdlib>

int main(int count, char** arguments)
{
    const long inputs = count > 1 ? std::atol(arguments[1]) : 1000000;
    random_source random(count > 2 ? std::atoi(arguments[2]) : 1);
    for (long input = 0; input < inputs; ++input)
        if (const std::string text = broken_json(random); !json_survives(text)) {
            std::printf("Input %ld did not survive: %s\n", input, text.c_str());
            return 1;
        }
    std::printf("%ld inputs survived\n", inputs);
}
