#pragma once
// Speech: a line that appears letter by letter above the head of whoever says it. The texts are in dialogue/npc_texts.cpp.
//
//     draw_npc_text(*this, 3);
//     if (speech_text* bark = draw_npc_text(*this, 6))
//         bark->say(language_get_string(line));

#include "engine/world/instance.h"

#include <string>
#include <vector>

// Names the speaker: either an instance, or a kind, of which the first instance speaks.
struct speaker_ref {
    speaker_ref() = default;
    speaker_ref(instance_id who) : one(who) {}
    speaker_ref(const instance& who) : one(who.id()) {}
    speaker_ref(kind_id of) : kind(of) {}
    speaker_ref(const kind_ref& of) : kind(of) {}

    instance* find() const;  // null unless it is active
    friend bool operator==(const speaker_ref&, const speaker_ref&) = default;

    instance_id one;
    kind_id kind;
};

// One line of speech. Its kind is `npc_draw_text`.
class speech_text : public instance {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_timer(int number) override;
    void on_step() override;
    void on_end_step() override;
    void on_gui_draw() const override;

    void say(std::string line);      // shows this text, already translated, instead of the one with the id `text_id`
    rectangle place_in_gui() const;  // of the whole line, in the HUD's GUI

    std::string t;  // the line
    int text_id = -1;
    speaker_ref id_npc;
    instance_id id_che_parla;                   // the instance that speaks ("che parla")
    double counter = 0;                         // the number of characters shown so far
    double text_speed = 0.8, text_timer = 110;  // characters a frame; frames that the whole line stays
    bool suppress_prompts = true;
    double draw_offset_y = -24;

    std::string bark_kind;  // set when the text is a bark, a short call of an NPC; a bark also ends when nobody sees it
    bool bark_heard_through_walls = false;
    double bark_hearing_radius_px = 0, bark_unseen_alpha = 1, bark_alpha = 1;
    int bark_age_steps = 0;

private:
    enum timer : int { timer_pick_line, timer_hold };

    void follow_speaker(const instance& speaker);
    void count_frame();
    bool has_outstayed() const;
    void finish();
    bool lies_over_an_earlier_one() const;
    void make_way();
    point place_in_gui(double width) const;  // the middle of its upper edge

    int unseen_frames_ = 0;
    double risen_ = 0;  // pixels by which the line was moved up to keep off other lines
};

// Shows a text above a speaker, in place of what he was saying. Returns null when the speaker or the text doesn't exist.
speech_text* draw_npc_text(speaker_ref speaker, int text_id);

speech_text* speech_text_of(instance_id speaker);  // the oldest that this instance speaks, or null
void remove_speech_texts(instance_id speaker);     // also ends a conversation that they belong to
bool speech_text_shown(int text_id);
bool speech_shown_near(point place, double radius);
std::vector<rectangle> speech_areas();  // in the HUD's GUI, the areas that the visible lines cover once they are complete
bool speech_covers(const rectangle& gui);
bool bark_shown_near(std::string_view kind, point place, double radius);
bool speech_continues_with(kind_id next_speaker);  // true when this kind speaks next in a conversation
bool speech_hides_prompts();                       // true while the local player says a text with `suppress_prompts`
