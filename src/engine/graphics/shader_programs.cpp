#include "engine/graphics/shader_programs.h"

#include "engine/graphics/gusts.h"

#include <string>
#include <string_view>

namespace {

// The three grading passes have the same text. Each is a shader of its own, so that it keeps its own uniforms. Bright pixels
// are tinted and greyed less than others, so that a fire stays warm in the rain. More than full saturation means that the sun
// shines: warm light parts from cool shade, and the middle tones from each other. Weather that lifts the low lights wets
// everything: it lifts the very darkest tones only, and parts the others. Both deepen dull colours, as on a clear day and on wet
// things, but leave alone what is dark as the night. A low sun gilds what is light, and shade turns violet. Under a roof, where
// `u_open_air` is 0, none of this is seen.
constexpr const char* grading = R"(
    vec3 c = plain(picture);
    float wet = u_open_air * clamp((u_multiplier_lowlight - 1.0) * 2.5, 0.0, 1.0);
    float sun = u_open_air * clamp((u_saturation - 1.0) * 20.0, 0.0, 1.0);
    float dull = 1.0 - smoothstep(0.25, 0.8, max(c.r, max(c.g, c.b)));
    c *= mix(vec3(1.0), vec3(u_contrast_r, u_contrast_g, u_contrast_b), 0.1 + 0.3 * dull) * u_brightness;
    float light = grey(c), middle = smoothstep(0.2, 0.5, light);
    c = mix(vec3(light), c, mix(1.0, u_saturation, 0.1 + 0.35 * dull) + 0.28 * wet * dull);
    float gain = 1.0;
    if (sun + wet > 0.0) {
        vec3 cool = mix(vec3(1.0), vec3(0.9, 0.98, 1.12), sun), warm = mix(vec3(1.0), vec3(1.12, 1.06, 0.9), sun);
        c *= mix(cool, warm, smoothstep(0.12, 0.5, light));
        float awake = smoothstep(0.05, 0.15, light);
        float vivid = max(c.r, max(c.g, c.b)) - min(c.r, min(c.g, c.b));
        float dull_colour = 1.0 - smoothstep(0.1, 0.5, vivid);
        c = mix(vec3(grey(c)), c, 1.0 + awake * dull_colour * (0.45 * sun + 0.5 * wet));
        gain += sun * ((0.24 - 0.2 * dull_colour) * middle * (1.0 - smoothstep(0.45, 0.75, light))
            - 0.14 * awake * (1.0 - smoothstep(0.15, 0.4, light)));
        vec3 in_low_sun = mix(vec3(0.94, 0.82, 1.4), vec3(1.3, 1.0, 0.78), smoothstep(0.08, 0.36, light));
        c *= mix(vec3(1.0), in_low_sun, sun * u_low_sun);
        gain *= 1.0 + wet * (0.22 * smoothstep(0.08, 0.34, light) + 0.3 * middle);
    }
    float above = clamp((light - u_threshold_highlight) / max(1.0 - u_threshold_highlight, 0.001), 0.0, 1.0);
    float below = clamp((u_threshold_lowlight - light) / max(u_threshold_lowlight, 0.001), 0.0, 1.0);
    c *= gain * mix(1.0, u_multiplier_highlight, above * (1.0 - 0.7 * wet))
        * mix(1.0, u_multiplier_lowlight, mix(below, below * below, wet));
    picture.rgb = clamp(mix(vec3(u_amount_dark), vec3(u_amount_light), c), 0.0, 1.0) * picture.a;
)";

