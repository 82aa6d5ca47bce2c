// The elements for the map's picture and the marks on it. The centre of a mark is at its place, in minimap pixels.

#include "game_ui/minimap/map_page.h"

#include "core/data_formats.h"
#include "devtools/debug_switches.h"
#include "dialogue/prologue.h"
#include "foundation/language.h"
#include "game_ui/hud/screen_space.h"
#include "game_ui/map_marks.h"
#include "game_ui/minimap/markers.h"
#include "game_ui/minimap/minimap.h"
#include "game_ui/widgets/look.h"
#include "game_ui/world_texts.h"
#include "items/item_definitions.h"
#include "npc/actors/npc.h"
#include "npc/npc_roster.h"
#include "player/input/gamepad.h"
#include "quests/quest_state.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "ui/widgets/button.h"
#include "ui/widgets/scroll_box.h"
#include "world/debug_mode.h"
#include "worldgen/raid_map.h"
#include "worldgen/steps/cells.h"

namespace {

constexpr colour yellow = rgb(255, 255, 0), extraction_green = rgb(150, 230, 70);

void draw_map_label(point at, std::string_view text)
{
    const draw_scope scope;
    language_set_font(3);
    drawing().align_x = horizontal::centre;
    drawing().align_y = vertical::middle;
    draw_text_outlined(at, language_get_string(text), white, black, 1, 2);
}

// Draws an arrow. It has a narrow tip and a notched end, because in a plain triangle any corner could be the tip.
void draw_dart(point middle, double towards, double size, colour tint)
{
    const draw_scope scope;
    drawing().colour = tint;
    // Gives a corner relative to the arrow's direction, in multiples of its size: `ahead` runs
    // along the direction and `aside` at right angles to it. With size 10, ahead 1.6 lies 16
    // pixels in front of the middle.
    const auto corner = [&](double ahead, double aside) {
        return middle + step_towards(towards, ahead * size) + step_towards(towards + 90, aside * size);
    };
    // The two halves share the line from the tip to the notch. The barbs reach back to -1.1 but
    // the notch only to -0.5, which gives the notched end.
    for (const double side : {-0.9, 0.9})
        draw_triangle(corner(1.6, 0), corner(-1.1, side), corner(-0.5, 0));
}

// The order of the tests sets the priority: a boss stays magenta even when dead, and a dead NPC is
// red even if it has a path to follow.
colour debug_colour(const roster_slot& slot)
{
    for (const std::string_view boss : {"arman", "bandit_boss", "bandit_boss_outpost", "phantom"})
        if (slot.npc_id == boss)
            return rgb(255, 0, 255);
    return slot.hp <= 0 ? rgb(255, 0, 0) : slot.follow_path ? yellow : white;
}

void draw_roster(point corner)
{
    const draw_scope scope;
    const auto on_map = [&](point place) { return corner + worldgen::cell_at(place).as_point() * minimap_pixels_a_cell; };
    for (const roster_slot& slot : raid_npc_roster()) {
        const point at = on_map({slot.x, slot.y});
        drawing().colour = debug_colour(slot);
        draw_rectangle(at.x - 4, at.y - 4, at.x - 1, at.y - 1);
        // The cast gives null for a slot without a living NPC. Such a slot still gets its square,
        // but has no path to draw.
        const auto* walker = dynamic_cast<const npc*>(slot.id.living());
        if (!debug_switches().show_dynamic_npc_path || !walker || walker->lista_path.size() < 3)
            continue;
        drawing().colour = walker->path_color;
        for (std::size_t i = 1; i < walker->lista_path.size(); ++i) {
            const point from = on_map(walker->lista_path[i - 1]), to = on_map(walker->lista_path[i]);
            draw_line(from, to);
        }
    }
}

// The objective of this marker while it is still open. Another quest may have taken the marker's slot in the quest log during
// the raid, so the quest's id is compared too.
std::optional<quest_objective_place> open_task_of(const minimap_markers::objective& marker)
{
    // The slot is compared through the quest's id before its state is read, and `task` is tested
    // first because the later conditions dereference it.
    const auto task = quest_objective_at(marker.quest_slot, marker.objective_index);
    const bool is_open = task && task->quest->id == marker.quest_id && !quest_slots()[task->slot].completed && task->is_open();
    return is_open ? task : std::nullopt;
}

// Draws arrows at the edge of the map's window, towards the objectives and extractions that lie outside it. There may be many
// objectives, so their arrows have no label, but the colour of their rings. Markers inside buildings have no arrow: all
// interiors lie below the map, so it would point south wherever the entrance is.
void draw_arrows(point corner, const rectangle& window)
{
    constexpr double margin = 32, label_back = 44, label_margin = 80;
    const auto point_to = [&](point in_room, colour tint, std::string_view label) {
        // Room pixels become minimap pixels here: a place at 800 lies 200 from the map's corner.
        const point place = corner + in_room * (1 / room_pixels_a_minimap_pixel);
        if (window.contains(place) || is_indoors(in_room))
            return;
        // The direction goes to the real place and not to the clipped tip, so the arrow still
        // points correctly after it was moved to the edge.
        const double towards = direction(window.centre(), place);
        const point tip = clip_to_view_edge(window.centre(), place, window, margin);
        // The larger black arrow goes first and shows as an outline around the tinted one.
        draw_dart(tip, towards, 16, black);
        draw_dart(tip, towards, 11, tint);
        // The label lies towards the middle of the window: above the arrow for places in the lower
        // half, below it otherwise. Sideways it keeps 80 pixels from the edges, for which the
        // window must be at least 160 wide, because std::clamp needs its lower limit not to exceed
        // the upper one.
        if (!label.empty())
            draw_map_label({std::clamp(tip.x, window.left + label_margin, window.right - label_margin),
                               tip.y + (place.y > window.centre().y ? -label_back : label_back)},
                label);
    };
    for (const minimap_markers::objective& marker : minimap_markers_now().objectives)
        if (open_task_of(marker))
            point_to(marker.at, yellow, "");
    for (const point extraction : minimap_markers_now().extractions)
        point_to(extraction, extraction_green, "pda.map.extraction");
}

// The element that shows the map's picture. It draws the arrows after the picture, so that they
// lie on top, and in debug mode the roster over both.
class class_ui_minimap : public uiClassWidget {
public:
    static constexpr std::string_view class_name = "class_ui_minimap";

