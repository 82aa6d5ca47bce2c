#include "foundation/settings.h"
#include "game_ui/hud/overlays.h"
#include "game_ui/hud/screen_fades.h"
#include "game_ui/hud/speech_text.h"
#include "played_room.h"

#include <doctest/doctest.h>

namespace {

int frames_until_gone(running_game& game, instance_id overlay)
{
    int frames = 0;
    for (; !is_gone(overlay) && frames < 1000; ++frames)
        game.step();
    return frames;
}

}

TEST_CASE_FIXTURE(yard, "overlays last as long as their curves")
{
    CHECK(frames_until_gone(*this, show_flash(300)) == 319);
    CHECK(frames_until_gone(*this, show_flash(0)) == 20);
    for (const auto& [kind, frames] : {std::pair{"hud_get_hit_absorb", 44}, {"hud_get_hit", 44}, {"hud_get_hit_flesh", 60},
             {"hud_white_fade", 119}, {"hud_outer_deity", 2}, {"hud_cristallo_viola", 267}}) {
        CAPTURE(kind);
        CHECK(frames_until_gone(*this, put(kind, 'P')) == frames);
    }
    CHECK(speech_text_shown(113));  // waking from the crystal
}

TEST_CASE_FIXTURE(yard, "a fade does its work once at full cover and once when it has cleared")
{
    auto& fade = static_cast<hud_white_fade&>(put("hud_white_fade", 'P'));
    std::string done;
    fade.on_full_fade = [&] { done += "covered "; };
    fade.on_fade_complete = [&] { done += "cleared"; };
    fade.destroy_on_complete = false;
    step(19);
    CHECK(done == "");
    step();
    CHECK(done == "covered ");
    step(200);
    CHECK(done == "covered cleared");
    CHECK(exists(fade));
}

TEST_CASE_FIXTURE(yard, "the less health a hit leaves, the redder the screen")
{
    for (const auto& [share, frame] : {std::pair{0.6, 0}, {0.4, 1}, {0.2, 2}}) {
        local_player()->hp = local_player()->hp_max * share;
        show_flesh_hit();
        step();
        CHECK(count_drawn("s_hud_get_hit_flesh", frame) == 1);
    }
}
