/*
 * Makes the chains of holiday lights shine steadily, take turns or fade into each other, by
 * switches kept in the save. One shared state holds the switches and the frame at which the cycle
 * began, and each chain works out its brightness from them in its step. The result goes into scale
 * and light_color, which the chain's own drawing and the light controller both read.
 */
#include "environment/light/holiday_lights.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "engine/world/frame.h"
#include "foundation/save_database.h"

namespace {

constinit kind_ref light_natale_parent{"light_natale_parent"}, light_natale_1{"light_natale_1"}, light_natale_2{"light_natale_2"};

constexpr colour colore_luce[luci_natale_colour_count] = {rgb(255, 255, 255), rgb(255, 217, 0), rgb(255, 13, 0), rgb(255, 0, 200),
    rgb(157, 0, 255), rgb(8, 0, 255), rgb(0, 238, 255), rgb(0, 255, 153), rgb(0, 255, 0)};
// Half a cycle in frames, by the switch `timer`.
constexpr int alternation_frames[luci_natale_timer_count] = {5, 15, 30, 45, 60, 90};
constexpr int fade_frames[luci_natale_timer_count] = {5, 10, 17, 25, 35, 50};
// The saved mode number is compared with these values, so their order has to stay.
enum mode { steady, alternating, fading };

struct stored_switches : holiday_switches {
    std::uint64_t cycle_began = frame_number();

    stored_switches()
    {
        const auto read = [](const char* name) { return db_read_ext("general", "Christman", name); };
        built = read("lights built").truthy();
        on = read("lights on").boolean(true);
        mode = read("lights mode").whole();
        timer = read("lights timer").whole(2);
        colore_1 = read("lights color 1").whole();
        colore_2 = read("lights color 2").whole();
    }
};
room_state<stored_switches> switches;

}

holiday_switches& luci_natale() { return *switches; }

void luci_natale_restart()
{
    switches->cycle_began = frame_number();
    // Chains asleep are included, or they would wake with their old colour number, which no step
    // renews.
    for (instance& chain : each(light_natale_parent, who::asleep_too))
        if (auto* lights = dynamic_cast<light_natale*>(&chain))
            lights->take_colour();
}

void light_natale::on_create()
{
    constexpr double overhead = 40;
    light::on_create();
    visible = true;
    depth = -y() - overhead;
    luce_natale_numero = is_a(light_natale_1) ? 1 : is_a(light_natale_2) ? 2 : 0;
    set_timer(timer_colour, 2);
}

void light_natale::on_timer(int number)
{
    if (number == timer_colour)
        take_colour();
    else
        light::on_timer(number);
}

void light_natale::take_colour() { colore_now = luce_natale_numero == 2 ? switches->colore_2 : switches->colore_1; }

void light_natale::on_step()
{
    light_color = colore_luce[std::clamp(colore_now, 0, luci_natale_colour_count - 1)];
    if (!switches->built || !switches->on) {
        // This also gives the light controller a reach of 0, so it leaves the chain out.
        scale = 0;
        return;
    }
    if (switches->mode == steady || luce_natale_numero == 0) {
        scale = scale_start;
        return;
    }
    const bool alternates = switches->mode == alternating;
    const int pace = std::clamp(switches->timer, 0, luci_natale_timer_count - 1);
    const int half = alternates ? alternation_frames[pace] : fade_frames[pace];
    // One count for all chains: those far from the player sleep, and would fall out of turn with counts of their own.
    const std::uint64_t cycle = 2 * std::uint64_t(half);
    // Counts from 1 to cycle. Adding cycle - 1 keeps the unsigned sum from wrapping in the frame
    // of a restart, which yields cycle; the next frame yields 1.
    const int luci_natale_timer_alternato = 1 + int((frame_number() - switches->cycle_began + cycle - 1) % cycle);
    // With half = 30, alternating lights the first group for counts 1 to 29 and the second for 30
    // to 60. Fading with half = 17, the first group is full at 17 and dark at 34.
    const double first_group = alternates ? luci_natale_timer_alternato < half
                                          : std::max(0.0, 1 - std::abs(luci_natale_timer_alternato - half) / double(half));
    scale = scale_start * (luce_natale_numero == 1 ? first_group : 1 - first_group);
}

void light_natale::on_draw() const
{
    constexpr double above = 30;
    enum { wire_and_glass, glow };
    static const sprite_id chain("s_fairy_lights");
    draw_sprite(chain, wire_and_glass, {x(), y() - above});
    if (scale > 0)
        draw_sprite(chain, glow, {x(), y() - above}, 1, 1, 0, light_color, scale / scale_start);
}