    class_ui_minimap()
    {
        // Dropping the cover makes the next draw paint it again from the cells explored so far.
        // Without this, a reopened page could show an old state.
        if (minimap* map = the_minimap())
            map->draw_surface_cover();
        take_size();
        // The size is tried again at each step because the map may not be complete when the page
        // opens. Until then its size is 0 and the element stays empty; once both sides are
        // positive, the call returns at once.
        CallbackSet(ui_slot::step, ui_method<&class_ui_minimap::take_size>);
        CallbackSet(ui_slot::draw, ui_method<&class_ui_minimap::draw>);
    }

private:
    // Gives the element the size of the map, unless the screen has set one.
    void take_size()
    {
        const minimap* map = the_minimap();
        if (!map || (width() > 0 && height() > 0))
            return;
        // The size includes the picture's margin: 100 columns and a margin of 48 give 148 * 4 =
        // 592 pixels.
        local.right = local.left + map->size().x * minimap_pixels_a_cell;
        local.bottom = local.top + map->size().y * minimap_pixels_a_cell;
    }

    void draw()
    {
        if (const minimap* map = the_minimap())
            map->draw_picture({drawn.left, drawn.top}, minimap_pixels_a_cell);
        if (const uiClassCommon* box = parent()) {
            // `world` is a place on the screen and `drawn` a place on the surface, so the window
            // must be moved by their difference before it is compared with the picture. If the
            // centres are at 300 and 100, the shift is -200, and a window edge at 50 becomes -150.
            const point shift = drawn.centre() - world.centre();  // the scroll box draws its content onto a surface
            const rectangle& window = box->world;
            draw_arrows({drawn.left, drawn.top},
                {window.left + shift.x, window.top + shift.y, window.right + shift.x, window.bottom + shift.y});
        }
        if (general_debug())
            draw_roster({drawn.left, drawn.top});
    }
};

// The common base of the marks. The element itself is only a point unless a derived class enlarges
// it, and sprites and labels are laid out around its centre, so the size does not affect where a
// mark appears.
class map_mark : public uiClassButton {
public:
    static void list_members(ui_class& members)
    {
        uiClassButton::list_members(members);
        members.add<&map_mark::markerIndex>("markerIndex");
    }

    // Only pins can be pointed at. Over all other marks, the pointer reaches the map behind them.
    map_mark()
    {
        resize(1, 1);
        CallbackSet(ui_slot::can_hover,
            [](uiClassCommon& mark, const value&, const value&) { return value(mark.CanCaptureClickAnyEver()); });
    }