// The red of the tint is the depth of the ground, and its green how far down a puddle a place lies: the upper part mirrors what
// stands behind it, and the lower one the open sky. Pixels are whole ones of the room. The ground is damp as far as water has
// stood, dries last, and has a dark wet rim. Through shallow water one sees it, and deeper water mirrors the sky, which rain
// breaks up into level dashes. What shines stands on its head in it, broken by the same ripples, and so do the fronts of
// `houses`, which are a share of one. Dry pixels end at once, since they are many.
constexpr const char* rain_water = R"(
    vec2 spot = floor(room_place.xy) + 0.5, beside = spot - room_place.xy;
    vec2 bend = fract(spot.yx * vec2(0.031, 0.019)) - 0.5;
    bend *= 1.2 - 2.4 * abs(bend);
    vec2 bay = fract(spot * vec2(0.041, 0.067) + bend) - 0.5;
    bay *= 8.0 - 16.0 * abs(bay);
    float ground = tint.r + dFdx(tint.r) / dFdx(room_place.x) * beside.x + dFdy(tint.r) / dFdy(room_place.y) * beside.y
        + 0.022 * (bay.x + bay.y) - 0.5;
    float grain = fract(dot(floor(spot), vec2(0.5, 0.25)));
    if (ground < -0.03)
        discard;
    float depth = ground - 1.4 * (1.0 - wet) * (1.0 - wet);
    picture = vec4(0.04, 0.035, 0.05, 1.0) * (depth > -0.03 ? 0.4 : 0.12) * min(1.0, 2.0 * wet);
    if (depth > 0.0) {
        bool is_shallow = depth < 0.05 + 0.03 * grain;
        float row = floor(spot.y / 3.0);
        float ripple = sin(spot.x * 0.075 + row * 2.4 + time * 0.01);
        float open_sky = tint.g + 0.05 * ripple + 0.04 * bay.x;
        bool is_dash = rings > 0.0 && !is_shallow && mod(floor(spot.y), 9.0) == 1.0 && ripple > 0.6;
        vec3 water = sky * (is_shallow ? 0.34 : is_dash ? 0.8 : open_sky > 0.62 ? 0.66 : open_sky > 0.45 ? 0.52 : 0.36);
        float front = noise(vec2(floor((spot.x + 5.0 * ripple) / 43.0), 3.0));
        if (front < houses && !is_shallow && !is_dash && open_sky < 0.5)
            water = mix(water, vec3(0.6, 0.46, 0.28), open_sky < 0.4 ? 0.4 : 0.18);
        float cover = is_shallow ? 0.55 : 0.84;
        vec3 shine = vec3(0.0);
        for (int i = 0; i < int(light_count); ++i) {
            vec2 away = spot - vec2(lights[6 * i], lights[6 * i + 1]);
            float reach = lights[6 * i + 2];
            float near = max(0.0, 1.0 - length(away * vec2(1.0, 0.8)) / reach);
            float streak = max(0.0, 1.0 - away.y / reach) * step(0.0, away.y) * step(abs(away.x), 3.0 + 5.0 * near + 4.0 * ripple);
            float light = near * near * (is_dash ? 1.4 : 0.6) + 0.7 * streak;
            shine += vec3(lights[6 * i + 3], lights[6 * i + 4], lights[6 * i + 5]) * floor(light * 8.0 + 0.5) / 8.0;
        }
        if (rings > 0.0) {
            vec2 drop = floor(spot / vec2(18.0, 12.0));
            float age = time / 40.0 + noise(drop), turn = floor(age), chance = noise(drop + turn);
            age -= turn;
            vec2 middle = (drop + 0.3 + 0.4 * vec2(chance, fract(chance * 7.0))) * vec2(18.0, 12.0);
            float ring = length((spot - middle) * vec2(1.0, 1.7)) - age * 6.0;
            if (abs(ring) < 0.6 && age < 0.7 && fract(chance * 13.0) < 0.45)
                water = mix(water, sky, 0.7 - 0.7 * age);
        }
        if (is_shallow && depth > 0.04 + 0.03 * grain && tint.g > 0.5)
            water = sky * 0.7;
        picture = vec4(water * cover + shine * (is_shallow ? 0.4 : 0.8), cover);
    }
)";

// The distance counts texels of the picture.
constexpr const char* aberration = R"(
    vec2 apart = vec2(u_chromatic_aberration_distance / float(textureSize(page, 0).x), 0.0);
    vec4 moved = texture(page, at);
    moved.r = texture(page, at + apart).r;
    moved.b = texture(page, at - apart).b;
    picture = mix(picture, moved * tint, u_chromatic_aberration_amount);
)";

// The picture keeps its colours. Where it is transparent, the contour's colour shows when a pixel with an
// opacity above `tol` is near.
constexpr const char* contour = R"(
    vec2 texel = (floor(at / size) + 0.5) * size;
    float near = 0.0;
    int directions = int(clamp(accuracy, 4.0, 64.0));
    for (int ring = 1; ring <= int(ceil(thick)); ++ring)
        for (int i = 0; i < directions; ++i) {
            float turn = 6.2831853 * float(i) / float(directions);
            vec2 there = texel + vec2(cos(turn), sin(turn)) * min(float(ring), thick) * size;
            near = max(near, step(tol + 0.001, opacity_inside(there, uvs)));
        }
    picture = inside(at, uvs) * picture;
    picture += vec4(oColor, 1.0) * near * tint.a * (1.0 - picture.a);
)";

