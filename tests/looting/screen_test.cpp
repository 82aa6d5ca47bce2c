// Inventory screens, played with mouse, keys and gamepad.

#include <doctest/doctest.h>

#include "rummager.h"

#include "engine/graphics/recording.h"
#include "engine/input/input_feed.h"
#include "foundation/language.h"
#include "foundation/settings.h"
#include "game_ui/inventory/grid.h"
#include "game_ui/inventory/item_elements.h"
#include "game_ui/inventory/loot_look.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/inventory/sort.h"
#include "game_ui/message_box.h"
#include "game_ui/widgets/tooltip_rows.h"
#include "inventory/carry_weight.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/inventory_screen.h"
#include "inventory/stash_pages.h"
#include "items/armed_weapon.h"
#include "items/attachments.h"
#include "items/item_getters.h"
#include "items/mod_container.h"
#include "items/weapon_modding.h"
#include "mods/mod_events.h"
#include "player/input/key_bindings.h"
#include "player/player.h"
#include "progression/perks.h"
#include "ui/building.h"
#include "ui/environment.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "world/families.h"
#include "world/raid_tally.h"

namespace {

// Plays the inventory screens through fed mouse, keyboard and gamepad input, and checks where
// stacks end up and how much they hold. A loot is a handle on a stack, so one taken before a
// screen opens still tells that stack's quantity, slot and cell after it was moved, split or
// merged. Input takes effect as the game steps, which is why steps follow what is fed by hand. The
// first test plays random courses from seeds; the others follow one fixed course each. Some
// compare recorded drawing, which is switched on just for the pictures in question.
point cell_of_stack(const loot& stack) { return {stack.x() / 16, stack.y() / 16}; }
key mounted(const loot& weapon, const char* position) { return loot_mod_cont_get(weapon.mods(), key(position)); }

// What the item's tooltip says beside this label.
std::string told(const loot& stack, const std::string& label)
{
    // The tooltip takes its stack from this shared entry, so it has to be set before the layer is
    // added.
    uiGetData().set("tooltip_loot", stack.data());
    const key layer = uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/tooltip_item.ui");
    std::string found = "nothing";
    for (const ui_element& row : uiLayerGetRoot(layer)->children().front()->children()) {
        if (const auto* const text = dynamic_cast<class_ui_tooltip_text*>(row.get()); text && text->label == label)
            found = to_text(text->valueLabel);
        if (const auto* const meter = dynamic_cast<class_ui_tooltip_meter*>(row.get()); meter && meter->label == label)
            found = to_text(meter->valueLabel);
    }
    // Removed again, so that the next question builds a fresh tooltip and sees skills or devices
    // that have changed since.
    uiDefaultOnion().LayerDelete(layer);
    return found;
}
std::string told(item_id item, const std::string& label) { return told(class_loot(item, 1), label); }

}

TEST_CASE("nothing is created or lost, whatever is done with goods")
{
    // Each outcome starts at 0, so one that never happens is still listed and fails the last loop.
    std::map<std::string, int> done{{"deals", 0}, {"deaths", 0}, {"eaten or thrown", 0}, {"handed in", 0}, {"quits", 0},
        {"repaired", 0}, {"scrapped", 0}, {"shot", 0}, {"used up", 0}};
    const auto all_done = [&] { return std::ranges::all_of(done, [](const auto& outcome) { return outcome.second > 0; }); };
    // What a seed does changes with the game, so more of them are played until everything has happened.
    for (std::uint32_t seed = 1; seed <= 3 || (!all_done() && seed <= 20); ++seed) {
        CAPTURE(seed);
        rummager player(seed);
        // run returns an empty text when it has found nothing wrong.
        CHECK(player.run(900) == "");
        for (const auto& [outcome, times] : player.done)
            done[outcome] += times;
    }
    for (const auto& [outcome, times] : done) {
        CAPTURE(outcome);
        CHECK(times > 0);
    }
}

TEST_CASE_FIXTURE(looter, "inventory and PDA are whole in the first picture that shows them")
{
    const auto texts = [] {
        std::vector<std::pair<std::string, point>> found;
        for (const drawn& call : recorded())
            if (call.kind == drawn::what::text)
                found.emplace_back(call.name, call.position);
        return found;
    };
    record_drawing(true);
    for (const input_action action : {input_action::inventory, input_action::device}) {
        feed_key(kb_now(action), true);
        // The wait ends on the step that brings the screen up, so the texts read next belong to
        // its first picture. One step later the same texts must stand in the same places. The key
        // is held until both are compared.
        REQUIRE(until([] { return uiDefaultOnion().HasModal(); }));
        const auto first = texts();
        step();
        CHECK(first == texts());
        feed_key(kb_now(action), false);
        press(keys::escape);
    }
    record_drawing(false);
}

