/*
 * Builds a forest clearing at night in a single room. enter_showroom registers the kinds, each
 * tied to a class, starts the world and enters the room; from then on the instances act through
 * their create, step and draw events. They find one another by kind: the player stops at trees and
 * leaves marks on the ground, and the night puts a light on the traveller. A smaller depth is
 * drawn in front, so what stands on the ground takes its depth from its y. The grass and the trees
 * use fixed seeds and come out the same each time.
 */
#include "showroom.h"

#include "core/clock.h"
#include "core/random.h"
#include "engine/audio/audio.h"
#include "engine/effects/decals.h"
#include "engine/effects/particles.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/shaders.h"
#include "engine/graphics/vertex_buffers.h"
#include "engine/input/input.h"
#include "engine/space/collision.h"
#include "engine/space/paths.h"
#include "engine/text/text_layout.h"
#include "engine/world/camera.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"

namespace {

constexpr double width = 960, height = 540;
// The middle of the room. The flames, the light, the crackle, the wolf's round and the clearings
// in grass and trees are all measured from here, so they move together.
constexpr point fire_place{480, 270};

// Made at compile time, before any kind is registered. The names have to match the rows in
// enter_showroom.
inline constinit kind_ref tree{"tree"}, fire{"fire"}, traveller{"traveller"};

// The same for a cell each time that it is asked: room pictures are painted again when they were lost.
random_source dice_of(int column, int row) { return random_source(std::uint32_t(column * 7919 + row * 104729)); }

// The forest's floor, painted once, and marks that stay on it.
class ground : public instance {
public:
    // Paints whole tiles from the cell that holds the area's edge: from 40 to 80 these are rows 2,
    // 3 and 4. The choice of tile depends only on the cell, so an area that is painted again
    // matches what lies beside it.
    static void paint(const rectangle& area)
    {
        constexpr double tile = 16;
        for (int row = cell_of(area.top, tile); row * tile < area.bottom; ++row)
            for (int column = cell_of(area.left, tile); column * tile < area.right; ++column) {
                const bool lies_under_leaves = dice_of(column, row).chance(12);
                draw_sprite(lies_under_leaves ? "s_floor_foglie" : "s_floor_grass_forest_2", 0, {column * tile, row * tile});
            }
    }
    void on_draw() const override { floor.draw(); }

    // Mutable because on_draw is const.
    mutable room_picture floor{width, height, paint};
    // Kept apart from the floor, since paint can only make the tiles again and knows nothing of
    // shots.
    decal_map marks{width, height};
};

// Thousands of blades in one buffer. They sort with whoever walks among them, by depth.
class grass : public instance {
public:
    // Builds the whole meadow once. After that the blades stay as they are in the buffer, and a
    // frame costs one submit; the time passed to the shader is what changes.
    void on_create() override
    {
        blades.begin(vertex_layout::scenery);
        random_source random(5);
        const sprite_id sprite = "s_grass_forest_tall";
        const sprite_facts& facts = sprite_info(sprite);
        for (int i = 0; i < 9000; ++i) {
            const double left = std::floor(random.real(width)), top = std::floor(random.real(height));
            const page_place place = sprite_place(sprite, double(random.whole(0, facts.frames - 1)));
            // Clears a ragged ring around the fire. Nothing grows within 40 of it and beyond 70
            // nothing is left out; at 55 about half of the blades stay.
            if (distance({left, top}, fire_place) < 40 + random.real(30))
                continue;
            const rectangle& on_page = place.part;
            // The depth is that of the blade's foot. With its top at 100 and a height of 16 it
            // gets -116, so a wolf at y = 110 is behind it and one at 120 in front.
            blades.add_quad(float(left), float(top), float(left + facts.width), float(top + facts.height),
                float(-top - facts.height), float(on_page.left), float(on_page.top), float(on_page.right), float(on_page.bottom),
                float(top + facts.height / 2.0));
            // One submit draws with one page, so all frames of the sprite have to lie on the same
            // one.
            page = place.page;
        }
        blades.end();
        blades.freeze();
    }