constexpr const char* blocked_hit = R"(
    vec2 step_x = vec2(texture_pixel.x, 0.0), step_y = vec2(0.0, texture_pixel.y);
    float near = max(max(opacity_inside(at + step_x, frame_part), opacity_inside(at - step_x, frame_part)),
                     max(opacity_inside(at + step_y, frame_part), opacity_inside(at - step_y, frame_part)));
    picture = inside(at, frame_part) * picture;
    picture += vec4(outline_color, 1.0) * step(0.001, near) * tint.a * (1.0 - picture.a);
)";

// The image appears texel by texel: each becomes visible at an opacity of its own.
constexpr const char* dissolve = R"(
    vec2 texel = floor(at * vec2(textureSize(page, 0)));
    picture = texture(page, at) * vec4(tint.rgb / max(tint.a, 0.001), 1.0) * step(noise(texel), tint.a);
)";

// Blurs the picture with two rings of eight samples around each pixel. The rings shrink as the amount rises.
constexpr const char* scope = R"(
    vec2 spread = (1.0 - clamp(u_amount, 0.0, 1.0)) * 4.0 / max(u_image_size, vec2(1.0));
    vec4 sum = texture(page, at);
    for (int i = 0; i < 16; ++i) {
        float turn = 6.2831853 * float(i) / 8.0;
        sum += texture(page, at + vec2(cos(turn), sin(turn)) * spread * (i < 8 ? 1.0 : 0.5));
    }
    picture = (u_amount >= 1.0 ? texture(page, at) : sum / 17.0) * tint;
)";

// The grain closes in from the rim of the picture, so that the middle stays clear.
constexpr const char* radiation = R"(
    float grain = noise(floor(gl_FragCoord.xy / 2.0) + floor(grain_time * 6000.0) * 17.0) - 0.5;
    float rim = 0.25 + 0.75 * smoothstep(0.2, 0.6, distance(at, vec2(0.5)));
    picture.rgb = clamp(picture.rgb + grain * 0.3 * rim * grain_intensity * picture.a, 0.0, picture.a);
)";

// The stronger the tint, the less is left of the picture's own colours, so that red things show through green glass. Dimming
// multiplies and contrast turns about a dark grey, or a forest would drown in black.
constexpr const char* night_vision = R"(
    float tinted = max(max(red_amount, green_amount), blue_amount) - min(min(red_amount, green_amount), blue_amount);
    vec3 c = mix(plain(picture), vec3(grey(plain(picture))), clamp(tinted * 1.4, 0.0, 1.0));
    c = (c - 0.25) * (1.0 + contrast_amount) + 0.25;
    c = c * (1.0 + min(brightness_amount, 0.0)) + max(brightness_amount, 0.0);
    c = pow(clamp(c, 0.0, 1.0), vec3(1.0 / max(gamma_amount, 0.01))) * vec3(red_amount, green_amount, blue_amount);
    c += (noise(floor(gl_FragCoord.xy / 2.0) + floor(grain_time * 6000.0) * 17.0) - 0.5) * grain_amount;
    picture.rgb = clamp(c, 0.0, 1.0) * picture.a;
)";

// Tufts are fixed at the foot; the taller one is, the further its tip goes. Rain falls to the right, so grass leans there and
// gusts run there. Between two gusts it is at rest.
constexpr const char* grass_vertex = R"(
    float height = 2.0 * (extra - place.y);
    if (height > 0.0) {
        float x = place.x, y = extra, own_will = sin(y * 2.4) * pattern * patbool;
        float gust = smoothstep(0.0, 1.0, )" TEXT_OF(GUST) R"( + 0.2 * own_will);
        float tremble = 0.3 * sin(place.x * 0.1 + extra * 1.7 - time / max(slow, 0.001) * 2.0);
        place.x += height * (0.21 * sqrt(wave_dist) * gust * (1.0 + tremble) - 0.05 * wind_spd);
    }
)";

// Moves each row of a leaning tuft by whole pixels of the room. Otherwise it would swim against the ground while the view moves.
// In a gust blades show their pale side, so that one sees it run over a meadow.
constexpr const char* grass = R"(
    ivec2 size = textureSize(page, 0), texel = ivec2(floor(at * vec2(size)));
    float moved = at.x * float(size.x) - room_place.x, lean = dFdy(moved) / dFdy(room_place.y);
    if (abs(lean) > 0.001)
        texel.x = int(floor(room_place.x) + floor(moved + lean * (floor(room_place.y) + 0.5 - room_place.y) + 0.51));
    picture = texel.x < 0 || texel.x >= size.x ? vec4(0.0) : texelFetch(page, texel, 0) * tint;
    picture.rgb *= 1.0 + 1.2 * clamp(lean + 0.05 * wind_spd, 0.0, 0.3);
    if (picture.a < alpha_cutoff)
        discard;
    if (replaces)
        picture = vec4(plain(picture), 1.0);
)";

