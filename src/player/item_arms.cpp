/*
 * Plays one use of an item, from the moment the arms appear until the effect is given or the use
 * is cancelled. `func_step` drives it once a frame: it puts the player into the consumable state
 * after a short delay, doses medicine, watches the trigger and moves the animation on. Medicine
 * works in small shares and ends by a frame count, while meals and grenades take effect only when
 * their loops are done. Every ending first restores the player's state and then lets go of
 * `arms_holder`, because the vitals are not saved while the arms are held.
 */
#include "player/item_arms.h"

#include "combat/weapons/grenade.h"
#include "combat/weapons/trigger.h"
#include "core/find.h"
#include "engine/graphics/draw.h"
#include "environment/effects/particle_registry.h"
#include "inventory/carry_weight.h"
#include "inventory/inventory.h"
#include "inventory/room_for_items.h"
#include "items/item_getters.h"
#include "items/loot_accessors.h"
#include "mods/mod_events.h"
#include "mods/mod_reports.h"
#include "npc/actors/sleeves.h"
#include "player/loadout.h"
#include "player/player.h"
#include "player/player_drawing.h"
#include "player/vitals.h"
#include "progression/achievements.h"
#include "progression/perks.h"
#include "progression/skill_factors.h"
#include "world/families.h"
#include "world/location.h"

// The style picks the extra behaviour of a use: drinks slow down for the gulp, smoking emits
// particles, medicine gets its own speed. It is separate from the item's category, which decides
// how the use ends.
enum class arms_style { plain, drink, smoke, medicine };

// A row of the table below. With a `repeat_from` of 10 the first pass runs from frame 0 and later
// ones start at 10, so raising the arms is shown once.
struct arms_animation {
    std::string_view sprite;
    arms_style style;
    int loops;            // until the item is used; medicine takes its own time instead
    int repeat_from = 0;  // the frame that later loops begin at
    bool holds = false;   // stays on that frame
};

namespace {

// clang-format off
constexpr arms_animation animations[] = {
    {"s_arms_smoke", arms_style::smoke, 4},
    {"s_arms_eat", arms_style::plain, 3},
    {"s_arms_eat_can", arms_style::plain, 1},
    {"s_arms_eat_mre", arms_style::plain, 4},
    {"s_arms_eat_meat", arms_style::plain, 3},
    {"s_arms_eat_chocolate", arms_style::plain, 2},
    {"s_arms_drink", arms_style::drink, 1},
    {"s_arms_drink_juice", arms_style::drink, 1},
    {"s_arms_drink_cola", arms_style::drink, 1},
    {"s_arms_med1", arms_style::medicine, 1, 11, true},
    {"s_arms_med_bandage", arms_style::medicine, 4, 5},
    {"s_arms_med_bandage_sterilizzata", arms_style::medicine, 4},
    {"s_arms_med_long", arms_style::medicine, 4, 10},
    {"s_arms_med_wound_1", arms_style::medicine, 6, 10},
};
// clang-format on
constexpr arms_animation any_other_animation{"", arms_style::plain, 1};

// Frames per step, multiplied by the sprite's own speed. At sprite speed 1 the two gulping frames
// last 20 steps instead of 4.
constexpr double usual_speed = 0.5, gulping_speed = 0.1;
constexpr double slowest_throw = 0.5, fastest_throw = 3, mine_drop = 6;

// The pointer leads into a constant table or to the constant fallback, so it stays valid and is
// never null. A sprite without a row plays once in the plain style.
const arms_animation* animation_of(sprite_id sprite)
{
    const auto* found = find_in(animations, sprite_info(sprite).name, &arms_animation::sprite);
    return found ? found : &any_other_animation;
}

// At least 1, because `apply_medication` divides by it.
double medication_duration(item_id item) { return std::max<double>(1, item_med_get_duration(item)); }

}

void nourishment::give_to(player& who) const
{
    who.energy += energy;
    who.thirst += thirst;
    who.fatigue += fatigue;
    who.radiation_accumulata += radiation;
}

