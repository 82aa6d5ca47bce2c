/*
 * Tests a shot from the muzzle to its effect: the chance and range formulas first, then bullets on
 * the firing_lane field. There a case typically places targets, fires, steps the room until the
 * bullets are gone and reads hp, durability, standing or the raid tally. Where chance decides, the
 * shot is repeated and the count bounded, or either outcome is accepted and its numbers checked.
 * Some cases rewrite weapon or NPC records in place to get round numbers.
 */
#include "ai/core/ai_signals.h"
#include "combat/bullets/armor.h"
#include "combat/bullets/casing.h"
#include "combat/bullets/glance.h"
#include "combat/bullets/npc_damage.h"
#include "combat/weapons/shoot.h"
#include "engine/space/collision.h"
#include "firing_lane.h"
#include "foundation/difficulty.h"
#include "foundation/settings.h"
#include "game/raid/raid_result.h"
#include "items/weapons.h"
#include "npc/actors/npc_setup.h"
#include "progression/gun_skills.h"
#include "training.h"
#include "world/gamedata.h"
#include "world/raid_tally.h"
#include "world/room_services.h"

using doctest::Approx;

namespace {

// Half effect at 0 px, full from 50 to 300, none from 500 on. Values between two points are
// interpolated, so 400 px, halfway down the fall, gives 0.5.
const range_curve example{{0, 0.5}, {50, 1}, {300, 1}, {500, 0}};

// Writes the curve as an array of [distance, factor] pairs into the record of the weapon's
// effective range type, not of the weapon itself, so weapons that share the type share the change.
void set_range_curve(item_id weapon, const range_curve& curve)
{
    const ref<array> points = make_ref<array>();
    for (const range_point p : curve) {
        const ref<array> pair = make_ref<array>();
        pair->push(p.distance);
        pair->push(p.factor);
        points->push(pair);
    }
    gamedata("weapon_glance_stats")
        .records->get(item_weapon_get_type_effective_range(weapon))
        .as_record()
        ->set(key("eff_range"), points);
}

npc& put_person(point place, faction_id faction)
{
    npc& person = put_target(place);
    person.faction = faction;
    return person;
}

}

TEST_CASE("the chance to pass armour, by penetration, class and durability")
{
    constexpr struct {
        double penetration, armor_class, durability, chance;
    } cases[] = {{20, 3, 100, 0.4}, {20, 3, 80, 0.594}, {20, 3, 50, 1}, {40, 4, 100, 0.9}, {10, 4, 100, 0}, {41, 4, 80, 0.979},
        {0, 6, 0, 1}};
    for (const auto& c : cases)
        CHECK(armor_pass_chance(c.penetration, c.armor_class, c.durability) == Approx(c.chance).epsilon(0.001));
}

