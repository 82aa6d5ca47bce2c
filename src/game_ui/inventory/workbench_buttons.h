#pragma once
// The stacks on the screens of the workbench and of the developers' item spawner.

#include "game_ui/inventory/loot_buttons.h"

// A recipe, by what it makes. A click shows what it takes.
class class_ui_loot_crafting : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_crafting";
    class_ui_loot_crafting();
    void set_stack(const loot& stack) override;
    void judge();  // whether it can be made now

private:
    void click();
    void draw();

    bool fulfilled_ = false, has_module_ = false;
};

// A weapon to be fitted with attachments.
class class_ui_loot_crafting_go_to_modding : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_crafting_go_to_modding";
    class_ui_loot_crafting_go_to_modding();

private:
    void click();
    void draw();
};

// A material of a recipe, with how much of it the player owns over how much it takes.
class class_ui_loot_crafting_requirement : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_crafting_requirement";
    class_ui_loot_crafting_requirement();
    void set_stack(const loot& stack) override;

private:
    void draw();
    void draw_fraction();

    bool fulfilled_ = false;  // when the stack was set
};

// The attachment that is on the weapon.
class class_ui_loot_installed_mod : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_installed_mod";
};

// An attachment that a click mounts.
class class_ui_loot_modding : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_modding";
    class_ui_loot_modding();

private:
    void click();
};

// A click gives the player a full stack of it.
class class_ui_loot_debug_spawner : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_debug_spawner";
    class_ui_loot_debug_spawner();

private:
    void click();
};
