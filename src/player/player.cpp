#include "player/player.h"

#include "core/log.h"
#include "engine/graphics/draw.h"
#include "engine/space/collision.h"
#include "environment/light/light.h"
#include "environment/light/static_shadows.h"
#include "foundation/difficulty.h"
#include "foundation/save_database.h"
#include "inventory/inventory_target.h"
#include "npc/actors/footsteps.h"
#include "player/equipment.h"
#include "player/input/input_actions.h"
#include "player/local_player.h"
#include "player/vitals.h"
#include "world/families.h"
#include "world/location.h"

#include <cmath>

namespace {

constexpr double walking_speed = 0.75, running_speed = 1.2;

// At most 1 long.
point direction_asked()
{
    using enum input_action;
    const point way{double(kb_hold(right)) - kb_hold(left), double(kb_hold(down)) - kb_hold(up)};
    return way * (1 / std::max(1.0, std::hypot(way.x, way.y)));
}

}

void player::list_fields(field_table& fields)
{
    fields.add("hp_max", &player::hp_max);
    fields.add("hp", &player::hp);
    fields.add("stamina_max", &player::stamina_max);
    fields.add("wound", &player::wound);
    fields.add("fatigue", &player::fatigue);
    fields.add("energy", &player::energy);
    fields.add("thirst", &player::thirst);
    fields.add("radiation_accumulata", &player::radiation_accumulata);
    fields.add("bleed", &player::bleed);
    fields.add("player_weight", &player::player_weight);
    fields.add("max_weight", &player::max_weight);
    fields.add("weapon_slot_now", &player::weapon_slot_now);
    fields.add("arma_now", &player::arma_now);
    fields.add("backpack_now", &player::backpack_now);
    fields.add("armor_now", &player::armor_now);
    fields.add("headset_now", &player::headset_now);
}

void player::on_create()
{
    NOT_BUILT("a player who does more than walk");
    set_sprite("s_pg1_idle");
    create_as<light_general>(kind_by_name("light_general"), x(), y()).follow_id = *this;
    load();
    player_init_load_items();
}

void player::load()
{
    const auto stored = [](const char* section, const char* name, double otherwise) {
        return db_read_ext(inventory_target_db(), section, name, otherwise).number(otherwise);
    };
    hp_max = stored("player", "hp_max", std::ceil(difficulty_get(difficulty::pro_player_health)));
    hp_max_total = hp_max;
    hp = stored("player", "hp", hp_max);
    if (hp <= 0)
        hp = hp_max;
    stamina_max = stored("player", "stamina_max", stamina_max);
    wound = stored("player", "wound", wound);
    fatigue = stored("player", "fatigue", fatigue);
    energy = stored("player", "energy", energy);
    thirst = stored("player", "thirst", thirst);
    radiation_accumulata = stored("player", "radiation", radiation_accumulata);
    player_money = stored("stats", "money", player_money);
}

void player::on_step()
{
    const point way = direction_asked();
    const bool moves = !(way == point{});
    set_sprite(moves ? "s_pg1_run" : "s_pg1_idle");
    depth = -y();
    if (!moves)
        return;
    if (way.x != 0)
        facing_left = way.x < 0;
    const point step = way * (kb_hold(input_action::run) ? running_speed : walking_speed);
    walk({step.x, 0});
    walk({0, step.y});
    constexpr int between_steps = 28;
    walk_time_ += kb_hold(input_action::run) ? 2 : 1;
    if (walk_time_ >= between_steps) {
        walk_time_ = 0;
        choose_footstep_sound(*this, true);
    }
}

void player::walk(point step)
{
    if (!overlap_at(*this, position() + step, {family::solid, family::solid_can_see}))
        move_by(step);
}

void player::on_draw() const
{
    draw_walkers_shadow(*this);
    draw_sprite(sprite(), frame, x(), y(), facing_left ? -1 : 1, 1);
}

void player_room_spawn::on_create()
{
    point place = position();
    if (is_in_hub())
        place = {db_read_ext(inventory_target_db(), "player", "x", 591).number(591),
            db_read_ext(inventory_target_db(), "player", "y", 911).number(911)};
    player_create(place);
}

player* local_player() { return dynamic_cast<player*>(find_instance(player_get_local())); }

instance_id player_get_local()
{
    const instance* found = first(family::player, who::asleep_too);
    return found ? found->id() : instance_id{};
}

bool player_exists_local() { return first(family::player) != nullptr; }

instance_id player_create(point place)
{
    if (const instance_id old = player_get_local(); old.id) {
        trace("MP: Warning! An instance for player index 0 already exists");
        destroy(old);
    }
    trace("MP: Creating player index 0 as player");
    return create(family::player, place.x, place.y).id();
}

void player_follow_local(instance& who)
{
    if (const instance* found = find_instance(player_get_local()))
        who.set_position(found->position());
}

bool player_all_dead()
{
    const player* found = local_player();
    return !found || found->hp <= 0;
}

void player_damage_local(double amount)
{
    if (player* found = local_player())
        found->hp -= amount;
}

std::optional<player_vitals> player_get_vitals()
{
    const player* p = local_player();
    if (!p)
        return std::nullopt;
    return player_vitals{
        p->hp_max, p->hp, p->stamina_max, p->wound, p->fatigue, p->energy, p->thirst, p->radiation_accumulata, p->position()};
}

double injector_factor(int)
{
    NOT_BUILT("injections");
    return 0;
}

double player_money()
{
    const player* p = local_player();
    return p ? p->player_money : 0;
}
