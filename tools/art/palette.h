#pragma once
// Every colour of the game's pictures. A ramp runs from 0, dark enough for an edge, to 6, where the light falls; shadows lean to
// blue and light to yellow. Pictures take their colours from here, so that a changed ramp changes the whole game.

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>

struct rgba {
    std::uint8_t r = 0, g = 0, b = 0, a = 0;
    friend bool operator==(rgba, rgba) = default;
};

constexpr rgba hex(std::uint32_t rgb, int alpha = 255)
{
    return {std::uint8_t(rgb >> 16), std::uint8_t(rgb >> 8), std::uint8_t(rgb), std::uint8_t(alpha)};
}
constexpr rgba with_alpha(rgba c, int alpha)
{
    c.a = std::uint8_t(alpha);
    return c;
}
constexpr rgba white_alpha(double alpha) { return hex(0xffffff, int(std::clamp(alpha, 0.0, 1.0) * 255 + 0.5)); }
constexpr rgba mix(rgba a, rgba b, double share)
{
    const auto part = [share](int from, int to) { return std::uint8_t(from + (to - from) * share + 0.5); };
    return {part(a.r, b.r), part(a.g, b.g), part(a.b, b.b), part(a.a, b.a)};
}

struct ramp {
    std::array<rgba, 7> steps;
    constexpr rgba operator[](int step) const { return steps[std::size_t(std::clamp(step, 0, 6))]; }
    // 0 is the darkest, 1 the lightest.
    constexpr rgba at(double light) const { return (*this)[int(std::clamp(light, 0.0, 1.0) * 6.999)]; }
};

constexpr ramp make_ramp(std::array<std::uint32_t, 7> colours)
{
    ramp r{};
    for (std::size_t i = 0; i < 7; ++i)
        r.steps[i] = hex(colours[i]);
    return r;
}

// Paint after many summers, or leaves between two kinds: each step has taken on a share of another ramp's.
constexpr ramp faded(const ramp& colour, const ramp& with, double share)
{
    ramp old{};
    for (std::size_t i = 0; i < 7; ++i)
        old.steps[i] = mix(colour.steps[i], with.steps[i], share);
    return old;
}

constexpr rgba clear = {};
constexpr rgba ink = hex(0x0d0e14);  // the edge around everything that lives or can be taken
constexpr rgba white = hex(0xffffff);
constexpr rgba black = hex(0x000000);

// The land
constexpr ramp moss = make_ramp({0x121c1d, 0x1c2c27, 0x294031, 0x3a563a, 0x557343, 0x7d9450, 0xb0ba6b});   // grass, ground
constexpr ramp pine = make_ramp({0x0b171b, 0x102629, 0x183a36, 0x255241, 0x3d6e49, 0x669150, 0x9fb765});   // needles
constexpr ramp birch = make_ramp({0x14201c, 0x233523, 0x3a512a, 0x587030, 0x809239, 0xb0b44b, 0xdcd673});  // light leaves
constexpr ramp bark = make_ramp({0x17131a, 0x271e22, 0x3d2d2a, 0x5a4334, 0x7d6144, 0xa4865c, 0xcdb283});   // trunks
constexpr ramp earth = make_ramp({0x19171c, 0x2a2527, 0x403731, 0x5b4d3e, 0x7a694e, 0x9d8a64, 0xc4b083});  // paths, mud, sacks
constexpr ramp stone = make_ramp({0x14161d, 0x232731, 0x383e49, 0x535b64, 0x757e81, 0x9ea5a0, 0xcdcfc2});  // rock, concrete
constexpr ramp snow = make_ramp({0x2f3b52, 0x4d5f7a, 0x758aa1, 0xa0b3c1, 0xc6d4d9, 0xe2eaea, 0xf8fbf7});
constexpr ramp water = make_ramp({0x0d161d, 0x122329, 0x193338, 0x234745, 0x356053, 0x5a8468, 0x9fb98d});

