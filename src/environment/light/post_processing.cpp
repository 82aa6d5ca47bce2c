#include "environment/light/post_processing.h"

#include "core/clock.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/presentation.h"
#include "engine/graphics/shaders.h"
#include "engine/system/window.h"
#include "environment/light/colour_parameters.h"
#include "environment/time/day_cycle.h"
#include "environment/time/time_played.h"
#include "environment/weather/emission.h"
#include "environment/weather/weather_runtime.h"
#include "foundation/settings.h"
#include "items/item_definitions.h"
#include "player/camera.h"
#include "player/injectors.h"
#include "player/player.h"
#include "worldgen/map_generator.h"

namespace {

using pass = shader_controller::pass;

constexpr double grain_begins = 200, grain_is_full = 600, most_exposure = 1000;

template <typename Part> const Part* part_of_worn(item_id worn)
{
    const item_definition* item = item_exists(worn) ? item_find(worn) : nullptr;
    return item ? item->part<Part>() : nullptr;
}

const headset_part* night_vision_headset()
{
    const player* who = night_vision() ? local_player() : nullptr;
    if (!who)
        return nullptr;
    const headset_part* headset = part_of_worn<headset_part>(who->headset_now);
    if (!headset && item_exists(who->headset_now) && first_time("headset " + who->headset_now.str()))
        trace("The item ", who->headset_now.view(), " is worn as a headset, but is none.");
    return headset && headset->type == "night_vision" ? headset : nullptr;
}

// The dead, and those who are out of the world, see the picture as it is; the ride on the train is an exception.
bool picture_is_processed()
{
    const auto state = player_get_local_state();
    return state && state != player_state::free_camera && state != player_state::dead
        && (state != player_state::start || camera_mode_is(camera_mode::raid_start));
}

double exposure(const map_generator& map, const player& who)
{
    const grid<float>& cells = map.grid_radiation;
    const int column = std::min(std::max(cell_of(who.x(), 8), 1), cells.columns() - 1);
    const int row = std::min(std::max(cell_of(who.y() + 8, 8), 1), cells.rows() - 1);
    const armor_part* armor = part_of_worn<armor_part>(who.armor_now);
    const double protection = injector_factor(injector_effect::rad_def) + (armor ? armor->radiation : 0);
    return std::clamp(cells.get(column, row) - protection, 0.0, most_exposure);
}

double grain_clock() { return std::fmod(milliseconds() * 0.00001, 1); }

pass tinting(const emission_tint& tint, double gamma, double grain)
{
    return {"shd_night_vision",
        {{"brightness_amount", tint.brightness}, {"contrast_amount", tint.contrast}, {"gamma_amount", gamma},
            {"red_amount", tint.red}, {"green_amount", tint.green}, {"blue_amount", tint.blue}, {"grain_time", grain_clock()},
            {"grain_amount", grain}}};
}

// Returns whether there is such a pass now.
bool add_unless_at_rest(std::vector<pass>& passes, std::string_view shader, pp first, pp last)
{
    pass wanted{shader, {}};
    for (int number = static_cast<int>(first); number <= static_cast<int>(last); ++number)
        if (const pp_facts& facts = pp_facts_of(pp(number)); pp_value(pp(number)) != facts.at_rest)
            wanted.uniforms.emplace_back(facts.uniform, pp_value(pp(number)));
    if (wanted.uniforms.empty())
        return false;
    passes.push_back(std::move(wanted));
    return true;
}

void run_pass(const pass& step, surface_id from, point corner)
{
    const draw_scope scope;
    drawing().blending = blending::off;
    const shader_scope shader(step.shader);
    for (const auto& [name, number] : step.uniforms)
        set_uniform(name, {number});
    draw_surface(from, corner, 1, 1);
}

}

bool night_vision_in_use() { return night_vision_headset() != nullptr; }

void shader_controller::on_create()
{
    night_vision() = false;
    weather_shader();
}

void shader_controller::on_step()
{
    if (is_in_hub())  // the look changes at once at the door of the bunker
        weather_shader();
    pp_update();
}

void shader_controller::on_end_step()
{
    if (!picture_is_processed()) {
        night_vision() = false;
        return;
    }
    if (const map_generator* map = raid_map()) {
        const double now = exposure(*map, *local_player());
        radiation_amount = std::clamp(radiation_amount + now - grain_begins, 0.0, now);
    }
    if (night_vision() && !settings_get(setting::colour_overlay) && passes().empty())
        night_vision() = false;
}

std::vector<pass> shader_controller::passes() const
{
    std::vector<pass> all;
    if (!picture_is_processed())
        return all;
    if (radiation_amount > 0 && !night_vision() && !player_local_state_is(player_state::start))
        all.push_back({"shd_radiation",
            {{"grain_time", grain_clock()}, {"grain_intensity", std::min(1.0, radiation_amount / grain_is_full)}}});
    if (const headset_part* lens = night_vision_headset())
        all.push_back(tinting({lens->brightness, lens->contrast, lens->red, lens->green, lens->blue}, lens->gamma, lens->grain));
    if (emission_has_shader() && !is_indoors(local_player()->position()))  // the flashes are in the sky
        all.push_back(tinting(emission_tint_now(), 1, 0));
    if (settings_get(setting::colour_overlay)) {
        if (add_unless_at_rest(all, "shd_grade_1", pp::contrast_r, pp::lowlights)) {
            const bool indoors = is_indoors(local_player()->position());  // neither sun nor rain reaches the things in a room
            all.back().uniforms.emplace_back("u_open_air", !indoors);
            if (!night_vision_in_use())  // in which everything would glare
                all.back().uniforms.emplace_back("u_low_sun", lowness_of_sun(time_get_hours_fraction()));
        }
        add_unless_at_rest(all, "shd_chroma_1", pp::chromatic_aberration_distance, pp::chromatic_aberration_amount);
    }
    return all;
}

// The window needn't show the picture of the room before they have changed it.
void shader_controller::on_draw_end() const { present_main_surface(passes().empty()); }

// The last pass draws into the window, unless the picture has another size there.
void shader_controller::on_post_draw() const
{
    present_main_surface(true);
    const std::vector<pass> steps = passes();
    const int width = surface_width(main_surface()), height = surface_height(main_surface());
    const rectangle shown = picture_rectangle();
    const bool fits = shown.width() == width && shown.height() == height;
    surface_id latest = main_surface();
    for (std::size_t turn = 0; turn < steps.size(); ++turn) {
        if (fits && turn + 1 == steps.size())
            return run_pass(steps[turn], latest, {shown.left, shown.top});
        owned_surface& canvas = canvases_[turn % canvases_.size()];
        if (surface_width(canvas) != width || surface_height(canvas) != height)
            canvas.free();
        canvas.ensure(width, height);
        const target_scope target(canvas);
        run_pass(steps[turn], latest, {});
        latest = canvas;
    }
    if (!steps.empty())
        show_surface(latest);
}
