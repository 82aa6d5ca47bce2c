#pragma once
// The stacks on the screens of the workbench and of the developers' item spawner.

#include "game_ui/inventory/loot_buttons.h"

// A recipe, shown as the item that it makes. A click shows the materials that it needs.
class class_ui_loot_crafting : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_crafting";
    class_ui_loot_crafting();
    void set_stack(const loot& stack) override;
    void judge();  // works out whether the item can be made now

private:
    void click();
    void draw();

    bool fulfilled_ = false, has_module_ = false;
};

// A weapon of the player. A click opens the screen on which he mounts attachments.
class class_ui_loot_crafting_go_to_modding : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_crafting_go_to_modding";
    class_ui_loot_crafting_go_to_modding();

private:
    void click();
    void draw();
};

// A material of a recipe. If more than one is needed, it shows the quantity that the player owns above a line, and the quantity
// that he needs below it.
class class_ui_loot_crafting_requirement : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_crafting_requirement";
    class_ui_loot_crafting_requirement();
    void set_stack(const loot& stack) override;

private:
    void draw();
    void draw_fraction();

    bool fulfilled_ = false;  // the player had enough when the stack was set
};

// An attachment that is mounted on the weapon.
class class_ui_loot_installed_mod : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_installed_mod";
};

// An attachment that can be mounted on the weapon. A click mounts it.
class class_ui_loot_modding : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_modding";
    class_ui_loot_modding();

private:
    void click();
};

// An item of the developers' spawner. A click gives the player a full stack of it, or five if it is a container.
class class_ui_loot_debug_spawner : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_debug_spawner";
    class_ui_loot_debug_spawner();

private:
    void click();
};
