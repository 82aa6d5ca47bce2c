#include "customer.h"
#include "goods.h"
#include "me.h"

#include "dialogue/end_game.h"
#include "dialogue/queries.h"
#include "dialogue/speaker_table.h"
#include "dialogue/speakers.h"
#include "dialogue/story_actions.h"
#include "foundation/difficulty.h"
#include "foundation/language.h"
#include "foundation/save_database.h"
#include "foundation/settings.h"
#include "game_ui/hud/speech_text.h"
#include "game_ui/minimap/markers.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/stash_pages.h"
#include "inventory/traders/trader_money.h"
#include "npc/actors/hub_speaker.h"
#include "npc/actors/npc.h"
#include "player/input/key_bindings.h"
#include "ui/state.h"
#include "ui/widgets/text.h"
#include "world/gamedata.h"
#include "world/location.h"
#include "worldgen/objects/hub_places.h"

#include <doctest/doctest.h>

namespace {

std::string prompt_types(const char* speaker)
{
    std::string types;
    for (const dialogue_prompt& prompt : speaker_get(key(speaker), lista_text()).prompts)
        types += (types.empty() ? "" : " ") + prompt.dia_type;
    return types;
}

// What stands at the right edge of a line: a price, or why there is none.
std::string note_of(const running_game& game, const char* line)
{
    const uiClassCommon* const shown = game.find(line);
    const auto* const note = shown ? dynamic_cast<uiClassText*>(shown->children().back().get()) : nullptr;
    return note ? note->label() : "";
}

std::string first_fault(const running_game& game)
{
    for (const std::string& line : game.log)
        if (line.find("rror") != std::string::npos || line.find("Warning") != std::string::npos)
            return line;
    return "";
}

}

TEST_CASE("talk: every speaker has all its words, however the story stands")
{
    const customer game;
    CHECK(speaker_rows().size() == gamedata("speakers").ids.size());
    for (const key id : gamedata("speakers").ids) {
        for (std::uint8_t rumour = 0; rumour < 10; ++rumour) {
            const speaker_def speaker = speaker_get(id, {.facts = ~0u, .rumour = rumour});
            std::vector<std::string> texts{speaker.text_hello, speaker.text_repair};
            texts.insert(texts.end(), speaker.question.begin(), speaker.question.end());
            texts.insert(texts.end(), speaker.answer.begin(), speaker.answer.end());
            for (const dialogue_prompt& prompt : speaker.prompts)
                texts.insert(texts.end(), {prompt.text, prompt.dia_type_answer});
            REQUIRE_FALSE(speaker.prompts.empty());
            for (const std::string& text : texts)
                if (!text.empty())
                    CHECK(language_get_string(text) != text);
        }
    }
    CHECK_THROWS_WITH(speaker_get(key("nobody")), doctest::Contains("Speaker \"nobody\" not recognised"));
}

TEST_CASE("talk: whoever arrives in the bunker can talk to the barman without a step")
{
    customer game;
    CHECK(game.talk());
}

TEST_CASE("talk: every speaker can be led through every prompt and left again")
{
    customer game;
    for (const key id : gamedata("speakers").ids) {
        CAPTURE(id.str());
        npc& stranger = game.meet(id.str().c_str());
        stranger.speaker_tables.facts = ~0u;
        game.log.clear();
        const bool is_silent = id == "guy" || id == "standard_no_question" || id == "guardia_iniziale_posso_passare";
        REQUIRE(game.talk() != is_silent);
        const speaker_def speaker = speaker_get(stranger.npc_speaker_id, stranger.speaker_tables);
        for (std::size_t i = 1; !is_silent && i < speaker.prompts.size(); ++i) {
            const dialogue_prompt& prompt = speaker.prompts[i];
            CAPTURE(prompt.dia_type);
            if (prompt.dia_type == "go_to_npp")
                continue;
            const std::string untyped = i == 1 ? "question" : "prompt " + std::to_string(i);
            REQUIRE(game.choose(prompt.dia_type.empty() ? untyped : prompt.dia_type));
            if (!prompt.dia_type_answer.empty())
                CHECK(game.words() == language_get_string(prompt.dia_type_answer));
            if (game.find("question 0")) {
                game.press(int('0' + speaker.answer.size()));
                CHECK(game.words() == language_get_string(speaker.answer.back()));
            }
            if (prompt.dia_type == "trade") {
                game.close();
                REQUIRE(game.talk());
            } else if (!game.find("back")
                || !game.find(speaker.prompts[1].dia_type.empty() ? "question" : speaker.prompts[1].dia_type)) {
                game.press(keys::escape);
            }
        }
        if (!is_silent)
            game.press(keys::escape);
        CHECK_FALSE(game.is_talking());
        CHECK(me().state == player_state::move);
        CHECK(first_fault(game) == "");
        stranger.delete_npc = true;
        destroy(stranger);
    }
}