TEST_CASE_FIXTURE(looter, "a message over an inventory screen stands above its panels, and covers neither goods nor controls")
{
    constexpr double panels_begin = 24;
    open_inventory();
    record_drawing(true);
    draw_text_with_box("Not enough roubles");
    step(60);
    const auto message = std::ranges::find(recorded(), "Not enough roubles", &drawn::name);
    REQUIRE(message != recorded().end());
    CHECK(message->area.top >= 0);
    CHECK(message->area.bottom <= panels_begin);
    constexpr double screen_to_hud = 4;
    // The message is measured in units of the HUD and the button in those of the screen, four to
    // one: a button at 1600 stands at 400.
    CHECK(message->area.right <= uiFind(ui_inventory_root(), "close").world.left / screen_to_hud);
    CHECK((was_drawn("[L Ctrl]") && was_drawn("Quick move")));
    record_drawing(false);
}

TEST_CASE_FIXTURE(looter, "a stack is carried, turned, split, merged and left on the ground")
{
    const double most = item_get_stack_max("ammo_9x18");
    const loot rifle = give("mosin", 1, 0, 0), rounds = give("ammo_9x18", 7, 0, 4),
               nearly_full = give("ammo_9x18", most - 2, 1, 4);
    const loot box = give("ammo_pack_9x18", 1, 2, 4);
    open_inventory();
    REQUIRE(ui_inventory_root());
    CHECK(local_player()->state == player_state::inventory);

    pick_up(rifle);
    press('R');
    // The cell is taken by the box, so the rifle goes back and also loses the turn it was given in
    // hand.
    drop_at(place_of(box));  // taken
    CHECK(rifle.rotation() == 0);
    CHECK(element_of(rifle)->width() > element_of(rifle)->height());
    pick_up(rifle);
    press('R');
    drop_at(cell(placement::grid, 7, 10));
    CHECK(rifle.rotation() == 90);
    // The pointer holds the turned rifle away from its corner: dropped at cell (7, 10), its corner
    // lies one column to the left and five rows up.
    CHECK(cell_of_stack(rifle) == point{6, 5});

    pick_up(rounds);
    // Control has to be down at the moment of the drop, which then lays down half: of 7 rounds 4
    // go to the ground and 3 stay.
    feed_key(keys::left_control, true);
    drop_at(cell(placement::other_side, 0, 4));  // the same cell of another grid
    feed_key(keys::left_control, false);
    CHECK(rounds.quantity() == 3);
    // Two of the three rounds fit, since the other stack lacks two, and one stays behind.
    drag(rounds, place_of(nearly_full));
    CHECK(nearly_full.quantity() == most);
    CHECK(rounds.quantity() == 1);
    drag(nearly_full, place_of(box));
    CHECK(box.container_amount() == most);
    CHECK_FALSE(element_of(nearly_full));

    close();
    CHECK(local_player()->state == player_state::move);
    CHECK(was_told("inventory.dropped.hub"));
    // The rounds inside the box count too: a full stack there and the single one left over. The 4
    // on the ground don't.
    CHECK(inventory_get_total_of_item("ammo_9x18") == most + 1);
    const instance* const pile = first(family::chest_general);
    REQUIRE(pile);
    // Closing the screen has turned what lay on the other side into a container on the ground. It
    // disappears once its 4 rounds have joined the single one, which makes 5.
    CHECK(goods_lying_about().text() == "4 ammo_9x18; ");
    open(dynamic_cast<const container&>(*pile));
    quick_move(loot(container_get_items(*pile)->at(0)));
    close();
    CHECK(rounds.quantity() == 5);
    CHECK_FALSE(exists(family::chest_general));
    // Picking up one's own goods again earns nothing.
    CHECK(raid_tally_now().xp_loot == 0);
}