TEST_CASE_FIXTURE(firing_lane, "range curves, the settings that widen them, the glance limit and an NPC's range bands")
{
    for (const auto [distance, factor] : range_curve{{25, 0.75}, {50, 1}, {400, 0.5}, {500, 0}, {900, 0}})
        CHECK(range_curve_at(example, distance) == Approx(factor));
    // The last argument stretches the curve: 600 / 1.25 is 480 px, which lies 20 px before the end
    // of a 200 px fall, hence 0.1.
    CHECK(range_curve_at(example, 600, 1.25) == Approx(0.1));
    // Before its first point a curve counts as 1, not as that point's own factor of 0.5.
    CHECK(range_curve_at({{20, 0.5}, {40, 0}}, 19) == 1);

    set_range_curve("akm", example);
    const item_id ammo = item_weapon_get_ammo("akm");
    CHECK(!glance_dis_is_beyond_max_range(ammo, "akm", 500));
    // The limit is inclusive: 500 px is still in range. Without ammo even 1 px is beyond it.
    CHECK(glance_dis_is_beyond_max_range(ammo, "akm", 500.5));
    CHECK(glance_dis_is_beyond_max_range(no_item, "akm", 1));
    CHECK_THROWS_AS(glance_get_eff_range(key("sling")), fatal_error);

    // The rifle's window is 12 to 30 px, and 1.4 times that at half of its close range.
    CHECK(glance_angle(ammo, "akm", 30, 100, 12) == Approx(30));
    // Inside the window the angle falls linearly: an error of 21 is halfway from 12 to 30, so 30
    // becomes 15.
    CHECK(glance_angle(ammo, "akm", 30, 100, 21) == Approx(15));
    CHECK(glance_angle(ammo, "akm", 30, 100, 31) == 0);
    // 16.8 is 12 times 1.4, the very start of the widened window, so the error takes nothing off.
    // What remains is the curve's factor at 32 px: 0.5 + 0.5 * 32 / 50 = 0.82.
    CHECK(glance_angle(ammo, "akm", 30, 32, 16.8) == Approx(30 * 0.82));
    CHECK(glance_angle(no_item, "akm") == 1);

    using enum range_band;
    for (const auto& [distance, band] : {std::pair{40, bad}, {100, ok}, {302, bad}, {310, neither}})
        CHECK(npc_ai_effective_range("akm", distance, 20, 5, 0).range_type == band);
    // This curve ends on its plateau, without a falling stretch, and 200 px must still count as
    // ok.
    set_range_curve("akm", {{0, 0.5}, {50, 1}, {300, 1}});
    CHECK(npc_ai_effective_range("akm", 200, 20, 5, 0).range_type == ok);

    settings_set("decrease_minimum_range", 20);
    settings_set("increase_maximum_range", 20);
    // The near point shrinks by 20 %, from 50 to 40, and 300 grows by 20 % to 360. The end moves
    // by the same 60 px to 560 instead of growing to 600, so the fall keeps its length of 200 px.
    const range_curve widened = glance_effective_range_get_mastery(example);
    const double distances[] = {0, 40, 360, 560};
    for (std::size_t i = 0; i < widened.size(); ++i)
        CHECK(widened[i].distance == Approx(distances[i]));
}

TEST_CASE_FIXTURE(firing_lane, "damage to an NPC: whole, glancing, beyond range, through armour and blocked")
{
    set_range_curve("akm", {{0, 1}, {200, 1}, {300, 0}});
    constexpr struct {
        double distance, aim_error, damage;
        hit_flash flash;
    } cases[] = {{100, 0, 40, hit_flash::normal}, {100, 31, 18, hit_flash::glance}, {350, 0, 0, hit_flash::glance}};
    for (const auto& c : cases) {
        npc& target = put_target(ahead(c.distance));
        // Only the aimed point moves; the bullet still flies at the target. An error of 31 px lies
        // past the 30 px window and leaves 18 of 40 damage, while at 350 px the curve itself is 0.
        shoot_at(self(), target, 40).fin_x += c.aim_error;
        REQUIRE(bullets_land());
        CHECK(damage_taken(target) == Approx(c.damage));
        CHECK(target.shader_hit == c.flash);
        npc_delete(target);
    }

    npc& target = put_target(ahead(60), "armor_loner_1");
    REQUIRE(item_armor_get_class(target.armor_id) == 3);
    int passed = 0;
    // Hp and durability are restored before each shot, so the pass chance stays at 0.4 and about
    // 160 of 400 get through, give or take 24. A pass deals 28 of 40 damage and a block 4; the
    // wear is 12 or 6 times the armour's factor.
    for (int shot = 0; shot < 400; ++shot) {
        target.hp = target_hp;
        target.armor_dur = 100;
        shoot_at(self(), target, 40, 20);
        bullets_land();
        const bool passes = target.shader_hit == hit_flash::normal;
        passed += passes;
        REQUIRE(damage_taken(target) == Approx(passes ? 28 : 4));
        REQUIRE(100 - target.armor_dur == Approx((passes ? 12 : 6) * armor_wear_factor(target.armor_id)));
    }
    CHECK(passed == Approx(160).epsilon(0.15));
}

