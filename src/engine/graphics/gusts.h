#pragma once
// The gusts that run over the land to the right. The shader of the grass and the code for trees take them from the same text, so
// that both bend at once. From 0 to 1 it is the strength of the wind at (x, y); below, there is a lull. The time is in ms.

// clang-format off
#define GUST \
    (0.8 * sin(x * 0.02 + 1.5 * sin(y * 0.015 + time * 0.0002) - time * 0.0025) + 0.5 * sin(x * 0.007 - y * 0.019 - time * 0.0009))
// clang-format on
#define TEXT_OF(...) TEXT_OF_IT(__VA_ARGS__)
#define TEXT_OF_IT(...) #__VA_ARGS__