TEST_CASE_FIXTURE(looter, "slots take what suits them, turn red when they are taken, and a quick move finds them")
{
    const loot rifle = give("mosin"), pistol = give("makarov", 1, 0, 2), spare = give("makarov", 1, 0, 3),
               bread = give("bread", 1, 5, 5);
    open_inventory();
    const double loaded = local_player()->player_weight;
    drag(bread, place_of(placement::weapon_1));
    CHECK(bread.placement() == placement::grid);
    drag(bread, place_of(key("quick slot 3")));
    CHECK(bread.placement() == "quick slot 3");
    for (const loot& weapon : {rifle, pistol, spare})
        quick_move(weapon);
    CHECK(rifle.placement() == placement::weapon_1);
    CHECK(pistol.placement() == placement::weapon_2);
    // Both weapon slots are taken by now, so a quick move sends the third weapon across, and the
    // load gets lighter by it.
    CHECK(spare.placement() == placement::other_side);
    CHECK(local_player()->player_weight < loaded);
    // Works while something is carried and drawing is being recorded, because it looks for the
    // mark in the last picture.
    const auto is_refused = [&](key slot) {
        move_pointer(place_of(slot));
        return was_drawn("s_hud_item_visto");
    };
    record_drawing(true);
    pick_up(spare);
    CHECK(is_refused(placement::weapon_1));
    // The mark tells of a taken slot, not of an unsuitable one: the empty armor slot stays
    // unmarked though a pistol doesn't belong there.
    CHECK_FALSE(is_refused(placement::armor));
    record_drawing(false);
    drop_at(place_of(placement::weapon_1));
    CHECK(spare.placement() == placement::other_side);
    record_drawing(true);
    pick_up(bread);
    CHECK(is_refused(placement::weapon_1));
    record_drawing(false);
    drop_at(place_of(placement::weapon_1));
    close();
    CHECK(local_player()->arma_now == "mosin");
}

TEST_CASE_FIXTURE(looter, "an attachment is mounted by dropping it on its weapon, and comes off by the menu")
{
    const loot rifle = give("mosin"), scopes = give("mod_scope_pu", 2, 0, 4);
    open_inventory();
    drag(scopes, place_of(rifle));
    CHECK(mounted(rifle, "scope") == "mod_scope_pu");
    CHECK(scopes.quantity() == 1);
    drag(scopes, place_of(rifle));
    CHECK(was_told("Position already occupied!"));
    // The refused scope must stay in the stack. After the other is detached, both are in the bag
    // again.
    CHECK(scopes.quantity() == 1);
    REQUIRE(act(rifle, "Detach scope"));
    CHECK(mounted(rifle, "scope") == no_item);
    CHECK(inventory_get_total_of_item("mod_scope_pu") == 2);
}

TEST_CASE_FIXTURE(looter, "a container is searched from its last stack on, and what was taken survives the end of the raid")
{
    go_out();
    const loot first_stack = class_loot("rope", 1), last_stack = class_loot("bandage", 2), gun = class_loot("makarov", 1);
    // Marks the stacks as lying in a container, still to be searched. The gun shows at once all
    // the same.
    for (const loot& stack : {first_stack, last_stack, gun})
        loot_set_from_chest(stack);
    double acquired = 0;
    mods_listen("item_acquired", [&](std::span<const value> given) { acquired += given[1].number(); });
    give("bandage", 1);
    open(put_chest({gun, first_stack, last_stack}));
    CHECK(gun.seen());
    quick_move(last_stack);
    // A stack that hasn't been found yet can't be taken.
    CHECK(last_stack.placement() == placement::other_side);
    REQUIRE(until([&] { return last_stack.seen(); }, 70));
    CHECK_FALSE(first_stack.seen());
    quick_move(last_stack);
    // The bandages joined the one already carried, and the event must tell the 2 that came, not
    // the 3 of the stack.
    CHECK(acquired == 2);  // also what went onto another stack
    // The listener holds a reference to a local variable, so it must be gone before the test ends.
    mods_forget_listeners();
    // The raid ends with the gun in hand. It was not put down on the player's side, so it doesn't
    // come home, while the 3 bandages do.
    pick_up(gun);
    come_home(true);
    CHECK(goods_carried().text() == "3 bandage; ");
}

TEST_CASE_FIXTURE(looter, "the hit that kills the player over an open inventory doesn't close it at home")
{
    settings_set("close_inv", true);
    go_out();
    open_inventory();
    // The request is still pending when the player dies. If it outlived the raid, it would close
    // the screen opened at home.
    autoclose_inventory();  // as every hit does
    local_player()->hp = 0;
    step(3);
    come_home(false);
    open_inventory();
    step(5);
    CHECK(ui_inventory_root());
}