TEST_CASE_FIXTURE(firing_lane, "bullets pass their shooter's allies, and the player's skills help only the player's")
{
    arm_player("akm");
    skill_place("penetrating_shot", item_weapon_get_type("akm"));
    skill_place("killer_reload", item_weapon_get_type("akm"));
    const npc& shooter = put_person(ahead(60), factions::bandits);
    const handle<npc> ally = put_person(ahead(100), factions::bandits);
    const handle<npc> first = put_person(ahead(140), factions::loners), second = put_person(ahead(180), factions::loners);
    first.living()->hp = 10;
    // shoot_at marks this bullet as fired from an akm too, so only the shooter keeps the player's
    // rifle skills out of it: it must stop in first and start no killer_reload time.
    shoot_at(shooter, *first.living(), 40);
    bullets_land();
    CHECK(damage_taken(*ally.living()) == 0);
    CHECK(damage_taken(*second.living()) == 0);
    CHECK((!first.living() || first.living()->id_of_the_killer.id() == shooter.id()));
    CHECK(self().frames_left_of_killer_reload < 0);

    npc_delete(family::npc_parent);
    npc& weak = put_target(ahead(80));
    // The bullet is aimed 2 px below weak's position at 80 px, so it is 3 px down at 120. The
    // offset of 1 px puts the same aim point of behind on that line.
    const npc& behind = put_target(ahead(120) + point{0, 1});
    weak.hp = 10;
    const handle<bullet> fired = shoot_at(self(), weak, 40);
    // Once the kill is counted weak is removed, so whatever then hurts behind is the same bullet
    // flying on.
    until([&] { return fired.living()->number_of_kills > 0; }, 10);
    npc_delete(weak);
    bullets_land();
    CHECK(damage_taken(behind) > 0);
    CHECK(self().frames_left_of_killer_reload > 0);
}

TEST_CASE_FIXTURE(firing_lane, "the first hit and the kill each cost standing once, and the victim turns on the player")
{
    npc& bandit = npc_create_by_id("bandit_rookie", ahead(80));
    const faction_id faction = npc_get_faction(bandit.npc_id);
    faction_set_rep(faction, factions::player, 100);
    bandit.hp = 1000;
    bandit.hp_set = true;
    for (int hit = 0; hit < 2; ++hit)
        shoot_at(self(), bandit, 10);
    bullets_land();
    CHECK(faction_get_rep(faction, factions::player) == 99);
    CHECK(faction_get_rep_temp(faction, factions::player) == 0);
    CHECK(until([&] { return ai_human_contact(bandit).target == self().id(); }, 2));

    // All three bullets are deadly and in flight together, yet standing falls by a single point,
    // from 99 to 98, as it did for the two earlier hits.
    for (int hit = 0; hit < 3; ++hit)
        shoot_at(self(), bandit, 2000);
    bullets_land();
    CHECK(faction_get_rep(faction, factions::player) == 98);
}

TEST_CASE_FIXTURE(firing_lane, "a fan spreads evenly, and only a player's pellets tire")
{
    arm_player("toz34");
    // Eight pellets share the 80 damage, 10 each, and a spread of 4 lays them one degree apart,
    // from -3 to 4.
    shoot(self(), 0, 80, 4.0 / 3);  // the shells triple it
    std::vector<double> angles;
    for (const instance& pellet : each(family::bullet_parent)) {
        angles.push_back(nearest_whole(static_cast<const bullet&>(pellet).direction));
        CHECK(static_cast<const bullet&>(pellet).damage == 10);
    }
    CHECK(angles == std::vector<double>{-3, -2, -1, 0, 1, 2, 3, 4});

    npc& gunman = put_target(ahead(0) - point{0, 60});
    gunman.arma_now = "toz34";
    gunman.ammo_id_now = no_item;
    shoot(gunman, 0, 80, 0);
    arm_player("toz34", 1, "ammo_12x70_slug");
    shoot(self(), 0, 100, 0);
    // Indices 0 to 7 are the player's pellets, 8 to 15 the gunman's, and 16 is the single slug, so
    // the three shots can be compared in the same step.
    const auto damage_of = [](int index) { return static_cast<bullet*>(nth(family::bullet_parent, index))->damage; };
    step(7);
    CHECK(damage_of(0) == 10);
    // The eighth step cuts the player's pellet to a quarter, 10 to 2.5.
    step();
    CHECK(damage_of(0) == 2.5);
    CHECK(damage_of(8) == 10);
    CHECK(damage_of(16) == 92);
}