    void on_draw() const override
    {
        const draw_scope scope;
        // The blades of one buffer have many depths, so the depth buffer has to sort them. A half
        // transparent pixel would still hide what is drawn behind it later, hence no blending and
        // a cutoff instead.
        drawing().depth_write = true;
        drawing().blending = blending::off;
        const shader_scope shader("shd_grass");
        set_uniform("alpha_cutoff", {0.5});
        set_uniform("time", {milliseconds()});
        set_uniform("slow", {20});
        set_uniform("wave_dist", {1.2});
        blades.submit(page);
    }

    vertex_buffer blades;
    texture_id page;
};

class campfire : public instance {
public:
    campfire()
    {
        // The flames start in a strip 10 wide and 3 high just above fire_place, and their alpha
        // ends at 0, so that they fade out and don't vanish at once.
        flames.add_emitter() = {.x_minimum = fire_place.x - 5,
            .x_maximum = fire_place.x + 5,
            .y_minimum = fire_place.y - 5,
            .y_maximum = fire_place.y - 2,
            .streamed = std::make_shared<particle_type>(particle_type{.shape = particle_shape::disk,
                .life = {14, 30},
                .size = {0.06, 0.12, -0.003},
                .speed = {0.3, 0.8},
                .direction = {80, 100, 0, 8},
                .colours = {rgb(255, 190, 90), rgb(230, 80, 20), rgb(90, 20, 10)},
                .alphas = {0.5, 0.35, 0.0},
                .additive = true}),
            .stream_count = 1};
        // Starts 14 to 18 above fire_place, over the foot of the flames. Its alpha begins and ends
        // at 0, so that a puff comes and goes softly.
        smoke.add_emitter() = {.x_minimum = fire_place.x - 3,
            .x_maximum = fire_place.x + 3,
            .y_minimum = fire_place.y - 18,
            .y_maximum = fire_place.y - 14,
            .streamed = std::make_shared<particle_type>(particle_type{.shape = particle_shape::smoke,
                .life = {90, 160},
                .size = {0.12, 0.2, 0.003},
                .speed = {0.25, 0.5},
                .direction = {70, 100},
                .orientation = {0, 360, 0.5},
                .colours = rgb(120, 120, 130),
                .alphas = {0.0, 0.25, 0.0}}),
            .stream_count = -5};
    }

    // The sound is given a pointer to this instance's own emitter. The player moves the listener,
    // so how the fire is heard depends on where he stands.
    void on_create() override { play_sound(sound_by_name("snd_fire1"), 10, true, 0.7, 1, &crackle); }

    // In front of the fire's own sprite, which has depth -266: the flames are at -270, and the
    // smoke at -300 covers both.
    particle_system flames{-fire_place.y}, smoke{-fire_place.y - 30};
    sound_emitter crackle{fire_place, {40, 400}};
};

// Runs around the fire, and goes through nobody.
class wolf : public instance {
public:
    // One lap: 25 points, 15 degrees apart, on an ellipse that reaches 150 to the sides and 70 up
    // and down. Both 0 and 360 are included, so the lap closes.
    void on_create() override
    {
        path round;
        for (int angle = 0; angle <= 360; angle += 15)
            round.add(fire_place + point{150 * std::cos(angle * degrees_to_radians), 70 * std::sin(angle * degrees_to_radians)});
        follow(round, 1.1);
    }

    void on_step() override
    {
        // The path is over after one lap, and on_create starts the next.
        if (!is_following())
            on_create();
        // Mirrored while it moves left; going straight up or down, it looks right.
        set_scale(x() < previous_position().x ? -1 : 1, 1);
        depth = -y();
    }
};

// Walks by keys or the left stick, looks to the mouse, and shoots.
class player : public instance {
public:
    void on_step() override
    {
        // 1, 0 or -1; opposite keys held together cancel out.
        const auto keys_of = [](int more, int less) { return double(key_held(more)) - double(key_held(less)); };
        const point wish{keys_of('D', 'A') + pad_value(0, pad_axis::left_x), keys_of('S', 'W') + pad_value(0, pad_axis::left_y)};
        // Caps the speed without losing a gentle push of the stick. D and S together give a wish
        // 1.41 long, which counts as 1, so a diagonal step is 1.2 long too; a stick tilted by half
        // gives 0.6.
        const double strength = std::min(1.0, distance({}, wish));
        // Without a wish its length is 0, and the division below would have no result.
        if (strength > 0)
            walk(wish * (1.2 * strength / distance({}, wish)));
        set_sprite(strength > 0 ? "s_guy3_move" : "s_guy3_idle");
        set_frame_speed(0.12);
        set_scale(mouse_room().x < x() ? -1 : 1, 1);
        // Sorts him as if he stood 8 lower: at y = 300 he is in front of a tree at 305.
        depth = -y() - 8;
        // The mouse fires once for each press, the trigger on each step while it is held. Both aim
        // at the mouse.
        if (button_pressed(buttons::left) || pad_held(0, pad_button::right_trigger))
            shoot(mouse_room());
        move_listener(position());
        // Keeps the view of 480 by 270 centred on him but inside the room: at x = 540 its left
        // edge is 300, at x = 100 it stays at 0. Rounding keeps it on whole pixels.
        move_camera(std::clamp(std::round(x()) - 240, 0.0, width - 480), std::clamp(std::round(y()) - 135, 0.0, height - 270));
    }

