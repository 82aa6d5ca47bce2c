/*
 * Varies the basic container by extending on_create and on_timer. Kinds that are to be filled call
 * container::on_create, which starts the fill timer, and those with a timer of their own pass
 * other numbers on to container::on_timer; without that they would stay empty. The stash box and
 * the test marker are plain instances and take no part in this.
 */
#include "inventory/containers/container_kinds.h"

#include "engine/graphics/draw.h"
#include "engine/world/camera.h"
#include "foundation/helpers.h"
#include "inventory/containers/loot_generation.h"
#include "progression/skill_factors.h"
#include "quests/quest_state.h"
#include "world/families.h"
#include "world/room_time.h"

void air_drop_crate::list_fields(field_table& fields)
{
    container::list_fields(fields);
    fields.add("current_time_spawned", &air_drop_crate::current_time_spawned);
    fields.add("time_to_delete_items", &air_drop_crate::time_to_delete_items);
    fields.add("items_deleted", &air_drop_crate::items_deleted);
}

void air_drop_crate::on_create()
{
    constexpr int first_look = 120;  // frames
    container::on_create();
    current_time_spawned = unpaused_milliseconds();
    set_timer(timer_of_kind, first_look);
}

void air_drop_crate::on_timer(int number)
{
    constexpr int between_looks = 30;  // frames
    if (number != timer_of_kind)
        return container::on_timer(number);
    rot_when_found();
    set_timer(timer_of_kind, between_looks);
}

void air_drop_crate::rot_when_found()
{
    constexpr double reach = 450, percent_a_pass = 18, most_passes = 1000;
    const instance* const finder = nearest(family::player_parent, position());
    // Once the player has opened the crate nothing rots any more, and items_deleted limits the
    // whole reckoning to one time.
    if (already_looted || items_deleted || !finder || distance(finder->position(), position()) >= reach)
        return;
    items_deleted = true;
    // This is the stored list itself, so clearing its stacks is enough and nothing has to be
    // written back.
    const ref<array> stacks = container_get_items(*this);
    // The time spent alone is made up for in one go. After 95 seconds, 95000 / 30000 is about
    // 3.17, so three passes run, and a stack survives them with a chance of 0.82 cubed, about 55
    // percent.
    const double passes = std::min((unpaused_milliseconds() - current_time_spawned) / time_to_delete_items, most_passes);
    for (int pass = 1; pass <= passes; ++pass)
        loot_array_decay(*stacks, percent_a_pass);
}

void common_weapon_box::on_create()
{
    static constinit kind_ref attachment_box{"chest_attachment"};
    container::on_create();
    if (!chance(50))
        return;
    create(attachment_box, position());
    destroy(*this);
}

void ring_container::on_create()
{
    container::on_create();
    set_timer(timer_of_kind, 1);  // before it is filled
}

void ring_container::on_timer(int number)
{
    if (number != timer_of_kind)
        return container::on_timer(number);
    if (quest_is_complete("mr_junk_ring"))
        tipo = key("junk_trader_quest_ring_after_quest");
}

void no_container::on_create() { destroy(*this); }

void dead_scientist::on_create()
{
    container::on_create();
    set_scale(cosmetic_random().chance(50) ? 1 : -1, 1);
}

void hidden_stash::on_create()
{
    container::on_create();
    depth = -y() + 20;
}

void stash_box::on_create()
{
    set_frame_speed(0);
    depth = -y() - 2;
    lista_skill_factor();
}

void inventory_test_marker::on_create() { set_timer(0, 60); }
void inventory_test_marker::on_timer(int) { destroy(*this); }

void inventory_test_marker::on_gui_draw() const
{
    const gui_scope hud(480, 270);
    // The marker stands in the room but is drawn on the HUD, so the view's corner is subtracted: x
    // 1000 with the view's left edge at 900 is drawn at 100.
    const rectangle view = camera_view();
    draw_sprite("s_test_inv", 0, {x() - view.left, y() - view.top}, 1, 1, 0, white, 0.6);
}
