/*
 * Drives the raid's train and draws the one in the hub. Each frame on_step() runs the method for
 * the current state, and then smoke, wheels and sound follow from spd_now. The states go from
 * arriving to standing to leaving: halt() ends the ride, stand() lets the players out once and
 * starts timer_depart, and on_timer() sends the train off. The way in runs leftwards, so x falls
 * towards stop_x, which is then reused as the goal of the way out. The fade of a skipped ride
 * spans two states: it darkens in arrive() and clears in stand().
 */
#include "worldgen/objects/train.h"

#include "engine/graphics/draw.h"
#include "engine/input/input.h"
#include "engine/space/collision.h"
#include "engine/text/text_layout.h"
#include "engine/world/camera.h"
#include "engine/world/rooms.h"
#include "environment/effects/particle_registry.h"
#include "environment/light/light.h"
#include "foundation/language.h"
#include "game_ui/control_glyphs.h"
#include "game_ui/minimap/minimap.h"
#include "mods/mod_events.h"
#include "player/camera.h"
#include "player/input/gamepad.h"
#include "player/local_player.h"
#include "player/player.h"
#include "quests/quest_state.h"
#include "world/families.h"
#include "world/location.h"
#include "world/room_services.h"
#include "worldgen/raid_map.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr int train_decor_id = 45;
constexpr double beyond_the_edge = 300;  // where it ends its way, in px
constexpr double gui_width = 480, gui_height = 270;
constexpr point carriage_windows{-48, -14}, engine_front{-192, -16};
constinit kind_ref train_kind{"train"}, minimap_kind{"minimap"};

// Also decides whether the black bars with the prompt are drawn, so the prompt shows just where a
// press has an effect.
bool ride_can_be_skipped() { return !map_is(area_id::power_plant); }

bool skip_is_pressed()
{
    return key_pressed(keys::space) || gamepad_get(input_action::interact).pressed || gamepad_get(gamepad_input::start).pressed;
}

// In the city the train always turns back. In the camp it does so until "kill_orel" is complete,
// and after that it drives on to the left.
bool line_ends_here() { return map_is(area_id::city) || (map_is(area_id::makeshift_camp) && !quest_is_complete("kill_orel")); }

void draw_with_shadow(const instance& train)
{
    train.draw_self();
    // The shadow is the same sprite in faint black, flipped downwards and flattened to 40 % of its
    // height.
    draw_sprite(train.sprite(), 0, train.position(), 1, -0.4, 0, black, 0.1);
}

}

raid_train* the_train() { return first_as<raid_train>(train_kind); }

void raid_train::list_fields(field_table& fields)
{
    decor::list_fields(fields);
    fields.add("state", &raid_train::state);
    fields.add("spd", &raid_train::spd);
    fields.add("spd_now", &raid_train::spd_now);
    fields.add("acc", &raid_train::acc);
    fields.add("dis_frenata", &raid_train::dis_frenata);
    fields.add("stop_x", &raid_train::stop_x);
    fields.add("stop_y", &raid_train::stop_y);
    fields.add("go_back", &raid_train::go_back);
    fields.add("player_deployed", &raid_train::player_deployed);
    fields.add("skip_go", &raid_train::skip_go);
    fields.add("skip_timer", &raid_train::skip_timer);
    fields.add("skip_timer_max", &raid_train::skip_timer_max);
    fields.add("skip_alpha", &raid_train::skip_alpha);
    fields.add("cinema_h", &raid_train::cinema_h);
    // Reads through skin_, which is null until on_create() has run.
    fields.compute<raid_train>("skin_type", [](const raid_train& self) { return std::string(self.skin_->id); });
    fields.compute<raid_train>("skin_sprite", [](const raid_train& self) { return asset_id(self.sprite()); });
}

void raid_train::on_create()
{
    decor_id = train_decor_id;
    need_to_check = false;
    skin_ = &find_train_skin(get_train_skin_type());
    set_sprite(skin_->sprite);
    set_frame_speed(0);
    train_snd_emitter_ = sound_emitter(position(), {.reference = 128, .maximum = 1200});
    mount_light("carriage", *this, carriage_windows);
    mount_light("headlamp", *this, engine_front).light_direction = 180;
}