TEST_CASE("talk: prompts follow the story, but only when the speaker looks again")
{
    customer game;
    const std::string plain = prompt_types("leader_faction1");
    story_actions_done()[story_spy_mutilated] = true;
    CHECK(prompt_types("leader_faction1") == plain + " spoke_with_artemovich_after_took_eyes");
    npc& general = game.meet("leader_faction1");
    REQUIRE(game.talk());
    REQUIRE(game.choose("spoke_with_artemovich_after_took_eyes"));
    CHECK(npc_dialogue_get_prompt_count(general.id()) == 4);
    CHECK(prompt_types("leader_faction1") == plain);

    end_game_choice() = 37;
    CHECK(prompt_types("unknown_sewer") == "back question task trade");

    CHECK(npc_dialogue_get_answer(general.id(), 3) == "...");
    CHECK(npc_dialogue_get_prompt(general.id(), {}) == "");
    CHECK(npc_dialogue_get_answer_unique(general.id(), "join_cc") == "...");
    CHECK(npc_dialogue_get_answer({}, 0) == "");
}

TEST_CASE("talk: a service is paid as shown, and without the money nothing changes")
{
    const struct {
        const char *host, *topic, *line;
        double player::*level;
        double before, after, price;
    } services[] = {
        {"tradr_bar", "barman_refill", "food", &player::energy, 59.9, 100, 80},
        {"tradr_bar", "barman_refill", "drink", &player::thirst, 19.9, 100, 160},
        {"trader_medic", "heal", "wounds", &player::wound, 10, 0, 150},
        {"trader_medic", "heal", "radiation", &player::radiation_accumulata, 2.001, 0, 180},
    };
    customer game;
    for (const auto& service : services) {
        CAPTURE(service.line);
        game.walk_up_to(service.host);
        REQUIRE((game.talk() && game.choose(service.topic)));
        me().*service.level = service.before;
        game.money() = service.price - 5;
        game.choose(service.line);
        CHECK(game.was_told("Not enough roubles"));
        CHECK(game.money() == service.price - 5);
        CHECK(me().*service.level == doctest::Approx(service.before).epsilon(0.01));

        const double purse = trader_money_all();
        me().*service.level = service.before;
        game.money() = 1000;
        game.choose(service.line);
        CHECK(game.money() == 1000 - service.price);
        CHECK(db_read_ext("pre_raid", "stats", "money") == value(game.money()));
        CHECK(trader_money_all() == purse + service.price);
        CHECK(me().*service.level == doctest::Approx(service.after).epsilon(0.01));
        game.press(keys::escape);
        game.press(keys::escape);
    }

    const loot vest = game.wear("armor_police", placement::armor);
    vest.set_durability(50);
    me().hp = 10;
    me().bleed = 0.01;
    game.money() = 100000;
    REQUIRE((game.talk() && game.choose("heal") && game.choose("health") && game.choose("back")));
    CHECK(me().hp == me().hp_max);
    CHECK(me().bleed == 0);
    REQUIRE((game.choose("repair_armor") && game.choose("repair")));
    CHECK(vest.durability() == 100);

    // The doctor names no price for what he won't do.
    const loot plates = game.wear("armor_loner_3", placement::armor);
    plates.set_durability(50);
    game.step(2);
    CHECK(note_of(game, "repair") == language_get_string("talk.repair.too_heavy"));
    for (const char* armour : {"armor_loner_3", "armor_police"})
        inventory_remove_item(armour, 1);
    game.step(2);
    CHECK(note_of(game, "repair") == language_get_string("talk.repair.not_worn"));
}

TEST_CASE("talk: the letter is paid once, and the free kit goes to the poor once")
{
    customer game;
    game.money() = 0;
    game.walk_up_to("tradr_bar");
    REQUIRE(game.talk());
    CHECK_FALSE(game.find("give_prologue_letter_to_barman"));
    game.leave_talk();
    game.give("prologue_letter");  // out of the stash
    REQUIRE((game.talk() && game.choose("give_prologue_letter_to_barman")));
    CHECK_FALSE(game.find("give_prologue_letter_to_barman"));
    CHECK(game.money() == 10000);
    CHECK(goods_carried().text() == "");

    REQUIRE(game.choose("free_equipment"));
    CHECK(game.was_told("You can only receive equipment by activating hardcore difficulty options"));
    difficulty_set("hardcore_lose_equipment", 1);
    const auto pistols_after_asking_with = [&](double money) {
        game.money() = money;
        REQUIRE(((game.is_talking() || game.talk()) && game.choose("free_equipment")));
        CHECK_FALSE(game.is_talking());
        game.step(10);
        const speech_text* const answer = speech_text_of(*first(kind_by_name("tradr_bar")));
        REQUIRE(answer);
        CHECK(answer->visible);  // across the counter
        return inventory_get_total_of_item("makarov");
    };
    CHECK(pistols_after_asking_with(10001) == 0);
    REQUIRE(stash_put(class_loot("bread", 1)));
    CHECK(pistols_after_asking_with(10000) == 0);
    inventory_and_stash_remove_item("bread", 1);
    container* const heap = container_drop_at_feet(class_loot("bread", 1));
    heap->move_by(0, 60);
    CHECK(pistols_after_asking_with(10000) == 0);
    destroy(*heap);
    CHECK(pistols_after_asking_with(10000) == 1);
    CHECK(inventory_get_total_of_item("ammo_9x18") == 0);
    CHECK(pistols_after_asking_with(0) == 1);
}

