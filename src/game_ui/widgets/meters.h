#pragma once
// The bars and dials of the PDA. Each reads its value from the game when it is drawn.

#include "progression/skills.h"
#include "ui/widgets/button.h"

class class_ui_pda_hp_bar : public uiClassWidget {
public:
    static constexpr std::string_view class_name = "class_ui_pda_hp_bar";
    static void list_members(ui_class& members);
    class_ui_pda_hp_bar();

    std::string mode;  // "health" or "stamina"

private:
    void draw();
};

// The base of the two buttons of a skill.
class class_ui_pda_skill_button : public uiClassButton {
public:
    static void list_members(ui_class& members);
    class_ui_pda_skill_button();

protected:
    void draw_hover_frame() const;

    value name_;
    std::optional<legacy_skill> skill_;
};

// Shows a dot for each level of the skill. If the player can specialise in it, the button says so instead while it is pointed
// at or chosen.
class class_ui_pda_skill_bar : public class_ui_pda_skill_button {
public:
    static constexpr std::string_view class_name = "class_ui_pda_skill_bar";
    class_ui_pda_skill_bar();

private:
    void draw();
};

class class_ui_pda_skill_specialize : public class_ui_pda_skill_button {
public:
    static constexpr std::string_view class_name = "class_ui_pda_skill_specialize";
    class_ui_pda_skill_specialize();

private:
    void draw();
};

class class_ui_reputation_bar : public uiClassWidget {
public:
    static constexpr std::string_view class_name = "class_ui_reputation_bar";
    static void list_members(ui_class& members);
    class_ui_reputation_bar();

    key faction;

private:
    void draw();
};

class class_ui_geiger_counter_needle : public uiClassWidget {
public:
    static constexpr std::string_view class_name = "class_ui_geiger_counter_needle";
    static void list_members(ui_class& members);
    class_ui_geiger_counter_needle();

private:
    void tremble();
    void draw();

    double jitter_ = 0;  // degrees
    int frames_until_change_ = 2;
};