// What people made
constexpr ramp steel = make_ramp({0x0f1218, 0x1d222c, 0x2f3743, 0x48535f, 0x69767f, 0x97a3a6, 0xd3dad5});  // guns, machines
constexpr ramp gunmetal = make_ramp({0x0b0d12, 0x171b23, 0x272e39, 0x3c4652, 0x59656f, 0x88949a, 0xc9d0cd});
constexpr ramp rust = make_ramp({0x1e1218, 0x3a1d1f, 0x5f2d24, 0x8a432a, 0xb36235, 0xd58b4c, 0xf0bd7c});
constexpr ramp wood = make_ramp({0x1d1418, 0x35211f, 0x573527, 0x7d5030, 0xa3733f, 0xc69a58, 0xe6c684});  // furniture
constexpr ramp brick = make_ramp({0x1c1318, 0x331f23, 0x522f2d, 0x744439, 0x966049, 0xb78365, 0xd8ac8a});
constexpr ramp paint = make_ramp({0x101a22, 0x1a2e38, 0x274852, 0x3a6668, 0x5b8981, 0x8aad9a, 0xc4d3bb});  // flaked blue-green
constexpr ramp cream =
    make_ramp({0x1b181a, 0x332e2d, 0x4b443e, 0x645a4c, 0x7a6f5b, 0x8d826b, 0xa3977d});  // old white paint on tanks
constexpr ramp brass = make_ramp({0x23161a, 0x45291f, 0x704524, 0x9f6a2d, 0xcb963d, 0xebc360, 0xfbe9a3});

// Cloth
constexpr ramp olive = make_ramp({0x14171a, 0x23281f, 0x383e2a, 0x525937, 0x717847, 0x979b60, 0xc3c38a});    // Green Army
constexpr ramp khaki = make_ramp({0x1a171a, 0x2f2926, 0x4a4134, 0x6a5d45, 0x8d7c5a, 0xb29f76, 0xd8c79d});    // hunters, canvas
constexpr ramp leather = make_ramp({0x171217, 0x2a1c1f, 0x432b28, 0x613f32, 0x83593f, 0xa87b56, 0xcfa67c});  // bandits
constexpr ramp wool = make_ramp({0x12131b, 0x1e212d, 0x2f3444, 0x474e5f, 0x67707f, 0x929aa2, 0xc5cac8});     // dark coats
constexpr ramp crimson = make_ramp({0x1a0f18, 0x351420, 0x5a1c29, 0x842a31, 0xb0433d, 0xd56c55, 0xf1a583});  // alarm
constexpr ramp blue = make_ramp({0x10131f, 0x182238, 0x233759, 0x32537c, 0x4b78a0, 0x78a4c0, 0xb7d3dc});     // denim, police
constexpr ramp linen = make_ramp({0x262430, 0x45424c, 0x6b6767, 0x959085, 0xbbb5a3, 0xdad4bf, 0xf3efdc});    // paper

// What lives
constexpr ramp skin = make_ramp({0x2a171b, 0x4c2a2a, 0x774538, 0xa5684c, 0xcb8f68, 0xe6b68c, 0xf6d9b5});
constexpr ramp fur = make_ramp({0x17141a, 0x2a2325, 0x443732, 0x645141, 0x877056, 0xae9774, 0xd6c4a0});
constexpr ramp flesh = make_ramp({0x22131c, 0x43212d, 0x6e3741, 0x9c5657, 0xc27d72, 0xdfa894, 0xf4d4bd});  // ghouls, raw meat
constexpr ramp blood = make_ramp({0x1d0a14, 0x3a0d19, 0x5f131f, 0x8b1d24, 0xb8302c, 0xdc5541, 0xf58d6a});
constexpr ramp breath = make_ramp({0x0f1f1c, 0x17352e, 0x1f5444, 0x2b7459, 0x37946e, 0x68bb92, 0xb4e4c5});  // stamina

// What glows: cold lamps, fire, rot, crystals
constexpr ramp lamp = make_ramp({0x0c1a26, 0x123343, 0x1c5566, 0x308088, 0x5cb0a8, 0x9fdac5, 0xe6fae6});
constexpr ramp candle = make_ramp({0x2c1a1c, 0x542f24, 0x7f4d2c, 0xa66c36, 0xc68c46, 0xe0ad5e, 0xf6d68c});  // lit windows only
constexpr rgba neon = hex(0x8fdcc8);  // signs that still have current, and nothing else
constexpr ramp fire = make_ramp({0x2b0f18, 0x60201b, 0x9e3a1d, 0xd96424, 0xf79a3a, 0xfdcf6a, 0xfff6c9});
constexpr ramp rot = make_ramp({0x0f1c17, 0x16361f, 0x235a27, 0x3e8a30, 0x6fba3e, 0xafe05c, 0xe8f9a4});
constexpr ramp violet = make_ramp({0x170f26, 0x2a1843, 0x47276a, 0x6e3f98, 0x9d64c2, 0xcb97e1, 0xf2d4f8});
constexpr ramp amethyst = make_ramp({0x150a26, 0x2c1257, 0x56229c, 0x9a35cc, 0xdd5fe0, 0xfba6ee, 0xfff3ff});  // living crystal
