#include "game_ui/hud/speech_text.h"

#include "core/clock.h"
#include "core/lifetime.h"
#include "core/random.h"
#include "core/text.h"
#include "dialogue/npc_texts.h"
#include "engine/graphics/draw.h"
#include "engine/space/collision.h"
#include "engine/text/text_layout.h"
#include "foundation/language.h"
#include "game_ui/hud/panels_now.h"
#include "game_ui/hud/screen_space.h"
#include "player/player.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/raid_map.h"

#include <set>

namespace {

constinit kind_ref speech_kind{"npc_draw_text"};

constexpr double drawing_depth = -15921;
constexpr int bark_grace_frames = 10;
constexpr int most_unseen_frames = 60 * frames_a_second;  // a single line that stays hidden this long is removed

run_state<std::set<int>> reported_ids;

template <typename Test> speech_text* find_text(Test passes)
{
    for (instance& each_text : each(speech_kind))
        if (auto* text = dynamic_cast<speech_text*>(&each_text); text && passes(*text))
            return text;
    return nullptr;
}

bool is_hidden_from(const player* listener, point place)
{
    return listener && blocked(place, listener->position(), family::solid);
}

}

instance* speaker_ref::find() const { return kind ? first(kind) : exists(one) ? find_instance(one) : nullptr; }

void speech_text::list_fields(field_table& fields)
{
    fields.add("t", &speech_text::t);
    fields.add("text_id", &speech_text::text_id);
    fields.compute<speech_text>("id_npc", [](const speech_text& text) {
        return text.id_npc.kind ? value(asset_id(text.id_npc.kind)) : field_value(text.id_npc.one);
    });
    fields.add("id_che_parla", &speech_text::id_che_parla);
    fields.add("counter", &speech_text::counter);
    fields.add("text_speed", &speech_text::text_speed);
    fields.add("text_timer", &speech_text::text_timer);
    fields.add("suppress_prompts", &speech_text::suppress_prompts);
    fields.add("draw_offset_y", &speech_text::draw_offset_y);
    fields.add("bark_kind", &speech_text::bark_kind);
}

void speech_text::on_create()
{
    depth = drawing_depth;
    set_timer(timer_pick_line, 1);
}

void speech_text::say(std::string line)
{
    stop_timer(timer_pick_line);
    t = std::move(line);
}

void speech_text::on_timer(int number)
{
    if (number == timer_hold)
        return finish();
    if (const npc_text_def* entry = npc_text(text_id)) {
        const std::vector<std::string_view> lines = split_words(entry->lines);
        t = language_get_string(*cosmetic_random().pick(lines));
    }
}

void speech_text::finish()
{
    const npc_text_def* entry = npc_text(text_id);
    destroy(*this);
    if (entry && !entry->next_speaker.empty())
        draw_npc_text(kind_by_name(entry->next_speaker), entry->next);
}

void speech_text::on_step()
{
    const instance* speaker = id_npc.find();
    if (speaker)
        follow_speaker(*speaker);
    count_frame();
    if (!speaker || has_outstayed())
        destroy(*this);
}

void speech_text::follow_speaker(const instance& speaker)
{
    const player* listener = local_player();
    if (bark_heard_through_walls && is_hidden_from(listener, speaker.position())) {
        visible = distance(position(), listener->position()) <= bark_hearing_radius_px;
        bark_alpha = bark_unseen_alpha;
        return;
    }
    set_position(speaker.position());
    bark_alpha = 1;
    const npc_text_def* entry = npc_text(text_id);
    if (bark_heard_through_walls || &speaker == listener)
        visible = true;
    else if (listener && entry && entry->manner.needs_sight)
        visible = !is_hidden_from(listener, position());
}

void speech_text::count_frame()
{
    if (!bark_kind.empty())
        ++bark_age_steps;
    else
        unseen_frames_ = visible ? 0 : unseen_frames_ + 1;
}

bool speech_text::has_outstayed() const
{
    if (!bark_kind.empty())
        return bark_age_steps > double(character_count(t)) / text_speed + text_timer + bark_grace_frames;
    // A conversation waits until the player sees it. People introduce themselves only once, and some begin to talk as soon as
    // they are awake, far from the player.
    const npc_text_def* const entry = npc_text(text_id);
    const bool is_single = !entry || entry->next_speaker.empty();
    return is_single && unseen_frames_ > most_unseen_frames;
}

bool speech_text::lies_over_an_earlier_one() const
{
    const rectangle own = place_in_gui();
    for (const instance& each_text : each(speech_kind)) {
        const auto* const earlier = dynamic_cast<const speech_text*>(&each_text);
        if (earlier == this)
            break;
        if (earlier && earlier->visible && earlier->place_in_gui().overlaps(own))
            return true;
    }
    return false;
}

// Keeps lines of people who stand together from covering each other. The later line moves by up to three lines, upwards if
// there is room. It stays there until another line covers it, as a line that moves is hard to read. Hints below the player are
// never moved.
void speech_text::make_way()
{
    if (draw_offset_y > 0 || !lies_over_an_earlier_one())
        return;
    const double before = risen_, line = place_in_gui().height();
    for (const int lines : {0, 1, 2, 3, -1, -2, -3}) {
        risen_ = lines * line;
        if (!lies_over_an_earlier_one())
            return;
    }
    risen_ = before;
}

// No letters are added while the text is hidden. The time for which the whole line stays begins two characters before its end.
void speech_text::on_end_step()
{
    if (!visible || timer_left(timer_pick_line) >= 0)
        return;
    make_way();
    const auto length = double(character_count(t));
    if (counter < length)
        counter += text_speed;
    if (counter >= length - 2 && (counter < length - 1 || timer_left(timer_hold) < 0))
        set_timer(timer_hold, text_timer);
}