TEST_CASE_FIXTURE(looter, "the press that opens a container takes nothing, and the click that closes it fires nothing")
{
    const loot gun = wear("makarov", placement::weapon_1), rope = class_loot("rope", 1);
    gun.set_ammo_quantity(5);
    go_out();
    put_chest({rope});
    step(2);
    press(kb_now(input_action::interact));
    REQUIRE(element_of(rope));
    REQUIRE(choose("close"));
    step(10);
    // Ten steps with a loaded weapon in hand after the closing click: all 5 rounds must still be
    // there.
    CHECK(inventory_find_loot(placement::weapon_1).ammo_quantity() == 5);

    press(pad_button::down);
    press(pad_button::south);
    REQUIRE(element_of(rope));
    CHECK(hovered() == "item_to_focus");
    // The button that opens the container is also the one that picks up, so a single press must
    // not do both.
    CHECK_FALSE(element_of(rope)->GetDragging());
    press(pad_button::west);
    press(pad_button::east);
    CHECK_FALSE(ui_inventory_root());
    CHECK(inventory_item_exists("rope"));
}

TEST_CASE_FIXTURE(looter, "the click that closes a stack's menu moves nothing below it")
{
    const loot pistol = give("makarov"), bandage = give("bandage", 1, 5, 5);
    open_inventory();
    open_menu(pistol);
    REQUIRE(find("Unload"));
    // The press lands outside the open menu and just closes it. The same drag works at line's end
    // below, once the menu has gone.
    pick_up(bandage);
    step(3);
    drop_at(cell(placement::grid, 7, 9));
    CHECK_FALSE(find("Unload"));
    CHECK(cell_of_stack(bandage) == point{5, 5});
    drag(bandage, cell(placement::grid, 7, 9));
    CHECK(cell_of_stack(bandage) == point{7, 9});
}

TEST_CASE_FIXTURE(
    looter, "changing to another window with the mouse button down leaves what was carried in its place, and clicks nothing")
{
    // The button is released while the window lacks focus, so the game must notice by itself that
    // the press has ended.
    const auto change_window = [&] {
        pretend_window(window_size(), false);
        feed_button(buttons::left, false);
        step(3);
        pretend_window(window_size(), true);
    };
    const loot bandage = give("bandage", 1, 5, 5);
    open_inventory();
    pick_up(bandage);
    move_pointer(cell(placement::other_side, 2, 2));
    change_window();
    CHECK(bandage.placement() == placement::grid);
    CHECK(cell_of_stack(bandage) == point{5, 5});

    REQUIRE(point_at("close"));
    feed_button(buttons::left, true);
    step(3);
    change_window();
    // The press on the button began before the change, so it must not count as a click. A full
    // click afterwards closes the screen.
    CHECK(ui_inventory_root());
    CHECK(choose("close"));
    CHECK_FALSE(ui_inventory_root());
}

TEST_CASE_FIXTURE(looter, "the stash keeps its pages apart, also when it is closed twice")
{
    increase_storage_slot(1);
    const loot rope = give("rope"), vodka = give("vodka", 1, 4, 4);
    open_stash();
    quick_move(rope);
    REQUIRE(choose("stash tab 1"));
    CHECK_FALSE(element_of(rope));
    // Pages count from 0 and their names from 1, so tab 1 shows "Stash 2".
    CHECK(uiGetData().get("loot_name") == value("Stash 2"));
    quick_move(vodka);
    REQUIRE(choose("label page"));
    REQUIRE(choose("Food"));
    CHECK(uiGetData().get("loot_name") == value("Food"));
    REQUIRE(choose("close"));
    // The screen is closed already. A second closing must not write the shown page over another
    // one, or save its goods twice.
    ui_inventory_close_all();
    CHECK(loot(stash_get_page(0)->at(0)) == rope);
    CHECK(loot(stash_get_page(1)->at(0)) == vodka);
    CHECK(goods_in_save(file("save_shared_1.dat")).text() == "1 rope; 1 vodka; ");
}