    // Tries the two directions one after the other, so that a tree in the way stops only one of
    // them and he slides along it. The test is a small circle 6 below his position, not the whole
    // sprite.
    void walk(point step)
    {
        for (const point part : {point{step.x, 0}, point{0, step.y}})
            if (!in_circle(position() + part + point{0, 6}, 4, tree))
                move_by(part);
    }

    void shoot(point at)
    {
        play_sound(sound_by_name("snd_makarov"), 5);
        sparks.create({.shape = particle_shape::pixel,
                          .life = {8, 22},
                          .speed = {0.5, 2.5, -0.05},
                          .direction = {0, 360},
                          .gravity = 0.08,
                          .colours = {rgb(255, 240, 160), rgb(255, 100, 20)},
                          .additive = true},
            at, 25);
        // If there is no ground, or the kind has another class, the cast gives null and the shot
        // leaves no mark, though it is still heard and seen.
        if (auto* floor = dynamic_cast<ground*>(first(kind_by_name("ground"))))
            floor->marks.stamp("s_blood", double(cosmetic_random().whole(0, 5)), at, 1, 1, 0, rgb(30, 25, 20));
    }

    // In front of the night at -15920, so that the dark doesn't dim the sparks.
    particle_system sparks{-16000};
};

// Darkness lies over the view; lights take it away, and then add their own colour.
class night : public instance {
public:
    // Two passes over the same lights. The first cuts them out of a dark sheet as large as the
    // view, which is then laid over the room; the second adds their colours faintly on top.
    void on_draw() const override
    {
        const rectangle view = camera_view();
        darkness.ensure(int(view.width()), int(view.height()));
        {
            // Ends with its block, so that the finished sheet is drawn to the picture and not to
            // itself.
            const target_scope target(darkness);
            // Wipes the holes of the last frame. At 0.86 the dark still lets the room show through
            // a little.
            clear_target(rgb(6, 8, 26), 0.86);
            drawing().blending = blending::subtract;
            each_light([&](const char* glow, point at, double scale, double angle, colour) {
                // The sheet begins at the view's corner, so positions are taken from there: with
                // the view at (300, 135), the fire's light at (480, 264) goes to (180, 129). The
                // second pass draws in the room and needs no such shift.
                draw_sprite(glow, 0, at - point{view.left, view.top}, scale, scale, angle);
            });
            // Set back by hand, as the sheet itself has to be laid down with normal blending.
            drawing().blending = blending::normal;
        }
        draw_surface(darkness, {view.left, view.top});

        const draw_scope scope;
        drawing().blending = blending::additive;
        each_light([](const char* glow, point at, double scale, double angle, colour tint) {
            draw_sprite(glow, 0, at, scale, scale, angle, tint, 0.14);
        });
    }

    // The one list of lights for both passes; a light that is added here is both cut out and
    // coloured.
    template <typename Draw> static void each_light(Draw draw)
    {
        // Stays between 1.42 and 1.58. Two waves of different speed keep the flicker from looking
        // regular.
        const double flicker = 1.5 + 0.05 * std::sin(milliseconds() * 0.013) + 0.03 * std::sin(milliseconds() * 0.031);
        draw("s_glow_general", fire_place - point{0, 6}, flicker, 0, rgb(255, 140, 50));
        // Without a traveller only the fire gives light. His torch points from him to the mouse.
        if (const instance* holder = first(traveller))
            draw("s_glow_torch", holder->position(), 0.8, direction(holder->position(), mouse_room()), rgb(220, 230, 255));
    }