    // The position in the list that belongs to the derived class, empty until it is set. It is no
    // lasting id: when an earlier entry is erased, the later ones move down.
    std::optional<int> markerIndex;

protected:
    // Returns null for an unset, negative or too large index, so a mark whose entry has gone draws
    // nothing. The pointer goes into the vector and must not be kept after the list changes.
    template <typename Entry> const Entry* entry_of(const std::vector<Entry>& list) const
    {
        return markerIndex && *markerIndex >= 0 && *markerIndex < std::ssize(list) ? &list[*markerIndex] : nullptr;
    }

    void draw_mark(sprite_id sprite, int frame, colour tint, double share = 1) const
    {
        const point at = drawn.centre();
        // Rings use their radius as the frame. A radius beyond the last frame takes the largest
        // ring: with 16 frames, 20 becomes 15.
        frame = std::min(frame, sprite_info(sprite).frames - 1);
        draw_sprite(sprite, frame, at, art_scale, art_scale, 0, blended(tint), opacity() * share);
    }

    void draw_label(double below) const { draw_map_label(drawn.centre() + point{0, below}, tooltip_popup_text.text()); }
    void draw_label_below_ring(double radius) const { draw_label(radius * art_scale + 24); }  // a name inside would hide it
};

// A pin set by the player, and the one mark here that reacts to clicks. The widget and the entry
// in the list of pins are tied together by the id alone.
class class_ui_minimap_custom_marker : public map_mark {
public:
    static constexpr std::string_view class_name = "class_ui_minimap_custom_marker";
    static void list_members(ui_class& members)
    {
        map_mark::list_members(members);
        members.add<&class_ui_minimap_custom_marker::markerID>("markerID");
    }

    class_ui_minimap_custom_marker()
    {
        resize(64, 64);
        navigationLock = true;
        centreOnHover = false;
        follow_device();
        // The player can change between keyboard and gamepad while the page is open, so the action
        // that counts as a click is chosen again at each step.
        CallbackSet(ui_slot::step, ui_method<&class_ui_minimap_custom_marker::follow_device>);
        CallbackSet(ui_slot::button_click, ui_method<&class_ui_minimap_custom_marker::click>);
        CallbackSet(ui_slot::draw, ui_method<&class_ui_minimap_custom_marker::draw>);
    }

    // A gamepad's pointer stays in the middle of the map's window, while the map moves below it.
    point pad_centre() const override { return (parent() ? parent()->world : world).centre(); }

    // The id of the pin as text. Until it is set, clicks are ignored.
    value markerID;

private:
    void follow_device() { capture_click(last_input_keyboard() ? "alt" : "quick move"); }

    void click()
    {
        if (!markerID.is_text())
            return;
        // A gamepad removes the pin at once, while mouse and keyboard open a menu for it. The id
        // is copied because the call destroys this widget, to which the text belongs.
        if (!last_input_keyboard())
            return minimap_remove_custom_marker(std::string(markerID.text()));
        // The menu learns from this value which pin is meant, so it is set before the layer is
        // added.
        uiGetData().set("marker_id", markerID);
        uiDefaultOnion().LayerAddTop("ZU_vuvudad/ui/context_minimap_remove_marker.ui");
    }

