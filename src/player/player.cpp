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
#include "npc/actors/solid_movement.h"
#include "player/camera.h"
#include "player/equipment.h"
#include "player/input/input_actions.h"
#include "player/interact/screen_actions.h"
#include "player/item_arms.h"
#include "player/item_use.h"
#include "player/line_of_sight.h"
#include "player/local_player.h"
#include "player/player_kinds.h"
#include "player/sleep.h"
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

void player::on_create() {}
void player::on_begin_step() {}
void player::on_timer(int) {}
void player::on_end_step() {}
void player::on_clean_up() {}
void player::flash(player_hit_shader) {}
void player_local::on_begin_step() {}
void player_local::on_end_step() {}
void player_local::on_draw() const { player::on_draw(); }
void player_local::on_draw_end() const {}
void player_local::on_destroy() {}
void player_local::on_clean_up() {}

void player_local::on_create()
{
    NOT_BUILT("a player who does more than walk");
    set_sprite("s_pg1_idle");
    create_as<light_general>(kind_by_name("light_general"), x(), y()).follow_id = *this;
    load_vitals();
    player_init_load_items();
}

void player_local::load_vitals()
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
    player_money = stored("stats", "money", 8000);
}

void player_local::on_step()
{
    const point way = direction_asked();
    const bool moves = !(way == point{});
    set_sprite(moves ? "s_pg1_run" : "s_pg1_idle");
    depth = -y();
    if (!moves)
        return;
    if (way.x != 0)
        set_scale(way.x < 0 ? -1 : 1, 1);
    const point step = way * (kb_hold(input_action::run) ? running_speed : walking_speed);
    hspd = step.x;
    vspd = step.y;
    collision(*this);
    constexpr int between_steps = 28;
    walk_time += kb_hold(input_action::run) ? 2 : 1;
    if (walk_time >= between_steps) {
        walk_time = 0;
        choose_footstep_sound(*this, footstep_type::ground, emitter_walk);
    }
}

void player::on_draw() const
{
    draw_walkers_shadow(*this);
    draw_sprite(sprite(), frame, x(), y(), x_scale(), 1);
}

void player_room_spawn::on_create()
{
    point place = position();
    if (is_in_hub())
        place = {db_read_ext(inventory_target_db(), "player", "x", 591).number(591),
            db_read_ext(inventory_target_db(), "player", "y", 911).number(911)};
    player_create(place);
}

std::optional<player_vitals> player_get_vitals()
{
    const player* p = local_player();
    if (!p)
        return std::nullopt;
    return player_vitals{
        p->hp_max, p->hp, p->stamina_max, p->wound, p->fatigue, p->energy, p->thirst, p->radiation_accumulata, p->position()};
}

double player_money()
{
    const player* p = local_player();
    return p ? p->player_money : 0;
}

bool player_action_open_chest(instance_id)
{
    NOT_BUILT("a player who does more than walk");
    return false;
}

bool player_action_open_inventory()
{
    NOT_BUILT("a player who does more than walk");
    return false;
}

bool player_action_open_stash()
{
    NOT_BUILT("a player who does more than walk");
    return false;
}

bool player_action_open_trader(instance_id)
{
    NOT_BUILT("a player who does more than walk");
    return false;
}

bool player_action_open_pda()
{
    NOT_BUILT("a player who does more than walk");
    return false;
}

bool player_action_open_minimap()
{
    NOT_BUILT("a player who does more than walk");
    return false;
}

bool player_action_talk_to_npc()
{
    NOT_BUILT("a player who does more than walk");
    return false;
}

bool player_action_teleport_to_npc()
{
    NOT_BUILT("a player who does more than walk");
    return false;
}

bool player_use_item(const loot&)
{
    NOT_BUILT("a player who does more than walk");
    return false;
}

void inventory_use_quick_slot(key) { NOT_BUILT("a player who does more than walk"); }

void player_sleep(double) { NOT_BUILT("a player who does more than walk"); }

bool player_is_falling_asleep()
{
    NOT_BUILT("a player who does more than walk");
    return false;
}

bool player_line_of_sight(point, const instance*)
{
    NOT_BUILT("a player who does more than walk");
    return true;
}

bool class_player_arms::is_medication() const
{
    NOT_BUILT("a player who does more than walk");
    return false;
}

bool class_player_arms::is_grenade() const
{
    NOT_BUILT("a player who does more than walk");
    return false;
}

void class_player_arms::cancel() { NOT_BUILT("a player who does more than walk"); }
