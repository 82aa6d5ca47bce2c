/*
 * Draws the gauges of the game's screens: health and stamina, skills, reputation and radiation.
 * The `draw` methods hang in the framework's draw slot and read the game's current values on each
 * call, so nothing has to be told when a value changes. What a screen sets is little: a mode, a
 * skill, a faction or a radius. Only the Geiger needle keeps a state that changes by itself, a
 * jitter that its step slot moves and its drawing uses at the end of the scale.
 */
#include "game_ui/widgets/meters.h"

#include "core/random.h"
#include "engine/text/text_layout.h"
#include "foundation/language.h"
#include "game_ui/widgets/look.h"
#include "player/local_player.h"
#include "player/player.h"
#include "progression/skills.h"
#include "quests/factions.h"
#include "ui/state.h"
#include "worldgen/raid_map.h"

namespace {

constexpr int font_slot = 4;
constexpr const char* bar_frame = "s_hud_slider_bar_9slice_thick";

void write(point at, const std::string& text, const text_options& options = {}, horizontal align_x = horizontal::left,
    vertical align_y = vertical::top)
{
    const draw_scope scope;
    // The offset below belongs to the current font, so the font has to be set before it is asked
    // for.
    language_set_font(font_slot);
    drawing().align_x = align_x;
    drawing().align_y = align_y;
    at = at + language_font_offset();
    draw_text(at, text, options);
}

struct vital_reading {
    double now = 0, most = 0, wound = 0;
};

// Rounds up, so a player with 0.3 health left reads 1 and not 0. Without a player the zeros stay,
// and stamina leaves `wound` at 0, so its bar shows no wound.
vital_reading read_vital(bool health)
{
    const player* const who = local_player();
    if (!who)
        return {};
    if (health)
        return {std::ceil(who->hp), std::ceil(who->hp_max_total), std::ceil(who->wound)};
    return {std::ceil(who->stamina), std::ceil(who->stamina_max_total)};
}

}

// Health and stamina

void class_ui_pda_hp_bar::list_members(ui_class& m)
{
    uiClassWidget::list_members(m);
    m.add<&class_ui_pda_hp_bar::mode>("mode");
}

class_ui_pda_hp_bar::class_ui_pda_hp_bar()
{
    resize(230, 200);
    CallbackSet(ui_slot::draw, ui_method<&class_ui_pda_hp_bar::draw>);
}

void class_ui_pda_hp_bar::draw()
{
    constexpr double column_width = 30, rim = 8, line = 40;
    constexpr colour wound_colour = rgb(0x84, 0x84, 0x84);
    // An unknown mode is logged at every draw and then shown as stamina.
    if (mode != "health" && mode != "stamina")
        trace_error("HP/Stamina preview mode \"", mode, "\" not recognised");
    const vital_reading vital = read_vital(mode == "health");
    const colour tint = mode == "health" ? rgb(0xac, 0x20, 0x20) : rgb(0x37, 0x94, 0x6e);
    const rectangle inside{drawn.left + rim, drawn.top + rim, drawn.left + column_width - rim, drawn.bottom - rim};
    const auto height_of = [&](double amount) {
        // A maximum of 0, as without a player, gives an empty bar instead of a division by zero.
        // In a bar 200 high the inside is 184, so 45 of 60 fills 138.
        return vital.most > 0 ? inside.height() * std::clamp(amount / vital.most, 0.0, 1.0) : 0;
    };
    const point text_corner{drawn.left + column_width + rim, drawn.top};
    const text_options ink{.tint = mix_colours(tint, white, 0.35), .alpha = opacity()};

    draw_sprite_stretched(
        bar_frame, 0, drawn.left, drawn.top, column_width, drawn.height(), mix_colours(tint, black, 0.2), opacity());
    ui_fill({inside.left, inside.bottom - height_of(vital.now), inside.right, inside.bottom}, tint, opacity());
    write(text_corner, to_text(vital.now) + "/" + to_text(vital.most), ink);
    if (vital.wound <= 0)
        return;
    write(text_corner + point{0, line}, to_text(-vital.wound) + " " + language_get_string("inventory.info.wound"), ink);
    // The wound hangs from the top and is drawn last, so it covers the fill where the two meet.
    ui_fill({inside.left, inside.top, inside.right, inside.top + height_of(vital.wound)}, wound_colour, opacity());
}

// Skills

void class_ui_pda_skill_button::list_members(ui_class& m)
{
    using button = class_ui_pda_skill_button;
    uiClassButton::list_members(m);
    m.bind<button>(
        "skill", [](button& b) { return b.name_; },
        [](button& b, const value& name) {
            // The name is kept even when it is unknown. `skill_` is then empty, and the draw
            // methods of the derived buttons show nothing.
            b.name_ = name;
            b.skill_ = skill_get_index(name);
            if (!b.skill_)
                uiError("Skill name \"", name, "\" not recognised");
        });
}

class_ui_pda_skill_button::class_ui_pda_skill_button() { resize(310, 58); }

void class_ui_pda_skill_button::draw_hover_frame() const
{
    const rectangle frame = drawn.grown(10);
    if (GetHover())
        draw_sprite_stretched("s_pda_hover_frame_9slice", 0, frame.left, frame.top, frame.width(), frame.height());
}

class_ui_pda_skill_bar::class_ui_pda_skill_bar() { CallbackSet(ui_slot::draw, ui_method<&class_ui_pda_skill_bar::draw>); }

