/*
 * Drives the figures that stroll about the hub, together with their quest offers and, for traders,
 * their stock. Creation reads the speaker's table and starts timers; a trader's stock is due after
 * one frame and the offers after two. In each frame on_step notes the old position and moves the
 * figure, and on_end_step compares the two positions to choose the sprite. Offers are kept in the
 * save in one section for each speaker, which later builds read instead of drawing again.
 */
#include "npc/actors/hub_speaker.h"

#include "core/find.h"
#include "core/random.h"
#include "engine/graphics/draw.h"
#include "environment/light/walkers_shadow.h"
#include "foundation/save_database.h"
#include "npc/actors/solid_movement.h"
#include "npc/states/manners.h"
#include "quests/quest_database.h"
#include "quests/quest_state.h"
#include "world/kind_register.h"

#include <algorithm>

namespace {

constinit kind_ref speaker_parent{"speaker_parent"};

std::string offer_key(std::size_t place) { return "quest_" + std::to_string(place); }

// Returns the quests that the speaker has given out, according to the quest log of old saves.
value_list offers_taken_from(key speaker)
{
    value_list taken;
    for (int row = 0; row < quest_slot_count; ++row) {
        const std::string cell = "y_" + std::to_string(row) + "_x_";
        // Row 3 of the log keeps its quest in "y_3_x_0" and the speaker who gave it in "y_3_x_10".
        // A quest of -1 marks an empty row.
        const value quest = db_read_ext("general", "Quest", cell + "0", -1);
        if (quest != value(-1) && db_read_ext("general", "Quest", cell + "10").text() == speaker.view())
            taken.push_back(quest);
    }
    return taken;
}

// Adds the speaker's quests for which the player's standing is high enough. Their order is random, but those with a higher
// chance tend to come first.
void draw_offers(value_list& offers, const speaker_def& speaker)
{
    constexpr int draws = 1000;
    value_list pool;
    for (std::size_t i = 0; i < speaker.speaker_quest.size(); ++i) {
        const quest_def* const quest = quest_definition(speaker.speaker_quest[i]);
        // Each quest goes into the pool as many times as its chance says: with chances of 3 and 1,
        // the first comes up in three draws of four. A chance of 0 keeps a quest out. Chances must
        // not be negative, since the cast would make them huge, and there must be one for each
        // quest.
        if (quest && faction_get_rep(factions::player, quest->faction) >= quest->rep_min)
            pool.insert(pool.end(), std::size_t(speaker.speaker_quest_chance[i]), value(speaker.speaker_quest[i]));
    }
    // Drawn quests stay in the pool and repeats are skipped, so the pool never runs out and the
    // fixed number of draws is what ends the loop.
    for (int i = 0; i < draws && !pool.empty(); ++i)
        if (const value drawn = *game_random().pick(pool); !contains(offers, drawn))
            offers.push_back(drawn);
}

}

void hub_speaker::list_fields(field_table& fields)
{
    fields.add("speaker_id", &hub_speaker::speaker_id);
    fields.add("is_trader", &hub_speaker::is_trader);
    fields.add("is_quest_giver", &hub_speaker::is_quest_giver);
    fields.add("quest_array", &hub_speaker::quest_array);
    fields.add("quest_max", &hub_speaker::quest_max);
    fields.add("hspd", &hub_speaker::hspd);
    fields.add("vspd", &hub_speaker::vspd);
    fields.add("spd", &hub_speaker::spd);
    fields.add("ims", &hub_speaker::ims);
    fields.add("last_hspd", &hub_speaker::last_hspd);
}

void hub_speaker::on_create()
{
    // The two general kinds keep the `speaker_id` they already have; any other kind is named after
    // its record. This has to come before reread_tables, which looks the speaker up by that id.
    if (const key named(record_of(kind())); named != "trader" && named != "speaker_parent")
        speaker_id = named;
    reread_tables();
    is_trader = speaker_.is_a_trader;
    is_quest_giver = speaker_id == "guy" || speaker_.is_a_quest_giver;
    before_step_ = position();
    heading_for_x_ = position().x;
    set_timer(timer_quest_offers, 2);
}

void hub_speaker::reread_tables() { speaker_ = speaker_get(speaker_id, lista_text()); }

void hub_speaker::on_timer(int number)
{
    if (number != timer_quest_offers)
        return;
    reread_tables();  // a mod may have set another speaker
    build_offers();
}