// The table is searched with the sprite as it was passed in, not with the sleeved one, since rows
// are matched by exact name. The bleeding is noted here because both `cancel` and
// `finish_medication` start from it.
class_player_arms::class_player_arms(player& owner, const loot& unit, sprite_id animation)
    : item_id(unit.item()), follow_id_(owner), unit_(unit), sprite_(with_sleeves_of(owner, animation)),
      animation_(animation_of(animation)), player_bleed_(owner.bleed)
{
    skill_multiplier_ += perk_bonus("fieldmedic", "medical_usage_time");
    if (animation_->style == arms_style::medicine) {
        // The 2 makes up for the 0.5 of `usual_speed`. With a skill factor of 1 and a perk bonus
        // of 0.2 the speed is 1.2.
        speed_ = usual_speed * sk_k(sk::heal_animation_speed) * 2 * skill_multiplier_;
        allthatforadropofblood_achievement();
    }
    if (item_get(item_id).part<consumable_part>())
        sound_ = play_sound(item_consumable_get_sound(item_id), 6);
    if (is_medication())
        medication_frames_ = int(round_up(loot_med_get_duration(unit)));
}

bool class_player_arms::is_medication() const { return item_fits_category(item_id, "medication"); }
bool class_player_arms::is_grenade() const { return item_fits_category(item_id, "grenade"); }

void class_player_arms::func_step()
{
    player* const who = follow_id_.living();
    if (destroyed || !who)
        return func_destroy();
    // Ending the use takes this object from the player, but it must last until the end of the function.
    const auto alive = who->arms_holder;
    // Reaches 0 in the third step. From that step on, the trigger can cancel the use.
    if (frames_to_state_ > 0 && --frames_to_state_ == 0)
        enter_state(*who);
    // Medicine gets its share before the trigger is read, so the step that cancels it still
    // counts.
    if (is_medication()) {
        apply_medication(*who);
        if (--medication_frames_ <= 0)
            return finish_medication(*who);
    }
    if (frames_to_state_ == 0 && fire_input_pressed()) {
        who->shoot_stop_ani = true;
        return cancel();
    }
    if (animation_->style == arms_style::drink)
        speed_ = frame_ >= 14 && frame_ < 16 ? gulping_speed : usual_speed;
    if (animation_->style == arms_style::smoke && frame_ > 7 && frame_ < 12)
        blow_smoke(*who);
    advance(*who);
}

// Runs once per use. If the player is in another state at that moment, the arms carry on without
// the consumable state.
void class_player_arms::enter_state(player& who)
{
    if (who.state != player_state::move)  // the raid has ended meanwhile, or a scene has begun
        return;
    who.state = player_state::consumable_animation;
    who.set_sprite(who.sprite_idle);
    who.frame = 0;
    who.set_frame_speed(0);
}

// Ends the use early. Shares of medicine already applied stay, but bleeding returns to its value
// from the start.
void class_player_arms::cancel()
{
    player* const who = follow_id_.living();
    if (destroyed || !who)
        return;
    const auto alive = who->arms_holder;
    who->bleed = player_bleed_;
    set_state_after_consumable(*who);
    func_destroy();
    if (is_medication())
        return;
    // The unit goes back to where `player_use_item` took it from, or with an empty key to wherever
    // the inventory puts it. Grenades always take the first way.
    const bool fits_into_bag = room_for_items(*inventory_get_items(), unit_.created_from_player()).take(item_id, 1);
    const bool to_its_slot = is_grenade() || !fits_into_bag;  // a bag without room for the meal would drop it
    inventory_put_back_unit(unit_, to_its_slot ? last_quick_slot_pressed() : key());
    player_loadout_update();
    inventory_check_weight();
}

void class_player_arms::apply_medication(player& who) const
{
    // One frame's part of the whole effect. A duration of 120 and a multiplier of 1.5 give 1/80
    // per frame. The cap keeps a very short medicine from giving more than its full value in one
    // frame.
    const double share = std::min(1.0, skill_multiplier_ / medication_duration(item_id));
    who.radiation_accumulata += item_med_get_radiation(item_id) * share;
    who.wound -= item_med_get_wound(item_id) * share;
    if (who.hp > 0)  // a deadly hit of this frame is not undone
        mods_player_heal(who, item_med_get_hp(item_id) * share);
}