TEST_CASE("talk: who comes back from a page by pad stands on the line that led there, and a new talk begins at the top")
{
    customer game;
    for (int talks = 0; talks < 2; ++talks) {
        game.walk_up_to("tradr_bar");
        REQUIRE(game.talk());
        game.press(pad_button::up);
        CHECK(game.hovered() == "question");
        for (const char* line : {"task", "barman_refill"}) {
            REQUIRE(game.choose_by_pad(line));
            game.press(pad_button::east);
            CHECK(game.hovered() == line);
        }
        game.press(pad_button::east);
        game.step(4);
    }
}

TEST_CASE("talk: the conductor leaves for open stops only, also by pad")
{
    customer game;
    game.walk_up_to("capotreno");
    REQUIRE(game.talk());
    REQUIRE(game.choose_by_pad("choose_map"));
    REQUIRE(game.choose_by_pad("stop 4"));
    CHECK_FALSE(game.find("go"));
    REQUIRE(game.choose_by_pad("stop 1"));

    const loot box = game.give("ammo_pack_127x55_bp");
    REQUIRE(game.choose_by_pad("go"));
    CHECK(game.was_told("You cant leave with a container in the inventory."));
    inventory_forget_stack(box);
    REQUIRE(game.choose_by_pad("go"));
    CHECK(game.until([] { return is_in_raid(); }));
}

TEST_CASE("talk: quick move reaches open places only")
{
    customer game;
    db_write_ext("local settings", "Keybinding", kb_name(input_action::quick_move), int('1'));
    load_key_bindings();
    game.press('1');  // opens the list, but doesn't choose from it
    REQUIRE(game.find("Stash"));
    CHECK_FALSE(game.find("Green Army"));
    game.press('3');
    CHECK(me().position() == point{591, 904});

    for (const auto& [place, speaker] :
        {std::pair{"Barman", "tradr_bar"}, {"Doctor", "trader_medic"}, {"Networker", "networker"}, {"Conductor", "capotreno"}}) {
        CAPTURE(place);
        teleport_to(place);
        game.step(10);
        REQUIRE(game.talk());
        CHECK(speaker_nearest() == first(kind_by_name(speaker))->id());
        game.press(keys::escape);
    }
    teleport_to("Stash");
    game.step(10);
    game.press('F');
    CHECK(game.find("other inventory"));
}

TEST_CASE("talk: the Corporation's guard asks no toll inside the bunker")
{
    constexpr int pay_to_pass = 162;
    customer game;
    settings_set("display_ftue", false);
    const instance& guard = create(kind_by_name("crimson_guardia_ingresso"), {me().x() + 24, me().y()}, 0);
    CHECK_FALSE(game.until([] { return speech_text_shown(pay_to_pass); }, 120));
    CHECK(distance(guard.position(), me().position()) < 64);
}

TEST_CASE("talk: a talk ends when the partner is gone")
{
    customer game;
    npc& stranger = game.meet("guide");
    REQUIRE((game.talk() && game.choose("question")));
    stranger.delete_npc = true;
    destroy(stranger);
    game.step(2);
    CHECK_FALSE(game.is_talking());
    CHECK(me().state == player_state::move);
}

TEST_CASE("talk: the forest trader's house is on the map of a player who has met him")
{
    for (const bool met : {false, true}) {
        customer game;
        story_actions_done()[story_forest_trader_met] = met;
        game.leave_for(area_id::forest, 1);
        CHECK(std::ranges::count(minimap_markers_now().places, 1, &minimap_markers::place_of_interest::kind) == int(met));
    }
}

TEST_CASE("talk: the hub's old figures stroll, and the travelling trader has a stock")
{
    customer game;
    const point place = me().position();
    const auto& stroller = static_cast<hub_speaker&>(create(kind_by_name("guy2"), place));
    const auto& trader = static_cast<hub_trader&>(create(kind_by_name("trader_random"), place));
    CHECK(game.until([&] { return stroller.position() != place; }));
    game.step(3);
    CHECK(trader.position() == place);
    CHECK(stroller.quest_array->items == value_list{value(-1)});
    REQUIRE(trader.loot_array);
    CHECK(trader.loot_array->size() > 5);
}