TEST_CASE_FIXTURE(firing_lane, "a hit on the player: difficulty, armour wear, the cause and the killer")
{
    npc& gunman = put_person(ahead(100), factions::bandits);
    gunman.npc_name = "Fima";
    // Returns the hp that one shot costs. Hp and bleed are reset first so that earlier wounds
    // don't count, and ignore_glance keeps a glancing hit from blurring the result.
    const auto hit_by = [&](kind_id kind, double damage) {
        self().hp = 100;
        self().bleed = 0;
        bullet& fired = bullet_create(kind, gunman.position(), 180, 20, damage, gunman, gunman.faction);
        fired.ignore_glance = true;
        fired.penetration = 20;
        bullets_land();
        return 100 - self().hp;
    };
    const double scaled = 50 * difficulty_get(difficulty::enemy_human_damage);
    CHECK(hit_by(bullet_kind::regular, 50) == Approx(scaled).epsilon(0.01));
    CHECK(raid_tally_now().last_damage_source == "human_gunfire");

    const loot armor = dress_player("armor_loner_1");
    for (int shot = 0; shot < 20; ++shot) {
        armor.set_durability(100);
        // Measured against the unarmoured loss there are two outcomes, 0.7 through the armour and
        // 0.15 blocked, and 0.5 tells them apart. Unlike on an NPC, a blocked bullet wears the
        // armour more than one that passes: 10 % against 8 %.
        const double share = hit_by(bullet_kind::regular, 50) / scaled;
        const bool passed = share > 0.5;
        CHECK(share == Approx(passed ? 0.7 : 0.15).epsilon(0.01));
        CHECK(100 - armor.durability() == Approx(scaled * (passed ? 0.08 : 0.1) * armor_wear_factor(armor.item())));
    }
    // The armour is still worn, but this kind of bullet deals its full damage through it.
    CHECK(hit_by(bullet_kind::ghoul, 50) == Approx(scaled).epsilon(0.01));
    CHECK(raid_tally_now().last_damage_source == "mutant_ranged");

    bullet_create(bullet_kind::wraith_fire, gunman.position(), 180, 20, 1, gunman, gunman.faction);
    CHECK(bullets_land());  // it rolls for a glance without an NPC id of its own
    CHECK(!raid_tally_now().who_killed_player.show);
    hit_by(bullet_kind::regular, 2000);
    CHECK(raid_tally_now().who_killed_player.npc_name == "Fima");
}

TEST_CASE_FIXTURE(firing_lane, "a bullet that arrives after the raid's end harms neither player nor armour")
{
    npc& gunman = put_person(ahead(100), factions::bandits);
    const loot armor = dress_player("armor_loner_1");
    armor.set_durability(100);
    // Regular gunfire would overwrite this cause, so finding it unchanged shows that the hit was
    // ignored.
    raid_tally_now().last_damage_source = "bleed";
    bullet_create(bullet_kind::regular, gunman.position(), 180, 20, 50, gunman, gunman.faction).ignore_glance = true;
    // The result appears while the bullet is already in flight.
    raid_result_show(true);
    CHECK(bullets_land());
    CHECK(armor.durability() == 100);
    CHECK(raid_tally_now().last_damage_source == "bleed");
}