TEST_CASE_FIXTURE(looter, "with a full bag, what comes off a gun lies on the open page of the stash")
{
    const loot rifle = wear("mosin", placement::weapon_1);
    loot_weapon_mod_attach(rifle, "mod_scope_pu", key("scope"));
    fill(*inventory_get_items(), placement::grid);
    open_stash();
    REQUIRE(act(rifle, "Detach scope"));
    // The scope has to show up on the open page as well as be stored there, so the elements are
    // read before the screen closes.
    const std::vector<ui_element> on_page = uiFind(ui_inventory_root(), placement::other_side).children();
    REQUIRE(on_page.size() == 1);
    CHECK(ui_element_loot(*on_page.front()).item() == "mod_scope_pu");
    close();
    CHECK(goods_in_stash().text() == "1 mod_scope_pu; ");
}

TEST_CASE_FIXTURE(looter, "what can't be sold can be left in the stash and nowhere else")
{
    const loot letter = give("letter_mv2");
    // Without this the rest would prove nothing, as the ban depends on it.
    REQUIRE(item_get_can_be_sold(letter.item()) == false);
    open_inventory();
    quick_move(letter);
    drag(letter, cell(placement::other_side, 2, 2));
    CHECK(letter.placement() == placement::grid);
    close();
    open_stash();
    quick_move(letter);
    CHECK(letter.placement() == placement::other_side);
}

TEST_CASE_FIXTURE(looter, "a gamepad picks up, carries, puts back, splits, sends across and opens the menu")
{
    using enum pad_button;
    const loot rounds = give("ammo_9x18", 9, 0, 0), bread = give("bread", 2, 0, 5);
    const auto push = [&](std::initializer_list<pad_button> presses) {
        for (const pad_button button : presses)
            press(button);
    };
    // The shoulder button brings the gamepad into use, so that the next press already opens the
    // screen.
    push({left_shoulder, select});
    REQUIRE(ui_inventory_root());
    push({south, right, right, down, south});
    CHECK(cell_of_stack(rounds) == point{2, 1});
    // East puts back what is carried and leaves the screen open; with nothing in hand it would
    // close it.
    push({south, down, east});
    REQUIRE(ui_inventory_root());
    CHECK(cell_of_stack(rounds) == point{2, 1});
    // West lays down half of what is carried: of 9 rounds 5 go down and 4 stay.
    push({south, up, west});
    CHECK(rounds.quantity() == 4);
    feed_pad_button(0, north, true);
    step(3);
    CHECK(uiDefaultOnion().LayerExists(key("tooltip")));
    feed_pad_button(0, north, false);
    // Two presses, because the split left two stacks of rounds to send across.
    push({west, west});
    CHECK(inventory_get_total_of_item("ammo_9x18") == 0);
    // The menu opens, east closes just the menu, and after it opens again south takes the entry in
    // focus. That eats one bread and closes the screen.
    push({right_shoulder, east, right_shoulder, south});
    CHECK(bread.quantity() == 1);
    CHECK_FALSE(ui_inventory_root());
}

TEST_CASE_FIXTURE(looter, "a stack that a gamepad has picked up follows the mouse when the player reaches for that")
{
    const loot rope = give("rope");
    for (const pad_button button : {pad_button::left_shoulder, pad_button::select, pad_button::south})
        press(button);
    REQUIRE(element_of(rope)->GetDragging());
    const point goal = cell(placement::grid, 5, 6);
    move_pointer(goal);
    step(2);
    CHECK(element_of(rope)->drawn.contains(goal));
    click(goal);
    CHECK_FALSE(element_of(rope)->GetDragging());
    CHECK(cell_of_stack(rope) == point{5, 6});
}

TEST_CASE_FIXTURE(
    looter, "a gamepad that takes over from a mouse between the grids begins on the nearest stack, not on the way out")
{
    give("rope");
    const loot bread = give("bread", 1, 6, 6);
    open_inventory();
    move_pointer({696, 560});
    step(2);
    // Makes sure that the pointer lies over nothing, so the gamepad has to choose where to begin.
    // The bread at (6, 6) is nearer than the rope.
    REQUIRE_FALSE(ui_inventory_root()->hover);
    press(pad_button::south);
    CHECK(element_of(bread)->GetHover());
}

