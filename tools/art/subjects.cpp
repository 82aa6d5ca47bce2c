#include "subjects.h"

void arms(album& art);
void beasts(album& art);
void city(album& art);
void containers(album& art);
void effects(album& art);
void fences(album& art);
void furniture(album& art);
void glyphs(album& art);
void goods(album& art);
void grass(album& art);
void ground(album& art);
void halls(album& art);
void houses(album& art);
void hud(album& art);
void icons(album& art);
void instruments(album& art);
void interior(album& art);
void machines(album& art);
void monsters(album& art);
void outfits(album& art);
void people(album& art);
void provisions(album& art);
void roads(album& art);
void signs(album& art);
void supplies(album& art);
void trees(album& art);
void trinkets(album& art);
void vehicles(album& art);
void vistas(album& art);
void weapons(album& art);
void widgets(album& art);
void wilds(album& art);
void yard(album& art);

std::span<const subject> subjects()
{
    static constexpr subject list[] = {
        {"arms", arms},
        {"beasts", beasts},
        {"city", city},
        {"containers", containers},
        {"effects", effects},
        {"fences", fences},
        {"furniture", furniture},
        {"glyphs", glyphs},
        {"goods", goods},
        {"grass", grass},
        {"ground", ground},
        {"halls", halls},
        {"houses", houses},
        {"hud", hud},
        {"icons", icons},
        {"instruments", instruments},
        {"interior", interior},
        {"machines", machines},
        {"monsters", monsters},
        {"outfits", outfits},
        {"people", people},
        {"provisions", provisions},
        {"roads", roads},
        {"signs", signs},
        {"supplies", supplies},
        {"trees", trees},
        {"trinkets", trinkets},
        {"vehicles", vehicles},
        {"vistas", vistas},
        {"weapons", weapons},
        {"widgets", widgets},
        {"wilds", wilds},
        {"yard", yard},
    };
    return list;
}
