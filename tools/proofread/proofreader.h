#pragma once
// A player who opens every screen in one language, points at everything on it, and notes each text that doesn't fit its place.
// Screens are laid out on 1920 x 1080 and scaled as a whole, so what fits here fits every window.

#include "craftsman.h"
#include "engine/graphics/recording.h"

#include <functional>
#include <map>
#include <set>

struct class_quest_state;

class proofreader : public craftsman {
public:
    // With a folder, each kind of screen leaves a picture of 1280 x 720 there.
    explicit proofreader(const std::string& language, const std::string& picture_folder = {});

    struct chapter {
        std::string_view name;
        void (proofreader::*read)();
    };
    static std::span<const chapter> chapters();  // in an order in which they can follow each other

    void measure(const std::string& place);  // all screens that are open

    std::map<std::string, std::string> misfits;       // what is wrong, and where it was first seen
    std::map<std::string, std::string> untranslated;  // texts with Latin words that the language's table doesn't use
    std::set<std::string> texts_seen;

private:
    void measure(std::span<const drawn> calls, const rectangle& screen, const std::string& place);
    void measure_hud(const std::string& place, const std::function<void()>& draw);
    void measure_task(const class_quest_state& task);  // in the log of the open PDA
    void note_foreign_words(const std::string& text, const std::string& place);
    void look(const std::string& place);  // measures, and takes a picture
    void point_at_everything(const std::string& place);
    void choose_each(const std::string& prefix, const std::string& place);

    void read_inventory();
    void read_tooltips();
    void read_workbench();
    void read_device();
    void read_tasks();
    void read_services();
    void read_talks();
    void read_offers();
    void read_single_lines();
    void read_hud();
    void read_messages();
    void read_daily_quests();
    void read_results();
    void read_menu();

    std::string language_, picture_folder_;
    std::set<std::string> own_latin_words_;
};