void class_player_arms::finish_medication(player& who)
{
    set_state_after_consumable(who);
    who.bleed = player_bleed_ - item_med_get_bleed(item_id);
    // Must come before the save, which does nothing while `arms_holder` is set.
    func_destroy();
    player_save_item_effect();
    mods_perform_event_about(who, "medication_used", value_of(item_id), who);
}

void class_player_arms::blow_smoke(const player& who) const
{
    const double heading = who.faces_left() ? 180 : 0;
    set_particle_direction(particle_slot::cigarette_smoke, heading - 10, heading + 10);
    // `x_scale` mirrors the offset, so the smoke starts on the side the player faces.
    create_particle(particle_slot::cigarette_smoke, who.position() + point{2 * who.x_scale(), 2});
}

void class_player_arms::advance(player& who)
{
    const sprite_facts& facts = sprite_info(sprite_);
    frame_ += speed_ * (facts.speed > 0 ? facts.speed : 1);  // with the speed 0 of a still sprite the use would never end
    if (frame_ < facts.frames)
        return;
    // Without a `repeat_from` the overshoot is kept: in a sprite of 30 frames, 30.25 becomes 0.25.
    frame_ = animation_->repeat_from > 0 ? animation_->repeat_from : std::fmod(frame_, facts.frames);
    // Speed 0 freezes the frame just set. The use can still end, because medicine counts its own
    // frames.
    if (animation_->holds)
        speed_ = 0;
    if (++loops_ >= animation_->loops && !is_medication())
        func_animation_end(who);
}

void class_player_arms::func_animation_end(player& who)
{
    set_state_after_consumable(who);
    // The unit leaves the inventory before the save, so that saved vitals and inventory agree.
    inventory_forget_stack(unit_);
    reward.give_to(who);
    sound_ = {};  // the sound of a finished meal plays to its end; `func_destroy` would stop it
    func_destroy();
    player_save_item_effect();
    // `func_destroy` has already let go of this object. It is still valid here only because
    // `func_step` holds `alive`.
    if (is_grenade())
        throw_grenade(who);
}

void class_player_arms::throw_grenade(const player& who) const
{
    // The throw is faster the farther away the aim point is. With a reach of 200, aiming at 100
    // mixes the two speeds by 0.5, and from 200 on the fastest applies. A reach of 0 gives the
    // slowest and avoids the division.
    const double reach = item_grenade_get_throw_max(item_id), to_aim = distance(who.position(), who.aim_point());
    const double speed = mix(slowest_throw, fastest_throw, reach > 0 ? std::min(to_aim / reach, 1.0) : 0);
    const point offset{0, item_grenade_get_throw_type(item_id) == grenade_throw_no_move ? mine_drop : 0};
    grenade& thrown = grenade_create(item_id, who.position() + offset, direction(who.position(), who.aim_point()), to_aim, speed);
    thrown.thrown_by_player = true;
    mods_perform_event_about(thrown, "grenade_thrown", thrown, value_of(item_id), who);
}

void class_player_arms::func_draw() const
{
    if (const player* const who = follow_id_.living(); who && !destroyed)
        draw_sprite(sprite_, frame_, {who->x(), who->y() + body_is_lowered(*who)}, who->x_scale(), 1);
}

void class_player_arms::func_destroy()
{
    destroyed = true;
    // The exchange empties `sound_`, so a second call has no sound left to stop.
    stop_sound(std::exchange(sound_, {}));
    // The holder is cleared only if it still holds this object, so that the arms of a later use
    // are left alone.
    if (player* const who = follow_id_.living(); who && who->arms_holder.get() == this)
        who->arms_holder.reset();
}

bool player_is_medicating(const player& who) { return who.arms_holder && who.arms_holder->is_medication(); }

void player_save_item_effect()
{
    const player* const who = local_player();
    if (is_in_hub() && who && !who->arms_holder)
        save_player_status();
}

void player_stop_using_item(const player& who)
{
    if (who.arms_holder)
        who.arms_holder->cancel();
}

void set_state_after_consumable(player& who)
{
    // Any other state, such as death or a scene that began meanwhile, is kept.
    if (who.state == player_state::consumable_animation)
        who.state = exists(family::exit_screen) ? player_state::start : player_state::move;
}
