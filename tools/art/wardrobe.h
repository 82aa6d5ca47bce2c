#pragma once
// What people wear: a look names a build, the clothes' colours, a head and what is worn over the jacket.

#include "canvas.h"

#include <span>

namespace wardrobe {

// Letters of the grids below:  1234 head gear, dark to light   sSz skin, lit and shaded   abcd jacket   pqr trousers   ok boots
// vwx what is worn over the jacket   eE lenses   t a scarf or badge   i a seam   y a buckle
inline constexpr std::string_view bare = R"(
.....343....
...3443332..
...3322s2...
...22zSSSs..
...2zs#S#s..
....zsssss..
.....zzz....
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
............
....3443....
...343332...
.t.2222221..
..t1zs#S#s..
.t.ttttttt..
.....tttt...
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
...44.......
....443.....
....34432...
...3432112..
...331E1E1..
..3321ttt1..
..33221t12..
)";
inline constexpr std::string_view cap = R"(
...3444443..
...2333332..
....222t2...
...1111111..
...zzs#s#s..
....zsSSss..
.....zzz....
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
....3443....
...344433...
..34433332..
..333333222.
..221zzzz...
...1zs#s#...
....1ssss...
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
.3344444....
3322223333..
2..3444332..
..333eeEEe..
..33221e11..
...222111...
....1111....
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
..t.........
...t3443....
...343332...
...2222221..
.34443333322
...1zs#s#...
....zssss...
)";
// The horns of something that was shot in the sewers.
inline constexpr std::string_view horned = R"(
.E........E.
.ee.3443.ee.
..e344332e..
...3432112..
...331E1E1..
...3221111..
....221e1...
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

// Worn over the jacket. Grids of the body are 12 wide and begin at the shoulders.
inline constexpr std::string_view nothing = "";
inline constexpr std::string_view scarf = R"(
...tttttt...
......tt....
.......t....
)";
inline constexpr std::string_view straps = R"(
....x.......
.....x......
......w.....
.......wv...
...wxwywv...
)";
inline constexpr std::string_view vest = R"(
....x..w....
....xxwwv...
....wwwvv...
....xvxvw...
...vwvwvv...
)";
inline constexpr std::string_view plates = R"(
...x....w...
...wxxxxwv..
...wxwwwwv..
...vvvvvvv..
...wxvxvwv..
.....wwv....
)";
inline constexpr std::string_view apron = R"(
....w..w....
....xxww....
....xwwwv...
...wxwwwv...
...wxvvwv...
...wxwwwv...
...wwwwvv...
)";

// The outline below the neck, which tells people apart from farther away than any hat.
enum class build { plain, lean, heavy, stout, coated, robed, shaggy, stooped };

struct look {
    std::string_view name;  // the sprites are s_NAME_idle, _run, _dead
    build shape;
    std::string_view head;
    const ramp& head_colours;
    const ramp& jacket_colours;
    const ramp& trousers_colours;
    std::string_view over;
    const ramp& over_colours;
    rgba badge = clear;  // scarf, mask, hat band
    const ramp& lens = lamp;
    const ramp& skin_colours = skin;
};

std::span<const look> everybody();  // all that stand and walk

}