    mutable owned_surface darkness;
};

class signs : public instance {
public:
    // Returns where the next line starts, one pixel below this one. The height has to be measured
    // in the font that is drawn, or lines would overlap.
    static double draw_line_of_text(double y, const char* line, font_id font)
    {
        draw_text({8, y}, line, {.font = font, .outline = 1});
        return y + text_height(line, {.font = font}) + 1;
    }

    void on_gui_draw() const override
    {
        // Everything below is laid out on a screen of 480 by 270, whatever the camera shows.
        const gui_scope hud(480, 270);
        drawing().colour = rgb(226, 214, 180);
        double y = 8;
        for (const char* line :
            {"Leave before dark!", "Уходи до темноты!", "Wyjdź, zanim się ściemni!", "Karanlık basmadan git!"})
            y = draw_line_of_text(y, line, {});
        for (const char* line : {"天黑之前离开！", "暗くなる前に去れ！"})  // not to be read in 8 pixels
            y = draw_line_of_text(y, line, twelve_high);

        // Text now ends at x = 472, which leaves the same margin of 8 as on the left.
        drawing().align_x = horizontal::right;
        draw_text({472, 8}, pad_connected(0) ? pad_description(0) : "WASD, mouse", {.outline = 1});

        // Asked for in the same 480 by 270 as the scope above, so that the ring sits under the
        // real pointer.
        const point at = mouse_gui(480, 270);
        drawing().colour = rgb(255, 179, 102);
        draw_circle(at, 5, true);
        draw_point(at);
    }

    // Added once, when the signs are created, and not on each draw.
    font_id twelve_high = add_font("fonts/morvast.otb", 12);
};

// Makes 90 attempts; those that land badly are dropped and not repeated, so fewer trees stand.
void plant_trees()
{
    random_source random(11);
    for (int i = 0; i < 90; ++i) {
        const point at{std::floor(random.real(width)), std::floor(random.real(height))};
        // The wolf's round reaches 150 from the fire, so 190 keeps trees off its way and off the
        // traveller's start. The second test sees the trees planted so far, which keeps them from
        // crowding.
        if (distance(at, fire_place) < 190 || in_circle(at, 26, tree))
            continue;
        instance& made = create(tree, at, -at.y);
        // Each tree shows one of eight frames for good, since its animation is stopped below.
        made.frame = double(random.whole(0, 7));
        made.set_frame_speed(0);
    }
}

}

void enter_showroom()
{
    // clang-format off
    constexpr kind_row rows[] = {
        {.name = "ground", .depth = 200, .behaviour = class_of<ground>},
        {.name = "grass", .depth = 1, .behaviour = class_of<grass>},
        {.name = "tree", .sprite = "s_tree", .barrier = true, .behaviour = class_of<instance>},
        {.name = "fire", .sprite = "s_falo_1", .depth = -fire_place.y + 4, .behaviour = class_of<campfire>},
        {.name = "wolf", .sprite = "s_wolf_brown_move", .behaviour = class_of<wolf>},
        {.name = "traveller", .sprite = "s_guy3_idle", .behaviour = class_of<player>},
        {.name = "night", .depth = -15920, .behaviour = class_of<night>},
        {.name = "signs", .behaviour = class_of<signs>},
    };
    // clang-format on
    forget_kinds();
    // The kinds come before the room, which places them by name.
    add_kinds(rows);
    start_up_world();
    // The ground, the grass, the night and the signs draw without asking for their own position,
    // so 0, 0 will do for them.
    go_to_room(add_room({.name = "showroom",
        .width = width,
        .height = height,
        .placed = {{"ground", 0, 0}, {"grass", 0, 0}, {"fire", fire_place.x - 8, fire_place.y + 4}, {"wolf", 0, 0},
            {"traveller", fire_place.x + 60, fire_place.y + 30}, {"night", 0, 0}, {"signs", 0, 0}},
        .on_create = plant_trees}));
}