constexpr const char* cut_off = R"(
    if (picture.a < alpha_cutoff)
        discard;
    picture = standing(picture, snow, high_light);
)";

// Where a picture ends on its upper left, rain gives it a thin cool glint, unless it is light there already. It has a shader of
// its own, so that nothing looks for that edge in dry weather.
constexpr const char* wet_cut_off = R"(
    if (picture.a < alpha_cutoff)
        discard;
    if (texelFetch(page, max(ivec2(at * vec2(textureSize(page, 0))) - 1, ivec2(0)), 0).a < alpha_cutoff)
        picture.rgb = mix(picture.rgb, vec3(0.4, 0.47, 0.55), wet * (1.0 - smoothstep(0.2, 0.42, grey(picture.rgb))));
    picture = standing(picture, snow, high_light);
)";

// Lessens the hidden share where moonlight falls: on what is high above its foot, and most where the picture itself is light.
// What it leaves of each colour makes the picture blue, whatever its own colour is.
constexpr const char* moonlight = R"(
    if (picture.a < 0.5)
        discard;
    picture = standing(picture, snow, high_light);
    float high = smoothstep(22.0, 34.0, -room_place.z - room_place.y), light = grey(picture.rgb);
    vec3 share = vec3(0.28, 0.52, 1.0) * strength * high * light * smoothstep(0.1, 0.5, light) / max(picture.rgb, 0.05);
    picture = vec4(max(hidden - share / max(1.0, share.b), 0.0), 1.0);
)";

// A thin tree dissolves towards the given points that it would hide, and the more, the thinner it is. They lie higher up in the
// room, and so are deeper.
constexpr const char* tree = R"(
    if (picture.a < alpha_cutoff * tint.a)
        discard;
    float gap = 0.0;
    for (int i = 0; i < int(occ_count); ++i) {
        vec2 point = vec2(occluders[2 * i], occluders[2 * i + 1]), away = (room_place.xy - point) / max(fade_radius, 0.001);
        if (room_place.z < -point.y)
            gap = max(gap, occ_open[i] * (1.0 - dot(away, away)));
    }
    picture = standing(picture, snow, high_light) * (1.0 - gap * (1.0 - tint.a));
)";

// Dark bands behind the edges of walls. The far end of each is moved away from the light until it is outside of every view.
constexpr const char* fog_vertex = R"(
    place.xy -= camPos;
    if (place.z > 0.5) {
        vec2 away = place.xy - lightPos;
        place.xy += away / max(length(away), 0.001) * 20000.0;
    }
    place.z = 0.0;
)";

// Lays the opacity of the pixels around over that of each pixel, from eight sides at a distance of `reach`, thinner each time.
constexpr const char* soften = R"(
    const ivec2 sides[8] = ivec2[8](ivec2(10, 0), ivec2(-10, 0), ivec2(0, 10), ivec2(0, -10), ivec2(7, 7), ivec2(-7, 7),
        ivec2(7, -7), ivec2(-7, -7));
    ivec2 last = textureSize(page, 0) - 1, texel = ivec2(at * vec2(last + 1));
    float dark = texelFetch(page, texel, 0).a;
    for (int i = 0; i < 8; ++i)
        dark += (1.0 - dark) * texelFetch(page, clamp(texel - sides[i] * int(reach) / 10, ivec2(0), last), 0).a / float(i + 2);
    picture = tint * dark;
)";

}

