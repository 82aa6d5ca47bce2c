// Small goods, letter by letter: tools, cutlery, electronics, jewellery.

#include "album.h"

namespace trinkets {

namespace {

// One drawing and the name it goes by. Both members are views, so the struct owns no text: the
// entries of the table below point at string literals, which live as long as the program does. An
// entry built from a temporary std::string would be left dangling. Entries are filled by position,
// name first and picture second, and since both have the same type, the compiler would accept them
// swapped.
struct simple {
    // The tail of the sprite's name: draw puts s_item_ before it, so that hammer becomes
    // s_item_hammer. It is taken over letter for letter, so spellings such as dumbell and carbone
    // are part of the name, and a change here changes the name that the album is given. Nothing
    // looks for duplicates: two entries with one id would both be handed over under the same name.
    std::string_view id;
    // The picture as text, one character to a cell and one line to a row. Raw literals keep every
    // character, which is why the rows start at the left margin: indentation would become part of
    // the picture. The line breaks next to the brackets belong to the text as well. No size is
    // stored, since it follows from the rows: 12 by 8 for cassette, 26 by 8 for bolt_cutter.
    std::string_view lines;
};

// Each string has seven characters, one for each tone of the ramp beside it, from dark to light.
// So `3` is steel[3], and the brass string runs on from `w` to `z` and then `W` to `Y`, which
// makes `z` brass[3] and `W` brass[4]. Case matters: `h` is gunmetal, `H` is lamp. No character
// may stand in two strings, and the dot is in none, as it marks blank cells. Another metal takes
// only other letters: zippo_gold is zippo with `3456` written as `zWXY`, and the flame left alone.
const legend trade{{"0123456", steel}, {"abcdefg", wood}, {"ABCDEFG", linen}, {"hijklmn", gunmetal}, {"pqrstuv", moss},
    {"PQRSTUV", crimson}, {"wxyzWXY", brass}, {"HIJKLMN", lamp}};

// clang-format off
const simple drawn[] = {
    {"hammer", R"(
.455555554..
34666666543.
.3444443333.
....cd......
....cd......
....cd......
....de......
....cd......
....cd......
....cd......
....cd......
....de......
....PS......
....QT......
....QT......
....QT......
....QT......
....QS......
....PP......
)"},
    {"wrench", R"(
.45....54.
456....654
456....653
4566665543
.34555543.
...3443...
...4543...
...4543...
...4543...
...4543...
...4543...
...4543...
...4543...
...4543...
...4543...
..345543..
..4533543.
..45..453.
..45..453.
...3443...
)"},
    {"screwdriver", R"(
..........PQ
.........QST
........QSTR
.......QSTR.
......PSRQ..
.....45PQ...
....45......
...45.......
..45........
.45.........
45..........
)"},
    {"pliers", R"(
.45...54.
456...654
456...653
.456.653.
..45653..
...464...
..QS.SR..
.QSR.QSR.
.QS...SR.
.QS...SR.
.QS...SR.
..Q...R..
)"},
    {"knife", R"(
.........56
........566
.......565.
......565..
.....565...
....565....
...365.....
..cb3......
.cdb.......
cdb........
bb.........
)"},
    {"fork", R"(
.........5.5
........5.5.
.......5.5.5
........555.
.......45...
......45....
.....45.....
....45......
...45.......
..45........
.34.........
)"},
    {"spoon", R"(
........455.
.......45665
.......45665
.......34554
......45.33.
.....45.....
....45......
...45.......
..45........
.45.........
34..........
)"},
    {"scissors_surgery", R"(
5.......5
56.....65
.56...65.
..56.65..
...565...
...464...
..45.54..
.QS...SR.
Q..S.S..R
Q..S.S..R
.QS...SR.
)"},
    {"screw_nut", R"(
...456......
..45665.....
..34554.....
...454..455.
...343.46665
...454.45.54
...343.45.54
...454.34443
...343..333.
...45.......
...3........
)"},
    {"nail", R"(
455...45....
.45..4554...
..5...45....
..5...45.455
..4...45..45
..4...44..4.
..4...34..4.
..3....3..3.
..3....3..3.
..........3.
)"},
    {"bulb", R"(
...XYYX...
..XYYYYX..
.XYYGGYYX.
.XYGwwGYW.
.XYYwwYYW.
..XYwwYW..
...WwwW...
...3443...
...4554...
...3443...
....33....
)"},
    {"lighter", R"(
..yX......
..XYX.....
..XYW.....
...Y......
.4555.h4h.
.46665454.
.45554h4h.
.PPPPPPPP.
.RTSSSSSQ.
.RTSSSSSQ.
.RTSSSSSQ.
.RSSSSSSQ.
.RSSSSSSQ.
.PQQQQQQP.
)"},
    {"zippo", R"(
.456....
4566.WY.
455..XX.
34433344
45666654
45666554
45665554
45655554
44555543
.333333.
)"},
    {"zippo_gold", R"(
.WXY....
WXYY.WY.
WXX..XX.
zWWzzzWW
WXYYYYXW
WXYYYXXW
WXYYXXXW
WXYXXXXW
WWXXXXWz
.zzzzzz.
)"},
    {"matches", R"(
QRRRRQ........
QSSSSRFGGGGGE.
QSXXSRFeeeeSSE
QSXYXRFdddddEE
QSYYXRFeeeeSSE
QSXYXRFdddddEE
QSSSSRFeeeeSSE
QRRRRQFGGGGGE.
aaaaaaEEEEEED.
)"},
    {"usb", R"(
........44444.
JKKKKKKJ45556.
KLLLLLLK4h5h55
KLhhhKKK455555
JKKKKKKJ44444.
IIIIIIII33333.
)"},
    {"cpu", R"(
.X.X.X.X.X.
XpqqqqqqqpX
.q4555554q.
Xq5666654qX
.q5655554q.
Xq5655554qX
.q5555554q.
Xq4444444qX
.pqqqqqqqp.
.X.X.X.X.X.
)"},
    {"ram", R"(
tttttttttttttt
tiiitiiitiiiit
tikitikitikkit
tiiitiiitiiiit
ssssssssssssss
XWXWXWX.XWXWXW
)"},
    {"ssd", R"(
4555555555554
5444444444443
54JKLLLLKJ443
54JKNNNLKJ4h3
54JKLLLLKJ4h3
54JJJJJJJJ443
5444444444443
3333333333332
)"},
    {"smartphone", R"(
.lmmmmmml.
lhhhiihhhl
lJLLLLLLJl
lJLNNNNLJl
lJLLLLLLJl
lJKMMKXXJl
lJKMMKXXJl
lJKKKKKKJl
lJKTTKvvJl
lJKTTKvvJl
lhhhmmhhhl
.llllllll.
)"},
    {"gameboy", R"(
.EFFFFFE.
EFhhhhhFD
EFhstshFD
EFhtsthFD
EFhhhhhFD
EFFFFFFFD
EFiFFFSFD
EiiiFSFFD
EFiFFFFFD
.DDDDDDD.
)"},
    {"power_bank", R"(
.kllllllk.
klmmmmmmlk
klmmmXXmlk
klmmXXmmlk
klmXXXXmlk
klmmXXmmlk
klmXXmmmlk
klmmmmmmlk
klvlvlvllk
.kkkkkkkk.
...4554...
)"},
    {"power_outlet", R"(
FGGGGGGGGGGF
GGGGGGGGGGGE
GGFEEEEEEFGE
GFEDDDDDDEGE
GEDhhDDhhDGE
GEDhhDDhhDGE
GEDDDDDDDDGE
GFEDDDDDDEGE
GGFEEEEEEFGE
GGGGGGGGGGGE
FEEEEEEEEEED
)"},
    {"relay", R"(
.JKKKKKKJ.
JKLzWXzLKI
JKLWXYXLKI
JKLzWXzLKI
JKKLLLLKKI
IJJKKKKJJI
hhhhhhhhhh
.5..5..5..
.4..4..4..
)"},
    {"military_circuit", R"(
qqrrrrrrqq
rWh55h.XWr
r.h66hX..r
rXh55hXXWr
r..X..X..r
rhhhX5665r
rhkhW5665r
rhhhX4554r
qqrrrrrrqq
)"},
    {"spark_plug", R"(
...45...
...54...
..EFGE..
..FGGF..
..EFGE..
..FGGF..
.345543.
.456654.
..3443..
..4554..
..3443..
...4.5..
...455..
)"},
    {"wristwatch", R"(
...hii....
...hij....
..45665...
.4FGGGF4..
.5GGhGG5W.
.5GGhhG4W.
.4FGGGF3..
..34443...
...hij....
...hii....
)"},
    {"wristwatch_gold", R"(
...yWX....
...yWX....
..WXYYX...
.WFGGGFW..
.XGGhGGXW.
.XGGhhGWW.
.WFGGGFz..
..zWWWz...
...yWX....
...yWX....
)"},
    {"bracelet_gold", R"(
...WXYYXW...
.WX......XW.
WX........XW
X..........X
W..........W
zW........Wz
.zWXX..WWXz.
...zzWWzz...
)"},
    {"bracelet_silver", R"(
...456654...
.45......54.
45........54
5..........5
4..........4
34........43
.3455..4453.
...334433...
)"},
    {"necklace_gold", R"(
W..........W
X..........X
.W........W.
.X........X.
..W......W..
..zX....Xz..
...zWWWWz...
....zSSz....
....STUS....
....QSSQ....
.....QQ.....
)"},
    {"ring_grigory", R"(
....JLLJ....
...JLNMLJ...
....JLLJ....
...WXYYXW...
..WX....XW..
..X......X..
..W......W..
..zW....Wz..
...zWWWWz...
....zzzz....
)"},
    {"roubles", R"(
..rtttttttttr.
..ruvuuuuuvur.
.rtttttttttttr
.ruvuGGGGuuvur
rttttGFFGttttr
ruvuuGFFGuuvur
ruuuuGGGGuuuur
rttttGFFGttttr
rssssGFFGssssr
qqqqqDDDDqqqqq
)"},
    {"soap", R"(
...GG.......
..GMMG..NN..
..GGGG.N..N.
.KLLLLLLNN..
KLMMNNMMLLK.
KLMMMMMMLLKJ
JKLLLLLLKKJI
.JJJJJJJJII.
)"},
    {"dutch_tape", R"(
...45665....
.456666654..
456544456544
4654hhh45643
565h...h5654
565h...h5654
4654hhh45643
456544456543
.34555544356
...3333..345
)"},
    {"rope", R"(
...cddeedc..
.cdccccccdc.
cdc.deed.cdc
dc.dc..cd.cd
dc.cd..dc.cd
cdc.cddc.cdc
.cdcccccccdc
...cddddc.cd
..........cd
..........dc
)"},
    {"wires", R"(
..SS..XX....
.S..SX..X...
S.KK.S..X...
SK..KSXX....
.K.SSK.XXX..
.KS..K....X.
..K.SK..XXX.
...KK.SSX...
.....XX.....
)"},
    {"carbone", R"(
....ijl.....
...ijlmmi...
..iijlmljii.
.ijlmmiijlmi
iijlmlijlmmi
iiijliiijlli
.iiiiiiiiii.
)"},
    {"paper", R"(
.FGGGGGE..
.GCCCCGFE.
.GGGGGGGFE
.GCCCCCGGE
.GGGGGGGGE
.GCCCCGGGE
.GGGGGGGGE
.GCCCGGGGE
.GGGGGGGGE
.EEEEEEEED
)"},
    {"toilet_paper", R"(
..FGGGGGF...
.FGGEDDEGGF.
.FGEDccDEGF.
.EFGEDDEGFE.
.FEFFFFFFED.
.FGGGGGGFED.
.FGGGGGGFED.
.FGGGGGGFEDD
.FGGGGGGFEGG
..FGGGGFE.GG
)"},
    {"metro", R"(
.WXXXXXW......
WXYYYYXXW.....
WXY456YXX.....
WXY565YXX.....
WXY456YXX.....
WXYYYYXXX.....
WXXXXXXXXYYYY4
zWWWWWWWWYhYh4
.zzzzzzzzhYhY4
.............4
)"},
    {"spider_eye", R"(
...hiih...
..hPQQPh..
.hPSTTSPh.
.iQTVhTQi.
.iQThhTQi.
.hPSTTSPh.
..hPQQPh..
...hiih...
)"},
    {"devourer_tooth", R"(
..DEFGGFE.
.DEFGGFFED
.CEFGGFFED
..DFGGFED.
..DFGGFED.
...DFGFD..
...DFGED..
....DFD...
....DED...
.....D....
)"},
    {"boar_fang", R"(
.........FG
........FGG
.......FGGE
......FGGE.
.....FGGE..
..DEFGGFE..
.DFGGFFE...
DEFFFEE....
.DDDDD.....
)"},
    {"blink_artiglio", R"(
..........W.
.........WX.
..G.....WX..
.GE....WXX..
.FGE..WXXW..
..FGEWXXW...
..EFGXXW....
...EFGE.....
....EE......
)"},
    {"cassette", R"(
hiiiiiiiiiih
iFGGGGGGGGEi
iFQQQQQQQQEi
iFGhhGGhhGEi
iFhGGhhGGhEi
iFGhhGGhhGEi
iEEEEEEEEEEi
hij44444jjih
)"},
    {"prologue_letter", R"(
FGGGGGGGGGGE
GFGGGGGGGGFE
GGFGGGGGGFGE
GGGFGSSGFGGE
GGGGSTSSGGGE
GGGFGSSGFGGE
GFFGGGGGGFFE
EEEEEEEEEEED
)"},
    {"quest_dogtag_spy", R"(
..4.5.4.5.4.
.5.........5
.4.........4
..5.......5.
...4.5.5.4..
....4554....
...456654...
..45666654..
..46hhhh64..
..46hhh664..
..46666664..
..46hhhh64..
...455554...
....3333....
)"},
    {"dumbell", R"(
.45..........54.
4564........4564
4564........4564
45645555555545643
45643333333345643
4564........4564
4564........4564
.33..........33.
)"},
    {"metal_pipe", R"(
............4566
...........45665
.........455654.
.......4556543..
.....4556543....
...4556543......
.45566543.......
4566543.........
hh543...........
hh3.............
)"},
    {"bolt_cutter", R"(
.......................45.
QRSSSSSSSSSSS4.......45665
PQQQQQQQQQQQ4564...45665..
...........345664.4665....
............456665665.....
...........34566..4665....
QRSSSSSSSSSSS464....45665.
PQQQQQQQQQQQ3........45665
)"},
};
// clang-format on

}

// The table and the legend stay in the unnamed namespace, and this is the one way in from outside.
// Another trinket takes one more entry in the table and no code here, as long as its letters are
// in the legend. Nothing is kept between calls; the pictures are built afresh each time.
void draw(album& art)
{
    // Goes through the table in its order, from hammer to bolt_cutter. The letters become a canvas
    // first, and with_edge then works on the whole of it, so a change to the edge reaches every
    // trinket without touching a drawing. The id is turned into a std::string because `+` does not
    // join a string_view to a literal.
    for (const simple& s : drawn)
        art.draw("s_item_" + std::string(s.id), with_edge(picture(trade, s.lines)));
}

}