TEST_CASE_FIXTURE(looter, "the keyboard closes the inventory while a gamepad still carries a stack, which stays the player's")
{
    const loot bread = give("bread", 2, 0, 5);
    press(pad_button::left_shoulder);
    for (const int closing : {int(keys::escape), int(keys::tab)}) {
        CAPTURE(closing);
        press(pad_button::select);
        press(pad_button::south);
        REQUIRE(ui_inventory_root());
        REQUIRE(ui_inventory_root()->dragged);
        for (int presses = 0; presses < 2 && ui_inventory_root(); ++presses)  // the first may only bring in the keyboard
            press(closing);
        CHECK_FALSE(ui_inventory_root());
        CHECK(cell_of_stack(bread) == point{0, 5});
        // The keyboard was used last, so the gamepad is brought back for the next round.
        press(pad_button::left_shoulder);
    }
}

TEST_CASE_FIXTURE(looter, "a gamepad that goes on taking from an emptied container leaves nothing of the player's there")
{
    give("rope", 1, 7, 0);
    give("bread", 1, 7, 4);
    press(pad_button::left_shoulder);
    container& chest = put_chest({class_loot("water_bottle", 1), class_loot("bread", 1)});  // the bread joins the player's
    for (const char* opening : {"full", "empty"}) {
        CAPTURE(std::string(opening));
        // The chest holds two stacks, so three of the five presses come when it is empty, and in
        // the second round all five do. None may send the player's goods into it.
        open(chest);
        for (int presses = 0; presses < 5; ++presses)
            press(pad_button::west);
        CHECK(goods_carried().text() == "2 bread; 1 rope; 1 water_bottle; ");
        press(pad_button::east);
    }
    open(chest);
    press(pad_button::left);
    press(pad_button::west);  // meant this time
    // After a deliberate move to the player's own grid the same button does send a stack across.
    CHECK(uiFind(ui_inventory_root(), placement::other_side).ChildrenCount() == 1);
}

TEST_CASE_FIXTURE(looter, "a gamepad carries a weapon into a slot and out to the other side")
{
    using enum pad_button;
    const loot pistol = give("makarov", 1, 5, 1);
    press(left_shoulder);
    press(select);
    for (const key destination : {placement::weapon_1, placement::other_side}) {
        press(south);
        // The limit keeps the test from hanging when the slot can't be reached; the check after it
        // then fails.
        for (int pushes = 0; pushes < 4 && hovered() != destination.str(); ++pushes)
            press(right);
        press(south);
        CHECK(pistol.placement() == destination);
    }
}

TEST_CASE_FIXTURE(looter, "a gamepad that carries a medkit out of the bag comes to the quick slots before the ground")
{
    using enum pad_button;
    const loot medkit = give("medikit_1", 1, 5, 0);
    press(left_shoulder);
    press(select);
    press(south);
    // Stops at the first thing outside the grid that the push reaches, whatever it is, and lays
    // the medkit down there.
    for (int pushes = 0; pushes < 4 && hovered() == placement::grid.str(); ++pushes)
        press(right);
    press(south);
    CHECK(medkit.placement() == key("quick slot 1"));
}

TEST_CASE_FIXTURE(
    looter, "what is carried stays in hand while a gamepad pushes with the button still down, and while the wheel turns")
{
    using enum pad_button;
    const loot bread = give("bread", 1, 3, 5);
    press(left_shoulder);
    press(select);
    for (const pad_button way : {right, down, up}) {
        CAPTURE(int(way));
        // Held for the four steps in which the stack is picked up, and through the push. The late
        // release must not count as laying it down.
        feed_pad_button(0, south, true);
        step(4);
        press(way);
        feed_pad_button(0, south, false);
        step(2);
        REQUIRE(element_of(bread)->GetDragging());
        press(east);
    }
    pick_up(bread);
    feed_wheel(1);
    step(2);
    drop_at(cell(placement::other_side, 0, 0));
    CHECK(bread.placement() == placement::other_side);
}

TEST_CASE_FIXTURE(looter, "a gamepad reaches the tabs and buttons of the stash")
{
    increase_storage_slot(2);
    give("rope");
    // The vodka lies at cell (4, 4), so the sorting below has something to move.
    stash_set_page(2, ref<array>(new array{class_loot("vodka", 1, 64, 64).data()}));
    press(pad_button::left_shoulder);
    open_stash();
    // The order matters: the page is opened before it is labelled and sorted, and closing comes
    // last because it ends the screen.
    for (const char* button : {"stash tab 2", "label page", "Ammo", "sort other inventory", "inventory.sort.size", "close"}) {
        INFO(button);
        REQUIRE(choose_by_pad(button));
    }
    CHECK_FALSE(ui_inventory_root());
    CHECK(stash_get_sprite_index(2) > 0);
    // Sorted from x = 64 to the left edge, and stored so when the screen closed.
    CHECK(loot(stash_get_page(2)->at(0)).x() == 0);
}