void class_ui_pda_skill_bar::draw()
{
    constexpr double name_above = 10, pips_below = 32, between_pips = 8;
    if (!skill_)
        return;
    const value chosen = uiGetData().get("skill_chosen");
    // `skill_` holds a value here, so an unknown chosen name, whose index is empty, never matches.
    const bool is_chosen = !chosen.is_undefined() && skill_get_index(chosen) == skill_;
    if ((GetHover() || is_chosen) && skill_can_specialize(*skill_)) {
        write(drawn.centre(), language_get_string("message.specialize"), {}, horizontal::centre, vertical::middle);
    } else {
        // Name, maximum and level come from the specialization, not from `skill_` itself.
        const legacy_skill shown = skill_get_specialization(*skill_);
        const sprite_id pip("s_pda_skill_level");
        const double pitch = art_scale * sprite_info(pip).width + between_pips;
        write({drawn.left, drawn.top - name_above}, language_get_string(skill_get_name(shown)));
        // The comparison is also the sprite's image: a level of 2.7 is floored to 2, so pips 0 and
        // 1 get image 1 and the rest image 0.
        for (int level = 0; level < skill_get_max_level(shown); ++level)
            draw_sprite(pip, level < std::floor(skill_get_level(shown)), {drawn.left + level * pitch, drawn.top + pips_below},
                art_scale, art_scale);
    }
    draw_hover_frame();
}

class_ui_pda_skill_specialize::class_ui_pda_skill_specialize()
{
    CallbackSet(ui_slot::draw, ui_method<&class_ui_pda_skill_specialize::draw>);
}

void class_ui_pda_skill_specialize::draw()
{
    if (!skill_)
        return;
    write({drawn.centre().x, drawn.top}, language_get_string(skill_get_name(*skill_)), {.tint = rgb(0xff, 0xf2, 0x91)},
        horizontal::centre);
    write(drawn.centre() + point{0, 20}, language_get_string(skill_get_description_a(*skill_)),
        {.wrap_width = width() - 10, .tint = white}, horizontal::centre, vertical::middle);
    draw_hover_frame();
}

// Reputation

void class_ui_reputation_bar::list_members(ui_class& m)
{
    uiClassWidget::list_members(m);
    m.add<&class_ui_reputation_bar::faction>("faction");
}

class_ui_reputation_bar::class_ui_reputation_bar() { CallbackSet(ui_slot::draw, ui_method<&class_ui_reputation_bar::draw>); }

void class_ui_reputation_bar::draw()
{
    struct band {
        double from, to;  // reputation
        colour tint;
    };
    // clang-format off
    static constexpr band bands[] = {
        {0, 250, rgb(0xa8, 0x37, 0x2d)},   {250, 600, rgb(0xfb, 0xc8, 0x5e)},
        {600, 850, rgb(0x2c, 0x9f, 0x4c)}, {850, 1000, rgb(0x22, 0x46, 0x35)},
    };
    // clang-format on
    constexpr double rim = 7, most = 1000;
    const double standing = faction ? faction_get_rep(factions::player, faction) : 0;
    const auto x_of = [&](double reputation) { return mix(drawn.left + rim, drawn.right - rim, reputation / most); };
    draw_sprite_stretched(bar_frame, 0, drawn.left, drawn.top, drawn.width(), drawn.height(), white, opacity());
    // With a standing of 400, the first band is filled whole and the second from 250 to 400, while
    // the others are skipped. A standing above 1000 ends with the last band, inside the frame.
    for (const band& b : bands)
        if (standing > b.from)
            ui_fill({x_of(b.from), drawn.top + rim, x_of(std::min(standing, b.to)), drawn.bottom - rim}, b.tint, alpha);
}

// Geiger counter

void class_ui_geiger_counter_needle::list_members(ui_class& m)
{
    using needle = class_ui_geiger_counter_needle;
    uiClassWidget::list_members(m);
    // The radius has no field of its own but is half the width: setting 60 makes a square of 120.
    m.bind<needle>(
        "radius", [](needle& n) { return n.width() / 2; },
        [](needle& n, const value& v) { n.resize(2 * v.number(), 2 * v.number()); });
}

class_ui_geiger_counter_needle::class_ui_geiger_counter_needle()
{
    CallbackSet(ui_slot::step, ui_method<&class_ui_geiger_counter_needle::tremble>);
    CallbackSet(ui_slot::draw, ui_method<&class_ui_geiger_counter_needle::draw>);
}

void class_ui_geiger_counter_needle::tremble()
{
    constexpr double widest = 8, smallest_move = 0.5;  // degrees
    // Counts down before a change: a drawn number of 3 skips three steps, and the fourth moves the
    // needle.
    if (frames_until_change_-- > 0)
        return;
    frames_until_change_ = static_cast<int>(cosmetic_random().whole(1, 5));
    // Moves by at most 3 * 0.5 = 1.5 degrees from the last jitter, so it wanders rather than
    // jumps, and stays within 8 degrees on either side.
    jitter_ = std::clamp(jitter_ + smallest_move * double(cosmetic_random().whole(-3, 3)), -widest, widest);
}

void class_ui_geiger_counter_needle::draw()
{
    constexpr double degrees_a_unit = -11, end_of_scale = 15, last_mark = -180;
    constexpr point to_feet{0, 8};
    const player* const who = local_player();
    // Whole readings turn the needle in steps of 11 degrees: 14 gives -154. From 15 on the angle
    // lies between -180 and -172, as the jitter is at most 8.
    const double reading = who ? nearest_whole(radiation_at(who->position() + to_feet)) : 0;
    // From the end of the scale on, the needle trembles at the last mark and never sinks below the dial.
    const double angle = reading < end_of_scale ? degrees_a_unit * reading : last_mark + std::abs(jitter_);
    draw_sprite("s_pda_counter", 0, drawn.centre(), art_scale, art_scale, angle);
}