void raid_train::on_timer(int number)
{
    if (number != timer_depart)
        return;
    go_back = line_ends_here();
    // let_players_out() has already set a goal beyond the left edge. A train that goes back needs
    // one on the right instead: 5300 in a room 5000 px wide.
    if (go_back)
        stop_x = room_width() + beyond_the_edge;
    state = train_state::leaving;
}

void raid_train::on_step()
{
    depth = -y();
    if (!raid_is_playable())
        return;
    // Returns at once, so that nothing below works on a destroyed train.
    if (map_is(area_id::power_plant) && !quest_is_complete("watcher_headquarters"))
        return destroy(*this);
    switch (state) {
    case train_state::leaving: leave(); break;
    case train_state::standing: stand(); break;
    case train_state::arriving: arrive(); break;
    }
    smoke();
    set_frame_speed(spd_now / 4 / sprite_info(sprite()).speed);
    sound();
}

void raid_train::arrive()
{
    constexpr double slowest = 0.3;
    // With the default values the speed is 6 at 800 px or more from the stop, 3 at 400 px, and
    // under 0.3 within 40 px, where the train halts. Without that threshold it would creep ever
    // more slowly towards stop_x and not arrive.
    spd_now = spd * std::min(1.0, (x() - stop_x) / dis_frenata);
    if (spd_now < slowest)
        halt();
    move_by(-spd_now, 0);
    // halt() may just have changed the state. Asking again keeps the skip from jumping a train
    // that already stands.
    if (ride_can_be_skipped() && state == train_state::arriving)
        skip_ride();
}

void raid_train::skip_ride()
{
    // One press is enough, as the wish is kept while the screen darkens.
    skip_go = skip_go || skip_is_pressed();
    if (!skip_go)
        return;
    // The train goes on driving until the screen is black, which then hides the jump.
    if (skip_timer < skip_timer_max)
        return fade(1);
    skip_alpha = 1;
    set_x(stop_x);
    // The players get the same x, or they would stay where the ride was cut short.
    for (instance& rider : each(family::player_parent))
        rider.set_x(stop_x);
    halt();
    set_controller_timer(timer_culling, 5);
}

void raid_train::fade(int frames)
{
    // Called with 1 to darken and -1 to clear. With 60 frames a call changes the alpha by 1/60, so
    // 15 calls give 0.25; the clamp catches rounding at both ends.
    skip_timer += frames;
    skip_alpha = std::clamp(skip_alpha + double(frames) / skip_timer_max, 0.0, 1.0);
}

void raid_train::halt()
{
    spd_now = 0;
    state = train_state::standing;
    set_timers(minimap_kind, minimap::timer_explore, 2);
}

void raid_train::stand()
{
    if (!player_deployed)
        let_players_out();
    if (!skip_go)
        return;
    // If the train came to its stop while the screen was still darkening, say at 20, it clears
    // from there and never turns fully black.
    if (skip_timer > 0)
        return fade(-1);
    skip_go = false;
    skip_alpha = 0;
}

void raid_train::let_players_out()
{
    constexpr double beside_the_rails = 24;
    // Keeps stand() from doing this again in the next frame, and takes the black bars away.
    player_deployed = true;
    each_as<player>(family::player_parent, [&](player& rider) {
        rider.set_y(y() + beside_the_rails);
        rider.visible = true;
        player_set_state(player_state::move, rider.mp_index);
    });
    tell_mods_of_arrival();  // only now, because mods then put things beside the player
    set_timer(timer_depart, 60);
    stop_x = -beyond_the_edge;
    camera_set_mode(camera_mode::player);
}

void raid_train::tell_mods_of_arrival()
{
    if (!std::exchange(exit_train_mod_event_performed_, true))
        mods_perform_event("exit_train");
}

void raid_train::leave()
{
    // Once past its goal the train stays in this state without speed, so it stops smoking and its
    // sound fades out.
    const bool is_out_of_sight = go_back ? x() > stop_x : x() < stop_x;
    if (is_out_of_sight) {
        spd_now = 0;
        return;
    }
    // At 0.015 a frame it takes 400 frames to reach the full speed of 6.
    spd_now = std::min(spd_now + acc, spd);
    move_by(go_back ? spd_now : -spd_now, 0);
    each_as<player>(family::player_parent, [&](player& who) {
        if (!is_out_of_world(who.state) && overlaps(*this, who))
            push_aside(who);
    });
    for (instance& who : each(family::npc_parent))
        if (overlaps(*this, who))
            push_aside(who);
}

