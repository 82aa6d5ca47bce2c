#pragma once
// What people wear: a look names the clothes' colours, a head and what is worn over the jacket.

#include "canvas.h"

#include <span>

namespace wardrobe {

// Letters of the grids below:  1234 head gear, dark to light   sSz skin, lit and shaded   abcd jacket   pqr trousers   ok boots
// vwx what is worn over the jacket   eE lenses   t a scarf or badge
inline constexpr std::string_view bare = R"(
....3433....
...343322...
...3322221..
...32zssss..
...2ss#s#s..
....zsssss..
.....zzss...
)";
inline constexpr std::string_view bald = R"(
....sSSs....
...sSSsss...
...sSssssz..
...ssszsss..
...zss#s#s..
....zsssss..
.....zzss...
)";
inline constexpr std::string_view bearded = R"(
....3433....
...343322...
...3322221..
...32zssss..
...2ss#s#s..
....222222..
.....2212...
)";
// A dark cap and a kerchief over the face, its ends blowing behind: bandits.
inline constexpr std::string_view kerchief = R"(
....2332....
...232221...
...2222211..
...12zsssz..
.tt2ss#s#s..
tt.tttttttt.
t...tttttt..
)";
inline constexpr std::string_view hood = R"(
...443......
...34443....
...344333...
..34321112..
..3321ssss1.
..332z#s#s1.
..3222sss1..
)";
inline constexpr std::string_view pointed_hood = R"(
.....44.....
....3443....
...344332...
..34321112..
..332ttEe1..
..332tEet1..
..3222ttt1..
)";
inline constexpr std::string_view cap = R"(
....3443....
...344332...
...33322222.
...3zssz11..
...2ss#s#s..
....zsssss..
.....zzss...
)";
// Worn low over one ear.
inline constexpr std::string_view beret = R"(
..34444.....
.344433333..
.3333322221.
..2232zssss.
...2ss#s#s..
....zsssss..
.....zzss...
)";
// A steel pot with a wide brim.
inline constexpr std::string_view helmet = R"(
...344443...
..34444333..
..34443332..
..34433332..
.33333222222
...1ss#s#s..
...11zzss...
)";
inline constexpr std::string_view combat_helmet = R"(
....34443...
...3444332..
..344333322.
..333222221.
..3222eeEE..
...221tttt..
....11ttt...
)";
// A comb from front to back, a visor down to the jaw: the Crimson Corporation.
inline constexpr std::string_view crested_helmet = R"(
..334444433.
...33444333.
..344333332.
..333eeeEE1.
..3322eeee1.
...22211111.
....11111...
)";
inline constexpr std::string_view wireless_helmet = R"(
.4..........
.3..3444....
.3.344433...
..344333322.
..4332eeEE1.
..4332eeee1.
...3221111..
)";
// One lens, closed all round: the heaviest armour of every army.
inline constexpr std::string_view cyclops = R"(
..3344443...
.344443332..
.3443333321.
.333211111..
.3321eEEEe1.
.3322eeee11.
..32222221..
)";
inline constexpr std::string_view fur_hat = R"(
...334443...
..334443332.
..334222333.
..33tttttt3.
...3ss#s#s..
...22sssss..
....2zzss...
)";
inline constexpr std::string_view respirator = R"(
....3433....
...343322...
...3322221..
...32zssss..
...2eEe#Ee..
....1tttxxx.
.....ttt.x..
)";
// A clear dome over the whole head.
inline constexpr std::string_view dome = R"(
....EEEee...
...Ee3332e..
..Ee3zssszE.
..ee2ss#s#e.
..ee2zssszz.
..4eezzsse4.
..344444432.
)";
inline constexpr std::string_view hunter_hat = R"(
.....3443...
....343322..
....ttttttt.
.33333322221
...3ss#s#s..
....zsssss..
.....zzss...
)";
inline constexpr std::string_view skull = R"(
....sSSs....
...sSSSss...
...sSsssss..
...sseEseE..
...zs##s##..
....zsssz...
.....zs#s...
)";

inline constexpr std::string_view jacket = R"(
..bcdccb..
.abddcccba
.abcdccbba
.abccccbba
.aabccbbba
..aabbbba.
)";
inline constexpr std::string_view coat = R"(
..bcdccb..
.abddcccba
.abcdacbba
.abccacbba
.abccacbba
.aabbabbba
.aabbabba.
)";

// Worn over the jacket, at the same place.
inline constexpr std::string_view nothing = "";
inline constexpr std::string_view scarf = R"(
..tttttt..
....tt....
)";
inline constexpr std::string_view straps = R"(
...w...w..
...wv..w..
....w.v...
..........
..vwwwwwv.
)";
inline constexpr std::string_view vest = R"(
...w..w...
..vwwwwwv.
..vxwwwwv.
..vwvwvwv.
..vvwvwvv.
)";
inline constexpr std::string_view plates = R"(
.xxw..wxw.
vwxxxwwwwv
.vwxwwwwv.
..vwvwvwv.
..vwwwwwv.
...vvvvv..
)";
inline constexpr std::string_view apron = R"(
..........
...wwwww..
..vwxwwwv.
..vwxwwwv.
..vwwwwwv.
..vwwwwwv.
..vwwwwwv.
)";

struct look {
    std::string_view name;  // the sprites are s_NAME_idle, _run, _dead
    std::string_view head;
    const ramp& head_colours;
    const ramp& jacket_colours;
    const ramp& trousers_colours;
    std::string_view over;
    const ramp& over_colours;
    rgba badge = clear;  // scarf, mask, hat band
    const ramp& lens = lamp;
    const ramp& skin_colours = skin;
    std::string_view torso = jacket;
};

std::span<const look> everybody();  // all that stand and walk

}