// The offers are drawn once for a slot, and read from it ever after.
void hub_speaker::build_offers()
{
    // A new array rather than a cleared one, so anybody who still holds the old one doesn't see it
    // change.
    quest_array = make_ref<array>();
    if (!speaker_.is_a_quest_giver)
        return quest_array->push(-1);
    quest_max = speaker_.speaker_quest_max;
    // Quests already given out go in first, and draw_offers then skips them as duplicates.
    value_list offers = offers_taken_from(speaker_id);
    const std::string section = "speaker_" + speaker_id.str();
    db_open("general");
    if (db_section_exists(section)) {
        // Only places below `quest_max` are read, and a missing key reads as 0 and is passed over.
        for (std::size_t i = 0; i < std::size_t(quest_max); ++i)
            if (const value offer = db_read(section, offer_key(i), 0); offer != value(0))
                quest_array->push(offer);
    } else {
        draw_offers(offers, speaker_);
        for (std::size_t i = 0; i < offers.size(); ++i)
            db_write(section, offer_key(i), offers[i]);
        // Fills free places with 0 after the writing, so the zeros aren't stored: 2 offers with a
        // `quest_max` of 4 become 2 offers and 2 zeros. Taking the larger size keeps resize from
        // cutting offers off.
        offers.resize(std::max(offers.size(), std::size_t(quest_max)), value(0));
        quest_array->items = offers;
    }
    db_close();
}

void hub_speaker::on_step()
{
    constexpr double chance_to_turn = 2, chance_to_stop = 2, depth_below_feet = 6;
    // Must be noted before any movement, because on_end_step tells walking from standing by it. A
    // figure with speed that a wall holds in place thus shows its idle sprite.
    before_step_ = position();
    if (speaker_.speaker_move) {
        // At 2 percent a frame, a new direction comes about every 50 frames. Each axis gets -1, 0
        // or 1 times `spd`, so a turn may also leave it standing.
        if (game_random().chance(chance_to_turn)) {
            hspd = spd * double(game_random().whole(-1, 1));
            vspd = spd * double(game_random().whole(-1, 1));
            last_hspd = hspd;
        }
        // Comes after the turn, so a figure that is spoken to stands still even if it has just
        // drawn a new direction.
        if (game_random().chance(chance_to_stop) || is_spoken_to(*this))
            hspd = vspd = 0;
        heading_for_x_ = position().x + last_hspd;
        collision_guy_hub(*this, hspd, vspd);
    }
    depth = -position().y - depth_below_feet;
}

void hub_speaker::on_end_step()
{
    set_sprite(position() == before_step_ ? speaker_.speaker_sprite_idle : speaker_.speaker_sprite_move);
    set_frame_speed(ims);
    set_scale(heading_for_x_ > position().x ? -1 : 1, 1);
}

void hub_trader::list_fields(field_table& fields)
{
    hub_speaker::list_fields(fields);
    fields.add("trader_id", &hub_trader::trader_id);
    // These two members are inherited from trader_counter, so their plain pointers have that
    // class's type. The casts make them pointers into hub_trader, like the other fields here.
    fields.add("loot_array", static_cast<ref<array> hub_trader::*>(&hub_trader::loot_array));
    fields.add("money_trader", static_cast<double hub_trader::*>(&hub_trader::money_trader));
}

void hub_trader::on_create()
{
    // The base goes first because it settles `speaker_id`, which the next test reads.
    hub_speaker::on_create();
    if (speaker_id == "random_trader")
        trader_id = speaker_id;
    set_frame_speed(0.15);
    set_timer(timer_stock, 1);
}

void hub_trader::on_timer(int number)
{
    // Other timers must be passed on, or a trader would never build its quest offers.
    if (number != timer_stock)
        return hub_speaker::on_timer(number);
    if (is_trader && trader_id)
        trader_load_stock(trading_partner_of(id()), true);
    set_sprite(speaker_.speaker_sprite_idle);
}

void hub_trader::on_draw() const
{
    if (sprite_exists(sprite()) && sprite() != sprite_id("s_vuoto"))
        draw_walkers_shadow(*this);
    draw_self();
}

// Uses the same timer as on_create, so the table is read again and the offers are rebuilt. A
// speaker whose section is already in the save gets its stored offers back, not a new draw.
void hub_speakers_refresh() { set_timers(speaker_parent, hub_speaker::timer_quest_offers, 1); }