// Returns the middle of the upper edge of a line of this width. The line is moved so that it can be read in full, also when the
// speaker is at the edge of the view, just outside it, or behind a panel of the HUD.
point speech_text::place_in_gui(double width) const
{
    constexpr double just_outside = 24;
    const point feet = world_space_to_gui_space(position());
    const point head = feet + language_font_offset() * 2 + point{0, draw_offset_y};
    const point whole = text_size(t);
    const bool reaches_into_view = head.x + whole.x / 2 > 0 && head.x - whole.x / 2 < hud_width;
    const auto centre_of = [&](double line_width) {
        const double half = line_width / 2 + 2, rightmost = hud_width - half;
        const bool fits = reaches_into_view && half < rightmost;
        return fits ? std::clamp(head.x, std::min(rounds_right + half, rightmost), rightmost) : head.x;
    };
    // Through a scope the player himself is at the very edge of the view, and sways across it.
    if (feet.y < -just_outside || feet.y > hud_height + just_outside)
        return {centre_of(width), head.y};
    const double middle = centre_of(whole.x);
    const auto place_at = [&](double top) {
        const double inside = std::clamp(top, 0.0, hud_height - whole.y);
        return top_beside_panels({middle - whole.x / 2, inside, middle + whole.x / 2, inside + whole.y});
    };
    // Lines that a panel or the edge has moved may all be in one place, so `risen_` counts from there and not from the head.
    const double start = place_at(head.y);
    return {centre_of(width), risen_ == 0 ? start : place_at(start - risen_)};
}

rectangle speech_text::place_in_gui() const
{
    const draw_scope scope;
    language_set_font(0);
    const point size = text_size(t), at = place_in_gui(size.x);
    return {at.x - size.x / 2, at.y, at.x + size.x / 2, at.y + size.y};
}

// Draws in the GUI, because night and weather would dim the text in the room. The loading screen and the raid's result hide it.
void speech_text::on_gui_draw() const
{
    if (!visible || exists(family::exit_screen) || (is_in_raid() && !raid_is_playable()))
        return;
    const gui_scope hud(hud_width, hud_height);
    const draw_scope scope;
    language_set_font(0);
    drawing().align_x = horizontal::centre;
    drawing().align_y = vertical::top;
    const std::string typed = substring(t, 0, std::size_t(std::max(0.0, round_up(counter))));
    const point at = place_in_gui(text_width(typed));
    if (bark_alpha >= 1)
        return draw_text(at, typed, {.tint = white, .alpha = 1, .outline = 1});
    for (const double dy : {-1, 0, 1})
        for (const double dx : {-1, 0, 1})
            if (dx != 0 || dy != 0)
                draw_text(at + point{dx, dy}, typed, {.tint = black, .alpha = bark_alpha / 2});
    draw_text(at, typed, {.tint = white, .alpha = bark_alpha});
}

speech_text* draw_npc_text(speaker_ref speaker, int text_id)
{
    const instance* who = speaker.find();
    if (!who)
        return nullptr;
    const npc_text_def* entry = npc_text(text_id);
    if (!entry) {
        if (reported_ids->insert(text_id).second)
            trace("Warning! Speech text ", text_id, " not recognised");
        return nullptr;
    }
    // Conversations name a speaker by his kind, other callers by his instance. Both count as the same speaker.
    const auto is_said_by_them = [&](const speech_text& text) {
        return text.id_npc == speaker || text.id_che_parla == who->id();
    };
    while (const speech_text* old = find_text(is_said_by_them))
        destroy(*old);
    auto& text = create_as<speech_text>(speech_kind, who->position());
    text.text_id = text_id;
    text.id_npc = speaker;
    text.id_che_parla = who->id();
    text.text_speed = entry->manner.speed;
    text.text_timer = entry->manner.timer;
    text.suppress_prompts = entry->manner.suppress_prompts;
    text.draw_offset_y = entry->manner.draw_offset_y;
    return &text;
}

speech_text* speech_text_of(instance_id speaker)
{
    return find_text([&](const speech_text& text) { return text.id_che_parla == speaker; });
}

void remove_speech_texts(instance_id speaker)
{
    while (const speech_text* text = speech_text_of(speaker))
        destroy(*text);
}

bool speech_text_shown(int text_id)
{
    return find_text([&](const speech_text& text) { return text.text_id == text_id; });
}

bool speech_shown_near(point place, double radius)
{
    return find_text([&](const speech_text& text) { return text.visible && distance(text.position(), place) <= radius; });
}

std::vector<rectangle> speech_areas()
{
    std::vector<rectangle> areas;
    each_as<speech_text>(speech_kind, [&](const speech_text& text) {
        if (text.visible)
            areas.push_back(text.place_in_gui());
    });
    return areas;
}

bool speech_covers(const rectangle& gui)
{
    return std::ranges::any_of(speech_areas(), [&](const rectangle& line) { return line.overlaps(gui); });
}

bool bark_shown_near(std::string_view kind, point place, double radius)
{
    return find_text(
        [&](const speech_text& text) { return text.bark_kind == kind && distance(text.position(), place) <= radius; });
}

bool speech_continues_with(kind_id next_speaker)
{
    return find_text([&](const speech_text& text) {
        const npc_text_def* entry = npc_text(text.text_id);
        return entry && !entry->next_speaker.empty() && entry->next_speaker == facts_of(next_speaker).name;
    });
}

bool speech_hides_prompts()
{
    return find_text([](const speech_text& text) { return text.suppress_prompts && text.id_che_parla == player_get_local(); });
}