std::span<const shader_program> shader_programs()
{
    static const std::vector<shader_uniform> grading_uniforms = {
        {"u_contrast_r", 1, {1}},
        {"u_contrast_g", 1, {1}},
        {"u_contrast_b", 1, {1}},
        {"u_saturation", 1, {1}},
        {"u_brightness", 1, {1}},
        {"u_amount_dark", 1, {0}},
        {"u_amount_light", 1, {1}},
        {"u_threshold_highlight", 1, {0.4f}},
        {"u_multiplier_highlight", 1, {1}},
        {"u_threshold_lowlight", 1, {0.3f}},
        {"u_multiplier_lowlight", 1, {1}},
        {"u_open_air", 1, {1}},
        {"u_low_sun", 1, {0}},
    };
    static const std::vector<shader_uniform> aberration_uniforms = {
        {"u_chromatic_aberration_distance", 1, {0}},
        {"u_chromatic_aberration_amount", 1, {1}},
    };
    static const std::vector<shader_program> programs = {
        // Drawing without a shader uses one of these three: as a rule the first; the second while depth is written, so that
        // clear pixels hide nothing; the third when nothing is tinted.
        {"", {}, nullptr, ""},
        {"", {}, nullptr, "if (texture(page, at).a == 0.0) discard;"},
        {"", {}, nullptr, "picture = texture(page, at);"},
        {"shd_outline",
            {{"size", 2, {}}, {"thick", 1, {}}, {"oColor", 3, {}}, {"accuracy", 1, {16}}, {"tol", 1, {}},
                {"uvs", 4, {0, 0, 1, 1}}},
            nullptr, contour, 0, "thick"},
        {"shd_flash_hit", {}, nullptr, "picture = vec4(1.0) * texture(page, at).a * tint.a;"},
        {"shd_flash_hit_glance", {}, nullptr, "picture = vec4(1.0, 0.55, 0.5, 1.0) * texture(page, at).a * tint.a;"},
        {"shd_flash_hit_blocked", {{"texture_pixel", 2, {}}, {"outline_color", 3, {1, 1, 1}}, {"frame_part", 4, {0, 0, 1, 1}}},
            nullptr, blocked_hit, 1},
        {"shd_silhouette", {{"colour", 3, {}}}, nullptr, "picture = vec4(colour, 1.0) * texture(page, at).a * tint.a;"},
        {"shd_loot_seen", {}, nullptr, dissolve},
        {"shd_grey", {{"amount", 1, {}}}, nullptr, "picture.rgb = mix(picture.rgb, vec3(grey(picture.rgb)), amount);"},
        {"shd_scope", {{"u_image_size", 2, {1, 1}}, {"u_amount", 1, {1}}}, nullptr, scope},
        {"shd_full_alpha", {}, nullptr, "picture.a = 1.0;"},
        {"shd_radiation", {{"grain_time", 1, {}}, {"grain_intensity", 1, {}}}, nullptr, radiation},
        {"shd_night_vision",
            {{"brightness_amount", 1, {}}, {"contrast_amount", 1, {}}, {"gamma_amount", 1, {1}}, {"red_amount", 1, {1}},
                {"green_amount", 1, {1}}, {"blue_amount", 1, {1}}, {"grain_time", 1, {}}, {"grain_amount", 1, {}}},
            nullptr, night_vision},
        {"shd_grade_1", grading_uniforms, nullptr, grading},
        {"shd_grade_2", grading_uniforms, nullptr, grading},
        {"shd_grade_3", grading_uniforms, nullptr, grading},
        {"shd_chroma_1", aberration_uniforms, nullptr, aberration},
        {"shd_chroma_2", aberration_uniforms, nullptr, aberration},
        {"shd_chroma_3", aberration_uniforms, nullptr, aberration},
        {"shd_grass",
            {{"time", 1, {}}, {"wave_dist", 1, {}}, {"slow", 1, {1}}, {"wind_spd", 1, {}}, {"patbool", 1, {}}, {"pattern", 1, {}},
                {"alpha_cutoff", 1, {0.001f}}},
            grass_vertex, grass},
        {"shd_first_snow", {}, nullptr, "picture = under_snow(picture, 0.3);"},
        {"shd_deep_snow", {}, nullptr, "picture = under_snow(picture, 1.0);"},
        {"shd_rain_water",
            {{"wet", 1, {}}, {"rings", 1, {}}, {"time", 1, {}}, {"sky", 3, {0.56f, 0.72f, 0.78f}}, {"houses", 1, {}},
                {"lights", 72, {}}, {"light_count", 1, {}}},
            nullptr, rain_water},
        {"shd_props", {{"alpha_cutoff", 1, {0.5f}}, {"snow", 1, {}}, {"high_light", 1, {}}}, nullptr, cut_off},
        {"shd_wet_props", {{"alpha_cutoff", 1, {0.5f}}, {"wet", 1, {}}, {"snow", 1, {}}, {"high_light", 1, {}}}, nullptr,
            wet_cut_off},
        {"shd_tree",
            {{"alpha_cutoff", 1, {0.5f}}, {"occluders", 16, {}}, {"occ_open", 8, {1, 1, 1, 1, 1, 1, 1, 1}}, {"occ_count", 1, {}},
                {"fade_radius", 1, {40}}, {"snow", 1, {}}, {"high_light", 1, {}}},
            nullptr, tree},
        {"shd_moonlight", {{"hidden", 3, {}}, {"strength", 1, {}}, {"snow", 1, {}}, {"high_light", 1, {}}}, nullptr, moonlight},
        {"shd_soften", {{"reach", 1, {1}}}, nullptr, soften},
        {"shd_fog_new", {{"lightPos", 2, {}}, {"camPos", 2, {}}}, fog_vertex, "picture = vec4(0.0, 0.0, 0.0, 1.0);"},
    };
    return programs;
}