TEST_CASE_FIXTURE(looter, "the player's own cooking joins no food that was found: dragged, sorted or quick-moved")
{
    const loot found = give("bread"), cooked = give("bread", 1, 4, 4);
    cooked.set(loot_key::created_from_player, true);
    open_inventory();
    drag(cooked, place_of(found));
    REQUIRE(choose("sort player inventory"));
    REQUIRE(choose("inventory.sort.quantity"));
    CHECK(found.quantity() == 1);
    CHECK(cooked.quantity() == 1);

    // If bread didn't stack at all, the two would stay apart for another reason and the test would
    // show nothing.
    REQUIRE(item_get_stack_max("bread") > 1);
    quick_move(found);
    quick_move(cooked);
    CHECK(cooked.placement() == placement::other_side);
    CHECK(found.quantity() == 1);
    CHECK(cooked.quantity() == 1);
}

TEST_CASE_FIXTURE(looter, "sorting joins stacks, and changes nothing when they don't fit")
{
    const loot few = give("ammo_9x18", 5, 7, 10), more = give("ammo_9x18", 8, 3, 3), rifle = give("mosin", 1, 0, 5);
    open_inventory();
    REQUIRE(choose("sort player inventory"));
    REQUIRE(choose("inventory.sort.quantity"));
    // The smaller stack goes into the larger, 8 + 5 = 13, and is left at 0. The rifle comes after
    // it by quantity.
    CHECK(more.quantity() == 13);
    CHECK(few.quantity() == 0);
    CHECK(cell_of_stack(more) == point{0, 0});
    CHECK(cell_of_stack(rifle) == point{1, 0});
    close();

    inventory_get_items()->items.clear();
    // Six pieces fill two columns of three, at x 0 and 3 and y 0, 3 and 6. The seventh would lie
    // at y 9, is held at 8, and overlaps the fifth.
    for (int i = 0; i < 7; ++i)
        give("armor_bandit_1", 1, i % 2 * 3, std::min(i / 2 * 3, 8));  // one more than there is room for
    open_inventory();
    // A deep copy, because the list refers to the stacks: a plain copy would change along with
    // them.
    const value before = deep_copy(inventory_get_items());
    CHECK_FALSE(ui_inventory_sort(sort_mode::value));
    CHECK(was_told("Not enough inventory space!"));
    CHECK(to_text(inventory_get_items()) == to_text(before));
}

TEST_CASE_FIXTURE(looter, "odd stacks of a save are neither lost nor left lying on each other")
{
    // The rope and the vodka are given the same cell, and the bread one far outside the grid.
    // Opening the screen has to put them right.
    const loot rope = give("rope"), vodka = give("vodka"), far_out = give("bread", 1, 30, 30);
    const loot unsold = wear("nail", placement::sell), nowhere = wear("bandage", key("pouch of a mod"));
    open_inventory();
    close();
    CHECK(goods_carried().text() == "1 bandage; 1 bread; 1 nail; 1 rope; 1 vodka; ");
    CHECK(cell_of_stack(rope) != cell_of_stack(vodka));
    CHECK(cell_of_stack(far_out).x < inventory_columns);
    CHECK(unsold.placement() == placement::grid);
    // A slot that the game doesn't know is left as it is, and its goods still count as carried.
    CHECK(nowhere.placement() == "pouch of a mod");
}

TEST_CASE_FIXTURE(looter, "the load is red only when it is too much to walk with, which it never is with Mule")
{
    const auto tint_of_load = [&] {
        step(3);
        const std::string unit = " " + language_get_string("menu.kilograms");
        value tint;
        // Walks the whole tree of elements for the text of the load, "carried / limit kg". The
        // lambda gets itself as an argument because it has no name to call itself by.
        const auto search = [&](const auto& again, const uiClassCommon& box) -> void {
            for (const ui_element& child : box.children()) {
                const std::string label = to_text(child->Get(key("label")));
                if (label.find(" / ") != label.npos && label.ends_with(unit))
                    tint = child->Get(key("color"));
                again(again, *child);
            }
        };
        search(search, *ui_inventory_root());
        return tint;
    };
    give("container_scrap_ammo", 100);
    open_inventory();
    // Read before the skill is granted, as the same load is judged again with Mule and then must
    // be orange.
    const value too_much = tint_of_load();
    skill_hunter_grant(key("mule"));
    const value heavy = tint_of_load();
    CHECK(too_much == value(*uiScriptGetEnvironment().find(key("c_stat_red"))));
    CHECK(heavy == value(*uiScriptGetEnvironment().find(key("c_orange"))));
}