TEST_CASE_FIXTURE(firing_lane, "no bullet passes a wall at any speed or angle, and none lives for ever")
{
    // A cell of open ground, closed in by eight walls.
    const point corner{320, 96};
    for (int i = 0; i < 9; ++i)
        if (i != 4)
            create(family::solid, {corner.x + (i % 3 - 1) * 16, corner.y + (i / 3 - 1) * 16});
    const rectangle cell{corner.x, corner.y, corner.x + 16, corner.y + 16};
    random_source random(5);
    for (int i = 0; i < 1500; ++i) {
        const bool diagonal = i % 10 == 0;  // through the very corners
        const point from = diagonal ? cell.centre() : corner + point{random.real(0.1, 15.9), random.real(0.1, 15.9)};
        const double heading = diagonal ? 45 * random.whole(0, 7) : random.real(360);
        // The exponent spreads the speeds from 0.37 to about 403 px a step, so the fastest bullets
        // could leap 25 cells at once and the slowest creep up to the wall.
        bullet_create(bullet_kind::regular, from, heading, std::exp(random.real(-1, 6)), 1, self(), factions::player);
    }
    int escaped = 0;
    // The slowest bullet needs about 62 steps for the cell's 22.6 px diagonal, so 70 are enough
    // for all. Wall marks are searched as well, because a fast bullet may leave nothing else to
    // find.
    for (int frame = 0; frame < 70; ++frame) {
        step();
        for (const kind_id kind : {kind_id(family::bullet_parent), kind_by_name("bullet_hit_wall")})
            for (const instance& trace : each(kind))
                escaped += gap(cell, trace.position()) > 0;
    }
    CHECK(escaped == 0);
    CHECK(!exists(family::bullet_parent));

    // At speed 0 it never reaches the wall, so something other than a hit has to end it.
    bullet_create(bullet_kind::regular, ahead(50), 0, 0, 1, self(), factions::player);
    CHECK(until([] { return !exists(family::bullet_parent); }, 2000));

    bullet_create(bullet_kind::regular, ahead(50), 0, 0, 1, self(), factions::player);
    arm_player("makarov");
    spawn_shell(self());
    const std::size_t marks = this_room().debris_decal_map->count();
    // The rectangle lies wholly outside the 640 x 208 px field. The bullet must be gone rather
    // than asleep, and the casing must have become one more mark on the decal map.
    combat_before_cull({1000, 1000, 1960, 1540});
    CHECK(!exists(family::bullet_parent, who::asleep_too));
    CHECK(this_room().debris_decal_map->count() == marks + 1);
}

TEST_CASE_FIXTURE(firing_lane, "a muzzle that is held into a wall fires from before it")
{
    arm_player("mosin");
    step();
    const instance& wall = create(family::solid, self().position() + point{8, -8});
    // Only a muzzle beyond the wall's near face tests anything; the bullet must then start 1 px
    // before that face.
    REQUIRE(muzzle_point(self(), "mosin", 0).x > wall.x());
    shoot(self(), 0, 10, 0);
    CHECK(first(family::bullet_parent)->x() == Approx(wall.x() - 1).epsilon(0.02));
    CHECK(!segment_contact_point({0, 0}, {8, 0}, family::solid, 2));
}

TEST_CASE_FIXTURE(firing_lane, "a long barrel doesn't reach past somebody who stands at the player's chest")
{
    arm_player("mosin");
    step();
    for (const double away : {6, 10, 14, 18, 22}) {
        CAPTURE(away);
        const npc& target = put_target(ahead(away));
        aim_at(target.position());
        step();
        shoot(self(), 0, 50, 0);
        bullets_land();
        CHECK(damage_taken(target) > 0);
        // A nearer target left standing would take the shot meant for the next, farther one.
        npc_delete(target);
    }
}

TEST_CASE_FIXTURE(firing_lane, "an NPC's reduction counts against NPCs alone, and only people are named as killers")
{
    npc& victim = put_target(ahead(100));
    const npc& other = put_target(ahead(200));
    const instance& anomaly = create(family::solid, {});
    gamedata("npc").records->get(victim.npc_id).as_record()->set(key("damage_reduction_from_npcs"), 0.25);
    // The reduction of 0.25 turns 40 into 30 when another NPC is the source. The player's 40 then
    // counts in full, for 70 in all.
    npc_damage(victim, 40, &other);
    CHECK(damage_taken(victim) == 30);
    npc_damage(victim, 40, &self());
    CHECK(damage_taken(victim) == 70);
    npc_damage(victim, target_hp, &self());
    // The victim has already fallen to the player, and a later hit from something that isn't a
    // person must not replace that name.
    npc_damage(victim, 1, &anomaly);
    CHECK(victim.id_of_the_killer.id() == self().id());
}

