/*
 * Keeps the state of lights that the light controller later paints: where they stand, how large
 * they are and where they point. A new light is empty until its first timer copies the row named
 * by light_id, so creators set their fields before that. From then on the step makes the scale
 * flicker, and in most variants the end step moves the light to whatever carries it. The variants
 * differ mainly in what happens once that carrier is gone.
 */
#include "environment/light/light.h"

#include "core/random.h"
#include "environment/light/light_kinds.h"
#include "game_ui/aim_cursor.h"
#include "player/player.h"
#include "world/families.h"

namespace {

constinit kind_ref enemy_anomaly_fire{"enemy_anomaly_fire"}, enemy_anomaly_electric{"enemy_anomaly_electric"};
constinit kind_ref light_wraith_fire{"light_wraith_fire"}, light_electric_spark{"light_electric_spark"};

double pointing_direction(const instance& who)
{
    static const key field{"weapon_pointing_direction"};
    return get_field(who, field).number();
}

}

void light::list_fields(field_table& fields)
{
    fields.add("light_id", &light::light_id);
    fields.add("scale_start", &light::scale_start);
    fields.add("scale", &light::scale);
    fields.add("light_color", &light::light_color);
    fields.add("light_direction", &light::light_direction);
    fields.add("alpha_togliere", &light::alpha_togliere);
    fields.add("alpha_mettere", &light::alpha_mettere);
    fields.add("flickering_amount", &light::flickering_amount);
    fields.add("flickering_range", &light::flickering_range);
}

void light::on_create()
{
    visible = false;
    // An id set after the creation still counts, as the row is looked up only when the timer
    // fires.
    if (light_id.view() == "none")
        light_id = key(light_id_of_object(facts_of(kind()).name));
    set_timer(timer_apply_kind, 1);
}

void light::on_timer(int number)
{
    if (number == timer_end)
        return destroy(id());
    // Without a row the light keeps its scale of 0, and the controller passes over it.
    const light_kind* row = number == timer_apply_kind ? find_light_kind(light_id.view()) : nullptr;
    if (!row)
        return;
    light_sprite = row->sprite;
    scale = scale_start = row->scale;
    alpha_togliere = row->alpha_togliere;
    alpha_mettere = row->alpha_mettere;
    shines = row->shines;
    light_color = own_color.value_or(row->color);
    flickering_amount = row->flickering_amount;
    flickering_range = row->flickering_range;
    // A life of 0 sets no end, so the light stays until something else destroys it.
    if (row->life)
        set_timer(timer_end, row->life);
}

void light::on_step()
{
    if (flickering_amount <= 0)
        return;
    // The absolute value keeps the lower bound of the clamp below the upper one. With scale_start
    // 1, range 0.1 and amount 0.04, three rises in a row give 1.04, 1.08 and 1.1.
    const double range = std::abs(flickering_range),
                 change = cosmetic_random().chance(50) ? flickering_amount : -flickering_amount;
    scale = std::clamp(scale + change, scale_start - range, scale_start + range);
}

light& create_light(std::string_view light_id, point place)
{
    auto& made = create_as<light>(family::light, place);
    made.light_id = key(light_id);
    return made;
}

void light_general::list_fields(field_table& fields)
{
    light::list_fields(fields);
    fields.add("follow_id", &light_general::follow_id);
}

// Once the followed instance is gone, the light stays at its last place.
void light_general::on_end_step()
{
    if (const instance* followed = follow_id.living())
        set_position(followed->position());
}

void light_torch::on_end_step()
{
    // Moves the light first, so that the direction to the cursor is measured from its new place.
    light_general::on_end_step();
    if (const instance* wearer = follow_id.living())
        light_direction = wearer == local_player() ? direction(position(), aim_point()) : pointing_direction(*wearer);
}

void light_enemy_torch::list_fields(field_table& fields)
{
    light::list_fields(fields);
    fields.add("id_linked", &light_enemy_torch::id_linked);
}

void light_enemy_torch::on_end_step()
{
    // Until the row is applied scale_start is 0, and the creator may not have set id_linked yet,
    // which would end the light at once.
    if (timer_left(timer_apply_kind) >= 0)
        return;
    const instance* bearer = id_linked.living();
    if (!bearer)
        return destroy(id());
    set_position(bearer->position());
    // Replaces whatever the flicker did in this frame. A sleeping bearer only darkens his torch,
    // so it can shine again when he wakes.
    scale = bearer->is_active() ? scale_start * std::max(bearer->alpha, 0.0) : 0;
    if (scale > 0)
        light_direction = pointing_direction(*bearer);
}

light& mount_light(std::string_view light_id, instance& carrier, point offset)
{
    auto& made = create_as<light_mounted>(kind_by_name("light_mounted"), carrier.position() + offset);
    made.light_id = key(light_id);
    made.carrier = carrier;
    made.offset = offset;
    return made;
}

void light_mounted::on_end_step()
{
    if (const instance* vehicle = carrier.living())
        set_position(vehicle->position() + offset);
    else
        destroy(id());
}

// This is done only once, because the wraith may jump out of a wall later, or walk on while its light is asleep.
void light_wraith::find_wraith()
{
    constexpr double reach = 16;
    const instance* const found =
        nearest(is_a(light_wraith_fire) ? enemy_anomaly_fire : enemy_anomaly_electric, position(), nullptr, who::asleep_too);
    if (found && distance(found->position(), position()) < reach)
        wraith_ = found;
}

void light_wraith::on_step()
{
    light::on_step();
    // An empty id means that no wraith was ever found, while that of a dead one stays set. The
    // first case ends the light at once, the second a frame later.
    if (wraith_.id() == instance_id{})
        find_wraith();
    if (const instance* const wraith = wraith_.living())
        set_position(wraith->position());
    else if (wraith_.id() == instance_id{})
        destroy(id());
    else if (timer_left(timer_end) < 0)
        set_timer(timer_end, 1);  // `light_wraith_fire_dead` shines from the next frame on
}

void light_dying::on_create()
{
    light::on_create();
    const bool spark = is_a(light_electric_spark);
    // A spark shines for 10 frames and shrinks for 5, the others take 60 for each.
    set_timer(timer_shrink, spark ? 10 : 60);
    shrinking_frames_ = spark ? 5 : 60;
}

void light_dying::on_timer(int number)
{
    if (number != timer_shrink)
        return light::on_timer(number);
    shrinks_ = true;
    set_timer(timer_end, shrinking_frames_);
}

void light_dying::on_step()
{
    // While shrinking, flickering_amount is the loss per frame: from scale 1 at 0.02, the light is
    // dark after 50 frames. The end timer destroys it even if some scale is left.
    if (shrinks_)
        scale = std::max(0.0, scale - flickering_amount);
    else
        light::on_step();
}