TEST_CASE_FIXTURE(looter, "a tooltip names a price only for what traders take")
{
    const std::string price = language_get_string("tooltip.sells_for");
    CHECK(told("makarov", price) != "nothing");
    CHECK(told("key_oil_green", price) == "nothing");
}

TEST_CASE_FIXTURE(looter, "every item has a tooltip that stays on the screen")
{
    for (const key item : item_ids()) {
        uiGetData().set("tooltip_loot", class_loot(item, 1).data());
        // Emptied for each item, so that a line in the log belongs to the tooltip just built.
        log.clear();
        const key layer = uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/tooltip_item.ui");
        REQUIRE(layer);
        const rectangle panel = uiLayerGetRoot(layer)->children().front()->local;
        INFO(item.str(), " ", log.empty() ? "" : log.front());
        REQUIRE(log.empty());
        REQUIRE((panel.height() > 100 && panel.height() < 1064));
        uiDefaultOnion().LayerDelete(layer);
    }
}

TEST_CASE_FIXTURE(looter, "no silencer lies across the things beside its weapon")
{
    int mounted = 0;
    for (const key gun : item_ids())
        for (const key silencer : item_ids()) {
            if (item_mod_get_type(silencer) != "silencer" || !item_mod_fits_weapon(silencer, gun))
                continue;
            const loot stack = class_loot(gun, 1);
            // Set directly on the gun's attachments, without a screen, since fitting was checked
            // above.
            loot_mod_cont_set(*stack.mods(), key("brake"), silencer);
            INFO(gun.str(), " with ", silencer.str());
            CHECK(item_weapon_get_modded_overhang(gun, stack.mods()) == 0);
            ++mounted;
        }
    // Makes sure that enough pairs were really tested and not all skipped.
    CHECK(mounted > 20);
}

TEST_CASE_FIXTURE(looter, "a tooltip tells the weight that counts, and of a sight only what it does for the hand that aims")
{
    // The stored weight may be out of date, so it is worked out afresh before and after the box is
    // added.
    inventory_check_weight();
    const double before = local_player()->player_weight;
    const loot box = give("ammo_pack_9x18");
    box.set(loot_key::container_amount, 600);
    inventory_check_weight();
    // The box and its 600 rounds weigh 1 kg together, and the tooltip must name that and not the
    // weight of an empty box.
    CHECK(local_player()->player_weight - before == doctest::Approx(1));
    CHECK(told(box, language_get_string("tooltip.weight")) == "1.00 kg");

    const std::string range = language_get_string("tooltip.range");
    CHECK(told("mod_scope_pso", range) == "25%");
    // With mouse and keyboard this sight adds nothing to the range, so its row is left out. With a
    // gamepad in use it tells 10%.
    CHECK(told("mod_scope_kobra", range) == "nothing");
    feed_pad(0, true);
    press(pad_button::select);
    CHECK(told("mod_scope_kobra", range) == "10%");
}

TEST_CASE_FIXTURE(looter, "a tooltip tells what bandages and backpacks do, and what this player's grenades and cartridges")
{
    const std::string bleeding = language_get_string("tooltip.bleeding"), reach = language_get_string("tooltip.radius");
    CHECK(told("bandage", bleeding) == "-1");
    CHECK(told("bandage_military", bleeding) == "-3");
    CHECK(told("injector1", bleeding) == "-1");
    CHECK(told("backpack_un", language_get_string("tooltip.ergonomics")) == "-6%");
    CHECK(told("grenade_rgd5", reach) == "62");
    CHECK(told("ammo_50bmg_standard", language_get_string("tooltip.wear")) == "0.080%");
    // Granted after the plain numbers were read. The radius then grows by about a quarter, from 62
    // to 78, and the wear falls by about a third, from 0.080% to 0.054%.
    skill_hunter_grant(key("grenadeexpert"));
    skill_hunter_grant(key("gearlover"));
    CHECK(told("grenade_rgd5", reach) == "78");
    CHECK(told("ammo_50bmg_standard", language_get_string("tooltip.wear")) == "0.054%");
}