TEST_CASE_FIXTURE(firing_lane, "skills that add damage or get through armour")
{
    arm_player("akm");
    const auto share_of_hit = [&](item_id armor, double penetration) {
        const npc& target = put_target(ahead(100), armor);
        shoot_at(self(), target, 40, penetration);
        bullets_land();
        const double share = damage_taken(target) / 40;
        npc_delete(target);
        return share;
    };
    // Blocked hits score lower, so the maximum is the share of a hit that passed. At a pass chance
    // of 0.4, twenty blocks in a row happen about 4 times in 100,000.
    const auto best_of_twenty = [&] {
        double best = 0;
        for (int shot = 0; shot < 20; ++shot)
            best = std::max(best, share_of_hit("armor_loner_1", 20));
        return best;
    };
    const key rifles = item_weapon_get_type("akm");
    CHECK(best_of_twenty() == Approx(0.7));
    skill_place("armor_no_problem", rifles);
    skill_place("point_blank", rifles);
    const double bonus = skills_data("armor_no_problem").value_1 + skills_data("point_blank").value_1;
    CHECK(best_of_twenty() == Approx(0.7 + bonus / 200));

    skill_place("flank_master", rifles);
    CHECK(share_of_hit(no_item, 0) == Approx(skills_data("flank_master").value_1));
}

TEST_CASE_FIXTURE(firing_lane, "the boss's Horizon armour turns about one bullet in seven into health")
{
    arm_player("akm");
    npc& boss = put_target(ahead(100), "armor_horizon_boss");
    int absorbed = 0;
    for (int shot = 0; shot < 200; ++shot) {
        boss.hp = 500;
        shoot_at(self(), boss, 40);
        bullets_land();
        // An absorbed bullet heals 10, a quarter of its damage. One in seven of 200 is about 29,
        // and both bounds lie roughly three standard deviations from it.
        absorbed += boss.hp == 510;
    }
    CHECK(absorbed > 15);
    CHECK(absorbed < 45);
}

TEST_CASE_FIXTURE(firing_lane, "whom one pellet has killed, the next can't heal back to life")
{
    int killed = 0, risen = 0;
    for (int volley = 0; volley < 60; ++volley) {
        const handle<npc> boss = put_target(ahead(60), "armor_horizon_boss");
        // One hp less than the damage: a first bullet that isn't absorbed kills. A heal of 10 from
        // the second would lift -1 to 9, which is what must not happen. Durability 0 keeps the
        // armour from stopping either bullet.
        boss.living()->hp = 39;
        boss.living()->armor_dur = 0;
        shoot_at(self(), *boss.living(), 40);
        shoot_at(self(), *boss.living(), 40);
        bullets_land();
        step();
        killed += !boss.living();
        risen += boss.living() && boss.living()->bullet_checked;
        npc_delete(boss.id());
    }
    CHECK(killed > 30);
    CHECK(risen == 0);
}

TEST_CASE_FIXTURE(firing_lane, "a crystal turns towards its prey and goes through armour")
{
    const loot armor = dress_player("armor_loner_cyclops");
    const npc& boss = put_person(ahead(300), factions::mutants);
    // The heading is 20 degrees off the line to the player and would miss by about 109 px after
    // 300 px, so a hit proves the turn. At 2.5 px a step the way takes some 120 of the 200 steps.
    bullet_create(bullet_kind::crystal_violet, boss.position(), 160, 2.5, 20, boss, boss.faction).target = self();
    const double hp = self().hp;
    CHECK(until([&] { return self().hp < hp - 10; }, 200));
    CHECK(armor.durability() == 100);
}

TEST_CASE_FIXTURE(firing_lane, "an NPC that watches the player marks a shot that it hears without seeing it")
{
    arm_player("akm");
    npc& in_view = put_person(ahead(60) + point{0, 60}, factions::loners);
    npc& behind_wall = put_person(ahead(100), factions::loners);
    // The block covers 8 px on either side of the lane, so it hides the player from behind_wall
    // but not from in_view, who stands 60 px to the side.
    create(family::solid, ahead(60) - point{0, 8});
    in_view.target = self();
    behind_wall.target = self();
    shoot(self(), 90, 10, 0);
    CHECK(in_view.last_seen_delay);
    CHECK(!in_view.hear_target_shoot);
    CHECK(behind_wall.hear_target_shoot);
}

TEST_CASE_FIXTURE(firing_lane, "whoever kills a gunman still hears his last shot to its end")
{
    npc& gunman = put_target(ahead(100));
    gunman.arma_now = "akm";
    shoot(gunman, 90, 10, 0);
    gunman.hp = 0;
    step(5);
    // The sound has to outlast its source, so the check means something only once the gunman no
    // longer exists.
    REQUIRE_FALSE(exists(family::npc_parent));
    CHECK(is_playing(item_weapon_get_sound("akm")));
}