    void draw()
    {
        draw_mark("s_minimap_marker", 0, color);
        if (GetHover())
            draw_mark("s_minimap_highlight", 0, white, 0.7);
    }
};

class class_ui_minimap_extraction_marker : public map_mark {
public:
    static constexpr std::string_view class_name = "class_ui_minimap_extraction_marker";
    class_ui_minimap_extraction_marker() { CallbackSet(ui_slot::draw, ui_method<&class_ui_minimap_extraction_marker::draw>); }

private:
    void draw()
    {
        draw_mark("s_minimap_circle_extraction", 0, color);
        const uiClassCommon* const box = parent();
        // Both places are in screen coordinates here, so no shift is needed as it is for the
        // arrows.
        if (!box || box->world.contains(world.centre()))  // otherwise an arrow has the label
            draw_label(40);                               // below the ring, which is too small for it
    }
};

class class_ui_minimap_interesting_marker : public map_mark {
public:
    static constexpr std::string_view class_name = "class_ui_minimap_interesting_marker";
    class_ui_minimap_interesting_marker() { CallbackSet(ui_slot::draw, ui_method<&class_ui_minimap_interesting_marker::draw>); }

private:
    void draw()
    {
        // The entry is looked up at each draw, so the mark disappears as soon as its place is
        // removed from the list.
        const auto* place = entry_of(minimap_markers_now().places);
        if (!place)
            return;
        // Kind 3 gives frame 15. A kind outside the table falls back to the first one, with frame
        // 3.
        const int radius = marker_kind_of(place->kind).frame;
        draw_mark("s_marker_cerchio", radius, marker_color);
        draw_label_below_ring(radius);
    }
};

// The ring around a quest's objective, in the same yellow as the arrow that replaces it outside
// the window. It vanishes once the objective is done or the slot holds another quest, even while
// the page stays open.
class class_ui_minimap_quest_marker : public map_mark {
public:
    static constexpr std::string_view class_name = "class_ui_minimap_quest_marker";
    class_ui_minimap_quest_marker()
    {
        color = yellow;
        CallbackSet(ui_slot::draw, ui_method<&class_ui_minimap_quest_marker::draw>);
    }

private:
    void draw()
    {
        const auto* marker = entry_of(minimap_markers_now().objectives);
        const auto task = marker ? open_task_of(*marker) : std::nullopt;
        if (!task)
            return;
        draw_mark("s_marker_cerchio", marker->radius, color);
        draw_label_below_ring(marker->radius);
        // Several rings of one quest differ by what is to be brought there or fetched.
        const item_id thing = task->objective->item ? task->objective->item : task->objective->item_needed;
        // The quest's label lies 24 pixels below the ring, so 48 puts the item's name on a second
        // line. A quest with a single objective needs no such distinction.
        if (item_exists_in_db(thing) && task->quest->objective.size() > 1)
            draw_map_label(drawn.centre() + point{0, marker->radius * art_scale + 48}, item_get_name(thing));
    }
};

class class_ui_minimap_player_marker : public map_mark {
public:
    static constexpr std::string_view class_name = "class_ui_minimap_player_marker";
    class_ui_minimap_player_marker() { CallbackSet(ui_slot::draw, ui_method<&class_ui_minimap_player_marker::draw>); }

private:
    void draw() { draw_mark("s_minimap_player", 0, color); }
};

// Finds the scroll box by its name in the PDA's layer. The result is null when it is not there or
// is no scroll box, which the callers take as a closed map.
uiClassScrollBox* open_map()
{
    return dynamic_cast<uiClassScrollBox*>(uiFindRelaxed(uiLayerGetRoot(key("pda layer")), "minimap scroll box"));
}

}

void add_minimap_widgets()
{
    uiAddBoxType<class_ui_minimap>("UiMinimap");
    uiAddBoxType<class_ui_minimap_custom_marker>("UiMinimapCustomMarker");
    uiAddBoxType<class_ui_minimap_extraction_marker>("UiMinimapExtractionMarker");
    uiAddBoxType<class_ui_minimap_interesting_marker>("UiMinimapInterestingMarker");
    uiAddBoxType<class_ui_minimap_player_marker>("UiMinimapPlayerMarker");
    uiAddBoxType<class_ui_minimap_quest_marker>("UiMinimapQuestMarker");
}

bool minimap_is_open() { return uiDefaultOnion().LayerExists(key("pda layer")) && open_map(); }

// Stores the pin in the list, which outlasts the page, and also adds a widget to the page that is
// open now, so that the page need not be built again.
void minimap_add_custom_marker(double x, double y)
{
    uiClassScrollBox* box = open_map();
    // One test covers both numbers, because a NaN or an infinity in either makes the sum
    // non-finite.
    if (!box || !std::isfinite(x + y))
        return;
    // From the screen to the map: at x 500, with the box at 100 and scrolled by 250, the pin lies
    // at 650.
    const minimap_markers::pin pin{
        {x - box->world.left + box->scroll_x.at, y - box->world.top + box->scroll_y.at}, random_uuid()};
    minimap_markers_now().pins.push_back(pin);
    prologue_marker_added();

    // The new widget becomes a child of the element that is open, so the box is opened first, and
    // uiClose must follow to balance it.
    uiOpenExisting(ui_element(box));
    const auto widget = uiCreate<class_ui_minimap_custom_marker>();
    widget->move_to(pin.at.x, pin.at.y);
    widget->markerID = pin.id;
    uiClose();
}

void minimap_remove_custom_marker(std::string_view id)
{
    // The entry is erased first and even while the page is closed. Only if a pin was found and the
    // map is open can there be a widget to destroy.
    if (std::erase_if(minimap_markers_now().pins, [&](const auto& pin) { return pin.id == id; }) == 0 || !open_map())
        return;
    for (const ui_element& child : open_map()->children())
        if (const auto* pin = dynamic_cast<class_ui_minimap_custom_marker*>(child.get()); pin && pin->markerID.text() == id)
            return ui_element(child)->Destroy();
}