// Moves somebody out of the train's way. Inside it nobody could take a step until it has passed.
void raid_train::push_aside(instance& who) const
{
    constexpr double pace = 3;
    const rectangle body = who.bounding_box(), wagons = bounding_box();
    // The ways down and up that clear the train, the shorter one first. For a body from 90 to 110
    // and wagons from 60 to 100 they are 10 and -50.
    std::array ways{wagons.bottom - body.top, wagons.top - body.bottom};
    std::ranges::sort(ways, {}, [](double way) { return std::abs(way); });
    // Tests the place at the end of the way, though a frame covers 3 px of it at most. The 10 px
    // above take four frames: 3, 3, 3 and 1. If both ends are blocked, nobody is moved.
    const auto free_way = std::ranges::find_if(ways, [&](double way) {
        return !overlap_at(who, who.position() + point{0, way}, {family::solid, family::solid_can_see});
    });
    if (free_way != ways.end())
        who.move_by(0, std::clamp(*free_way, -pace, pace));
}

void raid_train::smoke() const
{
    if (spd_now <= 0)
        return;
    for (const point chimney : skin_->particle)
        burst_particles(particle_slot::train_smoke, square_around({x() - chimney.x * x_scale(), y() - chimney.y}, 2), 2,
            emitter_shape::rectangle, emitter_spread::gaussian);
}

void raid_train::sound()
{
    constexpr double easing = 0.08, silence = 0.01;
    train_snd_emitter_.move(position());
    train_snd_gain_ = mix(train_snd_gain_, spd_now > 0 ? std::clamp(spd_now / spd, 0.0, 1.0) : 0, easing);
    // Easing alone only comes close to zero, and the test below would then keep the loop alive.
    if (train_snd_gain_ < silence)
        train_snd_gain_ = 0;
    if (train_snd_gain_ > 0 && !is_playing(train_snd_id_))
        train_snd_id_ = play_sound(sound_by_name("snd_train"), 1, true, 0, 1, &train_snd_emitter_);
    set_voice_gain(train_snd_id_, train_snd_gain_ * sound_gain(voice_sound(train_snd_id_)));
}

void raid_train::on_draw() const
{
    const exact_view scope(camera_mode_is(camera_mode::raid_start));
    draw_with_shadow(*this);
}

void raid_train::draw_letterbox() const
{
    drawing().colour = black;
    // With cinema_h at 60 the upper bar ends at 30 and the lower one begins at 180, with the
    // prompt at 210.
    draw_rectangle(0, 0, gui_width, cinema_h / 2);
    draw_rectangle(0, gui_height - cinema_h * 1.5, gui_width, gui_height);

    language_set_font(0);
    drawing().colour = white;
    drawing().align_x = horizontal::centre;
    drawing().align_y = vertical::top;
    const std::string skip = language_get_string("ui.skip");
    const point place = point{gui_width / 2, gui_height - cinema_h} + language_font_offset();
    draw_text(place, last_input_keyboard() ? "[SPACE] " + skip : skip);
    if (!last_input_keyboard())
        draw_gamepad_action_button(input_action::interact, gui_width / 2 - text_size(skip).x / 2 - 8, gui_height - cinema_h + 7);
}

void raid_train::on_gui_draw() const
{
    const draw_scope scope;
    const gui_scope hud(gui_width, gui_height);
    if (!player_deployed && ride_can_be_skipped())
        draw_letterbox();
    // A departing train must not be covered, even if the fade hasn't quite ended.
    if (state != train_state::leaving && skip_go) {
        drawing().colour = black;
        drawing().alpha = skip_alpha;
        draw_rectangle(0, 0, gui_width, gui_height);
    }
}

void hub_train::on_create()
{
    decor::on_create();
    set_sprite(get_train_skin_sprite(get_train_skin_type()));
    set_frame_speed(0);  // it stands, and so do its wheels
}

void hub_train::on_draw() const { draw_with_shadow(*this); }
